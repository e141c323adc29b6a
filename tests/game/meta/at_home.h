// What a player does between his runs, through the menu's own screens: he takes what waits for him, builds, learns and
// furnishes. Each amount that comes or goes is one that was announced, and stands in his book.
#pragma once

#include <limits>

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
#include "game/meta/office/chapter_build.h"
#include "game/meta/office/office_manager.h"
#include "game/save/saved_keys.h"
#include "game/ui/widgets/confirm_purchase_popup.h"
#include "tests/game/meta/menu.h"

namespace tests {

// Plays the menu and keeps accounts. A method works out what a step should bring or cost, then
// hands the step to Trade, which carries it out and compares the purse before and after. Only
// MeetHeroes goes past Trade. Learn and Furnish return true if something was bought, so a caller
// can repeat them until they return false.
class AtHome {
public:
    // Serves as a balance and as a change of one; in a change, what is paid is negative.
    struct Purse {
        int coins = 0, hammers = 0;
        bool operator==(const Purse&) const = default;
        friend std::ostream& operator<<(std::ostream& out, const Purse& purse) {
            return out << purse.coins << " coins and " << purse.hammers << " hammers";
        }
    };
    // The gain is the announced amount, not a measured one; Trade has compared the two.
    struct Entry {
        std::string what;
        Purse gain;
    };
    std::vector<Entry> book;

    // The clock is set before the install date is written, so that the profile begins on that
    // Monday. Adverts, tutorial marks and the answer about the time are in place before ComeBack
    // loads the menu, which may ask for them as it starts.
    explicit AtHome(Played& game) : game(game) {
        using namespace std::chrono;
        // A Monday at noon: each day has a challenge of its own, and they do not pay alike.
        game::GameClock::Offset += local_days(2026y / January / 5) + 12h - game::GameClock::Now();
        game::GamePrefs::SetString(game::SavedKeys::installDate, game::DataManager::DateText(game::GameClock::Today()));
        engine::Adverts::Use(std::make_unique<Videos>());
        for (const char* const seen : {game::SavedKeys::missionTutorialSeen, game::SavedKeys::officeTutorialSeen,
                                       game::SavedKeys::upgradeTutorialSeen, game::SavedKeys::heroSkinTutorialSeen})
            game::GamePrefs::SetInt(seen, 1);
        // Answers before it returns, from the game's own clock, so nothing has to wait for a
        // reply.
        Profile().fetchInternetTime = [](const game::DataManager::Answer& answer, const std::function<void()>&) {
            answer(game::GameClock::UtcNow());
        };
        ComeBack();
    }

    // The menu is loaded anew, which is why the methods below ask for Instance() each time and
    // keep no pointer to a screen between calls.
    void ComeBack() {  // he was somewhere else
        engine::Scenes::Load("MenuSceneQuillmoor");
        game.Run(0.1f);
    }

    // Goes from noon to noon, so each call reaches the next date. Coming back may not change the
    // purse: what waits for him has to be taken.
    void Sleep() {
        game::GameClock::Offset += std::chrono::hours(24);
        const Purse before = Now();
        ComeBack();
        EXPECT_EQ(Now(), before) << "overnight";
    }

    // The caller works out the gain before the action runs, because the action may change what it
    // is read from. Both amounts must fit exactly: with 250 coins and a gain of {-100, 0} he must
    // end with 150 coins and as many hammers as before. The entry is written even if an
    // expectation fails, since EXPECT does not leave the function.
    template <class Action>
    void Trade(const std::string& what, Purse gain, Action action) {
        SCOPED_TRACE(what);
        const Purse before = Now();
        action();
        EXPECT_EQ(Now(), (Purse{before.coins + gain.coins, before.hammers + gain.hammers}));
        EXPECT_GE(Profile().Coin(), 0);
        EXPECT_GE(Profile().NumHammer(), 0);
        book.push_back({what, gain});
    }

    // ---- what waits for him

    void TakeGift() {
        game::DailyGiftManager& calendar = *game::DailyGiftManager::Instance();
        if (!Profile().CheckDailyGiftNew()) return;
        const int day = Profile().DailyGift();
        // A copy, so that claiming cannot change the amount that is expected.
        const game::DailyData gift = Profile().listDailyData[static_cast<size_t>(day)];
        // A skin's value is not read as a number, since stoi throws on text that does not begin
        // with one. Days count from 0, so day 0 goes into the book as day 1.
        const int amount = gift.type == game::TypeReward::Skin ? 0 : std::stoi(gift.value);
        Trade("the gift of day " + std::to_string(day + 1), Worth(gift.type, amount), [&] {
            calendar.Show(true);
            calendar.Claim(day);
            calendar.X1Reward();
            calendar.X1Reward();  // two quick taps
            calendar.Show(false);
        });
    }

    void TakeWages() {
        if (!game::SkinHeroManager::IsWorkingActive()) return;
        // Only full hours count, and at most eight: 5000 seconds make 1 hour, 36000 seconds make
        // 10 and are cut to 8.
        const int hours = std::min(8, static_cast<int>(Profile().TimeWorking() / 3600));
        // A negative number of hammers counts as none. The second GetRewardWorking below must add
        // nothing, or the purse would not fit.
        Trade("wages", {Profile().CalcWorkCoin(hours), std::max(0, Profile().HammerWork())}, [] {
            game::SkinHeroManager::Instance()->RewardWorking();
            game::SkinHeroManager::Instance()->GetRewardWorking(0);
            game::SkinHeroManager::Instance()->GetRewardWorking(0);
        });
    }

    void TakeStars() {
        using game::DailyChallenge;
        while (DailyChallenge::CanClaim()) {
            // The number of stars already claimed is also the index of the next: after two claims,
            // the star at index 2 is due. ClaimNext must return that same index.
            const int star = DailyChallenge::Claimed();
            const Purse pay =
                Worth(DailyChallenge::RewardTypes[static_cast<size_t>(star)], DailyChallenge::RewardValue(star));
            Trade("a star", pay, [&] { EXPECT_EQ(DailyChallenge::ClaimNext(), star); });
        }
    }

    void TakeMissions() {
        // The window is opened before its rows are collected and clicked.
        game::MissionManager::Instance()->Show(true);
        const std::vector<game::MissionUI*> rows =
            Menu::Find("Missions Window").GetComponentsInChildren<game::MissionUI>();
        // A row may have several finished steps waiting, so each is claimed until none is left.
        for (game::MissionUI* const row : rows)
            while (row->IsClaimable()) {
                // Copied before the click, because the row may then go on to a step with another
                // title and reward.
                const game::MissionDataQues step = *row->dataQues();
                Trade(step.title, Worth(step.type, step.valueReward), [&] { row->Click(); });
            }
        game::MissionManager::Instance()->Show(false);
        EXPECT_FALSE(Profile().CheckNotiMission());
    }

    // At most one advert is watched for each offer in a call. No coins or hammers are expected, so
    // nothing goes into the book.
    static void MeetHeroes() {
        game::FreeHeroOffer& offer = *game::FreeHeroOffer::Instance();
        for (const game::FreeHeroOffer::Offer& each : offer.offers)
            if (offer.CanUnlockByAds(each.heroIndex)) offer.WatchAd(each.heroIndex, [] {});
    }

    // ---- what he gives away again

    void Build() {
        while (Profile().NumHammer() > 0 && Profile().CurrentBuilding() < 100) {
            // Read again in each pass, since a finished room hands over to the next.
            const int group = Profile().CurrentBuilding();
            const game::BuildingData& room = Profile().listBuildingData[static_cast<size_t>(group)];
            engine::Button* const button =
                game::BuildingManager::Instance()->ButtonOf(group)->Owner().GetComponent<engine::Button>();
            // Two chapters have no room for the button: there the shop builds, and all at once. The last has no office.
            const int steps = button->IsInteractable() ? 1 : room.max - room.Value();
            // A room with a button takes one step, which the loop's condition has already covered.
            // Without one, a room with max 5 and value 2 needs 3 hammers at once; if he has only
            // 2, he stops here and keeps them.
            if (steps > Profile().NumHammer() || !game::ChapterBuild::IsBuildEnabled()) return;
            // Worked out before the action, because room is a reference and its value grows with
            // the step. The room's coins are due only with the step that reaches max.
            const bool isLast = room.Value() + steps == room.max;
            Trade("steps of the " + room.buildings[0].name, {isLast ? room.rewardCoin : 0, -steps}, [&] {
                if (button->IsInteractable()) return button->Click();
                game::OfficeManager::Instance()->SetStatusBt(group);
                game::OfficeManager::Instance()->BuildOffice();
            });
            // Runs after Trade has compared, so the payment must be complete as soon as the action
            // returns.
            game.Run(isLast ? 3 : 0.3f);
        }
    }

    bool Learn() {  // the next card of the career plan
        game::PassiveNewManager& plan = *game::PassiveNewManager::Instance();
        // CurrentUpdatePassive is the last level with a choice and lies below 0 while there is
        // none, so a new plan begins at level 0.
        const int level = Profile().CurrentUpdatePassive() + 1;
        if (level >= static_cast<int>(Profile().listPassive.size())) return false;
        const auto& cards = Profile().listPassive[static_cast<size_t>(level)].card;
        for (int card = 0; card < static_cast<int>(cards.size()); ++card) {
            const game::PassiveCards& each = *cards[static_cast<size_t>(card)];
            // Takes the first card that is on offer and within his means, not the cheapest.
            if (!Profile().IsPassiveOnOffer(level, card) || each.price > Profile().Coin()) continue;
            // UnlockPassive has no parameters; the card is chosen through these two fields,
            // without a tap. The second call stands for a second finger and must not be charged.
            plan.indexL = level;
            plan.indexG = card;
            Trade(each.Name(), {-each.price, 0}, [&] {
                plan.UnlockPassive();
                plan.UnlockPassive();
            });
            return true;
        }
        return false;
    }

    bool Furnish() {  // with the cheapest thing that he can pay
        if (!game::OfficeManager::IsUnlocked()) return false;
        // A group of -1 means that nothing was found; least begins so high that any ordinary price
        // beats it.
        int group = -1, item = -1, least = std::numeric_limits<int>::max();
        for (int g = 0; g < static_cast<int>(Profile().listBuildingData.size()); ++g) {
            const std::vector<game::OfficeData>& items = Profile().listBuildingData[static_cast<size_t>(g)].buildings;
            // Item 0 stands for the room itself. Without it nothing in the group is considered,
            // and the search for things starts at 1.
            if (items[0].Status() == game::OfficeData::NotOwned) continue;
            for (int i = 1; i < static_cast<int>(items.size()); ++i) {
                const game::OfficeData& thing = items[static_cast<size_t>(i)];
                // Coins alone decide what is cheapest; hammers only have to suffice. Of two things
                // at the same price the earlier one stays: with 300, 200 and 200 it is the second.
                if (thing.Status() != game::OfficeData::NotOwned || thing.priceCoin >= least ||
                    thing.priceCoin > Profile().Coin() || thing.priceHammer > Profile().NumHammer())
                    continue;
                least = thing.priceCoin;
                group = g;
                item = i;
            }
        }
        if (group < 0) return false;
        // A reference, so that the status checked after the trade is the new one.
        const game::OfficeData& thing =
            Profile().listBuildingData[static_cast<size_t>(group)].buildings[static_cast<size_t>(item)];
        Trade(thing.name, {-thing.priceCoin, -thing.priceHammer}, [&] {
            game::OfficeManager::Instance()->Show(true);
            game::OfficeManager::Instance()->SetStatusBt(group);
            // The names of the items count from 1, so index 2 is "Item 3".
            Menu::Find("Item " + std::to_string(item + 1)).GetComponent<engine::Button>()->Click();
            // The second yes must neither charge again nor undo the purchase.
            game::ConfirmPurchasePopup::Instance()->OnYes();
            game::ConfirmPurchasePopup::Instance()->OnYes();
        });
        EXPECT_EQ(thing.Status(), game::OfficeData::Placed);
        game.Run(2.3f);
        return true;
    }

private:
    // Show calls done before it returns, so a reward has arrived when the call that asked for the
    // advert ends. The other callbacks are not called.
    struct Videos final : engine::Adverts {  // are watched to their end at once
        bool IsReady(engine::Advert) override { return true; }
        void Load(engine::Advert, std::function<void(bool)>) override {}
        void Show(engine::Advert, const std::string&, std::function<void()> done, std::function<void(bool)>) override {
            done();
        }
        void ShowBanner(bool) override {}
    };

    static game::DataManager& Profile() { return Menu::Profile(); }
    static Purse Now() { return {Profile().Coin(), Profile().NumHammer()}; }
    // Whatever is neither coins nor hammers is worth {0, 0}, so Trade then demands an unchanged
    // purse.
    static Purse Worth(game::TypeReward type, int amount) {
        return {type == game::TypeReward::Coin ? amount : 0, type == game::TypeReward::Hammer ? amount : 0};
    }

    // Not owned: the game must outlive this object.
    Played& game;
};

}  // namespace tests
