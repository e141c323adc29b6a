/*
 * Runs the card of one move: it shows the move at moveIndex of its list and lets a player choose
 * it for an upgrade, a purge or a swap. Each frame OnFrame finds the hero if need be, then colours
 * the card by whose turn it is and updates the ammo bar. A choice goes from OnSelect, which
 * enlarges the card, to Take or OnSubmit, which act by the state of the UpgradeManager and by
 * whether a mutation is on. The picks of a swap are kept in that screen, not in the cards, so all
 * cards see the same two.
 */
#include "game/progression/move_ui.h"

#include "engine/core/data.h"
#include "engine/core/tween.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/mutate_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"

namespace game {

// A stop is a list of two, first the place and then the colour. Anything else leaves the value as
// it was.
void ReadValue(const Data& data, ColourStop& value) {
    if (!data.ExpectList(2)) return;
    ReadValue(data.Item(0), value.at);
    ReadValue(data.Item(1), value.colour);
}

// Expects the stops in rising order. With stops at 0 and 0.5, a share of 0.25 gives the colour
// halfway between them. Below the first stop its colour holds, beyond the last one the last;
// without stops it is the default colour.
static Colour At(const std::vector<ColourStop>& stops, float share) {
    if (stops.empty()) return {};
    for (size_t i = 1; i < stops.size(); ++i)
        if (share < stops[i].at) {
            const ColourStop &from = stops[i - 1], &to = stops[i];
            // Two stops at the same place would divide by zero, so the later colour is taken.
            const float t = to.at > from.at ? Clamp01((share - from.at) / (to.at - from.at)) : 1;
            return Lerp(from.colour, to.colour, t);
        }
    return stops.back().colour;
}

static UpgradeManager* Screen() {
    return UpgradeManager::Find();
}
static UpgradeScreenStates State() {
    // Without a screen the state is Normal. Any other state therefore proves that there is a
    // screen, and the code below relies on that when it uses Screen() unchecked.
    return Screen() ? Screen()->upgradeScreenStates : UpgradeScreenStates::Normal;
}
static bool IsMutation() {
    const MutateManager* const mutation = MutateManager::Find();
    return mutation && mutation->isMutation;
}

// None when the list has become shorter than this card's index, or before there is a list, so
// callers have to check. The list owns the move and may destroy it; don't keep the pointer.
MoveObject* MoveUI::Shown() const {
    return _moveList && moveIndex >= 0 && moveIndex < _moveList->MovesCount()
               ? _moveList->moves[static_cast<size_t>(moveIndex)].Get()
               : nullptr;
}

// ---- how it looks

void MoveUI::OnCreate() {
    HideX();
    if (_upgradedLabel) _upgradedLabel->Owner().SetActive(false);
    if (_swapPickLabel) _swapPickLabel->Owner().SetActive(false);
}

void MoveUI::OnStart() {
    _backgroundImage = GetComponent<ui::Image>();
    ShowAmmoBar(Shown() && Shown()->maxAmmo > 0);
    SetSelectableMove();
    SetUpCard();
}

void MoveUI::OnFrame() {
    if (isAnimation) UpdateCardNew();
    // SetSelectableMove only starts the wait. The control itself is switched on here, once
    // CanInteract() allows it.
    if (_selectable && CanInteract() && !_selectable->IsEnabled()) _selectable->SetEnabled(true);
    if (!hero)  // he may come later, or come back
        if (const Unit* const unit = UnitManager::FindHero(playerNumber)) hero = unit->Movement();
    if (!hero) return;
    UpdateColors();
    UpdateAmmoBar();
}

void MoveUI::UpdateColors() {
    const int count = _moveList ? _moveList->MovesCount() : 0;
    const int next = hero->CurrentlyPerformingMoveOrMoveIndex();
    const MoveUIManager* const bars = MoveUIManager::Find();
    const bool isChoiceDue = Time::Scale() < 0.5f && bars && bars->IsChoiceDue();
    // The hero's count runs on past the end: 7 with 3 moves lights card 1. An empty list has to
    // skip the remainder, which would divide by zero.
    const bool isNext = !PauseMenuContoller::IsOpen() && moveIndex == (count > 0 ? next % count : next);
    const bool isLit = isNext || isChoiceDue;
    NameReel(isChoiceDue && _ammoBarHidden && !isAnimation);  // below there is no room for names
    const Unit* const unit = _moveList ? _moveList->heroUnit.Get() : nullptr;
    const int player = unit && unit->PlayerInput() ? unit->PlayerInput()->_playerNumber : playerNumber;
    // Places in moveBackgroundUI: 0 for an ordinary card, 1 for a lit one of player 0, 2 for
    // player 1, and 3 for a lent move that isn't lit. A place that the list doesn't have leaves
    // the colour alone.
    const size_t colour = isLit ? static_cast<size_t>(player + 1) : Shown() && Shown()->isTemporary ? 3 : 0;
    if (_backgroundImage && colour < moveBackgroundUI.size()) _backgroundImage->SetColour(moveBackgroundUI[colour]);
    // What has been picked keeps its size, and so does what just jumps into the bar.
    if (!hasIncreased && !Tween::IsRunning(Owner()))
        Owner().SetLocalScale(isLit ? Vec3(1.14f, 1.14f, 0) : Vec3(1, 1, 0));
}

void MoveUI::NameReel(bool on) {
    // Called every frame, so it goes on only when the label has to change; the text is written at
    // that moment alone.
    if (!_reelLabel || _reelLabel->Owner().IsActive() == on) return;
    _reelLabel->Owner().SetActive(on);
    const CharacterMovementState* const rolled = on ? move() : nullptr;
    _reelLabel->SetText(rolled ? rolled->moveName : "");
}

void MoveUI::ShowAmmoBar(bool on) {
    // The parent is switched, so that the frame around the bar goes with it. Only the first bar is
    // ever shown.
    for (size_t i = 0; i < ammoBar.size(); ++i)
        if (SceneObject* const bar = ammoBar[i] ? ammoBar[i]->Owner().Parent() : nullptr) bar->SetActive(on && i == 0);
}

void MoveUI::UpdateAmmoBar() {
    const MoveObject* const move = Shown();
    if (!move) {
        UpdateCanBePerformed();
        return;
    }
    const bool isShown = move->maxAmmo > 0 && !_ammoBarHidden && Time::Scale() >= 0.5f;
    // Has to be read before ShowAmmoBar changes it. A bar that has just appeared empty then makes
    // no sound.
    const bool wasShown = !ammoBar.empty() && ammoBar[0] && ammoBar[0]->Owner().IsActiveInHierarchy();
    ShowAmmoBar(isShown);
    if (isShown && !ammoBar.empty() && ammoBar[0]) {
        // isShown includes maxAmmo > 0, so this never divides by zero.
        const float share = static_cast<float>(move->currentAmmo) / static_cast<float>(move->maxAmmo);
        // The scale still holds the share of the last frame. Going from 1 of 6 to 0 plays the
        // sound once; on the next frame the scale is 0 already.
        if (wasShown && share <= 0 && ammoBar[0]->Owner().LocalScale().x > 0)
            EffectSoundBankExtenstions::Play(_emptySound, Owner().Position());
        ammoBar[0]->Owner().SetLocalScale({share, 1, 1});
        ammoBar[0]->SetColour(At(move->isTemporary ? temporaryGradient : gradient, share));
    }
    // While cards are being chosen, the X isn't renewed from here. Moves without ammunition get
    // theirs from UpdateValues.
    if (move->maxAmmo > 0 && !IsMutation() && State() == UpgradeScreenStates::Normal) UpdateCanBePerformed();
}

void MoveUI::UpdateCanBePerformed() {
    if (!hero || !unavailableX) return;
    const MoveObject* const move = Shown();
    const Unit* const unit = hero->GetComponent<Unit>();
    // An empty place and a dead hero count as unable, so both show the X.
    const bool can =
        move && unit && unit->Health()->IsAlive() && hero->CanPerformThisMove(*move->characterMovementState, moveIndex);
    unavailableX->SetActive(!can);
}

void MoveUI::UpdateValues() {
    // The icon changes when the move is swapped for another one, so this has to be called after
    // that, as MarkAsUpgraded does.
    if (moveImage && Shown()) moveImage->SetPicture(Shown()->icon);
    UpdateCanBePerformed();
}

void MoveUI::SetPictureSize(Vec2 size, float scale) {
    for (const Ref<ui::Image>& image : iconPlaceHolder)
        if (image) {
            image->GetRect().SetSize(size);
            image->Owner().SetLocalScale(Vec3(scale));
        }
}

void MoveUI::HideAmmoBar(bool hideBar) {
    // UpdateAmmoBar runs every frame and would bring the bar back without this flag. It also makes
    // room for the name in UpdateColors.
    _ammoBarHidden = hideBar;
    ShowAmmoBar(!hideBar && Shown() && Shown()->maxAmmo > 0);
}

void MoveUI::HideX() {
    if (unavailableX) unavailableX->SetActive(false);
}

void MoveUI::ShowADS(bool b) {
    if (iconADS) iconADS->SetActive(b);
}

void MoveUI::ShowBorder(bool on) {
    if (cardBorder) cardBorder->SetActive(on);
}

// Takes off the marks of a swap but leaves the size and the screen's two picks alone; who unpicks
// a card has to clear its slot as well.
void MoveUI::ClearMark() {
    if (_backgroundImage) _backgroundImage->SetMaterial(nullptr);
    ShowBorder(false);
    if (_swapPickLabel) _swapPickLabel->Owner().SetActive(false);
}

void MoveUI::ClearPick() {
    ClearMark();
    Owner().SetLocalScale({1, 1, 0});
}

// ---- being chosen

bool MoveUI::HasUpgrade() const {
    // isUpgraded keeps a card from being improved twice in one go, even when its new move could be
    // upgraded again.
    return IsMutation() && !isUpgraded && Shown() && Shown()->characterMovementState->combinedMove;
}

bool MoveUI::CanBeChosen() const {
    // On the upgrade screen only the cards of the player whose turn it is can be chosen. Outside
    // it a mutation opens the cards of every player.
    return State() != UpgradeScreenStates::Normal ? playerNumber == Screen()->chooser : IsMutation();
}

void MoveUI::SetSelectableMove() {
    if (!_selectable) return;
    if (!CanBeChosen() || !Owner().IsActiveInHierarchy()) {
        SwitchOff();
    } else if (!IsToReact() && !isUpgraded) {
        ReactAfter(0.5f);  // the control follows then
    }
}

void MoveUI::SwitchOff() {
    // Disabling the control alone wouldn't last: OnFrame switches it on again as long as
    // CanInteract() holds.
    StopReacting();
    if (_selectable) _selectable->SetEnabled(false);
}

void MoveUI::MarkAsUpgraded() {
    // From here on OnSelect and SetSelectableMove turn the card away. The move must have been
    // replaced before, or UpdateValues shows the old picture.
    isUpgraded = true;
    UpdateValues();
    if (_upgradedLabel) _upgradedLabel->Owner().SetActive(true);
    SwitchOff();
    ShowBorder(false);
}

void MoveUI::OnSelect() {
    if (isUpgraded || !CanBeChosen()) return;
    if (!hasIncreased) {
        // The card picked before is let go first, so that only the new one is large.
        if (Screen()) Screen()->DeSelectCard();
        // Unscaled, because the game may be slowed down or stopped while a player chooses.
        Tween::Scale(Owner(), {1.25f, 1.25f, 0}, 0.0025f).Unscaled();
        hasIncreased = true;
        ShowBorder(true);
        EffectSoundBankExtenstions::Play(IsMutation() ? _mutateHover : _hoverOverSound, Owner().Position());
        // Who took a move that can't become better, or has to stay, would have spent his promotion on nothing.
        const bool isWorthIt =
            State() == UpgradeScreenStates::Purge ? Screen()->CanSpare(moveIndex) : !IsMutation() || HasUpgrade();
        // A swap has a button of its own that needs two picks, and with several players this one
        // isn't used.
        if (Screen() && State() != UpgradeScreenStates::Swap && !PauseMenuContoller::SeveralPlay())
            Screen()->ShowButtonSelectCard(isWorthIt, this);
    }
    if (IsMutation()) MutateManager::Instance()->ShowUI(moveIndex, playerNumber);
}

// One player's screen remembers its pick, and shrinks it when there is another one. Of those to be swapped two stay
// large, and two players have a cursor each.
void MoveUI::OnDeselect() {
    // In a swap a card shrinks unless it is one of the two picks. Otherwise it shrinks only when
    // several play.
    if (State() == UpgradeScreenStates::Swap ? !IsSwapPick() : PauseMenuContoller::SeveralPlay()) DeselectCard();
}

// Keys: on to the button that takes it. Of those to be swapped, only the second brings it.
void MoveUI::OnSubmit() {
    if (State() == UpgradeScreenStates::Swap) HandleSwapPick();
    if (CanBeChosen() && Screen()) Screen()->FocusSelectButton();
}

void MoveUI::DeselectCard() {
    if (!hasIncreased) return;
    Tween::Scale(Owner(), {1, 1, 0}, 0.0025f).Unscaled();
    // Gives the size back to UpdateColors, which leaves it alone while this is set.
    hasIncreased = false;
    HideX();
    ShowBorder(false);
}

// False when it has no better version.
bool MoveUI::Upgrade(int player) {
    if (!HasUpgrade()) return false;
    if (Screen() && Screen()->isOK == 2)
        MutateManager::Instance()->MutateMoveNew(moveIndex, *this, player);
    else
        MutateManager::Instance()->MutateMove(moveIndex, *this, player);
    return true;
}

void MoveUI::OK() {
    // Falls back on the ordinary pick when there is nothing to upgrade.
    if (!Upgrade(playerNumber)) Pick::OK();
}

void MoveUI::Take(int player, bool isOnePlayer) {
    const UpgradeScreenStates state = State();  // a purge ends it
    if (state == UpgradeScreenStates::Purge) {
        EffectSoundBankExtenstions::Play(_clickSound, Owner().Position());
        Screen()->PurgeMove(moveIndex);
    }
    if (state == UpgradeScreenStates::Swap) {
        // A swap comes before Upgrade, so a card picked for it is never upgraded by the same
        // press.
        HandleSwapPick();
    } else if (Upgrade(player)) {
        EffectSoundBankExtenstions::Play(_mutateClick, Owner().Position());
        // With several players, only the cursor of the one who has chosen moves away from this
        // card.
        if (!isOnePlayer) MoveUIManager::Instance()->LeaveTo(nullptr, Owner(), player);
        if (isOnePlayer && P2PMode::Active) Screen()->ClosePromotionPopup();
    } else if (isOnePlayer && Screen()->isOK == 2) {
        Screen()->isOK = 0;
    } else if (MutateManager* const mutation = MutateManager::Find();
               mutation && isOnePlayer && !MoveUIPlacement::IsAnyOpen()) {
        // Reached when the move has no better version; a placement that is still open holds it
        // back.
        mutation->MutateMoveMax();
    }
    ShowBorder(false);
}

bool MoveUI::IsSwapPick() const {
    return Screen() && (Screen()->swapMoves1 == this || Screen()->swapMoves2 == this);
}

void MoveUI::HandleSwapPick() {
    if (!CanInteract() || State() != UpgradeScreenStates::Swap) return;
    UpgradeManager& screen = *Screen();
    // References into the screen: writing to them changes the picks that every card sees.
    Ref<MoveUI>&first = screen.swapMoves1, &second = screen.swapMoves2;
    if (IsSwapPick()) {
        constexpr double untilMeant = 0.3;  // or whoever presses everything twice would never get past this question
        // Picked at 10.0, a press at 10.2 is ignored and one at 10.4 takes the pick back. Real
        // time is used, as game time may be slowed.
        if (Time::UnscaledNow() - _pickedAt < untilMeant) return;
        (first == this ? first : second) = nullptr;
        // The size stays, since the cursor is still here; OnDeselect shrinks the card now that it
        // is no longer a pick.
        ClearMark();
    } else if (first && second) {
        // With both places taken, a third card replaces neither of them.
        ShowBorder(false);
        return;
    } else {
        // The first free place is filled. If MOVE 1 is taken back while MOVE 2 stays, the next
        // card becomes MOVE 1 again.
        const bool isFirst = !first;
        (isFirst ? first : second) = this;
        _pickedAt = Time::UnscaledNow();
        if (_backgroundImage) _backgroundImage->SetMaterial(MoveUIManager::Instance()->selectedMaterial);
        ShowBorder(true);
        if (_swapPickLabel) {
            _swapPickLabel->SetText(isFirst ? "MOVE 1" : "MOVE 2");
            _swapPickLabel->Owner().SetActive(true);
        }
    }
    // Runs after a pick is taken back too, so the button goes away again when one is lacking.
    screen.ShowSwapReadyButton(first && second);
    EffectSoundBankExtenstions::Play(_clickSound, Owner().Position());
}

}  // namespace game
