#include "game/save/data_manager.h"

#include <algorithm>
#include <iomanip>
#include <limits>
#include <sstream>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/services/analytics.h"
#include "engine/services/device.h"
#include "engine/services/notifications.h"
#include "engine/window/screen.h"
#include "game/foundation/event_dispatcher.h"

namespace game {

using namespace std::chrono;

// Positions in the list of missions.
enum Mission : size_t {
    BestFloor = 2,
    MinutesPlayed = 3,
    CoinsSpent = 5,
    AdsRemoved = 6,
    HammersSpent = 7,
    HeroesHired = 9
};

// Whoever has nearly all the coins there can be doesn't end up with a debt.
static int Limited(int64_t sum) {
    return static_cast<int>(std::clamp<int64_t>(sum, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

static std::string DateText(local_days day) {
    const year_month_day date(day);
    std::ostringstream text;
    text << std::setfill('0') << std::setw(4) << int(date.year()) << '-' << std::setw(2) << unsigned(date.month())
         << '-' << std::setw(2) << unsigned(date.day());
    return text.str();
}

// ---- its life

void DataManager::OnCreate() {
    Screen::SetVerticalSync(false);
    Screen::SetFrameRate(60);
    if (instance) {
        Destroy(&Owner());
        return;
    }
    instance = this;
    if (!Owner().Parent()) Owner().SurviveSceneSwitch();
    _IsGameStartedForTheFirstTime();
    CountSession();
    LoadTimeDailyGift();
}

void DataManager::OnStart() {
    if (testfloor > 0) SetCurrentLevel(testfloor);
    if (Device::Get().Model().find("iPad") != std::string::npos) scaleCamera = 1.333f;
    RequestNoti();
    Analytics::Get().Send("game_launch", {{"level", int64_t{CurrentLevel()}}, {"chapter", int64_t{CurrentChap()}}});
}

void DataManager::RequestNoti() {
    if (!Notifications::Get().IsAllowed()) Notifications::Get().AskPermission([](bool) {});
    Notifications::Get().AddChannel({"Comeback", "CombackGame", "Generic notifications"});
}

void DataManager::_IsGameStartedForTheFirstTime() {
    // There also when it cannot be read: a damaged profile is no new one.
    if (!GamePrefs::HasKey(SavedKeys::keyGame))
        SetFirstStartValues();
    else if (UpdateVersion() == 0)
        Migrate();
    CompleteFinishedBuildings();
}

void DataManager::SetFirstStartValues() {
    GamePrefs::DeleteAll();
    GamePrefs::SetInt(SavedKeys::keyGame, 0);
    const std::string longAgo = DateText(GameClock::Today() - days(1000));
    GamePrefs::SetString(SavedKeys::timeGift, longAgo);
    GamePrefs::SetString(SavedKeys::dateWorkingTime, longAgo);
    SetCurrentLevel(0);
    SetCurrentHero(0);
    SetMusic(1);
    SetSound(1);
    SetRate(0);
    SetPromotionLevel(1);
    SetHealthMaxBonus(0);
    SetCurrentHP(0);
    SetCoin(100);
    SetDefaultMoves();
    SetRemoveADS(0);
    SetHighLestFloor(0);
    SetEnemiesKilled(0);
    SetEnemiesKillMax(0);
    SetBossKilled(0);
    SetBossKillMax(0);
    SetLevelHero(0);
    for (const PassiveUnit& passive : listPassive) passive.SetStatus(-1);
    if (!listHeroData.empty()) listHeroData[0].SetStatus(1);
    GamePrefs::SetInt(SavedKeys::highestFloorHero, -1);
    SetCoinBag(0);
    SetCountRefun(-1);
    SetMaxXpPoint(20);
    SetNumHammer(0);
    SetHammerWork(-1);
    SetDailyGift(0);
    for (const BuildingData& group : listBuildingData)
        if (group.max == 0 && !group.buildings.empty()) group.buildings[0].SetStatus(OfficeData::Placed);
    SetUpdateVersion(1);
    SetSkipFightOrRollFirstRun(1);
    GamePrefs::SetString(SavedKeys::installDate, DateText(GameClock::Today()));
}

// A profile of an older version. The mark comes last: what fails is tried again at the next start.
void DataManager::Migrate() {
    const size_t finished = std::min(static_cast<size_t>(CurrentBuilding()), listBuildingData.size());
    for (size_t i = 0; i < listBuildingData.size(); ++i)
        if ((listBuildingData[i].max == 0 || i < finished) && !listBuildingData[i].buildings.empty())
            listBuildingData[i].buildings[0].SetStatus(OfficeData::Placed);
    if (DailyGift() >= 7 && listHeroData.size() > 2) listHeroData[2].SetStatus(1);
    if (DailyGift() >= 14 && listHeroData.size() > 3) listHeroData[3].SetStatus(1);
    SetUpdateVersion(1);
}

int DataManager::CurrentBuilding() const {
    for (size_t i = 0; i < listBuildingData.size(); ++i)
        if (listBuildingData[i].Value() < listBuildingData[i].max) return static_cast<int>(i);
    return 100;
}

void DataManager::CompleteFinishedBuildings() {
    for (const BuildingData& group : listBuildingData) {
        if (group.max <= 0 || group.Value() < group.max || group.buildings.empty() || group.buildings[0].Status() != 0)
            continue;
        group.buildings[0].SetStatus(OfficeData::Placed);
        SetCoinDefault(Limited(int64_t{Coin()} + group.rewardCoin));
    }
}

void DataManager::CountSession() {
    if (!GamePrefs::HasKey(SavedKeys::sessionCount))  // from before sessions were counted: an old friend
        GamePrefs::SetInt(SavedKeys::sessionCount, GamePrefs::HasKey(SavedKeys::installDate) ? 0 : 99);
    GamePrefs::SetInt(SavedKeys::sessionCount, SessionCount() + 1);
}

void DataManager::LoadTimeDailyGift() {
    dateLastTimeGift = ParseSavedDate(GamePrefs::GetString(SavedKeys::timeGift), local_days(year(1) / 1 / 1));
}

void DataManager::OnFrame() {
    timePlay += Time::Delta();
    timeHappy += Time::Delta();
    const int minutes = static_cast<int>(timeHappy / 60);
    if (listMissionData.size() > MinutesPlayed && minutes > listMissionData[MinutesPlayed].Value())
        listMissionData[MinutesPlayed].SetValue(minutes);
}

// ---- values with a rule

void DataManager::SetCurrentChap(int chapter) {
    GamePrefs::SetInt(SavedKeys::currentChap, Clamp(chapter, 0, ChapterCount - 1));
    EnsureDefaultMovesForCurrentChap();
}

void DataManager::SetPromotionLevel(int level) {
    GamePrefs::SetInt(SavedKeys::promotionLevel, level);
    PromotionLevelChanged.Raise(level);
}

void DataManager::SetHighLestFloorHero(int floor) {
    const int highest = std::max(HighLestFloorHero(), floor);
    GamePrefs::SetInt(SavedKeys::highestFloorHero, highest);
    if (listMissionData.size() > BestFloor) listMissionData[BestFloor].SetValue(std::max(0, highest));
}

void HeroData::SetStatus(int state) const {
    GamePrefs::SetInt(status, state);
    if (DataManager::instance) DataManager::instance->CaculatorCountHeroBonus();
}

void DataManager::CaculatorCountHeroBonus() {
    if (listMissionData.size() <= HeroesHired) return;
    const auto owned = std::count_if(listHeroData.begin(), listHeroData.end(),
                                     [](const HeroData& hero) { return hero.Status() == 1; });
    listMissionData[HeroesHired].SetValue(static_cast<int>(owned) - 1);
}

void DataManager::ResetSkipFightOrRollFirstRun() {
    SetSkipFightOrRollFirstRun(1);
    SetRoll(0);
    GamePrefs::Save();
}

void DataManager::SetRemoveADS(int removed) {
    GamePrefs::SetInt(SavedKeys::removeAds, removed);
    if (removed == 1 && listMissionData.size() > AdsRemoved) listMissionData[AdsRemoved].SetValue(1);
}

void DataManager::Count(size_t mission, int64_t more) {
    if (more > 0 && mission < listMissionData.size())
        listMissionData[mission].SetValue(Limited(listMissionData[mission].Value() + more));
}

void DataManager::SetBalance(int coins) {
    GamePrefs::SetInt(SavedKeys::coin, coins);
    EventDispatcherExtension::PostEvent(this, EventID::UpdateCoin, Coin());
}

void DataManager::SetCoinDefault(int coins) {
    Count(CoinsSpent, int64_t{Coin()} - coins);
    SetBalance(coins);
}

void DataManager::SetCoin(int coins) {
    if (coins > Coin() && rewardAnchor) EffectCoin(rewardAnchor, 5, Zero, 0.2f);
    SetCoinDefault(coins);
}

void DataManager::SetNumHammer(int hammers) {
    const int64_t more = int64_t{hammers} - NumHammer();
    if (more > 0 && rewardAnchor) EffectHammer(rewardAnchor, static_cast<int>(std::min<int64_t>(more, 5)), Zero, 0.2f);
    Count(HammersSpent, -more);
    GamePrefs::SetInt(SavedKeys::hammer, hammers);
    EventDispatcherExtension::PostEvent(this, EventID::UpdateHammer, NumHammer());
}

// ---- move slots and chapters

std::string DataManager::PlayerMoveKey(int slot) const {
    const std::string& name = playerMoves.at(static_cast<size_t>(slot));
    return CurrentChap() == 0 ? name : name + "_Chap" + std::to_string(CurrentChap() + 1);
}
std::string DataManager::GetPlayerMove(int slot) const {
    return GamePrefs::GetString(PlayerMoveKey(slot));
}
void DataManager::SetPlayerMove(int slot, const std::string& move) {
    GamePrefs::SetString(PlayerMoveKey(slot), move);
}

void DataManager::SetDefaultMoves() {
    const std::string* const defaults[] = {&testMove1, &testMove2, &testMove3, &testMove4};
    for (int slot = 0; slot < Slots(); ++slot) SetPlayerMove(slot, slot < 4 ? *defaults[slot] : "");
}

void DataManager::EnsureDefaultMovesForCurrentChap() {
    for (int slot = 0; slot < Slots(); ++slot)
        if (!GetPlayerMove(slot).empty()) return;
    SetDefaultMoves();
}

std::string DataManager::GetChapterName(int chapter) const {
    static const char* const names[] = {"CHAP 1 : OFFICE", "CHAP 2 : PRISON", "CHAP 3 : SLUM", "CHAP 4 : WHITE HOUSE"};
    return chapter >= 0 && chapter < ChapterCount ? names[chapter] : "CHAP " + std::to_string(chapter + 1);
}

// ---- rewards that fly, and the way into the elevator

void DataManager::EffectCoin(Ref<SceneObject> parent, int count, Vec3 localPosition, float interval) {
    StartRoutine(_Effect(coinEffect, std::move(parent), count, localPosition, interval));
}
void DataManager::EffectHammer(Ref<SceneObject> parent, int count, Vec3 localPosition, float interval) {
    StartRoutine(_Effect(hammerEffect, std::move(parent), count, localPosition, interval));
}

Routine DataManager::_Effect(Ref<Template> effect, Ref<SceneObject> parent, int count, Vec3 localPosition,
                             float interval) {
    for (int i = 0; i < count && effect && parent; ++i) {  // the menu may be gone before the last one flies
        effect->Copy(parent.Get()).SetLocalPosition(localPosition);
        co_await Seconds(interval);
    }
}

void DataManager::DelayElevator(float seconds) {
    if (!checkDelayElevator) StartRoutine(ElevatorDelay(seconds));
}

Routine DataManager::ElevatorDelay(float seconds) {
    checkDelayElevator = true;
    delayElevator = false;
    co_await RealSeconds(seconds);
    checkDelayElevator = false;
    delayElevator = true;
}

// ---- dates

static bool Parse(const std::string& text, const char* format, LocalTime& time) {
    std::istringstream stream(text);
    stream.imbue(std::locale::classic());
    std::tm parts{};
    if (!(stream >> std::get_time(&parts, format)) ||
        (stream >> std::ws).peek() != std::istringstream::traits_type::eof())
        return false;
    const year_month_day date(year(parts.tm_year + 1900), month(static_cast<unsigned>(parts.tm_mon + 1)),
                              day(static_cast<unsigned>(parts.tm_mday)));
    if (!date.ok()) return false;
    time = local_days(date) + hours(parts.tm_hour) + minutes(parts.tm_min) + seconds(parts.tm_sec);
    return true;
}

int DataManager::DaysSinceInstall() const {
    const std::string date = GamePrefs::GetString(SavedKeys::installDate);
    LocalTime installed;
    if (date.size() != 10 || !Parse(date, "%Y-%m-%d", installed)) return -1;
    return std::max<int>(0, static_cast<int>((GameClock::Today() - floor<days>(installed)).count()));
}

LocalTime DataManager::ParseSavedDate(const std::string& text, LocalTime fallback) {
    if (text.empty()) return fallback;
    std::string plain = text;
    if (plain.size() > 19 && plain[10] == 'T') plain.resize(19);  // without fractions, and the zone it was written in
    if (plain.ends_with(" SA")) plain.replace(plain.size() - 2, 2, "AM");  // Vietnamese
    if (plain.ends_with(" CH")) plain.replace(plain.size() - 2, 2, "PM");
    LocalTime time;
    // As this version writes them, and as older ones did in the language of the device: month first, then day first.
    for (const char* const format :
         {"%Y-%m-%d", "%Y-%m-%dT%H:%M:%S", "%Y-%m-%d %H:%M:%S", "%m/%d/%Y", "%m/%d/%Y %H:%M:%S", "%m/%d/%Y %I:%M:%S %p",
          "%d/%m/%Y", "%d/%m/%Y %H:%M:%S", "%d/%m/%Y %I:%M:%S %p"})
        if (Parse(plain, format, time)) return time;
    Log::Warning("DataManager: cannot parse saved date '" + text + "', using fallback.");
    return fallback;
}

Routine DataManager::GetInternetTime(std::function<void()> done, std::function<void()> failed) {
    struct Result {
        std::optional<UtcTime> time;
        bool hasFailed = false;
    };
    const auto result = std::make_shared<Result>();  // the answer may come when nobody waits any more
    if (fetchInternetTime)
        fetchInternetTime([result](UtcTime time) { result->time = time; }, [result] { result->hasFailed = true; });
    else
        result->hasFailed = true;
    while (!result->time && !result->hasFailed) co_await NextFrame();
    if (result->time) {
        DateTimeNow = GameClock::Shift(GameClock::ToLocal(*result->time));
        DateTimeNowIsDeviceClock = false;
        if (done) done();
    } else {
        Log::Warning("DataManager: cannot get internet time.");
        if (failed) failed();
    }
}

}  // namespace game
