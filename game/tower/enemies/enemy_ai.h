// The brain of an enemy. It presses the same buttons that a player has: walks up to whom it fights, waits its turn and
// strikes when he is in reach, so that seven of them around one hero stay a fight and no pile.
//
// What makes kinds of people different is in the data: what they strike with, how long they wait, and whether they
// charge from afar, slip past him to his back, wait for his mistake or run away again after a blow.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class CharacterMovement;
class EffectSoundBank;
class Unit;

class EnemyAI : public Component {
    DESIGNED(EnemyAI, attackDistance, attackDelay, attackSpread, placeInLine, turnGap, sightDistance, overriddenAttacks,
             chargeAttack, chargeDistance, slipPast, slipDelay, punishes, retreat, clumsiness, _hurtSound, _deathSound,
             _canUseLadders)
public:
    float turnGap = 0.5f;  // after anybody's blow he strikes none for so many seconds

    const Ref<Unit>& TargetUnit() const { return _target; }
    bool CanClimbLadders() const { return _canUseLadders; }
    void SetAblilityToClimblLadders(bool can) { _canUseLadders = can; }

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
    struct Others {
        int before = 0;           // who stand nearer to him on this side
        int here = 0, there = 0;  // who are on this side of him, and on the other one
        float gap = 100;          // to the nearest one before him
        double lastBlow = -1;
    };
    void ChoosePlan();
    void Follow(Plan plan, float seconds);
    void Strike(const Ref<CharacterMovementState>& attack);
    bool MayStrike(const Others& others) const;
    bool TryFromAfar(const Others& others, float distance);
    bool IsTargetOpen() const;
    bool HasWon() const;
    float DistanceSoon() const;
    Others LookAtOthers() const;
    void SeeFall(const EnemyAI& fallen);
    void ConsiderSlipping();

    float attackDistance = 1.15f;  // strikes from here on
    float attackDelay = 0.9f;      // seconds between its blows at the least
    float attackSpread = 1.2f;     // and up to so much more
    float placeInLine = 0.9f;      // room that each one takes on his side of the hero
    float sightDistance = 18;
    std::vector<Ref<CharacterMovementState>> overriddenAttacks;  // in turn, in place of the fighter's own attack
    Ref<CharacterMovementState> chargeAttack;                    // from afar; none: he walks up like everybody
    float chargeDistance = 3;                                    // at the least
    Ref<CharacterMovementState> slipPast;                        // to his back, when many stand on this side
    float slipDelay = 4;                                         // seconds between two of either
    bool punishes = false;  // keeps out of reach until the hero strikes at somebody else or at nobody
    float retreat = 0;      // seconds for which he runs away after a blow
    float clumsiness = 0;   // chance to fall over when he has missed
    Ref<EffectSoundBank> _hurtSound, _deathSound;
    bool _canUseLadders = false;

    Ref<Unit> _unit, _target;
    Ref<CharacterMovement> _movement;
    Plan _plan = Plan::Wait;
    float _place = 0;       // how near he wants to be now
    bool _wasHurt = false;  // and gives way first
    Ref<CharacterMovementState> _chosenAttack;
    double _lastBlow = -1, _missedAt = -1;
    float _targetHealth = 0;  // at the last blow
    double _planUntil = 0, _nextBlow = 0, _nextFeat = 0, _nextLook = 0, _lockedUntil = 0, _pausedUntil = 0;
    size_t _nextAttack = 0;
};

}  // namespace game
