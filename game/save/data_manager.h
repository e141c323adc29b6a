// The player's profile: lives as long as the program, and nearly everything reads it or writes to it. Each saved value
// is a pair of operations; callers never see a key.
//
//   data_manager.cpp          its life: first start, older profiles, sessions; and the values with a rule
//   data_manager_dates.cpp    days that were saved, and the time that can be trusted
//   data_manager_passives.cpp the permanent tree of passives: what is for sale, chosen and paid back
//   data_manager_records.cpp  what a run leaves behind, and the resets after it
#pragma once

#include <functional>

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/routine.h"
#include "engine/render/material.h"
#include "engine/render/model.h"
#include "game/foundation/known.h"
#include "game/names.h"
#include "game/save/game_clock.h"
#include "game/save/meta_records.h"
#include "game/save/permanent_passives.h"
#include "game/save/saved_keys.h"

namespace game {

enum class CurrentScence { None, Menu, GamePlay, Pause };
ENUM_NAMES(CurrentScence, None, Menu, GamePlay, Pause)

// A value that the profile only keeps. (It stands outside the class for the sake of clang-format.)
#define SAVED(Type, Read, Name, key)                 \
    Type Name() const {                              \
        return GamePrefs::Get##Read(SavedKeys::key); \
    }                                                \
    void Set##Name(Type value) {                     \
        GamePrefs::Set##Read(SavedKeys::key, value); \
    }

class DataManager : public Component, public PermanentPassives, public Known<DataManager> {
    DESIGNED(DataManager, playerMoves, testMove1, testMove2, testMove3, testMove4, listPassive, listRefun,
             listBuildingData, listDailyData, listMissionData, listHeroData, listCoinShopData, listHammerShopData,
             listMoveRandom, CountFloor, chapterNames, customGameData, materialsEnemy, capsuleDefault, coinEffect,
             hammerEffect, testfloor)
public:
    static constexpr int CallOrder = -1000;  // before anything that reads the profile
    static constexpr int ChapterCount = 4;
    static constexpr int FirstMaxXpPoint = 20;  // the first bar; Experience::IncreaseMaxXP makes the next ones longer

    // ---- as designed
    std::vector<std::string> playerMoves;                    // keys of the move slots
    std::string testMove1, testMove2, testMove3, testMove4;  // the moves that everybody begins with
    std::vector<PassiveUnit> listPassive;
    std::vector<int> listRefun;  // percent that each refund of the passive tree pays
    std::vector<BuildingData> listBuildingData;
    std::vector<DailyData> listDailyData;  // fourteen days
    std::vector<MissionData> listMissionData;
    std::vector<HeroData> listHeroData;
    std::vector<ShopData> listCoinShopData, listHammerShopData;  // the first of each is paid for a video
    std::vector<PlayMoveRandom> listMoveRandom;                  // a reel for each place in the move bar
    int CountFloor = 35;                                         // levels of a tower
    std::vector<std::string> chapterNames;                       // "PRISON", as on its floors
    CustomGameData customGameData;
    std::vector<Ref<Material>> materialsEnemy;  // office, later chapters, police: three of each
    Ref<Model> capsuleDefault;                  // a hero's body that has no look of its own

    // ---- saved
    SAVED(int, Int, CurrentHero, currentHero)
    SAVED(float, Float, CurrentHP, currentHp)  // carried from level to level; 0: full
    SAVED(int, Int, Music, music)
    SAVED(int, Int, Sound, sound)
    SAVED(int, Int, Rate, rate)
    SAVED(int, Int, LevelHero, levelHero)
    SAVED(int, Int, MaxXpPoint, maxXpPoint)
    SAVED(int, Int, HighLestFloor, highestFloor)   // a level, of three floors
    SAVED(int, Int, EnemiesKilled, enemiesKilled)  // ever, not in this run
    SAVED(int, Int, EnemiesKillMax, enemiesKillMax)
    SAVED(int, Int, BossKilled, bossKilled)
    SAVED(int, Int, BossKillMax, bossKillMax)
    SAVED(int, Int, CoinBag, coinBag)
    SAVED(int, Int, CountRefun, countRefund)
    SAVED(int, Int, CoinRun, coinRun)
    SAVED(int, Int, Difficult, difficult)
    SAVED(int, Int, BonusDamageRevival, bonusDamageRevival)
    SAVED(int, Int, CountEnterElevator, countEnterElevator)
    SAVED(int, Int, UpdateVersion, updateVersion)
    SAVED(int, Int, SkipFightOrRollFirstRun, skipFightOrRollFirstRun)
    SAVED(int, Int, ItemUnstoppableUnlocked, itemUnstoppableUnlocked)
    SAVED(int, Int, DailyGift, dailyGift)
    SAVED(int, Int, FreeVideoDailyGift, freeVideoDailyGift)
    SAVED(int, Int, HammerWork, hammerWork)
    SAVED(float, Float, TimeWorking, timeWorking)
    SAVED(int, Int, HealthMaxBonus, healthMaxBonus)
    SAVED(float, Float, TimeOnline, timeOnline)
    int CurrentChap() const { return GamePrefs::GetInt(SavedKeys::currentChap); }
    void SetCurrentChap(int chapter);
    int CurrentLevel() const { return GamePrefs::GetInt(CurrentLevelKey()); }  // of this chapter's tower
    void SetCurrentLevel(int level) { GamePrefs::SetInt(CurrentLevelKey(), level); }
    int PromotionLevel() const { return GamePrefs::GetInt(SavedKeys::promotionLevel); }
    void SetPromotionLevel(int level);
    int Coin() const { return GamePrefs::GetInt(SavedKeys::coin); }
    void SetCoin(int coins);  // new coins fly into the pocket, in the menu
    int CoinDefault() const { return Coin(); }
    void SetCoinDefault(int coins);                 // without that
    static int Sum(int64_t balance, int64_t more);  // ends at the largest number there is, not in a debt
    int NumHammer() const { return GamePrefs::GetInt(SavedKeys::hammer); }
    void SetNumHammer(int hammers);
    int HighLestFloorHero() const { return GamePrefs::GetInt(SavedKeys::highestFloorHero); }
    void SetHighLestFloorHero(int floor);  // only ever up
    int Roll() const { return GamePrefs::GetInt(SavedKeys::roll); }
    void SetRoll(int state) { GamePrefs::SetInt(SavedKeys::roll, state & 1); }
    void ResetSkipFightOrRollFirstRun();
    int ItemUnstoppableCount() const { return GamePrefs::GetInt(SavedKeys::itemUnstoppableCount); }
    void SetItemUnstoppableCount(int count) { GamePrefs::SetInt(SavedKeys::itemUnstoppableCount, std::max(0, count)); }
    int RemoveADS() const { return GamePrefs::GetInt(SavedKeys::removeAds); }
    void SetRemoveADS(int removed);
    int LevelPassive() const { return GamePrefs::GetInt(SavedKeys::levelPassive); }
    void SetLevelPassive(int level) {  // only ever up
        GamePrefs::SetInt(SavedKeys::levelPassive, std::max(LevelPassive(), level));
    }
    int SessionCount() const { return GamePrefs::GetInt(SavedKeys::sessionCount); }

    std::string GetPlayerMove(int slot) const;  // the lower-case name of a move asset; empty without one
    void SetPlayerMove(int slot, const std::string& move);
    void EnsureDefaultMovesForCurrentChap();
    int MissionValue(Mission mission) const;  // 0 where designers have left it out
    void SetMissionValue(Mission mission, int value);
    void CountMission(Mission mission) { SetMissionValue(mission, Sum(MissionValue(mission), 1)); }
    void CaculatorCountHeroBonus();  // tells its mission how many heroes there are besides the first
    bool CheatActive() const { return false; }
    bool VisualChap() const { return CurrentChap() != 0 && CurrentChap() != 3; }  // the two in the middle look alike
    std::string GetChapterName(int chapter) const;
    int CurrentBuilding() const;  // the first that is not finished; 100 when all are
    void CompleteFinishedBuildings();

    // ---- shared by everybody, never saved
    CurrentScence currentScence = CurrentScence::None;
    float scaleCamera = 1;
    float timePlay = 0;          // seconds of this run
    float timeHappy = 0;         // and since the program began
    bool delayElevator = false;  // in spite of its name, true means that the way is free
    bool checkDelayElevator = false;
    LocalTime DateTimeNow;  // none until somebody could be asked: gifts and pay don't go by a clock that players set
    bool DateTimeNowIsDeviceClock = true;
    LocalTime dateLastTimeGift, DateTimeWorking;
    bool isUpgrade = false, isInter = false, checkAds = false;
    int showPopup = 0, delayShowNotInternet = -1;

    // ---- who wants to know, or is asked
    Ref<SceneObject> rewardAnchor;                 // of the menu, while it is there: rewards appear under it...
    std::vector<Ref<SceneObject>> rewardCounters;  // ...and fly to the one for coins, or the one for hammers
    Event<int> PromotionLevelChanged;
    using Answer = std::function<void(UtcTime)>;
    std::function<void(Answer onUtc, std::function<void()> onFail)> fetchInternetTime;  // none: there is no internet

    int DaysSinceInstall() const;  // -1 when nobody knows
    static LocalTime ParseSavedDate(const std::string& text, LocalTime fallback);
    static std::string DateText(std::chrono::local_days day);  // as it is saved
    void LoadTimeDailyGift();
    Routine GetInternetTime(std::function<void()> done, std::function<void()> failed = {});
    void EffectCoin(Ref<SceneObject> parent, int count, Vec3 localPosition, float interval);
    void EffectHammer(Ref<SceneObject> parent, int count, Vec3 localPosition, float interval);
    void DelayElevator(float seconds);
    void ADSFalse() { checkAds = false; }
    void RequestNoti();

    // ---- a run's records, and the resets after it
    void CaculatorData(const std::vector<std::string>& moveNames);  // the run's moves into the slots; empty: none there
    int RecordLevel() const { return GamePrefs::GetInt(RecordKey(SavedKeys::recordLevel)); }
    void SetRecordLevel(int level) { GamePrefs::SetInt(RecordKey(SavedKeys::recordLevel), level); }
    int ReturnRecordOffer() const { return GamePrefs::GetInt(RecordKey(SavedKeys::returnRecordOffer)); }
    void SetReturnRecordOffer(int offer) { GamePrefs::SetInt(RecordKey(SavedKeys::returnRecordOffer), offer); }
    void SaveRecordIfBetter();
    bool CanReturnToRecord() const;
    void ApplyReturnToRecord();
    void ClearData(int level, int enemies, int bosses);
    void ClearDataNew();      // the run is lost
    void ClearDataEndGame();  // the tower is done: on to the next chapter
    void SetIndexMax();
    void SetCustomGameData();

    // ---- the permanent tree of passives
    int LevelUpgradePassive() const;   // the player's level, from 1 on: it follows his best floor
    int CurrentUpdatePassive() const;  // the last level of the tree with a choice; -1: none
    bool IsPassiveOnOffer(int level, int card) const;
    void SetupPassive();        // sums up what the player owns, before each run
    int GetCountRefun() const;  // percent that the next refund pays
    void SetRefun();            // pays it
#define OPERATION(Type, Name, field, rule) Type Name() const;
    PERMANENT_PASSIVES(OPERATION)  // what SetupPassive keeps at hand, worked out anew
#undef OPERATION

    // ---- between the runs: each defined in game/meta, beside what it works on
    void LoadTimeWorking();
    void SaveTimeWorking();
    void CaculatorTimeWorking();
    void CaculatorRewardWorking();
    void CaculatorRewardWorkingBonus(int hours);
    void ResetTimeWorking();
    void RollHammerWork(int hours);
    int CalcWorkCoin(int hours) const;
    void SaveTimeDailyGift();
    bool CheckDailyGiftNew() const;  // a gift is due
    bool CheckNotiMission() const;   // a mission's reward waits
    void BuyCoin(int card);
    void BuyHammer(int card);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    const char* CurrentLevelKey() const {
        return SavedKeys::currentLevel[Clamp(CurrentChap(), 0, ChapterCount - 1)];
    }
    std::string RecordKey(const std::string& name) const;
    std::string RecordMoveKey(int slot) const {
        return RecordKey(SavedKeys::recordMove + std::to_string(slot));
    }
    std::string PlayerMoveKey(int slot) const;
    int Slots() const {
        return static_cast<int>(playerMoves.size());
    }
    void SetDefaultMoves();
    template <class Call>
    void ForEachChosenPassive(Call call) const;
    bool Any(bool PassiveCards::*flag) const;
    template <class T>
    T Sum(T PassiveCards::*amount) const;
    template <class T>
    T SumAboveZero(T PassiveCards::*amount) const;
    template <class T>
    int Count(T PassiveCards::*what) const;

    void _IsGameStartedForTheFirstTime();
    void SetFirstStartValues();
    void Migrate();
    void CountSession();
    void CountSpent(Mission mission, int before, int after);  // what comes in doesn't count
    Routine ElevatorDelay(float seconds);
    Routine _Effect(Ref<Template> effect, Ref<SceneObject> parent, int count, Vec3 localPosition, float interval);

    Ref<Template> coinEffect, hammerEffect;
    int testfloor = 0;  // a level to begin at, for testing
};

#undef SAVED

}  // namespace game
