// One puff of the line of dust that an earthquake raises.
#pragma once

#include "engine/core/curve.h"
#include "engine/render/sprite_renderer.h"
#include "game/names.h"

namespace game {

class ShockwaveDustPuff : public Component {
    DESIGNED(ShockwaveDustPuff, _lifeTime, _scaleCurve, _alphaCurve, _brightnessCurve, _randomSprites)
public:
    float speedM = 1;
    float delay = 0;

    void OnStart() override;
    void OnFrame() override;

private:
    void SetValues(float progress);

    float _lifeTime = 0.4f;
    Curve _scaleCurve, _alphaCurve, _brightnessCurve;  // over its life: height, cover, brightness
    std::vector<Ref<Picture>> _randomSprites;

    float _counter = 0;
    Colour _color;
    Vec3 _startingScale = One;
    Ref<SpriteRenderer> _spriteRenderer;
};

}  // namespace game
