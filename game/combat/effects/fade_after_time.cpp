/*
 * Waits out _lifeTime, then lowers the sprite's alpha until the whole object is destroyed.
 */
#include "game/combat/effects/fade_after_time.h"

#include "engine/core/time.h"

namespace game {

void FadeAfterTime::OnStart() {
    _renderer = GetComponent<SpriteRenderer>();
    if (_renderer) _originalAlpha = _renderer->colour.a;
}

void FadeAfterTime::OnFrame() {
    if (_lifeTime > 0) {
        _lifeTime -= Time::Delta();
        return;
    }
    _fadeCounter += Time::Delta();
    if (_fadeCounter > _fadeTime) return Destroy(&Owner());  // some have bodies, which would pile up unseen
    // With a fade of 0.4, an original alpha of 0.8 shows as 0.6 after 0.1.
    if (_renderer) _renderer->SetAlpha(Clamp01(1 - _fadeCounter / _fadeTime) * _originalAlpha);
}

}  // namespace game
