/*
 * Keeps the player's choice about motion blur and swaps the pause buttons for the graphics panel.
 * The choice is one static flag shared by all switches: ReadSettings fills it from storage, and
 * ToggleMotionBlur flips and stores it before the icon and the blurs are brought into line.
 */
#include "game/ui/settings/disable_light_for_better_performance.h"

#include "engine/core/scenes.h"
#include "engine/render/light.h"
#include "engine/render/motion_blur.h"
#include "engine/storage/settings.h"
#include "engine/ui/event_system.h"
#include "game/ui/settings/pause_menu.h"

namespace game {

static const std::string MotionBlurKey = "Settings_disableMotionBlur";  // 1: off

void DisableLightForBetterPerformance::ReadSettings() {
    _disableMotionBlur = Settings::GetInt(MotionBlurKey) == 1;
}

void DisableLightForBetterPerformance::ToggleMotionBlur() {
    _disableMotionBlur = !_disableMotionBlur;
    Settings::SetInt(MotionBlurKey, _disableMotionBlur);
    ShowMotionBlur();
    SwitchMotionBlur();
}

void DisableLightForBetterPerformance::SwitchMotionBlur() {
    // Reaches the blurs that exist at this moment; one created later needs another call.
    for (MotionBlur* const blur : Scenes::FindAll<MotionBlur>()) blur->SetEnabled(!_disableMotionBlur);
}

void DisableLightForBetterPerformance::ShowMotionBlur() {
    // The tick stands for "blur is off", not for "blur is on".
    if (_buttonImageMotionBlur) _buttonImageMotionBlur->SetPicture(_disableMotionBlur ? _checkedIcon : _uncheckedIcon);
}

void DisableLightForBetterPerformance::ToggleSettingsPanel(bool toggleOn) {
    settingIsOpen = toggleOn;
    EventSystem::Select(nullptr);
    if (_graphicSettingsPanel) _graphicSettingsPanel->SetActive(toggleOn);
    if (_buttonsParent) _buttonsParent->SetActive(!toggleOn);
    const PauseMenu* const pause = PauseMenu::Find();
    if (!pause) return;
    // Closing the panel puts the focus back on the settings button; opening it picks _buttonImage,
    // or nothing when that is not set.
    SceneObject* const first = !toggleOn      ? pause->settingsButton.Get()  // where he came from, and it costs nothing
                               : _buttonImage ? &_buttonImage->Owner()
                                              : nullptr;
    pause->Focus(first);
}

void DisableLightForBetterPerformance::EnableLight() {
    if (Light* const light = GetComponent<Light>()) light->SetEnabled(true);
}

}  // namespace game
