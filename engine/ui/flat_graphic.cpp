/*
 * Keeps the corners and triangles of a graphic and builds them anew only when something they hang
 * on has changed. Setters mark the batch stale; BringUpToDate then empties it, lets the derived
 * class fill it through Draw and lays a shadow beneath. The functions at the end append shapes to
 * a batch for Draw. OnMade has to come before BringUpToDate, which reads the rectangle found
 * there.
 */
#include "engine/ui/flat_graphic.h"

#include "engine/core/world.h"
#include "engine/ui/canvas.h"

namespace engine {

void FlatGraphic::OnMade(const Component*) {
    _rect = RectTransform::Of(Owner());
}

ui::Canvas* FlatGraphic::GetCanvas() const {
    return GetComponentInParents<ui::Canvas>();
}

void FlatGraphic::SetColour(Colour value) {
    if (value == colour) return;
    colour = value;
    Redraw();
}

void FlatGraphic::SetMaterial(Ref<Material> value) {
    if (value == material) return;
    material = value;
    Redraw();
}

Colour FlatGraphic::Ink() const {
    return material ? colour * _tint * material->colour : colour * _tint;
}

void FlatGraphic::SetTint(Colour value) {
    if (value == _tint) return;
    _tint = value;
    Redraw();
}

void FlatGraphic::SetShadow(Vec2 offset, Colour value) {
    shadow = offset;
    shadowColour = value;
    Redraw();
}

bool FlatGraphic::BringUpToDate(float stretch) {
    const Rect now = _rect->LocalRect();
    if (!_isStale && now == _drawn && stretch == _stretch && !IsOutOfDate()) return false;
    // Cleared before Draw, so that a Redraw called while drawing still counts for the next time.
    _isStale = false;
    _drawn = now;
    _stretch = stretch;
    _batch.vertices.clear();
    _batch.indices.clear();
    Guarded(this, [&] { Draw(_batch); });
    if (shadow != Vec2(0) && !_batch.indices.empty()) AddShadow();
    return true;
}

// The same shape once more, below.
void FlatGraphic::AddShadow() {
    const size_t corners = _batch.vertices.size(), points = _batch.indices.size();
    // The shadow fades with its graphic: a shadow of 0.35 under an ink of 0.5 comes to 0.175.
    const uint32_t dark = AsBytes({shadowColour.r, shadowColour.g, shadowColour.b, shadowColour.a * Ink().a});
    _batch.vertices.reserve(corners * 2);
    for (size_t i = 0; i < corners; ++i) {
        FlatVertex corner = _batch.vertices[i];
        corner.position += Vec3(shadow, 0);
        corner.colour = (corner.colour >> 24) != 0 ? dark : 0;
        corner.outline = (corner.outline >> 24) != 0 ? dark : 0;
        _batch.vertices.push_back(corner);
    }
    // First the shadow's triangles, then the shape's own.
    _batch.indices.resize(points * 2);
    // Each index is copied before it is moved on. A box of 4 corners and 6 indices ends with 0 to
    // 5 naming the copied corners 4 to 7, and 6 to 11 naming its own 0 to 3.
    for (size_t i = 0; i < points; ++i) {
        _batch.indices[points + i] = _batch.indices[i];
        _batch.indices[i] += static_cast<uint32_t>(corners);
    }
}

uint32_t AddCorner(FlatBatch& batch, Vec2 at, Colour colour, Vec2 inPicture) {
    batch.vertices.push_back({Vec3(at, 0), inPicture, AsBytes(colour)});
    return static_cast<uint32_t>(batch.vertices.size() - 1);
}

void AddTriangle(FlatBatch& batch, uint32_t a, uint32_t b, uint32_t c) {
    batch.indices.insert(batch.indices.end(), {a, b, c});
}

void AddBox(FlatBatch& batch, Rect place, Colour colour, Rect part) {
    // Indices count from the start of the batch, which may already hold other shapes.
    const uint32_t first = static_cast<uint32_t>(batch.vertices.size());
    const uint32_t ink = AsBytes(colour);
    // Pictures are counted from the top.
    batch.vertices.push_back({{place.x, place.y, 0}, {part.x, part.YMax()}, ink});
    batch.vertices.push_back({{place.x, place.YMax(), 0}, {part.x, part.y}, ink});
    batch.vertices.push_back({{place.XMax(), place.YMax(), 0}, {part.XMax(), part.y}, ink});
    batch.vertices.push_back({{place.XMax(), place.y, 0}, {part.XMax(), part.YMax()}, ink});
    batch.indices.insert(batch.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

}  // namespace engine
