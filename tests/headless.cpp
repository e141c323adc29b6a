/*
 * Runs a world by hand while a log listener of its own gathers the errors.
 */
#include "tests/headless.h"

using namespace engine;

namespace tests {

Headless::Headless(Program program, std::vector<SceneSource> scenes)
    : _quiet(Log::SetListener([this](LogLevel level, const std::string& text) {
          if (level == LogLevel::Error) _errors.push_back(text);
      })),
      _world(std::make_unique<World>(program)) {
    Scenes::SetList(std::move(scenes));
    Scenes::Load(0);
    _world->Start();
}

Headless::~Headless() {
    // The world must end before the old listener returns, so that errors from its teardown are
    // still gathered.
    _world.reset();
    Log::SetListener(std::move(_quiet));
}

}  // namespace tests
