#include "game/progression/mutate_manager.h"

#include "game/combat/time_manager.h"
#include "game/foundation/extensions/collection_extensions.h"
#include "game/online/ads_toast.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"

namespace game {

using CollectionExtensions::GetAtOrNull;

static void Show(const std::vector<Ref<SceneObject>>& things, int player, bool on) {
    if (SceneObject* const thing = GetAtOrNull(things, player)) thing->SetActive(on);
}
static void Write(const std::vector<Ref<Label>>& labels, int player, const std::string& text) {
    if (Label* const label = GetAtOrNull(labels, player)) label->SetText(text);
}
static void Paint(const std::vector<Ref<ui::Image>>& images, int player, const Ref<Picture>& picture) {
    if (ui::Image* const image = GetAtOrNull(images, player)) image->SetPicture(picture);
}

static MoveListObject* ListOf(int player) {
    const MoveManager* const moves = MoveManager::Find();
    return moves ? GetAtOrNull(moves->moveLists, player) : nullptr;
}

void MutateManager::OnStart() {
    for (const Ref<RectTransform>& rect : _mutationIconBackgroundRect)
        _mutationIconBackgroundOriginalPos.push_back(rect ? rect->AnchoredPosition() : Vec2(0));
}

bool MutateManager::CanMutate(int playerNumber) {
    if (const MoveListObject* const list = ListOf(playerNumber))
        for (const Ref<MoveObject>& move : list->moves)
            if (move->characterMovementState->combinedMove) {
                ++numOfPlayerThatCanMutate;
                isMutation = true;
                return true;
            }
    isMutation = numOfPlayerThatCanMutate > 0;
    return false;
}

void MutateManager::SetTextTitle(bool isADS) {
    for (const Ref<Label>& title : textTitle)
        if (title) title->SetText(isADS ? "GET AN EXTRA MOVE AS A BONUS!" : "CHOOSE A MOVE TO UPGRADE!");
}

void MutateManager::ToggleUI(bool isOn, int playerNumber) {
    Show(_playerScreens, playerNumber, isOn);
}

void MutateManager::ShowChoice(int playerNumber, bool isUpgraded) {
    Show(_moveIconBackground, playerNumber, !isUpgraded);
    Show(_mutationArrow, playerNumber, !isUpgraded);
    Show(_upgradedLabel, playerNumber, isUpgraded);
    if (isUpgraded)
        CenterMutationIconBackgroundPos(playerNumber);
    else
        ResetMutationIconBackgroundPos(playerNumber);
}

void MutateManager::SetMutateScreen(int playerNumber) {
    UpgradeManager* const screen = UpgradeManager::Find();
    if (isMutation) {
        SetTextTitle(false);
        if (_mutationScreen) _mutationScreen->SetActive(true);
        if (screen) screen->ShowPromotionNoButton();
        ToggleUI(true, playerNumber);
        ShowChoice(playerNumber, false);
        const int first = ListOf(playerNumber) ? ListOf(playerNumber)->MoveSelected() : 0;
        MoveUIManager& bars = *MoveUIManager::Instance();
        MoveUI* const card = bars.Card(playerNumber, first);
        if (card && PauseMenuContoller::SeveralPlay())  // each in his own bar
            bars.Focus(playerNumber, bars.mutatePlayerCursorPrefab, &card->Owner(), bars.Bar(playerNumber));
        else if (card && screen)
            screen->KeysBeginAt(card->Owner());
        ShowUI(first, playerNumber);
    } else if (_mutationScreen) {
        _mutationScreen->SetActive(false);
    }
    if (screen) screen->SetPosBt1(30);
}

void MutateManager::ShowUI(int moveIndex, int playerNumber) {
    const MoveListObject* const list = ListOf(playerNumber);
    if (!list || moveIndex < 0 || moveIndex >= list->MovesCount()) return;
    ShowChoice(playerNumber, false);
    const MoveObject& move = *list->moves[static_cast<size_t>(moveIndex)];
    const Ref<CharacterMovementState>& upgraded = move.characterMovementState->combinedMove;
    Paint(_mutationIcon, playerNumber, upgraded ? Ref<Picture>(upgraded->iconNew()) : _noMove);
    Write(_mutationName, playerNumber, upgraded ? upgraded->moveName : "");
    Write(_mutateDescriptionText, playerNumber, upgraded ? upgraded->moveDescription : "");
    Show(_mutateDescription, playerNumber, upgraded && !upgraded->moveDescription.empty());
    Paint(_moveIcon, playerNumber, move.icon);
    Write(_moveName, playerNumber, move.characterMovementState->moveName);
}

void MutateManager::ShowUpgradedPreview(int playerNumber, const MoveObject& upgradedMove) {
    Paint(_mutationIcon, playerNumber, upgradedMove.icon);
    Write(_mutationName, playerNumber, upgradedMove.characterMovementState->moveName);
    Show(_mutateDescription, playerNumber, false);
    ShowChoice(playerNumber, true);
}

void MutateManager::ShowUpgradeNotification(const std::string& skillName) {
    AdsToast::Show("Successfully upgraded skill\n" + skillName);
}

static MoveObject& Upgrade(int moveIndex, MoveUI& card) {
    MoveObject& move = *card.MoveList()->moves.at(static_cast<size_t>(moveIndex));
    move.Mutate();
    move.Reload();
    card.MarkAsUpgraded();
    return move;
}

static void CloseScreen() {
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(1);
    Experience::EndPromotion();
}

void MutateManager::Leave() {
    if (_mutationScreen) _mutationScreen->SetActive(false);
    isMutation = false;
}

void MutateManager::MutateMove(int moveIndex, MoveUI& moveUI, int playerNumber) {
    const int clicks = PauseMenuContoller::CountClick();
    const MoveObject& upgraded = Upgrade(moveIndex, moveUI);
    if (!PauseMenuContoller::SeveralPlay()) {
        ShowUpgradedPreview(playerNumber, upgraded);
        ShowUpgradeNotification(upgraded.characterMovementState->moveName);
        return;
    }
    MoveUIManager& bars = *MoveUIManager::Instance();
    bars.MoveDown(playerNumber);
    ToggleUI(false, playerNumber);
    bars.ResetSinglePlayersMoveListUI(playerNumber);
    if (clicks < numOfPlayerThatCanMutate) return;
    CloseScreen();
    bars.ResetMoveListUI();
    Leave();
}

void MutateManager::MutateMoveNew(int moveIndex, MoveUI& moveUI, int playerNumber) {
    if (UpgradeManager* const upgrades = UpgradeManager::Find()) upgrades->isOK = 0;
    PauseMenuContoller::CountClick();
    const MoveObject& upgraded = Upgrade(moveIndex, moveUI);
    if (!PauseMenuContoller::SeveralPlay()) {
        ShowUpgradeNotification(upgraded.characterMovementState->moveName);
        EndMutationScreen(playerNumber);
        return;
    }
    MoveUIManager::Instance()->MoveDown(playerNumber);
    ToggleUI(false, playerNumber);
    MoveUIManager::Instance()->ResetSinglePlayersMoveListUI(playerNumber);
}

void MutateManager::EndMutationScreen(int playerNumber) {
    if (!isMutation) return;
    CloseScreen();
    MoveUIManager::Instance()->MoveDown(playerNumber);
    ToggleUI(false, playerNumber);
    MoveUIManager::Instance()->ResetMoveListUI();
    Leave();
}

void MutateManager::MutateMoveMax() {
    PauseMenuContoller::CountClick();
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->MoveDown(0);
    ToggleUI(false, 0);
    CloseScreen();
    Leave();
}

void MutateManager::ResetMutationIconBackgroundPos(int playerNumber) {
    RectTransform* const rect = GetAtOrNull(_mutationIconBackgroundRect, playerNumber);
    const size_t player = static_cast<size_t>(playerNumber);
    if (rect && player < _mutationIconBackgroundOriginalPos.size())
        rect->SetAnchoredPosition(_mutationIconBackgroundOriginalPos[player]);
}

void MutateManager::CenterMutationIconBackgroundPos(int playerNumber) {
    RectTransform* const rect = GetAtOrNull(_mutationIconBackgroundRect, playerNumber);
    const size_t player = static_cast<size_t>(playerNumber);
    if (rect && player < _mutationIconBackgroundOriginalPos.size())
        rect->SetAnchoredPosition({0, _mutationIconBackgroundOriginalPos[player].y});
}

}  // namespace game
