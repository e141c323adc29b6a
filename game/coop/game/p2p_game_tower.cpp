#include "game/coop/game/p2p_game.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/p2p_mode.h"

namespace game {

void P2PGame::RegisterTowerHandlers() {}

void P2PGame::OnHostOpenedElevator(const FloorHolder&) {}
bool P2PGame::OnElevatorButton(ElevatorEnterTrigger&, const std::vector<Ref<CharacterMovement>>&) {
    return true;
}
bool P2PGame::OnElevatorTransitionStarted(ElevatorEnterTrigger&) {
    return false;
}
bool P2PGame::LocalInsideElevator() {
    return _instance && _instance->_localInside;
}
bool P2PGame::IsLocalInsideElevator(const ElevatorEnterTrigger& trigger) {
    return LocalInsideElevator() && _instance->_elevatorTrigger.Get() == &trigger;
}
void P2PGame::OnHostGeneratedFloors(int, float, float) {}
bool P2PGame::TryFinishChapter() {
    return false;
}
void P2PGame::FlushElevatorOpens() {}
void P2PGame::CheckElevator() {}
void P2PGame::CheckChapterBarrier() {}
void P2PGame::OnLinkLost(const std::string&) {}

}  // namespace game
