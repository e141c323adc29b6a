// The moves that a hero goes through, blow by blow, with their ammunition.
#pragma once

#include "engine/core/asset.h"
#include "engine/render/picture.h"
#include "game/moves/character_movement_state.h"

namespace game {

class CharacterMovement;
class Unit;

class MoveObject : public Asset {
    DESIGNED(MoveObject, characterMovementState, currentAmmo, maxAmmo, isGun)
public:
    Ref<CharacterMovementState> characterMovementState;  // shared by everybody, never changed here
    int currentAmmo = 0;
    int maxAmmo = 0;     // 0: needs none
    bool isGun = false;  // gets the extra rounds of passives
    Ref<Picture> icon;
    bool isTemporary = false;  // lent by a present

    static MoveObject& Make(CharacterMovementState& state, bool isTemporary = false);

    bool HasAmmo() const { return currentAmmo > 0; }
    void RecalculateAmmo();  // after the extra rounds have changed
    void Reload() { currentAmmo = maxAmmo; }
    void ReloadOneAmmo() { ++currentAmmo; }
    void Mutate();  // into its upgraded version; nothing without one
    void Swap(const Ref<CharacterMovementState>& movementState);
};

// Stands on a hero who brings his own moves, or belongs to the MoveManager, where it outlives him. However it changes,
// its hero goes on at the right place.
class MoveListObject : public Component {
    DESIGNED(MoveListObject, startingMoves)
public:
    std::vector<Ref<MoveObject>> moves;
    Ref<Unit> heroUnit;  // who plays them

    int MovesCount() const { return static_cast<int>(moves.size()); }
    MoveObject& AddMove(CharacterMovementState& state);
    // It plays next. Beyond the end it becomes the last one.
    MoveObject& AddMoveAtIndex(CharacterMovementState& state, int index, bool isTemporary = false);
    void RemoveMoveAt(int index);
    bool TakeBackLentMoves();  // false: there was none
    int MoveSelected() const;  // the first that can be upgraded; 0 when none can

    void OnCreate() override;
    void OnDestroy() override;

private:
    CharacterMovement* Hero() const;  // none while he plays another list
    int Place() const;
    void GoOnAt(int place) const;

    std::vector<Ref<CharacterMovementState>> startingMoves;
};

}  // namespace game
