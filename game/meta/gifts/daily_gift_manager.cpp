/*
 * Runs the daily gifts from learning the date to paying out. AskForTime gets the time from the
 * internet or falls back on the device's clock, and OnTimeReady then tells the listeners to
 * redraw. Claim moves the calendar on and either unlocks a hero or writes down a debt, which
 * Reward pays once, single or threefold. After that, HasVideoBonus and GrantVideoBonus allow the
 * same gift once more. Progress and debt live in the profile and GamePrefs, so a claim cut short
 * is settled by the next OnStart.
 */
#include "game/meta/gifts/daily_gift_manager.h"

#include <charconv>
#include <optional>

#include "game/foundation/event_dispatcher.h"
#include "game/meta/gifts/daily_gift_config.h"
#include "game/meta/gifts/daily_gift_ui.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/online/firebase_init.h"
#include "game/online/funnel_analytics.h"
#include "game/online/internet_time.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_control.h"

namespace game {

// The whole text has to be a number that fits an int: "250" gives 250, while "250x", an empty text
// and an overflow give nothing.
static std::optional<int> WholeNumber(const std::string& text) {
    int number = 0;
    const char* const end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
}

// ---- what the profile knows of it

static std::chrono::local_days DayOf(LocalTime time) {
    // Days are compared by the calendar and not by 24 hours, so a claim at 23:50 allows the next
    // one at 00:10.
    return std::chrono::floor<std::chrono::days>(time);
}

void DataManager::SaveTimeDailyGift() {
    dateLastTimeGift = DateTimeNow;
    GamePrefs::SetString(SavedKeys::timeGift, DateText(DayOf(dateLastTimeGift)));
}

bool DataManager::CheckDailyGiftNew() const {
    constexpr int gifts = 14;
    // A DateTimeNow still at its default means that no time has come in yet, and until then no
    // gift is ready.
    return DateTimeNow != LocalTime() && DayOf(DateTimeNow) > DayOf(dateLastTimeGift) && DailyGift() < gifts;
}

// ---- the day

void DailyGiftManager::OnCreate() {
    instance = this;
    if (DataManager* const profile = DataManager::Find(); profile && !profile->fetchInternetTime)
        profile->fetchInternetTime = InternetTime::Fetch;
    DailyGiftConfig::Refresh();
    // Each entry learns its place in the calendar, counted from 0 as Claim expects it.
    for (size_t i = 0; i < listUI.size(); ++i)
        if (listUI[i]) listUI[i]->index = static_cast<int>(i);
}

void DailyGiftManager::OnStart() {
    DataManager* const profile = DataManager::Find();
    Show(false);
    HidePopupRewardX3();
    if (!profile) return;
    Reward(1);  // that was claimed when the program ended
    profile->LoadTimeWorking();
    AskForTime();
}

// He left the game open, and may be back on another day.
void DailyGiftManager::OnAppPause(bool isPaused) {
    // Before the first answer, the question from OnStart is still to be asked or under way, so no
    // second one is sent.
    if (!isPaused && _timeReady && DataManager::Find()) AskForTime();
}

void DailyGiftManager::AskForTime() {
    // Noted when asking and not when answered, so a slow or failed request is not repeated by
    // OnFrame until an hour has gone by.
    _askedAt = GameClock::RealtimeAsDouble();
    StartRoutine(DataManager::Instance()->GetInternetTime(
        [this] {
            // The last claim is put right before OnTimeReady, so that the listeners already judge
            // the day by the mended date.
            ForgetFutureClaim();
            DataManager::Instance()->CaculatorTimeWorking();
            OnTimeReady();
        },
        [this] {
            DataManager::Instance()->DateTimeNow = GameClock::Now();
            DataManager::Instance()->DateTimeNowIsDeviceClock = true;
            // Nobody knows how long the hero has worked since. What was counted before waits all the same.
            if (SkinHeroManager::IsWorkingActive()) DataManager::Instance()->CaculatorRewardWorking();
            OnTimeReady();
        }));
}

// The device's clock may have run ahead when it had to do; nobody is to wait for years.
void DailyGiftManager::ForgetFutureClaim() {
    DataManager& profile = *DataManager::Instance();
    // With a claim stored for the 12th and a true date of the 10th, the claim is moved to the
    // 10th, and the next gift is ready on the 11th instead of the 13th.
    if (DayOf(profile.dateLastTimeGift) > DayOf(profile.DateTimeNow)) profile.SaveTimeDailyGift();
}

void DailyGiftManager::OnTimeReady() {
    _timeReady = true;
    checkNoti = true;
    EventDispatcherExtension::PostEvent(this, EventID::SetupDailyGift);
}

void DailyGiftManager::OnFrame() {
    if (!DataManager::Find()) return;
    constexpr double hour = 3600;  // as work is paid
    const bool isLongAgo = GameClock::RealtimeAsDouble() - _askedAt >= hour;
    if (_timeReady && isLongAgo) AskForTime();  // nothing pauses a game that is left in front of other windows
    // The mark lights for a gift that is ready or for a video bonus still open, but not before the
    // first answer about the time.
    if (checkNoti && pointNoti) pointNoti->SetActive(DataManager::Instance()->CheckDailyGiftNew() || HasVideoBonus());
}

// ---- the calendar

void DailyGiftManager::Show(bool b) {
    if (popup) popup->SetActive(b);
    if (b) EventDispatcherExtension::PostEvent(this, EventID::SetupDailyGift);  // it may have become another day
    if (b) FirebaseInit::PostEventCustom("ShowDailyGift");
}

bool DailyGiftManager::ShouldAutoShow() const {
    const DataManager* const profile = DataManager::Find();
    if (_autoShownThisSession || !profile || !profile->CheckDailyGiftNew()) return false;
    const bool isNewPlayer = profile->DailyGift() == 0 && profile->DaysSinceInstall() == 0;
    // On the day of installing, with nothing claimed yet, the calendar waits until showPopup is
    // above 0. For everybody else it comes up only while that is still 0.
    return isNewPlayer ? profile->showPopup > 0 : profile->showPopup == 0;  // who is new plays first
}

void DailyGiftManager::AutoShow() {
    _autoShownThisSession = true;
    Show(true);
    if (DataManager::Find()) FunnelAnalytics::DailyGiftAutoShown(DataManager::Instance()->DailyGift() + 1);
}

// ---- a claim

void DailyGiftManager::Claim(int index) {
    DataManager* const profile = DataManager::Find();
    // Only the next day in line can be claimed, and only once a day. A second tap fails, since
    // both the count and the date have moved on by then.
    if (!profile || index != profile->DailyGift() || !profile->CheckDailyGiftNew() || GamePrefs::IsSandboxed()) return;
    const DailyData gift = profile->listDailyData.at(static_cast<size_t>(index));
    // Indices 6 and 13, the last day of each week, bring a hero instead of something to count.
    const bool isHeroDay = index % 7 == 6;
    // The 1 opens the video bonus for this gift; GrantVideoBonus sets it back to 0.
    profile->SetFreeVideoDailyGift(1);
    FunnelAnalytics::DailyRewardClaimed(index + 1, "normal", gift.type);
    profile->SaveTimeDailyGift();
    profile->SetDailyGift(index + 1);
    if (!isHeroDay) {  // on the disk together with the claim: whenever the program ends, it is paid once
        GamePrefs::SetInt(SavedKeys::giftOwedType, static_cast<int>(gift.type));
        // A value that is no whole number is owed as 0, which Reward takes for no debt.
        GamePrefs::SetInt(SavedKeys::giftOwed, WholeNumber(gift.value).value_or(0));
    }
    // Index 6 unlocks hero 2, and index 13 hero 3.
    const size_t hero = index < 7 ? 2 : 3;
    if (isHeroDay && hero < profile->listHeroData.size()) {
        profile->listHeroData[hero].SetStatus(1);
        profile->SetCurrentHero(static_cast<int>(hero));
    }
    GamePrefs::Save();
    EventDispatcherExtension::PostEvent(this, EventID::SetupDailyGift);
    if (!isHeroDay) return ShowPopupRewardX3(gift.type, gift.value, gift.icon);
    if (SkinHeroManager::Find() && SkinHeroManager::Instance()->heroMain)
        SkinHeroManager::Instance()->heroMain->SetHeroNew(profile->CurrentHero());
    if (MenuControl::Find()) MenuControl::Instance()->SetAvatarHero();
}

void DailyGiftManager::ShowPopupRewardX3(TypeReward type, const std::string& value, Ref<Picture> icon) {
    Show(false);
    if (popupX3) popupX3->SetActive(true);
    if (textX1) textX1->SetText(DailyGiftConfig::Label(type, value));
    // For a value of "250" this shows "+750"; a text that is no number counts as 0.
    if (textX3) textX3->SetText(DailyGiftConfig::Label(type, std::to_string(3 * WholeNumber(value).value_or(0))));
    for (const Ref<ui::Image>& image : {iconX1, iconX3})
        if (image) image->SetPicture(icon);
}

void DailyGiftManager::HidePopupRewardX3() {
    if (popupX3) popupX3->SetActive(false);
}

void DailyGiftManager::X1Reward() {
    Reward(1);
    FirebaseInit::PostEventCustom("DailyRewardX1");
}

void DailyGiftManager::X3Reward() {
    FirebaseInit::PostEventCustom("DailyRewardX3");
    if (!MaxManager::Find()) return;
    // Paid also when the menu is gone by the end of the video.
    MaxManager::Instance()->ShowRewardedVideo([] { Reward(3); }, {}, "Daily Gift X3");
}

// What is owed, and nothing when it has been paid: a second tap or a late video finds it settled.
void DailyGiftManager::Reward(int times) {
    if (instance) instance->HidePopupRewardX3();
    const int owed = GamePrefs::GetInt(SavedKeys::giftOwed);
    // In a sandboxed game the debt is not touched, so it can still be paid later.
    if (owed <= 0 || GamePrefs::IsSandboxed()) return;
    const TypeReward type = static_cast<TypeReward>(GamePrefs::GetInt(SavedKeys::giftOwedType));
    GamePrefs::DeleteKey(SavedKeys::giftOwed);  // before the payment, which may save by itself
    GamePrefs::DeleteKey(SavedKeys::giftOwedType);
    DailyGiftConfig::Grant(type, times * owed);
    GamePrefs::Save();
}

// ---- once more

static const DailyData* LastClaimed(const DataManager& profile) {
    // DailyGift counts the days claimed, so the last one lies one index below: after 3 claims it
    // is index 2. With no claims, or a count beyond the list, there is none.
    const int day = profile.DailyGift();
    return day > 0 && day <= std::ssize(profile.listDailyData) ? &profile.listDailyData[static_cast<size_t>(day - 1)]
                                                               : nullptr;
}

bool DailyGiftManager::HasVideoBonus() {
    const DataManager* const profile = DataManager::Find();
    // The offer ends as soon as the next gift is ready, and heroes are never given twice.
    if (!profile || profile->FreeVideoDailyGift() != 1 || profile->CheckDailyGiftNew()) return false;
    const DailyData* const last = LastClaimed(*profile);
    return last && last->type != TypeReward::Skin;
}

void DailyGiftManager::GrantVideoBonus(const DailyData& data, int day) {
    const std::optional<int> value = WholeNumber(data.value);
    DataManager* const profile = DataManager::Find();
    // An unreadable value ends the call before the bonus is used up.
    if (!value || !profile || profile->FreeVideoDailyGift() != 1 || GamePrefs::IsSandboxed()) return;
    // Spent before the payment, so a second call finds 0 and pays nothing.
    profile->SetFreeVideoDailyGift(0);
    DailyGiftConfig::Grant(data.type, *value);
    GamePrefs::Save();
    FunnelAnalytics::DailyRewardClaimed(day, "bonus_video", data.type);
    if (instance) EventDispatcherExtension::PostEvent(instance.Get(), EventID::SetupDailyGift);
}

}  // namespace game
