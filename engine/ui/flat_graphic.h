// Something to see on a canvas: the base of pictures and labels, and of shapes that a game builds from vertices itself.
#pragma once

#include "engine/render/batch.h"
#include "engine/render/material.h"
#include "engine/ui/rect_transform.h"

namespace engine {

namespace ui {
class Canvas;
}

class FlatGraphic : public Component {
    DESIGNED(FlatGraphic, colour, material, takesTouches, shadow, shadowColour)
public:
    bool takesTouches = true;  // else they go to what lies below

    Colour GetColour() const { return colour; }
    void SetColour(Colour value);
    float Alpha() const { return colour.a; }
    void SetAlpha(float value) { SetColour({colour.r, colour.g, colour.b, value}); }
    const Ref<Material>& GetMaterial() const { return material; }
    void SetMaterial(Ref<Material> value);  // its colour dyes the graphic besides; none: it does not
    void SetShadow(Vec2 offset, Colour value = {0, 0, 0, 0.35f});  // a hard one; an offset of 0 has none

    RectTransform& GetRect() const { return *_rect; }
    ui::Canvas* GetCanvas() const;  // none: it is not shown

    // What Draw makes is kept until this is called or the rectangle changes its size. Moves and fades need no call.
    void Redraw() { _isStale = true; }

    void OnMade(const Component* original) override;  // a class that overrides it calls it too

    // In what a control's state dips it, besides its own colour.
    void SetTint(Colour value);
    Colour Tint() const { return _tint; }

protected:
    // Adds its corners and triangles to an empty batch, in the units of the rectangle, seen from the pivot.
    virtual void Draw(FlatBatch& batch) = 0;
    virtual bool IsOutOfDate() const { return false; }  // for reasons that nobody tells it; asked every frame
    virtual bool IsForCanvas() const { return true; }   // false: it shows itself elsewhere
    Colour Ink() const;                                 // all that it is dyed with
    float Stretch() const { return _stretch; }          // how much wider than high one of its units is shown

private:
    friend class Painter;
    bool BringUpToDate(float stretch);  // true when it was drawn anew
    void AddShadow();

    Colour colour;
    Ref<Material> material;
    Vec2 shadow{0, 0};
    Colour shadowColour{0, 0, 0, 0.35f};

    Ref<RectTransform> _rect;
    Colour _tint;
    bool _isStale = true;
    Rect _drawn;  // the rectangle then
    float _stretch = 1;
    FlatBatch _batch;
};

// Helps for Draw.
uint32_t AddCorner(FlatBatch& batch, Vec2 at, Colour colour, Vec2 inPicture = {0, 0});  // its number
void AddTriangle(FlatBatch& batch, uint32_t a, uint32_t b, uint32_t c);
void AddBox(FlatBatch& batch, Rect place, Colour colour, Rect inPicture = {0, 0, 1, 1});

}  // namespace engine
