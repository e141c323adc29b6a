#include "game/progression/game_progress_manager.h"

namespace game {

void GameProgressManager::OnCreate() {
    SingletonBehaviour::OnCreate();
    DataManager* const profile = DataManager::instance.Get();
    if (!profile) return;
    profile->currentScence = currentScence;
    // From level to level a hero keeps his wounds. Who begins again at the bottom has none left from last time.
    if (currentScence == CurrentScence::GamePlay && profile->CurrentLevel() == 0) profile->SetCurrentHP(0);
}

}  // namespace game
