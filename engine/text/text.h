// Everything in this folder that designer data can name.
#pragma once

#include "engine/core/designed.h"

namespace engine {

void ListTextTypes(Types& types);

}  // namespace engine
