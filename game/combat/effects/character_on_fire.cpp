/*
 * Counts one burn timer down each frame and keeps the flame objects below the owner switched on
 * while it runs.
 */
#include "game/combat/effects/character_on_fire.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/combat/effects/burning_object.h"
#include "game/combat/health.h"

namespace game {

void CharacterOnFire::OnCreate() {
    _health = GetComponent<Health>();
    // Inactive children count too, so flames already switched off are found; they are gathered
    // only this once.
    const std::vector<BurningObject*> flames = GetComponentsInChildren<BurningObject>(/*includeInactive*/ true);
    _burningObjects.assign(flames.begin(), flames.end());
    ShowFlames(false);
}

void CharacterOnFire::ShowFlames(bool shown) const {
    for (const Ref<BurningObject>& flame : _burningObjects)
        if (flame) flame->Owner().SetActive(shown);
}

void CharacterOnFire::StartBurning(float time) {
    // An immune fighter gets neither sound nor time, and a fire already burning runs on.
    if (_health && _health->IsDamageImmune()) return;
    EffectSoundBankExtenstions::Play(_catchFire, Owner());
    _burnTime = time;
    ShowFlames(true);
}

void CharacterOnFire::OnFrame() {
    if (_burnTime <= 0) return;
    _burnTime -= Time::Delta();
    if (_burnTime <= 0) ShowFlames(false);
}

}  // namespace game
