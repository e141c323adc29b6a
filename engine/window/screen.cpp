/*
 * Answers what the game asks about its display and carries out what it changes there. One state
 * struct serves all the calls: while a window is registered through Show, sizes, modes and the
 * clipboard go to that window or to SDL, otherwise to plain fields that remember what was set.
 * Focus takes its own path: the window system reports it to SetFocus, which tells the listeners,
 * decides on the pause, moves the lost seconds from one clock to the other and then halts or
 * resumes the world.
 */
#include "engine/window/screen.h"

#include <SDL.h>

#include <optional>

#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/window/window.h"

namespace engine {

namespace {
struct State {
    Window* window = nullptr;  // the newest
    ScreenMode mode;           // without a window
    std::optional<Rect> safeArea;
    int frameRate = 0;
    bool hasFocus = true;
    bool runsInBackground = false;
    bool isPaused = false;
    double pausedAt = 0, pausedSeconds = 0;
    Event<bool> focusChanged;
    std::string clipboard;  // without a window
};
State state;

ScreenMode From(const SDL_DisplayMode& mode) {
    return {{mode.w, mode.h}, mode.refresh_rate};
}
}  // namespace

Vec2Int Screen::Size() {
    return state.window ? state.window->Size() : state.mode.size;
}
void Screen::SetSize(Vec2Int pixels) {
    if (state.window)
        state.window->SetSize(pixels);
    else
        state.mode.size = pixels;
}

Rect Screen::SafeArea() {
    const Vec2Int size = Size();
    // Until an area was set this is the whole screen, worked out anew in each call, so it follows
    // a window that is resized.
    return state.safeArea.value_or(Rect{0, 0, static_cast<float>(size.x), static_cast<float>(size.y)});
}
void Screen::SetSafeArea(Rect area) {
    state.safeArea = area;
}

std::vector<ScreenMode> Screen::Modes() {
    if (!state.window) return {state.mode};
    const int display = SDL_GetWindowDisplayIndex(static_cast<SDL_Window*>(state.window->_window));
    std::vector<ScreenMode> modes;
    SDL_DisplayMode mode;
    // A display that SDL can't tell gives a negative count, and the list stays empty.
    for (int i = 0; i < SDL_GetNumDisplayModes(display); ++i)
        if (SDL_GetDisplayMode(display, i, &mode) == 0) modes.push_back(From(mode));
    return modes;
}

ScreenMode Screen::CurrentMode() {
    if (!state.window) return state.mode;
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(static_cast<SDL_Window*>(state.window->_window)), &mode);
    return From(mode);
}

void Screen::Switch(const ScreenMode& mode, FullScreen fullScreen) {
    if (!state.window) {
        state.mode = mode;
        return;
    }
    SDL_Window* const window = static_cast<SDL_Window*>(state.window->_window);
    if (fullScreen == FullScreen::OwnMode) {
        SDL_DisplayMode wanted{};
        wanted.w = mode.size.x;
        wanted.h = mode.size.y;
        wanted.refresh_rate = mode.refreshRate;
        // Comes before the change to full screen, which then takes up this mode. For Desktop the
        // mode asked for plays no part.
        SDL_SetWindowDisplayMode(window, &wanted);  // the closest that the screen has
    }
    // In the order of FullScreen, whose value is the index.
    const Uint32 flags[] = {0, SDL_WINDOW_FULLSCREEN_DESKTOP, SDL_WINDOW_FULLSCREEN};
    SDL_SetWindowFullscreen(window, flags[static_cast<int>(fullScreen)]);
    // Comes last, since a window that fills the screen has the size of the screen.
    if (fullScreen == FullScreen::Off) state.window->SetSize(mode.size);
}

void Screen::Present() {
    if (state.window) state.window->Present();
}
void Screen::SetVerticalSync(bool on) {
    if (state.window) state.window->SetVerticalSync(on);
}
int Screen::FrameRate() {
    return state.frameRate;
}
void Screen::SetFrameRate(int limit) {
    state.frameRate = limit;
}
void Screen::SetCursorVisible(bool visible) {
    if (state.window) SDL_ShowCursor(visible ? SDL_ENABLE : SDL_DISABLE);
}

Event<bool>& Screen::FocusChanged() {
    return state.focusChanged;
}
void Screen::SetFocus(bool focus) {
    // Minimizing can report the loss twice, as lost focus and as minimized. The second report ends
    // here, so listeners hear of one change.
    if (std::exchange(state.hasFocus, focus) == focus) return;
    Guarded(nullptr, [&] { state.focusChanged.Raise(focus); });
    // Worked out after the listeners ran, so one that calls SetRunsInBackground still has a say in
    // this very change.
    const bool paused = !focus && !state.runsInBackground;
    if (std::exchange(state.isPaused, paused) == paused) return;
    if (paused) {
        state.pausedAt = Time::RealNow();
    } else {  // the same seconds leave one clock and come to the other: who adds the two never counts them twice
        // Paused at 100 and back at 130, 30 seconds are left out of the game's time and added to
        // pausedSeconds.
        const double away = Time::RealNow() - state.pausedAt;
        Time::LeaveOut(away);
        state.pausedSeconds += away;
    }
    World::SetPaused(paused);
}
bool Screen::IsPaused() {
    return state.isPaused;
}
double Screen::PausedSeconds() {
    return state.pausedSeconds;
}
void Screen::SetRunsInBackground(bool runs) {
    state.runsInBackground = runs;
}

std::string Screen::Clipboard() {
    if (!state.window) return state.clipboard;
    char* const text = SDL_GetClipboardText();
    // SDL hands over a buffer that the caller must free, so the text is copied first.
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}
void Screen::SetClipboard(const std::string& text) {
    if (state.window)
        SDL_SetClipboardText(text.c_str());
    else
        state.clipboard = text;
}

void Screen::Show(Window* window) {
    state.window = window;
}
void Screen::Reset() {
    // Whatever isn't named here gets its default again: focus is held, nothing is paused, no frame
    // limit.
    state = {.window = state.window};
}

}  // namespace engine
