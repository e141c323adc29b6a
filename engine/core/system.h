// A part of the engine that takes its turn in every frame. It lives as long as the world that it was made for.
#pragma once

namespace engine {

class System {
public:
    virtual ~System() = default;

    virtual void ReadDevices() {}            // window events and devices into the input state
    virtual void Step(float /*seconds*/) {}  // physics: transforms to bodies, solver, back, joint breaks, contacts
    virtual void Tick() {}                   // after routines: tweens
    virtual void Animate() {}                // animators and their events
    virtual void Layout() {}                 // after everything has moved: UI rectangles
    virtual void Sound() {}                  // the frame's changes, handed over at once
    virtual void Draw() {}
    virtual void AfterDraw() {}             // what was changed for the picture only is put back
    virtual void Pause(bool /*paused*/) {}  // the app went to the background or came back
    virtual void Quit() {}                  // before anything is destroyed
};

}  // namespace engine
