/*
 * Draws a picture as a grid of up to nine cells. CutsAlong finds four cuts for each axis, each
 * with its place on the object and its share of the picture; flipping and masking change only
 * these cuts. AddTo crosses the two sets into quads. They go into _batch, a member, because the
 * Sight keeps a pointer to it beyond the call.
 */
#include "engine/render/sprite_renderer.h"

#include <algorithm>

#include "engine/render/sight.h"

namespace engine {

Vec2 SpriteRenderer::ShownSize() const {
    if (draw == Draw::Sliced || !picture) return size;
    // 96 pixels at 32 per unit are shown 3 units wide.
    return Vec2(picture->Size()) / picture->pixelsPerUnit;
}

Bounds SpriteRenderer::WorldBounds() const {
    const Mat4& place = Owner().LocalToWorld();
    const Vec2 half = ShownSize() / 2.0f;
    // The matrix columns are the object's axes with their scale. Their absolute parts, added up,
    // enclose the rectangle however it is turned. The mask is not considered, so the bounds may be
    // larger than what shows.
    return {Vec3(place[3]), glm::abs(Vec3(place[0])) * half.x + glm::abs(Vec3(place[1])) * half.y};
}

// One way across a picture: the four places where it is cut, in units and as shares of the picture.
struct SpriteRenderer::Cuts {
    float at[4], in[4];

    // Finds the stretch that a place lies in and blends its two shares. Flipped cuts run
    // downwards, hence the comparison with the overall direction. With cuts -1, -1, 1, 1 and
    // shares 0, 0, 1, 1, the place 0.5 gives 0.75.
    float InAt(float place) const {
        int i = 0;
        while (i < 2 && (place > at[i + 1]) == (at[3] > at[0])) ++i;
        const float length = at[i + 1] - at[i];
        return length != 0 ? in[i] + (in[i + 1] - in[i]) * ((place - at[i]) / length) : in[i];
    }
    void KeepWithin(float low, float high) {
        // The loop moves the cuts while InAt still needs the old ones. If all lie outside, they
        // end up on one place and AddTo finds no cell to draw.
        const Cuts all = *this;
        for (int i = 0; i < 4; ++i)
            if (const float kept = Clamp(at[i], low, high); kept != at[i]) {
                in[i] = all.InAt(kept);
                at[i] = kept;
            }
    }
};

SpriteRenderer::Cuts SpriteRenderer::CutsAlong(int axis) const {
    const float half = ShownSize()[axis] / 2;
    // Unless it is sliced, the outer strips have no width and only the middle cell is left.
    Cuts cuts{{-half, -half, half, half}, {0, 0, 1, 1}};
    if (picture && draw == Draw::Sliced) {
        const float low = picture->border[axis], high = picture->border[axis + 2];
        const float pixels = static_cast<float>(picture->Size()[axis]);
        // Units for one pixel of border, shrunk when both borders would not fit. Borders of 16 and
        // 16 at 32 pixels per unit take half a unit each; at a size of 0.5 they take 0.25 each.
        // The 1 avoids a division by zero without borders.
        const float units = std::min(1 / picture->pixelsPerUnit, 2 * half / std::max(low + high, 1.0f));
        cuts = {{-half, -half + low * units, half - high * units, half}, {0, low / pixels, 1 - high / pixels, 1}};
    }
    // Places change sign while the shares stay, which mirrors the picture. It comes before the
    // mask, which must not be mirrored along with it.
    if (axis == 0 ? flipX : flipY)
        for (float& at : cuts.at) at = -at;
    if (mask) {
        const SceneObject& frame = mask->Owner();
        const float scale = std::max(std::abs(Owner().LossyScale()[axis]), 1e-6f);
        // The mask's half size in this object's own units: a mask of 4 on a sprite scaled by 2
        // reaches 1 to either side.
        const float reach = std::abs(mask->size[axis] * frame.LossyScale()[axis]) / 2 / scale;
        const float middle = Owner().ToLocal(frame.Position())[axis];
        cuts.KeepWithin(middle - reach, middle + reach);
    }
    return cuts;
}

void SpriteRenderer::AddTo(Sight& sight) {
    if (colour.a <= 0) return;
    const Cuts across = CutsAlong(0), up = CutsAlong(1);
    const Rect part = picture ? picture->TexturePart() : Rect{0, 0, 1, 1};
    _batch.picture = picture.Get();
    _batch.vertices.clear();
    _batch.indices.clear();
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            if (across.at[column] == across.at[column + 1] || up.at[row] == up.at[row + 1]) continue;
            const uint32_t first = static_cast<uint32_t>(_batch.vertices.size());
            // Rows count from the bottom and the texture part from its top, hence the 1 - below.
            // The corners stay white, as the colour is handed over as a tint.
            for (const auto& [x, y] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}})
                _batch.vertices.push_back(
                    {Vec3(across.at[column + x], up.at[row + y], 0),
                     Vec2(part.x + across.in[column + x] * part.width, part.y + (1 - up.in[row + y]) * part.height),
                     0xffffffff});
            for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) _batch.indices.push_back(first + corner);
        }
    sight.AddFlat(_batch, Owner().LocalToWorld(), colour, sortingOrder, /*isOnTop*/ false);
}

}  // namespace engine
