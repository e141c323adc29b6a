#include "game/coop/link/p2p_launcher.h"

#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "game/coop/link/p2p_session.h"
#include "game/coop/p2p_mode.h"
#include "game/save/game_prefs.h"
#include "game/ui/load_scene.h"

namespace game {

void P2PLauncher::StartGame(bool isHost, int seed) {
    const int index = P2PMode::BuildIndexOfGameplayScene();
    if (index < 0) {
        Log::Error("[P2P] Khong tim thay BuildingScene trong Build Settings.");
        return P2PSession::Instance().Leave();
    }
    P2PMode::BeginRun(isHost, seed);
    LoadScene::OpenAtFullSpeed(index);
}

void P2PLauncher::StartNextChapter() {
    const int index = P2PMode::BuildIndexOfGameplayScene();
    if (index < 0) return ExitToMenu();
    LoadScene::OpenAtFullSpeed(index);
}

void P2PLauncher::ExitToMenu() {
    if (P2PSession::Exists()) P2PSession::Instance().Leave();
    P2PMode::EndRun();
    // The tower plays on until the menu is there. Its floors and knock-outs are still no part of his own career.
    GamePrefs::BeginSandbox();
    const int index = Scenes::IndexOf(P2PMode::MenuSceneName);
    LoadScene::OpenAtFullSpeed(index >= 0 ? index : LoadScene::Menu);
}

}  // namespace game
