/*
 * Lines up the children of an object in a row, a column or a grid, and sizes the object to them
 * where asked. Enabled layouts enlist in one shared list, which ArrangeAll goes through twice,
 * from the deepest up and then back down. Arrange first lets HasChanged gather the children and
 * write down the numbers that the result depends on, and stops there if they equal those of last
 * time. Otherwise StretchChildren, FindRows and the placing work in turn on the lists that the
 * steps before them left.
 */
#include "engine/ui/layout.h"

#include <algorithm>

#include "engine/window/screen.h"

namespace engine {

std::vector<Layout*>& Layout::All() {
    static std::vector<Layout*> all;
    return all;
}

void Layout::OnMade(const Component*) {
    RectTransform::Of(Owner());
}
void Layout::OnEnable() {
    All().push_back(this);
}
void Layout::OnDisable() {
    std::erase(All(), this);
    // A layout that is enabled again compares with an empty list and so arranges anew.
    _madeFrom.clear();
}

Layout::Direction Layout::Way() const {
    const Vec2Int screen = turnsUpright ? Screen::Size() : Vec2Int(0, 0);
    return direction == Direction::Row && screen.y > screen.x ? Direction::Column : direction;
}

// ---- when

bool Layout::HasChanged() {
    _children.clear();
    for (const SceneObject* const child : Owner().Children())
        if (child->IsActive() && !child->GetComponent<OutsideLayout>())
            if (RectTransform* const rect = child->GetComponent<RectTransform>()) _children.push_back(rect);

    _now.clear();
    const auto note = [this](std::initializer_list<double> numbers) { _now.insert(_now.end(), numbers); };
    const Vec2 size = GetComponent<RectTransform>()->Size(), pivot = GetComponent<RectTransform>()->Pivot();
    note({size.x, size.y, pivot.x, pivot.y, double(Way()), spacing.x, spacing.y, padding.x, padding.y, padding.z,
          padding.w, align.x, align.y, double(columns), cell.x, cell.y, double(growsUpwards), double(stretches),
          double(fits)});
    for (const RectTransform* const child : _children) {
        const Vec2 own = child->Size(), around = child->Pivot();
        // The id makes a new order count as a change even among children of equal size. Positions
        // are not noted.
        note({double(child->Id()), own.x, own.y, around.x, around.y});
    }
    return _now != _madeFrom;
}

void Layout::ArrangeAll() {
    static std::vector<std::pair<int, Layout*>> byDepth;  // the lowest first
    byDepth.clear();
    for (Layout* const layout : All()) {
        int depth = 0;
        for (const SceneObject* above = layout->Owner().Parent(); above; above = above->Parent()) ++depth;
        // Puts a depth behind all that are as deep or deeper: a 2 goes into 3, 2, 1 just before
        // the 1.
        const auto isDeeper = [](int than, const auto& other) { return than > other.first; };
        byDepth.insert(std::upper_bound(byDepth.begin(), byDepth.end(), depth, isDeeper), {depth, layout});
    }
    // Sizes come from the contents upwards, and what stretches gets its own from above.
    for (const auto& [depth, layout] : byDepth) layout->Arrange();
    for (auto each = byDepth.rbegin(); each != byDepth.rend(); ++each) each->second->Arrange();
}

void Layout::Rebuild() {
    // An empty _madeFrom never equals _now, so Arrange cannot return early.
    _madeFrom.clear();
    for (Layout* const layout : GetComponentsInChildren<Layout>()) layout->_madeFrom.clear();
    ArrangeAll();
}

// ---- where

void Layout::StretchChildren(Vec2 room) {
    const int along = Way() == Direction::Row ? 0 : 1, across = 1 - along;
    if (stretches == Stretches::Nothing || direction == Direction::Grid) return;
    const float count = static_cast<float>(_children.size());
    // What the gaps leave is divided evenly: a room of 320 with gaps of 10 gives three children
    // 100 each. Too small a room gives 0 below, not a negative size.
    const float share = (room[along] - spacing[along] * (count - 1)) / std::max(count, 1.0f);
    for (RectTransform* const child : _children) {
        Vec2 size = child->Size();
        size[across] = room[across];
        if (stretches == Stretches::Both) size[along] = std::max(share, 0.0f);
        if (size != child->Size()) child->SetSize(size);
    }
}

void Layout::FindRows(float width) {
    _sizes.clear();
    _rows.clear();
    for (const RectTransform* const child : _children) _sizes.push_back(child->Size());
    const size_t count = _children.size();
    size_t inRow = Way() == Direction::Row ? std::max<size_t>(count, 1) : 1;
    if (direction == Direction::Grid) {
        Vec2 place = cell;
        if (cell == Vec2(0))
            for (const Vec2& size : _sizes) place = glm::max(place, size);
        std::fill(_sizes.begin(), _sizes.end(), place);
        // A row of n cells has n - 1 gaps, so one gap is added to the width: for cells of 100 with
        // gaps of 10, 320 gives 330 / 110 = 3. The 0.001 saves a column when the quotient is
        // rounded to just below 3.
        const float fitting = (width + spacing.x) / std::max(place.x + spacing.x, 1.0f);
        inRow = columns > 0 ? static_cast<size_t>(columns) : static_cast<size_t>(std::max(fitting + 0.001f, 1.0f));
    }
    for (size_t begin = 0; begin < count; begin += inRow) {
        // Starts one gap short, since each child adds a gap and a row has one fewer than children.
        Row row{begin, std::min(begin + inRow, count), {-spacing.x, 0}};
        for (size_t i = row.begin; i < row.end; ++i)
            row.size = {row.size.x + _sizes[i].x + spacing.x, std::max(row.size.y, _sizes[i].y)};
        _rows.push_back(row);
    }
}

void Layout::Arrange() {
    if (!HasChanged()) return;
    RectTransform& rect = *GetComponent<RectTransform>();
    const Vec2 around(padding.x + padding.z, padding.y + padding.w);
    StretchChildren(rect.Size() - around);
    FindRows(rect.Size().x - around.x);
    Vec2 whole(0, -spacing.y);
    for (const Row& row : _rows) whole = {std::max(whole.x, row.size.x), whole.y + row.size.y + spacing.y};
    whole = glm::max(whole, Vec2(0));

    Vec2 size = rect.Size();
    if (fits == Fits::Width || fits == Fits::Both) size.x = whole.x + around.x;
    if (fits == Fits::Height || fits == Fits::Both) size.y = whole.y + around.y;
    if (size != rect.Size()) rect.SetSize(size);

    const Rect own = rect.LocalRect();
    const Vec2 corner(own.x + padding.x, own.y + padding.y), room = size - around;
    // The lower edge of the block, or its upper one when rows run downwards: in a room of 200, a
    // block of 100 with align.y 0.5 covers 50 to 150, so y starts 50 or 150 above the corner.
    float y = corner.y + (room.y - whole.y) * align.y + (growsUpwards ? 0 : whole.y);
    for (const Row& row : _rows) {
        if (!growsUpwards) y -= row.size.y;
        float x = corner.x + (room.x - row.size.x) * align.x;
        for (size_t i = row.begin; i < row.end; ++i) {
            RectTransform& child = *_children[i];
            if (direction == Direction::Grid && cell != Vec2(0) && child.Size() != cell) child.SetSize(cell);
            const Vec2 rest = Vec2(_sizes[i].x, row.size.y) - child.Size();
            // The spare room in the slot is split by align. Pivot times size then leads from the
            // child's lower left corner to its pivot, where its position is.
            const Vec2 place = Vec2(x, y) + rest * align + child.Pivot() * child.Size();
            SceneObject& object = child.Owner();
            object.SetLocalPosition(Vec3(place, object.LocalPosition().z));
            x += _sizes[i].x + spacing.x;
        }
        y += growsUpwards ? row.size.y + spacing.y : -spacing.y;
    }
    // Without this second look, the sizes set above would count as a change next time.
    HasChanged();  // sizes may have followed
    _madeFrom = _now;
}

}  // namespace engine
