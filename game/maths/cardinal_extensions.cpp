/*
 * Works on directions as plain numbers, counted clockwise from 0 for up. Turning is addition that
 * wraps round, and changing between four and eight directions is halving or doubling. The
 * conversions pass their input through Checked, while Reverse and the rotations do not. A change
 * to the order of either enum would break the tables and the sums here.
 */
#include "game/maths/cardinal_extensions.h"

#include "engine/core/errors.h"
#include "game/maths/math_utils.h"

namespace game::CardinalExtensions {

// Hands the number back unchanged, so the check can stand inside an index or a sum.
static int Checked(int cardinal, int count) {
    if (cardinal < 0 || cardinal >= count)
        throw engine::ArgumentError(std::to_string(cardinal) + " is no direction", "cardinal");
    return cardinal;
}
static int Checked(Cardinal4 cardinal) {
    return Checked(static_cast<int>(cardinal), 4);
}
static int Checked(Cardinal8 cardinal) {
    return Checked(static_cast<int>(cardinal), 8);
}

Cardinal4 Reverse(Cardinal4 cardinal) {
    // Left is 3, so 3 + 2 = 5 goes back by 4 to 1, Right.
    const int opposite = static_cast<int>(cardinal) + 2;
    return static_cast<Cardinal4>(opposite > 3 ? opposite - 4 : opposite);
}
Cardinal4 RotatedClockwise(Cardinal4 cardinal, int rotations) {
    // Taking the remainder first keeps the sum small, so even a huge number of rotations cannot
    // overflow.
    return static_cast<Cardinal4>(MathUtils::Wrap(static_cast<int>(cardinal) + rotations % 4, 0, 3));
}
Cardinal8 RotatedClockwise(Cardinal8 cardinal, int rotations) {
    return static_cast<Cardinal8>(MathUtils::Wrap(static_cast<int>(cardinal) + rotations % 8, 0, 7));
}
Cardinal4 RotatedAntiClockwise(Cardinal4 cardinal, int rotations) {
    // The remainder comes before the minus sign, because the lowest int has no positive
    // counterpart.
    return RotatedClockwise(cardinal, -(rotations % 4));
}
Cardinal8 RotatedAntiClockwise(Cardinal8 cardinal, int rotations) {
    return RotatedClockwise(cardinal, -(rotations % 8));
}

Vec2 ToVector(Cardinal4 cardinal) {
    static constexpr Vec2 vectors[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    return vectors[Checked(cardinal)];
}
Vec2 ToVector(Cardinal8 cardinal) {
    static constexpr Vec2 vectors[] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
    // The diagonals in the table are longer than 1; NorthEast becomes about 0.707, 0.707.
    return engine::Normalized(vectors[Checked(cardinal)]);
}
Vec3 ToVector3XZ(Cardinal4 cardinal) {
    const Vec2 vector = ToVector(cardinal);
    return {vector.x, 0, vector.y};
}
Cardinal4 ToCardinal4(Cardinal8 cardinal) {
    // Whole division drops the half: NorthEast, 1, gives 0, Up, and NorthWest, 7, gives 3, Left.
    return static_cast<Cardinal4>(Checked(cardinal) / 2);
}
Cardinal8 ToCardinal8(Cardinal4 cardinal) {
    return static_cast<Cardinal8>(Checked(cardinal) * 2);
}
float Angle(Cardinal4 cardinal) {
    return static_cast<float>(Checked(cardinal) * 90);
}
float Angle(Cardinal8 cardinal) {
    return static_cast<float>(Checked(cardinal) * 45);
}

}  // namespace game::CardinalExtensions
