// The office water cooler: a few sips, and then it sounds hollow. What a sip heals:
// moves/special_refills.json.
#pragma once

#include "game/names.h"
#include "game/tower/props/i_usable.h"

namespace game {

class ImpactSoundBank;
class ImpactSounds;

class WaterCooler : public Component, public IUsable {
    DESIGNED(WaterCooler, _sipsTotal, _sipsRemaining, _emptyImpactSounds, _waterLevel, _targetWaterLevel, _liquid)
public:
    void Use(CharacterMovement& character) override;
    bool CanUse() const override { return _sipsRemaining > 0; }

    void OnCreate() override;
    void OnFrame() override;

private:
    void FindTarget();

    int _sipsTotal = 3, _sipsRemaining = 2;
    Ref<ImpactSoundBank> _emptyImpactSounds;
    float _waterLevel = 0.5f, _targetWaterLevel = 0.5f;  // 0 to 1
    Ref<SceneObject> _liquid;                            // its height is the level

    Ref<ImpactSounds> _impactSounds;
};

}  // namespace game
