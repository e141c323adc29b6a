// A picture in the world, flat on its object's x and y axes.
#pragma once

#include "engine/render/batch.h"
#include "engine/render/picture.h"
#include "engine/render/renderer.h"

namespace engine {

// An upright rectangle that sprites can be confined to.
class SpriteMask final : public Component {
    DESIGNED(SpriteMask, size)
public:
    Vec2 size{1, 1};  // units
};

class SpriteRenderer final : public Renderer {
    DESIGNED(SpriteRenderer, picture, colour, draw, size, flipX, flipY, mask, sortingOrder)
public:
    Ref<Picture> picture;
    Colour colour;
    enum class Draw { Simple, Sliced } draw = Draw::Simple;  // sliced: `size` counts, and the borders keep theirs
    Vec2 size{1, 1};                                         // units
    bool flipX = false, flipY = false;
    Ref<SpriteMask> mask;  // only seen inside this one; it must be as upright as the mask
    int sortingOrder = 0;

    void SetAlpha(float alpha) { colour.a = alpha; }

    Bounds WorldBounds() const override;

private:
    struct Cuts;
    void AddTo(Sight& sight) override;
    Vec2 ShownSize() const;
    Cuts CutsAlong(int axis) const;
    FlatBatch _batch;
};
ENUM_NAMES(SpriteRenderer::Draw, Simple, Sliced)

}  // namespace engine
