// Lies about for a while, then shrinks away: debris. No two pieces go at the same moment, and some of them much sooner.
#pragma once

#include "engine/core/curve.h"
#include "engine/core/per_program.h"
#include "game/names.h"

namespace game {

class ShrinkAfterTime : public Component {
    DESIGNED(ShrinkAfterTime, _lifeTime, _shrinkXCurve, _shrinkYCurve, _shrinkZCurve, _shrinkTime, _shrinkTimeRandomM,
             _scaleRandomVar, _chanceToDisappearSooner)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    float _lifeTime = 1;  // before it begins to shrink
    Curve _shrinkXCurve{{0, 1}, {1, 0}}, _shrinkYCurve{{0, 1}, {1, 0}}, _shrinkZCurve{{0, 1}, {1, 0}};
    float _shrinkTime = 0.4f;
    float _shrinkTimeRandomM = 0.334f;  // how far both times may differ between pieces, as a share
    float _scaleRandomVar = 0;          // up to such a share smaller
    float _chanceToDisappearSooner = 0;

    inline static PerProgram<float> _accumulatedChance;  // of all pieces: spread evenly over them, not drawn
    float _shrinkCounter = 0;
    Vec3 _originalScale = One;
};

}  // namespace game
