/*
 * Chases a wanted velocity with the torso while left or right is held, and brakes it to rest
 * otherwise. The wanted speed is the run speed, cut by ShareOfSpeed when an enemy stands close
 * ahead, and SlopeBelow decides whether it gets an upward part. KeepStep fits the clip to the
 * torso's speed at the start of each step, and ExitState undoes that for whatever plays next.
 */
#include "game/moves/getting_about/mobile_movement_state.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/unit_manager.h"

namespace game {

void MobileMovementState::LerpToVelocity(CharacterMovement& character, float velocityX) const {
    ChaseVelocityX(*character.Torso(), velocityX, lerpSpeedStrength * Time::Delta());
}

void MobileMovementState::LerpToVelocity(CharacterMovement& character, Vec3 velocity) const {
    ChaseVelocity(*character.Torso(), velocity, lerpSpeedStrength * Time::Delta());
}

// How much the ground rises to the right; level where a foot finds none.
float MobileMovementState::SlopeBelow(const CharacterMovement& character) {
    const Vec3 hips = character.Torso()->Owner().ToWorld({0, -0.1f, 0});
    const LayerMask ground = LayerMasks::Ground | LayerMasks::OneWayPlatform;
    const RayHit left = Physics::SphereCast(hips - Right * 0.25f, 0.12f, -Up, 1.5f, ground);
    const RayHit right = Physics::SphereCast(hips + Right * 0.25f, 0.12f, -Up, 1.5f, ground);
    const float apart = left && right ? Distance(left.point, right.point) : 0;
    // Height over distance is the sine of the slope: hits 0.4 apart across and 0.3 in height are
    // 0.5 apart, which gives 0.6. The test on apart prevents a division by zero.
    return apart > 0 ? (right.point.y - left.point.y) / apart : 0;
}

// Nobody runs through a person who stands there: he shoves him along, slowly. Who sits at a desk or comes out of an
// elevator is behind him, not in his way.
float MobileMovementState::ShareOfSpeed(const CharacterMovement& character) {
    const UnitManager* const units = UnitManager::Find();
    if (!units || !character.IsRunning() || !character.Unit()) return 1;
    const Unit* const other = units->GetClosestEnemyOnFloor(character.Unit().Get(), character.FacingDirection());
    if (!other || !other->Movement()) return 1;
    const Vec3 way = other->Position() - character.Position();
    const bool stands = other->Movement()->Torso()->Owner().UpAxis().y > 0.7f;
    if (!stands || std::fabs(way.y) > 0.8f || std::fabs(way.z) > 0.8f) return 1;
    constexpr float near = 0.45f, touching = 0.65f, shove = 0.3f;
    // Beyond 0.65 he keeps his full speed; at 0.65 it drops to 0.3 of it, at 0.55 to 0.15, and at
    // 0.45 or nearer to nothing.
    return std::fabs(way.x) > touching ? 1 : shove * Clamp01((std::fabs(way.x) - near) / (touching - near));
}

void MobileMovementState::KeepStep(const CharacterMovement& character, CharacterPhysics& physics) const {
    if (clipSpeed <= 0 || !physics.animator) return;
    const float full = clipSpeed * physics.Owner().LocalScale().x;  // longer legs take longer steps
    // With a clipSpeed of 4 and a scale of 1.5, running at 3 plays the clip at half speed; slower
    // than that, it stays at 0.5.
    physics.animator->speed = Clamp(std::fabs(character.Torso()->Velocity().x) / full, 0.5f, 1.6f);
}

void MobileMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                    float time) {
    if (clipSpeed > 0 && physics.animator) physics.animator->speed = 1;
    CharacterMovementState::ExitState(character, input, physics, time);
}

void MobileMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                   float) {
    KeepStep(character, physics);
    if (input.HoldingLeft() || input.HoldingRight()) {
        character.CalculateFacingDirection();
        const float facing = static_cast<float>(character.FacingDirection());
        const float speed = character.RunSpeed() * ShareOfSpeed(character);
        const float slope = SlopeBelow(character);
        // Only a climb gets an upward part: at a slope of 0.6 and a speed of 5, facing right, he
        // aims for (3.5, 3, 0). Downhill and on nearly level ground the height is left to the
        // physics.
        if (slope * facing > 0.1f)
            LerpToVelocity(character, Vec3(0.7f * speed * facing, std::fabs(slope) * speed, 0));
        else
            LerpToVelocity(character, speed * facing);
    } else {
        // Twice the default lerpSpeedStrength, so he stops sooner than he gets going.
        ChaseVelocityX(*character.Torso(), 0, 24 * Time::Delta());
    }
    if (takeFullControl && input.PressPrimaryFixedUpdate()) {
        ReleaseControl();
        character.TryAttack(/*forcedInterrupt*/ true);
    }
}

}  // namespace game
