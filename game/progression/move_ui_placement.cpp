/*
 * Lets a player put a won move where he wants it among his cards: keys or a finger shift this card
 * along the bar, and a press or click places it. SetUpUI must come first, as it sets the move, the
 * place and the player. Cards of one player wait for each other: FirstOf names the one whose turn
 * it is, IsNext keeps input from the rest, and PlaceMove begins the next after putting its own
 * move into the list. The last card placed may end the promotion.
 */
#include "game/progression/move_ui_placement.h"

#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/online/house_advert.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"

namespace game {

bool MoveUIPlacement::IsAnyOpen() {
    return Scenes::Find<MoveUIPlacement>() != nullptr;
}

// Who won two moves places one after the other.
MoveUIPlacement* MoveUIPlacement::FirstOf(int player) {
    for (MoveUIPlacement* const card : Scenes::FindAll<MoveUIPlacement>())
        if (card->_playerIndex == player) return card;
    return nullptr;
}

// And whoever has to choose which move goes, or which two change places, does that before: it would be over with this.
// A poster that the other one watches covers the bar.
bool MoveUIPlacement::IsNext() const {
    const UpgradeManager* const upgrades = UpgradeManager::Find();
    const bool isAskedMore = upgrades && upgrades->upgradeScreenStates != UpgradeScreenStates::Normal;
    return FirstOf(_playerIndex) == this && !(isAskedMore && upgrades->chooser == _playerIndex) &&
           !HouseAdvert::IsShown();
}

// Ends because PlaceMove destroys the card, and FirstOf then no longer finds it. Each move goes to
// the place its card has at that moment.
void MoveUIPlacement::PlaceFor(int player) {
    while (MoveUIPlacement* const card = FirstOf(player)) card->PlaceMove();
}

// Starts behind the last move: with three moves the index is 3. The count is read anew, so once
// this card is placed a second one starts at 4.
void MoveUIPlacement::BeginFor(int player) {
    if (MoveUIPlacement* const card = FirstOf(player))
        card->SetUpUI(MoveManager::Instance()->GetMoveList(player)->MovesCount(), card->_moveSet, player,
                      card->_isOnePlayer);
}

void MoveUIPlacement::SetUpUI(int index, const Ref<CharacterMovementState>& move, int playerNum, bool isOnePlayer) {
    Owner().SetLocalScale({1, 1, 0});
    _playerIndex = playerNum;
    _indexNumber = index;
    _moveSet = move;
    _isOnePlayer = isOnePlayer;
    if (_icon) _icon->SetPicture(move->iconNew());
    if (ui::Image* const back = GetComponent<ui::Image>())
        if (playerNum < static_cast<int>(_playerColors.size()))
            back->SetColour(_playerColors[static_cast<size_t>(playerNum)]);
    if (UpgradeManager* const upgrades = UpgradeManager::Find()) upgrades->SwitchOffCardDescription(playerNum);
    // The cards are siblings in the order of the list, so the index is the place on the bar as
    // well.
    Owner().SetSiblingIndex(static_cast<size_t>(index));
    MoveUIManager::Instance()->MoveUpForPlacement(isOnePlayer ? 500 : 300, playerNum, *this);
}

void MoveUIPlacement::OnFrame() {
    // The hero is looked for until he has an input. The frame that finds it does nothing else, so
    // keys are read from the next one on.
    if (!_input) {
        if (const Unit* const hero = UnitManager::FindHero(_playerIndex)) _input = hero->PlayerInput();
        return;
    }
    SceneObject* const card = IsNext() ? &Owner() : nullptr;
    _hand.Finds(card);
    // What took the card, or refused another one, does not place it too.
    const bool submits = _input->PressSubmit() && _hand.Presses(card);
    if (!card) return;
    // Steering goes before placing, so a step and a press in the same frame place the card where
    // the step has put it.
    if (_input->steers < 0) DecreaseIndex();
    if (_input->steers > 0) IncreaseIndex();
    if (submits) PlaceMove();
}

void MoveUIPlacement::DecreaseIndex() {
    if (_indexNumber > 0) Owner().SetSiblingIndex(static_cast<size_t>(--_indexNumber));
}

void MoveUIPlacement::IncreaseIndex() {
    if (static_cast<int>(Owner().SiblingIndex()) < _indexNumber) return;
    ++_indexNumber;
    const size_t last = Owner().Parent() ? Owner().Parent()->ChildCount() - 1 : 0;
    Owner().SetSiblingIndex(std::min(static_cast<size_t>(_indexNumber), last));
}

// To the card that the finger is nearest to.
void MoveUIPlacement::OnDrag(const PointerEvent& finger) {
    if (!IsNext()) return;
    const SceneObject& bar = *Owner().Parent();
    const auto distance = [&](size_t place) {
        return glm::distance(Vec2(bar.Child(place).Position()), finger.position);
    };
    // Starts from its own place and asks for a strictly nearer one, so at equal distances the card
    // stays.
    size_t nearest = Owner().SiblingIndex();
    for (size_t i = 0; i < bar.ChildCount(); ++i)
        if (distance(i) < distance(nearest)) nearest = i;
    if (nearest == Owner().SiblingIndex()) return;
    _indexNumber = static_cast<int>(nearest);
    Owner().SetSiblingIndex(nearest);
}

void MoveUIPlacement::OnClick(const PointerEvent& finger) {
    if (!finger.isDrag && IsNext()) PlaceMove();
}

void MoveUIPlacement::PlaceMove() {
    // The list comes first: ResetSinglePlayersMoveListUI makes the new cards from it.
    MoveManager::Instance()->AddMoveAtIndex(*_moveSet, _indexNumber, _playerIndex);
    Destroy(&Owner());  // from now on it is not among the open ones
    MoveUIManager& bars = *MoveUIManager::Instance();
    // The dead have clicked, too: of two, the other one may still choose.
    if (PauseMenuContoller::HaveAllClicked() && !IsAnyOpen() && !bars.IsAnybodyChoosing()) {
        Experience::EndPromotion();
        if (UpgradeManager* const upgrades = UpgradeManager::Find())
            upgrades->upgradeScreenStates = UpgradeScreenStates::Normal;
    }
    bars.ResetSinglePlayersMoveListUI(_playerIndex);
    EffectSoundBankExtenstions::Play(_clickSound, Owner().Position());
    if (PassiveManager* const passives = PassiveManager::Find()) passives->CalculateHeroMaxHealth();
    // Before BeginFor, which raises the bar again if another move of this player is waiting.
    bars.MoveDown(_playerIndex);
    BeginFor(_playerIndex);
}

}  // namespace game
