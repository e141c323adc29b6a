// How a fighter takes a knock: stunned, staggered, thrown, shocked, burning, and pushed.
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/contact/hand_grabber.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/add_torque_for_time.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/posture/lock_torso_height.h"
#include "game/character/unit.h"
#include "game/combat/collision_damager.h"
#include "game/combat/damage.h"
#include "game/combat/damage_data.h"
#include "game/combat/health.h"
#include "game/combat/sounds/body_part_sound.h"
#include "game/combat/sounds/impact_floor_sounds.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/passive_manager.h"
#include "game/tower/enemies/enemy_ai.h"

namespace game {

// Turns one blow into a stun time, a single reaction state and a push. Hurt tries the groin, then
// the head, then a stun or a lighter reaction, and ends with Push, which passes most blows to
// Knock. Reactions must come before the push: Stagger may weaken the velocity inside the damage,
// and PlaySlapParade sets the facing that gives the spin its direction. The reactions share
// _stunTime and _lastStaggeredTime, and mostly add to the stun that Hurt has set. The later
// methods cause states without a blow, or act on all bodies at once.
void CharacterMovement::Hurt(Damage& damage, bool mustStun) {
    if (IsImmuneToControlEffects()) return;
    // Read before this blow changes anything, because ReactToGroinHit needs to know how it found
    // him.
    const bool wasStunned = IsStunned();
    // Only those who resist repeated stuns can fail this. With _stunOnDamageTaken at 2, they are
    // fresh while their total stun is below 1.
    const bool isFresh = !_resistMultipleStunnings || _totalStunTime < _stunOnDamageTaken / 2;
    if (_stunInvulnerabilityTime <= 0 && isFresh && !(_cannotBeStunnedWhileAttacking && IsAnyDamagerActive()))
        _stunTime = _stunOnDamageTaken;
    // A slap raises itself to a full stun against the fresh and the dead, but never lowers one
    // that was asked for.
    if (damage.damageType == DamageType::Slap) mustStun = !IsAlive() || isFresh || mustStun;
    if (_stunInvulnerabilityTime < 0.5f) ReleaseGrab(/*forced*/ false);  // whom he holds is free

    // Both calls play their state as they answer, so their order decides. The groin is tried even
    // when a stun is demanded, the head only when it is not. Either brings its own sound, which is
    // why the body part's sound is left out after them.
    const bool isWeakSpot = IsAlive() && (ReactToGroinHit(damage, wasStunned) || (!mustStun && ReactToHeadHit(damage)));
    if (!isWeakSpot) {
        // With 1.5 seconds or more of invulnerability left, even a demanded stun becomes the
        // lighter React. The dead get neither, but still the sound and the push.
        if (IsAlive() && mustStun && _stunInvulnerabilityTime < 1.5f)
            ReactWithStun(damage);
        else if (IsAlive())
            React(damage);
        const BodyPartSound* const part =
            damage.damagedRigidbody ? damage.damagedRigidbody->GetComponent<BodyPartSound>() : nullptr;
        if (part) part->PlaySound(Length(damage.damageVelocity));
    }
    Push(damage);
}

void CharacterMovement::TellBrainHurt() {
    if (_ai) _ai->Hurt();
}

// ---- the reactions

bool CharacterMovement::IsGroinHit(const Damage& damage, Vec3 groinDiff, float groinDistance) const {
    if (!IsEnemy() || damage.damageType == DamageType::Electric || damage.damageType == DamageType::Slap ||
        _stunInvulnerabilityTime >= 1.5f)
        return false;
    // Close by, the blow must be almost level with the centre. With a _groinSize of 0.5 it may be
    // just under 0.5 away, but less than 0.05 above or below.
    if (groinDistance < _groinSize && std::fabs(groinDiff.y) < _groinSize * 0.1f) return true;
    // Rising melee blows get more room. With the same size, a point 0.6 away is inside the limit
    // of 0.7, and a velocity of (3, 2, 0) rises steeply enough, as 2 exceeds 0.3 times its length
    // of about 3.6.
    return damage.damageType == DamageType::Melee && groinDistance < 1.4f * _groinSize && groinDiff.y < _groinSize &&
           damage.damageVelocity.y > 0.3f * Length(damage.damageVelocity);
}

bool CharacterMovement::ReactToGroinHit(Damage& damage, bool wasStunned) {
    const Vec3 centre = _rigidbody->WorldCentreOfMass();
    Vec3 diff = centre - damage.damagePoint;
    if (damage.damagingRigidbody) {
        // A second candidate for the point of impact: 0.2 down the striking limb's own axis. The
        // nearer of the two counts, so a limb that reached the groin is recognised even if the
        // contact was reported elsewhere.
        const Vec3 fromLimb = centre - damage.damagingRigidbody->Owner().ToWorld({0, -0.2f, 0});
        if (Length(fromLimb) < Length(diff)) diff = fromLimb;
    }
    if (!groinPainState || !IsGroinHit(damage, diff, Length(diff))) return false;
    PlayMovementState(groinPainState, /*forceInterrupt*/ true);
    PassiveManager* const passives = PassiveManager::Find();
    // Someone who resists repeated stuns and was stunned already still shows the pain, but gets no
    // longer stun and yields nothing to the passive.
    if (passives && !(_resistMultipleStunnings && wasStunned)) {
        _stunTime += 1 + passives->ExtraGroinPain(_playerNumber);
        passives->GroinVampirePassive(_playerNumber);
    }
    if (_ballsSound) _ballsSound->PlaySound(1.4f * Length(damage.damageVelocity));
    DisableDamagers();  // only enemies get here
    return true;
}

void CharacterMovement::ReactWithStun(Damage& damage) {
    // Asked once, before any state is played, since a new state could change the answer.
    const bool forced = CanBeInterruptedByDamage();
    switch (damage.damageType) {
        case DamageType::Electric:
            // Electrocute, like SetOnFire below, disables an enemy's damagers itself, so these two
            // return without reaching the common end.
            Electrocute(damage);
            return;
        case DamageType::Fire:
            SetOnFire();
            return;
        case DamageType::Panic:
        case DamageType::Force:
            PlayMovementState(tumblePanic, forced);
            _stunTime += 0.4f;
            break;
        case DamageType::Slap: {
            const bool inAir = IsInAir(1);
            if (!inAir && damage.data && damage.data->special) {
                PlaySlapParade(damage);
            } else {
                // In the air he cannot spin on his feet, so he gets the plain stunned state and
                // less torque, 20 instead of 30.
                PlayMovementState(inAir ? stunnedState : slapSpin, forced);
                AddTorqueForTime::AddTorque(_rigidbody->Owner(), SnapAxis::Y, inAir ? 20 : 30, 0.4f, 0);
                AddTorqueForTime::AddTorque(_head->Owner(), SnapAxis::Y, 10, 0.4f, 0);
            }
            // Also starts the 2 seconds in which Stagger lets those who resist repeated staggering
            // shrug off a blow.
            _lastStaggeredTime = Time::Now();
            _stunTime += 0.3f;
            break;
        }
        case DamageType::Strangle:
            Log::Debug("Strangle?");
            PlayMovementState(strangledState, forced);
            break;
        default:
            PlayMovementState(stunnedState, forced);
    }
    if (IsEnemy()) DisableDamagers();
    TellBrainHurt();
}

bool CharacterMovement::ReactToHeadHit(const Damage& damage) {
    const DamageType type = damage.damageType;
    // Only a hit on the head's own body counts, however near another one lands.
    if (!IsEnemy() || type == DamageType::Electric || type == DamageType::Fire || type == DamageType::Slap ||
        _stunInvulnerabilityTime >= 1.5f || !_headIsVulnerable || !damage.damagedRigidbody ||
        damage.damagedRigidbody != _head)
        return false;
    // Only sideways speed makes it hard: an x of -3 does, an x of 1 with a y of 5 does not.
    // Without a staggeredHeadHurt state even a hard hit plays headHurtState.
    const bool isHard = std::fabs(damage.damageVelocity.x) > 2;
    PlayMovementState(isHard && staggeredHeadHurt ? staggeredHeadHurt : headHurtState, CanBeInterruptedByDamage());
    _stunTime += 1;
    if (_headSound) _headSound->PlaySound(Length(damage.damageVelocity));
    DisableDamagers();
    TellBrainHurt();
    return true;
}

// The lighter answer to a blow. Whatever is not named here, a slap included, ends in Stagger.
void CharacterMovement::React(Damage& damage) {
    switch (damage.damageType) {
        case DamageType::Strangle:
            Log::Debug("Strangle? 2");
            PlayMovementState(strangledState, CanBeInterruptedByDamage());
            break;
        case DamageType::Fire:
            SetOnFire();
            break;
        case DamageType::Electric:
            Electrocute(damage);
            break;
        default:
            Stagger(damage);
    }
}

void CharacterMovement::Stagger(Damage& damage) {
    if (Plays(electrocuteState)) {  // the shock goes on
        // Restarting the timer prolongs the shock. Returning here also leaves the stagger time and
        // the brain untouched.
        _currentMovementStateTimer = 0;
        return;
    }
    const bool isResisted = _stunInvulnerabilityTime > 0 ||
                            (_resistMultipleStaggerings && Time::Now() - _lastStaggeredTime <= 2) ||
                            (_cannotBeStunnedWhileAttacking && IsAnyDamagerActive());
    if (isResisted) {
        // Changes the caller's damage, so the later Push is weaker too: a velocity of (6, 3, 0)
        // becomes (3.96, 0, 0). Without lift he stays on the ground.
        damage.damageVelocity = {damage.damageVelocity.x * 0.66f, 0, damage.damageVelocity.z};
    } else {
        // An upward speed of 4 or more throws him into a tumble, which does not force its way into
        // the current state.
        if (damage.damageVelocity.y < 4)
            PlayMovementState(staggeredState, CanBeInterruptedByDamage());
        else
            PlayMovementState(tumblingState, false);
        if (IsEnemy()) DisableDamagers();
    }
    if (damage.damageAmount > 0) TellBrainHurt();
    // Set for resisted blows as well, so hits less than 2 seconds apart keep the resistance going.
    _lastStaggeredTime = Time::Now();
}

void CharacterMovement::Electrocute(const Damage& damage) {
    PlayMovementState(electrocuteState, /*forceInterrupt*/ true);
    // Kept for ReleaseElectricity, which turns it into damage later. A new shock replaces one that
    // is still unspent.
    _electricDamage = damage.data;
    if (IsEnemy()) DisableDamagers();
}

void CharacterMovement::SetOnFire() {
    PlayMovementState(onFireState, CanBeInterruptedByDamage());
    if (IsEnemy()) DisableDamagers();
}

void CharacterMovement::PlaySlapParade(const Damage& damage) {
    // Must be set before the push, as Knock multiplies the spin by the facing.
    _facingDirection = SideOf(damage.damageVelocity.x);
    // Spinning, he is everybody's enemy. A hero is that anyway, and must die as one, or nothing brings him back.
    if (_unit && !IsHero()) _unit->AssignNewFaction(FactionType::Neutral, 0.4f, false);
    PlayMovementState(slapParade, /*forceInterrupt*/ true);
    AddTorqueForTime::AddTorque(_rigidbody->Owner(), SnapAxis::Y, 45, 0.4f, 0);
    AddTorqueForTime::AddTorque(_head->Owner(), SnapAxis::Y, 10, 0.4f, 0);
    if (_lockTorsoHeight) _lockTorsoHeight->LockForTime(0.2f);
}

// ---- the push

void CharacterMovement::Push(const Damage& damage) {
    switch (damage.damageType) {
        case DamageType::None:
        case DamageType::OutOfBounds:
            return;
        case DamageType::Panic:
            // Panic carries no impulse. It only tips over someone who has no ground under him;
            // whoever wants a panicked fighter thrown must call Knock himself, as
            // TryDislodgeClimbingEnemies does.
            if (!IsTouchingGround()) AddTorqueForTime::AddTorque(_rigidbody->Owner(), SnapAxis::X, -30, 0.34f, 0);
            return;
        default:
            Knock(damage.damageVelocity, damage.damagePoint, damage.explosionForce,
                  damage.data ? damage.data->spinForce : 0);
    }
}

void CharacterMovement::Knock(Vec3 force, Vec3 fromPosition, float explosionForce, float spinForce) {
    const Vec3 away = _rigidbody->WorldCentreOfMass() - fromPosition;
    // The explosion weakens with distance, but no nearer than 1: a force of 10 gives 2.5 at
    // distance 4, and stays 10 at distance 0.2 instead of growing without bound.
    const Vec3 impulse = force + Normalized(away) * (explosionForce / Clamp(Length(away), 1.0f, 100.0f));
    // Every body gets the whole impulse, not a share of it. All are struck at the same point, so
    // parts farther from it are also turned.
    for (const Body& body : _allRigidbodies)
        if (body) body->AddForceAt(impulse, fromPosition, ForceMode::Impulse);
    if (spinForce == 0) return;
    Log::Debug("spin " + std::to_string(spinForce));
    // A quarter of the given spin, signed by the facing: 40 while facing -1 gives -10.
    const float spin = spinForce * 0.25f * static_cast<float>(_facingDirection);
    for (const Body& body : {_rigidbody, _spine1, _spine2, _head})
        AddTorqueForTime::AddTorque(body->Owner(), SnapAxis::Y, spin, 0.4f, 0);
    // Head and torso are pulled with equal and opposite forces for 0.4 seconds, which bends the
    // body over without pushing it along as a whole. The impulse on the head at the end comes on
    // top.
    AddForceForTime::AddForce(_head->Owner(), force * 12.0f, 0.4f, /*useVelocityChange*/ false);
    AddForceForTime::AddForce(_rigidbody->Owner(), force * -12.0f, 0.4f, /*useVelocityChange*/ false);
    _head->AddForce(force, ForceMode::Impulse);
}

// ---- what others cause

void CharacterMovement::SetStunTime(float time) {
    // The longer stun wins. With 1 second left and a _stunTimeM of 0.5, a time of 3 gives 1.5,
    // while a time of 1 changes nothing.
    if (!IsImmuneToControlEffects()) _stunTime = std::max(_stunTime, _stunTimeM * time);
}

void CharacterMovement::StartPanicking(bool forced, float time) {
    // If the state is refused, neither stun nor vulnerability follows.
    if (IsImmuneToControlEffects() || !PlayMovementState(standingPanic, forced)) return;
    SetStunTime(time);
    if (_health) _health->SetVulnerable(time);
}

void CharacterMovement::TumbleFromStanding() {
    // Turns against the direction of travel: moving to the right gives a negative spin about Z.
    StartRoutine(Spin(_rigidbody->Velocity().x >= 0 ? -2 : 2, SnapAxis::Z, 0.3f));
    // The headache is looked up before the new state replaces it. The stun below is assigned
    // outright, so it can also shorten a longer one.
    PlayMovementState(Plays(headacheState) ? fallOverHeadacheState : fallOverState, /*forceInterrupt*/ true);
    _stunTime = 0.7f;
}

void CharacterMovement::TumbleOutOfAir() {
    if (!IsImmuneToControlEffects()) _stunTime = std::max(_stunTime, _stunTimeM * 0.5f);
    PlayMovementState(tumblePanic, /*forceInterrupt*/ true);
}

void CharacterMovement::CauseHeadache() {
    if (IsAlive()) PlayMovementState(headacheState, /*forceInterrupt*/ true);
}

void CharacterMovement::CausePainfulHeadache(game::Unit* sourceUnit) {
    Log::Info("Painful headache");
    if (!IsAlive() || !_health) return;
    Damage pain(sourceUnit, 1, DamageType::Force);
    pain.damagedRigidbody = _head;
    if (sourceUnit) {
        pain.damagePoint = sourceUnit->Position();
        pain.damagingRigidbody = sourceUnit->Movement() ? sourceUnit->Movement()->_head : nullptr;
    }
    // Pushes him away from the source along x, with a little lift.
    pain.damageVelocity = {static_cast<float>(SideOf(Position().x - pain.damagePoint.x)), 0.2f, 0};
    pain.explosionForce = 0.1f;
    _health->TakeDamage(pain);
    // Comes after the damage, so that the headache replaces the reaction to it. That one point of
    // damage may kill, and CauseHeadache asks again whether he lives.
    CauseHeadache();
}

// Stores no shock data, so a shock begun this way brings no damage of its own to
// ReleaseElectricity.
void CharacterMovement::CauseElectrocution() {
    PlayForcedMovementState(electrocuteState, /*forceInterrupt*/ true);
}

void CharacterMovement::ReleaseElectricity() {
    // Taken out before any damage is dealt, so one shock discharges once, even if the damage
    // should lead back here.
    const Ref<DamageData> shock = std::exchange(_electricDamage, nullptr);
    if (!shock || !_health) return;
    Damage landing(nullptr, shock->GetDamage(DamageBonus(), 0), DamageType::Force);
    landing.damagePoint = Position();  // from the figure itself: a push from the world's origin would throw it
    _health->TakeDamage(landing);
}

void CharacterMovement::ReactToSmell(const CharacterMovement& otherCharacter) {
    const PassiveManager* const passives = PassiveManager::Find();
    if (passives && passives->AreOdoursToxic(_playerNumber)) {
        Log::Info("Vomit?");
        PlayMovementState(vomitState, /*forceInterrupt*/ true);
        HeadBecomeFragile();
    } else {
        Log::Info("Revulsed?");
        PlayMovementState(revulsedState, /*forceInterrupt*/ true);
        // With the other at x 5 and himself at 3 the side is 1, and the forces of -54 and -12
        // drive him off to the left.
        const float side = static_cast<float>(SideOf(otherCharacter.Position().x - Position().x));
        AddForceForTime::AddForce(_rigidbody->Owner(), {-54 * side, 0, 0}, 0.4f, /*useVelocityChange*/ true);
        AddForceForTime::AddForce(_head->Owner(), {-12 * side, 0, 0}, 0.3f, /*useVelocityChange*/ true);
    }
    _stunTime = 0.8f;
    ReleaseGrab(/*forced*/ false);
}

void CharacterMovement::BecomeConfused() {
    if (confusedState) PlayMovementState(confusedState, false);
}
void CharacterMovement::BecomeConfusedUpward() {
    if (confusedStateUpwards)
        PlayMovementState(confusedStateUpwards, false);
    else
        BecomeConfused();
}

void CharacterMovement::TryDislodgeClimbingEnemies(Vec3 position, bool canKnockStandingEnemies) {
    for (Collider* const collider : Physics::OverlapSphere(position, 0.5f, LayerMasks::Enemy)) {
        CharacterMovement* const enemy = collider->GetComponentInParents<CharacterMovement>();
        if (!enemy || !(enemy->IsClimbingLadder() || (canKnockStandingEnemies && !enemy->IsStunned()))) continue;
        // Noted before Hurt, which may end the climb. A climber only has to lose his hold; someone
        // standing is thrown as well.
        const bool wasClimbing = enemy->IsClimbingLadder();
        Damage scare(_unit, 0, DamageType::Panic);
        scare.damagePoint = position;
        enemy->Hurt(scare, /*mustStun*/ true);
        if (!wasClimbing) enemy->Knock({0, 2, 0}, position, 13, 0);
    }
}

void CharacterMovement::TryGetUp() {
    const auto holds = [](const Ref<HandGrabber>& hand) { return hand && hand->HasGrabbed(); };
    // Both hands must be empty and the ground near. An up axis below 0.5 means he leans more than
    // 60 degrees from upright, so someone merely bent over is left alone.
    if (getUpState && !holds(_leftHandGrabber) && !holds(_rightHandGrabber) && !IsInAir(0.9f) &&
        _rigidbody->Owner().UpAxis().y < 0.5f)
        PlayMovementState(getUpState, /*forceInterrupt*/ true);
}

// ---- the whole body

void CharacterMovement::AddTorque(float torque, SnapAxis axis, float duration) {
    StartRoutine(Spin(torque, axis, duration));
}

// Spreads the torque over frames as impulses scaled by their length, so the total hardly depends
// on the frame rate: -2 over 0.3 seconds gives each body about -0.6. The last frame may overshoot
// a little.
Routine CharacterMovement::Spin(float torque, SnapAxis axis, float duration) {
    while (duration > 0) {
        co_await EndOfFrame();
        const float seconds = Time::Delta();
        // A frame without time would never use up the duration, so stopped time ends the spin
        // instead of holding it.
        if (seconds <= 0) co_return;
        duration -= seconds;
        for (const Body& body : _allRigidbodies)
            if (body) body->AddTorque(DirectionOf(axis) * (torque * seconds), ForceMode::Impulse);
    }
}

void CharacterMovement::StopMovement() {
    // Brakes as though a whole second had gone by in one step.
    SlowMovement(1);
}

void CharacterMovement::SlowMovement(float deltaTime) {
    const float kept = Braked(1, deltaTime);
    for (const Body& body : _allRigidbodies) {
        // The same factor slows movement and turning in every body, so the parts keep their
        // proportions to one another.
        if (!body) continue;
        body->SetVelocity(body->Velocity() * kept);
        body->SetAngularVelocity(body->AngularVelocity() * kept);
    }
}

void CharacterMovement::AddVelocityToAllBodies(Vec3 velocity) {
    for (const Body& body : _allRigidbodies)
        if (body) body->SetVelocity(body->Velocity() + velocity);
}

void CharacterMovement::StopHorizontalMovement() {
    // Only x is cleared, so he goes on falling and moving in depth.
    for (const Body& body : _allRigidbodies)
        if (body) body->SetVelocity({0, body->Velocity().y, body->Velocity().z});
}

void CharacterMovement::ApplyGravityToAllBodies(bool gravityOn) {
    for (const Body& body : _allRigidbodies)
        if (body) body->SetUseGravity(gravityOn);
    // Returning gravity ends swimming in the air. Close to the ground he simply leaves the state;
    // higher up he tumbles and is stunned.
    if (!gravityOn || !IsAirSwimming()) return;
    Log::Info("fall from air ");
    if (!IsInAir(1.5f)) {
        ExitState();
    } else {
        Log::Info("fall from air... is stunned ");
        TumbleOutOfAir();
    }
}

// Hands out pointers to the fields themselves, so they are never null but the Refs behind them may
// be. They are valid only as long as this character.
std::array<const Ref<CollisionDamager>*, 5> CharacterMovement::Damagers() const {
    return {&_rightFistDamager, &_leftFistDamager, &_leftFootDamager, &_rightFootDamager, &_headDamager};
}

void CharacterMovement::ReleaseGrab(bool forced) {
    // The dead let go whatever they hold, even where a grab cannot be broken. That is why Die need
    // not force it.
    for (const Ref<HandGrabber>& hand : {_leftHandGrabber, _rightHandGrabber})
        if (hand && (forced || hand->CanBeBroken() || !IsAlive())) hand->Release();
}

void CharacterMovement::DisableDamagers() {
    for (const Ref<CollisionDamager>* const damager : Damagers())
        if (*damager) (*damager)->Disable();
}

bool CharacterMovement::IsAnyDamagerActive() const {
    const auto damagers = Damagers();
    return std::any_of(damagers.begin(), damagers.end(),
                       [](const Ref<CollisionDamager>* damager) { return *damager && (*damager)->IsEnabled(); });
}

void CharacterMovement::HeadBecomeFragile() {
    if (_headFragile) _headFragile->BecomeFragile();
}

void CharacterMovement::ReleaseTorsoHeightLock() {
    if (_lockTorsoHeight) _lockTorsoHeight->Release();
}

}  // namespace game
