/*
 * Answers from a cached number whether the player uses keyboard and mouse. The first question
 * reads the settings; a new choice goes to the cache and the settings together.
 */
#include "game/foundation/device_platform.h"

#include "engine/input/input.h"
#include "engine/storage/application.h"
#include "engine/storage/settings.h"

namespace game {

void DevicePlatform::ChooseAtFirstStart() {
    if (!engine::Application::IsMobile() && !engine::Settings::HasKey(DesktopModeKey)) SetIsDesktopMode(true);
    IsDesktopMode();  // remembered before the first start of a game empties the settings
}

bool DevicePlatform::IsDesktopMode() {
    // The comparison stores just 0 or 1, so a number in the settings can never pass for the
    // negative mark of a choice not read yet.
    if (_desktopMode < 0) _desktopMode = engine::Settings::GetInt(DesktopModeKey) != 0;
    return _desktopMode == 1;
}

bool DevicePlatform::HasButtonsForTwo() {
    return IsDesktopMode() || engine::Input::ConnectedControllers().size() >= 2;
}

void DevicePlatform::SetIsDesktopMode(bool value) {
    _desktopMode = value;
    engine::Settings::SetInt(DesktopModeKey, _desktopMode);
    engine::Settings::SaveMeanwhile();
}

}  // namespace game
