// The first month of three players, three runs a day: what a run leaves behind is given, everything between the runs is
// done as they would do it. Each amount that comes or goes is one that was announced.
#include "engine/services/adverts.h"
#include "game/meta/career/passive_new_manager.h"
#include "game/meta/challenge/daily_challenge.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/free_hero_offer.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/meta/missions/mission_manager.h"
#include "game/meta/missions/mission_ui.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/building_ui.h"
#include "game/meta/office/office_manager.h"
#include "game/save/saved_keys.h"
#include "game/ui/widgets/confirm_purchase_popup.h"
#include "tests/game/meta/menu.h"

using namespace game;
using namespace std::chrono;

namespace {

struct Player {
    const char* kind;
    int knockOuts, coins, combo;  // a run
    float floors;                 // that he gains a day, in the end
};

class Month : public tests::Menu, public testing::WithParamInterface<Player> {
protected:
    struct Videos final : Adverts {  // are watched to their end at once
        bool IsReady(Advert) override { return true; }
        void Load(Advert, std::function<void(bool)>) override {}
        void Show(Advert, const std::string&, std::function<void()> done, std::function<void(bool)>) override { done(); }
        void ShowBanner(bool) override {}
    };
    struct Purse {
        int coins = 0, hammers = 0;
        bool operator==(const Purse&) const = default;
        friend std::ostream& operator<<(std::ostream& out, const Purse& purse) {
            return out << purse.coins << " coins and " << purse.hammers << " hammers";
        }
    };

    Month() {
        Adverts::Use(std::make_unique<Videos>());
        for (const char* const seen : {SavedKeys::missionTutorialSeen, SavedKeys::officeTutorialSeen,
                                       SavedKeys::upgradeTutorialSeen, SavedKeys::heroSkinTutorialSeen})
            GamePrefs::SetInt(seen, 1);
        Profile().fetchInternetTime = [this](DataManager::Answer answer, std::function<void()>) { answer(_now); };
        ComeBack();
    }

    static Purse Now() { return {Profile().Coin(), Profile().NumHammer()}; }
    template <class Action>
    static void Trade(const std::string& what, Purse gain, Action action) {
        SCOPED_TRACE(what);
        const Purse before = Now();
        action();
        EXPECT_EQ(Now(), (Purse{before.coins + gain.coins, before.hammers + gain.hammers}));
        EXPECT_GE(Profile().Coin(), 0);
        EXPECT_GE(Profile().NumHammer(), 0);
    }
    static Purse Worth(TypeReward type, int amount) {
        return {type == TypeReward::Coin ? amount : 0, type == TypeReward::Hammer ? amount : 0};
    }

    // ---- a day

    void Sleep() {  // the device's clock stays; what was done today was done yesterday
        _now += 24h;
        for (const char* const day : {SavedKeys::challengeDay, SavedKeys::challengeStreakDay}) {
            const int date = GamePrefs::GetInt(day);
            if (date == 0) continue;
            const local_days before = local_days(year(date / 10000) / (date / 100 % 100) / (date % 100)) - days(1);
            const year_month_day changed(before);
            GamePrefs::SetInt(
                day, int(changed.year()) * 10000 + int(unsigned(changed.month())) * 100 + int(unsigned(changed.day())));
        }
        const LocalTime installed = DataManager::ParseSavedDate(GamePrefs::GetString(SavedKeys::installDate), {});
        GamePrefs::SetString(SavedKeys::installDate, DataManager::DateText(floor<days>(installed) - days(1)));
        const Purse before = Now();
        ComeBack();
        EXPECT_EQ(Now(), before) << "overnight";
    }

    static void TakeGift() {
        DailyGiftManager& calendar = *DailyGiftManager::instance;
        if (!Profile().CheckDailyGiftNew()) return;
        const int day = Profile().DailyGift();
        const DailyData gift = Profile().listDailyData[static_cast<size_t>(day)];
        const int amount = gift.type == TypeReward::Skin ? 0 : std::stoi(gift.value);
        Trade("the gift of day " + std::to_string(day), Worth(gift.type, amount), [&] {
            calendar.Show(true);
            calendar.Claim(day);
            calendar.X1Reward();
            calendar.X1Reward();  // two quick taps
            calendar.Show(false);
        });
    }

    static void TakeWages() {
        if (!SkinHeroManager::IsWorkingActive()) return;
        const int hours = std::min(8, static_cast<int>(Profile().TimeWorking() / 3600));
        Trade("wages", {Profile().CalcWorkCoin(hours), std::max(0, Profile().HammerWork())}, [] {
            SkinHeroManager::instance->RewardWorking();
            SkinHeroManager::instance->GetRewardWorking(0);
            SkinHeroManager::instance->GetRewardWorking(0);
        });
    }

    static void Run(const Player& player, int floor) {
        DailyChallenge::ResetRun();
        for (int i = 0; i < player.knockOuts; ++i) DailyChallenge::ReportKill();
        DailyChallenge::ReportFloorsClimbed(player.knockOuts / 6);
        for (int i = 0; i < player.knockOuts / 2; ++i) DailyChallenge::ReportPropSmashed();
        DailyChallenge::ReportCombo(player.combo);
        DailyChallenge::ReportCoinsEarned(player.coins);
        const auto count = [](size_t mission, int more) {
            const MissionData& counted = Profile().listMissionData[mission];
            counted.SetValue(counted.Value() + more);
        };
        count(0, player.knockOuts);
        if (floor >= 15) {
            count(1, 1);
            DailyChallenge::ReportBossKill();
        }
        count(4, 1);
        Profile().SetHighLestFloorHero(floor);
        Trade("a run", {player.coins, 0}, [&] { Profile().SetCoin(Profile().Coin() + player.coins); });
    }

    static void TakeStars() {
        while (DailyChallenge::CanClaim()) {
            const int star = DailyChallenge::Claimed();
            const Purse pay =
                Worth(DailyChallenge::RewardTypes[static_cast<size_t>(star)], DailyChallenge::RewardValue(star));
            Trade("a star", pay, [&] { EXPECT_EQ(DailyChallenge::ClaimNext(), star); });
        }
    }

    static void TakeMissions() {
        MissionManager::instance->Show(true);
        const std::vector<MissionUI*> rows = Find("Missions Window").GetComponentsInChildren<MissionUI>();
        for (MissionUI* const row : rows)
            while (row->IsClaimable()) {
                const MissionDataQues step = *row->dataQues();
                Trade(step.title, Worth(step.type, step.valueReward), [&] { row->Click(); });
            }
        MissionManager::instance->Show(false);
        EXPECT_FALSE(Profile().CheckNotiMission());
    }

    void Build() {
        while (Profile().NumHammer() > 0 && Profile().CurrentBuilding() < 100) {
            const int group = Profile().CurrentBuilding();
            const BuildingData& room = Profile().listBuildingData[static_cast<size_t>(group)];
            const bool isLast = room.Value() == room.max - 1;
            Trade("a step", {isLast ? room.rewardCoin : 0, -1},
                  [&] { BuildingManager::instance->ButtonOf(group)->Owner().GetComponent<Button>()->Click(); });
            game.Run(isLast ? 3 : 0.3f);
        }
    }

    static bool Learn() {  // the next card of the career plan
        PassiveNewManager& plan = *PassiveNewManager::instance;
        const int level = Profile().CurrentUpdatePassive() + 1;
        if (level >= static_cast<int>(Profile().listPassive.size())) return false;
        const std::vector<Ref<PassiveCards>>& cards = Profile().listPassive[static_cast<size_t>(level)].card;
        for (int card = 0; card < static_cast<int>(cards.size()); ++card) {
            const int price = cards[static_cast<size_t>(card)]->price;
            if (!Profile().IsPassiveOnOffer(level, card) || price > Profile().Coin()) continue;
            plan.indexL = level;
            plan.indexG = card;
            Trade("a card", {-price, 0}, [&] {
                plan.UnlockPassive();
                plan.UnlockPassive();
            });
            return true;
        }
        return false;
    }

    bool Furnish() {  // with the cheapest thing that he can pay
        if (!OfficeManager::IsUnlocked()) return false;
        int group = -1, item = -1, least = std::numeric_limits<int>::max();
        for (int g = 0; g < static_cast<int>(Profile().listBuildingData.size()); ++g) {
            const std::vector<OfficeData>& items = Profile().listBuildingData[static_cast<size_t>(g)].buildings;
            for (int i = 1; i < static_cast<int>(items.size()) && items[0].Status() != OfficeData::NotOwned; ++i) {
                const OfficeData& thing = items[static_cast<size_t>(i)];
                if (thing.Status() != OfficeData::NotOwned || thing.priceCoin >= least ||
                    thing.priceCoin > Profile().Coin() || thing.priceHammer > Profile().NumHammer())
                    continue;
                least = thing.priceCoin;
                group = g;
                item = i;
            }
        }
        if (group < 0) return false;
        const OfficeData& thing =
            Profile().listBuildingData[static_cast<size_t>(group)].buildings[static_cast<size_t>(item)];
        Trade(thing.name, {-thing.priceCoin, -thing.priceHammer}, [&] {
            OfficeManager::instance->Show(true);
            OfficeManager::instance->SetStatusBt(group);
            Find("Item " + std::to_string(item + 1)).GetComponent<Button>()->Click();
            ConfirmPurchasePopup::instance->OnYes();
            ConfirmPurchasePopup::instance->OnYes();
        });
        EXPECT_EQ(thing.Status(), OfficeData::Placed);
        game.Run(2.3f);
        return true;
    }

    static void MeetHeroes() {
        FreeHeroOffer& offer = *FreeHeroOffer::instance;
        for (const FreeHeroOffer::Offer& each : offer.offers)
            if (offer.CanUnlockByAds(each.heroIndex)) offer.WatchAd(each.heroIndex, [] {});
    }

private:
    UtcTime _now = GameClock::UtcNow();
};

}  // namespace

TEST_P(Month, NothingIsLostOrPaidTwiceAndEverythingIsReached) {
    const Player& player = GetParam();
    for (int day = 0; day < 30; ++day) {
        SCOPED_TRACE("day " + std::to_string(day + 1));
        TakeGift();
        TakeWages();
        for (int run = 0; run < 3; ++run) Run(player, std::min(105, 12 + static_cast<int>(player.floors) * day));
        TakeStars();
        MeetHeroes();
        TakeMissions();
        Build();
        while (Learn()) {
        }
        while (Furnish()) {
        }
        TakeMissions();
        Sleep();
    }
    EXPECT_EQ(Profile().DailyGift(), 14);
    EXPECT_EQ(Profile().CurrentBuilding(), 100);
    EXPECT_GE(Profile().CurrentUpdatePassive() + 1, 19);
    EXPECT_EQ(DailyChallenge::Streak(), 30);
    for (const HeroData& hero : Profile().listHeroData) EXPECT_EQ(hero.Status(), 1) << hero.status;
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

INSTANTIATE_TEST_SUITE_P(Of, Month,
                         testing::Values(Player{.kind = "Weak", .knockOuts = 60, .coins = 97, .combo = 16, .floors = 7},
                                         Player{"Middling", 100, 180, 28, 13}, Player{"Strong", 170, 330, 45, 20}),
                         [](const auto& player) { return player.param.kind; });
