/*
 * Leaves the body to the physics and waits for it to settle. Entering can kick the legs up and
 * brake the trunk; each run step tests for a landing, goes on braking until slowForTime is over
 * and repeats the cry when it is due. ConsiderLanding picks what follows: leaving the state,
 * getUpState, or relaxState while he is stunned.
 */
#include "game/moves/getting_about/falling_movement_state.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/body_forces.h"
#include "game/combat/health.h"

namespace game {

void FallingMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    if (convertLegMovementToUpwardsMovement) {
        const float speed = std::fabs(character.Torso()->Velocity().x);
        // Moving at 4 and facing right gives a kick of (-4, 8, 0): back and twice as hard upwards.
        const Vec3 kick(-speed * static_cast<float>(character.FacingDirection()), 2 * speed, 0);
        AddForceForTime::AddForce(character.RightLeg()->Owner(), kick, 0.5f, /*useVelocityChange*/ true);
        AddForceForTime::AddForce(character.LeftLeg()->Owner(), kick, 0.5f, /*useVelocityChange*/ true).delay = 0.2f;
    }
    if (slowForTime > 0) BrakeTrunk(character, 0.7f, 0.7f);
    if (repeatVocalSound) WaitForNextCry();
}

void FallingMovementState::WaitForNextCry() {
    // Random between 0.3 and 1.5 delays: at the default 0.8 the cries fall due 0.24 to 1.2 seconds
    // apart.
    repeatVocalTriggerTime += repeatVocalDelay * (0.3f + 1.2f * Random::Unit());
}

void FallingMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float time) {
    ConsiderLanding(character, time);
    if (time < slowForTime) BrakeTrunk(character, Braked(25, Time::Delta()), Braked(15, Time::Delta()));
    if (!repeatVocalSound || time <= repeatVocalTriggerTime) return;
    Log::Debug(std::string("Play vocal sound  ") + (vocalSound ? "True" : "False"));
    WaitForNextCry();
    EffectSoundBankExtenstions::Play(vocalSound, character.Position());
}

void FallingMovementState::ConsiderLanding(CharacterMovement& character, float time) {
    const RigidBody& torso = *character.Torso();
    // He must be past minTime, near the ground and slower than 5. With releaseElectricity the
    // speed does not count, so the shock need not wait until he lies still.
    if (time < minTime || character.IsInAir(0.9f) || (Length(torso.Velocity()) >= 5 && !releaseElectricity)) return;
    // The dead are thrown and trip like others, but do not get up after it.
    const bool isDead = character.Health() && !character.Health()->IsAlive();
    // An up axis above 0.66 is within about 49 degrees of upright, where he needs no getting up.
    // If he is stunned and has no relaxState, none of the branches applies and he stays in this
    // state.
    if (!getUpState || isDead || torso.Owner().UpAxis().y > 0.66f)
        character.ExitState();
    else if (!character.IsStunned())
        character.PlayMovementState(getUpState, /*forceInterrupt*/ true);
    else if (relaxState)
        character.PlayMovementState(relaxState, /*forceInterrupt*/ true);
}

void FallingMovementState::PerformAction(CharacterMovement&, CharacterPhysics& physics, int,
                                         const AnimationMessageData*) {
    physics.SetFacingForceM(0);
    physics.SetArmsJointForces(0.3f * armsJointFollowForceM);
    physics.SetLegJointForces(0.3f * legJointFollowForceM);
}

void FallingMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                     float time) {
    CharacterMovementState::ExitState(character, input, physics, time);
    if (releaseElectricity) character.ReleaseElectricity();
}

}  // namespace game
