#include "engine/render/opengl/near_side.h"

#include <algorithm>

namespace engine {

static constexpr float nothing = 1e-8f;

static Vec3 Axis(const Instance& of, int i) {
    return {of.rowX[i], of.rowY[i], of.rowZ[i]};
}
static void SetAxes(Instance& of, Vec3 x, Vec3 y, Vec3 z) {
    of.rowX = Vec4(x.x, y.x, z.x, of.rowX.w);
    of.rowY = Vec4(x.y, y.y, z.y, of.rowY.w);
    of.rowZ = Vec4(x.z, y.z, z.z, of.rowZ.w);
}

// Some direction at right angles to this one, the same for near ones.
static Vec3 Beside(Vec3 way) {
    return Normalized(Cross(std::abs(way.y) < 0.9f ? Up : Right, way));
}

// Half of it can be seen, from end to end: two half rings and the line between them, which lie across the view.
static void TurnRod(Vec3 way, Instance& rod) {
    const Vec3 along = Axis(rod, 1);
    const float size = Length(along), radius = rod.shape.w * size;
    const Vec3 end = along * (rod.shape.y - rod.shape.w), across = end - way * Dot(end, way);
    const float reach = Length(across);
    const Vec3 up = reach > radius * 0.01f ? across / reach : Beside(way);
    SetAxes(rod, Cross(up, way), up, -way);
    rod.shape = Vec4(radius, radius + reach, radius - Dot(end, way), radius);
}

// Its edge, seen from anywhere, is an ellipse, though one that may lean towards the viewer.
static void TurnEgg(Vec3 way, Instance& egg) {
    const Vec3 right = Beside(way), up = Cross(way, right);
    float wide = 0, high = 0, both = 0, deep = 0;
    Vec2 lean(0);
    for (int i = 0; i < 3; ++i) {
        const Vec3 half = Axis(egg, i) * egg.shape[i];
        const float x = Dot(half, right), y = Dot(half, up), z = Dot(half, way);
        wide += x * x;
        high += y * y;
        both += x * y;
        deep += z * z;
        lean += Vec2(x, y) * z;
    }
    // The longest and the shortest half of that ellipse lie at right angles to each other.
    const float middle = (wide + high) / 2, off = (wide - high) / 2, reach = std::sqrt(off * off + both * both);
    const float cosine = reach > nothing ? std::sqrt(std::max(0.5f + off / reach / 2, 0.0f)) : 1;
    const float sine = std::copysign(std::sqrt(std::max(1 - cosine * cosine, 0.0f)), both);
    const float longest = std::max(middle + reach, nothing), shortest = std::max(middle - reach, nothing);
    const float leanX = lean.x * cosine + lean.y * sine, leanY = lean.y * cosine - lean.x * sine;
    SetAxes(egg, right * cosine + up * sine + way * (leanX / longest),
            up * cosine - right * sine + way * (leanY / shortest), -way);
    const float depth = deep - leanX * leanX / longest - leanY * leanY / shortest;
    egg.shape = Vec4(std::sqrt(longest), std::sqrt(shortest), std::sqrt(std::max(depth, nothing)), egg.shape.w);
}

// The end that looks this way, and half of what lies between the ends.
static bool TurnTube(Vec3 way, Instance& tube) {
    const Vec3 axis = Axis(tube, 1);
    const float size = Length(axis), towards = Dot(axis, way) / size;
    const Vec3 along = axis * ((towards < 0 ? -1 : 1) / size), across = way - along * Dot(way, along);
    const float beside = Length(across);
    const Vec3 front = beside > 0.001f ? across / beside : Beside(along), side = Cross(along, front);
    float wide = 0, deep = 0, lean = 0;
    for (const int i : {0, 2}) {
        const Vec3 half = Axis(tube, i) * tube.shape[i];
        const float x = Dot(half, side), z = Dot(half, front);
        wide += x * x;
        deep += z * z;
        lean += x * z;
    }
    wide = std::max(wide, nothing);
    Vec4 shape(std::sqrt(wide), tube.shape.y * size, std::sqrt(std::max(deep - lean * lean / wide, nothing)),
               tube.shape.w * size);
    float& top = tube.paint.w;
    if (top != 1) {
        // Of a steep cone one may see more than half, or the narrow end and all around it.
        constexpr float unseen = 0.2f;
        if (top <= 0 || std::abs(1 - top) * shape.x * std::abs(towards) > unseen * 2 * shape.y * beside) return false;
        if (towards < 0) {
            shape.x *= top;
            shape.z *= top;
            top = 1 / top;
        }
    }
    SetAxes(tube, side + front * (lean / wide), along, -front);
    tube.shape = shape;
    return true;
}

// The three sides that meet in one corner.
static bool TurnBox(Vec3 way, Instance& box) {
    if (box.paint.w != 1) return false;  // its upper end is wider or narrower than the lower one
    Vec3 axes[] = {Axis(box, 0), Axis(box, 1), Axis(box, 2)};
    bool isMirrored = false;
    for (Vec3& axis : axes)
        if (Dot(axis, way) < 0) {
            axis = -axis;
            isMirrored = !isMirrored;
        }
    if (isMirrored) {  // a rim is told by the way in which its triangles go round
        std::swap(axes[0], axes[2]);
        std::swap(box.shape.x, box.shape.z);
    }
    SetAxes(box, axes[0], axes[1], axes[2]);
    return true;
}

bool TurnNearSide(Form form, Vec3 way, Instance& instance) {
    if (form >= Form::Box) return TurnBox(way, instance);
    if (form >= Form::SmallTube) return TurnTube(way, instance);
    if (instance.shape.w < 0)
        TurnEgg(way, instance);
    else
        TurnRod(way, instance);
    return true;
}

}  // namespace engine
