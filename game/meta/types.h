// Everything in this folder that designer data can name.
#pragma once

#include "engine/core/designed.h"

namespace game {

void ListMetaTypes(engine::Types& types);

}  // namespace game
