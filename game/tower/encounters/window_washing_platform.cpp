/*
 * Runs a platform through one fixed sequence, advanced by the physics step: wait high up, come
 * down, hover, release the riders, hover again, rise and vanish. Three flags record how far it has
 * got, and none of them is ever cleared. The same _delay first counts down to the launch and is
 * then refilled for the departure. Until the launch, the living riders who are led on this device
 * are kept frozen and carried along by hand.
 */
#include "game/tower/encounters/window_washing_platform.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/off_screen/freeze_character_off_screen.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

static constexpr float HoldTime = 3;

// Riders who wait above the picture must not be stilled there.
static void MayFreeze(const CharacterMovement& rider, bool may) {
    if (auto* const freeze = rider.GetComponent<FreezeCharacterOffScreen>()) freeze->SetEnabled(may);
}

// Where the partner's device plays the enemies, it leads them, too.
static bool IsLedHere(const Ref<CharacterMovement>& rider) {
    return rider && !(rider->Health() && rider->Health()->IsPuppetUnit());
}

void WindowWashingPlatform::OnCreate() {
    for (const Ref<CharacterMovement>& rider : _enemies)
        if (rider) MayFreeze(*rider, false);
}

void WindowWashingPlatform::OnStart() {
    _rigidbody = GetComponentInChildren<RigidBody>();
    if (_rigidbody) _rigidbody->SetKinematic(true);
    // The designed height is the lower stop, so it has to be read before the owner is lifted by
    // 10.
    _lowerYTarget = Owner().Position().y;
    Owner().SetPosition(Owner().Position() + Up * 10.0f);
    // Whoever comes down at x 0 or to the right of it looks left, the others look right, so they
    // face the middle.
    for (const Ref<CharacterMovement>& rider : _enemies)
        if (IsLedHere(rider)) rider->ForceFacingDirection(Owner().Position().x >= 0 ? -1 : 1);
}

// Loose limbs would bounce on the platform until they fall off it, and nobody could ever reach them. Stiff ones ride
// along.
void WindowWashingPlatform::HoldRiders() const {
    for (const Ref<CharacterMovement>& rider : _enemies) {
        if (!IsLedHere(rider) || !rider->CharacterPhysics()) continue;
        if (!rider->Unit() || !rider->Unit()->IsAlive()) {  // he drops like anybody else
            if (rider->CharacterPhysics()->IsFrozen()) rider->CharacterPhysics()->UnfreezeJoints();
            rider->SetEnabled(true);
            continue;
        }
        // His own movement stays off while he rides. His height is copied from the platform in
        // each step, while x and z remain his own.
        rider->SetEnabled(false);
        if (!rider->CharacterPhysics()->IsFrozen()) rider->CharacterPhysics()->FreezeBodies();
        const Vec3 place = rider->Owner().Position();
        rider->Owner().SetPosition({place.x, Owner().Position().y, place.z});
    }
}

void WindowWashingPlatform::OnPhysicsStep() {
    if (!_rigidbody) return;
    // This has to end with the launch: one more call would freeze the riders again in the middle
    // of their jump.
    if (!_hasLaunchedEnemies) HoldRiders();
    if (!_isActivated) return Activate();
    if (!_hasFinishedLowering) return Lower();
    if (_hasLaunchedEnemies) return Leave();
    HoldPlatformStill();
    _delay -= Time::Delta();
    if (_delay <= 0) LaunchEnemies();
}

void WindowWashingPlatform::Activate() {
    UnitManager* const units = UnitManager::Find();
    if (!units) return;
    // The 0.1 keeps a platform that hangs a hair below a storey's line from counting for the
    // storey beneath. With the default offset of -1, a platform at floor 5 starts once the highest
    // hero is on floor 4.
    const int wanted = FloorToInt((_lowerYTarget + 0.1f) / FloorHolder::StoreyHeight) + _activateFloorOffset;
    const Unit* const hero = units->GetHighestHero();
    if (!hero || hero->Floor() < wanted) return;
    _rigidbody->SetKinematic(false);
    Loop(_lowerSound, 0);
    _isActivated = true;
}

void WindowWashingPlatform::Lower() {
    if (_rigidbody->Owner().Position().y > _lowerYTarget) {
        MoveTowards(_lowerSpeed, 7 * Time::Delta());
        // Activate starts the loop at volume 0, and from there it takes about 1.7 seconds to
        // become full.
        _movementVolume = std::min(_movementVolume + 0.6f * Time::Delta(), 1.0f);
        _effectSoundInstance->SetVolumeMultiplier(_movementVolume);
        return;
    }
    _hasFinishedLowering = true;
    _rigidbody->SetVelocity(_rigidbody->Velocity() * 0.6f);
    _effectSoundInstance = _effectSoundInstance->StopAndDestroy();
    for (int i = 0; i < 2; ++i) EffectSoundBankExtenstions::Play(_stopSound, Owner());  // a double thud
}

void WindowWashingPlatform::Leave() {
    // In the step in which the wait ends only the sound starts. The rise begins with the next
    // step.
    if (_delay > 0) {
        _delay -= Time::Delta();
        HoldPlatformStill();
        if (_delay > 0) return;
        _movementVolume = 1.5f;
        Loop(_ascendSound, 1);
        return;
    }
    MoveTowards(_raiseSpeed, 12 * Time::Delta());
    // The volume is also the clock for the removal. From 1.5 it loses 0.7 a second, so it sounds
    // at full strength for about 0.7 seconds and reaches 0 after about 2.1.
    _movementVolume = std::clamp(_movementVolume - 0.7f * Time::Delta(), 0.0f, 2.0f);
    _effectSoundInstance->SetVolumeMultiplier(std::min(_movementVolume, 1.0f));
    if (_movementVolume <= 0) Destroy(&Owner());
}

void WindowWashingPlatform::Loop(const Ref<EffectSoundBank>& sound, float volume) {
    _effectSoundInstance->StopAndDestroy();
    _effectSoundInstance = EffectSoundBankExtenstions::Play(sound, Owner());
    _effectSoundInstance->SetLooping(true);
    _effectSoundInstance->SetVolumeMultiplier(volume);
}

// Closes the given share of the gap between the present velocity and a purely vertical one, so
// sideways drift dies out as well. From rest, with a speed of -3 and a share of 0.14, it goes to
// -0.42 and then to about -0.78. The clamp keeps a long step from overshooting.
void WindowWashingPlatform::MoveTowards(float speed, float share) {
    const Vec3 velocity = _rigidbody->Velocity();
    _rigidbody->SetVelocity(velocity + (Up * speed - velocity) * std::clamp(share, 0.0f, 1.0f));
}

// Like a damped spring.
void WindowWashingPlatform::HoldPlatformStill() {
    _rigidbody->SetVelocity(_rigidbody->Velocity() * (1 - 3 * Time::Delta()));
    // The wanted speed grows with the distance: 0.1 below the stop it is 1 upwards, at the stop it
    // is 0.
    MoveTowards(10 * (_lowerYTarget - _rigidbody->Owner().Position().y), 22 * Time::Delta());
}

void WindowWashingPlatform::LaunchEnemies() {
    for (const Ref<CharacterMovement>& rider : _enemies) {
        if (!rider || !rider->Unit() || !rider->Unit()->IsAlive()) continue;
        // He has to be out of the platform's hierarchy before Leave destroys its owner. That goes
        // for a puppet too, so it comes before the check of who leads him.
        rider->Owner().SetParent(Owner().Parent());
        if (!IsLedHere(rider)) continue;
        rider->CharacterPhysics()->UnfreezeJoints();
        rider->SetEnabled(true);
        MayFreeze(*rider, true);
        rider->ForceFacingDirection(Owner().Position().x >= 0 ? -1 : 1);
        rider->PlayMovementState(_jumpInState, /*forceInterrupt*/ true);
        rider->AddVelocityToAllBodies(_jumpVelocity);
    }
    _hasLaunchedEnemies = true;
    _delay = HoldTime;
}

}  // namespace game
