/*
 * Turns cells into points in the plane and back, lists the cells near a cell, counts steps and
 * rotates cells about one another. Everything leans on x + y + z = 0: wherever a third number is
 * needed it is derived from the other two, and sums, differences and rotations keep the total.
 * Neighbours and directions share one table of six steps.
 */
#include "game/maths/grid/hex_coordinate.h"

#include <algorithm>

#include "game/foundation/containers/indices.h"

namespace game {

// Kept in the order of the Direction values, which serve as indices into this table.
static constexpr HexCoordinate offsets[] = {HexCoordinate::East(),      HexCoordinate::SouthEast(),
                                            HexCoordinate::SouthWest(), HexCoordinate::West(),
                                            HexCoordinate::NorthWest(), HexCoordinate::NorthEast()};

engine::Vec2 HexCoordinate::GetCartesian(engine::Vec2 hexDimensions) const {
    // Each row to the north lies half a cell further east: (0, -1, 1) is at column 0.5.
    const float column = static_cast<float>(_x) + static_cast<float>(_z) / 2;
    return {hexDimensions.x * (column * 1.7320508f) * SIZE_FACTOR,
            static_cast<float>(_z) * 1.5f * hexDimensions.y * SIZE_FACTOR};
}

HexCoordinate HexCoordinate::FromCartesian(engine::Vec2 position, engine::Vec2 hexDimensions) {
    // Undoes GetCartesian: the first term is the column, the second takes off half the row again.
    const float q = (position.x / hexDimensions.x * 1.7320508f / 3 - position.y / 3 / hexDimensions.y) / SIZE_FACTOR;
    const float r = (position.y + position.y) / 3 / SIZE_FACTOR / hexDimensions.y;
    const float s = -q - r;
    const int x = engine::RoundToInt(q), y = engine::RoundToInt(s), z = engine::RoundToInt(r);
    // Rounded one by one they may miss the sum of 0: the one that was rounded farthest gives way.
    const float dx = std::fabs(static_cast<float>(x) - q), dy = std::fabs(static_cast<float>(y) - s),
                dz = std::fabs(static_cast<float>(z) - r);
    // For q = 0.45, s = -0.8, r = 0.35 rounding gives 0, -1, 0; x is off by the most, so it
    // becomes 1 - 0 = 1.
    if (dx > dy && dx > dz) return {-y - z, y, z};
    if (dy > dz) return {x, -x - z, z};
    return {x, y, -x - y};
}

std::vector<HexCoordinate> HexCoordinate::GetNeighbours() const {
    std::vector<HexCoordinate> neighbours;
    for (const HexCoordinate offset : offsets) neighbours.push_back(*this + offset);
    return neighbours;
}

HexCoordinate HexCoordinate::GetCoordinateInDirection(Direction direction) const {
    const size_t index = static_cast<size_t>(direction);
    // A negative value turns into a huge size_t, so this one comparison covers both ends.
    if (index >= std::size(offsets)) throw engine::Error("Direction does not exist? What is life?");
    return *this + offsets[index];
}

std::vector<HexCoordinate> HexCoordinate::GetCoordinatesInRadius(int radius) const {
    if (radius < 0) throw engine::ArgumentOutOfRangeError("capacity");
    std::vector<HexCoordinate> cells;
    // The bounds of dy keep the third number within the radius too. Radius 1 gives 2 + 3 + 2 = 7
    // cells.
    for (int dx = -radius; dx <= radius; ++dx)
        for (int dy = std::max(-radius, -dx - radius); dy <= std::min(radius, radius - dx); ++dy)
            cells.push_back(*this + HexCoordinate(dx, dy, -dx - dy));
    return cells;
}

int HexCoordinate::DistanceTo(HexCoordinate coordinate) const {
    // A step changes two numbers by 1 in opposite directions, so the largest difference is the
    // count: (2, -3, 1) takes 3.
    const HexCoordinate d = coordinate - *this;
    return std::max({std::abs(d._x), std::abs(d._y), std::abs(d._z)});
}

HexCoordinate HexCoordinate::RotatedAround(HexCoordinate point, int rotations) const {
    HexCoordinate offset = *this - point;
    // One pass is a sixth of a turn: east (1, -1, 0) becomes south-east (1, 0, -1). A rotation of
    // -1 wraps to 5 passes.
    for (size_t left = WrappedIndex(rotations, 6); left > 0; --left) offset = {-offset._y, -offset._z, -offset._x};
    return point + offset;
}

std::string HexCoordinate::ToString() const {
    return "(" + std::to_string(_x) + ", " + std::to_string(_y) + ", " + std::to_string(_z) + ")";
}

}  // namespace game
