/*
 * Slows a fighter's trunk by scaling the velocity of the torso and of whichever spine bodies
 * exist: 1 keeps all of it, 0 stops it.
 */
#include "game/character/forces/body_forces.h"

#include "game/character/character_movement.h"

namespace game {

void BrakeTrunk(const CharacterMovement& character, float torso, float spine) {
    character.Torso()->SetVelocity(character.Torso()->Velocity() * torso);
    for (const Ref<RigidBody>& body : {character.Spine1(), character.Spine2()})
        if (body) body->SetVelocity(body->Velocity() * spine);
}

}  // namespace game
