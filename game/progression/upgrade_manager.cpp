#include "game/progression/upgrade_manager.h"

#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "game/combat/time_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/extensions/collection_extensions.h"
#include "game/online/max_manager.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/mutate_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/re_roll_button.h"
#include "game/progression/upgrade_card.h"

namespace game {

static void Show(const Ref<Button>& button, bool on) {
    if (button) button->Owner().SetActive(on);
}

static Ref<MoveListObject> ListOf(int player) {
    const MoveManager* const moves = MoveManager::Find();
    return moves ? CollectionExtensions::GetAtOrNull(moves->moveLists, player) : nullptr;
}

void UpgradeManager::OnStart() {
    numberOfReRolls = 3;
    upgradeScreenStates = UpgradeScreenStates::Normal;
    HideButtons();
    ShowReRollButton(false);
    ShowHabitButton(false);
}

void UpgradeManager::OnFrame() {
    if (purgeText) purgeText->SetActive(upgradeScreenStates == UpgradeScreenStates::Purge);
    if (swapText) swapText->SetActive(upgradeScreenStates == UpgradeScreenStates::Swap);
    // Of two one may still look for a card while the other looks for the place of his new move.
    const bool isPlacing = PauseMenuContoller::IsOpen() && MoveUIPlacement::IsAnyOpen();
    if (isPlacing && CardsInRow().empty()) ShowScreen(false);
    const bool isNext =
        upgradeScreenStates == UpgradeScreenStates::Normal && !upgradeCardsParent->IsActiveInHierarchy();
    if (_placeText) _placeText->SetActive(isPlacing && isNext);
    MoveUIManager* const bars = MoveUIManager::Find();
    if (upgradeScreenStates != UpgradeScreenStates::Normal && bars) bars->IsMoveSelectable();
    LayoutButtonRow();
}

void UpgradeManager::HideButtons() {
    Show(buttonSelectCard, false);
    Show(buttonDenyCard, false);
}

void UpgradeManager::HideButtonsButWayOut() {
    HideButtons();
    Show(buttonDenyCard, NeedsWayOut());
}

// Who has nothing to choose from, or has only walked into a present, must get out.
bool UpgradeManager::NeedsWayOut() const {
    const Ref<MoveListObject> list = ListOf(chooser);
    const int moves = list ? list->MovesCount() : 0;
    bool canChoose = moves >= 2;
    if (upgradeScreenStates == UpgradeScreenStates::Purge) {
        canChoose = false;  // all may be lent to him, and then they stay
        for (int i = 0; i < moves; ++i) canChoose = canChoose || CanSpare(i);
    }
    return upgradeScreenStates != UpgradeScreenStates::Normal && (!canChoose || !PauseMenuContoller::IsOpen());
}

// ---- the pick

void UpgradeManager::ShowButtonSelectCard(bool b, const Ref<Pick>& pick) {
    if (isOK > 1) return;
    if (pick) {  // also one that can't be taken: it shrinks when another one is chosen
        cardSelected[static_cast<size_t>(isOK)] = pick;
        upgradeScreenStatesNew = pick->LeadsTo();
    }
    SetSelectButton(b && isOK > 0 ? "FREE" : "SELECT", b && isOK > 0);
    Show(buttonSelectCard, b);
    LayoutButtonRow();
    if (!b) SwitchOffCardDescription(0);
}

void UpgradeManager::SelectCard() {
    SelectCardLogic(isOK != 2 && !(Picked() && Picked()->IsReroll()));
}

void UpgradeManager::SelectCardLogic(bool b) {
    if (upgradeScreenStates == UpgradeScreenStates::Swap) {
        SwapMoves();
        return;
    }
    if (Picked() && !Picked()->CanInteract()) return;  // code has selected it
    if (upgradeScreenStates == UpgradeScreenStates::Purge || upgradeScreenStatesNew == UpgradeScreenStates::Swap) {
        ClickCard(0);
        ClickCard(1);
        isOK = 0;  // the move bar begins with a first pick
        HideButtonsButWayOut();
        return;
    }
    Show(buttonSelectCard, false);
    if (b)
        ++isOK == 1 ? ConfirmFirstPick() : ConfirmBonusPick();
    else if (Picked() && Picked()->IsReroll())
        Picked()->OnClick();
}

void UpgradeManager::ConfirmFirstPick() {
    SetTextTitle(true);
    if (MutateManager* const mutation = MutateManager::Find()) mutation->SetTextTitle(true);
    for (const Ref<Pick>& pick : cardSelected)
        if (pick) pick->OK();
    ShowReRollButton(false);
    ShowHabitButton(false);
    SwitchOffCardDescription(0);
    if (!P2PMode::Active && HasBonus()) {
        SetIconADS(true);
        BeginAtCards();
        return;
    }
    SetTextTitle(false);
    if (MutateManager* const mutation = MutateManager::Find()) mutation->SetTextTitle(false);
    ClosePromotionPopup();
}

const MoveUI* UpgradeManager::NextUpgrade() {
    const MoveUIManager& bars = *MoveUIManager::Instance();
    for (int i = 0; const MoveUI* const card = bars.Card(0, i); ++i)
        if (card->HasUpgrade()) return card;
    return nullptr;
}

// Not where the only move that could become better has just done so.
bool UpgradeManager::HasBonus() {
    const MutateManager* const mutation = MutateManager::Find();
    return !mutation || !mutation->isMutation || NextUpgrade();
}

void UpgradeManager::ConfirmBonusPick() {
    ShowReRollButton(false);
    Show(buttonDenyCard, false);
    if (!MaxManager::Find()) return EndBonusPick(false);
    MaxManager::Instance()->ShowRewardedVideo(*this, &UpgradeManager::EndBonusPick, "ADS bonus skill");
}

void UpgradeManager::EndBonusPick(bool isGranted) {
    if (isOK != 2) return;  // the screen has closed in the meantime
    if (isGranted) {
        ClickCard(0);
        ClickCard(1);
        ClosePromotionPopup();
        return;
    }
    isOK = 1;
    DeSelectCard();  // so that the same card can be chosen again
    Show(buttonDenyCard, true);
    BeginAtCards();
}

void UpgradeManager::ClickCard(int i) {
    // Each is taken once, whoever asks again.
    const Ref<Pick> pick = std::exchange(cardSelected[static_cast<size_t>(i)], nullptr);
    if (!pick) return;
    pick->Owner().SetActive(true);
    pick->OnClick();
}

void UpgradeManager::DenyCard() {
    if (upgradeScreenStates == UpgradeScreenStates::Swap) {
        CancelSwap();
        return;
    }
    // A mouse may have clicked, with his cursor still on a move.
    MoveUIManager* const bars = MoveUIManager::Find();
    if (upgradeScreenStates == UpgradeScreenStates::Purge && bars) bars->TakeFocus(chooser);
    if (isOK == 1) ClickCard(0);
    upgradeScreenStates = UpgradeScreenStates::Normal;
    if (MoveUIPlacement::IsAnyOpen()) {  // the player looks for the new move's place; that closes the screen
        HideButtons();
        ShowScreen(false);
        return;
    }
    if (MutateManager* const mutation = MutateManager::Find()) mutation->EndMutationScreen(0);
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(1);
    if (Experience* const experience = Experience::Find()) experience->StartRoutine(experience->UnPauseUpgradeNew());
    HideButtons();
    ShowScreen(false);  // or its title would stand before the fight until the screen closes
}

void UpgradeManager::ClosePromotionPopup() {
    HideButtons();
    ShowReRollButton(false);
    DenyCard();
}

void UpgradeManager::DeSelectCard() {
    for (const Ref<Pick>& pick : cardSelected)
        if (pick) pick->DeselectCard();
}

void UpgradeManager::EndScreen() {
    upgradeScreenStates = UpgradeScreenStates::Normal;
    HideButtons();
    RemoveUpgradeCards();
    ShowScreen(false);
    cardSelected = {};
}

bool UpgradeManager::IsChoosing() {
    return PauseMenuContoller::IsOpen() ||
           (HasInstance() && Instance()->upgradeScreenStates != UpgradeScreenStates::Normal);
}

// ---- removing a move, and changing the places of two

void UpgradeManager::OpenSubScreen(UpgradeScreenStates state, bool isOnePlayer, int player) {
    chooser = player;
    RemoveUpgradeCards();
    ShowScreen(false);
    upgradeScreenStates = state;
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->MoveUp(460, false);
    if (isOnePlayer) SetPosBt(0, 30);
    HideButtonsButWayOut();
    if (state == UpgradeScreenStates::Swap) EnterSwapPicker();
}

// With limited rounds, or with what hurts nobody, he would stand before the next enemy for good.
static bool AlwaysStrikes(const MoveObject& move) {
    return move.maxAmmo == 0 && move.characterMovementState->damageData;
}

// Nobody fights with bare thoughts, not even once he has given back what was lent to him: another move is his own.
bool UpgradeManager::CanSpare(int moveIndex) const {
    const Ref<MoveListObject> list = ListOf(chooser);
    if (!list || moveIndex < 0 || moveIndex >= list->MovesCount()) return false;
    const Ref<MoveObject>& gone = list->moves[static_cast<size_t>(moveIndex)];
    const bool needsStrike = !gone->isTemporary && AlwaysStrikes(*gone);
    return std::any_of(list->moves.begin(), list->moves.end(), [&](const Ref<MoveObject>& move) {
        return move != gone && !move->isTemporary && (!needsStrike || AlwaysStrikes(*move));
    });
}

void UpgradeManager::PurgeMove(int moveIndex) {
    if (!CanSpare(moveIndex)) return;  // he may choose another
    ListOf(chooser)->RemoveMoveAt(moveIndex);
    EndSubScreen();
    if (PassiveManager* const passives = PassiveManager::Find()) passives->CalculateHeroMaxHealth();
}

void UpgradeManager::EnterSwapPicker() {
    swapMoves1 = nullptr;
    swapMoves2 = nullptr;
    HideButtonsButWayOut();
}

void UpgradeManager::ShowSwapReadyButton(bool ready) {
    SetSelectButton(ready ? "SWAP" : "SELECT", false);
    Show(buttonSelectCard, ready);
    Show(buttonDenyCard, !ready && NeedsWayOut());  // or keys would stop there on their way
    LayoutButtonRow();
}

void UpgradeManager::SwapMoves() {
    const Ref<MoveListObject> list = ListOf(chooser);
    if (!list || !swapMoves1 || !swapMoves2) return;
    const int first = swapMoves1->moveIndex, second = swapMoves2->moveIndex;
    if (std::min(first, second) < 0 || std::max(first, second) >= list->MovesCount()) return;
    std::swap(list->moves[static_cast<size_t>(first)], list->moves[static_cast<size_t>(second)]);
    CancelSwap();
}

void UpgradeManager::CancelSwap() {
    swapMoves1 = nullptr;
    swapMoves2 = nullptr;
    HideButtons();
    EndSubScreen();
}

// Who has won a new move beside it looks for that one's place now, and the fight waits for him.
void UpgradeManager::EndSubScreen() {
    upgradeScreenStates = UpgradeScreenStates::Normal;
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->ResetMoveListUI();
    if (!MoveUIPlacement::IsAnyOpen()) Experience::EndPromotion();
}

}  // namespace game
