#include "game/progression/player_promotion.h"

#include "engine/core/log.h"
#include "game/progression/game_progress_manager.h"
#include "game/save/game_prefs.h"

namespace game {

void PlayerPromotion::LoadPlayerPromotion() {
    promotionLevel = GamePrefs::GetInt("promoLevel");
    bossesDefeated = GamePrefs::GetInt("BossesDefeated");
    overallPromotionLevel = GamePrefs::GetInt("overallPromoLevel");
    friendsName = GamePrefs::GetString("friendName");
    difficultyLevel = GamePrefs::GetInt("difficulty");
}

void PlayerPromotion::SavePlayerPromotion() {
    GamePrefs::SetInt("promoLevel", promotionLevel);
    GamePrefs::SetInt("BossesDefeated", bossesDefeated);
    GamePrefs::SetInt("overallPromoLevel", overallPromotionLevel);
    GamePrefs::SetString("friendName", friendsName);
    GamePrefs::SetInt("difficulty", difficultyLevel);
    GamePrefs::Save();
}

void PlayerPromotion::ResetPromotion() {
    promotionLevel = 0;
    bossesDefeated = 0;
    SavePlayerPromotion();
}

void PlayerPromotion::OnCreate() {
    SingletonBehaviour::OnCreate();
    LoadPlayerPromotion();
}

void PlayerPromotion::OnStart() {
    const GameState* const run = GameProgressManager::CurrentGameState();
    if (!run) return;
    promotionDoorLevel = run->promotionDoorLevel;
    Log::Info("GameProgressManager.CurrentGameState.promotionLevel " + std::to_string(run->promotionLevel) +
              " GameProgressManager.CurrentGameState.promotionDoorLevel " + std::to_string(run->promotionDoorLevel));
}

}  // namespace game
