/*
 * Turns the graphics below a canvas into batches of triangles, in drawing order. Paint puts the
 * last findings aside in Begin, collects the graphics with their place, fade and cuts in Walk, and
 * has them brought up to date in Finish, which calls Compose only if something differs. Add then
 * fades, moves and cuts the triangles of one graphic, and BatchFor picks the batch that takes
 * them. Cuts form chains: a graphic holds the index of its innermost mask in _cuts, and each entry
 * that of the mask around it. FindAt reads the same findings, so it answers for the last Paint.
 */
#include "engine/ui/painter.h"

#include <algorithm>

#include "engine/render/picture.h"
#include "engine/text/letter_atlas.h"
#include "engine/ui/canvas.h"
#include "engine/ui/mask.h"

namespace engine {

// ---- what there is to see

static Mat4 PlaceBelow(const Mat4& above, const SceneObject& object) {
    // The 1 also lets the place of an object with a depth scale of 0 be inverted, which FindAt has
    // to do.
    const Vec3 scale(Vec2(object.LocalScale()), 1);  // nothing on a sheet has a depth, and many a card has none by name
    if (object.LocalRotation() != Quat(1, 0, 0, 0) || scale != One)
        return above * TRS(object.LocalPosition(), object.LocalRotation(), scale);
    // Without turning or scaling only the origin moves, so one column replaces a full matrix
    // product.
    Mat4 place = above;
    place[3] = above * Vec4(object.LocalPosition(), 1);
    return place;
}

void Painter::Enter(const SceneObject& object, Way& way) {
    if (const FadeGroup* const group = object.GetComponent<FadeGroup>()) way.fade.Add(*group);
    const Mask* const mask = object.GetComponent<Mask>();
    if (!mask || !mask->IsEnabled()) return;
    // way.place must be this object's own by now. Two masks, one inside the other, give entry 0
    // with none above it and entry 1 with 0 above it.
    _cuts.push_back({mask->GetCut(way.place), way.cut});
    way.cut = static_cast<int>(_cuts.size()) - 1;
}

// A canvas within another one fades and is cut with what is around it.
Painter::Way Painter::WayTo(const SceneObject& canvas) {
    Way way;
    const SceneObject* above = canvas.Parent();
    if (!above || !above->GetComponentInParents<ui::Canvas>()) return way;
    const Mat4 fromWorld = glm::inverse(canvas.LocalToWorld());
    std::vector<const SceneObject*> chain;
    for (; above; above = above->Parent()) chain.push_back(above);
    for (auto object = chain.rbegin(); object != chain.rend(); ++object) {
        // Seen from the canvas, so that the cuts from around it are measured on its own sheet.
        way.place = fromWorld * (*object)->LocalToWorld();
        Enter(**object, way);
    }
    way.place = Mat4(1);
    return way;
}

// The way is a copy, so that fades and cuts reach what is below an object but not its siblings. An
// object's graphics are listed before those of its children, and what is listed later lies on top.
void Painter::Walk(const SceneObject& object, Way way) {
    Enter(object, way);
    for (Component* const component : object.Components())
        if (FlatGraphic* const graphic = Type::Cast<FlatGraphic>(component))
            if (graphic->IsActiveAndEnabled() && graphic->IsForCanvas())
                _shown.push_back({graphic, way.place, way.fade.alpha, way.fade.blocksTouches, way.cut});
    for (const SceneObject* const child : object.Children()) {
        if (!child->IsActive() || child->GetComponent<ui::Canvas>()) continue;
        Way further = way;
        further.place = PlaceBelow(way.place, *child);
        Walk(*child, further);
    }
}

bool Painter::HasChanged() const {
    // blocksTouches is not compared: it alters no triangle, and FindAt reads it from the new
    // _shown.
    return _cuts != _cutsBefore ||
           !std::equal(_shown.begin(), _shown.end(), _before.begin(), _before.end(),
                       [](const Shown& a, const Shown& b) {
                           return a.graphic == b.graphic && a.place == b.place && a.alpha == b.alpha && a.cut == b.cut;
                       });
}

bool Painter::DrawShown() {
    bool isNew = false;
    for (const Shown& shown : _shown) {
        const float width = Length(Vec3(shown.place[0])), height = Length(Vec3(shown.place[1]));
        // Width to height as seen on the sheet: scales of 2 and 1 give 2. A difference below a
        // thousandth counts as none.
        const float stretch = std::abs(width - height) < 0.001f * height || height == 0 ? 1 : width / height;
        if (shown.graphic->BringUpToDate(stretch)) isNew = true;
    }
    return isNew;
}

void Painter::Paint(const SceneObject& canvas) {
    Begin();
    Walk(canvas, WayTo(canvas));
    Finish();
}

void Painter::Paint(FlatGraphic& alone) {
    Begin();
    _shown.push_back({alone});
    Finish();
}

void Painter::Begin() {
    _shown.swap(_before);
    _shown.clear();
    _cuts.swap(_cutsBefore);
    _cuts.clear();
}

void Painter::Finish() {
    bool isNew = HasChanged();
    const int letters = LetterAtlas::Generation();
    // DrawShown stands first, since behind the || it would be skipped whenever isNew is true
    // already.
    isNew = DrawShown() || isNew;
    if (letters != LetterAtlas::Generation()) DrawShown();  // the letters that were drawn first are gone
    if (isNew) Compose();
}

// ---- triangles

void Painter::Compose() {
    // Batches that stay unused this time are emptied too, as they remain in the list.
    for (FlatBatch& batch : list.batches) {
        batch.vertices.clear();
        batch.indices.clear();
    }
    for (std::vector<Rect>& covered : _covered) covered.clear();
    _batches = 0;
    for (const Shown& shown : _shown)
        if (shown.alpha > 0 && !shown.graphic->_batch.indices.empty()) Add(shown);
    // Never the same one twice, also for a list that takes the place of another in memory.
    static uint64_t last = 0;
    list.version = ++last;
}

void Painter::Add(const Shown& shown) {
    const FlatBatch& own = shown.graphic->_batch;
    // Counted up to 256, so that full alpha leaves a byte as it is: (255 * 256 + 128) >> 8 is 255.
    // Half gives (255 * 128 + 128) >> 8 = 128.
    const uint32_t alpha = static_cast<uint32_t>(Clamp01(shown.alpha) * 256 + 0.5f);
    const auto faded = [alpha](uint32_t colour) {
        return (colour & 0xffffffu) | (((colour >> 24) * alpha + 128) >> 8) << 24;
    };
    Vec2 low(Infinity), high(-Infinity);
    uint32_t covers = 0;
    _moved.vertices.resize(own.vertices.size());
    for (size_t i = 0; i < own.vertices.size(); ++i) {
        const FlatVertex& from = own.vertices[i];
        const Vec3 place = TransformPoint(shown.place, from.position);
        low = glm::min(low, Vec2(place));
        high = glm::max(high, Vec2(place));
        _moved.vertices[i] = {place, from.uv, faded(from.colour), faded(from.outline)};
        covers |= (_moved.vertices[i].colour | _moved.vertices[i].outline) >> 24;
    }
    if (covers == 0) return;  // it is there for touches: drawing nothing takes as long as drawing something

    const Rect box{low.x, low.y, high.x - low.x, high.y - low.y};
    bool isWhole = true;
    if (!IsSeen(box, shown.cut, isWhole)) return;
    const std::vector<uint32_t>* triangles = &own.indices;
    // From the innermost mask outwards. The first cut reads the graphic's own indices, each
    // further one the result of the cut before, which the swaps have put into _moved.
    for (int cut = isWhole ? none : shown.cut; cut != none; cut = _cuts[cut].above) {
        _left.vertices.clear();
        _left.indices.clear();
        _cuts[cut].cut->Apply(_moved.vertices, *triangles, _left);
        _moved.vertices.swap(_left.vertices);
        _moved.indices.swap(_left.indices);
        triangles = &_moved.indices;
    }
    if (triangles->empty()) return;

    FlatBatch& batch = BatchFor(own, box);
    // Taken after BatchFor, which may have put a corner into a new batch: index 0 then becomes 1.
    const uint32_t first = static_cast<uint32_t>(batch.vertices.size());
    batch.vertices.insert(batch.vertices.end(), _moved.vertices.begin(), _moved.vertices.end());
    batch.indices.reserve(batch.indices.size() + triangles->size());
    for (const uint32_t index : *triangles) batch.indices.push_back(first + index);
}

bool Painter::IsSeen(const Rect& box, int cut, bool& isWhole) const {
    for (; cut != none; cut = _cuts[cut].above) {
        if (_cuts[cut].cut->Misses(box)) return false;
        if (!_cuts[cut].cut->ContainsAll(box)) isWhole = false;
    }
    return true;
}

static bool Overlap(const Rect& a, const Rect& b) {
    return a.x < b.XMax() && b.x < a.XMax() && a.y < b.YMax() && b.y < a.YMax();
}

// The latest one of the same look, unless something that was added after it lies in between.
FlatBatch& Painter::BatchFor(const FlatBatch& own, const Rect& box) {
    // Joining an earlier batch means being drawn before the later ones, so none of those may
    // overlap the box. With pictures A and C of one look and a text B added between them, C joins
    // A if it is clear of B, and otherwise opens a third batch.
    for (size_t i = _batches; i-- > 0;) {
        FlatBatch& batch = list.batches[i];
        if (batch.LooksLike(own)) {
            _covered[i].push_back(box);
            return batch;
        }
        if (std::any_of(_covered[i].begin(), _covered[i].end(), [&](const Rect& other) { return Overlap(box, other); }))
            break;
    }
    if (_batches == list.batches.size()) {
        list.batches.emplace_back();
        _covered.emplace_back();
    }
    FlatBatch& batch = list.batches[_batches];
    batch.kind = own.kind;
    batch.picture = own.picture ? &own.picture->Texture() : nullptr;
    batch.outlineWidth = own.outlineWidth;
    batch.softness = own.softness;
    // In the world, batches are sorted by how far their first corner is. All of a canvas must be equally far.
    if (!list.isOverlay) batch.vertices.push_back({Zero, {0, 0}, 0});
    _covered[_batches++].push_back(box);
    return batch;
}

// ---- touches

void Painter::FindAt(Vec2 point, std::vector<FlatGraphic*>& found) const {
    for (auto shown = _shown.rbegin(); shown != _shown.rend(); ++shown) {
        FlatGraphic* const graphic = shown->graphic.Get();
        // The graphic may have gone or been disabled since the last Paint.
        if (!graphic || !graphic->takesTouches || !shown->blocksTouches || !graphic->IsActiveAndEnabled()) continue;
        const Rect rect = graphic->GetRect().LocalRect();
        const Vec2 local(TransformPoint(glm::inverse(shown->place), Vec3(point, 0)));
        if (!rect.Contains(local)) continue;
        // Ends at none only if the point lies within each mask of the chain.
        int cut = shown->cut;
        while (cut != none && _cuts[cut].cut->Contains(point)) cut = _cuts[cut].above;
        if (cut == none) found.push_back(graphic);
    }
}

}  // namespace engine
