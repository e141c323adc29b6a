/*
 * Moves the torso over the floor in both x and z, for which its z freeze is lifted on entry and
 * set again on exit. Each run step chases the run speed in the held direction, turns the torso
 * that way and, if maintainHeightForce is above 0, holds it at a height over the ground.
 */
#include "game/moves/getting_about/move_in_xz_movement_state.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"

namespace game {

void MoveInXZMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    character.SetTorsoConstraints(character.Torso()->Constraints() & ~Freeze::PositionZ);
}

void MoveInXZMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics&, float) {
    const Vec2 held = input.HeldDirection();
    const Vec3 way = Normalized(Vec3(held.x, 0, held.y));
    const float step = Time::Delta();
    RigidBody& torso = *character.Torso();
    ChaseVelocityZ(torso, way.z * character.RunSpeed(), lerpSpeedStrength * step);
    ChaseVelocityX(torso, way.x * character.RunSpeed(), lerpSpeedStrength * step);
    TurnAxisTowards(torso, Forward, way * (facingForce * step));
    if (maintainHeightForce > 0) KeepHeight(torso);
    // Held straight up or down, x is 0 and he keeps the facing he had.
    if (way.x != 0) character.ForceFacingDirection(SideOf(way.x));
}

void MoveInXZMovementState::KeepHeight(RigidBody& torso) const {
    const Vec3 centre = torso.WorldCentreOfMass();
    const RayHit hit = Physics::SphereCast(centre, 0.2f, -Up, 500, LayerMasks::Ground);
    // With no ground within 500 below him, the height is measured from 0.
    const float ground = hit ? hit.point.y : 0;
    const float step = Time::Delta();
    // With ground at 2, a height of 1 and his centre at 2.5, the gap is 0.5 and he is pushed up;
    // above 3 he is pushed down.
    torso.AddForce({0, (ground + height - centre.y) * maintainHeightForce * step, 0}, ForceMode::Impulse);
    const Vec3 v = torso.Velocity();
    // Damps the bobbing that the push alone would cause; speeds up to 0.3 are left alone.
    if (std::fabs(v.y) > 0.3f) torso.SetVelocity({v.x, v.y * Braked(limitYVelocityLerpM, step), v.z});
}

void MoveInXZMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                      float time) {
    CharacterMovementState::ExitState(character, input, physics, time);
    character.SetTorsoConstraints(character.Torso()->Constraints() | Freeze::PositionZ);
}

}  // namespace game
