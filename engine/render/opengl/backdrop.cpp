/*
 * Draws sky, houses, stars and sun as flat fields of four corners, in pieces seen through the
 * openings. Draw first lets Build refill the corner buffer if the atmosphere has changed, then
 * cuts the plane of the fight into storeys and the parts around the tower, and Add turns each
 * visible piece into a band with its own run of indices. The bands share one corner buffer and one
 * index buffer and differ in shift, tint and scissor, so a new view costs new indices but no new
 * corners.
 */
#include "engine/render/opengl/backdrop.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace engine {

// The vertex array remembers the index buffer and the attribute layout, so it is bound first. The
// three attributes follow the fields of Corner: two, three and one floats at bytes 0, 8 and 20.
Backdrop::Backdrop() {
    glBindVertexArray(_layout.Make());
    glBindBuffer(GL_ARRAY_BUFFER, _corners.Make());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices.Name());
    size_t offset = 0;
    GLuint place = 0;
    for (const int numbers : {2, 3, 1}) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place++, numbers, GL_FLOAT, GL_FALSE, sizeof(Corner), reinterpret_cast<void*>(offset));
        offset += static_cast<size_t>(numbers) * sizeof(float);
    }
}

namespace {
// The same houses for the same number, whatever else draws from chance.
class CityChance {
public:
    explicit CityChance(int city) : _state(static_cast<uint32_t>(city) * 2654435761u + 1) {}
    // The state wraps at 32 bits; its upper 24 bits fit a float exactly and give a share from 0 to
    // just below 1. Each call moves the state on, so one call more or fewer changes whatever is
    // built after it.
    float Between(float low, float high) {
        _state = _state * 1664525 + 1013904223;
        return low + (high - low) * static_cast<float>(_state >> 8) / 16777216.0f;
    }

private:
    uint32_t _state;
};
}  // namespace

static Vec3 Of(Colour c) {
    return {c.r, c.g, c.b};
}

void Backdrop::Build(const Atmosphere& air) {
    // These values are the key of what was built: a new input of the code below has to be added
    // here, or its change would go unnoticed.
    _wanted = {static_cast<float>(air.city), air.sunDisc.x, air.sunDisc.y, air.sunDisc.z};
    const auto note = [&](Colour c) { _wanted.insert(_wanted.end(), {c.r, c.g, c.b}); };
    for (const Colour c : {air.skyTop, air.skyMiddle, air.skyBottom, air.windowLights, air.sunDiscColour}) note(c);
    for (const Colour c : air.skyline) note(c);
    if (_wanted == _builtFrom) return;
    _builtFrom = _wanted;
    _built.clear();

    const auto corners = [&](std::initializer_list<Corner> of) { _built.insert(_built.end(), of); };
    const auto rect = [&](float x0, float y0, float x1, float y1, float near, Vec3 low, Vec3 high) {
        corners({{{x0, y0}, low, near}, {{x1, y0}, low, near}, {{x1, y1}, high, near}, {{x0, y1}, high, near}});
    };
    constexpr float end = 10.5f;  // to each side: more than any view is wide
    const Vec3 top = Of(air.skyTop), middle = Of(air.skyMiddle), bottom = Of(air.skyBottom);
    CityChance chance(air.city);
    const size_t rows = air.skyline.size();
    for (size_t row = rows; row-- > 0;) {  // the nearest first: it hides much of the others
        // From 0 for the farthest row to 1 for the nearest: four rows give 0, 1/3, 2/3 and 1, a
        // single row 0. Near rows are lower and take less of the sky's colour at their feet, 0.21
        // against 0.45.
        const float nearness = static_cast<float>(row) / std::max(static_cast<float>(rows) - 1, 1.0f);
        const float near = 0.4f + 0.5f * nearness;
        const Vec3 wall = Of(air.skyline[row]), foot = glm::mix(wall, bottom, 0.45f - 0.24f * nearness);
        for (float x = -end; x < end;) {
            const float width = chance.Between(0.45f, 1.05f) * (1 + nearness * 0.3f);
            const float roof = chance.Between(1.75f - 0.75f * nearness, 2.75f - 1.15f * nearness);
            rect(x, 0.6f, x + width, roof, near, foot, wall);
            const float crown = chance.Between(0, 1);
            if (crown < 0.25f)
                rect(x + width * 0.47f, roof, x + width * 0.52f, roof + chance.Between(0.15f, 0.4f), near, wall, wall);
            else if (crown < 0.45f)
                rect(x + width * 0.2f, roof, x + width * 0.7f, roof + 0.12f, near, wall, wall);
            if (row > 0)
                for (float y = roof - 0.12f; y > 0.9f; y -= 0.17f)
                    for (float at = x + 0.09f; at < x + width - 0.12f; at += 0.16f)
                        if (chance.Between(0, 1) < 0.22f) {
                            const Vec3 lit = glm::mix(wall, Of(air.windowLights), chance.Between(0.35f, 0.85f));
                            rect(at, y - 0.09f, at + 0.075f, y, near + 0.05f, lit, lit);
                        }
            // The gap may be negative, so that houses overlap; as none is narrower than 0.45, x
            // still grows by about 0.35 or more and the loop ends.
            x += width + chance.Between(-0.1f, 0.25f);
        }
    }
    const Vec3 zenith = top * 0.6f;
    constexpr float size = 0.006f;
    for (int star = 0; star < 150; ++star) {
        // The height repeats the gradient of the uppermost sky field, so that a star is mixed from
        // the sky behind it: at y = 4.8 it is 0.5.
        const float x = chance.Between(-end, end), y = chance.Between(2.5f, 6), height = Clamp01((y - 3.6f) / 2.4f);
        const Vec3 light = glm::mix(glm::mix(top, zenith, height), Vec3(1), chance.Between(0.15f, 0.6f));
        rect(x - size, y - size, x + size, y + size, 0.05f, light, light);
    }
    rect(-end, 3.6f, end, 6, 0, top, zenith);
    rect(-end, 2.3f, end, 3.6f, 0, middle, top);
    rect(-end, 1.2f, end, 2.3f, 0, bottom, middle);
    rect(-end, -2, end, 1.2f, 0, bottom, bottom);
    // The sun comes last so that Add can leave it out by stopping early. Each of its fields holds
    // the centre and three points of the rim, two of 28 slices: 14 fields, 56 corners.
    const size_t withoutSun = _built.size();
    const Vec2 sun(air.sunDisc.x, air.sunDisc.y);
    if (air.sunDisc.z > 0)
        for (int i = 0; i < 28; i += 2) {
            const auto edge = [&](int k) {
                const float angle = static_cast<float>(k) * 2 * Pi / 28;
                return Corner{sun + Vec2(std::cos(angle), std::sin(angle)) * air.sunDisc.z, Of(air.sunDiscColour),
                              0.1f};
            };
            corners({{sun, Of(air.sunDiscColour), 0.1f}, edge(i), edge(i + 1), edge(i + 2)});
        }
    _sunCorners = _built.size() - withoutSun;
    glBindBuffer(GL_ARRAY_BUFFER, _corners.Name());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(_built.size() * sizeof(Corner)), _built.data(),
                 GL_DYNAMIC_DRAW);
}

// As backdrop.vert has it.
static Vec2 PlaceOf(const auto& corner, Vec4 shift) {
    // A corner with near 0 moves by shift.x, one with near 1 by shift.y. With the eye at x = 2
    // Draw passes 2 and 1.86: the sky goes along with the camera, and a row at 0.9 stays 0.126
    // behind.
    return corner.place * shift.w + Vec2(glm::mix(shift.x, shift.y, corner.near), shift.z);
}

// Only the fields that are seen go to the chip: a window shows a small part of the city.
void Backdrop::Add(Band band) {
    const Rect& seen = band.seen;
    if (seen.width <= 0 || seen.height <= 0) return;
    band.first = static_cast<uint32_t>(_seen.size());
    const size_t end = _built.size() - (band.withSun ? 0 : _sunCorners);
    // Four corners are one field, tested by its bounds and drawn as two triangles. The indices
    // have 16 bits, which limits the city to 65536 corners.
    for (size_t i = 0; i < end; i += 4) {
        Vec2 low(1e9f), high(-1e9f);
        for (size_t k = i; k < i + 4; ++k) {
            const Vec2 place = PlaceOf(_built[k], band.shift);
            low = glm::min(low, place);
            high = glm::max(high, place);
        }
        if (low.x > seen.XMax() || high.x < seen.x || low.y > seen.YMax() || high.y < seen.y) continue;
        for (const size_t k : {0, 1, 2, 0, 2, 3}) _seen.push_back(static_cast<uint16_t>(i + k));
    }
    band.count = static_cast<uint32_t>(_seen.size()) - band.first;
    _bands.push_back(band);
}

// Without an overlap the width or height comes out negative, which Add takes as nothing to draw.
static Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.XMax(), b.XMax()) - x, std::min(a.YMax(), b.YMax()) - y};
}

void Backdrop::Draw(const Atmosphere& air, const Sight& sight, Rect view, const std::vector<Rect>& openings) {
    Build(air);
    _bands.clear();
    _seen.clear();
    const Storeys& storeys = Storeys::Current();
    const float x = sight.eye.x;

    // The tower's front edges, as seen on the plane of the fight.
    constexpr float edge = 0.6f, frontZ = -1.22f;
    // Projects from the eye on to z = 0: with the eye at z = -10 this is 10 / 8.78, so an edge 5.6
    // beside the eye appears at about 6.4.
    const float nearer = -sight.eye.z / std::max(frontZ - sight.eye.z, 0.1f);
    const float left = Clamp(x + (-storeys.halfWidth - edge - x) * nearer, view.x, view.XMax());
    const float right = Clamp(x + (storeys.halfWidth + edge - x) * nearer, view.x, view.XMax());
    float top = view.y, bottom = view.YMax();  // of what the tower hides
    for (const float foot : sight.builtFeet) {
        // Far things stay nearly where they are while the windows before them rise and sink with the camera.
        const float scale = storeys.height / 4;
        const float rise = (sight.eye.y - foot - 3.3f * scale) * 0.2f;
        const Colour tint = Lerp(air.asleep, {}, sight.storeys.Awake(foot));
        const bool withSun = sight.storeys.Awake(foot) > 0.5f;  // there is only one
        const Rect storey{left, foot - 0.2f * scale, right - left, 4 * scale};
        for (const Rect& open : openings)
            Add({Vec4(x, x * 0.93f, foot + rise, scale), Vec4(Of(tint), 0), withSun, Common(open, storey), 0, 0});
        top = std::max(top, storey.YMax());
        bottom = std::min(bottom, storey.y);
    }
    const float scale = view.height / 4;
    const Vec4 beside(x, x * 0.93f, view.y - 0.6f * scale, scale);
    for (const Rect& part :
         {Rect{view.x, view.y, left - view.x, view.height}, Rect{right, view.y, view.XMax() - right, view.height},
          Rect{left, top, right - left, view.YMax() - top}, Rect{left, view.y, right - left, bottom - view.y}})
        for (const Rect& open : openings) Add({beside, Vec4(1), /*withSun*/ true, Common(open, part), 0, 0});
    if (_bands.empty()) return;

    _program.Use();
    glBindVertexArray(_layout.Name());
    _indices.Fill(_seen);
    glEnable(GL_SCISSOR_TEST);
    const float pixels = sight.PixelsOf(1, Vec3(Vec2(sight.eye), 0));
    for (const Band& band : _bands) {
        // Both edges are rounded before the width is taken, so pieces that share an edge meet on
        // the same pixel, without gap or overlap.
        const auto pixel = [&](float at, float from) { return static_cast<int>((at - from) * pixels + 0.5f); };
        const int low = pixel(band.seen.x, view.x), foot = pixel(band.seen.y, view.y);
        glScissor(low, foot, pixel(band.seen.XMax(), view.x) - low, pixel(band.seen.YMax(), view.y) - foot);
        glUniform4f(_shift, band.shift.x, band.shift.y, band.shift.z, band.shift.w);
        glUniform4f(_tint, band.tint.x, band.tint.y, band.tint.z, band.tint.w);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(band.count), GL_UNSIGNED_SHORT,
                       reinterpret_cast<void*>(band.first * sizeof(uint16_t)));
    }
    // Left on, the scissor would also cut later draws and clears.
    glDisable(GL_SCISSOR_TEST);
}

}  // namespace engine
