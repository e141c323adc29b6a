// Keeps the clips of the figure on its object at a speed of their own, whatever else would change it.
#pragma once

#include "engine/animation/animator.h"
#include "game/names.h"

namespace game {

class AlterAnimationSpeed : public Component {
    DESIGNED(AlterAnimationSpeed, _newAnimationSpeed)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    float _newAnimationSpeed = 1.2f;
    Ref<Animator> _animator;
};

}  // namespace game
