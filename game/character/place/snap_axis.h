/*
 * Names one axis, each with a bit of its own, for components that turn something about it.
 */
#pragma once

#include "game/names.h"

namespace game {

enum class SnapAxis { X = 1, Y = 2, Z = 4 };
ENUM_NAMES(SnapAxis, X, Y, Z)

}  // namespace game
