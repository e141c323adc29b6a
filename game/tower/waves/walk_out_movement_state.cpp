/*
 * Keeps a fighter still behind the door for _wait seconds, then frees his way along z and leaves
 * the walking to MoveInZMovementState. The torso is turned towards the viewer in both phases. Near
 * the end of the way he is pushed aside if the hero blocks it, and the state ends before z reaches
 * 0.
 */
#include "game/tower/waves/walk_out_movement_state.h"

#include "engine/core/time.h"
#include "game/character/body_forces.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/unit_manager.h"

namespace game {

void WalkOutMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    MoveInZMovementState::EnterState(character, input, physics);
    physics.SetFacingForceM(0);  // clips only know left and right
    // Added to the constraints he already has. RunState takes just this one off again when the
    // wait is over.
    character.SetTorsoConstraints(character.Torso()->Constraints() | Freeze::PositionZ);
}

void WalkOutMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                    float time) {
    RigidBody& torso = *character.Torso();
    const float strength = 200 * Time::Delta();
    TurnAxisTowards(torso, Forward, -Forward * strength);
    TurnAxisTowards(torso, Up, Up * strength);
    if (time < _wait) {
        // Holds him in x and z, but leaves the fall to gravity.
        torso.SetVelocity({0, torso.Velocity().y, 0});
        return;
    }
    // The exchange makes this happen once, in the first frame after the wait.
    if (!std::exchange(_walks, true)) {
        character.SetTorsoConstraints(torso.Constraints() & ~Freeze::PositionZ);
        if (physics.animator) physics.animator->Play(walkClip);
    }
    // Without the wait, so that for the base the walk begins near time 0.
    MoveInZMovementState::RunState(character, input, physics, time - _wait);
    // The base may have ended this state. Then the torso is no longer this state's to push, and
    // ExitState below would hit the one that follows.
    if (character.CurrentMovementState() != this) return;
    StepAside(character);
    if (torso.WorldCentreOfMass().z < 0.5f) character.ExitState();  // the last bit at once: something may stand there
}

// Who stands right before the door would keep him in it.
void WalkOutMovementState::StepAside(const CharacterMovement& character) const {
    const Unit* const hero = UnitManager::FindHero();
    RigidBody& torso = *character.Torso();
    const Vec3 here = torso.WorldCentreOfMass();
    // Only on the last stretch, from z = 1.4 on, and only if the hero is within 0.8 to either
    // side.
    if (!hero || here.z > 1.4f || std::fabs(hero->X() - here.x) > 0.8f) return;
    const Vec3 v = torso.Velocity();
    const float side = here.x > 0 ? -1 : 1;  // into the room
    torso.SetVelocity({side * 5, v.y, v.z});
}

}  // namespace game
