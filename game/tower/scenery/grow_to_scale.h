// Grows, or shrinks, to a size.
#pragma once

#include "engine/core/time.h"
#include "game/names.h"

namespace game {

class GrowToScale : public Component {
    DESIGNED(GrowToScale, _growTarget, _growSpeed, _delay)
public:
    void OnFrame() override {
        // A long frame counts as 0.033 s at most, so a hitch can't make the size jump.
        const float seconds = std::min(Time::Delta(), 0.033f);
        if (_delay > 0) {
            _delay -= seconds;
            return;
        }
        const Vec3 way = _growTarget - Owner().LocalScale();
        const float step = _growSpeed * seconds;
        // The straight way from zero to One is 1.73 long, about 0.87 s at speed 2. Landing on the
        // target within one step avoids overshooting it and normalizing a zero vector.
        Owner().SetLocalScale(Length(way) <= step ? _growTarget : Owner().LocalScale() + Normalized(way) * step);
    }

private:
    Vec3 _growTarget = One;
    float _growSpeed = 2;  // of scale a second
    float _delay = 0;
};

}  // namespace game
