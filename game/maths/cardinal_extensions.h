// The four and the eight directions of a map, clockwise from up: up is +y, or +z on the ground.
#pragma once

#include "engine/core/designed.h"

namespace game {

enum class Cardinal4 { Up, Right, Down, Left };
ENUM_NAMES(Cardinal4, Up, Right, Down, Left)

enum class Cardinal8 { North, NorthEast, East, SouthEast, South, SouthWest, West, NorthWest };
ENUM_NAMES(Cardinal8, North, NorthEast, East, SouthEast, South, SouthWest, West, NorthWest)

namespace CardinalExtensions {

using engine::Vec2;
using engine::Vec3;

Cardinal4 Reverse(Cardinal4 cardinal);
// By quarters or eighths of a turn.
Cardinal4 RotatedClockwise(Cardinal4 cardinal, int rotations);
Cardinal8 RotatedClockwise(Cardinal8 cardinal, int rotations);
Cardinal4 RotatedAntiClockwise(Cardinal4 cardinal, int rotations);
Cardinal8 RotatedAntiClockwise(Cardinal8 cardinal, int rotations);

// These throw for what is no direction.
Vec2 ToVector(Cardinal4 cardinal);
Vec2 ToVector(Cardinal8 cardinal);
Vec3 ToVector3XZ(Cardinal4 cardinal);
Cardinal4 ToCardinal4(Cardinal8 cardinal);  // a diagonal goes to the direction before it
Cardinal8 ToCardinal8(Cardinal4 cardinal);
float Angle(Cardinal4 cardinal);  // clockwise degrees from up
float Angle(Cardinal8 cardinal);

}  // namespace CardinalExtensions
}  // namespace game
