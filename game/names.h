// The engine's names without their namespace, for all game code. What the game calls the same hides the engine's.
#pragma once

#include "engine/core/component.h"
#include "engine/core/per_program.h"

namespace game {
using namespace engine;
}
