// Hurts a fighter who lands after a fall from too high up. Going down on foot or by a ladder is no fall.
#pragma once

#include "engine/physics/physics.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class ImpactSoundBank;
class Unit;

class FallingDamager : public Component {
    DESIGNED(FallingDamager, maxFallHeight, _upwardKnockForceM, _fallSounds)
public:
    float maxFallHeight = 5;  // a deeper drop counts

    void OnStart() override;
    void OnFrame() override;

private:
    struct Landing;
    void Suffer(const Landing& landing, Vec3 point);

    float _upwardKnockForceM = 1;
    Ref<ImpactSoundBank> _fallSounds;

    float _lastGroundHeight = 0;  // that he stood on; it stays while he falls
    float _fallSpeed = 0;
    double _startTime = 0;
    Ref<CharacterMovement> _movement;
    Ref<Unit> _unit;
};

}  // namespace game
