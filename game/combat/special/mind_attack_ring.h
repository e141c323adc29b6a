// The ring that spreads over a storey when somebody gives all others a headache.
#pragma once

#include "engine/render/sprite_renderer.h"
#include "game/names.h"

namespace game {

class MindAttackRing : public Component {
    DESIGNED(MindAttackRing, _maskTransform, _ringTransform, _ring, _ringSize, _growthSpeed, _fadeSpeed)
public:
    void Setup(Vec3 position, int floor);
    void OnFrame() override;

private:
    static constexpr float FullSize = 10.24f;  // from here on it only grows sideways

    Ref<SceneObject> _maskTransform;  // keeps it to one storey
    Ref<SceneObject> _ringTransform;
    Ref<SpriteRenderer> _ring;
    float _ringSize = 0.5f;
    float _growthSpeed = 4;
    float _fadeSpeed = 1;  // of its cover, a second
    Colour color;
};

}  // namespace game
