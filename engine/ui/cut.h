// What masks leave to be seen. For this folder only.
#pragma once

#include <span>
#include <vector>

#include "engine/render/batch.h"

namespace engine {

// A convex outline, as the lines that everything must lie on the inner side of.
class Cut {
public:
    explicit Cut(std::span<const Vec2> clockwise);

    bool Contains(Vec2 point) const;
    bool ContainsAll(const Rect& box) const;
    bool Misses(const Rect& box) const;  // no point of the box is inside; false when that takes a closer look
    // What is left of these triangles is added to the batch.
    void Apply(std::span<const FlatVertex> corners, std::span<const uint32_t> triangles, FlatBatch& left) const;

    bool operator==(const Cut&) const = default;

private:
    std::vector<Vec3> _edges;  // inside where x * edge.x + y * edge.y + edge.z is not below 0
    float Inside(const Vec3& edge, Vec2 point) const { return edge.x * point.x + edge.y * point.y + edge.z; }
};

}  // namespace engine
