// The mark of a fighter whom both devices of a co-op run know by one number. Where he is simulated it writes down his
// pose; on the other device it makes a puppet of him, which shows that pose and does nothing by itself.
#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/physics/rigid_body.h"
#include "game/coop/game/p2p_attack_reader.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class FootstepSounds;
class Health;
class Unit;
struct P2PPose;

class P2PNetUnit : public Component {
    DESIGNED(P2PNetUnit)
public:
    static constexpr int Player1HeroId = 1, Player2HeroId = 2, FirstEnemyId = 100;

    int NetId = 0;
    bool IsPuppet = false;    // the other device simulates him
    int PrefabId = -1;        // his place in P2PConfig::enemyPrefabs
    int PlayerIndex = -1;     // a hero's
    bool IsFallTold = false;  // of a puppet: the other device has said who killed him

    // In the same call in which he is copied, so that what is switched off never starts. Nobody may add a body in
    // between: the order of the bodies is what both devices share.
    static P2PNetUnit& Attach(Unit& unit, SceneObject& poseRoot, int netId, bool isPuppet, int prefabId,
                              int playerIndex);

    game::Unit* Unit() const { return _unit.Get(); }
    game::Health* Health() const { return _health.Get(); }
    CharacterMovement* Movement() const { return _movement.Get(); }
    SceneObject* PoseRoot() const { return _poseRoot.Get(); }
    bool IsHero() const { return PlayerIndex >= 0; }
    bool IsAlive() const;
    bool HasPose() const { return _hasPose; }
    double LastPoseTime() const { return _lastPoseTime; }
    Vec3 ReferencePosition() const;
    int IndexOfBody(const RigidBody* body) const;  // 255: none of his
    RigidBody* BodyAt(int index) const;            // or none

    // ---- what is sent
    bool NeedsPoseSend();
    void MarkPoseDirty() { _sentAtRest = false; }
    void WritePose(P2PPose& pose);
    // ---- and received
    void ReadPose(const P2PPose& pose);
    void ShowState(bool isAlive, float health, float maxHealth);  // and what must have happened to him
    void NoteOwnBlow(float amount);  // it was shown here at once, and comes back with the poses

    void OnPhysicsStep() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void Setup(game::Unit& unit, SceneObject& poseRoot);
    void ConvertToPuppet();
    bool IsAtRest() const;
    Vec3 WayAhead() const;
    void Guess();
    void ForgiveGuess();
    float WithoutOwnBlows(float lost);
    void ShowBlow(float amount) const;
    void HearStrike(float reach);
    void Doze();
    void SnapToTarget();
    void ApplyShownPose();
    void Step() const;
    void LetThrough(const RigidBody& thing);

    Ref<game::Unit> _unit;
    Ref<game::Health> _health;
    Ref<CharacterMovement> _movement;
    Ref<SceneObject> _poseRoot;
    std::vector<Ref<RigidBody>> _bodies;  // in the order of the hierarchy
    std::vector<Ref<FootstepSounds>> _feet;
    std::vector<Ref<const RigidBody>> _letThrough;  // things that he does not touch
    size_t _reference = 0;                          // which of them the others are measured from
    std::vector<Vec3> _targetPos, _shownPos;
    std::vector<Quat> _targetRot, _shownRot;
    float _shownSpeed = 0;  // along x
    Vec3 _speed{0, 0, 0};   // between the last two poses
    Vec3 _guess{0, 0, 0};   // where he would be now, had no pose come in this frame, and
    float _guessReach = 0;  // how wrong that may be
    Vec3 _slip{0, 0, 0};    // from where he is to where he still seems to be
    P2PAttackReader _attacks;
    bool _hasPose = false, _bodyMismatchLogged = false, _sentAtRest = false, _destroyedNotified = false;
    double _lastPoseTime = 0;  // unscaled
    float _lastSentHealth = -1;
    float _ownBlows = 0;      // that have not come back yet
    double _lastOwnBlow = 0;  // unscaled, as are
    double _lastHurt = -10, _lastStrike = -10;
    bool _isAsleep = false;  // he was set down so, and nobody has woken him
    float _breath = 0;       // seconds since the last one that was seen
};

}  // namespace game
