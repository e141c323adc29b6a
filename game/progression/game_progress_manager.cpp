#include "game/progression/game_progress_manager.h"

#include "game/tower/waves/fight_waves.h"

namespace game {

void GameProgressManager::OnCreate() {
    SingletonBehaviour::OnCreate();
    DataManager* const profile = DataManager::instance.Get();
    if (!profile) return;
    profile->currentScence = currentScence;
    // From level to level a hero keeps his wounds. Who begins again at the bottom has none left from last time.
    if (currentScence == CurrentScence::GamePlay && profile->CurrentLevel() == 0) profile->SetCurrentHP(0);
}

void GameProgressManager::OnFrame() {
    const int wave = FightWaves::HasInstance() ? FightWaves::Instance()->Wave() : 0;
    if (wave == _savedWave) return;
    _savedWave = wave;
    GamePrefs::Save();
}

}  // namespace game
