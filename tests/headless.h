// The fixture for nearly everything: a fresh program without window or sound, stepped by hand.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/core/world.h"

namespace tests {

// A program with one empty scene. Errors that the test does not expect are told by the test itself (see TakeErrors).
class Headless {
public:
    explicit Headless(engine::Program program = {}, std::vector<engine::SceneSource> scenes = {{"Test", [] {}}});
    ~Headless();

    void Frame(float seconds = 0.01f) { _world->Frame(seconds); }
    void Run(float seconds, float frame = 0.01f) {
        for (float t = 0; t < seconds - frame / 2; t += frame) _world->Frame(frame);
    }

    std::vector<std::string> TakeErrors() { return std::exchange(_errors, {}); }

private:
    std::vector<std::string> _errors;
    engine::Log::Listener _quiet;
    std::unique_ptr<engine::World> _world;
};

template <class T>
T& Add(const std::string& name = "object", engine::SceneObject* parent = nullptr) {
    return engine::SceneObject::Create(name, parent).AddComponent<T>();
}

}  // namespace tests
