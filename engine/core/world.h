// The running program: from its first object to its last. One at a time; a test makes its own and steps it by hand.
#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/designed.h"
#include "engine/core/system.h"

namespace engine {

class Component;
class SceneObject;

// What main, or a test, says about the program. Everything that must happen at a start stands in these lists, in order,
// so that a test starts like a fresh program.
struct Program {
    struct Step {
        enum When { BeforeAnyScene, BeforeFirstScene, AfterFirstScene } when;  // the last one before its starts
        std::function<void()> run;
    };
    std::vector<void (*)(Types&)> types;
    std::vector<std::function<std::unique_ptr<System>()>> systems;  // take their turns in this order
    std::vector<Step> start;                                        // what follows a step that quits is left out
};

class World {
public:
    explicit World(const Program& program);
    ~World();  // tells everybody that the program quits, then destroys everything

    // Carries out the start steps and opens the first scene, when one was asked for. The first frame does it otherwise.
    void Start();
    void Frame(float realSeconds);

    static void SetPaused(bool paused);  // the app went to the background or came back
    static void Quit();                  // after this frame
    static bool IsQuitting();            // Quit was asked for, or the world is being taken down

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;
    friend void Destroy(Object* object);

    // Creates and enables what becomes active below these, all together.
    static void BringToLife(std::span<SceneObject* const> roots);
    static void BringToLife(SceneObject& root);
    static void BringToLife(Component& component);
    static void PutToSleep(SceneObject& root);  // disables what is below, and ends its routines
    static void CreateOnce(Component& component);
    static void TurnOn(Component& component);
    static void TurnOff(Component& component);
    static void Strike(Component& component);  // from everything that would call it
    static void MarkDying(Object& object);
    static void Condemn(SceneObject& object);
    static void Condemn(Component& component);
    static void EndLives(const std::vector<Component*>& components);
    static void RunStarts();
    static void RemoveDying();
    void RunSteps(Program::Step::When when);

    std::vector<std::unique_ptr<System>> _systems;
    Program _program;
    bool _started = false;
};

void LogFailure(const Object* context);  // the exception that is being handled

// Runs a callback; what it throws is logged with the object's name, and the program goes on. False when it threw.
template <class Call>
bool Guarded(const Object* context, Call&& call) {
    try {
        call();
        return true;
    } catch (...) {
        LogFailure(context);
        return false;
    }
}

// From any thread: runs on the main thread at the start of the next frame, in order.
void PostToMainThread(std::function<void()> call);

}  // namespace engine
