#include "engine/render/opengl/forms.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <utility>

namespace engine {

struct Forms::Builder {
    std::vector<Corner> corners;
    std::vector<uint16_t> indices;

    void Triangle(int a, int b, int c) {
        // The ready corners of rounded shapes fall together, so the sides are told from a slightly rounded one.
        const auto at = [&](int i) { return corners[i].corner * 0.8f + corners[i].normal * 0.2f; };
        const Vec3 outward = corners[a].normal + corners[b].normal + corners[c].normal;
        if (Dot(Cross(at(b) - at(a), at(c) - at(a)), outward) < 0) std::swap(b, c);
        for (const int i : {a, b, c}) indices.push_back(static_cast<uint16_t>(i));
    }
    void Quad(int a, int b, int c, int d) {  // a and d lie opposite each other
        Triangle(a, b, c);
        Triangle(b, d, c);
    }
};

// Six sides with corners of their own, for what has sharp edges. Each side is a net with lines at these places.
static void BuildBlock(auto& builder, std::initializer_list<float> lines) {
    const int row = static_cast<int>(lines.size()), fields = row - 1;
    const auto across = [&](int k) { return lines.begin()[k]; };
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-1.0f, 1.0f}) {
            const int first = static_cast<int>(builder.corners.size());
            Vec3 normal = Zero;
            normal[axis] = side;
            for (int k = 0; k < row * row; ++k) {
                Vec3 corner = normal;
                corner[(axis + 1) % 3] = across(k % row);
                corner[(axis + 2) % 3] = across(k / row);
                builder.corners.push_back({corner, normal});
            }
            for (int k = 0; k < fields * fields; ++k) {
                const int at = first + k / fields * row + k % fields;
                builder.Quad(at, at + 1, at + row, at + row + 1);
            }
        }
}

// A box whose edges and corners are cut off by `normal` times the rounding.
static void BuildBox(auto& builder) {
    for (int c = 0; c < 8; ++c) {
        const Vec3 corner(c & 1 ? 1 : -1, c & 2 ? 1 : -1, c & 4 ? 1 : -1);
        for (int axis = 0; axis < 3; ++axis) {
            Vec3 normal = Zero;
            normal[axis] = corner[axis];
            builder.corners.push_back({corner, normal});
        }
    }
    const auto at = [](int corner, int axis) { return corner * 3 + axis; };
    for (int axis = 0; axis < 3; ++axis) {
        const int next = (axis + 1) % 3, last = (axis + 2) % 3, bit = 1 << axis, p = 1 << next, q = 1 << last;
        for (const int side : {0, bit})
            builder.Quad(at(side, axis), at(side | p, axis), at(side | q, axis), at(side | p | q, axis));
        for (const int edge : {0, p, q, p | q})
            builder.Quad(at(edge, next), at(edge | bit, next), at(edge, last), at(edge | bit, last));
    }
    for (int corner = 0; corner < 8; ++corner) builder.Triangle(at(corner, 0), at(corner, 1), at(corner, 2));
}

// Leaves out what one cannot see of a box when its corner at (1, 1, z) is the nearest.
static void KeepCorner(auto& builder, float z) {
    const auto all = std::exchange(builder.corners, {});
    const auto indices = std::exchange(builder.indices, {});
    std::vector<int> kept(all.size(), -1);
    for (size_t i = 0; i < indices.size(); i += 3) {
        Vec3 outward = Zero;
        for (size_t k = i; k < i + 3; ++k) outward += all[indices[k]].normal * Vec3(1, 1, z);
        if (std::max({outward.x, outward.y, outward.z}) <= 0) continue;
        for (size_t k = i; k < i + 3; ++k) {
            int& place = kept[indices[k]];
            if (place < 0) {
                place = static_cast<int>(builder.corners.size());
                builder.corners.push_back(all[indices[k]]);
            }
            builder.indices.push_back(static_cast<uint16_t>(place));
        }
    }
}

// Two half balls with a belt between them, which becomes the side of a rod.
static void BuildBall(auto& builder, int segments, int rings) {
    for (int ring = 0; ring <= 2 * rings + 1; ++ring) {
        const bool upper = ring <= rings;
        const float down = static_cast<float>(upper ? ring : ring - 1) / static_cast<float>(2 * rings) * Pi;
        for (int i = 0; i <= segments; ++i) {
            const float around = static_cast<float>(i) / static_cast<float>(segments) * 2 * Pi;
            const Vec3 normal(std::sin(down) * std::cos(around), std::cos(down), std::sin(down) * std::sin(around));
            builder.corners.push_back({Vec3(0, upper ? 1 : -1, 0), normal});
        }
    }
    for (int ring = 0; ring < 2 * rings + 1; ++ring)
        for (int i = 0; i < segments; ++i) {
            const int above = ring * (segments + 1) + i, below = above + segments + 1;
            if (ring != 0) builder.Triangle(above, above + 1, below);
            if (ring != 2 * rings) builder.Triangle(below, above + 1, below + 1);
        }
}

// Two points and a ring that faces the viewer: as round as any ball of a few pixels.
static void BuildPebble(auto& builder) {
    constexpr int segments = 8;
    builder.corners.push_back({Zero, -Forward});
    builder.corners.push_back({Zero, Forward});
    for (int i = 0; i < segments; ++i) {
        const float around = static_cast<float>(i) / segments * 2 * Pi;
        builder.corners.push_back({Zero, Vec3(std::cos(around), std::sin(around), 0)});
    }
    for (int i = 0; i < segments; ++i)
        for (const int point : {0, 1}) builder.Triangle(point, 2 + i, 2 + (i + 1) % segments);
}

static void BuildTube(auto& builder, int segments) {
    for (int i = 0; i <= segments; ++i) {
        const float around = static_cast<float>(i) / static_cast<float>(segments) * 2 * Pi;
        const Vec3 out(std::cos(around), 0, std::sin(around));
        builder.corners.push_back({out + Up, Up});
        builder.corners.push_back({out + Up, out});
        builder.corners.push_back({out - Up, out});
        builder.corners.push_back({out - Up, -Up});
    }
    const int top = static_cast<int>(builder.corners.size()), bottom = top + 1;
    builder.corners.push_back({Up, Up});
    builder.corners.push_back({-Up, -Up});
    for (int i = 0; i < segments; ++i) {
        const int here = i * 4, next = here + 4;
        for (int k = 0; k < 3; ++k) builder.Quad(here + k, next + k, here + k + 1, next + k + 1);
        builder.Triangle(top, here, next);
        builder.Triangle(bottom, here + 3, next + 3);
    }
}

Forms::Forms() {
    const auto make = [this](Form form, auto&& build) {
        Builder builder;
        build(builder);
        Keep(form, builder);
    };
    const auto makeBox = [&](Form form, auto&& build) {
        make(form, build);
        for (const bool mirrored : {false, true})
            make(CornerOf(form, mirrored), [&](Builder& b) {
                build(b);
                KeepCorner(b, mirrored ? -1.0f : 1.0f);
            });
    };
    makeBox(Form::Block, [](Builder& b) { BuildBlock(b, {-1, 1}); });
    makeBox(Form::Panel, [](Builder& b) { BuildBlock(b, {-1, -0.7f, 0, 0.7f, 1}); });
    makeBox(Form::Box, [](Builder& b) { BuildBox(b); });
    make(Form::Tube, [](Builder& b) { BuildTube(b, 12); });
    make(Form::SmallTube, [](Builder& b) { BuildTube(b, 8); });
    make(Form::Pebble, [](Builder& b) { BuildPebble(b); });
    make(Form::Stick, [](Builder& b) { BuildBall(b, 6, 1); });
    make(Form::Ball6, [](Builder& b) { BuildBall(b, 6, 2); });
    make(Form::Ball8, [](Builder& b) { BuildBall(b, 8, 2); });
    make(Form::Ball12, [](Builder& b) { BuildBall(b, 12, 3); });
    make(Form::Ball16, [](Builder& b) { BuildBall(b, 16, 3); });
}

void Forms::Keep(Form form, Builder& builder) {
    Ready& ready = _ready[static_cast<size_t>(form)];
    glBindVertexArray(ready.layout.Make());
    glBindBuffer(GL_ARRAY_BUFFER, ready.corners.Make());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(builder.corners.size() * sizeof(Corner)),
                 builder.corners.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, ready.triangles.Make());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(builder.indices.size() * sizeof(uint16_t)),
                 builder.indices.data(), GL_STATIC_DRAW);
    for (GLuint i = 0; i < 2; ++i) {
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(i, 3, GL_FLOAT, GL_FALSE, sizeof(Corner), reinterpret_cast<void*>(i * sizeof(Vec3)));
    }
    ready.indexCount = static_cast<int>(builder.indices.size());
}

void Forms::PointToInstances(unsigned instanceBuffer, size_t firstByte) {
    glBindBuffer(GL_ARRAY_BUFFER, instanceBuffer);
    for (GLuint i = 0; i < 6; ++i) {
        glEnableVertexAttribArray(2 + i);
        glVertexAttribDivisor(2 + i, 1);
        glVertexAttribPointer(2 + i, 4, GL_FLOAT, GL_FALSE, sizeof(Instance),
                              reinterpret_cast<void*>(firstByte + i * sizeof(Vec4)));
    }
}

int Forms::Draw(Form form, unsigned instanceBuffer, size_t firstByte, int count) const {
    const Ready& ready = _ready[static_cast<size_t>(form)];
    glBindVertexArray(ready.layout.Name());
    PointToInstances(instanceBuffer, firstByte);
    glDrawElementsInstanced(GL_TRIANGLES, ready.indexCount, GL_UNSIGNED_SHORT, nullptr, count);
    return ready.indexCount / 3 * count;
}

}  // namespace engine
