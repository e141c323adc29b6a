// What a fighter is to all others: his side, where he stands, and the way to his parts.
#pragma once

#include "game/character/faction_type.h"
#include "game/moves/character_movement_state.h"

namespace game {

class EnemyAI;
class FloorHolder;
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
    float X() const { return _x; }   // as it was at the end of the last frame
    Vec3 Position() const;           // of the torso
    int Floor() const;               // the storey of the world; it stands still while the controller is off
    int GetFloor() const;            // the place of the floor below him in the chapter; -1 without one
    FloorHolder* GetFloor1() const;  // that floor itself
    bool IsAlive() const;
    bool IsBusyWorking() const;
    bool IsHostileTo(const Unit& other) const { return IsHostile(faction, other.faction); }

    // For a while, or until no enemy is left on his floor.
    void AssignNewFaction(FactionType newFaction, float duration, bool revertWhenNoHostilesLeft);
    void RestoreOriginalFaction();

    void OnCreate() override;
    void OnFrame() override;
    void OnAfterFrame() override;
    void OnDisable() override;

private:
    void CountDownSwitch();
    void NoteFloorOfHero() const;
    void ShowFaction(int fromLayer, int toLayer);

    FactionType faction = FactionType::Enemy;
    bool isBoss = false;

    FactionType _originalFaction = FactionType::Enemy;
    float _factionSwitchTime = 0;
    bool _revertWhenNoHostilesLeft = false;
    Ref<game::Health> _health;
    Ref<CharacterMovement> _movement;
    Ref<game::PlayerInput> _playerInput;
    Ref<EnemyAI> _ai;
    float _x = 0;
};

}  // namespace game
