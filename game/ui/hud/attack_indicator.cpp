/*
 * Dyes a sprite and a trail in the colour of the unit's side and keeps them at the end of the
 * damager's limb. Setup binds them, Appear starts a fresh trail, and Place follows the limb after
 * each frame. Once the damager is switched off the trail only stops emitting, so what is already
 * drawn can run out.
 */
#include "game/ui/hud/attack_indicator.h"

#include "game/character/character_movement.h"
#include "game/character/unit.h"
#include "game/combat/collision_damager.h"
#include "game/moves/character_movement_state.h"

namespace game {

void AttackIndicator::Setup(CollisionDamager& damager, Unit& unit, float) {
    _damager = &damager;
    _unit = &unit;
    _spriteRenderer = GetComponentInChildren<SpriteRenderer>();
    _trailRenderer = GetComponentInChildren<Trail>();
    Colour colour = unit.Faction() == FactionType::Hero ? _heroColor : _enemyColor;
    if (_spriteRenderer) _spriteRenderer->colour = colour;
    if (!_trailRenderer) return;
    _trailRenderer->colour = colour;
    // The tail keeps the hue but ends transparent, so the trail fades along its length.
    colour.a = 0;
    _trailRenderer->endColour = colour;
}

void AttackIndicator::Appear() {
    Owner().SetActive(true);
    Place();
    if (!_trailRenderer) return;
    _trailRenderer->Clear();  // nothing is drawn from where it was last time
    _trailRenderer->emitting = true;
}

void AttackIndicator::OnFrame() {
    if (_trailRenderer && _damager && !_damager->IsEnabled()) _trailRenderer->emitting = false;
}

void AttackIndicator::Place() {
    if (!_damager) return;
    Vec3 offset = _damager->LimbEnd();
    // The state's offset is added before the change to world space, so it turns and scales with
    // the damager, as the limb's end does.
    if (const CharacterMovement* const movement = _unit ? _unit->Movement() : nullptr)
        if (const Ref<CharacterMovementState>& state = movement->CurrentMovementState())
            offset += state->attackIndicatorOffset;
    Vec3 place = _damager->Owner().ToWorld(offset);
    place.z = 0;
    Owner().SetPosition(place);
}

}  // namespace game
