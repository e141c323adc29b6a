/*
 * Holds a character still in mid-air, then sends him off along the direction he was moving in when
 * the move began. EnterState stores that direction before it pins the torso; RunState calls Launch
 * once after launchTime and PointHeadFirst until duration is over. After the launch the direction
 * follows the head's own velocity.
 */
#include "game/moves/attacks/human_bullet_movement_state.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"

namespace game {

void HumanBulletMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                          CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    // Read before the freeze below, while the torso still has the speed he came with.
    direction = Normalized(character.Torso()->Velocity());
    character.SetTorsoConstraints(Freeze::Position);
}

void HumanBulletMovementState::Launch(CharacterMovement& character) {
    _hasLaunched = true;
    character.SetTorsoConstraints(Freeze::PositionZ);
    character.AddVelocityToAllBodies(direction * launchSpeed);
    character.HeadBecomeFragile();
    EffectSoundBankExtenstions::Play(launchSound, character.Position());
}

void HumanBulletMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float time) {
    // With the defaults he hangs for 0.3 s and flies for about 0.2 s before he tumbles at 0.5 s.
    if (!_hasLaunched && time > launchTime) Launch(character);
    if (time > duration) {
        character.TumbleOutOfAir();
        return;
    }
    if (_hasLaunched) direction = Normalized(Vec3(Vec2(character.Head()->Velocity()), 0));
    PointHeadFirst(character);
}

void HumanBulletMovementState::PointHeadFirst(CharacterMovement& character) const {
    // With facingForce 100 and a step of 0.02 s, push is 2 long. The torso and both legs each get
    // 2 backwards and the head 6 forwards: these sum to zero, so they turn him without driving him
    // along.
    const Vec3 push = direction * (facingForce * Time::Delta());
    const auto brakeSpin = [](RigidBody& body) {
        body.SetAngularVelocity(body.AngularVelocity() * Braked(9, Time::Delta()));
    };
    brakeSpin(*character.Torso());
    character.Torso()->AddForceAtLocal(-push, -Up, ForceMode::Impulse);
    for (const Ref<RigidBody>& leg : {character.LeftLeg(), character.RightLeg()})
        leg->AddForceAtLocal(-push, Up, ForceMode::Impulse);
    brakeSpin(*character.Spine2());
    TurnAxisTowards(*character.Spine2(), Up, push * 0.6f);
    brakeSpin(*character.Head());
    character.Head()->AddForceAtLocal(push * 3.0f, Up, ForceMode::Impulse);
}

void HumanBulletMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                         float time) {
    // Also lifts the full pin if the move ends before Launch. The base comes after it and may
    // constrain a living hero anew.
    character.SetTorsoConstraints(Freeze::PositionZ);
    CharacterMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
