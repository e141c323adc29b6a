// A picture in the world, flat on its object's x and y axes.
#pragma once

#include "engine/render/batch.h"
#include "engine/render/picture.h"
#include "engine/render/renderer.h"

namespace engine {

class SpriteRenderer final : public Renderer {
    DESIGNED(SpriteRenderer, picture, colour, draw, size, flipX, flipY, masked, sortingOrder)
public:
    Ref<Picture> picture;
    Colour colour;
    enum class Draw { Simple, Sliced } draw = Draw::Simple;  // sliced: `size` counts, and the borders keep theirs
    Vec2 size{1, 1};                                         // units
    bool flipX = false, flipY = false;
    bool masked = false;  // only seen inside the scene's sprite masks
    int sortingOrder = 0;

    void SetAlpha(float alpha) { colour.a = alpha; }

    Bounds WorldBounds() const override;

private:
    void AddTo(Sight& sight) override;
    Vec2 ShownSize() const;
    struct Cuts Cut(int axis) const;
    FlatBatch _batch;
};
ENUM_NAMES(SpriteRenderer::Draw, Simple, Sliced)

// An upright rectangle that masked sprites show through.
class SpriteMask final : public Component {
    DESIGNED(SpriteMask, size)
public:
    Vec2 size{1, 1};  // units

    ~SpriteMask() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class SpriteRenderer;
    static std::vector<SpriteMask*>& Open();
};

}  // namespace engine
