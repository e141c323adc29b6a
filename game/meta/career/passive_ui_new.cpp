/*
 * Shows one card of the career plan, draws the lines that reach it and answers its click. indexL
 * and indexG pick its data out of DataManager's listPassive, which is looked up anew on each use,
 * so both must be set before OnCreate runs. OnCreate places and paints the card, and
 * unlockPassiveClick has it painted again. Pictures, line templates, the info popup and the
 * pressed indexes are shared by the cards through PassiveNewManager, so a click writes its card's
 * text and place into that one popup.
 */
#include "game/meta/career/passive_ui_new.h"

#include "engine/core/tween.h"
#include "game/foundation/event_dispatcher.h"
#include "game/foundation/extensions/string_utils.h"
#include "game/meta/career/passive_new_manager.h"
#include "game/save/data_manager.h"

namespace game {

const PassiveUnit& PassiveUiNew::passiveUnit() const {
    return DataManager::Instance()->listPassive.at(static_cast<size_t>(indexL));
}
// Needs indexL of at least 1: for level 0 the index -1 would turn into a huge size_t, and at()
// throws. SetupLine leaves before that.
const PassiveUnit& PassiveUiNew::passiveUnitB() const {
    return DataManager::Instance()->listPassive.at(static_cast<size_t>(indexL - 1));
}
float PassiveUiNew::scaleCanvas() const {
    return PassiveNewManager::Instance()->ScaleCanvas();
}

void PassiveUiNew::OnCreate() {
    EventDispatcherExtension::RegisterListener(this, EventID::unlockPassiveClick,
                                               [this](const std::any&) { SetUpUI(); });
    if (!DataManager::Find() || !PassiveNewManager::Find()) return;  // a card to be looked at
    SetPos();
    SetUpUI();
}

void PassiveUiNew::OnStart() {
    if (Button* const button = Bg->GetComponent<Button>()) button->Clicked().Add(this, &PassiveUiNew::Onclick);
}

// Levels stand side by side, 350 apart: level 0 at x -700, level 2 at 0, level 4 at 700. The
// height comes from the column for as many cards as the level has, so the second of two cards
// stands at -200 and the second of three at 0.
void PassiveUiNew::SetPos() {
    static const std::vector<float> heights[] = {{0}, {200, -200}, {0, 250, -250}};  // by how many cards there are
    const std::vector<float>& column = heights[std::min(passiveUnit().card.size(), std::size(heights)) - 1];
    Owner().SetLocalPosition({350 * static_cast<float>(indexL) - 700, column.at(static_cast<size_t>(indexG)), 0});
}

void PassiveUiNew::SetUpUI() {
    PassiveNewManager& screen = *PassiveNewManager::Instance();
    const PassiveCards& card = *passiveUnit().card.at(static_cast<size_t>(indexG));
    // Status() holds the index of the level's chosen card, so it can match one indexG at most.
    const bool isChosen = passiveUnit().Status() == indexG;
    Bg->SetEnabled(false);
    for (const Ref<ui::Image>& background : {Bg, Face})
        if (background) background->SetPicture(isChosen ? screen.bgOn : screen.bgOff);
    Icon->SetKeepsAspect(true);
    Icon->SetPicture(isChosen ? card.passiveIcon : card.iconOff);
    // Whether the arrow is active is read again below and in Onclick, as the mark of a card that
    // is on offer, so it has to be set first.
    Arrow->SetActive(DataManager::Instance()->IsPassiveOnOffer(indexL, indexG));
    if (Arrow->IsActive()) screen.SetIsClick(-1);
    SetupLine();
}

// ---- the lines that lead to it

namespace {

// A stroke or an arrow head. The place is in canvas units and is scaled when it is drawn; the
// width counts for strokes alone, since an arrow head keeps the size of its template.
struct Piece {
    Vec2 place;  // from the card
    float width;
    float turn;
    bool isArrow;
};
constexpr Piece Line(float x, float y, float width) {
    return {{x, y}, width, 0, false};
}
// The quarter turn makes the width run up and down, so 225 here is a height.
constexpr Piece Upright(float x, float y, float width) {
    return {{x, y}, width, -90, false};
}
constexpr Piece Head(float x, float y, float turn = 0) {
    return {{x, y}, 0, turn, true};
}

// What to draw between two neighbouring levels, found by how many cards each has. The card with
// index "to" draws the pieces; "from" only helps to decide whether they are lit.
struct Connector {
    size_t cardsBefore, cards;
    int from, to;
    std::vector<Piece> pieces;
};
// Has to stay above Connectors, which copies it while both are initialised in the order they are
// written.
const std::vector<Piece> Straight{Line(-200, 0, 200), Head(-85, 0)};
// Several rows may end at the same card: with two cards before and one here, both {2, 1} rows are
// drawn by card 0. A pair of counts that isn't listed, such as 3 and 2, gets no lines.
const Connector Connectors[] = {
    {1, 1, 0, 0, Straight},
    {2, 2, 0, 0, Straight},
    {2, 2, 1, 1, Straight},
    {1, 2, 0, 0, {Line(-220, 0, 270), Head(-85, 0), Upright(-350, -75, 150)}},
    {1, 2, 0, 1, {Line(-220, 0, 270), Head(-85, 0), Upright(-350, 75, 150)}},
    {1, 3, 0, 0, Straight},
    {1, 3, 0, 1, {Line(-153, 0, 104.5f), Head(-85, 0), Upright(-200, -112.5f, 225), Line(-271, -225, 150)}},
    {1, 3, 0, 2, {Line(-153, 0, 104.5f), Head(-85, 0), Upright(-200, 112.5f, 225), Line(-271, 225, 150)}},
    {2, 1, 0, 0, {Head(0, 85, -90), Line(-146, 200, 300), Upright(0, 150, 100)}},
    {2, 1, 1, 0, {Head(0, -85, 90), Line(-146, -200, 300), Upright(0, -150, 100)}},
    {3, 1, 0, 0, Straight},
    {3, 1, 1, 0, {Line(-213, 250, 134), Upright(-150, 145.5f, 200), Line(-110, 50, 90), Head(-65, 50)}},
    {3, 1, 2, 0, {Line(-213, -250, 134), Upright(-150, -146, 200), Line(-110, -50, 90), Head(-65, -50)}},
};

}  // namespace

void PassiveUiNew::SetupLine() {
    if (indexL == 0) return;
    const PassiveNewManager& screen = *PassiveNewManager::Instance();
    const PassiveUnit &here = passiveUnit(), &before = passiveUnitB();
    for (const Connector& connector : Connectors) {
        if (connector.cardsBefore != before.card.size() || connector.cards != here.card.size() ||
            connector.to != indexG)
            continue;
        // Lit when this card is chosen and the way comes from the chosen card before it. If that
        // level has a single card, its status isn't asked. With two cards before, Status() 1 there
        // and card 0 chosen here, the row from 1 is lit and the row from 0 stays dark.
        const bool isLit = here.Status() == indexG && (before.card.size() == 1 || before.Status() == connector.from);
        for (const Piece& piece : connector.pieces) {
            const Ref<Template>& look = piece.isArrow ? isLit ? screen.arrowPrefabOn : screen.arrowPrefabOff
                                        : isLit       ? screen.linePrefabOn
                                                      : screen.linePrefabOff;
            SceneObject& drawn = look->Copy(screen.lines.Get());
            // Canvas units become world units here: at a scale of 0.5, a piece 200 to the left
            // lies 100 to the left of the card.
            drawn.SetPosition(Owner().Position() + Vec3(piece.place * scaleCanvas(), 0));
            drawn.SetLocalRotation(Euler(0, 0, piece.turn));
            // Only the width changes; the thickness stays that of the template.
            if (RectTransform& rect = RectTransform::Of(drawn); !piece.isArrow)
                rect.SetSizeDelta({piece.width, rect.SizeDelta().y});
        }
    }
}

// ---- pressed

void PassiveUiNew::Onclick() {
    PassiveNewManager& screen = *PassiveNewManager::Instance();
    // The screen's indexL and indexG move only to a card on offer, while indexPressL and
    // indexPressG below follow every click.
    if (Arrow->IsActive()) {
        screen.indexL = indexL;
        screen.indexG = indexG;
    }
    TellAboutIt(Arrow->IsActive());
    PlaceInfo();
    screen.EffectPopupInfo(indexL, indexG);
    screen.indexPressL = indexL;
    screen.indexPressG = indexG;
    screen.SetIsClick(indexL);
    // Ends the tween that pressing or releasing has started, so that two don't pull at the same
    // scale. The sequence finishes at 1, the card's normal size.
    Tween::Stop(Owner());
    Tween::Sequence(Owner()).Then(Tween::Scale(Owner(), 0.8f, 0.2f)).Then(Tween::Scale(Owner(), 1, 0.2f)).Unscaled();
}

// Tells three cases apart besides the offer. With CurrentUpdatePassive() 2 and
// LevelUpgradePassive() 4, level 2 is past, level 3 is neither past nor locked, and level 4 is
// locked.
void PassiveUiNew::TellAboutIt(bool isOnOffer) const {
    const PassiveNewManager& screen = *PassiveNewManager::Instance();
    const DataManager& profile = *DataManager::Instance();
    const PassiveCards& card = *passiveUnit().card.at(static_cast<size_t>(indexG));
    const bool isPast = !isOnOffer && profile.CurrentUpdatePassive() >= indexL;
    const bool isLocked = !isOnOffer && indexL >= profile.LevelUpgradePassive();
    // A past card hides the button; one that is not yet on offer shows it, but it can't be
    // pressed.
    screen.btUnlock->Owner().SetActive(!isPast);
    screen.btUnlock->SetInteractable(isOnOffer);
    screen.textNoteInfo->Owner().SetActive(isLocked);
    // indexL counts from 0 and the player from 1: index 4 reads "LEVEL 5".
    if (isLocked) screen.textNoteInfo->SetText("UNLOCK WHEN YOU REACH LEVEL " + std::to_string(indexL + 1));

    SceneObject& words = screen.textContentInfo->Owner();
    words.SetLocalPosition({words.LocalPosition().x, isOnOffer ? 10.0f : isPast ? -30.0f : 30.0f, 0});
    screen.textContentInfo->SetText(StringUtils::ToUpper(card.description));
    screen.textTitleInfo->SetText(StringUtils::ToUpper(card.GetName()));
    screen.textPriceInfo->SetText(std::to_string(card.price));
}

void PassiveUiNew::PlaceInfo() const {
    const PassiveNewManager& screen = *PassiveNewManager::Instance();
    const bool isBelow = Owner().LocalPosition().y >= 0;  // there is more room
    screen.arrowTop->SetActive(isBelow);
    screen.arrowBot->SetActive(!isBelow);
    // The pivot is put on the edge that faces the card, so the 131 below is the distance to that
    // edge however tall the popup is.
    RectTransform::Of(*screen.popupInfo).SetPivot({0.5f, isBelow ? 1.0f : 0.0f});
    screen.popupInfo->SetPosition(Owner().Position() + Vec3(0, (isBelow ? -131 : 131) * scaleCanvas(), 0));
}

void PassiveUiNew::EffectUIPessDown() {
    Tween::Stop(Owner());
    Tween::Scale(Owner(), 0.8f, 0.2f).Unscaled();
}

// Brings the card back to full size from whatever scale the stopped tween had reached, so a quick
// tap doesn't leave it small.
void PassiveUiNew::EffectUIPressUp() {
    Tween::Stop(Owner());
    Tween::Scale(Owner(), 1, 0.2f).Unscaled();
}

}  // namespace game
