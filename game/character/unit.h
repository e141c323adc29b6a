// What a fighter is to all others: his side, where he stands, and the way to his parts.
#pragma once

#include "game/character/faction_type.h"
#include "game/moves/character_movement_state.h"

namespace game {

class EnemyAI;
class Health;
class PlayerInput;

class Unit : public Component {
    DESIGNED(Unit, faction, isBoss, numLadder)
public:
    static constexpr int CallOrder = -5;  // found by the other parts of the fighter

    StatusCharacter status = StatusCharacter::None;
    int numLadder = 3;  // the rung below which he leaves a ladder when climbing down

    FactionType Faction() const { return faction; }
    bool IsBoss() const { return isBoss; }
    CharacterMovement* Movement() const { return _movement.Get(); }
    game::Health* Health() const { return _health.Get(); }
    game::PlayerInput* PlayerInput() const { return _playerInput.Get(); }
    EnemyAI* AI() const { return _ai.Get(); }
    float X() const { return Position().x; }
    Vec3 Position() const;  // of the torso
    int Floor() const;
    bool IsAlive() const;
    bool IsBusyWorking() const;
    bool IsHostileTo(const Unit& other) const { return IsHostile(faction, other.faction); }

    // For a while, or until nobody is left to fight.
    void AssignNewFaction(FactionType newFaction, float duration, bool revertWhenNoHostilesLeft);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    void Become(FactionType other);

    FactionType faction = FactionType::Enemy;
    bool isBoss = false;

    Ref<CharacterMovement> _movement;
    Ref<game::Health> _health;
    Ref<game::PlayerInput> _playerInput;
    Ref<EnemyAI> _ai;
    FactionType _ownFaction = FactionType::Enemy;
    float _switchedTime = 0;
    bool _revertWhenNoHostilesLeft = false;
};

}  // namespace game
