// What the game is seen on. Without a window (tests, --headless) it is a screen of 1280 x 720 that obeys just as well.
#pragma once

#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/maths.h"

namespace engine {

class Window;

struct ScreenMode {
    Vec2Int size{1280, 720};  // pixels
    int refreshRate = 60;     // a second
    bool operator==(const ScreenMode&) const = default;
};
enum class FullScreen { Off, Desktop, OwnMode };  // in the desktop's mode, or in the one asked for

class Screen {
public:
    static Vec2Int Size();  // of what is drawn to, in pixels
    static void SetSize(Vec2Int pixels);
    static Rect SafeArea();  // what no notch or round corner hides, in pixels from the bottom left; a desktop has none
    static void SetSafeArea(Rect area);

    static std::vector<ScreenMode> Modes();  // in the system's order
    static ScreenMode CurrentMode();
    static void Switch(const ScreenMode& mode, FullScreen fullScreen);
    static void Present();  // shows what was drawn; waits for the screen when vertical sync is on
    static void SetVerticalSync(bool on);
    static int FrameRate();
    static void SetFrameRate(int limit);  // frames a second; 0: no limit
    static void SetCursorVisible(bool visible);

    // The game stands still while another program has the keyboard, unless it may go on: co-op must.
    static Event<bool>& FocusChanged();
    static bool IsPaused();
    static double PausedSeconds();  // in all, since the start: no time of the game
    static void SetRunsInBackground(bool runs);

    static std::string Clipboard();
    static void SetClipboard(const std::string& text);

    static void Reset();  // what the game set, for a fresh start; the window stays

private:
    friend class Window;
    friend class WindowSystem;
    static void Show(Window* window);
    static void SetFocus(bool focus);
};

}  // namespace engine
