// The moves that a hero goes through, blow by blow, with their ammunition.
#pragma once

#include "engine/core/asset.h"
#include "game/moves/character_movement_state.h"

namespace game {

class MoveObject : public Asset {
    DESIGNED(MoveObject, characterMovementState, currentAmmo, maxAmmo, isGun)
public:
    Ref<CharacterMovementState> characterMovementState;
    int currentAmmo = 0;
    int maxAmmo = 0;  // 0: needs none
    bool isGun = false;

    bool HasAmmo() const { return currentAmmo > 0; }
    void ReloadOneAmmo() { ++currentAmmo; }
};

class MoveListObject : public Component {
    DESIGNED(MoveListObject, startingMoves)
public:
    std::vector<Ref<MoveObject>> moves;
    int MovesCount() const { return static_cast<int>(moves.size()); }
    void Add(const Ref<CharacterMovementState>& state);

    void OnCreate() override;
    void OnDestroy() override;

private:
    std::vector<Ref<CharacterMovementState>> startingMoves;
};

}  // namespace game
