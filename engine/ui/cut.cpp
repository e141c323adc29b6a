/*
 * Turns a convex outline into one line equation per side, then tests points and boxes and clips
 * triangles against them. Box tests try a single corner per edge; Apply cuts each triangle by one
 * edge after another. Without edges everything counts as inside and nothing is cut.
 */
#include "engine/ui/cut.h"

#include <algorithm>

namespace engine {

Cut::Cut(std::span<const Vec2> clockwise) {
    for (size_t i = 0; i < clockwise.size(); ++i) {
        const Vec2 from = clockwise[i], way = clockwise[(i + 1) % clockwise.size()] - from;
        const Vec2 inwards(way.y, -way.x);
        // A side going up from (2, 0) to (2, 5) gives (5, 0, -10), so x = 3 comes to 5: inside. A
        // repeated corner has no direction and is left out.
        if (inwards != Vec2(0)) _edges.push_back(Vec3(inwards, -Dot(inwards, from)));
    }
}

bool Cut::Contains(Vec2 point) const {
    return std::all_of(_edges.begin(), _edges.end(), [&](const Vec3& edge) { return Inside(edge, point) >= 0; });
}

bool Cut::ContainsAll(const Rect& box) const {
    return std::all_of(_edges.begin(), _edges.end(), [&](const Vec3& edge) {
        // The corner furthest out: when it is inside, so are the other three.
        return Inside(edge, {edge.x > 0 ? box.x : box.XMax(), edge.y > 0 ? box.y : box.YMax()}) >= 0;
    });
}

bool Cut::Misses(const Rect& box) const {
    return std::any_of(_edges.begin(), _edges.end(), [&](const Vec3& edge) {
        return Inside(edge, {edge.x > 0 ? box.XMax() : box.x, edge.y > 0 ? box.YMax() : box.y}) < 0;
    });
}

void Cut::Apply(std::span<const FlatVertex> corners, std::span<const uint32_t> triangles, FlatBatch& left) const {
    static std::vector<FlatVertex> shape, rest;
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        shape = {corners[triangles[i]], corners[triangles[i + 1]], corners[triangles[i + 2]]};
        for (const Vec3& edge : _edges) {
            rest.clear();
            for (size_t corner = 0; corner < shape.size(); ++corner) {
                const FlatVertex &a = shape[corner], &b = shape[(corner + 1) % shape.size()];
                const float inA = Inside(edge, Vec2(a.position)), inB = Inside(edge, Vec2(b.position));
                if (inA >= 0) rest.push_back(a);
                if ((inA < 0) == (inB < 0)) continue;
                // The signs differ, so the divisor is not 0: 3 and -1 give 0.75 of the way to b.
                const float t = inA / (inA - inB);
                rest.push_back({a.position + (b.position - a.position) * t, a.uv + (b.uv - a.uv) * t,
                                MixBytes(a.colour, b.colour, t), MixBytes(a.outline, b.outline, t)});
            }
            shape.swap(rest);
        }
        // Indices count on from what the batch holds already. The shape stays convex, so a fan
        // from its first corner fills it.
        const uint32_t first = static_cast<uint32_t>(left.vertices.size());
        left.vertices.insert(left.vertices.end(), shape.begin(), shape.end());
        for (uint32_t corner = 2; corner < shape.size(); ++corner)
            left.indices.insert(left.indices.end(), {first, first + corner - 1, first + corner});
    }
}

}  // namespace engine
