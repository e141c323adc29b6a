// The window that the game is drawn in, with an OpenGL 3.3 core context or, where there is none, OpenGL ES 3.0. A
// hidden one needs no screen: tests, benchmarks and --screenshot draw real pictures with it on a machine without any
// display or graphics card.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/maths.h"
#include "engine/core/system.h"

namespace engine {

class Window {
public:
    struct Options {
        std::string title = "Tower";
        int width = 1280, height = 720;  // pixels
        bool hidden = false;             // never seen, and without events
        bool asOnPhones = false;         // OpenGL ES even where there is more
    };
    explicit Window(const Options& options);  // its context is current afterwards; throws when there can be none
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    Vec2Int Size() const;  // of what is drawn to, in pixels
    void SetSize(Vec2Int pixels);
    void Present();  // shows what was drawn; waits for the screen when vertical sync is on
    void SetVerticalSync(bool on);

    // A question before there is a game to ask it in. The number of the answer; -1 when nobody could be asked.
    static int Ask(const std::string& text, const std::vector<std::string>& answers);

private:
    friend class Screen;
    friend class WindowSystem;
    bool Open(const Options& options, int profile, int minorVersion);  // false when the device has no such OpenGL
    void* _window = nullptr;
    void* _context = nullptr;
};

// A window as a part of the program, the first among its systems: it feeds keyboard, mouse, touches and controllers
// into the input state, pauses the program in the background, and ends it when it is closed.
std::unique_ptr<System> MakeWindow(const Window::Options& options);

}  // namespace engine
