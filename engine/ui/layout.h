// Puts the objects directly below it side by side. It does so when their number, order or sizes, its own size or one of
// its settings has changed, and only then: in between they may be moved by hand and by tweens.
#pragma once

#include "engine/ui/rect_transform.h"

namespace engine {

class Layout final : public Component {
    DESIGNED(Layout, direction, spacing, padding, align, columns, cell, growsUpwards, turnsUpright, stretches, fits)
public:
    enum class Direction { Row, Column, Grid };
    enum class Stretches {
        Nothing,
        Across,
        Both
    };  // children: to the whole breadth; and to equal shares of the length

    Direction direction = Direction::Row;
    Vec2 spacing{0, 0};
    Vec4 padding{0, 0, 0, 0};   // left, bottom, right, top
    Vec2 align{0.5f, 0.5f};     // where what is smaller than the room stands: [0, 1] is the upper left
    int columns = 0;            // of a grid; 0: as many as there is room for
    Vec2 cell{0, 0};            // of a grid, the size that each child takes; 0: of the largest, and all keep theirs
    bool growsUpwards = false;  // the first row or child is the lowest
    bool turnsUpright = false;  // a row is a column while the screen is higher than wide
    Stretches stretches = Stretches::Nothing;
    Fits fits = Fits::Nothing;  // its own rectangle follows the children

    void Rebuild();  // now, with all layouts below it and those that its size matters to

    void OnMade(const Component* original) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class UiSystem;
    struct Row {
        size_t begin, end;
        Vec2 size;
    };
    Direction Way() const;
    void Arrange();
    bool HasChanged();
    void StretchChildren(Vec2 room);
    void FindRows(float width);
    static void ArrangeAll();
    static std::vector<Layout*>& All();

    std::vector<RectTransform*> _children;
    std::vector<Vec2> _sizes;  // of their places
    std::vector<Row> _rows;
    std::vector<double> _madeFrom, _now;  // all that the arrangement depends on
};
ENUM_NAMES(Layout::Direction, Row, Column, Grid)
ENUM_NAMES(Layout::Stretches, Nothing, Across, Both)

// A child that the layout above it leaves alone.
class OutsideLayout final : public Component {
    DESIGNED(OutsideLayout)
};

}  // namespace engine
