/*
 * Decides which workers, trophies and custom games the player has earned, and keeps the lists in
 * step with the saved preferences. Loading comes first and reconciles the record by place with the
 * one by name; on the choice screen, whatever has become due is then unlocked. Changes made later
 * go into the lists or counters and are written out together by SaveUnlocks.
 */
#include "game/meta/archetypes/unlock_manager.h"

#include "engine/core/log.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/player_promotion.h"

namespace game {

// Two records of the same: one by the worker's place, one by his name. Whichever knows more mends the other.
static std::string UnlockKey(size_t place) {
    return SavedKeys::unlock + std::to_string(place);
}
static std::string TrophyKey(size_t place) {
    return SavedKeys::trophy + std::to_string(place);
}

// The order matters: UnlockArchetypes ends by saving the lists and the wage, and would overwrite
// the stored values if they had not been loaded.
void UnlockManager::OnCreate() {
    SingletonBehaviour::OnCreate();
    LoadUnlocks();
    if (_isArchetypeSelectScreen) UnlockArchetypes();
}

void UnlockManager::LoadUnlocks() {
    // Both lists are indexed by the same place, so the trophies are made at least as long as the
    // unlocks.
    trophyUnlock.resize(std::max(trophyUnlock.size(), unlocked.size()));
    for (size_t i = 0; i < Places(); ++i) {
        OfficeArchitype& archetype = *_archetypes[i];
        unlocked[i] = archetype.IsUnlocked() ? 1 : GamePrefs::GetInt(UnlockKey(i));
        if (unlocked[i] > 0 && !archetype.IsUnlocked()) archetype.Unlock();
        trophyUnlock[i] = GamePrefs::GetInt(TrophyKey(i));
        // The record by place knows only that there is a trophy, not how hard it was, so the
        // worker gets the lowest, 0.
        if (trophyUnlock[i] > 0 && archetype.GetTrophy() < 0) archetype.AwardTrophy(0);
    }
    minimumWage = GamePrefs::GetInt(SavedKeys::minimumWage);
    if (GamePrefs::GetInt(SavedKeys::raiseOwed) > 0) {  // he quit before he could ask for it
        // A stored wage of 3 becomes 4, and the debt is deleted before the save below, so the next
        // load does not pay it again.
        GamePrefs::SetInt(SavedKeys::minimumWage, ++minimumWage);
        GamePrefs::DeleteKey(SavedKeys::raiseOwed);
    }
    hasUnlockedCustomGame = GamePrefs::GetInt(hasUnlockedCustomGameKey) > 0;
    GamePrefs::Save();
}

void UnlockManager::SaveUnlocks() {
    for (size_t i = 0; i < Places(); ++i) {
        // For a worker already unlocked by name the number by place is not written; loading sets
        // it to 1 from the name anyway.
        if (!_archetypes[i]->IsUnlocked()) GamePrefs::SetInt(UnlockKey(i), unlocked[i]);
        GamePrefs::SetInt(TrophyKey(i), trophyUnlock[i]);
    }
    GamePrefs::SetInt(SavedKeys::minimumWage, minimumWage);
    GamePrefs::SetInt(hasUnlockedCustomGameKey, hasUnlockedCustomGame);
    GamePrefs::Save();
}

// Negative or too large places are simply locked. The sign is tested before the cast, which would
// turn -1 into a huge index.
bool UnlockManager::IsUnlocked(int place) const {
    return place >= 0 && place < static_cast<int>(unlocked.size()) && unlocked[static_cast<size_t>(place)] > 0;
}

// ---- archetypes

bool UnlockManager::IsDue(const OfficeArchitype& archetype) {
    return PlayerPromotion::overallPromotionLevel >= archetype.promotionLevel &&
           PlayerPromotion::bossesDefeated >= archetype.bossLevel;
}

void UnlockManager::UnlockArchetypes() {
    Log::Info("Try Unlock Archetypes " + std::to_string(PlayerPromotion::overallPromotionLevel));
    for (size_t i = 0; i < _archetypes.size(); ++i) {
        OfficeArchitype& archetype = *_archetypes[i];
        Log::Info("Try Unlock Archetype " + archetype.Name() + " ... already unlocked " +
                  (archetype.IsUnlocked() ? "True" : "False"));
        if (archetype.IsUnlocked() || !IsDue(archetype)) continue;
        // The list of numbers may be shorter than that of the workers; one beyond its end is still
        // unlocked by name.
        if (i < unlocked.size()) unlocked[i] = 1;
        archetype.Unlock();
    }
    SaveUnlocks();
}

// Changes nothing, so it can be asked before the unlocking is done.
bool UnlockManager::CheckIfSomethingNewIsUnlocked() const {
    return std::any_of(_archetypes.begin(), _archetypes.end(),
                       [](const Ref<OfficeArchitype>& one) { return !one->IsUnlocked() && IsDue(*one); }) ||
           CanUnlockCustomGame(PlayerPromotion::bossesDefeated);
}

// Every player of the run who has a worker earns the trophy for him. The list by place stores a
// bare 1, the worker himself the difficulty.
void UnlockManager::UnlockTrophy() {
    GameState* const run = GameProgressManager::CurrentGameState();
    if (!run) return;
    for (const GameStatePlayerData& player : run->playerList) {
        if (!player.architype) continue;
        for (size_t i = 0; i < Places(); ++i)
            if (_archetypes[i] == player.architype) trophyUnlock[i] = 1;
        player.architype->AwardTrophy(PlayerPromotion::difficultyLevel);
    }
    SaveUnlocks();
}

void UnlockManager::RaiseWage() {
    ++minimumWage;
    GamePrefs::DeleteKey(SavedKeys::raiseOwed);  // both are on the disk together, or neither is
    SaveUnlocks();
}

// ---- games of his own

bool UnlockManager::CanUnlockCustomGame(int bossLevel) const {
    // Strictly more bosses than the limit are needed, and an unlock already made is not due again.
    return bossLevel > BossesForCustomGame && !hasUnlockedCustomGame;
}

// Tells whether custom games are open now, not whether this call opened them.
bool UnlockManager::TryUnlockCustomGame(int bossLevel) {
    if (CanUnlockCustomGame(bossLevel)) {
        hasUnlockedCustomGame = true;
        SaveUnlocks();
    }
    return hasUnlockedCustomGame;
}

bool UnlockManager::IsCustomGameOpen() {
    if (GamePrefs::GetInt(hasUnlockedCustomGameKey) != 0) return true;
    // Profiles from before there were such games have earned it with this worker.
    const bool isEarned = GamePrefs::GetInt(SavedKeys::archetypeUnlock + std::string("Conservative")) > 0;
    UnlockManager* const unlocks = Find();
    // One above the limit is the smallest count that passes the strict comparison, so the ordinary
    // path unlocks and saves it. Without a manager the answer is no, even if earned.
    return isEarned && unlocks && unlocks->TryUnlockCustomGame(BossesForCustomGame + 1);
}

}  // namespace game
