// The brain of everybody whom no player moves. It presses the same buttons that a player has. Every 0.4 seconds it
// chooses whom to fight; its state says how (enemy_ai_state.h). Kinds of people differ in the data.
#pragma once

#include "engine/core/routine.h"
#include "engine/paths/path_grid.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/enemies/enemy_ai_state.h"

namespace game {

class CharacterMovement;
class EffectSoundBank;
class Unit;

class EnemyAI : public Component {
    DESIGNED(EnemyAI, nextWayPointDistance, _enemyAttackRange, _enemyCloseAttackRange, _enemyAttackDelay,
             _enemyRangedAttackDelay, _attackSightRangedY, _canUseLadders, _startOffWorkingAtComputer, _justHoldLeft,
             _overrideRangedAttackStates, _overrideDefenseAttackStates, _overrideCloseAttackStates,
             _canOnlySeeOnSameFloor, _getUpFromWorking, _workSpeedM, _getUpFacingCorrectDirection, _lockOntoEnemy,
             _minPositionX, _maxPositionX, _hurtSound, _deathSound, _deathScream, _panicSound, _stopFleeingSound,
             scaleHead)
public:
    using Attacks = std::vector<Ref<CharacterMovementState>>;

    float nextWayPointDistance = 1;
    std::shared_ptr<const Path> path;
    int currentWayPoint = 0;

    bool LastAttackWasRanged() const { return _lastAttackWasRanged; }
    const Ref<game::Unit>& TargetUnit() const { return _targetUnit; }
    const Ref<game::Unit>& Unit() const { return _unit; }
    bool CanClimbLadders() const { return _canUseLadders; }
    bool WillGetUpFromWorking() const { return _getUpFromWorking; }
    float WorkSpeedM() const { return _workSpeedM; }
    float MinXPosition() const { return _minPositionX; }
    float MaxXPosition() const { return _maxPositionX; }
    float AttackRange() const { return _enemyAttackRange; }
    float AttackDelay() const { return _lastAttackWasRanged ? _enemyRangedAttackDelay : _enemyAttackDelay; }

    // ---- asked by its fighter
    void RunUpdate();  // each frame in which he has a say
    void GetInput(bool& up, bool& down, bool& left, bool& right, bool& primary, bool& melee, bool& jump, bool& facingUp,
                  bool& facingDown);
    Ref<CharacterMovementState> GetOverriddenAttackState();  // each call is the next one's turn
    void CheckFacingDirection();
    void Hurt();
    void Die();
    void DeathSound();
    void ChooseHead(int number);  // of those that he may have, by size: two devices choose the same one
    void DeathScream();
    void Panic();

    // ---- what others make it do
    void StartOffWorkingAtComputer() { _startOffWorkingAtComputer = true; }  // before its first frame
    void TransitionToState(std::shared_ptr<EnemyAIState> newState);
    void TransitionToAgressiveState();
    void TransitionToFleeingState() { TransitionToFleeingState(Infinity); }
    void TransitionToFleeingState(float time);
    void TransitionToIdleState();  // when there is nobody to fight
    void LookForEnemy();
    void AssignNewEnemyTarget(Ref<game::Unit> newTarget, float duration);
    void ClearEnemyTarget();
    void ForgetEnemy();
    void PauseInput(float duration);
    void SetAblilityToClimblLadders(bool flag) { _canUseLadders = flag; }
    void ChangeOverridenAttacks(Attacks closeRangeAttacks, Attacks longRangeAttacks);
    void TryStopWorking() { _tryStopWorking = true; }

    // ---- for its states
    float GetTargetDistance() const;
    bool IsTargetInAttackRange() const;
    void Walk(float direction, const EnemyButtons& buttons);  // not past his bounds, and over what stands in the way
    void StopFleeingSound();
    void StartUpdatingPath();
    void StopUpdatingPath() { _pathUpdates.Stop(); }
    void UpdatePath();
    void OnPathComplete(std::shared_ptr<const Path> p);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    static constexpr float ThinkTime = 0.4f;

    bool HasAnyHead() const;
    void SetRandomScale();
    Routine KeepUpdatingPath();
    bool IsTargetCharging() const;
    bool IsHeldUpByThing(float side) const;
    void MakeRoom() const;
    bool StandsInLine(float side) const;
    void Play(const Ref<EffectSoundBank>& sound) const;

    Ref<game::Unit> _targetUnit, _unit;
    std::shared_ptr<EnemyAIState> _currentState;
    Ref<PathSeeker> seeker;
    RoutineHandle _pathUpdates;
    float _enemyAttackRange = 1;
    float _enemyCloseAttackRange = 2;
    float _enemyAttackDelay = 1, _enemyRangedAttackDelay = 5;
    bool _lastAttackWasRanged = false;
    size_t _attackCloseCount = 0, _attackRangedCount = 0, _attackDefenseCount = 0;
    float _attackSightRangedY = 0.66f;
    float _thinkCounter = 0, _pauseTime = 0;
    float _heldUpAt = 0, _heldUpTime = 0;  // he walks and does not get on
    float _hopTime = 0;                    // how long he still presses for a hop over what is in his way
    float _timeInLine = 0;                 // how long he still waits there
    bool _canUseLadders = true;
    bool _startOffWorkingAtComputer = false;
    bool _justHoldLeft = false;
    Attacks _overrideRangedAttackStates, _overrideDefenseAttackStates, _overrideCloseAttackStates;
    bool _canOnlySeeOnSameFloor = false;
    bool _getUpFromWorking = true;
    float _workSpeedM = 1;
    bool _getUpFacingCorrectDirection = true;
    bool _lockOntoEnemy = false;
    float _minPositionX = -10000, _maxPositionX = 10000;
    Ref<EffectSoundBank> _hurtSound, _deathSound, _deathScream, _panicSound, _stopFleeingSound;
    float _panicDelay = 0;
    bool _tryStopWorking = false;
    std::vector<float> scaleHead{0.8f, 1.0f, 1.3f};
};

}  // namespace game
