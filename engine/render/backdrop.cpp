/*
 * Draws an invented city with sky, stars and sun as plain coloured shapes, cut to the openings it
 * is seen through. Build lays it out in units of its own, and anew only when the city number, the
 * sun disc or a colour has changed. Find then places that layout once for each built storey and
 * once beside the tower, and Add moves, tints and cuts it into one batch. Corners come in fours
 * and the sun comes last, since Add counts on both.
 */
#include "engine/render/backdrop.h"

#include <algorithm>

namespace engine {

static constexpr float End = 10.5f;  // to each side: more than any view is wide

// The same houses for the same number, whatever else draws from chance.
class Backdrop::Chance {
public:
    explicit Chance(int city) : _state(static_cast<uint32_t>(city) * 2654435761u + 1) {}
    // The upper 24 bits, which a float holds exactly, become a fraction from 0 to just below 1.
    // One draw more or fewer changes everything built after it.
    float Between(float low, float high) {
        _state = _state * 1664525 + 1013904223;
        return low + (high - low) * static_cast<float>(_state >> 8) / 16777216.0f;
    }

private:
    uint32_t _state;
};

static Vec3 Of(Colour c) {
    return {c.r, c.g, c.b};
}

void Backdrop::Build(const Atmosphere& air) {
    _wanted = {static_cast<float>(air.city), air.sunDisc.x, air.sunDisc.y, air.sunDisc.z};
    const auto note = [&](Colour c) { _wanted.insert(_wanted.end(), {c.r, c.g, c.b}); };
    // A colour that building comes to use must be noted here too, or its change would not show.
    // Alpha plays no part.
    for (const Colour c : {air.skyTop, air.skyMiddle, air.skyBottom, air.windowLights, air.sunDiscColour}) note(c);
    for (const Colour c : air.skyline) note(c);
    if (_wanted == _builtFrom) return;
    _builtFrom = _wanted;
    _built.clear();
    Chance chance(air.city);
    BuildHouses(air, chance);  // the nearest first: it hides much of the others
    BuildSky(air, chance);
    BuildSun(air);
}

// Goes around from the lower left: Cut and the triangles in Add need neighbours in the list to
// share an edge.
void Backdrop::AddField(Vec2 from, Vec2 to, float near, Vec3 low, Vec3 high) {
    _built.insert(_built.end(),
                  {{from, low, near}, {{to.x, from.y}, low, near}, {to, high, near}, {{from.x, to.y}, high, near}});
}

void Backdrop::BuildHouses(const Atmosphere& air, Chance& chance) {
    const size_t rows = air.skyline.size();
    for (size_t row = rows; row-- > 0;) {
        // The last row is the nearest: three rows give 0, 0.5 and 1, and so 0.4, 0.65 and 0.9 for
        // near. The max keeps a single row from dividing by 0.
        const float nearness = static_cast<float>(row) / std::max(static_cast<float>(rows) - 1, 1.0f);
        const float near = 0.4f + 0.5f * nearness;
        const Vec3 wall = Of(air.skyline[row]), foot = glm::mix(wall, Of(air.skyBottom), 0.45f - 0.24f * nearness);
        for (float x = -End; x < End;) {
            const float width = chance.Between(0.45f, 1.05f) * (1 + nearness * 0.3f);
            const float roof = chance.Between(1.75f - 0.75f * nearness, 2.75f - 1.15f * nearness);
            AddField({x, 0.6f}, {x + width, roof}, near, foot, wall);
            const float crown = chance.Between(0, 1);
            if (crown < 0.25f)
                AddField({x + width * 0.47f, roof}, {x + width * 0.52f, roof + chance.Between(0.15f, 0.4f)}, near, wall,
                         wall);
            else if (crown < 0.45f)
                AddField({x + width * 0.2f, roof}, {x + width * 0.7f, roof + 0.12f}, near, wall, wall);
            // The farthest row stays dark. Elsewhere about 22 places in 100 are lit, slightly
            // nearer than their wall.
            if (row > 0)
                for (float y = roof - 0.12f; y > 0.9f; y -= 0.17f)
                    for (float at = x + 0.09f; at < x + width - 0.12f; at += 0.16f)
                        if (chance.Between(0, 1) < 0.22f) {
                            const Vec3 lit = glm::mix(wall, Of(air.windowLights), chance.Between(0.35f, 0.85f));
                            AddField({at, y - 0.09f}, {at + 0.075f, y}, near + 0.05f, lit, lit);
                        }
            // Neighbours may overlap a little or leave a gap. The narrowest house is 0.45 wide, so
            // x still grows by about 0.35 and the loop ends.
            x += width + chance.Between(-0.1f, 0.25f);
        }
    }
}

void Backdrop::BuildSky(const Atmosphere& air, Chance& chance) {
    const Vec3 top = Of(air.skyTop), middle = Of(air.skyMiddle), bottom = Of(air.skyBottom), zenith = top * 0.6f;
    constexpr float size = 0.006f;
    for (int star = 0; star < 150; ++star) {
        // Height follows the uppermost field of the sky: at y 4.8 it is 0.5, halfway from top to
        // zenith. Below 3.6 it stays 0.
        const float x = chance.Between(-End, End), y = chance.Between(2.5f, 6), height = Clamp01((y - 3.6f) / 2.4f);
        const Vec3 light = glm::mix(glm::mix(top, zenith, height), Vec3(1), chance.Between(0.15f, 0.6f));
        AddField({x - size, y - size}, {x + size, y + size}, 0.05f, light, light);
    }
    AddField({-End, 3.6f}, {End, 6}, 0, top, zenith);
    AddField({-End, 2.3f}, {End, 3.6f}, 0, middle, top);
    AddField({-End, 1.2f}, {End, 2.3f}, 0, bottom, middle);
    AddField({-End, -2}, {End, 1.2f}, 0, bottom, bottom);
}

void Backdrop::BuildSun(const Atmosphere& air) {
    const size_t withoutSun = _built.size();
    const Vec2 sun(air.sunDisc.x, air.sunDisc.y);
    const Vec3 colour = Of(air.sunDiscColour);
    const auto edge = [&](int k) {
        const float angle = static_cast<float>(k) * 2 * Pi / 28;
        return Corner{sun + Vec2(std::cos(angle), std::sin(angle)) * air.sunDisc.z, colour, 0.1f};
    };
    // Each field covers two of the 28 slices, so 14 fields make 56 corners. The last one ends at
    // edge(28), a full turn, where the first began.
    if (air.sunDisc.z > 0)
        for (int i = 0; i < 28; i += 2)
            _built.insert(_built.end(), {{sun, colour, 0.1f}, edge(i), edge(i + 1), edge(i + 2)});
    _sunCorners = _built.size() - withoutSun;
}

// Leaves what lies to one side of an upright or level line.
static void Cut(std::vector<FlatVertex>& shape, int axis, float line, float side) {
    static std::vector<FlatVertex> rest;
    rest.clear();
    for (size_t i = 0; i < shape.size(); ++i) {
        const FlatVertex &a = shape[i], &b = shape[(i + 1) % shape.size()];
        const float inA = (a.position[axis] - line) * side, inB = (b.position[axis] - line) * side;
        if (inA >= 0) rest.push_back(a);
        if ((inA < 0) == (inB < 0)) continue;
        // One end is inside and the other outside, so the divisor is not 0. With 3 inside and 1
        // outside, t is 0.75.
        const float t = inA / (inA - inB);
        rest.push_back({glm::mix(a.position, b.position, t), {}, MixBytes(a.colour, b.colour, t)});
    }
    shape.swap(rest);
}

// Only what is seen goes to the chip: a window shows a small part of the city.
void Backdrop::Add(const Band& band, const Rect& seen) {
    // Common gives a negative size where two areas do not meet; such a part ends here.
    if (seen.width <= 0 || seen.height <= 0) return;
    static std::vector<FlatVertex> shape;
    const size_t end = _built.size() - (band.withSun ? 0 : _sunCorners);
    for (size_t i = 0; i < end; i += 4) {
        Vec2 low(1e9f), high(-1e9f);
        shape.clear();
        for (size_t k = i; k < i + 4; ++k) {
            const Corner& corner = _built[k];
            // The sky goes along with the eye while near things lag: with the eye at x 10, near 0
            // shifts by 10 and near 0.9 by 9.37.
            const Vec2 place = corner.place * band.size + Vec2(glm::mix(band.skyX, band.nearX, corner.near), band.foot);
            const Vec3 colour = corner.colour * band.tint;
            // With behind at 0 for windows and 1 beside the tower, z runs from 0 to 0.95 or from
            // -1 to -0.05.
            shape.push_back({Vec3(place, corner.near - band.behind), {}, AsBytes({colour.r, colour.g, colour.b, 1})});
            low = glm::min(low, place);
            high = glm::max(high, place);
        }
        if (low.x > seen.XMax() || high.x < seen.x || low.y > seen.YMax() || high.y < seen.y) continue;
        if (low.x < seen.x) Cut(shape, 0, seen.x, 1);
        if (high.x > seen.XMax()) Cut(shape, 0, seen.XMax(), -1);
        if (low.y < seen.y) Cut(shape, 1, seen.y, 1);
        if (high.y > seen.YMax()) Cut(shape, 1, seen.YMax(), -1);
        const uint32_t first = static_cast<uint32_t>(_seen.vertices.size());
        _seen.vertices.insert(_seen.vertices.end(), shape.begin(), shape.end());
        // A fan from the first corner, which works because cutting leaves the shape convex. Fewer
        // than three corners give no triangle.
        for (uint32_t corner = 2; corner < shape.size(); ++corner)
            _seen.indices.insert(_seen.indices.end(), {first, first + corner - 1, first + corner});
    }
}

static Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.XMax(), b.XMax()) - x, std::min(a.YMax(), b.YMax()) - y};
}

const FlatBatch& Backdrop::Find(const Atmosphere& air, const Sight& sight, Rect view,
                                const std::vector<Rect>& openings) {
    Build(air);
    _seen.vertices.clear();
    _seen.indices.clear();
    const Storeys& storeys = Storeys::Current();
    const float x = sight.eye.x;

    // The tower's front edges, as seen on the plane of the fight.
    constexpr float edge = 0.6f, frontZ = -1.22f;
    // Projects from frontZ to z 0: with the eye at z -10 it is 10 / 8.78, about 1.14. The max
    // keeps the divisor above 0 when the eye comes close to the front or passes it.
    const float nearer = -sight.eye.z / std::max(frontZ - sight.eye.z, 0.1f);
    const float left = Clamp(x + (-storeys.halfWidth - edge - x) * nearer, view.x, view.XMax());
    const float right = Clamp(x + (storeys.halfWidth + edge - x) * nearer, view.x, view.XMax());
    float top = view.y, bottom = view.YMax();  // of what the tower hides
    for (const float foot : sight.builtFeet) {
        // Far things stay nearly where they are while the windows before them rise and sink with the camera.
        const float scale = storeys.height / 4;
        // It is 0 with the eye 3.3 scale above the foot; with the eye 5 higher, the city stands 1
        // higher in its windows.
        const float rise = (sight.eye.y - foot - 3.3f * scale) * 0.2f;
        const float awake = sight.storeys.Awake(foot);
        const Band band{.skyX = x,
                        .nearX = x * 0.93f,
                        .foot = foot + rise,
                        .size = scale,
                        .tint = Of(Lerp(air.asleep, {}, awake)),
                        .behind = 0,
                        .withSun = awake > 0.5f};  // there is only one
        const Rect storey{left, foot - 0.2f * scale, right - left, 4 * scale};
        for (const Rect& open : openings) Add(band, Common(open, storey));
        top = std::max(top, storey.YMax());
        bottom = std::min(bottom, storey.y);
    }
    const float scale = view.height / 4;
    // Houses begin at 0.6 in their own units, so this foot sets them right on the lower edge of
    // the view.
    const Band beside{x, x * 0.93f, view.y - 0.6f * scale, scale, Vec3(1), 1, true};
    for (const Rect& part :
         {Rect{view.x, view.y, left - view.x, view.height}, Rect{right, view.y, view.XMax() - right, view.height},
          Rect{left, top, right - left, view.YMax() - top}, Rect{left, view.y, right - left, bottom - view.y}})
        for (const Rect& open : openings) Add(beside, Common(open, part));
    return _seen;
}

}  // namespace engine
