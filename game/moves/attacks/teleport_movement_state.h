// He vanishes and is there again a little farther on, or right next to the nearest enemy. It counts as a dodge.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class TeleportMovementState : public CharacterMovementState {
    DESIGNED(TeleportMovementState, spawnObjectBehind, teleportTime, teleportDistance, slowAmount, raiseFromGround,
             teleportSound, teleportParticles, teleportToEnemy, knockAwayEnemies)
public:
    Ref<Template> spawnObjectBehind;  // is left where he was
    float teleportTime = 0.25f;
    float teleportDistance = 3;
    float slowAmount = 0;  // how fast he stops before the jump, and floats; 0: he falls on
    float raiseFromGround = 1.2f;
    Ref<EffectSoundBank> teleportSound;
    bool teleportParticles = true;
    bool teleportToEnemy = false;
    bool knockAwayEnemies = true;  // from where he appears; and pulls them to where he was

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    bool IsDodging() const override { return true; }

    // Below 0 the force pulls.
    static void KnockAwayEnemies(CharacterMovement& character, Vec3 point, float range, float force);

private:
    Vec3 FindArrival(const CharacterMovement& character) const;
    void Float(CharacterMovement& character) const;
    void Shove(CharacterMovement& character);
    void Teleport(CharacterMovement& character, CharacterPhysics& physics);
    void Smell(CharacterMovement& character) const;

    bool _hasShovedEnemies = false, _hasTeleported = false;
    Vec3 teleportPoint = Zero;  // chosen at the start: whoever walks on is not followed
};

}  // namespace game
