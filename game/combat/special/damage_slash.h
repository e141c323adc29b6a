// A cut through the air that hurts everybody around it once, when it appears.
#pragma once

#include "game/character/faction_type.h"
#include "game/names.h"

namespace game {

class Unit;

class DamageSlash : public Component {
    DESIGNED(DamageSlash, _range, _damage, _knockForce, _explosionForce, _life, _faction)
public:
    void Setup(Unit& unit);  // at once, or it is nobody's and hurts both sides

    void OnStart() override;
    void OnFrame() override;

private:
    float _range = 1;
    float _damage = 1;
    float _knockForce = 5;
    float _explosionForce = 2;
    float _life = 0.4f;
    FactionType _faction = FactionType::Neutral;
    Ref<Unit> _unit;
};

}  // namespace game
