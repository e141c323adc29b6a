/*
 * Puts the game into a run of two and takes it out again. BeginRun raises the shared flags, turns
 * saving into a sandbox and wipes the run's data; EndRun lowers the flags and closes the sandbox.
 * ResetRunData works for a later chapter too, as long as the sandbox stands.
 */
#include "game/coop/p2p_run.h"

#include "engine/core/scenes.h"
#include "game/coop/game/p2p_hero_visuals.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/game_progress_manager.h"
#include "game/save/data_manager.h"

namespace game {

int P2PRun::BuildIndexOfGameplayScene() {
    return Scenes::IndexOf(GameplaySceneName);
}

void P2PRun::BeginRun(bool isHost, int seed) {
    LocalSkin = P2PHeroVisuals::EquippedSkin();  // the run has a profile of its own
    P2PMode::Active = true;
    P2PMode::IsClient = !isHost;
    P2PMode::LocalPlayerIndex = isHost ? 0 : 1;
    P2PMode::Seed = seed;
    // Must come before ResetRunData, whose zeros would otherwise go into the player's own saved
    // career.
    GamePrefs::BeginSandbox();
    ResetRunData(0);
}

static void ClearProgress() {
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->ClearProgress();
}

void P2PRun::ResetRunData(int chapter) {
    if (DataManager* const profile = DataManager::Find()) {
        profile->SetCurrentChap(chapter);
        profile->SetCurrentHero(0);
        profile->ClearDataNew();
        profile->SetRoll(1);
        profile->SetCurrentHP(0);
        profile->SetDifficult(chapter);
        profile->SetBonusDamageRevival(0);
    }
    for (const char* const key : {SavedKeys::promoLevel, SavedKeys::bossesDefeated, SavedKeys::overallPromoLevel})
        GamePrefs::SetInt(key, 0);
    ClearProgress();
}

void P2PRun::EndRun() {
    // Either sign is enough, so a sandbox that stands without an active run is closed as well.
    if (!P2PMode::Active && !GamePrefs::IsSandboxed()) return;
    P2PMode::LocalPlayerIndex = 0;
    for (PerProgram<bool>* const flag : {&P2PMode::Active, &P2PMode::IsClient, &P2PMode::SpawningPuppet,
                                         &P2PMode::ApplyingRemoteDamage, &P2PMode::ApplyingRemoteProp})
        *flag = false;
    GamePrefs::EndSandbox();
    ClearProgress();
}

}  // namespace game
