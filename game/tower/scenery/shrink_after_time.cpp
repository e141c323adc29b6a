/*
 * OnStart draws each piece's size and times; OnFrame waits out the life, then scales by the curves
 * and at last switches the object off rather than destroying it.
 */
#include "game/tower/scenery/shrink_after_time.h"

#include "engine/core/random.h"
#include "engine/core/time.h"

namespace game {

void ShrinkAfterTime::OnStart() {
    const float one = Random::Unit();
    const float other = Random::Unit();
    _originalScale = Owner().LocalScale() * (1 - _scaleRandomVar * one * other);
    Owner().SetLocalScale(_originalScale);

    // Shared by all pieces: if each has a chance of 0.25, every fourth one to start goes early,
    // and the remainder is carried on.
    _accumulatedChance = _accumulatedChance + _chanceToDisappearSooner;
    if (_accumulatedChance >= 1) {
        _accumulatedChance = _accumulatedChance - 1;
        _lifeTime = 0.15f * Random::Unit();
        _shrinkTime *= 0.2f + 0.8f * Random::Unit();
        return;
    }
    // At 0.334 the factor lies between 0.833 and 1.167, drawn separately for each of the two
    // times.
    _lifeTime *= 1 + _shrinkTimeRandomM * (Random::Unit() - 0.5f);
    _shrinkTime *= 1 + _shrinkTimeRandomM * (Random::Unit() - 0.5f);
}

void ShrinkAfterTime::OnFrame() {
    if (_lifeTime > 0) {
        _lifeTime -= Time::Delta();
        return;
    }
    _shrinkCounter += Time::Delta();
    if (_shrinkCounter > _shrinkTime) return Owner().SetActive(false);
    const float share = _shrinkCounter / _shrinkTime;
    Owner().SetLocalScale(_originalScale * Vec3(_shrinkXCurve.Evaluate(share), _shrinkYCurve.Evaluate(share),
                                                _shrinkZCurve.Evaluate(share)));
}

}  // namespace game
