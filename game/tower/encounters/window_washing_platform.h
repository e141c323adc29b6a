// A platform of the window cleaners: it comes down outside when a hero draws near, its riders jump in through the
// window, and it goes up again.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/audio/effect_sound_instance.h"
#include "game/audio/sound_handle.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterMovementState;
class EffectSoundBank;

class WindowWashingPlatform : public Component {
    DESIGNED(WindowWashingPlatform, _enemies, _delay, _lowerSpeed, _raiseSpeed, _jumpInState, _jumpVelocity,
             _lowerSound, _ascendSound, _stopSound, _activateFloorOffset)
public:
    void LaunchEnemies();
    void HoldPlatformStill();

    void OnCreate() override;
    void OnStart() override;
    void OnPhysicsStep() override;

private:
    void Activate();
    void Lower();
    void Leave();
    void HoldRiders() const;
    void MoveTowards(float speed, float share);
    void Loop(const Ref<EffectSoundBank>& sound, float volume);

    Ref<RigidBody> _rigidbody;
    std::vector<Ref<CharacterMovement>> _enemies;  // who ride on it
    float _delay = 1;                              // before they jump; then before it leaves
    float _lowerSpeed = -3, _raiseSpeed = 6;
    Ref<CharacterMovementState> _jumpInState;
    Vec3 _jumpVelocity{0, 1, 0};
    Ref<EffectSoundBank> _lowerSound, _ascendSound, _stopSound;
    SoundHandle<> _effectSoundInstance;
    bool _isActivated = false;
    int _activateFloorOffset = -1;
    float _lowerYTarget = -20;
    bool _hasFinishedLowering = false, _hasLaunchedEnemies = false;
    float _movementVolume = 0;
};

}  // namespace game
