// The few small meshes that everything solid is made of. Each is drawn many times at once, stretched to its size by the
// shader (see solid.vert).
#pragma once

#include <array>
#include <vector>

#include "engine/core/maths.h"
#include "engine/render/opengl/on_chip.h"

namespace engine {

// One shape in the world, as the shaders read it.
struct Instance {
    Vec4 rowX, rowY, rowZ;  // turn and place
    Vec4 shape;             // half sizes; radius of the edges, below 0: an egg
    Vec4 paint;             // colour as light; width of the upper end against the lower
    Vec4 shine;             // light of its own; how far that takes the place of the colour
};

// Balls also serve for eggs and rods; the smaller it is on the screen, the fewer corners it needs. In the order in
// which they are drawn: walls are blocks, and wait for what stands before them. A panel is a block with more corners in
// its sides, for walls and floors whose light is worked out at the corners.
//
// Of each of the three one never sees more than the sides that meet in one corner, so there is a mesh of those alone.
// Half turns bring it to four of the eight corners, its mirror image to the others.
enum class Form : uint8_t {
    Ball16,
    Ball12,
    Ball8,
    Ball6,
    Stick,
    Pebble,
    Tube,
    SmallTube,
    Box,
    Block,
    Panel,
    BoxCorner,
    BoxCornerMirrored,
    BlockCorner,
    BlockCornerMirrored,
    PanelCorner,
    PanelCornerMirrored
};
constexpr size_t formCount = 17;

constexpr bool IsBox(Form form) {
    return form >= Form::Box;
}
constexpr Form CornerOf(Form box, bool mirrored) {
    return static_cast<Form>(static_cast<int>(Form::BoxCorner) +
                             (static_cast<int>(box) - static_cast<int>(Form::Box)) * 2 + mirrored);
}
constexpr Form WholeOf(Form form) {
    if (form < Form::BoxCorner) return form;
    return static_cast<Form>(static_cast<int>(Form::Box) +
                             (static_cast<int>(form) - static_cast<int>(Form::BoxCorner)) / 2);
}

class Forms {
public:
    Forms();

    // Draws instances that lie one after another in the buffer, from this byte on.
    int Draw(Form form, unsigned instanceBuffer, size_t firstByte, int count) const;  // the number of triangles

    static void PointToInstances(unsigned instanceBuffer, size_t firstByte);  // for the vertex array that is bound

private:
    struct Corner {
        Vec3 corner, normal;
    };
    struct Builder;
    struct Ready {
        OnChip layout{OnChip::Kind::VertexArray}, corners{OnChip::Kind::Buffer}, triangles{OnChip::Kind::Buffer};
        int indexCount = 0;
    };
    void Keep(Form form, Builder& builder);
    std::array<Ready, formCount> _ready;
};

}  // namespace engine
