/*
 * Lays a grid of fields over the plane z = 0 and notes for each the nearest solid that closes it,
 * as seen from the eye. Find must run first: it fills the grid from unturned solids, then gathers
 * the fields left open into rectangles. LeaveOutHidden afterwards drops instances whose fields are
 * all closed by something nearer. Both walk the fields through EachField, but closing counts those
 * whose middle is taken, while the test counts all that are touched.
 */
#include "engine/render/cover.h"

#include <algorithm>

namespace engine {

// Depth of a field that nothing closes. FindOpenings compares with it exactly, so it has to lie
// beyond any z in the scene.
static constexpr float open = 1e9f;

Cover::Box Cover::BoundsOf(const Instance& instance) {
    const Vec3 half =
        Vec3(instance.shape) * Vec3(std::max(instance.paint.w, 1.0f), 1, std::max(instance.paint.w, 1.0f));
    // Half the size of the upright box around a turned one: half a size of 1 each way, turned 45
    // degrees about z, reaches 0.707 + 0.707 = 1.414 along x.
    const auto reach = [&](const Vec4& row) { return Dot(glm::abs(Vec3(row)), half); };
    const Vec3 middle(instance.rowX.w, instance.rowY.w, instance.rowZ.w);
    const Vec3 extents(reach(instance.rowX), reach(instance.rowY), reach(instance.rowZ));
    return {middle - extents, middle + extents};
}

// Calls `use` for each row of fields that the box's front and its upper or lower face take, with the first field, the
// one behind the last and how deep it is there; ends when that returns false. Margin 0: the fields whose middle is
// taken; 0.5: all that are touched.
template <class Use>
bool Cover::EachField(const Box& box, float margin, Use use) const {
    // Follows the line from the eye through a point to z = 0. With the eye at 0 and z = -10, a
    // point at 3 and z = 5 lands on 3 * 10 / 15 = 2. The z must lie beyond the eye, which the
    // callers check first.
    const auto onFight = [&](float at, float eye, float z) { return eye + (at - eye) * -_eye.z / (z - _eye.z); };
    const auto first = [&](float at, float from, int most) {  // field whose middle lies behind this
        return static_cast<int>(Clamp(std::ceil((at - from) / _field - 0.5f), 0.0f, static_cast<float>(most)));
    };
    const float more = margin * _field;
    const auto row = [&](int at, float z) {
        const int from = first(onFight(box.low.x, _eye.x, z) - more, _view.x, _columns);
        const int to = first(onFight(box.high.x, _eye.x, z) + more, _view.x, _columns);
        // A row without fields counts as passed, so a box wholly beside the view ends as hidden.
        return from >= to || use(at, from, to, z);
    };
    const auto rowAt = [&](float y, float z, float by) { return first(onFight(y, _eye.y, z) + by, _view.y, _rows); };
    const float front = box.low.z, back = box.high.z;
    for (int at = rowAt(box.low.y, front, -more), end = rowAt(box.high.y, front, more); at < end; ++at)
        if (!row(at, front)) return false;
    if (_eye.y >= box.low.y && _eye.y <= box.high.y) return true;
    const bool isAbove = _eye.y > box.high.y;
    const float side = isAbove ? box.high.y : box.low.y;
    const int end = rowAt(side, isAbove ? back : front, more);
    for (int at = rowAt(side, isAbove ? front : back, -more); at < end; ++at) {
        const float y = _view.y + (static_cast<float>(at) + 0.5f) * _field;
        // Where the line of sight through the middle of this row meets the height of that face.
        const float z = _eye.z - _eye.z * (side - _eye.y) / (y - _eye.y);
        if (!row(at, z >= front && z <= back ? z : isAbove == (z < front) ? front : back)) return false;
    }
    return true;
}

void Cover::Find(const Sight& sight, Rect view) {
    constexpr float pixels = 4;  // slits that are narrower may be overlooked
    _openings.clear();
    _depths.clear();
    _view = view;
    _eye = sight.eye;
    const Vec4 across = sight.viewProjection[0];
    // Column 0 tells how world x shows on the screen; a share in y means the camera is rolled.
    // Then, or when it looks aside, the whole view stays open and the empty depths keep
    // LeaveOutHidden from dropping anything.
    if (view.width <= 0 || sight.forward.z < 0.9999f || std::abs(across.y) > 0.001f * std::abs(across.x)) {
        if (view.width > 0) _openings.push_back(view);
        return;
    }
    _field = pixels / sight.PixelsOf(1, Vec3(Vec2(sight.eye), 0));
    _columns = static_cast<int>(std::ceil(view.width / _field));
    _rows = static_cast<int>(std::ceil(view.height / _field));
    _depths.assign(static_cast<size_t>(_columns) * static_cast<size_t>(_rows), open);
    for (const Sight::Pass pass : {Sight::Pass::Props, Sight::Pass::Scenery, Sight::Pass::Dozing, Sight::Pass::Asleep})
        for (size_t form = static_cast<size_t>(Form::Box); form < formCount; ++form)
            for (const Instance& instance : sight.solids[static_cast<size_t>(pass)][form]) {
                const bool isStraight = std::abs(instance.rowX.x) > 0.999f && std::abs(instance.rowY.y) > 0.999f;
                Box box = BoundsOf(instance);
                // A turned solid does not fill its bounds, and one less than a unit beyond the eye
                // cannot be projected well, so neither closes fields.
                if (!isStraight || instance.paint.w != 1 || box.low.z < _eye.z + 1) continue;
                const Vec3 round(instance.shape.w, instance.shape.w, 0);
                box = {box.low + round, box.high - round};
                EachField(box, 0, [&](int row, int from, int to, float z) {
                    float* const depths = &_depths[static_cast<size_t>(row) * static_cast<size_t>(_columns)];
                    for (int at = from; at < to; ++at) depths[at] = std::min(depths[at], z);
                    return true;
                });
            }
    FindOpenings();
}

bool Cover::IsHidden(const Box& box) const {
    constexpr float clearly = 0.01f;
    if (box.low.z < _eye.z + 1) return false;
    const auto isHidden = [&](int row, int from, int to, float z) {
        const float* const depths = &_depths[static_cast<size_t>(row) * static_cast<size_t>(_columns)];
        // The margin keeps a solid from being hidden by the depth it wrote itself. Open fields
        // hold 1e9 and so never pass.
        return std::all_of(depths + from, depths + to, [&](float depth) { return depth < z - clearly; });
    };
    if (!EachField(box, 0.5f, isHidden)) return false;
    if (_eye.x >= box.low.x && _eye.x <= box.high.x) return true;
    // Its left or right face, taken for a field that stands at its front and covers all that one sees of that face.
    const float nearer = (box.low.z - _eye.z) / (box.high.z - _eye.z);
    // The corners of the back, drawn towards the eye onto the plane of the front. With the eye at
    // x = 0, z = -10 and a box from x 3 to 4 and z 0 to 5, the factor is 10 / 15 and the left face
    // shows from x 2 to 3.
    const Vec3 low = _eye + (box.low - _eye) * nearer, high = _eye + (box.high - _eye) * nearer;
    const Vec2 sides = _eye.x < box.low.x ? Vec2(low.x, box.low.x) : Vec2(box.high.x, high.x);
    return EachField({{std::min(sides.x, sides.y), std::min(low.y, box.low.y), box.low.z},
                      {std::max(sides.x, sides.y), std::max(high.y, box.high.y), box.low.z}},
                     0.5f, isHidden);
}

// Not what casts shadows: they may be seen where it is not.
void Cover::LeaveOutHidden(Sight& sight) const {
    if (_depths.empty()) return;
    for (const Sight::Pass pass :
         {Sight::Pass::Props, Sight::Pass::Scenery, Sight::Pass::Dozing, Sight::Pass::Asleep, Sight::Pass::Shaded}) {
        if (pass == Sight::Pass::Props && sight.shadows) continue;
        for (std::vector<Instance>& instances : sight.solids[static_cast<size_t>(pass)])
            std::erase_if(instances, [&](const Instance& instance) { return IsHidden(BoundsOf(instance)); });
    }
}

// Each holds all open fields that hang together, and those around them.
void Cover::FindOpenings() {
    struct Opening {
        int left, right, low, high;
    };
    static std::vector<Opening> found;
    found.clear();
    for (int row = 0; row < _rows; ++row) {
        const float* const depths = &_depths[static_cast<size_t>(row) * static_cast<size_t>(_columns)];
        for (int at = 0; at < _columns; ++at) {
            if (depths[at] < open) continue;
            const int from = at;
            while (at < _columns && depths[at] == open) ++at;
            // The high end is one past the last row, so an opening fits when it reached the row
            // below or this one and overlaps in columns. Columns 3 to 7 in row 0 and 5 to 9 in row
            // 1 become 3 to 9.
            const auto below = std::find_if(found.begin(), found.end(), [&](const Opening& other) {
                return other.high >= row && other.left < at && from < other.right;
            });
            if (below == found.end())
                found.push_back({from, at, row, row + 1});
            else
                *below = {std::min(below->left, from), std::max(below->right, at), below->low, row + 1};
        }
    }
    for (const Opening& one : found) {
        const auto edge = [&](int fields) { return static_cast<float>(fields) * _field; };
        // One field more on each side, within the view: only the middle of a field was tested, and
        // the rest of a closed one may be open.
        const float x = _view.x + edge(std::max(one.left - 1, 0)), y = _view.y + edge(std::max(one.low - 1, 0));
        _openings.push_back({x, y, std::min(_view.x + edge(one.right + 1), _view.XMax()) - x,
                             std::min(_view.y + edge(one.high + 1), _view.YMax()) - y});
    }
}

}  // namespace engine
