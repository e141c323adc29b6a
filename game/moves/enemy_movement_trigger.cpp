/*
 * Watches a sphere each frame and applies its effects to the characters found there. VictimOf
 * decides who counts, Hit applies damage, reaction, slowing and push, and the list of those
 * already hit keeps a visitor from being struck every frame. The remaining life drives both the
 * end of the object and the span in which it works. Damage is credited to the owner while he
 * exists, and goes on without his bonuses afterwards.
 */
#include "game/moves/enemy_movement_trigger.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/layer_masks.h"
#include "game/character/posture/lock_torso_height.h"
#include "game/character/unit.h"
#include "game/combat/combo_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/foundation/extensions/text_of.h"
#include "game/tower/scenery/shrink_after_time.h"

namespace game {

void EnemyMovementTrigger::Setup(Unit& unit) {
    owner = unit;
}

void EnemyMovementTrigger::OnCreate() {
    // The full size must be stored before the scale drops to a tenth, since OnFrame grows back
    // towards it.
    originalSize = Owner().LocalScale();
    if (_growFromTiny) Owner().SetLocalScale(originalSize * 0.1f);
    _startingLife = _life;
    if (_stickToGround)
        if (const RayHit ground =
                Physics::Raycast(Owner().Position(), -Up, 3, LayerMasks::Ground | LayerMasks::OneWayPlatform))
            Owner().SetPosition({ground.point.x, ground.point.y, 0});
    _shrink = GetComponent<ShrinkAfterTime>();
}

void EnemyMovementTrigger::OnFrame() {
    const float seconds = Time::Delta();
    // Tested before the life is reduced, so even a share of 1 gets its first frame. A life of 2
    // with a share of 0.25 works until 0.5 is left, about 1.5 seconds.
    if (_life >= _startingLife * _effectTimeM) Watch(seconds);
    if (_growFromTiny) Owner().SetLocalScale(Lerp(Owner().LocalScale(), originalSize, Clamp01(5 * seconds)));
    _life -= seconds;
    if (_life <= 0) End();
}

void EnemyMovementTrigger::End() {
    if (!_shrink) return Destroy(&Owner());
    _shrink->SetEnabled(true);
    // Stops this component's own frames, so the shrinking takes over and End isn't called again.
    SetEnabled(false);
}

// ---- whom it gets

void EnemyMovementTrigger::Watch(float seconds) {
    Vec3 centre = Owner().Position();
    if (_zeroZ) centre.z = 0;
    const LayerMask layers = triggerWithPlayerToo ? LayerMasks::Enemy | LayerMasks::Player : LayerMasks::Enemy;
    bool hasHit = false;
    for (const Collider* const collider : Physics::OverlapSphere(centre + offset, range, layers))
        if (CharacterMovement* const victim = VictimOf(*collider)) {
            // One character can own several of the colliders found. Hit lists him at once, so his
            // next collider is normally refused.
            Hit(*victim);
            hasHit = true;
        }
    if (!canClearAlreadyHit || _alreadyHitCharacters.empty()) return;
    // A new hit on anybody restarts the wait for everybody. Somebody known who merely stands there
    // is no hit, so after 0.6 seconds the list is emptied and he can be struck again without
    // having left.
    clearCounter = hasHit ? 0 : clearCounter + seconds;
    if (clearCounter <= 0.6f) return;
    _alreadyHitCharacters.clear();
    clearCounter = 0;
}

CharacterMovement* EnemyMovementTrigger::VictimOf(const Collider& collider) const {
    auto* const character = collider.GetComponentInParents<CharacterMovement>();
    if (!character || !character->Health() || !character->Health()->IsAlive()) return nullptr;
    const bool isKnown =
        std::find(_alreadyHitCharacters.begin(), _alreadyHitCharacters.end(), character) != _alreadyHitCharacters.end();
    // The exception for runners lifts only the bar against repeated hits; the head and running
    // conditions below still apply.
    if (isKnown && !(alwaysIfRunning && character->IsRunning())) return nullptr;
    if (requireHead && collider.Body() != character->Head().Get()) return nullptr;
    return requireRunning && !character->IsRunning() ? nullptr : character;
}

// ---- what happens to them

void EnemyMovementTrigger::Hit(CharacterMovement& character) {
    if (_damageData) Hurt(character);
    if (_reactionState) TriggerReactionState(character);
    if (_movementM < 1) character.CharacterPhysics()->SlowMovement(_movementM);
    _alreadyHitCharacters.emplace_back(character);
    EffectSoundBankExtenstions::Play(_triggerSound, Owner().Position());
    if (_makeHeadFragile) character.HeadBecomeFragile();
    if (_addForce != Zero) Push(character);
    if (_addXTorque != 0 && !character.IsWalkingOnXZPlane()) character.AddTorque(_addXTorque, SnapAxis::Z, 0.3f);
}

void EnemyMovementTrigger::Hurt(CharacterMovement& character) const {
    Log::Debug("Damage from trap ");
    // Who laid it may be gone by now: then nobody has the credit, and nothing of his adds to it.
    CharacterMovement* const dealer = owner ? owner->Movement() : nullptr;
    const ComboManager* const combos = ComboManager::Find();
    const bool isHeros = dealer && _damageData->isHeroDamage && combos;
    const int player = isHeros ? dealer->PlayerNumber() : 0;
    // With the dealer gone, the preset is worked out with bonus 0 and player 0, and no extra force
    // is added.
    float amount = _damageData->GetDamage(dealer ? dealer->DamageBonus() : 0, player);
    if (isHeros) amount += static_cast<float>(dealer->GetExtraDamage());
    const int facing = dealer ? dealer->FacingDirection() : 1;
    Damage damage(owner, amount, _damageData->damageType, character.Torso(), Owner().Position(),
                  dealer ? _damageData->GetExtraForce(facing, facing, player) : Zero, nullptr,
                  _damageData->explosionForce, _damageData);
    character.Health()->TakeDamage(damage);
    if (dealer) dealer->HasDealtDamageTo(character.Health().Get());
    if (isHeros)
        if (ComboCounter* const combo = combos->Counter(player)) combo->IncreaseComboCount(1);
    TimeManager* const clock = TimeManager::Find();
    if (_damageData->causeStutter && clock) clock->Stutter();
}

void EnemyMovementTrigger::TriggerReactionState(CharacterMovement& character) {
    // A victim who can't be interrupted keeps his state, though damage, slowing and push still
    // reach him.
    if (character.CanBeInterruptedByDamage())
        character.PlayMovementState(CalculateReactionState(character), /*forceInterrupt*/ true);
}

// The alternate's own conditions count as well, since it is played like any other state.
Ref<CharacterMovementState> EnemyMovementTrigger::CalculateReactionState(const CharacterMovement& character) const {
    // Only the first failing condition is asked for an alternate. If it has none, the original
    // state is returned and its own conditions decide.
    const MovementStateCondition* const failing = _reactionState->FirstFailingCondition(character);
    if (!failing || !failing->alternateState) return _reactionState;
    Log::Debug("Trigger alternate state " + failing->alternateState->Name());
    return failing->alternateState;
}

void EnemyMovementTrigger::Push(CharacterMovement& character) const {
    Log::Debug("Add force!");
    Vec3 force = _addForce;
    if (character.IsWalkingOnXZPlane()) {
        RigidBody& torso = *character.Torso();
        // Both locks are released before the velocity is added, since they would hold the torso
        // against the push.
        character.ReleaseTorsoHeightLock();
        if (character.LockTorsoHeight()) character.LockTorsoHeight()->ReleaseZLock();
        const float depth = Owner().Position().z - torso.Owner().Position().z;
        // With the trap at z 0 and the torso at 0.5, depth is -0.5 and a force of 4 becomes -4.
        // The sign stays when the trap lies at least 1 further along z.
        force.z *= depth < 1 ? -1.0f : 1.0f;
        Log::Debug("Add force " + TextOf(force.z));
    } else {
        // Sideways force is relative to the victim's facing: -3 throws him backwards whether he
        // looks left or right.
        force.x *= static_cast<float>(character.FacingDirection());
    }
    character.AddVelocityToAllBodies(force);
}

}  // namespace game
