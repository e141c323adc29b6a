/*
 * Switches the parts of the promotion screen on and off, tells the key focus where to begin, and
 * lays out the row of buttons. The two halves meet in shared state: the layout looks at which
 * buttons are active and at isOK, both of which the methods above it change. The methods that show
 * or hide a button do not move the others, so LayoutButtonRow has to run after them. Most parts
 * are optional references, and a missing one is passed over.
 */
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "engine/ui/hand.h"
#include "engine/ui/screen_shape.h"
#include "engine/window/screen.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/extensions/collection_extensions.h"
#include "game/progression/cards.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/mutate_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/re_roll_button.h"
#include "game/progression/upgrade_card.h"
#include "game/progression/upgrade_manager.h"

namespace game {

using CollectionExtensions::GetAtOrNull;

// The parent of the card row is switched, so whatever stands beside the cards goes with them.
void UpgradeManager::ShowScreen(bool on) {
    if (SceneObject* const screen = upgradeCardsParent ? upgradeCardsParent->Parent() : nullptr) screen->SetActive(on);
}

void UpgradeManager::SetCardDesciption(const std::string& description, int playerInt) {
    Label* const label = GetAtOrNull(cardDescription, playerInt);
    if (!label) return;
    label->SetText(description);
    // The label's parent is the panel around the text; an empty description hides that too, not
    // just the words.
    if (SceneObject* const panel = label->Owner().Parent()) panel->SetActive(!description.empty());
}

void UpgradeManager::SwitchOffCardDescription(int playerInt) {
    if (const Label* const label = GetAtOrNull(cardDescription, playerInt))
        if (SceneObject* const panel = label->Owner().Parent()) panel->SetActive(false);
}

void UpgradeManager::SetTextTitle(bool isADS) {
    for (const Ref<Label>& title : textTitle)
        if (title) title->SetText(isADS ? "ONE MORE PROMOTION!" : "SELECT YOUR PROMOTION!");
}

void UpgradeManager::SetIconADS(bool b) {
    if (upgradeCardsParent)
        for (Cards* const card : upgradeCardsParent->GetComponentsInChildren<Cards>(true)) card->ShowADS(b);
    if (iconADS) iconADS->SetActive(b);
    // Keys may stand on NO THANKS then: whoever presses SELECT twice has not refused another one.
    if (Costly* const price = buttonDenyCard ? buttonDenyCard->GetComponent<Costly>() : nullptr) price->SetEnabled(b);
}

void UpgradeManager::ShowPromotionNoButton() {
    // With several players the buttons and the description stay as they are.
    if (PauseMenuContoller::SeveralPlay()) return;
    if (buttonSelectCard) buttonSelectCard->Owner().SetActive(false);
    if (buttonDenyCard) buttonDenyCard->Owner().SetActive(true);
    SwitchOffCardDescription(0);
}

void UpgradeManager::ShowReRollButton(bool b) {
    ReRollButton* const button = GetReRollButton();
    if (!button) return;
    // The argument is only a wish. At isOK 2 the button stays hidden for everybody; with no
    // re-rolls left it is hidden in P2P mode but still shown outside it.
    const bool isShown = b && isOK < 2 && (!P2PMode::Active || numberOfReRolls > 0);
    button->Owner().SetActive(isShown);
    if (isShown) button->Refresh();
}

ReRollButton* UpgradeManager::GetReRollButton() {
    // Searched from the screen above the card row and then kept; while nothing has been found,
    // each call searches again.
    if (!reRollButton && upgradeCardsParent && upgradeCardsParent->Parent())
        reRollButton = upgradeCardsParent->Parent()->GetComponentInChildren<ReRollButton>(true);
    return reRollButton.Get();
}

// A scale up to 0.1 counts as standing still. At 0 the overlay comes up and the bars keep their
// width; at 0.5 the overlay goes and the bars get 1200, but the ad icons stay until the scale is
// exactly 1. isOK starts again from 0 in each case, which also ends the gaps that LayoutButtonRow
// holds open.
void UpgradeManager::FollowTimeScale(float scale) {
    ShowOverlay(scale <= 0.1f);
    isOK = 0;
    if (scale == 1) SetIconADS(false);
    MoveUIManager* const bars = MoveUIManager::Find();
    if (scale > 0.1f && bars) bars->SetWidth(1200);
}

void UpgradeManager::SetSelectButton(const char* text, bool isForVideo) {
    if (!buttonSelectCard) return;
    SceneObject& button = buttonSelectCard->Owner();
    // The text is expected on the first child; the count is checked before that child is asked
    // for.
    if (Label* const label = button.ChildCount() > 0 ? button.Child(0).GetComponent<Label>() : nullptr)
        label->SetText(text);
    if (_buttonSelectAdsIcon) _buttonSelectAdsIcon->SetActive(isForVideo);
    if (SceneObject* const tick = button.FindChild("Icon")) tick->SetActive(!isForVideo);  // they have one place
}

// ---- keys

void UpgradeManager::BeginAtCards() const {
    const std::vector<SceneObject*> cards = CardsInRow();
    if (!cards.empty()) return EventSystem::SetFirst(cards.front());
    // Where a move has just been upgraded there are no cards, and from that move no key leads on. The way out is chosen
    // only for now: keys that begin there would throw the next promotion away.
    if (const MoveUI* const next = NextUpgrade()) EventSystem::SetFirst(&next->Owner());
    if (buttonDenyCard && buttonDenyCard->Owner().IsActiveInHierarchy()) EventSystem::Select(&buttonDenyCard->Owner());
}

std::vector<SceneObject*> UpgradeManager::CardsInRow() const {
    std::vector<SceneObject*> cards;
    // The card's own switch is asked here, not the whole hierarchy, so the list does not depend on
    // whether the screen above is shown.
    for (SceneObject* const card : upgradeCardsParent->Children())
        if (card->IsActive()) cards.push_back(card);
    return cards;
}

void UpgradeManager::KeysBeginAt(SceneObject& first) {
    EventSystem::SetFirst(&first);
    const MutateManager* const mutation = MutateManager::Find();
    const bool showsItsUpgrade = mutation && mutation->isMutation;  // so it can be taken without a tap on it
    // A choice that already exists is left where it is.
    if (showsItsUpgrade && !EventSystem::Selected()) EventSystem::Select(&first);
}

void UpgradeManager::FocusSelectButton() {
    if (!buttonSelectCard || !buttonSelectCard->Owner().IsActiveInHierarchy()) return;
    SceneObject* const button = &buttonSelectCard->Owner();
    // A move that was thrown away is gone: two quick presses only choose it.
    upgradeScreenStates == UpgradeScreenStates::Purge ? EventSystem::Select(button) : EventSystem::LeadTo(button);
}

// ---- the row of buttons

void UpgradeManager::SetPosBt(float x, float y) {
    // Kept in a member, so that the row can be laid out again without being told its place.
    _rowAnchor = {x, y};
    LayoutButtonRow();
}

static bool IsShown(const SceneObject* object) {
    return object && object->IsActiveInHierarchy();
}
static bool IsShown(const Component* button) {
    return button && IsShown(&button->Owner());
}

// The design has another size for a screen that is higher than wide. It comes back by itself when the device is turned.
void UpgradeManager::CacheDefaultButtonSizes() {
    const Vec2Int screen = Screen::Size();
    const bool isUpright = screen.y > screen.x;
    if (_defaultButtonSizesCached && isUpright == _wasUpright) return;
    _defaultButtonSizesCached = true;
    _wasUpright = isUpright;
    // Fit comes before measuring: LayoutButtonRow has written a size into this very button, and
    // without Fit the old orientation's size would be cached for the new one.
    if (WhenUpright* const other = buttonSelectCard->GetComponent<WhenUpright>()) other->Fit();
    _defaultOkSize = RectTransform::Of(buttonSelectCard->Owner()).Size();
}

// Texts that were written while their button was hidden.
void UpgradeManager::RefreshLegacyText(SceneObject& root) {
    for (Label* const label : root.GetComponentsInChildren<Label>(true)) label->Redraw();
}

void UpgradeManager::LayoutButtonRow() {
    if (!buttonSelectCard || !buttonDenyCard) return;
    struct Place {
        Component* button;
        // A reference to the manager's member, so the assignment at the end of the loop outlives
        // this call although the row is const.
        bool& wasShown;
    };
    // The order here is the order on the screen, from left to right.
    const std::array<Place, 3> row{{{buttonDenyCard.Get(), _denyWasActive},
                                    {buttonSelectCard.Get(), _okWasActive},
                                    {GetReRollButton(), _rerollWasActive}}};
    const auto sizeOf = [&](const Place& place) {
        return place.button == buttonSelectCard.Get() ? _defaultOkSize : _defaultOkSize * noAndRerollSizeRatio;
    };
    // Once he has a card, what goes leaves a gap. Else NO THANKS would come to where he may press SELECT once more.
    const auto hasPlace = [&](const Place& place) {
        return IsShown(place.button) || (isOK > 0 && place.button && IsShown(place.button->Owner().Parent()));
    };
    CacheDefaultButtonSizes();
    // Begins one spacing short, since each button adds one and the last needs none. With spacing
    // 20 and widths 300, 400 and 300 the width is 1040; around anchor 0 the row starts at -520 and
    // the centres lie at -370, 0 and 370.
    float width = -promotionButtonSpacing;
    for (const Place& place : row)
        if (hasPlace(place)) width += sizeOf(place).x + promotionButtonSpacing;
    const RectTransform& model = RectTransform::Of(buttonSelectCard->Owner());
    const Vec3 origin = Owner().LocalPosition();
    float x = _rowAnchor.x - width / 2;
    for (const Place& place : row) {
        const bool isShown = IsShown(place.button);
        if (isShown) {
            SceneObject& object = place.button->Owner();
            RectTransform& rect = RectTransform::Of(object);
            const Vec2 size = sizeOf(place);
            // Anchors, pivot and scale are taken from the select button, so that equal numbers
            // mean equal places for all three.
            rect.SetAnchors({model.AnchorMin(), model.AnchorMax()});
            rect.SetPivot(model.Pivot());
            object.SetLocalScale(buttonSelectCard->Owner().LocalScale());
            rect.SetSize(size);
            // The height counts from the manager's own position, x from the anchor alone, and z
            // stays as it was.
            object.SetLocalPosition({x + size.x / 2, origin.y + _rowAnchor.y, object.LocalPosition().z});
            if (!place.wasShown) RefreshLegacyText(object);
        }
        // This must be the same test as in the sum of widths, or the row would no longer be
        // centred. A hidden button that keeps its place moves x on too.
        if (hasPlace(place)) x += sizeOf(place).x + promotionButtonSpacing;
        place.wasShown = isShown;
    }
}

}  // namespace game
