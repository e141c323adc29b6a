/*
 * Takes a character along z to targetZ and leaves him locked there. EnterState frees the torso's
 * depth and settles zDirection, which the later steps read as the sign of travel. RunState drives
 * him at run speed, slides him round living units in his way, and ends the state when he has
 * arrived or three seconds are over. ExitState puts him on the exact depth and only then freezes z
 * again.
 */
#include "game/moves/getting_about/move_in_z_movement_state.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/character/unit_manager.h"

namespace game {

// People are made with their backs to us, and would spin round in the open door.
static void TurnToUs(const CharacterMovement& character) {
    const Vec3 hips = character.Torso()->Owner().Position();
    // A half turn about y through the hips mirrors x and z and keeps heights: an offset of (0.2,
    // 0.5, 0.1) becomes (-0.2, 0.5, -0.1).
    const Quat halfTurn = Euler(0, 180, 0);
    struct Limb {
        SceneObject& object;
        Vec3 place;
        Quat rotation;
    };
    // All new places are worked out before anything moves. If one limb's object hung under
    // another's, moving the first would shift the second, and it would be turned twice.
    std::vector<Limb> limbs;
    for (const Ref<RigidBody>& body : character.AllBodies()) {
        SceneObject& limb = body->Owner();
        limbs.push_back({limb, hips + halfTurn * (limb.Position() - hips), halfTurn * limb.Rotation()});
    }
    for (const Limb& limb : limbs) {
        limb.object.SetPosition(limb.place);
        limb.object.SetRotation(limb.rotation);
    }
}

void MoveInZMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    character.SetTorsoConstraints(character.Torso()->Constraints() & ~Freeze::PositionZ);
    zDirection = SideOf(targetZ - character.Torso()->WorldCentreOfMass().z);
    // Only for the way towards negative z, and only if the trunk points within about 26 degrees of
    // positive z.
    if (zDirection < 0 && character.Torso()->Owner().ForwardAxis().z > 0.9f) TurnToUs(character);
    character.ForceFacingDirection(Random::Range(0, 2) == 0 ? -1 : 1);
}

// Sideways, round whoever stands in front of the open door: he would be held up there, and end within him.
float MoveInZMovementState::StepAside(const CharacterMovement& character) const {
    const UnitManager* const units = UnitManager::Find();
    if (!units) return 0;
    constexpr float room = 0.85f, ahead = 1.2f, speed = 3;  // raised fists take room, too
    for (const Ref<Unit>& other : units->allUnits) {
        if (!other || other == character.Unit() || !other->IsAlive()) continue;
        const Vec3 way = other->Position() - character.Position();
        // The sign makes depth positive for whoever is ahead, whichever way he walks: at
        // zDirection -1, a way.z of -0.8 gives 0.8.
        const float depth = way.z * static_cast<float>(zDirection);
        if (std::fabs(way.x) > room || std::fabs(way.y) > 1 || depth < 0 || depth > ahead) continue;
        // The first unit found in the way decides. One at x +0.4 sends him off at -3; one almost
        // dead ahead gives no clear side, so he goes where he faces.
        return speed * (std::fabs(way.x) < 0.1f ? character.FacingDirection() : -SideOf(way.x));
    }
    return 0;
}

void MoveInZMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float time) {
    RigidBody& torso = *character.Torso();
    ChaseVelocityZ(torso, character.RunSpeed() * static_cast<float>(zDirection), 24 * Time::Delta());
    const Vec3 v = torso.Velocity();
    // Sideways speed is replaced in each step, so it falls back to 0 once the way is clear. Height
    // keeps its own speed, or he would not fall.
    torso.SetVelocity({StepAside(character), v.y, v.z});
    const bool isTooLong = time > 3;
    if (isTooLong) Log::Error("How did this take this long?", &character);
    // Times the direction, the rest of the way is positive until he arrives: bound for -2, he has
    // 0.1 left at -1.9 and -0.05 at -2.05, which ends it.
    if (isTooLong || (targetZ - torso.WorldCentreOfMass().z) * static_cast<float>(zDirection) <= 0)
        character.ExitState();
}

void MoveInZMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                     float time) {
    CharacterMovementState::ExitState(character, input, physics, time);
    RigidBody& torso = *character.Torso();
    // After a timeout he may still be far off. This has to come before the freeze, which holds
    // whatever depth the torso has by then.
    if (std::fabs(torso.WorldCentreOfMass().z - targetZ) > 0.2f) {
        physics.SnapBodyToZImmediate(targetZ);
    } else {
        const Vec3 p = torso.Owner().Position();
        torso.Owner().SetPosition({p.x, p.y, targetZ});
    }
    character.SetTorsoConstraints(torso.Constraints() | Freeze::PositionZ);
}

}  // namespace game
