/*
 * Keeps the promotion level, the beaten bosses and the player's choices, and moves them to and
 * from GamePrefs. OnCreate() loads them, then OnStart() takes the door level from the current run
 * and the difficulty from a custom game. LeaveBossesBehind() and BeginRun() share one stored
 * number per chapter, which carries the bosses from level to level.
 */
#include "game/progression/player_promotion.h"

#include "engine/core/log.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/save/data_manager.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"

namespace game {

void PlayerPromotion::LoadPlayerPromotion() {
    promotionLevel = GamePrefs::GetInt(SavedKeys::promoLevel);
    bossesDefeated = GamePrefs::GetInt(SavedKeys::bossesDefeated);
    overallPromotionLevel = GamePrefs::GetInt(SavedKeys::overallPromoLevel);
    friendsName = GamePrefs::GetString(SavedKeys::friendName);
    difficultyLevel = GamePrefs::GetInt(SavedKeys::difficulty);
}

void PlayerPromotion::SavePlayerPromotion() {
    GamePrefs::SetInt(SavedKeys::promoLevel, promotionLevel);
    GamePrefs::SetInt(SavedKeys::bossesDefeated, bossesDefeated);
    GamePrefs::SetInt(SavedKeys::overallPromoLevel, overallPromotionLevel);
    GamePrefs::SetString(SavedKeys::friendName, friendsName);
    GamePrefs::SetInt(SavedKeys::difficulty, difficultyLevel);
    GamePrefs::Save();
}

// The overall level, the name and the difficulty stay and are saved again unchanged.
void PlayerPromotion::ResetPromotion() {
    promotionLevel = 0;
    bossesDefeated = 0;
    SavePlayerPromotion();
}

// The chapter number is appended, so chapters do not share a count; without a profile it is 0.
static std::string BossesBelowKey() {
    const DataManager* const profile = DataManager::Find();
    return SavedKeys::bossesBelow + std::to_string(profile ? profile->CurrentChap() : 0);
}

void PlayerPromotion::BeginRun() {
    const DataManager* const profile = DataManager::Find();
    // On level 0 the stored number must go before it is read below, or bosses of an earlier run
    // would count.
    if (profile && profile->CurrentLevel() == 0) GamePrefs::DeleteKey(BossesBelowKey());
    promotionLevel = 0;
    // If 2 bosses were stored on the way up and a third was beaten on this level before the run
    // was left, the count goes back from 3 to 2.
    bossesDefeated = GamePrefs::GetInt(BossesBelowKey());
    SavePlayerPromotion();
}

void PlayerPromotion::LeaveBossesBehind() {
    GamePrefs::SetInt(BossesBelowKey(), bossesDefeated);
    SavePlayerPromotion();
}

void PlayerPromotion::OnCreate() {
    SingletonBehaviour::OnCreate();
    LoadPlayerPromotion();
}

void PlayerPromotion::OnStart() {
    if (const GameState* const run = GameProgressManager::CurrentGameState()) {
        promotionDoorLevel = run->promotionDoorLevel;
        Log::Info("GameProgressManager.CurrentGameState.promotionLevel " + std::to_string(run->promotionLevel) +
                  " GameProgressManager.CurrentGameState.promotionDoorLevel " +
                  std::to_string(run->promotionDoorLevel));
    }
    // Overrides the loaded difficulty, and reaches the preferences only with the next
    // SavePlayerPromotion().
    if (const CustomGameManager* const games = CustomGameManager::Find())
        difficultyLevel = games->LoadedGame().difficultyLevel;
}

}  // namespace game
