// A board of hexagons with something in each cell, or nothing. T refers to what others own: an engine::Ref, a pointer.
//
// Even rows have one cell more than the width says, so that both kinds of rows stand out equally far on both sides.
#pragma once

#include "engine/core/errors.h"
#include "game/foundation/containers/enumerator.h"
#include "game/maths/grid/hex_coordinate.h"

namespace game {

template <class T>
class HexGrid {
public:
    HexGrid(int width, int height, engine::Vec2 position = {0, 0},
            engine::Vec2 hexDimensions = HexCoordinate::DefaultHexDimensions)
        : _width(width + 1),
          _height(height),
          // The size only moves the corner: the cells themselves are found by the default one.
          _gridOffset(
              HexCoordinate::FromCartesian(position - engine::Vec2(hexDimensions.x * static_cast<float>(width + 1),
                                                                   hexDimensions.y * static_cast<float>(height)) *
                                                          0.5f)) {
        ClearGrid();
    }

    int Width() const { return _width - 1; }
    int Height() const { return _height; }
    void ClearGrid() { _cells.assign(static_cast<size_t>(_width) * static_cast<size_t>(_height), T()); }

    bool IsOnGrid(HexCoordinate coordinate) const {
        return CheckValidOffset(GetColumn(coordinate), GetRow(coordinate));
    }
    T GetCell(HexCoordinate coordinate) const { return IsOnGrid(coordinate) ? _cells[SlotOf(coordinate)] : T(); }

    // These throw outside the grid's rows and columns.
    bool IsCellEmpty(HexCoordinate coordinate) const { return _cells[SlotOf(coordinate)] == nullptr; }
    T SetCell(HexCoordinate coordinate, T cell) { return _cells[SlotOf(coordinate)] = std::move(cell); }
    void ClearCell(HexCoordinate coordinate) { SetCell(coordinate, T()); }

    // Without the empty ones.
    std::vector<T> GetNeighbours(HexCoordinate coordinate) const { return Filled(coordinate.GetNeighbours()); }
    std::vector<T> GetCellsInRadius(HexCoordinate center, int radius) const {
        return Filled(center.GetCoordinatesInRadius(radius));
    }
    Enumerator<T> Cells() const {  // column by column, as they are when the walk comes by
        for (int column = 0; column < _width; ++column)
            for (int row = 0; row < _height; ++row)
                if (CheckValidOffset(column, row) && _cells[Slot(column, row)] != nullptr)
                    co_yield _cells[Slot(column, row)];
    }

private:
    int GetRow(HexCoordinate coordinate) const { return coordinate.Z() - _gridOffset.Z(); }
    int GetColumn(HexCoordinate coordinate) const {
        return coordinate.X() + (GetRow(coordinate) >> 1) - _gridOffset.X();  // rounds down
    }
    bool CheckValidOffset(int column, int row) const {
        return row >= 0 && row < _height && column >= 0 && column < _width - row % 2;
    }
    size_t Slot(int column, int row) const { return static_cast<size_t>(column + row * _width); }
    size_t SlotOf(HexCoordinate coordinate) const {
        const int column = GetColumn(coordinate), row = GetRow(coordinate);
        if (column < 0 || column >= _width || row < 0 || row >= _height)
            throw engine::IndexOutOfRangeError(coordinate.ToString() + " is outside the grid");
        return Slot(column, row);
    }
    std::vector<T> Filled(const std::vector<HexCoordinate>& coordinates) const {
        std::vector<T> cells;
        for (const HexCoordinate coordinate : coordinates)
            if (T cell = GetCell(coordinate); cell != nullptr) cells.push_back(std::move(cell));
        return cells;
    }

    int _width, _height;
    HexCoordinate _gridOffset;
    std::vector<T> _cells;
};

}  // namespace game
