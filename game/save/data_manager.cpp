// When progress is saved: a value of the profile is in the store once it is set, and the store is written on pause, at
// scene switches and at the end (engine/storage/settings.h). What a run has reached is kept by
// GameProgressManager::SaveProgress, which elevators, doors, a new start and the victory call.

#include "game/save/data_manager.h"

#include <algorithm>
#include <limits>

#include "engine/core/time.h"
#include "engine/services/device.h"
#include "engine/services/notifications.h"
#include "engine/window/screen.h"
#include "game/foundation/event_dispatcher.h"

namespace game {

// ---- its life

void DataManager::OnCreate() {
    Screen::SetVerticalSync(false);
    Screen::SetFrameRate(60);
    // The first manager stays. A later one removes its whole object and returns before it touches
    // the profile, so no session is counted twice.
    if (instance) {
        Destroy(&Owner());
        return;
    }
    instance = this;
    Owner().SurviveSceneSwitch();
    // Must come before CountSession: a first start wipes the profile, which would take the new
    // count along, and it writes the install date by which CountSession knows a new player.
    _IsGameStartedForTheFirstTime();
    CountSession();
    LoadTimeDailyGift();
}

void DataManager::OnStart() {
    // Any level above 0 overwrites the saved one of the current chapter at every start; 0 leaves
    // it alone.
    if (testfloor > 0) SetCurrentLevel(testfloor);
    if (Device::Get().Model().find("iPad") != std::string::npos) scaleCamera = 1.333f;
    RequestNoti();
}

void DataManager::RequestNoti() {
    // The answer is not waited for or used; the channel is added either way.
    if (!Notifications::Get().IsAllowed()) Notifications::Get().AskPermission([](bool) {});
    Notifications::Get().AddChannel({"Comeback", "CombackGame", "Generic notifications"});
}

void DataManager::_IsGameStartedForTheFirstTime() {
    // There also when it cannot be read: a damaged profile is no new one.
    if (!GamePrefs::HasKey(SavedKeys::keyGame))
        SetFirstStartValues();
    else if (UpdateVersion() == 0)
        Migrate();
    for (const PassiveUnit& level : listPassive)  // one that the tree has gained since: nothing is chosen there yet
        if (!GamePrefs::HasKey(level.status)) level.SetStatus(-1);
    EnsureDefaultMovesForCurrentChap();  // without any he could not strike at all
    CompleteFinishedBuildings();
}

void DataManager::SetFirstStartValues() {
    // The wipe comes first, so the setters below compare with an empty profile: going to 100 coins
    // is income, not spending that a mission would count.
    GamePrefs::DeleteAll();
    GamePrefs::SetInt(SavedKeys::keyGame, 0);
    const std::string longAgo = DateText(GameClock::Today() - std::chrono::days(1000));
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
    // Written directly, because SetHighLestFloorHero only goes up and could not bring an empty
    // value down to -1.
    GamePrefs::SetInt(SavedKeys::highestFloorHero, -1);
    SetCoinBag(0);
    SetCountRefun(-1);
    SetMaxXpPoint(FirstMaxXpPoint);
    SetNumHammer(0);
    SetHammerWork(-1);
    SetDailyGift(0);
    for (const BuildingData& group : listBuildingData)
        if (group.max == 0) group.ShowRoom();
    // Marks the new profile as current, so that the next start does not send it through Migrate.
    SetUpdateVersion(1);
    SetSkipFightOrRollFirstRun(1);
    GamePrefs::SetString(SavedKeys::installDate, DateText(GameClock::Today()));
}

// A profile of an older version. The mark comes last: what fails is tried again at the next start.
void DataManager::Migrate() {
    // Groups before the first unfinished one count as done: with 2, groups 0 and 1 show their
    // rooms. The 100 works as an index beyond the end, so all of them do. Groups with a max of 0
    // show theirs in any case.
    const size_t finished = static_cast<size_t>(CurrentBuilding());  // 100 when all are
    for (size_t i = 0; i < listBuildingData.size(); ++i)
        if (listBuildingData[i].max == 0 || i < finished) listBuildingData[i].ShowRoom();
    // Both rules are tried: a profile at 14 or more gets both heroes.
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
    for (const BuildingData& group : listBuildingData)
        if (group.max > 0 && group.Value() >= group.max && group.ShowRoom())
            SetCoinDefault(Sum(Coin(), group.rewardCoin));
}

void DataManager::CountSession() {
    // A new profile starts at 0 and leaves here with 1; one without an install date starts at 99
    // and leaves with 100.
    if (!GamePrefs::HasKey(SavedKeys::sessionCount))  // from before sessions were counted: an old friend
        GamePrefs::SetInt(SavedKeys::sessionCount, GamePrefs::HasKey(SavedKeys::installDate) ? 0 : 99);
    GamePrefs::SetInt(SavedKeys::sessionCount, SessionCount() + 1);
}

void DataManager::OnFrame() {
    timePlay += Time::Delta();
    timeHappy += Time::Delta();
    const int minutes = static_cast<int>(timeHappy / 60);
    // Whole minutes, rounded down, and only a new best is written: with 10 saved, nothing happens
    // until this session reaches 660 seconds. That also spares a write in every frame.
    if (minutes > MissionValue(Mission::MinutesPlayed)) SetMissionValue(Mission::MinutesPlayed, minutes);
}

// ---- values with a rule

// In each chapter a run may wait for him: its bar, its coins, his wounds and the strength of a revival stay with it,
// and a new run begins with a short bar. Two devices take theirs along.
void DataManager::SetCurrentChap(int chapter) {
    const int next = Clamp(chapter, 0, ChapterCount - 1);
    const bool isAnotherRun = next != CurrentChap() && !GamePrefs::IsSandboxed();
    // The second of each pair is used when the chapter has no value of its own yet. Roll() is read
    // here, before the switch, so such a chapter takes over the present state instead of a fixed
    // one.
    const std::pair<const char*, int> values[] = {
        {SavedKeys::promotionLevel, 1},     {SavedKeys::levelHero, 0}, {SavedKeys::maxXpPoint, FirstMaxXpPoint},
        {SavedKeys::bonusDamageRevival, 0}, {SavedKeys::coinRun, 0},   {SavedKeys::roll, Roll()}};
    if (isAnotherRun) {
        // Saving has to stand before the change of chapter and loading after it, since the same
        // RecordKey call then means another chapter. Leaving chapter 0 with 250 in coinRun for an
        // untouched chapter gives 0 there; coming back gives 250 again.
        for (const auto& [key, first] : values) GamePrefs::SetInt(RecordKey(key), GamePrefs::GetInt(key, first));
        GamePrefs::SetFloat(RecordKey(SavedKeys::currentHp), CurrentHP());
    }
    GamePrefs::SetInt(SavedKeys::currentChap, next);
    if (isAnotherRun) {
        // Goes past the setters, so PromotionLevelChanged is not raised by a change of chapter.
        for (const auto& [key, first] : values) GamePrefs::SetInt(key, GamePrefs::GetInt(RecordKey(key), first));
        SetCurrentHP(GamePrefs::GetFloat(RecordKey(SavedKeys::currentHp)));
    }
    // Move slots have keys for each chapter, so the one just entered may have none filled.
    EnsureDefaultMovesForCurrentChap();
}

void DataManager::SetPromotionLevel(int level) {
    GamePrefs::SetInt(SavedKeys::promotionLevel, level);
    // Raised after the write, so a listener that reads the profile finds the new level.
    PromotionLevelChanged.Raise(level);
}

void DataManager::SetHighLestFloorHero(int floor) {
    const int highest = std::max(HighLestFloorHero(), floor);
    GamePrefs::SetInt(SavedKeys::highestFloorHero, highest);
    // The saved floor may still be -1, but the mission never gets less than 0.
    SetMissionValue(Mission::BestFloor, std::max(0, highest));
}

void HeroData::SetStatus(int state) const {
    GamePrefs::SetInt(status, state);
    // Without a manager the status is saved all the same; only the count of heroes is left for
    // later.
    if (DataManager::Find()) DataManager::Instance()->CaculatorCountHeroBonus();
}

void DataManager::CaculatorCountHeroBonus() {
    const auto owned = std::count_if(listHeroData.begin(), listHeroData.end(),
                                     [](const HeroData& hero) { return hero.Status() == 1; });
    SetMissionValue(Mission::HeroesHired, static_cast<int>(owned) - 1);
}

void DataManager::ResetSkipFightOrRollFirstRun() {
    SetSkipFightOrRollFirstRun(1);
    SetRoll(0);
    // Written out at once, without waiting for a pause or a scene switch.
    GamePrefs::Save();
}

void DataManager::SetRemoveADS(int removed) {
    GamePrefs::SetInt(SavedKeys::removeAds, removed);
    // Only 1 moves the mission; setting 0 does not take it back.
    if (removed == 1) SetMissionValue(Mission::AdsRemoved, 1);
}

int DataManager::MissionValue(Mission mission) const {
    const size_t place = static_cast<size_t>(mission);
    return place < listMissionData.size() ? listMissionData[place].Value() : 0;
}
void DataManager::SetMissionValue(Mission mission, int value) {
    const size_t place = static_cast<size_t>(mission);
    if (place < listMissionData.size()) listMissionData[place].SetValue(value);
}
void DataManager::CountSpent(Mission mission, int before, int after) {
    // From 500 to 380 adds 120; a rise adds nothing. The subtraction is done in 64 bits, so
    // extreme balances cannot overflow it.
    if (after < before) SetMissionValue(mission, Sum(MissionValue(mission), int64_t{before} - after));
}

int DataManager::Sum(int64_t balance, int64_t more) {
    using Whole = std::numeric_limits<int>;
    // Added in 64 bits and then cut to the range of int: 2147483000 and 1000 give 2147483647,
    // where plain int arithmetic would overflow.
    return static_cast<int>(std::clamp<int64_t>(balance + more, Whole::min(), Whole::max()));
}

void DataManager::SetCoinDefault(int coins) {
    // Has to come before the write, while Coin() is still the old balance.
    CountSpent(Mission::CoinsSpent, Coin(), coins);
    GamePrefs::SetInt(SavedKeys::coin, coins);
    EventDispatcherExtension::PostEvent(this, EventID::UpdateCoin, Coin());
}

void DataManager::SetCoin(int coins) {
    // Compared before the balance changes. Five coins fly however large the gain is, and none
    // where there is no anchor.
    if (coins > Coin() && rewardAnchor) EffectCoin(rewardAnchor, 5, Zero, 0.2f);
    SetCoinDefault(coins);
}

void DataManager::SetNumHammer(int hammers) {
    const int before = NumHammer();
    if (hammers > before && rewardAnchor)
        EffectHammer(rewardAnchor, std::min(Sum(hammers, -int64_t{before}), 5), Zero, 0.2f);
    CountSpent(Mission::HammersSpent, before, hammers);
    GamePrefs::SetInt(SavedKeys::hammer, hammers);
    EventDispatcherExtension::PostEvent(this, EventID::UpdateHammer, NumHammer());
}

// ---- move slots and chapters

std::string DataManager::PlayerMoveKey(int slot) const {
    // A slot outside the list throws here instead of yielding a wrong key. Chapter 0 uses the bare
    // name, and chapter 1 appends "_Chap2".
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
    // Only four defaults exist; slots beyond them are emptied.
    for (int slot = 0; slot < Slots(); ++slot) SetPlayerMove(slot, slot < 4 ? *defaults[slot] : "");
}

void DataManager::EnsureDefaultMovesForCurrentChap() {
    // One filled slot is enough to leave all of them as they are, so a player's own choice is not
    // overwritten.
    for (int slot = 0; slot < Slots(); ++slot)
        if (!GetPlayerMove(slot).empty()) return;
    SetDefaultMoves();
}

std::string DataManager::GetChapterName(int chapter) const {
    const std::string number = "CHAP " + std::to_string(chapter + 1);
    // A negative chapter turns into a huge index and so gets the number without a name. Chapter 0
    // named PRISON reads "CHAP 1 : PRISON".
    const size_t place = static_cast<size_t>(chapter);
    return place < chapterNames.size() ? number + " : " + chapterNames[place] : number;
}

// ---- rewards that fly, and the way into the elevator

void DataManager::EffectCoin(Ref<SceneObject> parent, int count, Vec3 localPosition, float interval) {
    StartRoutine(_Effect(coinEffect, std::move(parent), count, localPosition, interval));
}
void DataManager::EffectHammer(Ref<SceneObject> parent, int count, Vec3 localPosition, float interval) {
    StartRoutine(_Effect(hammerEffect, std::move(parent), count, localPosition, interval));
}

// The references are taken by value, because the routine goes on after its caller has returned and
// needs its own copies.
Routine DataManager::_Effect(Ref<Template> effect, Ref<SceneObject> parent, int count, Vec3 localPosition,
                             float interval) {
    for (int i = 0; i < count && effect && parent; ++i) {  // the menu may be gone before the last one flies
        effect->Copy(parent.Get()).SetLocalPosition(localPosition);
        co_await Seconds(interval);
    }
}

void DataManager::DelayElevator(float seconds) {
    // While one wait runs, further calls are dropped: asking for 5 seconds during a wait of 2 does
    // not lengthen it.
    if (!checkDelayElevator) StartRoutine(ElevatorDelay(seconds));
}

Routine DataManager::ElevatorDelay(float seconds) {
    checkDelayElevator = true;
    delayElevator = false;
    co_await RealSeconds(seconds);
    // Both flags turn together at the end: a new delay may be started again, and the way is free.
    checkDelayElevator = false;
    delayElevator = true;
}

}  // namespace game
