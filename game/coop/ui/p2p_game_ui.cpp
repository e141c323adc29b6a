#include "game/coop/ui/p2p_game_ui.h"

namespace game {

void P2PGameUI::Create() {}
void P2PGameUI::Toast(const std::string&, const std::string&) {}
std::string P2PGameUI::Gold(const std::string& text) {
    return "<color=#FFD940>" + text + "</color>";
}
void P2PGameUI::ShowSelfRevive(int) {}
void P2PGameUI::HideSelfRevive() {}
void P2PGameUI::ShowRescue(const std::string&, int, bool) {}
void P2PGameUI::HideRescue() {}
void P2PGameUI::ShowReviveOffer() {}
void P2PGameUI::ShowGameOver(const std::string&, const std::string&, bool) {}
void P2PGameUI::HideGameOver() {}
void P2PGameUI::OnCreate() {}
void P2PGameUI::OnDestroy() {}

}  // namespace game
