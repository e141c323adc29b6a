/*
 * Steers a weightless character by setting the velocities of his trunk. Each run step makes a unit
 * vector of the held direction, eases swimAnimationSpeed up or down, and from it sets the clip's
 * speed and the strength of the arms. It then either swims, driving the two spine bodies during
 * the stroke part of the clip, or drifts, braking all three trunk bodies. Leaving gives the
 * animator its normal speed back.
 */
#include "game/moves/getting_about/air_swimming_movement_state.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

static void BrakeSpin(const CharacterMovement& character, float strength) {
    for (const Ref<RigidBody>& body : {character.Torso(), character.Spine1(), character.Spine2()})
        body->SetAngularVelocity(body->AngularVelocity() * Braked(strength, Time::Delta()));
}
static void BrakeSpeed(RigidBody& body, float strength) {
    body.SetVelocity(body.Velocity() * Braked(strength, Time::Delta()));
}

void AirSwimmingMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                          CharacterPhysics& physics) {
    Log::Info("Air swimming now!!");
    CharacterMovementState::EnterState(character, input, physics);
}

void AirSwimmingMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                        float time) {
    const Vec3 way = Normalized(Vec3(input.HeldDirection(), 0));
    const bool swims = Length(way) > 0.2f;
    // Goes from 0 to 1 in a third of a second and back as fast, so clip and arms do not jump when
    // the input changes.
    swimAnimationSpeed = Clamp01(swimAnimationSpeed + (swims ? 3 : -3) * Time::Delta());
    // The clip does not freeze when he drifts: at rest it still plays at a tenth of its speed.
    if (physics.animator) physics.animator->speed = Clamp01(swimAnimationSpeed + (swims ? 0.01f : 0.1f));
    physics.SetArmsJointForces(0.2f + 0.6f * swimAnimationSpeed);
    if (swims)
        Swim(character, physics, way, time);
    else
        Drift(character);
}

void AirSwimmingMovementState::Swim(CharacterMovement& character, const CharacterPhysics& physics, Vec3 way,
                                    float time) {
    // The cycle is wrapped by the clip's seconds, so a clip of one second has its stroke at its start.
    const float length = physics.animator ? physics.animator->ClipLength() : 0;
    // No stroke comes in the first 0.4 seconds. Without an animator length is 0, so the test on it
    // must stand before the dereference and the fmod.
    const bool strokes = time > 0.4f && length > 0 && std::fmod(physics.animator->NormalisedTime(), length) < 0.15f;
    if (strokes) {
        for (const Ref<RigidBody>& body : {character.Spine1(), character.Spine2()})
            ChaseVelocity(*body, way * swimSpeed, 22 * Time::Delta());
    } else {
        BrakeSpeed(*character.Torso(), 5);
        BrakeSpeed(*character.Spine1(), 5);
    }
    BrakeSpin(character, 25);
    RigidBody& chest = *character.Spine2();
    TurnAxisTowards(chest, Up, way * facingForce);
    // Held to the right, way is (1, 0), which aims the chest's forward axis along (0, -1, 0.5),
    // mostly down; held straight up, it is (0, 0, -1).
    TurnAxisTowards(chest, Forward, Vec3(0, -std::fabs(way.x), -way.y + 0.5f * std::fabs(way.x)) * facingForce);
}

void AirSwimmingMovementState::Drift(CharacterMovement& character) {
    BrakeSpin(character, 12);
    for (const Ref<RigidBody>& body : {character.Torso(), character.Spine1(), character.Spine2()}) BrakeSpeed(*body, 5);
}

void AirSwimmingMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                         float time) {
    if (physics.animator) physics.animator->speed = 1;
    CharacterMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
