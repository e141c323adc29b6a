// What a player has unlocked for good: workers to begin a career as, the trophies that he won with them, the salary he
// may ask for, and games of his own. Each scene that asks has one; all of them read and write the same profile.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/meta/archetypes/office_architype.h"
#include "game/save/saved_keys.h"

namespace game {

class UnlockManager : public SingletonBehaviour<UnlockManager> {
    DESIGNED(UnlockManager, unlocked, _archetypes, _alwaysUnlockedMoves, _isArchetypeSelectScreen)
public:
    static constexpr const char* hasUnlockedCustomGameKey = SavedKeys::unlockedCustomGame;

    std::vector<int> unlocked;  // 1 for each archetype that is; as long as there are places
    std::vector<Ref<CharacterMovementState>> _alwaysUnlockedMoves;
    std::vector<int> trophyUnlock;  // 1 for each that has won a run
    int minimumWage = 0;            // the highest difficulty that a salary may stand for
    bool hasUnlockedCustomGame = false;

    const std::vector<Ref<OfficeArchitype>>& archetypes() const { return _archetypes; }  // in the order of their cards
    bool IsUnlocked(int place) const;                     // false for one that has no place here
    static bool IsDue(const OfficeArchitype& archetype);  // the player has come far enough for him

    void LoadUnlocks();
    void SaveUnlocks();
    void UnlockArchetypes();                     // all that are due
    bool CheckIfSomethingNewIsUnlocked() const;  // would be, were they unlocked now
    bool CanUnlockCustomGame(int bossLevel) const;
    bool TryUnlockCustomGame(int bossLevel);  // true when it is unlocked, also before
    static bool IsCustomGameOpen();           // what every way in asks
    void UnlockTrophy();                      // a run was won
    void RaiseWage();

    void OnCreate() override;

private:
    static constexpr int BossesForCustomGame = 5;  // more than these must have been beaten

    size_t Places() const { return std::min(unlocked.size(), _archetypes.size()); }

    std::vector<Ref<OfficeArchitype>> _archetypes;
    bool _isArchetypeSelectScreen = false;  // who is due is unlocked at once
};

// Unlocks who is due when its scene begins.
class ArchetypeUnlockCheck : public Component {
    DESIGNED(ArchetypeUnlockCheck)
public:
    void OnStart() override { UnlockManager::Instance()->UnlockArchetypes(); }
};

}  // namespace game
