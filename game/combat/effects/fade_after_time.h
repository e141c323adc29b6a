// Fades a sprite out after a while, and is gone with it.
#pragma once

#include "engine/render/sprite_renderer.h"
#include "game/names.h"

namespace game {

class FadeAfterTime : public Component {
    DESIGNED(FadeAfterTime, _lifeTime, _fadeTime)
public:
    void MultiplyLife(float factor) { _lifeTime *= factor; }

    void OnStart() override;
    void OnFrame() override;

private:
    float _lifeTime = 1;
    float _fadeTime = 0.4f;
    float _fadeCounter = 0;
    float _originalAlpha = 1;
    Ref<SpriteRenderer> _renderer;
};

}  // namespace game
