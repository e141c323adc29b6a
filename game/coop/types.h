// Everything in this folder that the engine calls.
#pragma once

#include "engine/core/designed.h"

namespace game {

void ListCoopTypes(engine::Types& types);

}  // namespace game
