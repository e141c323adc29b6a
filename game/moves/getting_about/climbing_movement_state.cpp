/*
 * Moves a character along a ladder by velocity, while a timer, not his height, counts the rungs.
 * SetLadder stores the ladder and a rung for each hand; each run step then centres the torso or
 * moves it sideways, switches colliders near the hatch, climbs, pulls the hands to their rungs and
 * looks for a reason to let go. ClimbUp and ClimbDown share _rungIndex and _armCounter, and when
 * one returns false the state has already been left.
 */
#include "game/moves/getting_about/climbing_movement_state.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/progression/passive_manager.h"
#include "game/tower/props/ladder.h"

namespace game {

void ClimbingMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    physics.ShiftJointPivots(true);
    physics.SetJointColliders(true);
    character.CalculateFacingDirection();
}

void ClimbingMovementState::SetLadder(CharacterMovement& character, Ladder& ladder) {
    _ladder = ladder;
    _rungIndex = ladder.GetRungIndex(character.Torso()->WorldCentreOfMass() + Up * 0.5f, 1);
    // Facing right, the left hand takes the upper rung and the right hand the one below; facing
    // left it is the other way round. The hands so start one rung apart.
    const bool isRight = character.FacingDirection() > 0;
    _leftArmTransform = ladder.GetRung(isRight ? _rungIndex : _rungIndex - 1);
    _rightArmTransform = ladder.GetRung(isRight ? _rungIndex - 1 : _rungIndex);
    // At the default 0.3 the counter runs from -0.3 to past 0.3, about 0.6 seconds.
    if (character.Input()->HoldingDown()) _armCounter = -_climbRate;  // the first step down takes a beat longer
}

void ClimbingMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                     float) {
    if (!_ladder || _ladder->rungs.empty()) return character.ExitState();  // it has gone, or is none
    character.CalculateFacingDirection();
    MoveAlong(character, input);
    PassHatch(character, physics);
    // Up wins when both are held. After a false the state has been left, so the lines below must
    // not push his bodies or leave it a second time.
    if (input.HoldingUp() ? !ClimbUp(character) : input.HoldingDown() && !ClimbDown(character)) return;
    const float step = Time::Delta();
    for (const Ref<RigidBody>& arm : {character.LeftHand(), character.RightHand()})
        arm->SetVelocity(arm->Velocity() * Braked(6, step));
    character.Torso()->SetVelocity(character.Torso()->Velocity() * Braked(6.5f, step));
    PullHands(character);
    ConsiderLettingGo(character, input);
}

void ClimbingMovementState::MoveAlong(CharacterMovement& character, const CharacterInput& input) const {
    RigidBody& torso = *character.Torso();
    const float step = Time::Delta();
    if (input.HoldingLeft() || input.HoldingRight()) {
        ChaseVelocityX(torso, 2.8f * character.RunSpeed() * static_cast<float>(character.FacingDirection()), step);
        return;
    }
    // With no side held, the torso's sideways speed is replaced by one in proportion to its
    // distance from the ladder: 0.1 off gives somewhat under 1 towards it, fading as he gets
    // there.
    const float away = _ladder->Owner().Position().x - torso.WorldCentreOfMass().x;
    const Vec3 v = torso.Velocity();
    torso.SetVelocity({10 * away * (1 - StepShare(6, step)), v.y, v.z});
}

static void SetBodyColliders(const CharacterMovement& character, CharacterPhysics& physics, bool on) {
    physics.SetJointColliders(on);  // all but the torso's
    for (Collider* const collider : character.Torso()->Owner().GetComponents<Collider>()) collider->SetEnabled(on);
}

// The opening is hardly wider than he is: elbows, knees or a big head would catch on its edges, and he would come to
// sit on whatever has been pushed over it.
void ClimbingMovementState::PassHatch(const CharacterMovement& character, CharacterPhysics& physics) {
    if (!_ladder->platform) return;
    const float above = character.Torso()->WorldCentreOfMass().y - _ladder->platform->Position().y;
    // Measured at his centre of mass: from 1.9 below the platform to 1.2 above it.
    const bool isInHatch = above > -1.9f && above < 1.2f;
    // The exchange stores the new answer and returns the old one, so the colliders are switched
    // only on the step where he goes in or out.
    if (std::exchange(_isInHatch, isInHatch) != isInHatch) SetBodyColliders(character, physics, !isInHatch);
}

// ---- rung by rung

void ClimbingMovementState::TakeRung(const CharacterMovement& character, bool withLeftHand) {
    (withLeftHand ? _leftArmTransform : _rightArmTransform) = _ladder->GetRung(_rungIndex);
    EffectSoundBankExtenstions::Play(ladderClimbSound, character.Torso()->WorldCentreOfMass());
}

static bool IsLeftHigher(const CharacterMovement& character) {
    return character.LeftHand()->Owner().Position().y > character.RightHand()->Owner().Position().y;
}

static void ChaseVelocityY(RigidBody& body, float target, float strength) {
    const Vec3 v = body.Velocity();
    body.SetVelocity({v.x, v.y + (target - v.y) * StepShare(strength, Time::Delta()), v.z});
}

bool ClimbingMovementState::ClimbUp(CharacterMovement& character) {
    RigidBody& torso = *character.Torso();
    _armCounter += Time::Delta();
    if (_armCounter > _climbUpRate) {
        ++_rungIndex;
        // The lower hand reaches past the other, to the rung just counted.
        TakeRung(character, !IsLeftHigher(character));
        _armCounter = 0;
        if (_rungIndex > _ladder->MaxRungs() + 1) {  // over the top
            // Every body gets the same push, so the limbs go up with the torso: if that rises at
            // 2, each gains 8.
            character.AddVelocityToAllBodies({0, 10 - torso.Velocity().y, 0});
            const Vec3 v = torso.Velocity();
            torso.SetVelocity({v.x, std::max(v.y, 5.0f), v.z});
            character.ExitState();
            character.GuanteeClimbingLadder();
            return false;
        }
    }
    ChaseVelocityY(torso, character.RunSpeed(), 18);
    return true;
}

bool ClimbingMovementState::ClimbDown(CharacterMovement& character) {
    _armCounter += Time::Delta();
    if (_armCounter > _climbRate) {
        --_rungIndex;
        TakeRung(character, IsLeftHigher(character));
        // Subtracting keeps the time left over, so the pace down holds at one rung per _climbRate;
        // ClimbUp starts again from zero.
        _armCounter -= _climbRate;
        // With numLadder at 2, the step down to rung 1 ends the climb.
        if (_rungIndex < character.Unit()->numLadder) {
            const bool isHero = character.Unit()->Faction() == FactionType::Hero;
            const PassiveManager* const passives = PassiveManager::Find();
            if (!isHero && passives && passives->EnemiesAreClumsy())
                character.ClumsyMissedEnemyAttack(/*forcePlayNow*/ false);
            character.ExitState();
            return false;
        }
    }
    ChaseVelocityY(*character.Torso(), -character.RunSpeed(), 7.2f);
    return true;
}

void ClimbingMovementState::PullHands(const CharacterMovement& character) const {
    const bool isLeftHigher = _leftArmTransform->Position().y > _rightArmTransform->Position().y;
    // Works like a spring: 200 times the gap, times the step to make it an impulse, so a fist 0.1
    // off is pulled with a force of 20. The fists aim 0.35 to either side of their rungs, and the
    // higher hand grips 0.1 further above its rung than the lower one.
    const auto pull = [](const Ref<RigidBody>& arm, const Ref<SceneObject>& fist, Vec3 rung, float side, float up) {
        const Vec3 target(rung.x + side, rung.y + up, 0.6f);
        const Vec3 at = fist->Position();
        arm->AddForceAt((target - at) * (200 * Time::Delta()), at, ForceMode::Impulse);
    };
    pull(character.LeftHand(), character.LeftHandEnd(), _leftArmTransform->Position(), -0.35f,
         isLeftHigher ? 0.2f : 0.1f);
    pull(character.RightHand(), character.RightHandEnd(), _rightArmTransform->Position(), 0.35f,
         isLeftHigher ? 0.1f : 0.2f);
}

// ---- staying on it

bool ClimbingMovementState::IsLadderAt(Vec3 position) const {
    // Searches at the depth of 0.6 to which PullHands draws the fists. Another ladder close by
    // does not count, only the one he is on.
    const Found<Collider*> found =
        Physics::OverlapSphere({position.x, position.y, 0.6f}, 0.5f, LayerMasks::Ladder, Triggers::Include);
    return std::any_of(found.begin(), found.end(),
                       [this](const Collider* rung) { return _ladder == rung->GetComponentInParents<Ladder>(); });
}

static bool IsGroundAt(Vec3 position) {
    return !Physics::OverlapSphere({position.x, position.y, 0}, 0.45f, LayerMasks::Ground).empty();
}

void ClimbingMovementState::ConsiderLettingGo(CharacterMovement& character, CharacterInput& input) {
    const Vec3 centre = character.Torso()->WorldCentreOfMass();
    const auto stepsOff = [&](float side) {
        // He steps off only into open space: his ladder 0.9 to that side, or ground 0.8 to it,
        // keeps him on.
        return !IsLadderAt(centre + Right * (0.9f * side)) && !IsGroundAt(centre + Right * (0.8f * side));
    };
    if (!IsLadderAt(centre) || (input.HoldingRight() && stepsOff(1)) || (input.HoldingLeft() && stepsOff(-1))) {
        character.ExitState();
    } else if (input.PressSecondary()) {
        // This press is spent on letting go, so it is cleared before it can start an attack as
        // well.
        input.ClearAttackInput();
        character.ExitState();
    } else if (input.PressPrimaryFixedUpdate()) {
        canInterrupt = true;
        character.TryAttack(/*forcedInterrupt*/ true);
    }
}

void ClimbingMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                      float time) {
    // He may leave while inside the hatch, with his colliders off, so they are switched on here
    // whatever _isInHatch says.
    SetBodyColliders(character, physics, true);
    CharacterMovementState::ExitState(character, input, physics, time);
    physics.ShiftJointPivots(false);
}

}  // namespace game
