// One cell of a board of hexagons that stand on a corner. The three numbers add up to 0: x grows eastward along a row,
// z is the row and grows northward.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/maths.h"

namespace game {

class HexCoordinate {
public:
    static constexpr float SIZE_FACTOR = 0.57735026f;
    static constexpr engine::Vec2 DefaultHexDimensions{1, 0.66f};
    enum class Direction { East, SouthEast, SouthWest, West, NorthWest, NorthEast };

    constexpr HexCoordinate() = default;
    constexpr HexCoordinate(int x, int y, int z) : _x(x), _y(y), _z(z) {}  // not checked

    static constexpr HexCoordinate Zero() { return {}; }
    static constexpr HexCoordinate East() { return {1, -1, 0}; }
    static constexpr HexCoordinate SouthEast() { return {1, 0, -1}; }
    static constexpr HexCoordinate SouthWest() { return {0, 1, -1}; }
    static constexpr HexCoordinate West() { return {-1, 1, 0}; }
    static constexpr HexCoordinate NorthWest() { return {-1, 0, 1}; }
    static constexpr HexCoordinate NorthEast() { return {0, -1, 1}; }

    constexpr int X() const { return _x; }
    constexpr int Y() const { return _y; }
    constexpr int Z() const { return _z; }

    // The middle of the cell, and the cell around a point.
    engine::Vec2 GetCartesian(engine::Vec2 hexDimensions = DefaultHexDimensions) const;
    static HexCoordinate FromCartesian(engine::Vec2 position, engine::Vec2 hexDimensions = DefaultHexDimensions);
    static engine::Vec2 SnapToHex(engine::Vec2 cartesianPosition) {
        return FromCartesian(cartesianPosition).GetCartesian();
    }

    std::vector<HexCoordinate> GetNeighbours() const;  // clockwise from the east
    HexCoordinate GetCoordinateInDirection(Direction direction) const;
    std::vector<HexCoordinate> GetCoordinatesInRadius(int radius) const;    // itself included
    int DistanceTo(HexCoordinate coordinate) const;                         // in steps
    HexCoordinate RotatedAround(HexCoordinate point, int rotations) const;  // clockwise by sixths of a turn
    std::string ToString() const;

    bool operator==(const HexCoordinate&) const = default;
    bool Equals(HexCoordinate other) const { return *this == other; }
    int GetHashCode() const { return 0; }  // std::hash below tells cells apart

    HexCoordinate operator+(HexCoordinate o) const { return {_x + o._x, _y + o._y, _z + o._z}; }
    HexCoordinate operator-(HexCoordinate o) const { return {_x - o._x, _y - o._y, _z - o._z}; }
    HexCoordinate operator*(HexCoordinate o) const { return {_x * o._x, _y * o._y, _z * o._z}; }
    HexCoordinate operator*(int b) const { return {_x * b, _y * b, _z * b}; }
    // What is divided by 0 becomes 0.
    HexCoordinate operator/(HexCoordinate o) const {
        return {Quotient(_x, o._x), Quotient(_y, o._y), Quotient(_z, o._z)};
    }
    HexCoordinate operator/(int b) const { return *this / HexCoordinate(b, b, b); }

private:
    static int Quotient(int a, int b) { return b == 0 ? 0 : static_cast<int>(int64_t{a} / b); }

    int _x = 0, _y = 0, _z = 0;
};

namespace VectorExtensions {
inline HexCoordinate ToHexCoordinate(engine::Vec2 vector) {
    return HexCoordinate::FromCartesian(vector);
}
}  // namespace VectorExtensions

}  // namespace game

template <>
struct std::hash<game::HexCoordinate> {
    size_t operator()(game::HexCoordinate c) const noexcept {
        const uint64_t both = static_cast<uint64_t>(static_cast<uint32_t>(c.X())) << 32 | static_cast<uint32_t>(c.Z());
        return static_cast<size_t>((both ^ both >> 29) * 0x9E3779B97F4A7C15u >> 7);
    }
};
