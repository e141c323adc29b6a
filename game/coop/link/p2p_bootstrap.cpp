#include "game/coop/link/p2p_bootstrap.h"

#include "engine/core/scenes.h"
#include "engine/storage/application.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/link/p2p_session.h"
#include "game/coop/p2p_mode.h"

namespace game {

// By whatever road he comes to the menu, its first objects already ask for his own profile.
static void BeforeScene(Scene*, Scene* scene) {
    if (scene->Name() != P2PMode::MenuSceneName) return;
    if (P2PMode::Active && P2PSession::Exists()) P2PSession::Instance().Leave();
    P2PMode::EndRun();
}

// All objects are there, but none has started: the floors are built under the game's eyes.
static void OnSceneLoaded(Scene* scene) {
    if (P2PMode::Active && scene->Name() == P2PMode::GameplayScenePath)
        SceneObject::Create("P2PGame").AddComponent<P2PGame>();
}

void P2PBootstrap::Init() {
    P2PSession::UseLanTransport = !Application::IsMobile();
    const Event<Scene*, Scene*>::Listener before(nullptr, BeforeScene, "P2PBootstrap");
    Scenes::ActiveChanged().Remove(before);
    Scenes::ActiveChanged().Add(before);
    const Event<Scene*>::Listener listener(nullptr, OnSceneLoaded, "P2PBootstrap");
    Scenes::Loaded().Remove(listener);
    Scenes::Loaded().Add(listener);
}

}  // namespace game
