// A picture that moves once and is gone: a puff, a flash.
#pragma once

#include "engine/render/sprite_renderer.h"
#include "game/names.h"

namespace game {

class AnimatedSprite : public Component {
    DESIGNED(AnimatedSprite, _sprites, _frameRate)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    std::vector<Ref<Picture>> _sprites;
    float _frameRate = 0.016667f;  // seconds that each picture stays

    Ref<SpriteRenderer> _spriteRenderer;
    size_t _frame = 0;
    float _counter = 0;
};

}  // namespace game
