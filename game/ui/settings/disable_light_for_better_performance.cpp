#include "game/ui/settings/disable_light_for_better_performance.h"

#include "engine/render/light.h"
#include "engine/storage/settings.h"
#include "engine/ui/event_system.h"
#include "game/ui/settings/pause_menu.h"

namespace game {

void DisableLightForBetterPerformance::ToggleMotionBlur() {
    _disableMotionBlur = !_disableMotionBlur;
    Settings::SetInt("Settings_disableMotionBlur", _disableMotionBlur);
    if (_buttonImageMotionBlur) _buttonImageMotionBlur->SetPicture(_disableMotionBlur ? _checkedIcon : _uncheckedIcon);
}

void DisableLightForBetterPerformance::ToggleSettingsPanel(bool toggleOn) {
    settingIsOpen = toggleOn;
    EventSystem::Select(nullptr);
    if (_graphicSettingsPanel) _graphicSettingsPanel->SetActive(toggleOn);
    if (_buttonsParent) _buttonsParent->SetActive(!toggleOn);
    SceneObject* const next = toggleOn                   ? (_buttonImage ? &_buttonImage->Owner() : nullptr)
                              : PauseMenu::HasInstance() ? PauseMenu::Instance()->mainMenuButton.Get()
                                                         : nullptr;
    EventSystem::SetFirst(next);
    EventSystem::Select(next);
}

void DisableLightForBetterPerformance::EnableLight() {
    if (Light* const light = GetComponent<Light>()) light->SetEnabled(true);
}

}  // namespace game
