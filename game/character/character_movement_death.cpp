// Dying, corpses, revival, and staying on the fighting plane.
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/contact/assign_character_layers.h"
#include "game/character/contact/guarantee_climbing_ladder.h"
#include "game/character/contact/stick_body_part_to_wall.h"
#include "game/character/layer_masks.h"
#include "game/character/player_input.h"
#include "game/character/posture/hold_upright.h"
#include "game/character/posture/maintain_height.h"
#include "game/character/resize_physics_character.h"
#include "game/character/skipped_enemy.h"
#include "game/character/unit_manager.h"
#include "game/combat/damage.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/health.h"
#include "game/combat/sounds/body_part_sound.h"
#include "game/combat/weapons/character_weapon_visibility.h"
#include "game/meta/archetypes/office_architype.h"
#include "game/moves/attacks/human_projectile_movement_state.h"
#include "game/moves/getting_about/move_in_xz_movement_state.h"
#include "game/moves/getting_about/move_in_z_movement_state.h"
#include "game/progression/move_list_object.h"
#include "game/progression/passive_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"

namespace game {

// Takes a fighter from the killing blow to a resting corpse, and back again if he is revived. Die
// plays the last reaction and notes the death time and plane; RunCorpse then works from that time
// to scream, park or fade the body, and Revive undoes what both have done. The kinematic switch
// lives in a pair of methods sharing _parkedRigidbodies, so parking and unparking must stay
// matched. The other methods watch where living fighters are: off the fighting plane, inside the
// ground, or on a new floor. Damage dealt here goes through _health, while Die reuses Knock,
// ReleaseGrab and DisableDamagers from the reactions to blows.
void CharacterMovement::Die(Damage& damage) {
    if (!Plays(deathState)) _deathTime = Time::Now();
    ReleaseGrab(/*forced*/ false);
    if (_maintainHeight) _maintainHeight->SetEnabled(false);
    if (_holdUpright) _holdUpright->SetEnabled(false);
    if (_releaseZConstraintsOnDeath) SetTorsoConstraints(Freeze::None);
    PlayLastReaction(damage);
    _alivePlaneZ = _physics->BodyPosition().z;  // only now: whoever sat at a desk has come back from it
    if (!IsHero()) DisableDamagers();
    if (_characterColors) _characterColors->Fade();
    // Walks from the back, so that an entry erased through RemoveStickyBodyPart during the walk
    // does not make it skip another. The copied Ref keeps the entry readable even if the vector
    // shrinks meanwhile.
    for (size_t i = _stickingBodyParts.size(); i-- > 0;)
        if (const Ref<StickBodyPartToWall> sticky = _stickingBodyParts[i]) sticky->UnStick();
    // A death out of bounds has no blow behind it, so the body gets no impulse.
    if (damage.damageType != DamageType::OutOfBounds)
        Knock(damage.damageVelocity, damage.damagePoint, damage.explosionForce,
              damage.data ? damage.data->spinForce : 0);
    if (_ai) _ai->Die();
    if (_weaponVisibility) _weaponVisibility->HideAllWeapons();
    // Cleared last, so that no move queued before or during the reaction can follow the death.
    _nextQueuedState = nullptr;
}

// Picks one last state: special slap, groin pain, or plain death. The first match returns, so the
// order is the priority. The slap branch leaves deathState unplayed for now and only lengthens the
// stun, giving the spin time to run out.
void CharacterMovement::PlayLastReaction(Damage& damage) {
    const bool isSpecialSlap = damage.damageType == DamageType::Slap && damage.data && damage.data->special;
    if (isSpecialSlap && !IsInAir(1.3f)) {  // spins on and drops when it is over
        if (!Plays(slapParade)) PlaySlapParade(damage);
        _stunTime += 0.35f;
        return;
    }
    PassiveManager* const passives = PassiveManager::Find();
    const Vec3 diff = _rigidbody->WorldCentreOfMass() - damage.damagePoint;
    // Measures from the damage point alone, whereas ReactToGroinHit also tries the striking limb.
    // IsGroinHit accepts enemies only, so a dying hero gets past this branch.
    if (passives && passives->HasGroinVampirePassive(_playerNumber) && IsGroinHit(damage, diff, Length(diff))) {
        PlayMovementState(groinPainState, /*forceInterrupt*/ true);
        passives->GroinVampirePassive(_playerNumber);
        if (_ballsSound) _ballsSound->PlaySound(1.4f * Length(damage.damageVelocity));
        return;
    }
    // The random draw comes last and is made only if the passive and the state are both there.
    // Without them the plain deathState is played.
    const bool farts = passives && passives->CanCorpsesFart(_playerNumber) && deathFartState && Random::Unit() > 0.66f;
    PlayMovementState(farts ? deathFartState : deathState, /*forceInterrupt*/ true);
}

// Unparks first, because kinematic bodies would not answer to the upright and height forces
// switched on further down. Idle comes last, once the layers, colours, forces and plane are back
// as they were in life.
void CharacterMovement::Revive() {
    UnparkCorpsePhysics();
    _fadingCorpse = _corpseLayerApplied = false;
    _deathTime = -10;
    _nextQueuedState = nullptr;
    _stunTime = _totalStunTime = 0;
    ForgetCollectiblesBut({});  // they have forgotten him: an elevator would never let him in again
    if (AssignCharacterLayers* const layers = GetComponent<AssignCharacterLayers>()) layers->RestoreLayers();
    if (_characterColors) _characterColors->StopFading();
    if (_maintainHeight) _maintainHeight->SetEnabled(true);
    if (_holdUpright) _holdUpright->SetEnabled(true);
    _physics->SetHoldUprightForce(1);
    _physics->SetFacingForceM(1);
    // Uses the depth that Die noted after the last reaction had begun. The torso is constrained
    // again only after this move, so it is held on the plane and not where the corpse lay.
    _physics->SnapBodyToZ(_alivePlaneZ);
    ConstrainTorso();
    PlayIdleState();
}

// ---- corpses

void CharacterMovement::RunCorpse() {
    const Vec3 centre = _rigidbody->WorldCentreOfMass();
    const UnitManager* const units = UnitManager::Find();
    const bool isHeroNear = units && units->IsHeroNearby(centre, 3);
    // A corpse still sliding or falling is left alone. Parking it now would freeze it in
    // mid-movement.
    if (Length(_rigidbody->Velocity()) >= 0.5f) return;
    const double now = Time::Now();
    AssignCharacterLayers* const layers = GetComponent<AssignCharacterLayers>();

    const PassiveManager* const passives = PassiveManager::Find();
    if (isHeroNear && now - _lastCorpseFearTime > 1.5 && passives && passives->ScreamingCorpses()) {
        // Makes the time since the last scream hugely negative, so the 1.5 second test fails until
        // ResetCorpseFearTime sets a real time again.
        _lastCorpseFearTime = 10'000'000;  // once is enough
        // A death time in the future postpones the later steps. Screaming at 100 sets 102: parking
        // then waits until after 103.5, fading until after 106, or after 114 while a hero is near.
        _deathTime = now + 2;
        // The exchange clears the flag even where there are no layers to restore, so the corpse
        // can be moved to its layer and parked a second time once the scream is over.
        if (std::exchange(_corpseLayerApplied, false) && layers) layers->RestoreLayers();
        UnparkCorpsePhysics();
        PlayMovementState(deathStateFear, /*forceInterrupt*/ true);
    } else if (!IsHero() && now - _deathTime > 4 && (!isHeroNear || now - _deathTime > 12) && _characterColors &&
               _characterColors->finishedFading) {  // a hero waits for whoever brings him back
        _fadingCorpse = true;
        if (layers) layers->FadeOutOfExistence();
    } else if (!_corpseLayerApplied && now - _deathTime > 1.5) {
        _corpseLayerApplied = true;
        if (layers) layers->MoveToCorpseLayer();
        ParkCorpsePhysics();
    }
}

// Arms the scream again, at the earliest 1.5 seconds from now, and keeps the body longer: with the
// death time 4 seconds ahead, parking waits over 5.5 seconds and fading over 8.
void CharacterMovement::ResetCorpseFearTime() {
    _deathTime = Time::Now() + 4;
    _lastCorpseFearTime = Time::Now();
}

// Remembers only the bodies it switched itself. Those that were kinematic already stay off the
// list, so unparking does not set them loose, and a second call adds nothing.
void CharacterMovement::ParkCorpsePhysics() {
    for (const Body& body : _allRigidbodies) {
        if (!body || body->IsKinematic()) continue;
        body->SetKinematic(true);
        _parkedRigidbodies.push_back(body);
    }
}

void CharacterMovement::UnparkCorpsePhysics() {
    // The list is emptied before the walk, so calling this with nothing parked, as Revive may,
    // does no harm. Bodies destroyed in the meantime are skipped.
    for (const Body& body : std::exchange(_parkedRigidbodies, {}))
        if (body) body->SetKinematic(false);
}

// ---- the fighting plane

void CharacterMovement::KeepOnFightingPlane() {
    CharacterMovementState* const state = _currentMovementState.Get();
    const bool goesThroughDepth = Type::Cast<MoveInZMovementState>(state) || Type::Cast<MoveInXZMovementState>(state) ||
                                  Type::Cast<HumanProjectileMovementState>(state);  // he is called up from behind
    const float away = std::fabs(_physics->BodyPosition().z - FightingPlaneZ);
    const bool isSeated = IsBusyWorking() || SittingOnChair();
    const bool isWatched = !IsHero() && IsAlive() && !isSeated && !goesThroughDepth;
    // Up to 0.6 away is tolerated. Between 0.6 and 2 it matters only if he has a target; beyond 2
    // it always does. At 1.2 an idle enemy is left alone, one in a fight is not. Any pass through
    // here starts the count afresh.
    if (!isWatched || away <= 0.6f || !(away > 2 || (_ai && _ai->TargetUnit()))) {
        _offPlaneTime = _lastOffPlaneSnapTime = 0;
        return;
    }
    _offPlaneTime += Time::Delta();
    if (_offPlaneTime < 10) {
        // Snaps 0.3 seconds apart, the first of them after 0.3 seconds off the plane. If a snap
        // holds, the next call finds him near and clears both times, so only someone who keeps
        // drifting away reaches 10 seconds.
        if (_offPlaneTime - _lastOffPlaneSnapTime < 0.3f) return;
        _physics->SnapBodyToZImmediate(FightingPlaneZ);
        _lastOffPlaneSnapTime = _offPlaneTime;
        return;
    }
    Log::Warning("Unreachable off-plane character killed out of bounds: " + Name());
    // Reset before the health check, so that if he lives on, or has no health at all, another full
    // 10 seconds must pass before this comes round again.
    _offPlaneTime = _lastOffPlaneSnapTime = 0;
    if (!_health) return;
    // A full health bar of damage with nobody as its source. The type keeps Push and Die from
    // throwing the body.
    Damage end(nullptr, _health->maxHealth, DamageType::OutOfBounds);
    _health->TakeDamage(end);
}

// Nearer than its own thickness. More than this, and the thin limbs of a small one who lies there count as stuck.
static constexpr float Inside = 0.03f;

static bool IsInsideGround(Vec3 point, float radius) {
    return !Physics::OverlapSphere(point, radius, LayerMasks::Ground).empty();
}

// One limb or the head with its centre on another storey than _floor is enough. Spine and hips are
// not asked.
bool CharacterMovement::SomeBodyPartsAreOnDifferentFloors() const {
    for (const Body& body :
         {_leftArm, _rightArm, _leftShoulder, _rightShoulder, _leftLeg, _leftThigh, _rightLeg, _rightThigh, _head})
        if (body && FloorAt(body->WorldCentreOfMass().y) != _floor) return true;
    return false;
}

bool CharacterMovement::SomeBodyPartsAreInsideFloor() const {
    if (IsHero()) return false;
    // Hands and feet are tested at their tips, which can be in the ground while the centre of the
    // limb is still outside.
    for (const Ref<SceneObject>& end : {_leftFistEnd, _rightFistEnd, _leftFootEnd, _rightFootEnd})
        if (end && IsInsideGround(end->Position(), Inside)) return true;
    for (const Body& body : {_spine1, _spine2, _leftThigh, _rightThigh, _head})
        if (body && IsInsideGround(body->WorldCentreOfMass(), Inside)) return true;
    return IsInsideGround(_rigidbody->WorldCentreOfMass(), 0.08f);
}

// Appends to the list without clearing it. The pointers are borrowed from the character's own Refs
// and must not outlive them.
void CharacterMovement::FindBodyPartsInsideGroundOrOnOtherFloor(std::vector<Collider*>& colliders) const {
    const auto add = [&](const Colliders& list) {
        for (const Ref<Collider>& collider : list)
            if (collider) colliders.push_back(collider.Get());
    };
    const auto check = [&](const Body& body, const Colliders& list, const SceneObject* end = nullptr) {
        if (!body) return;
        // The lower legs are tested for ground at the foot, but for the storey at their own
        // centre, so a foot dipping below a floor line does not by itself count as another storey.
        const Vec3 point = end ? end->Position() : body->WorldCentreOfMass();
        if (IsInsideGround(point, Inside) || FloorAt(body->WorldCentreOfMass().y) != _floor) add(list);
    };
    check(_leftArm, c_leftArm);
    check(_rightArm, c_rightArm);
    check(_leftShoulder, c_leftShoulder);
    check(_rightShoulder, c_rightShoulder);
    check(_leftLeg, c_leftLeg, _leftFootEnd.Get());
    check(_rightLeg, c_rightLeg, _rightFootEnd.Get());
    check(_leftThigh, c_leftThigh);
    check(_rightThigh, c_rightThigh);
    check(_head, c_head1);
    check(_spine1, c_spine1);
    check(_spine2, c_spine2);
    if (IsInsideGround(_rigidbody->WorldCentreOfMass(), 0.1f)) add(c_rigidbody);
}

bool CharacterMovement::TryGetOutOfGround() {
    if (!_playerInput || !_playerInput->PressRescue() || _rigidbody->Owner().LocalScale().x >= 1.6f) return false;
    const float y = Position().y;
    // Height above the base of his storey. If FloorAt gives 2 and he stands 2.5 above that base,
    // this is 2.5 and passes the 2.4 limit below, which lets through only those high up in the
    // storey.
    const float inStorey = y - FloorHolder::StoreyHeight * static_cast<float>(FloorAt(y));
    Log::Debug("Get out of ground " + std::to_string(inStorey));
    if (inStorey <= 2.4f || !SomeBodyPartsAreOnDifferentFloors()) return false;
    Owner().SetPosition(Owner().Position() + Up * 1.8f);
    return true;
}

// ---- the hero's way up

void CharacterMovement::TrackHeroFloor() {
    const LevelGenerator* const tower = LevelGenerator::Find();
    if (!tower) return;
    // The new floor is stored before any of the early returns, so it stays current for those who
    // are no pacifists too. On the first call there is no floor before, and nothing counts as
    // skipped.
    const Ref<FloorHolder> before =
        std::exchange(_currentFloorHolder, tower->GetFloor(_rigidbody->WorldCentreOfMass().y));
    const PassiveManager* const passives = PassiveManager::Find();
    UnitManager* const units = UnitManager::Find();
    if (!before || !_currentFloorHolder || before == _currentFloorHolder || !passives ||
        !passives->IsPacifist(_playerNumber) || !units)
        return;
    const int now = _currentFloorHolder->FloorNumber();
    if (now > before->FloorNumber()) {
        Log::Info("try skip enemies");
        units->TriggerSkippedEnemies(*_unit, before->FloorNumber(), 2);
    } else if (now >= Elevator::HighestFloor()) {
        Log::Info("Check for previously skipped enemies");
        units->CheckForAlreadySkippedEnemiesOnOldFloor(*_unit, now);
        if (!IsAlive()) ExitState();
    }
}

void CharacterMovement::TriggerBeenSkipped(float healthGained, int xpPoints) {
    if (_ai) _ai->ForgetEnemy();
    if (_characterColors) _characterColors->Flash();
    game::SkippedEnemy& marker = Owner().AddComponent<game::SkippedEnemy>();
    marker.xpGained = xpPoints;
    // The marker keeps what was gained, and _skippedEnemy keeps the marker, so that
    // UndoSkippedEnemy can find and destroy it.
    marker.healthGained = healthGained;
    _skippedEnemy = marker;
}

void CharacterMovement::UndoSkippedEnemy() {
    if (!_skippedEnemy) return;
    if (_characterColors) _characterColors->Flash();
    Destroy(std::exchange(_skippedEnemy, nullptr));
}

void CharacterMovement::AddStickyBodyPart(StickBodyPartToWall* sticky) {
    _stickingBodyParts.emplace_back(sticky);
}
void CharacterMovement::RemoveStickyBodyPart(StickBodyPartToWall* sticky) {
    // Erases every equal entry, so a part added twice is gone after one call.
    std::erase(_stickingBodyParts, Ref<StickBodyPartToWall>(sticky));
}

void CharacterMovement::GuanteeClimbingLadder() {
    if (_guaranteeClimbingLadder) _guaranteeClimbingLadder->TurnOn();
}

void CharacterMovement::MakeHeadBig() {
    SceneObject& head = _head->Owner();
    constexpr float Growth = 1.3f;
    // Multiplies the present scale, so the growth adds up: two calls give 1.69 times the size.
    head.SetLocalScale(head.LocalScale() * Growth);
    if (_resizeCharacter) _resizeCharacter->PartHasGrown(head, Growth);
    if (Joint* const joint = c_head()) {
        // Raises the anchor by 0.12 and halves all of it: a height of 0.1 becomes 0.11, while x
        // and z shrink to half.
        joint->SetAnchor((joint->Anchor() + Vec3(0, 0.12f, 0)) * 0.5f);
        joint->SetConnectedAnchor(joint->ConnectedAnchor() - Vec3(0, 0.09f, 0));
    }
    _physics->ReduceHeadJointForcesPermanently(0.5f);
}

void CharacterMovement::SetupArchitype(const OfficeArchitype& architype) {
    // May run before _health has been looked up, so it fetches the component itself.
    if (!_health) _health = GetComponent<game::Health>();
    const PlayerManager* const players = PlayerManager::Find();
    const bool onlyPoses = players && players->IsGameModeScreen();
    if (!_health || onlyPoses) return;
    // With what his moves give him: whoever comes back would lose all that he has above his own.
    const PassiveManager* const passives = PassiveManager::Find();
    const int moves = _moveList ? _moveList->MovesCount() : 0;
    // Without a move list the count is 0, and without passives there is no extra. A starting
    // health of 100 with an extra of 20 gives a maximum of 120.
    const int extra = passives ? passives->CalculateIncreasedMaxHealth(moves, _playerNumber) : 0;
    _health->maxHealth = static_cast<float>(architype.StartingHealth() + extra);
}

}  // namespace game
