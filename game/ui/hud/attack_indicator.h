// The coloured trail that follows a fist, a foot or a weapon while it can hit.
#pragma once

#include "engine/render/sprite_renderer.h"
#include "engine/render/trail.h"
#include "game/names.h"

namespace game {

class CollisionDamager;
class Unit;

class AttackIndicator : public Component {
    DESIGNED(AttackIndicator, _heroColor, _enemyColor)
public:
    static constexpr int CallOrder = 50;  // after the limbs have moved, before the trail looks where it is

    void Setup(CollisionDamager& damager, Unit& unit, float life);
    void Appear();

    void OnFrame() override;
    void OnAfterFrame() override { Place(); }

private:
    void Place();

    Colour _heroColor, _enemyColor;

    Ref<Unit> _unit;
    Ref<CollisionDamager> _damager;
    Ref<SpriteRenderer> _spriteRenderer;
    Ref<Trail> _trailRenderer;
};

}  // namespace game
