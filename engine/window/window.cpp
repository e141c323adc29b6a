/*
 * Opens an SDL window with an OpenGL context, shows what is drawn into it, and takes both down
 * again. The constructor starts SDL's video part and tries the profiles in turn through Open,
 * which registers the window with Screen as soon as one works; when none does, it throws. The
 * destructor undoes these steps in reverse. Ask stands apart: it needs no Window and puts its
 * question in a system message box.
 */
#include "engine/window/window.h"

#include <SDL.h>

#include <cstdlib>

#include "engine/core/errors.h"
#include "engine/window/screen.h"

namespace engine {

static SDL_Window* Of(void* window) {
    return static_cast<SDL_Window*>(window);
}

Window::Window(const Options& options) {
    if (options.hidden) {
        // Has to be set before the video part starts, which is when the driver is chosen. The
        // override beats an environment variable.
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody would read the event that an interrupt becomes
    }
    // From here on each throw must first quit the video part itself: the destructor doesn't run
    // for an object whose constructor threw.
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw Error(std::string("No screen to draw on: ") + SDL_GetError());
    // Where there is no screen the library draws for nobody, unasked.
    if (!options.hidden && !std::getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == std::string("offscreen")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw Error("No screen to draw on");
    }

    if (!options.asOnPhones && Open(options, SDL_GL_CONTEXT_PROFILE_CORE, 3)) return;
    if (Open(options, SDL_GL_CONTEXT_PROFILE_ES, 0)) return;
    // Copied before quitting, since later calls to SDL may replace its last error.
    const std::string reason = SDL_GetError();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw Error("No window with OpenGL 3.3: " + reason);
}

bool Window::Open(const Options& options, int profile, int minorVersion) {
    // The attributes count for windows created afterwards, so each attempt sets them and makes a
    // new window.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, minorVersion);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, profile);
    // The world is drawn elsewhere and copied. Without a graphics chip the interface then takes half as long.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const Uint32 flags = options.hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    _window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                               options.height, SDL_WINDOW_OPENGL | flags);
    if (_window) _context = SDL_GL_CreateContext(Of(_window));
    // Null in both cases, without a window and with a window that got no context.
    if (!_context) {
        if (_window) SDL_DestroyWindow(Of(_window));
        return false;
    }
    Screen::Show(this);
    SetVerticalSync(!options.hidden);
    return true;
}

Window::~Window() {
    // First, so that Screen no longer passes calls to a window that is being taken down.
    Screen::Show(nullptr);
    SDL_GL_DeleteContext(_context);
    SDL_DestroyWindow(Of(_window));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Window::Ask(const std::string& text, const std::vector<std::string>& answers) {
    std::vector<SDL_MessageBoxButtonData> buttons;
    // The button's number is its place in the answers, which is what comes back. The texts are
    // borrowed, not copied. At least one answer is needed for the front and back below.
    for (const std::string& answer : answers) buttons.push_back({0, static_cast<int>(buttons.size()), answer.c_str()});
    buttons.front().flags = SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT;
    // Added to the flags, not assigned: a single answer is both first and last and takes Return as
    // well as Escape.
    buttons.back().flags |= SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT;
    const Options usual;
    const SDL_MessageBoxData box{
        SDL_MESSAGEBOX_WARNING, nullptr, usual.title.c_str(), text.c_str(), static_cast<int>(buttons.size()),
        buttons.data(),         nullptr};
    int answer = -1;
    return SDL_ShowMessageBox(&box, &answer) == 0 ? answer : -1;
}

Vec2Int Window::Size() const {
    Vec2Int size{};
    SDL_GL_GetDrawableSize(Of(_window), &size.x, &size.y);
    return size;
}

void Window::SetSize(Vec2Int pixels) {
    SDL_SetWindowSize(Of(_window), pixels.x, pixels.y);
}
void Window::Present() {
    SDL_GL_SwapWindow(Of(_window));
}
void Window::SetVerticalSync(bool on) {
    SDL_GL_SetSwapInterval(on ? 1 : 0);
}

}  // namespace engine

#ifdef __SANITIZE_ADDRESS__
// Graphics drivers are unloaded at the end, and what they still hold on to then looks lost. So nothing is unloaded.
extern "C" int dlclose(void*) {
    return 0;
}
#endif
