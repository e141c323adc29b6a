/*
 * Draws one day's card on the gift calendar and answers its press. The SetupDailyGift event and
 * the start of the card both run SetUI, which hides a card outside the current week; for a shown
 * one SetStatus picks the look and whether it can be pressed, then SetType fills in icon and text.
 * SetStatus also leaves its decision in `bonus`, and Onclick goes by that flag alone, so a press
 * does what the card last showed.
 */
#include "game/meta/gifts/daily_gift_ui.h"

#include "game/foundation/event_dispatcher.h"
#include "game/meta/gifts/daily_gift_config.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"

namespace game {

void DailyGiftUI::OnCreate() {
    EventDispatcherExtension::RegisterListener(this, EventID::SetupDailyGift, [this](const std::any&) { SetUI(); });
}

// Null without a profile or for an index outside listDailyData. SetUI hides the card in that case,
// which is why SetType can dereference the result unchecked.
const DailyData* DailyGiftUI::Gift() const {
    const DataManager* const profile = DataManager::Find();
    const bool isThere = profile && index >= 0 && index < std::ssize(profile->listDailyData);
    return isThere ? &profile->listDailyData[static_cast<size_t>(index)] : nullptr;
}

// A week at a time.
void DailyGiftUI::SetUI() {
    // With 6 gifts claimed the cards 0 to 6 show; from the seventh claim on, those from index 7
    // take their place.
    const bool isShown = Gift() && (DataManager::Instance()->DailyGift() < 7) == (index < 7);
    Owner().SetActive(isShown);
    if (!isShown) return;
    SetStatus();
    SetType();
}

void DailyGiftUI::SetCard(Ref<Picture> picture, Colour colour, bool isInteractable) {
    if (!bt) return;
    bt->SetInteractable(isInteractable);
    ui::Image* const card = bt->GetComponent<ui::Image>();
    if (!card) return;
    card->SetPicture(std::move(picture));
    card->SetColour(colour);
}

void DailyGiftUI::SetStatus() {
    if (!DailyGiftManager::Find()) return;
    const DailyGiftManager& calendar = *DailyGiftManager::Instance();
    const DataManager& profile = *DataManager::Instance();
    const int claimed = profile.DailyGift();
    const Colour white{1, 1, 1, 1};
    if (textDay) textDay->SetText("DAY " + std::to_string(index + 1));
    // A redraw can follow any earlier state, so everything goes back to plain first and the
    // branches below change only what differs.
    if (videoFree) videoFree->SetActive(false);
    if (imagePass) imagePass->SetActive(false);
    if (icon) icon->SetAlpha(1);
    SetCard(IsHeroDay() ? calendar.cardDay7 : calendar.cardOff, white, /*isInteractable*/ false);
    // Only the gift claimed last qualifies: with 3 claimed, the card with index 2. This has to be
    // asked before `index < claimed`, which holds for that card too and would dim it.
    bonus = claimed == index + 1 && DailyGiftManager::HasVideoBonus();
    if (bonus)
        SetVideoCard("BONUS");
    else if (index < claimed) {
        if (imagePass) imagePass->SetActive(true);
        if (icon) icon->SetAlpha(0.4f);
    } else if (index == claimed && profile.CheckDailyGiftNew())
        SetCard(IsHeroDay() ? calendar.cardDay7 : calendar.cardOn, white, /*isInteractable*/ true);
    else if (index == claimed && profile.DateTimeNow != LocalTime() && textDay)
        textDay->SetText("TOMORROW");
}

void DailyGiftUI::SetVideoCard(const std::string& label) {
    const DailyGiftManager& calendar = *DailyGiftManager::Instance();
    if (textDay) textDay->SetText(label);
    if (videoFree) videoFree->SetActive(true);
    SetCard(IsHeroDay() ? calendar.cardDay7 : calendar.cardOn, {1, 0.92156863f, 0.015686275f, 1},
            /*isInteractable*/ true);
}

void DailyGiftUI::SetType() {
    const DailyData& gift = *Gift();
    if (icon) icon->SetPicture(gift.icon);
    if (!textValue) return;
    // Index 6 names hero 2 and index 13 names hero 3; a gift of any other kind or day shows its
    // value.
    const bool isHero = gift.type == TypeReward::Skin && IsHeroDay();
    textValue->SetText(isHero ? SkinHeroManager::GetHeroName(index < 7 ? 2 : 3)
                              : DailyGiftConfig::Label(gift.type, gift.value));
}

void DailyGiftUI::Onclick() {
    if (!bonus) {
        if (DailyGiftManager::Find()) DailyGiftManager::Instance()->Claim(index);
        return;
    }
    // The callback gets copies of gift and day, so it needs neither this card nor the list when
    // the video ends.
    if (!MaxManager::Find() || !Gift()) return;
    MaxManager::Instance()->ShowRewardedVideo(
        [gift = *Gift(), day = index + 1] { DailyGiftManager::GrantVideoBonus(gift, day); }, {}, "DailyGift Bonus");
}

}  // namespace game
