/*
 * Remembers where its object has been and draws a ribbon through those points, turned towards the
 * camera. OnStart sets the first point; OnAfterFrame drops what is too old and adds a point after
 * each step that is long enough. AddTo reads the points from the newest to the oldest.
 */
#include "engine/render/trail.h"

#include "engine/core/time.h"
#include "engine/render/sight.h"

namespace engine {

void Trail::OnEnable() {
    Renderer::OnEnable();
    // Without this the ribbon could stretch from where the object was switched off to where it is
    // now.
    Clear();
}

// Where it began, before its first step: a shot may have hit somebody by the end of the frame.
void Trail::OnStart() {
    if (emitting) AddPoint(Owner().Position());
}

void Trail::AddPoint(Vec3 position) {
    _points.push_back({position, Time::Now()});
}

void Trail::OnAfterFrame() {
    // Before the check of `emitting`, so that a ribbon that is no longer fed still fades away.
    std::erase_if(_points, [this](const Point& point) { return point.born + time <= Time::Now(); });
    if (!emitting) return;
    const Vec3 here = Owner().Position();
    if (_points.empty() || Distance(_points.back().position, here) >= minimumStep) AddPoint(here);
}

Bounds Trail::WorldBounds() const {
    Bounds bounds{Owner().Position(), {}};
    for (const Point& point : _points) bounds.Encapsulate(point.position);
    // The points are the middle of the ribbon, so half its width is added all round.
    bounds.extents += Vec3(width / 2);
    return bounds;
}

void Trail::AddTo(Sight& sight) {
    if (_points.empty()) return;
    // From the thing back to the oldest point; while it emits, the ribbon reaches the thing itself.
    static std::vector<Vec3> line;
    line.clear();
    if (emitting) line.push_back(Owner().Position());
    // Points that almost coincide are left out, since they would give the ribbon no direction to
    // take its side from.
    for (size_t i = _points.size(); i-- > 0;)
        if (line.empty() || Distance(line.back(), _points[i].position) > 0.001f) line.push_back(_points[i].position);
    // This also keeps the division by size - 1 below from being one by zero.
    if (line.size() < 2) return;

    sight.BeginBlended(sortingOrder, line.front());
    SoftVertex left{}, right{};
    for (size_t i = 0; i < line.size(); ++i) {
        const float along = static_cast<float>(i) / static_cast<float>(line.size() - 1);
        // From the neighbour before to the one after, which smooths the bends; at either end the
        // point itself stands in for the one it lacks.
        const Vec3 way = line[i + 1 < line.size() ? i + 1 : i] - line[i > 0 ? i - 1 : 0];
        // At right angles to both the way and the view, so the ribbon shows its full width.
        const Vec3 side = Normalized(Cross(way, sight.forward)) * (width / 2 * widthAlong.Evaluate(along));
        const Colour c = Lerp(colour, endColour, along);
        // A soft colour has to be multiplied by its cover: 1, 0.95, 0.75 at 0.75 becomes 0.75,
        // 0.7125, 0.5625.
        const Vec4 paint = Vec4(c.r, c.g, c.b, 1) * c.a;
        const SoftVertex nextLeft{line[i] + side, paint}, nextRight{line[i] - side, paint};
        if (i > 0) sight.Quad(left, nextLeft, nextRight, right);
        left = nextLeft;
        right = nextRight;
    }
    sight.EndBlended();
}

}  // namespace engine
