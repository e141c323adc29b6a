/*
 * Finds resting things that moving ones may shade, using a grid of 128 by 64 fields seen from the
 * sun. AddShaded first enters the fighters and props of `now`, keeping the nearest distance in
 * each field, then tests the resting props and scenery against it. Both sides are taken as boxes
 * around the shapes, so it errs towards too much shade. What it finds goes into the Shaded pass of
 * `now`, which it does not read itself.
 */
#include "engine/render/thrown_shade.h"

#include <algorithm>

namespace engine {

ThrownShade::Box ThrownShade::BoxOf(const Instance& instance, const Mat4& shadowView) {
    // The w of the three rows holds the position.
    const Vec3 middle(shadowView * Vec4(instance.rowX.w, instance.rowY.w, instance.rowZ.w, 1));
    // A paint.w above 1 widens the shape across its y axis, so the box has to grow with it.
    const float wide = std::max(instance.paint.w, 1.0f);
    const Vec3 half = Vec3(instance.shape) * Vec3(wide, 1, wide);
    // Transposing turns the rows into columns, so that each column is one of the shape's own axes
    // in the shadow view.
    const glm::mat3 axes = glm::mat3(shadowView) *
                           glm::transpose(glm::mat3(Vec3(instance.rowX), Vec3(instance.rowY), Vec3(instance.rowZ)));
    const Vec3 reach = glm::abs(axes[0]) * half.x + glm::abs(axes[1]) * half.y + glm::abs(axes[2]) * half.z;
    const auto field = [](float at, int most) {  // of a place from -1 to 1
        // Clamped before the cast, as a float too large for an int is undefined there. Both limits
        // lie outside the grid: a box wholly beside it gets an empty range, and the loops skip it.
        return static_cast<int>(Clamp(std::floor((at * 0.5f + 0.5f) * static_cast<float>(most)), -1.0f, 1000.0f));
    };
    return {std::max(field(middle.x - reach.x, columns), 0),
            std::min(field(middle.x + reach.x, columns) + 1, columns),
            std::max(field(middle.y - reach.y, rows), 0),
            std::min(field(middle.y + reach.y, rows) + 1, rows),
            middle.z - reach.z,
            middle.z + reach.z};
}

bool ThrownShade::IsShaded(const Box& box) const {
    for (int row = box.low; row < box.high; ++row)
        for (int column = box.left; column < box.right; ++column)
            if (_nearest[static_cast<size_t>(row)][static_cast<size_t>(column)] < box.farthest) return true;
    return false;
}

// A floor is wide and a shadow small, so it is looked at in pieces.
template <class Use>
void ThrownShade::EachShadedPiece(const Instance& whole, const Mat4& shadowView, const Use& use) const {
    constexpr float small = 0.25f;
    // Asked again for each piece, so only shaded parts are divided further.
    if (!IsShaded(BoxOf(whole, shadowView))) return;
    const Vec3 half(whole.shape);
    const int longest = half.x >= half.y && half.x >= half.z ? 0 : half.y >= half.z ? 1 : 2;
    if (half[longest] <= small) return use(whole);
    // Each half moves along the longest axis by half of the old half length: 1 around 0 becomes
    // 0.5 around -0.5 and 0.5 around 0.5. The longest side shrinks each time, so this ends once
    // none is over 0.25.
    for (const float side : {-0.5f, 0.5f}) {
        Instance piece = whole;
        piece.shape[longest] /= 2;
        for (Vec4* const row : {&piece.rowX, &piece.rowY, &piece.rowZ})
            row->w += (*row)[longest] * half[longest] * side;
        EachShadedPiece(piece, shadowView, use);
    }
}

void ThrownShade::AddShaded(const Sight& resting, Sight& now, const Mat4& shadowView) {
    using Pass = Sight::Pass;
    for (auto& row : _nearest) row.fill(1e9f);
    for (const Pass pass : {Pass::Fighters, Pass::Props})
        for (const std::vector<Instance>& instances : now.solids[static_cast<size_t>(pass)])
            for (const Instance& instance : instances) {
                const Box box = BoxOf(instance, shadowView);
                for (int row = box.low; row < box.high; ++row)
                    for (int column = box.left; column < box.right; ++column) {
                        float& nearest = _nearest[static_cast<size_t>(row)][static_cast<size_t>(column)];
                        nearest = std::min(nearest, box.nearest);
                    }
            }
    for (const Pass pass : {Pass::Props, Pass::Scenery})
        for (size_t form = 0; form < formCount; ++form)
            for (const Instance& instance : resting.solids[static_cast<size_t>(pass)][form]) {
                // Relies on the order of Form: those from Block on are cut into blocks. Others are
                // still tested piece by piece, which is finer than their whole box, but are added
                // whole and only once.
                const bool canBeCut = static_cast<Form>(form) >= Form::Block && instance.paint.w == 1;
                bool isShaded = false;
                EachShadedPiece(instance, shadowView, [&](const Instance& piece) {
                    isShaded = true;
                    if (canBeCut) now.Add(Pass::Shaded, Form::Block, piece);
                });
                if (isShaded && !canBeCut) now.Add(Pass::Shaded, static_cast<Form>(form), instance);
            }
}

}  // namespace engine
