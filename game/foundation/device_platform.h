// Whether the player uses keyboard and mouse, or a touch screen. It is the player's choice, kept in the settings.
#pragma once

namespace game {

class DevicePlatform {
public:
    // A step of the program's start, before any scene: the stored choice is read anew.
    static void ResetCache() { _desktopMode = -1; }
    // Likewise, after it: without a choice yet, a computer begins with keyboard and mouse.
    static void ChooseAtFirstStart();

    static bool IsDesktopMode();
    static void SetIsDesktopMode(bool value);
    static bool IsTouchDevice() { return !IsDesktopMode(); }
    static bool HasButtonsForTwo();  // they share the keys, or have a controller each; a touch screen is for one

private:
    static constexpr const char* DesktopModeKey = "DesktopMode";
    inline static int _desktopMode = -1;  // -1: not read yet
};

}  // namespace game
