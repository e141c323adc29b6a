// Only marks its object: what ends with an animation says so by an event in the clip.
#pragma once

#include "engine/animation/animator.h"
#include "game/names.h"

namespace game {

class DestroyOnAnimationComplete : public Component {
    DESIGNED(DestroyOnAnimationComplete)
public:
    void OnStart() override { _animator = GetComponent<Animator>(); }

private:
    Ref<Animator> _animator;
};

}  // namespace game
