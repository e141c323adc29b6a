// A place that is bad for whoever comes into it: a clothes line, a trap, a cloud. It hurts, pushes and throws over, and
// is gone after a while.
#pragma once

#include "engine/physics/collider.h"
#include "game/moves/character_movement_state.h"

namespace game {

class ShrinkAfterTime;
class Unit;

class EnemyMovementTrigger : public Component {
    DESIGNED(EnemyMovementTrigger, range, offset, requireHead, requireRunning, alwaysIfRunning, triggerWithPlayerToo,
             _reactionState, _damageData, owner, _life, _effectTimeM, _zeroZ, _movementM, canClearAlreadyHit, _addForce,
             _addXTorque, _growFromTiny, _stickToGround, _makeHeadFragile, _triggerSound)
public:
    float range = 0.6f;
    Vec3 offset = Zero;
    bool requireHead = true;  // to be touched
    bool requireRunning = false;
    bool alwaysIfRunning = false;  // who runs is hit again and again
    bool triggerWithPlayerToo = false;
    Ref<Unit> owner;                  // has the credit; he may be gone before the place is
    bool canClearAlreadyHit = false;  // who was hit may be hit again after a pause
    Vec3 originalSize = One;

    void Setup(Unit& unit);
    void TriggerReactionState(CharacterMovement& character);
    Ref<CharacterMovementState> CalculateReactionState(const CharacterMovement& character) const;

    void OnCreate() override;
    void OnFrame() override;

private:
    void Watch(float seconds);
    CharacterMovement* VictimOf(const Collider& collider) const;
    void Hit(CharacterMovement& character);
    void Hurt(CharacterMovement& character) const;
    void Push(CharacterMovement& character) const;
    void End();

    Ref<CharacterMovementState> _reactionState;
    Ref<DamageData> _damageData;
    float _life = 2;         // seconds left
    float _effectTimeM = 1;  // it works while more than this share of its life is left; 1: only in its first frame
    bool _zeroZ = true;      // works in the fighting plane, wherever it stands
    float _movementM = 1;    // what its victims keep of their speed
    Vec3 _addForce = Zero;   // to all bodies of the victim
    float _addXTorque = 0;
    bool _growFromTiny = false;
    bool _stickToGround = false;
    bool _makeHeadFragile = false;
    Ref<EffectSoundBank> _triggerSound;

    Ref<ShrinkAfterTime> _shrink;  // on its object: switched on at the end, in place of vanishing at once
    std::vector<Ref<CharacterMovement>> _alreadyHitCharacters;
    float _startingLife = 1;
    float clearCounter = 0;  // seconds without a hit
};

}  // namespace game
