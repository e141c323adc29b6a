/*
 * Gathers what one camera is to draw. Solid shapes first ask for a Form that suits the pixels they
 * cover, and so depend on the eye, forward and pixelsAtOne being set. Soft shapes share one list
 * of vertices and one of indices: BeginBlended notes where its entry starts, the shapes append,
 * and EndBlended counts what came or drops the entry. Only the last entry can be open, so neither
 * AddFlat nor a second BeginBlended may come in between.
 */
#include "engine/render/sight.h"

#include <algorithm>
#include <cmath>

namespace engine {

// Rounds down to a whole number of storeys. With a height of 4, y = 3.6 gives floor(4.05 / 4) * 4
// = 4, while 3.5 still gives 0.
float Wakefulness::Foot(float y) const {
    constexpr float below = 0.45f;  // what hangs on a wall may have its origin a little below the floor
    return height > 0 ? std::floor((y + below) / height) * height : 0;
}

float Wakefulness::Awake(float y) const {
    if (height <= 0) return 1;
    const float foot = Foot(y), near = height / 2;
    // Feet are compared with half a storey to spare, not for equality. The lit storey is asked
    // first and so wins if both are the same.
    if (std::abs(foot - litFoot) < near) return lit;
    return std::abs(foot - lastFoot) < near ? last : 0;
}

float Sight::PixelsOf(float size, Vec3 at) const {
    // Depth along the view counts, not the straight distance. The least depth of 0.1 keeps what is
    // beside or behind the eye from dividing by zero or turning negative. A size of 0.1 at depth 7
    // is 0.1 * 700 / 7 = 10 pixels with the default pixelsAtOne.
    return orthographic ? size * pixelsAtOne : size * pixelsAtOne / std::max(Dot(at - eye, forward), 0.1f);
}

Form Sight::BallFor(float thickness, Vec3 at) const {
    // Without roundShapes a thing counts as 0.7 of its size and so keeps the coarser form for
    // longer: a SmallBall up to about 18 pixels instead of 13.
    const float pixels = PixelsOf(thickness, at) * (roundShapes ? 1 : 0.7f);  // no edge is off by more than half of one
    return pixels < 4 ? Form::Bead : pixels < 13 ? Form::SmallBall : pixels < 30 ? Form::Ball : Form::BigBall;
}
Form Sight::TubeFor(float round, float thickness, Vec3 at) const {
    // A rounding smaller than a pixel would not show, so the costlier form is kept for larger
    // ones; without roundShapes it has to reach three.
    if (round > 0 && PixelsOf(round, at) >= (roundShapes ? 1 : 3)) return Form::SoftTube;
    return PixelsOf(thickness, at) < 14 ? Form::SmallTube : Form::Tube;
}

Form Sight::BoxFor(float round, Vec3 half, Vec3 at) const {
    if (round > 0 && PixelsOf(round, at) >= (roundShapes ? 1 : 3)) return Form::Box;
    // Light is worked out at the corners, and a wall needs more of them than it has.
    constexpr float wide = 0.8f, veryLong = 4;
    const float longest = std::max({half.x, half.y, half.z}), thinnest = std::min({half.x, half.y, half.z});
    // The sum less the largest and the smallest leaves the middle one. Halves of 3, 1 and 0.1 give
    // 1, which is over 0.8 and makes a Panel; 3, 0.5 and 0.1 stay a Block.
    const float middle = half.x + half.y + half.z - longest - thinnest;
    return longest > veryLong || middle > wide ? Form::Panel : Form::Block;
}

void Sight::NoteStorey(const Bounds& thing, float y) {
    constexpr float wide = 5;  // only floors and walls are
    if (thing.extents.x < wide || storeys.height <= 0) return;
    const float foot = storeys.Foot(y);
    // Comparing floats exactly works here, since Foot gives the same multiple for every y within a
    // storey.
    if (std::find(builtFeet.begin(), builtFeet.end(), foot) == builtFeet.end()) builtFeet.push_back(foot);
}

void Sight::Clear() {
    // Emptied vectors keep their memory, so the next frame can fill them without allocating anew.
    // The camera's settings are left as they are.
    builtFeet.clear();
    for (auto& forms : solids)
        for (auto& instances : forms) instances.clear();
    specials.clear();
    softVertices.clear();
    softIndices.clear();
    blended.clear();
}

void Sight::BeginBlended(int order, Vec3 at) {
    blended.push_back(
        {order, Dot(at - eye, forward), static_cast<uint32_t>(softIndices.size()), 0, nullptr, {}, {}, false});
}
void Sight::EndBlended() {
    Blended& last = blended.back();
    last.softCount = static_cast<uint32_t>(softIndices.size()) - last.firstSoft;
    // Shapes may turn out too weak to add anything, so callers need not check before they begin.
    if (last.softCount == 0) blended.pop_back();
}

void Sight::AddFlat(const FlatBatch& batch, const Mat4& toWorld, Colour tint, int order, bool isOnTop) {
    if (batch.indices.empty()) return;
    // The depth is that of the first vertex, not of the object's origin. The entry points to the
    // batch without copying it, so the batch must live and stay unchanged until the entry has been
    // drawn.
    const Vec3 at = TransformPoint(toWorld, batch.vertices.front().position);
    blended.push_back({order, Dot(at - eye, forward), 0, 0, &batch, toWorld, tint, isOnTop});
}

void Sight::Triangle(SoftVertex a, SoftVertex b, SoftVertex c) {
    for (const SoftVertex& corner : {a, b, c}) {
        softIndices.push_back(static_cast<uint32_t>(softVertices.size()));
        softVertices.push_back(corner);
    }
}

void Sight::Quad(const SoftVertex& a, const SoftVertex& b, const SoftVertex& c, const SoftVertex& d) {
    const uint32_t first = static_cast<uint32_t>(softVertices.size());
    for (const SoftVertex& corner : {a, b, c, d}) softVertices.push_back(corner);
    for (const uint32_t i : {0, 1, 2, 0, 2, 3}) softIndices.push_back(first + i);
}

// The shader lets it fade towards its end. What would be too weak to see there is left out, and so are the corners of
// its field where it is large: without a graphics chip each pixel takes time.
void Sight::Halo(Vec3 at, Vec3 right, Vec3 up, Vec4 colour) {
    constexpr float least = 1.0f / 255, large = 80;
    const float strength = std::max({colour.r, colour.g, colour.b, colour.a});
    if (strength <= least) return;
    // The distance from the middle at which strength * (1 - r * r)^3 falls to 1/255. A strength of
    // 0.5 gives about 0.895. The return above keeps the root from going negative.
    const float seen = std::sqrt(1 - std::cbrt(least / strength));
    const auto corner = [&](float x, float y) { return SoftVertex{at + right * x + up * y, colour, {x, y}}; };
    // 0.4142 is the square root of 2, less 1, which makes a regular octagon: a sixth less area
    // than the square, for two more quads. It pays only from 80 pixels on, measured across the
    // shorter way.
    const float cut = PixelsOf(std::min(Length(right), Length(up)) * seen * 2, at) < large ? seen : seen * 0.4142f;
    Quad(corner(-cut, -seen), corner(cut, -seen), corner(cut, seen), corner(-cut, seen));
    if (cut == seen) return;
    Quad(corner(-seen, -cut), corner(-cut, -seen), corner(-cut, seen), corner(-seen, cut));
    Quad(corner(cut, -seen), corner(seen, -cut), corner(seen, cut), corner(cut, seen));
}

void Sight::Star(Vec3 at, float radius, int rays, float inner, Vec4 colour, float turn) {
    const uint32_t middle = static_cast<uint32_t>(softVertices.size());
    const uint32_t corners = static_cast<uint32_t>(rays) * 2;
    softVertices.push_back({at, colour});
    for (uint32_t i = 0; i < corners; ++i) {
        // Even corners are tips, odd ones the dents between them; with no turn the first tip
        // points straight up. Five rays make ten corners, 36 degrees apart.
        const float angle = turn + Pi / 2 + 2 * Pi * static_cast<float>(i) / static_cast<float>(corners);
        const bool isShort = rays > 8 && i % 4 == 2;  // many rays of one length would look like a saw
        const float reach = radius * (i % 2 ? inner : isShort ? 0.62f : 1);
        softVertices.push_back({at + Vec3(std::cos(angle), std::sin(angle), 0) * reach, colour});
        // The remainder closes the ring: of ten corners, the last one joins up with the first. An
        // index may name a corner that the next round adds.
        for (const uint32_t corner : {0u, 1 + i, 1 + (i + 1) % corners}) softIndices.push_back(middle + corner);
    }
}

void Sight::AddGlow(const Glow& glow, const Mat4& place, float size, Colour colour, float power, float awake) {
    const Vec3 at = TransformPoint(place, glow.at);
    const Vec4 full(colour.r, colour.g, colour.b, 0);
    const float strength = glow.power * power;
    // A glow becomes one shape at most, the first that fits of star, halo, pool and cone. If none
    // does, EndBlended takes the entry away again.
    BeginBlended(0, at);
    if (glow.star > 0) {
        // The star has cover 1 and hides what is behind it, where the others add light with cover
        // 0. Neither power nor awake dims it.
        Star(at, glow.star * size / 2, 5, 0.46f, Vec4(colour.r, colour.g, colour.b, 1));
    } else if (glow.halo.x > 0) {
        // Screens and fires glow on in the dark, faintly.
        const float left = glow.isLamp ? awake : 0.6f + 0.4f * awake;
        // At an awake of 0.5 a lamp keeps half its strength and anything else 0.8 of it.
        const Vec2 half = glow.halo * size / 2.0f;
        if (strength * left > 0.004f) Halo(at, Right * half.x, Up * half.y, full * (strength * left));
    } else if (glow.pool.x > 0 && strength * awake > 0.004f) {
        const Vec2 half = glow.pool * size / 2.0f;
        Halo(at, Right * half.x, Forward * half.y, full * (strength * awake));
    } else if (glow.cone.x > 0 && lampCones && strength * awake > 0.004f) {
        static constexpr float across[] = {-0.5f, -0.25f, 0, 0.25f, 0.5f};
        static constexpr float strengths[] = {0, 0.72f, 1, 0.72f, 0};
        // x is the width at the top, y the width at the bottom, z the drop. A cone of 0.4, 2, 3
        // runs from 0.2 on either side to 1 on either side, 3 lower. Light ends at 0 along both
        // sides and at the bottom, so that no edge shows.
        const Vec3 cone = glow.cone * size;
        const auto corner = [&](int i, float width, float down, float light) {
            return SoftVertex{at + Vec3(across[i] * width, -down, 0), full * (strengths[i] * light * strength * awake)};
        };
        for (int i = 0; i < 4; ++i)
            Quad(corner(i, cone.x, 0, 1), corner(i + 1, cone.x, 0, 1), corner(i + 1, cone.y, cone.z, 0),
                 corner(i, cone.y, cone.z, 0));
    }
    EndBlended();
}

}  // namespace engine
