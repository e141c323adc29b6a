/*
 * Runs one sprite through three curves and then destroys its object. OnStart keeps the scale and
 * colour it finds, and SetValues works from those, so the curves multiply the original height and
 * don't add up from frame to frame.
 */
#include "game/combat/effects/shockwave_dust_puff.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/maths/colour_extensions.h"

namespace game {

void ShockwaveDustPuff::OnStart() {
    _spriteRenderer = GetComponent<SpriteRenderer>();
    if (_spriteRenderer) _color = _spriteRenderer->colour;
    _startingScale = Owner().LocalScale();
    // Shows the start of the curves at once, since OnFrame sets nothing while the delay runs.
    SetValues(0);
    if (_spriteRenderer && !_randomSprites.empty())
        _spriteRenderer->picture =
            _randomSprites[static_cast<size_t>(Random::Range(0, static_cast<int>(_randomSprites.size())))];
}

void ShockwaveDustPuff::OnFrame() {
    if (delay > 0) {
        delay -= Time::Delta();
        return;
    }
    // At speedM 2, a life of 0.4 is over after 0.2.
    _counter += Time::Delta() * speedM;
    if (_counter >= _lifeTime) return Destroy(&Owner());
    SetValues(_counter / _lifeTime);
}

void ShockwaveDustPuff::SetValues(float progress) {
    Owner().SetLocalScale({_startingScale.x, _scaleCurve.Evaluate(progress) * _startingScale.y, _startingScale.z});
    if (_spriteRenderer)
        _spriteRenderer->colour = ColourExtensions::WithAlpha(
            ColourExtensions::WithValue(_color, _brightnessCurve.Evaluate(progress)), _alphaCurve.Evaluate(progress));
}

}  // namespace game
