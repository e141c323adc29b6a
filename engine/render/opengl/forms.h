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

// Balls also serve for eggs and rods. Those of fighters are a field, in which round.frag works out the shape; of the
// others, the smaller it is on the screen, the fewer corners it needs. Soft tubes and boxes have rounded edges, the
// other tubes and blocks have not; a panel is a block with more corners in its sides, for walls and floors whose light
// is worked out at the corners. In the order in which they are drawn: walls are blocks, and wait for what is before
// them.
enum class Form : uint8_t { Field, Bead, SmallBall, Ball, BigBall, SmallTube, Tube, SoftTube, Box, Block, Panel };
constexpr size_t formCount = 11;
constexpr bool HasSharpEdges(Form form) {
    return form >= Form::SmallTube && form != Form::SoftTube && form != Form::Box;
}

class Forms {
public:
    Forms();

    // How much of it: what one sees of a shape that was turned with TurnNearSide, the rest of that, or all.
    enum class Side : uint8_t { Near, Far, Whole };

    // Draws instances that lie one after another in the buffer, from this byte on. Returns the number of triangles.
    int Draw(Form form, Side side, unsigned instanceBuffer, size_t firstByte, int count) const;

    // For the vertex array that is bound. Drivers without a graphics chip build each shader a second time for an array
    // that has hardly changed so far, be it in the middle of a fight: so a new one changes a few times at once.
    static void PointToInstances(unsigned instanceBuffer, size_t firstByte);
    static void ExpectChange(unsigned anyBuffer);

private:
    struct Corner {
        Vec3 corner, normal;
    };
    struct Builder;
    struct Ready {
        OnChip layout{OnChip::Kind::VertexArray}, corners{OnChip::Kind::Buffer}, triangles{OnChip::Kind::Buffer};
        int indexCount = 0;
    };
    void Keep(Form form, Side side, const Builder& builder);
    std::array<std::array<Ready, 3>, formCount> _ready;
};

}  // namespace engine
