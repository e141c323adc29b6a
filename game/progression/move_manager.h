// The move lists of all local players. They outlive the heroes: who is revived goes on with the moves that he had.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/progression/move_list_object.h"

namespace game {

class MoveManager : public SingletonBehaviour<MoveManager> {
    DESIGNED(MoveManager, moveLists)
public:
    std::vector<Ref<MoveListObject>> moveLists;  // by player number; a scene to try something can name its own

    // A list that is missing is made from the state of the run. One that is there stays as it is and gets a new hero.
    Ref<MoveListObject> GetMoveListAndAssignHero(Unit& unit, int index);
    const Ref<MoveListObject>& GetMoveList(int index) const { return moveLists.at(static_cast<size_t>(index)); }
    std::vector<Ref<MoveListObject>>& GetMoveLists() { return moveLists; }
    void ChangleHero();  // forgets all lists: another hero brings other moves

    void RecalculateMaxAmmo();
    void ReloadAmmo(int heroNumber);
    void ReloadOneAmmo(const Unit& heroUnit, int moveIndex);  // that only grows, as a hero counts his moves
    void AddMoveToBothLists(CharacterMovementState& state);
    void AddMoveAtIndex(CharacterMovementState& state, int index, int playerIndex);
    void AddMoveToList(CharacterMovementState& state, int playerIndex);
    void AddMoveToListAtCurrentPosition(CharacterMovementState& state, CharacterMovement& character,
                                        bool isTemporary);  // it plays next
    void TakeBackLentMoves();                               // from everybody
    void KeepMoves() const;  // the first player's, for when this run goes on another time

    // ---- what the heroes can do, all of them together
    bool HasMissingAmmo() const;
    bool HasGuns(int requiredCount) const;
    bool HasMovesNeedingAmmo(int requiredCount) const;
    bool HasKicks(int requiredCount) const;
    bool HasGroinKick(int requiredCount) const;
    bool HasPunches(int requiredCount) const;
    bool HasHeadButts(int requiredCount) const;
    bool AlreadyHasReload() const;
    bool HasVocalAttack() const;
    bool HasDodge() const;
    bool HasEggMayo() const;
    bool HasFart() const;
    bool HasCaffeine() const;
    bool HasDelegatorMove() const;
    bool HasAnyGrossMove() const;
    bool HasEgoMove() const;
    bool HasFlexMove() const;
    bool HasAnyToolMove() const;

private:
    template <class Wanted>
    int Count(Wanted&& wanted) const;
    bool Shows(std::initializer_list<const char*> words) const;  // in the lower-case names of their clips
};

}  // namespace game
