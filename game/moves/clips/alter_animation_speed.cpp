/*
 * Sets the animator's speed at creation and again each frame; without an animator it does nothing.
 */
#include "game/moves/clips/alter_animation_speed.h"

namespace game {

void AlterAnimationSpeed::OnCreate() {
    _animator = GetComponent<Animator>();
    if (_animator) _animator->speed = _newAnimationSpeed;
}

void AlterAnimationSpeed::OnFrame() {
    if (_animator) _animator->speed = _newAnimationSpeed;
}

}  // namespace game
