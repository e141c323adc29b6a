// A fighter who can burn: his flames show for as long as he does. How long he runs about: "On Fire" in
// fighters/states.json; how long flames last on who is only hit: health_damage.cpp.
#pragma once

#include "game/names.h"

namespace game {

class BurningObject;
class EffectSoundBank;
class Health;

class CharacterOnFire : public Component {
    DESIGNED(CharacterOnFire, _catchFire)
public:
    bool IsBurning() const { return _burnTime > 0; }
    void StartBurning(float time);  // in place of what is left of the last fire

    void OnCreate() override;
    void OnFrame() override;

private:
    void ShowFlames(bool shown) const;

    Ref<EffectSoundBank> _catchFire;
    std::vector<Ref<BurningObject>> _burningObjects;
    float _burnTime = 0;
    Ref<Health> _health;
};

}  // namespace game
