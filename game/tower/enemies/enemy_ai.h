// The brain of an enemy. It presses the same buttons that a player has: walks up to whom it fights, strikes when he is
// in reach, backs off now and then and waits its turn, so that seven of them around one hero stay a fight and no pile.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class CharacterMovement;
class EffectSoundBank;
class Unit;

class EnemyAI : public Component {
    DESIGNED(EnemyAI, attackDistance, attackDelay, attackSpread, placeInLine, sightDistance, overriddenAttacks,
             _hurtSound, _deathSound, _canUseLadders)
public:
    const Ref<Unit>& TargetUnit() const { return _target; }
    bool CanClimbLadders() const { return _canUseLadders; }

    void RunUpdate();  // each frame in which its fighter has a say
    void GetInput(bool& up, bool& down, bool& left, bool& right, bool& primary, bool& melee, bool& jump, bool& facingUp,
                  bool& facingDown);
    float GetTargetDistance() const;
    Ref<CharacterMovementState> GetOverriddenAttackState();

    void LookForEnemy();
    void AssignNewEnemyTarget(Ref<Unit> newTarget, float duration);
    void ClearEnemyTarget();
    void ForgetEnemy();
    void PauseInput(float duration);
    void CheckFacingDirection();
    void Panic();
    void Hurt();
    void DeathSound();
    void Die();

    void OnCreate() override;

private:
    enum class Plan { Wait, Approach, Strike, BackOff };
    void ChoosePlan();
    float DistanceSoon() const;
    struct Others {
        int before = 0;  // who stand nearer to him on this side
        double lastBlow = -1;
    };
    Others LookAtOthers() const;

    float attackDistance = 1.15f;  // strikes from here on
    float attackDelay = 0.9f;      // seconds between its blows at the least
    float attackSpread = 1.2f;     // and up to so much more
    float placeInLine = 0.9f;      // room that each one takes on his side of the hero
    float sightDistance = 18;
    std::vector<Ref<CharacterMovementState>> overriddenAttacks;  // in turn, in place of the fighter's own attack
    Ref<EffectSoundBank> _hurtSound, _deathSound;
    bool _canUseLadders = false;

    Ref<Unit> _unit, _target;
    Ref<CharacterMovement> _movement;
    Plan _plan = Plan::Wait;
    float _place = 0;       // how near he wants to be now
    bool _wasHurt = false;  // and gives way first
    double _lastBlow = -1;
    double _planUntil = 0, _nextBlow = 0, _nextLook = 0, _lockedUntil = 0, _pausedUntil = 0;
    size_t _nextAttack = 0;
};

}  // namespace game
