#include "game/coop/game/p2p_game.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/p2p_mode.h"

namespace game {

void P2PGame::RegisterRevivalHandlers() {}

void P2PGame::CheckBreak() {}
void P2PGame::TrackDeaths() {}
void P2PGame::HandleLocalHeroDied() {}

P2PGame::GameOverInfo P2PGame::GetGameOverInfo() const {
    return {};
}
int P2PGame::Coins() {
    return 0;
}
void P2PGame::OnAppPause(bool) {}
void P2PGame::RequestSelfRevive() {}
void P2PGame::RequestRescuePeer() {}
void P2PGame::DismissRescue() {}
void P2PGame::RequestAdRevive() {}
void P2PGame::RequestDeclineRevive() {}
void P2PGame::RequestDoubleCoins() {}
void P2PGame::RequestBackToMenu() {}

}  // namespace game
