// On a fighter who takes others with him: thrown hard enough, he knocks down the colleagues that he flies into.
#pragma once

#include "game/character/unit.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class BowlsOver : public Component {
    DESIGNED(BowlsOver, least, damage, _sound)
public:
    void OnStart() override { _unit = GetComponent<Unit>(); }
    void OnFrame() override;

private:
    bool IsFlying() const;
    void KnockOver(Unit& colleague);

    float least = 4;  // speed from which on he does
    float damage = 1;
    Ref<EffectSoundBank> _sound;

    Ref<Unit> _unit;
    std::vector<Ref<Unit>> _met;  // on this flight
};

}  // namespace game
