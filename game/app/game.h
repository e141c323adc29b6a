// The whole game as one program: what main starts, and what tests play.
#pragma once

#include "engine/core/world.h"

namespace game {

// Everything of the game's own; the engine goes before it (see engine::AddEngine).
void AddGame(engine::Program& program);

}  // namespace game
