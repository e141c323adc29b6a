/*
 * Lifts a character without gravity, turns him towards the hero, brings him to the plane z = 0 and
 * throws him. RunState drives this through _hasRisen: until Rise sets it, AimAtHero and
 * ComeForward wait, and ComeForward calls Fling once he is close to the plane and nearly still in
 * z. AimAtHero keeps _toHero up to date, which Fling then uses as its direction. Gravity is off
 * from EnterState until Fling or ExitState turns it on again.
 */
#include "game/moves/attacks/human_projectile_movement_state.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/body_forces.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

// The base copies riseSpeed with the other fields, so the value this object had before is put
// back. A newly made copy therefore rises at the default 5, whatever the asset says.
void HumanProjectileMovementState::CopyValues(const CharacterMovementState& copyPrefab) {
    const float ownSpeed = riseSpeed;
    CharacterMovementState::CopyValues(copyPrefab);
    riseSpeed = ownSpeed;
}

void HumanProjectileMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                              CharacterPhysics& physics) {
    Log::Debug("EnterState human projectile");
    CharacterMovementState::EnterState(character, input, physics);
    character.ApplyGravityToAllBodies(false);
    RigidBody& torso = *character.Torso();
    torso.SetVelocity({torso.Velocity().x, riseSpeed, torso.Velocity().z});
    character.SetTorsoConstraints(Freeze::PositionZ);
    // A first direction from his facing, which holds until AimAtHero finds a hero.
    _toHero = Right * static_cast<float>(character.FacingDirection());
}

void HumanProjectileMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics& physics,
                                            float time) {
    // A time limit for the whole move, in whatever phase he is, so one who never reaches the plane
    // does not float on.
    if (time > 13) {
        Log::Debug("force Exit projectile state");
        character.ExitState();
        return;
    }
    RigidBody& torso = *character.Torso();
    // For the first 0.3 s the upward speed is set outright to at least 5, so nothing that slows
    // him at the start can hold him down.
    if (time < 0.3f && torso.Velocity().y < 5) torso.SetVelocity({torso.Velocity().x, 5, torso.Velocity().z});
    Rise(character, physics);
    if (!_hasRisen) return;
    AimAtHero(character);
    ComeForward(character);
}

static void BrakeX(RigidBody& body) {
    const Vec3 v = body.Velocity();
    body.SetVelocity({v.x * Braked(22, Time::Delta()), v.y, v.z});
}

// He starts a storey below the fight, and would be caught in the ceiling there.
static bool IsBelowFight(const RigidBody& torso) {
    // With the hero on floor 2, his centre must be higher than two storeys plus 1. Without a hero
    // this is false and the height off the ground alone decides.
    constexpr float overFloor = 1;
    const Unit* const hero = UnitManager::FindHero();
    return hero &&
           torso.WorldCentreOfMass().y < FloorHolder::StoreyHeight * static_cast<float>(hero->Floor()) + overFloor;
}

void HumanProjectileMovementState::Rise(CharacterMovement& character, CharacterPhysics& physics) {
    RigidBody& torso = *character.Torso();
    // The fight's height counts only until he has risen: a hero who climbs a floor later does not
    // send him back to rising. Once risen, he is merely left alone here if he sinks below
    // startAdjustingHeight.
    if (character.GetHeightOffGround(0) > startAdjustingHeight && (_hasRisen || !IsBelowFight(torso))) {
        if (!_hasRisen) {
            physics.SetSpineJointForces(1);
            physics.SetArmsJointForces(0.5f);
            physics.SetLegJointForces(0.4f);
            // The torso was frozen in z since EnterState; ComeForward could not move it to the
            // plane without this.
            character.SetTorsoConstraints(Freeze::None);
            _hasRisen = true;
        }
        ChaseVelocityUp(torso, 0, 9 * Time::Delta());
    } else if (!_hasRisen) {
        if (torso.Velocity().y < 5) ChaseVelocityUp(torso, 5, 9 * Time::Delta());
        BrakeX(torso);
    }
}

void HumanProjectileMovementState::AimAtHero(CharacterMovement& character) {
    BrakeX(*character.Torso());
    // The z part is dropped, so he aims within the fighting plane even while he is still behind
    // it.
    if (const Unit* const hero = UnitManager::FindHero())  // without one he keeps his direction
        _toHero = Normalized(Vec3(Vec2(hero->Position() - character.Torso()->WorldCentreOfMass()), 0));
    for (const Ref<RigidBody>& body : {character.Torso(), character.Spine1(), character.Spine2()})
        body->SetAngularVelocity(body->AngularVelocity() * Braked(8, Time::Delta()));
    const Vec3 d = _toHero;
    // The second turn settles his roll about the body's long axis. For a hero level with him, d =
    // (1, 0, 0), the chest is turned towards (0, -1, 0.5), mostly down; for one straight above, d
    // = (0, 1, 0), towards (0, 0, -1).
    TurnAxisTowards(*character.Spine2(), Up, d * facingForce);
    TurnAxisTowards(*character.Spine2(), Forward,
                    Vec3(0, -std::fabs(d.x), -d.y + 0.5f * std::fabs(d.x)) * (0.6f * facingForce));
}

void HumanProjectileMovementState::ComeForward(CharacterMovement& character) {
    RigidBody& torso = *character.Torso();
    // The signed way still to go to z = 0: at z = 6 it is -6, and he moves at -4.
    const float way = -torso.Owner().Position().z;
    const float side = static_cast<float>(SideOf(way));
    if (std::fabs(way) > 1) {
        ChaseVelocityZ(torso, 4 * side, 12 * Time::Delta());
        return;
    }
    // Close in, the speed shrinks with the distance: at z = 0.5 it is -2 - 0.3 = -2.3. The
    // constant 0.3 keeps him from creeping ever more slowly towards the plane.
    ChaseVelocityZ(torso, 4 * way + 0.3f * side, 24 * Time::Delta());
    if (std::fabs(way) >= 0.2f) return;
    // Brakes the whole velocity, which helps the speed in z to fall below the 0.5 that Fling waits
    // for.
    torso.SetVelocity(torso.Velocity() * Braked(12, Time::Delta()));
    if (std::fabs(way) < 0.1f && std::fabs(torso.Velocity().z) < 0.5f) Fling(character);
}

void HumanProjectileMovementState::Fling(CharacterMovement& character) {
    Log::Debug("Fling human");
    SceneObject& torso = character.Torso()->Owner();
    const Vec3 at = torso.Position();
    // Takes away the last offset of less than 0.1 before z is frozen; otherwise he would be held
    // beside the plane.
    torso.SetPosition({at.x, at.y, 0});
    character.SetTorsoConstraints(Freeze::PositionZ);
    character.ApplyGravityToAllBodies(true);
    // With the default speed this is 30 towards the hero and 9 upwards, given over 0.5 s.
    AddForceForTime::AddForce(character.Spine2()->Owner(), _toHero * (2 * humanProjectileSpeed) + Up * 9.0f, 0.5f,
                              /*useVelocityChange*/ true);
    if (diveState) character.PlayMovementState(diveState, /*forceInterrupt*/ true);
}

// Whatever ends it: who is hit on his way would hang in the air for good.
void HumanProjectileMovementState::ExitState(CharacterMovement& character, CharacterInput& input,
                                             CharacterPhysics& physics, float time) {
    character.ApplyGravityToAllBodies(true);
    if (_hasRisen && character.Health() && character.Health()->IsAlive()) {  // he is in the room: there he stays
        // One who is dead or was stopped while still rising keeps his place in z.
        physics.SnapBodyToZImmediate(0);
        character.ConstrainTorso();
    }
    CharacterMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
