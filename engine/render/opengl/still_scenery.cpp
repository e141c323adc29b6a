/*
 * Keeps a picture of the resting scenery, larger than the screen by a margin, and copies the
 * fitting part of it into a frame. Follow has to run first: it notes view, light and lamps and
 * smooths the camera's way, and Shows and EndsSoon judge the picture by that. Begin sets up sight
 * and light for a new one, UsePart opens its columns for drawing part by part, and CopyTo shifts
 * the result by the pixels the camera has moved.
 */
#include "engine/render/opengl/still_scenery.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>
#include <glm/ext/matrix_transform.hpp>
#include <utility>

#include "engine/core/time.h"

namespace engine {

// Where most of it stands.
static Vec2 InPixels(Vec3 way, const Sight& now) {
    constexpr float behindFight = 1.8f;
    return Vec2(way) * now.PixelsOf(1, Vec3(Vec2(now.eye), behindFight));
}

float StillScenery::PixelsOff(Vec3 eye, const Sight& now) const {
    const Vec2 off = glm::abs(InPixels(eye - sight.eye, now));
    return std::max(off.x, off.y);
}

bool StillScenery::Way::operator==(const Way& other) const {
    // Comparing bytes works because SceneLight is floats without gaps, and because Follow has
    // zeroed what may differ: both views and the lamps.
    return std::equal(looking, looking + 3, other.looking) && distance == other.distance &&
           std::memcmp(&light, &other.light, sizeof light) == 0;
}

bool StillScenery::Lamps::LookLike(const Lamps& other) const {
    constexpr float little = 0.05f;
    const auto isNear = [](const Vec4& a, const Vec4& b) {
        const Vec4 off = glm::abs(a - b);
        return std::max({off.x, off.y, off.z, off.w}) <= little;
    };
    // The number of lamps is in colour[0].w, so one more or less is a difference of 1 and does not
    // pass as near.
    return std::equal(place, std::end(place), other.place, isNear) &&
           std::equal(colour, std::end(colour), other.colour, isNear);
}

bool StillScenery::Follow(const Sight& now, const SceneLight& light, float seconds) {
    Way way{{now.viewProjection[0], now.viewProjection[1], now.viewProjection[2]}, now.eye.z, light};
    way.light.view = way.light.shadowView = Mat4(0);
    const int count = static_cast<int>(light.lampColour[0].w);
    _lampsNow = {};
    for (int i = 0; i < SceneLight::Lamps; ++i) {
        if (i < count) {
            _lampsNow.place[i] = light.lampPlace[i];
            _lampsNow.colour[i] = light.lampColour[i];
        }
        way.light.lampPlace[i] = way.light.lampColour[i] = Vec4(0);
    }
    const bool isSteady = way == _now;
    _now = way;

    constexpr float delay = 0.3f;
    // Keeps the smoothing alike at any frame rate: after 1/60 s it goes 1 - exp(-0.056), about
    // 0.054 of the way.
    const float share = 1 - std::exp(-seconds / delay);
    const Vec3 before = std::exchange(_calm, Lerp(_calm, now.eye, share));
    const Vec2 shaken = glm::abs(InPixels(now.eye - _calm, now));
    // A leap or a change of distance is no shaking. The calm place follows at once and _pace is
    // left alone, or the leap would count as speed.
    if (std::max(shaken.x, shaken.y) >= margin || now.eye.z != _calm.z)
        _calm = now.eye;
    else
        _pace = Lerp(_pace, _calm - before, share);
    return isSteady;
}

bool StillScenery::Shows(const Sight& now, Vec2Int screen) const {
    if (!_canvas || _canvas->IsLost() || screen != _screen || _drawn != _now) return false;
    // The eye with its shaking may be off by the whole margin; beyond that CopyTo would read
    // outside the canvas.
    return PixelsOff(_calm, now) <= mostDrift && PixelsOff(now.eye, now) <= margin;
}

bool StillScenery::IsComplete(int stillResting, int restingNow) const {
    return stillResting == count && restingNow <= count + count / 8;  // a few may be drawn in every frame
}

bool StillScenery::EndsSoon(const Sight& now) const {
    constexpr float soon = 4;          // frames; the next one takes three
    constexpr uint64_t lampSteps = 8;  // frames
    if (PixelsOff(_calm + _pace * soon, now) > 0.8f * mostDrift) return true;
    return Time::Frame() >= drawnIn + lampSteps && !_lampsNow.LookLike(_lampsDrawn);
}

void StillScenery::Begin(const Sight& now, const SceneLight& lightNow, Vec2Int screen) {
    const Vec2Int size = screen + 2 * margin;
    if (!_canvas || _canvas->IsLost() || _canvas->Size() != size)
        _canvas = std::make_unique<Canvas>(size, Canvas::Content::ColourAndDepth);
    _screen = screen;
    _drawn = _now;
    _lampsDrawn = _lampsNow;
    drawnIn = Time::Frame();
    count = _columns = 0;

    Sight& still = sight;
    // A camera that goes on its way comes upon the place of the picture when half of its time is over.
    constexpr float longest = 30;  // frames; a camera that only shakes hardly has a way
    const Vec2 pace = glm::abs(InPixels(_pace, now));
    // At 0.5 pixels a frame this is 6.65 / 0.5 = 13.3 frames ahead. At rest it is infinite, is cut
    // to 30 below, and 30 times no pace leaves the calm place.
    const float frames = 0.95f * mostDrift / std::max(pace.x, pace.y);
    still.eye = _calm + _pace * std::min(frames, longest);
    still.forward = now.forward;
    still.pixelsAtOne = now.pixelsAtOne;
    still.roundShapes = now.roundShapes;
    still.shadows = now.shadows;
    still.softShadows = now.softShadows;
    still.lampCones = false;
    still.hasLamps = now.hasLamps;
    still.graded = now.graded;
    still.storeys = now.storeys;
    still.asleep = now.asleep;
    still.isStill = true;
    still.restingSince = drawnIn;
    // Upside down, as the window keeps its rows: else they would have to be turned in every frame.
    const Vec2 share = Vec2(screen) / Vec2(size);
    still.viewProjection =
        glm::scale(Mat4(1), Vec3(share.x, -share.y, 1)) * glm::translate(now.viewProjection, now.eye - still.eye);
    still.frustum = Frustum(still.viewProjection);
    // A little farther away: a copy may be off by half a pixel, and patches on the floor have to stay above it.
    constexpr float back = 0.03f;
    const float nearest = (now.viewProjection * Vec4(now.eye, 1)).z;
    still.viewProjection[3].z += nearest * back / now.eye.z;
    light = lightNow;
    light.view = still.viewProjection;
}

void StillScenery::UsePart(bool isLast, Colour background) {
    const Vec2Int size = _canvas->Size();
    // The 1 makes up for the division, so that three parts suffice: 1328 columns are reached as
    // 443, 886, 1328. Clearing keeps to the scissor box and spares the earlier parts, provided the
    // scissor test is on.
    const int from = std::exchange(_columns, isLast ? size.x : std::min(_columns + size.x / 3 + 1, size.x));
    _canvas->Use();
    glScissor(from, 0, _columns - from, size.y);
    glClearColor(background.r, background.g, background.b, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

bool StillScenery::IsBegun() const {
    // Columns come first: while they are 0 there may be no canvas.
    return _columns > 0 && _columns < _canvas->Size().x;
}

// By whole pixels.
void StillScenery::CopyTo(unsigned target, const Sight& now) const {
    const Vec2 moved = glm::round(InPixels(now.eye - sight.eye, now));
    const int left = margin + static_cast<int>(moved.x), low = margin + static_cast<int>(moved.y);
    // With a screen of 1280 x 720 and a move of (3, -2), columns 27 to 1307 and rows 26 to 746 of
    // 768 are copied. The target's rows run backwards to undo the turned picture.
    const int top = _canvas->Size().y - low;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _canvas->Name());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
    glBlitFramebuffer(left, top - _screen.y, left + _screen.x, top, 0, _screen.y, _screen.x, 0,
                      GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT, GL_NEAREST);
}

Rect StillScenery::ViewFor(Rect view) const {
    // A view 8 wide on 1280 pixels gains 24 * 8 / 1280 = 0.15 on each side.
    const Vec2 more = Vec2(margin) * view.width / static_cast<float>(_screen.x);
    return {view.x - more.x, view.y - more.y, view.width + 2 * more.x, view.height + 2 * more.y};
}

}  // namespace engine
