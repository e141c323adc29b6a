/*
 * Runs the career plan: it numbers the cards, places and glides the strip, tells about a card, and
 * takes coins for unlocking one. Choices live in the profile as a status for each level; after a
 * change an event is posted, on which listeners redraw themselves. While isClick holds a level,
 * each frame brings the strip nearer to it, and a press opens or closes no info until it has
 * arrived. The place of the last jump is remembered, so that a strip that was moved since can be
 * told from one that was only put there.
 */
#include "game/meta/career/passive_new_manager.h"

#include "engine/core/tween.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/career/number_passive.h"
#include "game/meta/career/passive_ui_new.h"
#include "game/meta/shop/shop_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/widgets/confetti.h"

namespace game {

void PassiveNewManager::OnCreate() {
    instance = this;
    if (!canvas) canvas = GetComponentInParents<ui::Canvas>();
    for (size_t level = 0; level < listUI.size(); ++level) {
        const PassiveUINewGroup& column = listUI[level];
        for (size_t card = 0; card < column.group.size(); ++card) {
            column.group[card]->indexL = static_cast<int>(level);
            column.group[card]->indexG = static_cast<int>(card);
        }
        // Cards count their level from 0, but the number below a column counts from 1, because
        // there 0 means that none was given.
        column.number->index = static_cast<int>(level) + 1;
    }
    _scroll = timeLine->GetComponentInParents<ScrollView>();
    if (_scroll) _scroll->Moved().Add(this, &PassiveNewManager::MoveScroll);
}

void PassiveNewManager::OnStart() {
    const bool isAskedFor = DataManager::Find() && DataManager::Instance()->isUpgrade;  // at the end of the last run
    Show(isAskedFor);
    if (isAskedFor) CallAfter(0, [this] { SelectSomething(); });  // the menu below it takes the keys when it begins
    SetIsClick(-1);
}

float PassiveNewManager::ScaleCanvas() const {
    return timeLine->LossyScale().x;  // the canvas', and what a narrow screen shrinks the strip by
}

PassiveUiNew* PassiveNewManager::Card(int level, int card) const {
    // Searches by the numbers given at creation. Null for a place without a card is part of the
    // contract: SelectSomething ends its loop on it.
    for (const PassiveUINewGroup& column : listUI)
        for (const Ref<PassiveUiNew>& found : column.group)
            if (found && found->indexL == level && found->indexG == card) return found.Get();
    return nullptr;
}

// ---- opening and closing

void PassiveNewManager::Show(bool b) {
    const DataManager* const profile = DataManager::Find();
    if (!profile) return;
    SetOther();
    HideSomeThings();  // what was told before it was closed
    SetShown(b);
    SetPosTimeline(profile->CurrentUpdatePassive());
    // The closing branch also runs when the scene begins and nobody asked for the plan, since
    // OnStart then passes false.
    b ? SelectSomething() : ShopManager::ShowPopupReturnNew();
}

void PassiveNewManager::ShowLevel(int index) {
    SetOther();
    HideSomeThings();
    SetShown(true);
    SetPosTimeline(index - 4);
    PassiveUiNew* const card = Card(index, 0);
    if (!card) return;
    Select(*card);
    card->Onclick();
}

// Keys go on where they were before.
void PassiveNewManager::SetShown(bool isShown) {
    // ShowLevel can be called while the plan is open. What is selected then is not what was
    // selected before it opened, so the older one is kept.
    if (isShown && !popup->IsActive()) _before = EventSystem::Selected();
    popup->SetActive(isShown);
    if (!isShown && _before) EventSystem::Select(std::exchange(_before, nullptr).Get());
}

// Keys begin there.
void PassiveNewManager::Select(const PassiveUiNew& card) {
    EventSystem::SetFirst(&card.Bg->Owner());
    if (EventSystem::ShowsSelection()) EventSystem::Select(&card.Bg->Owner());
}

// What the player can buy, else what he bought last.
void PassiveNewManager::SelectSomething() {
    const int last = DataManager::Instance()->CurrentUpdatePassive();
    // Nothing bought gives -1, which falls back to the first column here, while the loop below
    // looks at column 0 as the next one. Of several cards with an arrow the last one wins.
    PassiveUiNew* first = Card(std::max(last, 0), 0);
    for (int card = 0; PassiveUiNew* const next = Card(last + 1, card); ++card)
        if (next->Arrow->IsActive()) first = next;
    if (first) Select(*first);
}

float PassiveNewManager::Width() const {
    // With nothing bought (-1) this is 350, one column; with level 2 as the last it is 1400.
    return ColumnWidth * static_cast<float>(DataManager::Instance()->CurrentUpdatePassive()) + 2 * ColumnWidth;
}

void PassiveNewManager::SetOther() {
    // Sets the width at once, also to a smaller one. OnFrame can only widen it, so giving
    // everything back depends on this call.
    bgMove->GetRect().SetSizeDelta({Width(), bgMove->GetRect().SizeDelta().y});
    const float level = static_cast<float>(DataManager::Instance()->LevelUpgradePassive());
    lineNumber->SetLocalPosition({ColumnWidth * level + ColumnWidth, 40, 0});
}

// ---- the strip

// What a narrow screen does not show of the view for which the strip was made.
float PassiveNewManager::Missing() const {
    constexpr float whole = 1920;
    // A view 1600 wide lacks 320; one of 1920 or more lacks nothing.
    return _scroll ? std::max(0.0f, whole - RectTransform::Of(_scroll->Owner()).Size().x) : 0;
}

// With nothing missing, level 5 lies at (2 - 5) * 350 = -1050. With 400 missing only one column
// fits before it, so it lies at 200 + (1 - 5) * 350 = -1200. The first levels share the beginning
// and the last ones share the end, so that the strip does not run past its columns.
float PassiveNewManager::PlaceOf(int level) const {
    const float missing = Missing(), beginning = missing / 2;
    const int before = missing > ColumnWidth ? 1 : 2;  // columns that are seen to the left of it
    if (level <= before) return beginning;
    const bool isLast = level >= static_cast<int>(listUI.size()) - 1 - before;
    return beginning + (isLast ? -5950 - missing : static_cast<float>(before - level) * ColumnWidth);
}

void PassiveNewManager::MoveStrip(float x) {
    const Vec3 place = timeLine->LocalPosition();
    timeLine->SetLocalPosition({x, place.y, place.z});
}

void PassiveNewManager::SetPosTimeline(int i) {
    const RectTransform* const rect = timeLine->GetComponent<RectTransform>();
    // Remembered for HasScrolled: without it a jump would count as scrolling and hide the info.
    _jumpedTo = PlaceOf(i);
    timeLine->SetLocalPosition({_jumpedTo, rect ? -rect->Size().y / 2 : 0, 0});
}

bool PassiveNewManager::HasScrolled() const {
    return std::abs(timeLine->LocalPosition().x - _jumpedTo) > 1;
}

void PassiveNewManager::SetIsClick(int level) {
    isClick = level;
    if (_scroll) _scroll->horizontal = level < 0;  // a finger would fight the glide
}

bool PassiveNewManager::IsAtEnd(float x, int direction) const {
    // The strip moves left to show later levels, so a negative direction ends at the low x. A
    // direction of 0 is never at an end.
    return direction > 0 ? x >= Missing() / 2 : direction < 0 && x <= -7000;
}

void PassiveNewManager::MoveTimeLineDown(int i) {
    valueMove = 0;
    // Stops a running glide, which would otherwise pull against the button in every frame.
    SetIsClick(-1);
    if (!IsAtEnd(timeLine->LocalPosition().x, i)) valueMove = i;
}

void PassiveNewManager::MoveTimeLineUp() {
    valueMove = 0;
}

void PassiveNewManager::OnFrame() {
    if (!DataManager::Find()) return;
    // The screen was turned: who has gone on to another card still sees that one.
    const bool hasTurned = std::exchange(_missing, Missing()) != Missing();
    if (hasTurned && !HasScrolled()) SetPosTimeline(DataManager::Instance()->CurrentUpdatePassive());
    if (const float x = timeLine->LocalPosition().x; valueMove != 0 && !IsAtEnd(x, valueMove))
        MoveStrip(x + static_cast<float>(valueMove));
    // After a purchase the background creeps to its new width: one column of 350 takes 70 frames.
    if (const Vec2 size = bgMove->GetRect().SizeDelta(); size.x < Width())
        bgMove->GetRect().SetSizeDelta({size.x + 5, size.y});
    if (isClick >= 0) Glide();
}

void PassiveNewManager::Glide() {
    const float x = timeLine->LocalPosition().x, left = PlaceOf(isClick) - x;
    // From 100 away it goes 35 twice and stops with 30 left. A strip that was this near from the
    // start never sets isMove, so its arrival opens no info.
    if (std::abs(left) > num) {
        MoveStrip(x + std::copysign(static_cast<float>(num), left));
        isMove = true;
        return;
    }
    SetIsClick(-1);  // it stays where it is: a last small step would only twitch
    EffectPopupInfo();
}

// ---- what is told about a card

// What cannot be seen is not there either, or keys would find its button.
void PassiveNewManager::HideInfo() {
    // A scaling that still runs would go on changing the size after it was set to zero.
    Tween::Stop(*popupInfo);
    popupInfo->SetLocalScale(Zero);
    popupInfo->SetActive(false);
    isShow = false;
}

void PassiveNewManager::MoveScroll(Vec2) {
    if (HasScrolled()) HideInfo();
}

void PassiveNewManager::EffectPopupInfo() {
    if (std::exchange(isMove, false)) EffectPopupInfoShow();
}

void PassiveNewManager::EffectPopupInfo(int level, int card) {
    // During a glide the info waits for the arrival. Otherwise a second press on the same card
    // closes it, and a press on another one opens it anew.
    if (isClick != -1) return;
    if (isShow && level == indexPressL && card == indexPressG)
        EffectPopupInfoHide();
    else
        EffectPopupInfoShow();
}

void PassiveNewManager::EffectPopupInfoShow() {
    HideInfo();
    popupInfo->SetActive(true);
    isShow = true;
    Tween::Scale(*popupInfo, 1, 0.3f).Unscaled().OnComplete([this] { isShow = true; });
    // Only a button that can be pressed takes the keys; for a locked card the selection stays
    // where it was.
    if (EventSystem::ShowsSelection() && btUnlock->IsInteractable()) btUnlock->Select();
}

void PassiveNewManager::EffectPopupInfoHide() {
    Tween::Stop(*popupInfo);
    popupInfo->SetLocalScale(One);
    Tween::Scale(*popupInfo, 0, 0.3f).Unscaled().OnComplete([this] { HideInfo(); });
    // Cleared before the shrinking ends, so that a press in the meantime opens the info again.
    isShow = false;
}

void PassiveNewManager::HideSomeThings() {
    HideInfo();
    // No card has this number, so the next press on the same card counts as a first one and opens
    // its info.
    indexPressG = -1;
    popupDelete->SetActive(false);
}

// ---- buying and giving back

void PassiveNewManager::RedrawAll() {
    // A copy, because destroying a piece may change the list of children that is being walked. The
    // event comes afterwards, or pieces that a listener draws anew would be destroyed too.
    const std::vector<SceneObject*> pieces(lines->Children().begin(), lines->Children().end());
    for (SceneObject* const piece : pieces) Destroy(piece);
    EventDispatcherExtension::PostEvent(this, EventID::unlockPassiveClick);
}

void PassiveNewManager::UnlockPassive() {
    DataManager& profile = *DataManager::Instance();
    if (!profile.IsPassiveOnOffer(indexL, indexG)) return;  // the second tap on a button that is about to go
    const PassiveUnit& level = profile.listPassive.at(static_cast<size_t>(indexL));
    const int price = level.card.at(static_cast<size_t>(indexG))->price;
    // Too few coins lead to the shop, if there is one, and leave the profile as it was.
    if (profile.Coin() < price) {
        if (ShopManager::Find()) ShopManager::Instance()->ClickBtShop(ShopManager::CoinPage);
        return;
    }
    profile.SetCoinBag(DataManager::Sum(profile.CoinBag(), price));
    profile.SetCoin(profile.Coin() - price);
    // Must be set before the redraw, since the listeners read the status. SelectSomething comes
    // last because it looks at the arrows of the cards.
    level.SetStatus(indexG);
    HideSomeThings();
    RedrawAll();
    FirePassiveConfetti(indexL, indexG);
    SelectSomething();
}

void PassiveNewManager::DeleteProcess() {
    if (DataManager::Instance()->CurrentUpdatePassive() == -1) return;
    HideSomeThings();
    textRefun->SetText(
        "ARE YOU SURE YOU WANT TO REMOVE ALL PASSIVE SKILL UPGRADES?\nIF YOU AGREE THE AMOUNT YOU UPGRADE WILL ONLY BE "
        "REFUNDED <color=green>" +
        std::to_string(DataManager::Instance()->GetCountRefun()) + "%</color>");
    popupDelete->SetActive(true);
}

void PassiveNewManager::YesDelete() {
    DataManager& profile = *DataManager::Instance();
    if (profile.CurrentUpdatePassive() == -1) return NoDelete();  // pressed twice: it would use up the better refund
    for (const PassiveUnit& level : profile.listPassive) level.SetStatus(-1);
    // Has to follow the reset of the levels, from which it takes the width and the place of the
    // number.
    SetOther();
    SetPosTimeline(-1);
    NoDelete();
    RedrawAll();
    profile.SetRefun();
}

void PassiveNewManager::NoDelete() {
    popupDelete->SetActive(false);
}

void PassiveNewManager::FirePassiveConfetti(int l, int g) {
    const PassiveUiNew* const card = Card(l, g);
    if (!card) return;
    const Vec3 place = card->Owner().Position();
    const Camera* const camera = canvas ? canvas->Outermost().GetCamera() : nullptr;
    // Without a camera the card's position is taken as a point on the screen as it is.
    Confetti::Burst(camera ? Vec2(camera->WorldToScreen(place)) : Vec2(place));
}

}  // namespace game
