// What a press starts: jumps, attacks, chairs. The combo that hits keep alive, and things to collect.
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/contact/hand_grabber.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/add_torque_for_time.h"
#include "game/character/layer_masks.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/collision_damager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/damage.h"
#include "game/combat/damage_data.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/moves/character_movement_state.h"
#include "game/moves/player_movement_trigger.h"
#include "game/progression/move_list_object.h"
#include "game/progression/passive_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/props/i_collectible.h"
#include "game/tower/props/office_chair.h"

namespace game {

// ---- jumps

int CharacterMovement::HeldSide() const {
    // The cast drops the fraction, so an x of 0.9 counts as 0. Only a full -1 or 1 gives a side,
    // and 0 means that no side is held.
    return static_cast<int>(_input->HeldDirection().x);
}

// A hero tries every special jump before plain ground is considered, even when he stands on it,
// because those tests also set grapple, which picks the climbing state. The first that succeeds
// ends the search. Everyone else jumps from the ground alone.
void CharacterMovement::TryJump() {
    const bool isGrounded = IsTouchingGround();
    bool grapple = false;
    bool mayJump = isGrounded;
    if (IsHero())
        mayJump = TryJumpOffEnemies(isGrounded, grapple) || TryJumpOffOtherPlayer(isGrounded, grapple) ||
                  TryJumpOverObject(grapple) || isGrounded;
    if (mayJump) PlayJump(grapple);
}

void CharacterMovement::PlayJump(bool grapple) {
    _lastJumpTime = Time::Now();
    Vec3 v = _rigidbody->Velocity();
    // A fall is wiped out and a rise is partly kept: at -6 the new speed is just _jumpSpeed, at 4
    // it is _jumpSpeed + 1. Jumps in quick succession therefore gain a little height without
    // adding up in full.
    v.y = _jumpSpeed + std::max(v.y, 0.0f) / 4;
    _rigidbody->SetVelocity(v);
    EffectSoundBankExtenstions::Play(_jumpSound, _rigidbody->WorldCentreOfMass());
    PlayMovementState(grapple && climbLedgeState ? climbLedgeState : jumpUpState, /*forceInterrupt*/ true);
    for (const Body& leg : {_leftLeg, _rightLeg}) {  // a step that was begun would twist the jump
        if (!leg) continue;
        Destroy(leg->GetComponent<AddForceForTime>());
        Destroy(leg->GetComponent<AddTorqueForTime>());
    }
}

// Pushes the victim down and towards the side that the jumper faces. The left leg is named as the
// striking body whichever foot landed, and a victim without health is left alone.
void CharacterMovement::Stomp(CharacterMovement& victim, RigidBody* hit, Vec3 point) {
    if (!victim._health) return;
    Damage stomp(_unit, 0, DamageType::Force);
    stomp.damagedRigidbody = hit;
    stomp.damagePoint = point;
    stomp.damageVelocity = {static_cast<float>(_facingDirection), -3, 0};
    stomp.damagingRigidbody = _leftLeg;
    stomp.explosionForce = 2;
    victim._health->TakeDamage(stomp);
}

// Two ways to use an enemy. In the air, whoever is under the feet is stomped and the jump is
// granted without a grapple. Failing that, or on the ground, a held side with an enemy close by on
// that side lets the hero vault over him.
bool CharacterMovement::TryJumpOffEnemies(bool isTouchingGround, bool& grappleOverEnemy) {
    if (!isTouchingGround && _leftFootEnd && _rightFootEnd) {
        Vec3 feet = (_leftFootEnd->Position() + _rightFootEnd->Position()) * 0.5f;
        feet.z = 0;
        // One enemy usually has several colliders inside the sphere. This list makes sure he is
        // stomped once, however many of his limbs were touched.
        std::vector<CharacterMovement*> met;
        for (Collider* const collider : Physics::OverlapSphere(feet, 0.5f, LayerMasks::Enemy)) {
            CharacterMovement* const enemy = collider->GetComponentInParents<CharacterMovement>();
            if (!enemy) continue;
            if (std::find(met.begin(), met.end(), enemy) == met.end()) {
                met.push_back(enemy);
                Stomp(*enemy, collider->Body(), feet);
            }
            // Tested for every collider and not just for the first of each enemy, since the head
            // may turn up after another limb. An enemy who lies down, with an up axis of 0.2 or
            // less, is not confused.
            if (collider->Body() && enemy->_head == collider->Body() && enemy->_rigidbody->Owner().UpAxis().y > 0.2f)
                enemy->BecomeConfusedUpward();
        }
        if (!met.empty()) return true;
    }
    const int side = HeldSide();
    if (side == 0) return false;
    const Vec3 along(static_cast<float>(side), 0, 0);
    const Vec3 centre = _rigidbody->WorldCentreOfMass();
    // The lower cast must meet an enemy at chest height and the one 0.8 higher must meet none. An
    // enemy who also fills the upper path is too tall to be vaulted, and the jump is refused here.
    const RayHit chest = Physics::SphereCast(centre + Up * 0.6f, 0.3f, along, 1.5f, LayerMasks::Enemy);
    if (!chest || Physics::SphereCast(centre + Up * 1.4f, 0.3f, along, 1.4f, LayerMasks::Enemy) ||
        !chest.collider->GetComponentInParents<CharacterMovement>())
        return false;
    grappleOverEnemy = true;
    return true;
}

// Decides whether the other hero can serve as a step. On the ground he is vaulted when he stands
// ahead at about the same height and a side is held; otherwise he must be lower, and is jumped
// off. Sets grappleOverHero only for the vault.
bool CharacterMovement::TryJumpOffOtherPlayer(bool isTouchingGround, bool& grappleOverHero) {
    const UnitManager* const units = UnitManager::Find();
    const game::Unit* const other = units ? units->GetOtherHero(_playerNumber) : nullptr;
    if (!other || !other->Movement()) return false;
    CharacterMovement& partner = *other->Movement();
    // Points from this hero to the partner, so a negative y means that the partner is lower.
    const Vec3 away = partner.Position() - Position();
    const int side = away.x >= 0 ? 1 : -1;
    if (std::fabs(away.x) >= 1.5f) return false;
    if (isTouchingGround && std::fabs(away.y) < 0.5f && side == _facingDirection && HeldSide() != 0) {
        grappleOverHero = true;
        return true;
    }
    // Being in the air, 0.3 higher and either nearly overhead or facing him is enough. With away
    // at (-0.9, -0.4) while facing right, the partner is behind and too far aside, so the head
    // test below has to decide.
    const bool isAbove = !isTouchingGround && away.y <= -0.3f && (std::fabs(away.x) < 0.5f || side == _facingDirection);
    if (!isAbove && (away.y > -0.1f || Distance(partner._head->WorldCentreOfMass(), Position()) >= 0.55f)) return false;
    // A partner who is not upright is still good for the jump but takes no stomp.
    if (partner._rigidbody->Owner().UpAxis().y > 0.4f)
        Stomp(partner, partner._head.Get(), Position() + Vec3(0.5f * static_cast<float>(_facingDirection), 0, 0));
    return true;
}

// Looks for something low enough to climb: a ray from the centre of mass must hit within 1, and a
// ray 1.1 higher must be free for 1.7. The longer upper ray also asks for room beyond the near
// edge.
bool CharacterMovement::TryJumpOverObject(bool& grappleOverObject) {
    const int side = HeldSide();
    if (side == 0) return false;
    const Vec3 along(static_cast<float>(side), 0, 0);
    const Vec3 centre = _rigidbody->WorldCentreOfMass();
    const LayerMask things = LayerMasks::Default | LayerMasks::Ground;
    if (!Physics::Raycast(centre, along, 1, things) || Physics::Raycast(centre + Up * 1.1f, along, 1.7f, things))
        return false;
    grappleOverObject = true;
    return true;
}

// ---- attacks

void CharacterMovement::TryAttack(bool forcedInterrupt) {
    _attackPressedTime = -1;  // states ask for attacks, too: one press begins one move
    // Without a move list there is no combo to step through, so one state is played. The AI may
    // replace it, and it never interrupts by force.
    if (!IsHero() || !_moveList) {
        const State overridden = _ai ? _ai->GetOverriddenAttackState() : nullptr;
        PlayMovementState(overridden ? overridden : attackState, false);
        return;
    }
    // A running state holds a press back only if it takes full control and the caller does not
    // insist. As a missing state makes forced true, the test below can read the current state
    // without checking it again.
    const bool forced = forcedInterrupt || !_currentMovementState || !_currentMovementState->takeFullControl;
    // One punch follows the other without a step between them: who has no other move would never get round.
    if (forced || _currentMovementState->canInterruptWithSameState) CalculateFacingDirection();
    PlayNextMove(forced);
}

// The stored index just keeps counting and is wrapped here. With 4 moves, 9 becomes 1, and -1
// becomes 3 because the count is added before the second remainder. An empty list gives 0, which
// is no valid entry, so callers must check the count first.
int CharacterMovement::GetCurrentMoveListIndex() const {
    const int count = _moveList ? _moveList->MovesCount() : 0;
    return count == 0 ? 0 : ((_moveListIndex % count) + count) % count;
}

// Starts the next move that can be performed and goes round the list at most once. From index 2 of
// 4 it tries 2, 3, 0, 1; if none will do, the index has grown by 4 and points at the same move
// again.
void CharacterMovement::PlayNextMove(bool forced) {
    for (int tries = _moveList->MovesCount(); tries > 0; --tries, ++_moveListIndex) {
        const int index = GetCurrentMoveListIndex();
        const Ref<MoveObject> move = _moveList->moves[static_cast<size_t>(index)];
        const State state = move->characterMovementState;
        if (!state || !CanPerformThisMove(*state, index)) continue;
        // A refused state leaves the index where it is, so the same move is up at the next press.
        // Ammunition is taken and the index moved on only after the state has really begun.
        if (!PlayMovementState(state, forced)) return;
        if (move->maxAmmo > 0 && !move->isGun) --move->currentAmmo;  // guns spend theirs with each shot
        _stillPerformingMove = true;
        if (_currentMovementState) _currentMovementState->SetComboIndex(index);
        ++_moveListIndex;
        SkipEmptyMoves();
        return;
    }
}

// Leaves the index on a move that has ammunition or needs none, which a maxAmmo of 0 stands for.
// This way the index already names a usable move before the next press. If all are spent, one full
// round ends on the same move.
void CharacterMovement::SkipEmptyMoves() {
    for (int tries = _moveList->MovesCount(); tries > 0; --tries, ++_moveListIndex) {
        const Ref<MoveObject>& next = _moveList->moves[static_cast<size_t>(GetCurrentMoveListIndex())];
        if (next->maxAmmo == 0 || next->HasAmmo()) return;
    }
}

// An index outside the list skips the ammunition test and leaves the decision to the state's own
// conditions. A failing condition does not rule the move out if it brings an alternate state.
bool CharacterMovement::CanPerformThisMove(const CharacterMovementState& statePrefab, int moveIndex) const {
    if (_moveList && moveIndex >= 0 && moveIndex < _moveList->MovesCount()) {
        const Ref<MoveObject>& move = _moveList->moves[static_cast<size_t>(moveIndex)];
        if (move->maxAmmo > 0 && !move->HasAmmo()) return false;
    }
    const MovementStateCondition* const failing = statePrefab.FirstFailingCondition(*this);
    return !failing || failing->alternateState;  // the alternate plays then
}

bool CharacterMovement::TryAutoAttack() {
    if (!_moveList || _moveList->MovesCount() == 0) return false;
    const State& next = _moveList->moves[static_cast<size_t>(GetCurrentMoveListIndex())]->characterMovementState;
    // A move marked for this begins without a press, and the force lets it break into a state that
    // has full control.
    if (next && next->autoPlayInCombo) TryAttack(/*forcedInterrupt*/ true);
    return false;
}

void CharacterMovement::TryUseAmmo() {
    // The index stored with the running state is used, not _moveListIndex, which PlayNextMove has
    // already moved on to the following move. Only guns pay here, as other moves have paid when
    // they started.
    const int index = CurrentMovementStateComboIndex();
    if (!IsHero() || !_moveList || index < 0 || index >= _moveList->MovesCount()) return;
    const Ref<MoveObject>& move = _moveList->moves[static_cast<size_t>(index)];
    if (move->HasAmmo() && move->isGun) --move->currentAmmo;
}

// This and the four methods below do nothing for a limb that has no damager.
void CharacterMovement::EnableLeftFist() {
    if (_leftFistDamager) _leftFistDamager->Enable(0.3f);
}
void CharacterMovement::EnableLeftFoot() {
    if (_leftFootDamager) _leftFootDamager->Enable(0.3f);
}
void CharacterMovement::EnableRightFist() {
    if (_rightFistDamager) _rightFistDamager->Enable(0.3f);
}
void CharacterMovement::EnableRightFoot() {
    if (_rightFootDamager) _rightFootDamager->Enable(0.3f);
}
void CharacterMovement::EnableHeadDamager() {
    if (_headDamager) _headDamager->Enable(0.3f);
}

void CharacterMovement::GrabWithBothHands(float time) {
    for (const Ref<HandGrabber>& hand : {_leftHandGrabber, _rightHandGrabber})
        if (hand) hand->TryGrab(time);
}

void CharacterMovement::PlaySwishSound() {
    if (const Ref<DamageData> preset = GetDamageData())
        EffectSoundBankExtenstions::Play(preset->swishSound, _rigidbody->WorldCentreOfMass());
}

// ---- the combo

void CharacterMovement::HasDealtDamageTo(const game::Health*) {
    _lastDamageDealtTime = Time::Now();
}
void CharacterMovement::CameCloseToDealingDamageTo(const game::Health*) {
    _lastNearlyDamageDealtTime = Time::Now();
}
// Sets the last hit slightly into the future, as if one were about to land. Called at 10.00, it
// counts as a hit at 10.05, so a move of 0.5 s is let off by ConsiderEndingCombo until 10.59.
void CharacterMovement::ProtectCombo() {
    _lastDamageDealtTime = Time::Now() + 0.05;
}

// Judges a move of the given length that is ending now. For 0.5 s, a hit up to 0.54 s ago counts
// and nothing happens. Otherwise a hero risks his combo, while an enemy may stumble if the passive
// for it is active.
void CharacterMovement::ConsiderEndingCombo(float moveDuration) {
    if (Time::Now() - _lastDamageDealtTime <= moveDuration + 0.04f) return;
    if (IsHero()) {
        // The start of the move is worked out before the routine waits; measured afterwards it
        // would lie 0.22 s too late and miss early hits.
        StartRoutine(EndComboUnlessHit(Time::Now() - moveDuration));
    } else if (const PassiveManager* const passives = PassiveManager::Find();
               passives && passives->EnemiesAreClumsy() &&
               (!_lessClumsy || Time::Now() - _lastClumsyTime > _lessClumsyDelay)) {
        _lastClumsyTime = Time::Now();
        ClumsyMissedEnemyAttack(/*forcePlayNow*/ false);
    }
}

Routine CharacterMovement::EndComboUnlessHit(double moveStart) {
    co_await Seconds(0.22f);  // a late hit still counts
    const ComboManager* const combos = ComboManager::Find();
    // A near miss since the move began saves the combo just as a hit does.
    if (_lastDamageDealtTime >= moveStart || moveStart <= _lastNearlyDamageDealtTime || !combos) co_return;
    const UnitManager* const units = UnitManager::Find();
    if (units && units->NumberOfEnemiesOnFloor(_floor, 1, FactionType::Hero) == 0)
        co_return;  // nobody was there to be hit
    // Counted only once someone was there to be hit. The first miss makes this 1, which the
    // passive can forgive; at 2 the combo counter is reset regardless.
    ++_missedAttacks;
    const PassiveManager* const passives = PassiveManager::Find();
    if (_missedAttacks <= 1 && passives && passives->CanMissOneMove(_playerNumber)) co_return;
    if (ComboCounter* const counter = combos->Counter(_playerNumber)) counter->ResetComboCount(*this);
}

// ---- chairs and heads

void CharacterMovement::TrySitOnChair() {
    const Vec3 ahead = _rigidbody->WorldCentreOfMass() + Vec3(0.1f * static_cast<float>(_facingDirection), 0, 1);
    for (Collider* const collider : Physics::OverlapSphere(ahead, 0.75f, LayerMasks::Default, Triggers::Include)) {
        OfficeChair* const chair = collider->GetComponentInParents<OfficeChair>();
        if (!chair || !chair->CanSitBeSatOn()) continue;
        Log::Info("Try sit on chair! " + Name());
        // The chair is handed to the state that has just begun, so this needs a successful start.
        // The search ends at the first usable chair even if the state was refused.
        if (PlayMovementState(sitOnChairState, /*forceInterrupt*/ true)) _currentMovementState->SetChair(*this, *chair);
        return;
    }
}

// What shows that a key must be pressed for it: of several, the one that he stands at.
bool CharacterMovement::TryUseThing() {
    // Measured along x alone, so height and depth do not influence which thing is nearest.
    const auto distance = [x = _rigidbody->WorldCentreOfMass().x](const PlayerMovementTrigger& thing) {
        return std::fabs(thing.Owner().Position().x - x);
    };
    PlayerMovementTrigger* nearest = nullptr;
    for (const Ref<ICollectible>& known : nearbyCollectibles) {
        auto* const thing = known ? dynamic_cast<PlayerMovementTrigger*>(known.Get()) : nullptr;
        if (thing && thing->ReadyForCollection() && (!nearest || distance(*thing) < distance(*nearest)))
            nearest = thing;
    }
    if (!nearest) return false;
    // Stamped before Collect, so that IsUsingThing already answers true for whatever Collect sets
    // off, and for the rest of this frame.
    _thingUsedFrame = Time::Frame();
    nearest->Collect(*this);
    return true;
}

bool CharacterMovement::IsUsingThing() const {
    return _thingUsedFrame == Time::Frame();
}

// Confuses an upright enemy under a hero or fighter who is more than 2 above the floor, without
// dealing damage as Stomp does. With the centre of mass at 3, the enemy's position must be below
// 2.5.
void CharacterMovement::StompHeadsBelow() {
    const UnitManager* const units = UnitManager::Find();
    if (!units) return;
    if (HeightAboveFloor() <= 2) return;
    game::Unit* const below = units->GetNearbyEnemy(_unit.Get(), 0.4f, /*includeDead*/ false);
    if (!below || !below->Movement() || below->Position().y >= _rigidbody->WorldCentreOfMass().y - 0.5f) return;
    if (below->Movement()->_rigidbody->Owner().UpAxis().y > 0.3f) below->Movement()->BecomeConfusedUpward();
}

// ---- things to collect

void CharacterMovement::ForgetCollectiblesBut(const std::vector<ICollectible*>& found) {
    // Runs backwards because erasing shifts only the entries behind i, which have been visited.
    // Entries whose object is gone are dropped too. The pointers in found are merely compared,
    // never followed, so an object that vanished on being collected does no harm there.
    for (size_t i = nearbyCollectibles.size(); i-- > 0;) {
        ICollectible* const known = nearbyCollectibles[i].Get();
        if (known && std::find(found.begin(), found.end(), known) != found.end()) continue;
        if (known) known->RemoveFromListOfCollectingCharacters(*this);
        nearbyCollectibles.erase(nearbyCollectibles.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

void CharacterMovement::ConsiderCollecting(ICollectible& collectible) {
    const Ref<ICollectible> reference = collectible;
    // What is not collected at once is registered on both sides, in the collectible and in this
    // list. The search keeps a repeated call from entering it twice; ForgetCollectiblesBut undoes
    // both.
    if (!collectible.ImmediatelyCollect() &&
        std::find(nearbyCollectibles.begin(), nearbyCollectibles.end(), reference) == nearbyCollectibles.end()) {
        collectible.AddToListOfCollectingCharacters(*this);
        nearbyCollectibles.push_back(reference);
    }
    DataManager* const profile = DataManager::Find();
    // What has a sign with a key waits for the key on every floor.
    const bool ridesOn = !dynamic_cast<PlayerMovementTrigger*>(&collectible) && collectible.ReadyForCollection() &&
                         profile && profile->currentScence == CurrentScence::GamePlay && _currentFloorHolder &&
                         _currentFloorHolder->AlwaysUsesElevator();
    if (!collectible.ImmediatelyCollect() && !ridesOn) return;
    // Where there is a profile, an ordinary collectible is taken only while delayElevator is set.
    // Otherwise this call just asks for the delay and leaves the thing where it is.
    if (collectible.Bonus() || !profile || profile->delayElevator)
        collectible.Collect(*this);
    else
        profile->DelayElevator(1);
}

template <class Call>
static std::vector<ICollectible*> EachInRange(Vec3 centre, float radius, Call&& call) {
    std::vector<ICollectible*> found;
    for (Collider* const collider :
         Physics::OverlapSphere({centre.x, centre.y, 0.5f}, radius, LayerMasks::Collectible, Triggers::Include)) {
        ICollectible* const collectible = collider->GetComponentInParents<ICollectible>();
        // The sphere merely preselects. Each collectible sets its own reach, measured along x:
        // with a CollectRange of 1, something 1.2 to the side is passed over although the sphere
        // touches it.
        if (!collectible || collectible->CollectRange() <= std::fabs(centre.x - collider->Owner().Position().x))
            continue;
        found.push_back(collectible);
        // Added to found before the call, so the one that stops the search is still remembered.
        // Those not reached are missing from found, and ForgetCollectiblesBut drops them until a
        // later pass finds them again.
        if (!call(*collectible)) break;
    }
    return found;
}

// Something that stops the time asks or tells him something: what lies beside it waits until he has answered.
void CharacterMovement::TryCollectCollectibles() {
    const TimeManager* const clock = TimeManager::Find();
    // The whole search runs before anything is forgotten, so new entries from ConsiderCollecting
    // are compared with the finished list.
    ForgetCollectiblesBut(EachInRange(_rigidbody->WorldCentreOfMass(), 1.5f, [&](ICollectible& collectible) {
        ConsiderCollecting(collectible);
        return !clock || !clock->IsPaused();
    }));
}

// Takes the first collectible in range without asking whether it is ready, then stops. The reach
// is a little wider than in the pass above.
void CharacterMovement::TryCollectCollectible() {
    ForgetCollectiblesBut(EachInRange(_rigidbody->WorldCentreOfMass(), 1.8f, [this](ICollectible& collectible) {
        collectible.Collect(*this);
        return false;
    }));
}

}  // namespace game
