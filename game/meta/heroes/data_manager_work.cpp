// What the hired hero earns while the game is closed. A period of work runs from one pay to the next. It is counted by
// a clock that players can't set; what has passed is added up whenever that can be asked.
#include <cstdio>
#include <ctime>

#include "engine/core/random.h"
#include "game/meta/gifts/bonus_reward_piles.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/meta/office/office_bonus.h"
#include "game/save/data_manager.h"

namespace game {

using namespace std::chrono;

static constexpr int MostHours = 8;  // that are paid
static constexpr float Hour = 3600;

// ---- local times and the moments that they stand for: between two of them an hour may be missing or come twice

static seconds Offset(LocalTime time) {
    std::time_t whole = floor<seconds>(time.time_since_epoch()).count();
    std::tm parts{};
    gmtime_r(&whole, &parts);
    parts.tm_isdst = -1;
    return seconds(whole - std::mktime(&parts));
}

static float SecondsBetween(LocalTime from, LocalTime to) {
    return duration<float>((to - Offset(to)) - (from - Offset(from))).count();
}

static std::string RoundTripText(LocalTime time) {
    const local_days day = floor<days>(time);
    const hh_mm_ss clock(time - day);
    const int64_t offset = duration_cast<minutes>(Offset(time)).count();
    char text[48];
    std::snprintf(text, sizeof text, "T%02d:%02d:%02d.%03d0000%c%02d:%02d", int(clock.hours().count()),
                  int(clock.minutes().count()), int(clock.seconds().count()), int(clock.subseconds().count()),
                  offset < 0 ? '-' : '+', int(std::abs(offset) / 60), int(std::abs(offset) % 60));
    return DataManager::DateText(day) + text;
}

void DataManager::LoadTimeWorking() {
    DateTimeWorking = ParseSavedDate(GamePrefs::GetString(SavedKeys::dateWorkingTime), LocalTime());
}

void DataManager::SaveTimeWorking() {
    DateTimeWorking = DateTimeNow;
    GamePrefs::SetString(SavedKeys::dateWorkingTime, RoundTripText(DateTimeWorking));
}

void DataManager::CaculatorTimeWorking() {
    if (DateTimeNowIsDeviceClock) return;
    if (DateTimeWorking == LocalTime()) DateTimeWorking = DateTimeNow;
    const bool works = SkinHeroManager::IsWorkingActive();
    if (works) SetTimeWorking(TimeWorking() + SecondsBetween(DateTimeWorking, DateTimeNow));
    SaveTimeWorking();  // also before there is anything to work at: that time never counts
    if (works) CaculatorRewardWorking();
}

// ---- the pay

static int PaidHours(float worked, int more = 0) {
    return std::clamp(static_cast<int>(worked / Hour) + more, 0, MostHours);
}

static void ShowReward(DataManager& profile, int hours, int minutes) {
    profile.RollHammerWork(hours);
    const int coins = profile.CalcWorkCoin(hours);
    BonusRewardPiles::Show(hours, profile.HammerWork() > 0);
    if (SkinHeroManager::Find()) SkinHeroManager::Instance()->SetUIWorking(hours, coins, profile.HammerWork(), minutes);
}

static int MinutesBeyondHours(float worked) {
    return static_cast<int>(worked / 60) % 60;
}

void DataManager::CaculatorRewardWorking() {
    ShowReward(*this, PaidHours(TimeWorking()), MinutesBeyondHours(TimeWorking()));
}

void DataManager::CaculatorRewardWorkingBonus(int more) {
    const float before = TimeWorking();
    SetTimeWorking(before + Hour * static_cast<float>(more));
    ShowReward(*this, PaidHours(before, more), MinutesBeyondHours(before));
}

void DataManager::ResetTimeWorking() {
    SetTimeWorking(0);
    SetHammerWork(-1);
    GamePrefs::SetInt(SavedKeys::hammerRolledHours, 0);
    // Who came without internet has hours that were not counted yet. They are no part of what he was paid.
    if (!DateTimeNowIsDeviceClock) StartRoutine(GetInternetTime([this] { SaveTimeWorking(); }));
}

static HeroData HiredHero(const DataManager& profile) {
    const int hero = profile.CurrentHero();
    return hero >= 0 && hero < std::ssize(profile.listHeroData) ? profile.listHeroData[static_cast<size_t>(hero)]
                                                                : HeroData();
}

// Each hour has one chance, whenever and however often it is looked at.
void DataManager::RollHammerWork(int hours) {
    const int rolled = GamePrefs::GetInt(SavedKeys::hammerRolledHours);
    if (rolled >= hours) return;
    int won = std::max(0, HammerWork());
    const float chance = HiredHero(*this).hammer + OfficeBonus::TotalHammerChance();
    for (int hour = rolled; hour < hours; ++hour) {
        const float draw = Random::Unit();
        if (draw < chance || chance >= 1) ++won;
    }
    SetHammerWork(won);
    GamePrefs::SetInt(SavedKeys::hammerRolledHours, hours);
}

int DataManager::CalcWorkCoin(int hours) const {
    const HeroData hero = HiredHero(*this);
    const int extra = static_cast<int>(hero.bonus * static_cast<float>(hours / 4));
    const float share = 1 + static_cast<float>(OfficeBonus::TotalCoinPercent()) / 100;
    return RoundToInt(share * static_cast<float>(hero.coin * (hours + extra)));
}

}  // namespace game
