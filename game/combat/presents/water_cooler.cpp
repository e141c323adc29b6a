/*
 * Counts down the sips and lets the drawn water level glide after them; the last sip gives the
 * object's ImpactSounds the empty bank.
 */
#include "game/combat/presents/water_cooler.h"

#include "engine/core/time.h"
#include "game/combat/sounds/impact_sounds.h"

namespace game {

void WaterCooler::OnCreate() {
    _impactSounds = GetComponent<ImpactSounds>();
    FindTarget();
}

void WaterCooler::FindTarget() {
    // With 2 of 3 sips left the target is 0.67; the max keeps a total of zero from being a
    // divisor.
    _targetWaterLevel = static_cast<float>(_sipsRemaining) / static_cast<float>(std::max(_sipsTotal, 1));
}

void WaterCooler::Use(CharacterMovement&) {
    --_sipsRemaining;
    FindTarget();
    if (_sipsRemaining <= 0 && _impactSounds) _impactSounds->ChangeImpactSounds(_emptyImpactSounds);
}

void WaterCooler::OnFrame() {
    const float missing = _targetWaterLevel - _waterLevel;
    if (std::fabs(missing) <= 0.03f) return;
    // Clamped, so a frame longer than half a second lands on the target instead of overshooting
    // it.
    _waterLevel += missing * Clamp01(2 * Time::Delta());
    if (_liquid) _liquid->SetLocalScale({_liquid->LocalScale().x, _waterLevel, _liquid->LocalScale().z});
}

}  // namespace game
