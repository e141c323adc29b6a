#include "game/coop/link/p2p_bootstrap.h"

#include "engine/core/scenes.h"
#include "engine/storage/application.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/link/p2p_session.h"
#include "game/coop/p2p_mode.h"

namespace game {

static void OnSceneLoaded(Scene* scene) {
    if (!P2PMode::Active) return;
    // All objects are there, but none has started: the floors are built under the game's eyes.
    if (scene->Name() == P2PMode::GameplayScenePath) {
        SceneObject::Create("P2PGame").AddComponent<P2PGame>();
        return;
    }
    if (scene->Name() != P2PMode::MenuSceneName) return;
    if (P2PSession::Exists()) P2PSession::Instance().Leave();
    P2PMode::EndRun();
}

void P2PBootstrap::Init() {
    P2PSession::UseLanTransport = !Application::IsMobile();
    const Event<Scene*>::Listener listener(nullptr, OnSceneLoaded, "P2PBootstrap");
    Scenes::Loaded().Remove(listener);
    Scenes::Loaded().Add(listener);
}

}  // namespace game
