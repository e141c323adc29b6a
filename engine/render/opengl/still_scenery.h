// Without a graphics chip, what rests is drawn once and then copied: walls and furniture go into a picture with a
// margin around the screen, which lasts while the camera sways a little and nothing in it changes. A copy takes half a
// millisecond, to draw them all takes nine, and with soft shadows eighteen. What moves is drawn into the copy in every
// frame, and its shadow darkens what lies below it.
//
// All at once would double the time of a frame. So when the camera is about to leave a picture, or a lamp fades, the
// next one is drawn while this one still serves, a third in each frame. At once it is drawn only when something changes
// that nobody could foresee, such as a chair that is kicked.
#pragma once

#include <memory>

#include "engine/render/cover.h"
#include "engine/render/opengl/canvas.h"
#include "engine/render/opengl/scene_light.h"
#include "engine/render/sight.h"

namespace engine {

class StillScenery {
public:
    // Every frame. False while the view or its light change as a whole: then a picture would serve for one frame only.
    bool Follow(const Sight& now, const SceneLight& light, float seconds);

    // Whether the picture serves for this frame; and when so many of its things still rest, and so many rest by now.
    bool Shows(const Sight& now, Vec2Int screen) const;
    bool IsComplete(int stillResting, int restingNow) const;
    bool EndsSoon(const Sight& now) const;

    // Begins it anew. For each part, what rests is then added to `sight` and drawn. Corners cost next to nothing here:
    // the time goes with the pixels of the part.
    void Begin(const Sight& now, const SceneLight& lightNow, Vec2Int screen);
    void UsePart(bool isLast, Colour background);  // a third, or all that is left
    bool IsBegun() const;                          // and not finished
    void CopyTo(unsigned target, const Sight& now) const;

    Rect ViewFor(Rect view) const;  // of the plane of the fight, when the screen shows `view`

    Sight sight;
    SceneLight light{};                 // as long as the picture lasts
    std::unique_ptr<Canvas> shadowMap;  // of its things alone
    Cover cover;
    uint64_t drawnIn = 0;  // the frame; what rested then is in it
    int count = 0;         // of things

private:
    static constexpr int margin = 24;      // pixels; about as far as a blow shakes the camera, and the drift
    static constexpr float mostDrift = 7;  // pixels; more would be seen between near and far things
    float PixelsOff(Vec3 eye, const Sight& now) const;

    // All that changes how it looks, but for the place of the camera and for lamps.
    struct Way {
        Vec4 looking[3]{};
        float distance = 0;
        SceneLight light{};
        bool operator==(const Way& other) const;
    };
    // Lamps flicker, swing and fade. The walls follow in steps, or they would have to be drawn anew in every frame.
    struct Lamps {
        Vec4 place[SceneLight::Lamps]{}, colour[SceneLight::Lamps]{};
        bool LookLike(const Lamps& other) const;
    };
    Way _now, _drawn;
    Lamps _lampsNow, _lampsDrawn;
    std::unique_ptr<Canvas> _canvas;
    int _columns = 0;  // of its pixels, that are drawn
    Vec2Int _screen{0, 0};
    Vec3 _calm = Zero;  // where the camera is but for its shaking
    Vec3 _pace = Zero;  // its way in a frame, but for the shaking
};

}  // namespace engine
