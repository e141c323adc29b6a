#include "game/progression/upgrade_manager.h"

#include "game/progression/re_roll_button.h"
#include "game/progression/upgrade_card.h"

namespace game {

void UpgradeManager::Choose3UpgradeCards(bool) {}
void UpgradeManager::ReRoll() {}
void UpgradeManager::RemoveUpgradeCardFromList(const Ref<CharacterMovementState>&,
                                               std::vector<Ref<CharacterMovementState>>&) const {}
void UpgradeManager::RemoveUpgradeCards() {}
void UpgradeManager::ShowButtonSelectCard(bool, const Ref<UpgradeCard>&, const Ref<PassiveUI>&, const Ref<ReRollCard>&,
                                          const Ref<MoveUI>&, UpgradeScreenStates) {}
void UpgradeManager::SelectCard() {}
void UpgradeManager::SelectCardLogic(bool) {}
void UpgradeManager::ClickCard(int) {}
void UpgradeManager::DenyCard() {}
void UpgradeManager::ClosePromotionPopup() {}
void UpgradeManager::DeSelectCard() {}
void UpgradeManager::SetCardDesciption(const std::string&, int) {}
void UpgradeManager::SwitchOffCardDescription(int) {}
void UpgradeManager::SetTextTitle(bool) {}
void UpgradeManager::SetIconADS(bool) {}
void UpgradeManager::ShowPromotionNoButton() {}
void UpgradeManager::ShowReRollButton(bool) {}
ReRollButton* UpgradeManager::GetReRollButton() {
    return nullptr;
}
void UpgradeManager::SetPosBt1(float) {}
void UpgradeManager::SetPosBt(float, float) {}
void UpgradeManager::LayoutButtonRow() {}
void UpgradeManager::PurgeMove(int) {}
void UpgradeManager::SwapMoves() {}
void UpgradeManager::EnterSwapPicker() {}
void UpgradeManager::ShowSwapReadyButton(bool) {}
void UpgradeManager::CancelSwap() {}

}  // namespace game
