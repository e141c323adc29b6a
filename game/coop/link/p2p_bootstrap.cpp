#include "game/coop/link/p2p_bootstrap.h"

#include "engine/core/scenes.h"
#include "game/coop/link/p2p_session.h"
#include "game/coop/p2p_mode.h"
#include "game/coop/p2p_run.h"

namespace game {

static void OnSceneLoaded(Scene* scene) {
    if (!P2PMode::Active || scene->Name() != P2PRun::MenuSceneName) return;
    if (P2PSession::Exists()) P2PSession::Instance().Leave();
    P2PRun::EndRun();
}

void P2PBootstrap::Init() {
    const Event<Scene*>::Listener listener(nullptr, OnSceneLoaded, "P2PBootstrap");
    Scenes::Loaded().Remove(listener);
    Scenes::Loaded().Add(listener);
}

}  // namespace game
