/*
 * Builds small meshes for solid shapes once, keeps them on the graphics chip and draws them
 * instanced. The constructor runs a Build function for each form and side into a Builder, thins
 * some results with KeepSides, and passes each to Keep, which uploads it and records the layout of
 * its corners. Draw then picks the ready mesh by form and side and points the per-instance
 * attributes at the caller's buffer. So a context must be present when Forms is made, and Draw
 * expects a shader program to be in use already.
 */
#include "engine/render/opengl/forms.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <utility>

namespace engine {

// A mesh in the making. Its indices have 16 bits, so it can hold at most 65536 corners; the
// largest one here, the whole BigBall, has 10 rings of 21, which is 210.
struct Forms::Builder {
    std::vector<Corner> corners;
    std::vector<uint16_t> indices;

    // Takes its corners in either order: when they go round against the sum of their normals, two
    // are swapped. So the Build functions need not mind the winding, on which the culling in Draw
    // relies.
    void Triangle(int a, int b, int c) {
        // The ready corners of rounded shapes fall together, so the sides are told from a slightly rounded one.
        const auto at = [&](int i) { return corners[i].corner * 0.8f + corners[i].normal * 0.2f; };
        const Vec3 outward = corners[a].normal + corners[b].normal + corners[c].normal;
        if (Dot(Cross(at(b) - at(a), at(c) - at(a)), outward) < 0) std::swap(b, c);
        for (const int i : {a, b, c}) indices.push_back(static_cast<uint16_t>(i));
    }
    void Quad(int a, int b, int c, int d) {  // a and d lie opposite each other
        // Both triangles share the edge from b to c. Were a and d neighbours instead, the two
        // would overlap and leave a gap.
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
            // Each side starts its own corners here, since a corner shared with the next side
            // could not have two normals. Two lines give 4 corners a side and 24 in all, five
            // lines give 25 and 150.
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
                // Counts fields but steps over corners, of which a row has one more. With five
                // lines, k = 6 is the third field of the second row: 6 / 4 * 5 + 6 % 4 = 7.
                const int at = first + k / fields * row + k % fields;
                builder.Quad(at, at + 1, at + row, at + row + 1);
            }
        }
}

// A box whose edges and corners are cut off by `normal` times the rounding.
static void BuildBox(auto& builder) {
    // The bits of c are the signs: 1 for x, 2 for y, 4 for z. Each corner is stored three times in
    // the same place, once for each axis as its normal, so it has room to open up into a small
    // triangle.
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
        // The four edges that run along this axis. Each joins the two sides that meet there, and
        // has no width until the normals move its corners apart.
        for (const int edge : {0, p, q, p | q})
            builder.Quad(at(edge, next), at(edge | bit, next), at(edge, last), at(edge | bit, last));
    }
    // This makes 44 triangles in all: 12 for the sides, 24 for the edges and 8 for the corners.
    for (int corner = 0; corner < 8; ++corner) builder.Triangle(at(corner, 0), at(corner, 1), at(corner, 2));
}

// Leaves out the triangles whose outward side does not pass.
static void KeepSides(auto& builder, auto&& passes) {
    const auto all = std::exchange(builder.corners, {});
    const auto indices = std::exchange(builder.indices, {});
    // Maps an old corner to its new place, with -1 for one not copied yet. Corners are copied when
    // a kept triangle first uses them, so unused ones drop out and shared ones stay shared.
    std::vector<int> kept(all.size(), -1);
    for (size_t i = 0; i < indices.size(); i += 3) {
        // The sum is not normalized, so a test should ask for its direction and not its length.
        if (!passes(all[indices[i]].normal + all[indices[i + 1]].normal + all[indices[i + 2]].normal)) continue;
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

// What was turned has the depth of its ends in `shape` too: see TurnRod. For all else that is nothing.
static constexpr Vec3 rodEnd(0, 1, 1);

// Two half balls with a belt between them, which becomes the side of a rod.
static void BuildBall(auto& builder, int segments, int rings) {
    for (int ring = 0; ring <= 2 * rings + 1; ++ring) {
        const bool upper = ring <= rings;
        // The ring at the equator comes twice, once for each half, and the belt lies between the
        // two. With rings = 2 the six rings are at 0, 45, 90, 90, 135 and 180 degrees.
        const float down = static_cast<float>(upper ? ring : ring - 1) / static_cast<float>(2 * rings) * Pi;
        for (int i = 0; i <= segments; ++i) {
            const float around = static_cast<float>(i) / static_cast<float>(segments) * 2 * Pi;
            const Vec3 normal(std::sin(down) * std::cos(around), std::cos(down), std::sin(down) * std::sin(around));
            builder.corners.push_back({upper ? rodEnd : -rodEnd, normal});
        }
    }
    for (int ring = 0; ring < 2 * rings + 1; ++ring)
        for (int i = 0; i < segments; ++i) {
            const int above = ring * (segments + 1) + i, below = above + segments + 1;
            // At either pole a whole ring falls on one point, so one of the two triangles there
            // would have no area and is left out.
            if (ring != 0) builder.Triangle(above, above + 1, below);
            if (ring != 2 * rings) builder.Triangle(below, above + 1, below + 1);
        }
}

// The edge that one sees of a ball or rod, two half rings, and from there forward to the line in its middle.
static void BuildNearBall(auto& builder, int segments) {
    // A half ring has segments + 1 corners, and one more in its middle that faces the viewer.
    // TurnRod puts the reach of the rod across the view into shape.y and the depth of its end into
    // shape.z, which `rodEnd` picks up.
    const int row = segments + 2;
    for (const float end : {1.0f, -1.0f}) {
        for (int i = 0; i <= segments; ++i) {
            const float around = static_cast<float>(i) / static_cast<float>(segments) * Pi;
            builder.corners.push_back({rodEnd * end, Vec3(std::cos(around), std::sin(around), 0) * end});
        }
        builder.corners.push_back({rodEnd * end, -Forward});
    }
    const int middle = segments + 1;
    for (const int first : {0, row})
        for (int i = 0; i < segments; ++i) builder.Triangle(first + middle, first + i, first + i + 1);
    // The belt between the half rings. The second one begins on the side where the first one
    // stops, so the last corner of one is joined to the first of the other. With 4 segments the
    // mesh has 8 + 4 = 12 triangles.
    builder.Quad(segments, row, middle, row + middle);
    builder.Quad(0, row + segments, middle, row + middle);
}

// The same edge, filled. It lies a little back, so that it stays hidden where limbs meet.
static void BuildFarBall(auto& builder, int segments) {
    const int row = segments + 1;
    for (const float end : {1.0f, -1.0f})
        for (int i = 0; i < row; ++i) {
            const float around = static_cast<float>(i) / static_cast<float>(segments) * Pi;
            // The positive z also makes Triangle wind this side away from the viewer, opposite to
            // the near one.
            builder.corners.push_back({rodEnd * end, Vec3(std::cos(around) * end, std::sin(around) * end, 0.35f)});
        }
    builder.Quad(0, segments, row + segments, row);
    for (const int first : {0, row})
        for (int i = 1; i < segments; ++i) builder.Triangle(first, first + i, first + i + 1);
}

// Its flat sides touch the round ones that are meant, so that a belt stays outside the body.
static void BuildTube(auto& builder, int segments, bool isSoft) {
    // The middle of each flat side is nearer to the axis than its corners by the cosine of half a
    // step. With 8 segments the corners move out to 1 / cos(22.5 degrees), about 1.08, and the
    // middles lie at 1.
    const float wider = 1 / std::cos(Pi / static_cast<float>(segments));
    for (int i = 0; i <= segments; ++i) {
        const float around = static_cast<float>(i) / static_cast<float>(segments) * 2 * Pi;
        const Vec3 out(std::cos(around) * wider, 0, std::sin(around) * wider);
        builder.corners.push_back({out + Up, Up});
        builder.corners.push_back({out + Up, out});
        builder.corners.push_back({out - Up, out});
        builder.corners.push_back({out - Up, -Up});
    }
    for (int i = 0; i < segments; ++i) {
        const int here = i * 4, next = here + 4;
        // Of the four corners at each step, 1 and 2 bound the side. A soft tube also gets the
        // bands from 0 to 1 and from 2 to 3, which bevel its rims.
        for (int k = isSoft ? 0 : 1; k < (isSoft ? 3 : 2); ++k)
            builder.Quad(here + k, next + k, here + k + 1, next + k + 1);
        // Both ends are fans around the first step. The first and last fields touch that step
        // themselves, as the last step repeats it, and would give triangles without area.
        if (i == 0 || i == segments - 1) continue;
        builder.Triangle(0, here, next);
        builder.Triangle(3, here + 3, next + 3);
    }
}

// The far sides of boxes and tubes carry the dark rim, which needs no light. So they share their corners, and `normal`
// carries these out to where the sides of the wider shape meet.
static void BuildFarBox(auto& builder) {
    // Corner 7, with all signs positive, belongs to none of the three far sides, which meet in
    // corner 0.
    for (int i = 0; i < 7; ++i) {
        const Vec3 corner(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1);
        builder.corners.push_back({corner, corner});
    }
    builder.Quad(0, 1, 2, 3);
    builder.Quad(0, 2, 4, 6);
    builder.Quad(0, 4, 1, 5);
}

// The lower end and the half of the side with positive z, which the near mesh leaves out.
// `segments` must be even, or the half would not stop opposite its start.
static void BuildFarTube(auto& builder, int segments) {
    const int half = segments / 2;
    const auto add = [&](int i, Vec3 end) {
        const float around = static_cast<float>(i) / static_cast<float>(segments) * 2 * Pi;
        const Vec3 corner = Vec3(std::cos(around), 0, std::sin(around)) + end;
        builder.corners.push_back({corner, corner});
    };
    // The lower ring is whole, for the end, and shares its first half with the side. The upper
    // ring needs just that half, so its corners start at index `segments`.
    for (int i = 0; i < segments; ++i) add(i, -Up);
    for (int i = 0; i <= half; ++i) add(i, Up);
    for (int i = 1; i < segments - 1; ++i) builder.Triangle(0, i, i + 1);
    for (int i = 0; i < half; ++i) builder.Quad(i, i + 1, segments + i, segments + i + 1);
}

Forms::Forms() {
    const auto make = [this](Form form, Side side, auto&& build) {
        Builder builder;
        build(builder);
        Keep(form, side, builder);
    };
    // For the near and far meshes `segments` counts half the way round, for the whole ball all of
    // it, hence the doubling: a Ball has 12 steps around in each.
    const auto makeBall = [&](Form form, int segments, int wholeRings) {
        make(form, Side::Near, [&](Builder& b) { BuildNearBall(b, segments); });
        make(form, Side::Far, [&](Builder& b) { BuildFarBall(b, segments); });
        make(form, Side::Whole, [&](Builder& b) { BuildBall(b, 2 * segments, wholeRings); });
    };
    const auto makeTube = [&](Form form, int segments, bool isSoft) {
        make(form, Side::Whole, [&](Builder& b) { BuildTube(b, segments, isSoft); });
        make(form, Side::Near, [&](Builder& b) {
            BuildTube(b, segments, isSoft);
            // Keeps the upper end and the sides towards negative z, as TurnTube lays them. The
            // margin is for rounding: the sine of Pi is not quite 0 in floats, and could otherwise
            // let in a piece of the lower bevel.
            KeepSides(b, [](Vec3 outward) { return outward.y > 0.01f || outward.z < -0.01f; });
        });
        make(form, Side::Far, [&](Builder& b) { BuildFarTube(b, segments); });
    };
    const auto makeBox = [&](Form form, auto&& build) {
        make(form, Side::Whole, build);
        make(form, Side::Near, [&](Builder& b) {
            build(b);
            // TurnBox makes the axes point to the viewer, so a piece is hidden only if it faces no
            // positive direction. Of a Box that leaves out 3 sides, 3 edges and 1 corner, and 31
            // of 44 triangles stay.
            KeepSides(b, [](Vec3 outward) { return std::max({outward.x, outward.y, outward.z}) > 0; });
        });
        make(form, Side::Far, [](Builder& b) { BuildFarBox(b); });
    };
    make(Form::Field, Side::Near, [](Builder& b) {
        for (int i = 0; i < 4; ++i) b.corners.push_back({Vec3(i & 1 ? 1 : -1, i & 2 ? 1 : -1, 0), -Forward});
        b.Quad(0, 1, 2, 3);
    });
    make(Form::Field, Side::Far, [](Builder& b) { BuildFarBall(b, 4); });  // for its shadow
    make(Form::Field, Side::Whole, [](Builder& b) { BuildBall(b, 16, 3); });
    makeBall(Form::Bead, 3, 2);
    makeBall(Form::SmallBall, 4, 2);
    makeBall(Form::Ball, 6, 3);
    makeBall(Form::BigBall, 10, 4);
    makeTube(Form::SmallTube, 8, false);
    makeTube(Form::Tube, 12, false);
    makeTube(Form::SoftTube, 12, true);
    makeBox(Form::Box, [](Builder& b) { BuildBox(b); });
    makeBox(Form::Block, [](Builder& b) { BuildBlock(b, {-1, 1}); });
    makeBox(Form::Panel, [](Builder& b) { BuildBlock(b, {-1, -0.7f, 0, 0.7f, 1}); });
}

void Forms::Keep(Form form, Side side, const Builder& builder) {
    Ready& ready = _ready[static_cast<size_t>(form)][static_cast<size_t>(side)];
    // The vertex array must be bound first, because it records the index buffer and the attributes
    // that are set from here on.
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
    // Any buffer will do for this, as nothing is drawn from it. Draw points the array to real
    // instances before it is used.
    ExpectChange(ready.corners.Name());
}

void Forms::ExpectChange(unsigned anyBuffer) {
    for (int i = 0; i < 8; ++i) {
        // The offset alternates between 0 and one instance, so that each round is a real change.
        // The draw call after it has no indices and no instances, and leaves no mark.
        PointToInstances(anyBuffer, i % 2 * sizeof(Instance));
        glDrawElementsInstanced(GL_TRIANGLES, 0, GL_UNSIGNED_SHORT, nullptr, 0);
    }
}

// Sets attributes 2 to 7, one for each Vec4 of Instance in order, after the corner and normal in 0
// and 1. The first byte goes into the pointers because OpenGL 3.3 and ES 3.0 have no draw call
// that starts at a later instance.
void Forms::PointToInstances(unsigned instanceBuffer, size_t firstByte) {
    glBindBuffer(GL_ARRAY_BUFFER, instanceBuffer);
    for (GLuint i = 0; i < 6; ++i) {
        glEnableVertexAttribArray(2 + i);
        // Moves on once per instance, not once per corner.
        glVertexAttribDivisor(2 + i, 1);
        glVertexAttribPointer(2 + i, 4, GL_FLOAT, GL_FALSE, sizeof(Instance),
                              reinterpret_cast<void*>(firstByte + i * sizeof(Vec4)));
    }
}

int Forms::Draw(Form form, Side side, unsigned instanceBuffer, size_t firstByte, int count) const {
    const Ready& ready = _ready[static_cast<size_t>(form)][static_cast<size_t>(side)];
    glBindVertexArray(ready.layout.Name());
    PointToInstances(instanceBuffer, firstByte);
    // All of a near side is seen, and by being turned it may have become its own mirror image.
    if (side == Side::Whole) glEnable(GL_CULL_FACE);
    glDrawElementsInstanced(GL_TRIANGLES, ready.indexCount, GL_UNSIGNED_SHORT, nullptr, count);
    // Culling is off after every call, even if the caller had switched it on before.
    glDisable(GL_CULL_FACE);
    return ready.indexCount / 3 * count;
}

}  // namespace engine
