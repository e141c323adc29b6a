// The rules of the permanent tree: what is for sale, what it adds to a run, and what is paid back.
#include "tests/game/save/saved.h"

using namespace game;
using tests::Saved;

namespace {

constexpr char Cards[] = R"({ "family": "PassiveCards", "entries": {
    "Fists": { "increaseKickDamage": 1, "increasePunchDamage": 2, "luckyBullet": true, "patience": -0.5 },
    "Feet": { "increaseKickDamage": 2, "increaseAmmoSupply": 3, "creditTaker": true, "bigHead": true,
              "patience": 0.25 },
    "Luck": { "luckyBullet": true, "creditTaker": true, "canMissAttackWithoutBreakingCombo": true }
} })";

// Starts a profile and replaces its tree by five levels of 1, 2, 2, 1 and 3 cards. The cards are
// added before Grow, which looks them up by name.
class PassiveTree : public Saved {
protected:
    PassiveTree() {
        Start();
        _cards.emplace(Cards);
        Grow({1, 2, 2, 1, 3});
        Profile().listRefun = {50, 30};
    }
    // Levels of so many cards, each for sale from the tenth floor above the last one's.
    static void Grow(const std::vector<size_t>& cards) {
        // A level takes the first cards of this list: 1 means Fists, 2 adds Feet, 3 adds Luck. A
        // count above 3 would run past its end.
        const std::vector<Ref<PassiveCards>> all{&Assets::Get<PassiveCards>("Fists"),
                                                 &Assets::Get<PassiveCards>("Feet"),
                                                 &Assets::Get<PassiveCards>("Luck")};
        std::vector<PassiveUnit>& tree = Profile().listPassive;
        tree.clear();
        for (const size_t count : cards) {
            PassiveUnit& level = tree.emplace_back();
            level.card.assign(all.begin(), all.begin() + static_cast<long>(count));
            level.status = "tree " + std::to_string(tree.size());
            level.indexFloorUnlock = 10 * static_cast<int>(tree.size() - 1);
            level.SetStatus(-1);
        }
    }
    // Picks a card by index for the first levels, -1 for none. Levels beyond the list keep their
    // choice; the list must not be longer than the tree.
    static void Choose(const std::vector<int>& cards) {
        for (size_t i = 0; i < cards.size(); ++i) Profile().listPassive[i].SetStatus(cards[i]);
    }

private:
    // Optional, so that the constructor can fill it after Start; a plain member would be built
    // before the constructor's body runs.
    std::optional<AddedAssets> _cards;
};

TEST_F(PassiveTree, OpensWithTheBestFloor) {
    EXPECT_EQ(Profile().LevelUpgradePassive(), 1) << "nobody has climbed yet";
    Profile().SetHighLestFloorHero(29);
    EXPECT_EQ(Profile().LevelUpgradePassive(), 3);
    // Floor 29 reaches the floors 0, 10, 20 and now 5. The answer is the number of the highest
    // level reached, 5, and not the count of four.
    Profile().listPassive[4].indexFloorUnlock = 5;
    EXPECT_EQ(Profile().LevelUpgradePassive(), 5) << "one that asks for little opens those before it";
    Profile().listPassive.clear();
    EXPECT_EQ(Profile().LevelUpgradePassive(), 1);
    EXPECT_EQ(Profile().CurrentUpdatePassive(), -1);
}

TEST_F(PassiveTree, OffersOneLevelAfterTheOther) {
    struct Case {
        const char* rule;
        std::vector<int> chosen;
        int floor;
        std::string offered;  // level and card of each
    };
    // Floors only rise and each list extends the one before, because neither the best floor nor
    // Choose takes anything back between cases.
    const Case cases[] = {
        {"the first level asks for nothing", {}, -1, "00 "},
        {"the next one is for sale once its floor was reached", {0}, 9, ""},
        {"with all of its cards after a single one", {0}, 10, "10 11 "},
        {"a branch goes on in its own row", {0, 1}, 99, "21 "},
        {"and ends in a single card", {0, 1, 1}, 99, "30 "},
        {"from which the next one leads everywhere", {0, 1, 1, 0}, 99, "40 41 42 "},
        {"nothing is sold twice", {0, 1, 1, 0, 2}, 99, ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Profile().SetHighLestFloorHero(c.floor);
        Choose(c.chosen);
        std::string offered;
        for (int level = 0; level < 5; ++level)
            for (int card = 0; card < static_cast<int>(Profile().listPassive[static_cast<size_t>(level)].card.size());
                 ++card)
                if (Profile().IsPassiveOnOffer(level, card))
                    offered += std::to_string(level) + std::to_string(card) + " ";
        EXPECT_EQ(offered, c.offered);
    }
}

TEST_F(PassiveTree, AddsUpForARun) {
    DataManager& profile = Profile();
    // Kicks are 1 + 2 + 1, punches 2 + 2. Three chosen cards are lucky, yet the bonus is a flat
    // 0.25. Both losses of 0.5 patience are skipped, which leaves the 0.25 of Feet.
    Choose({0, 1, -1, 0, 2});  // fists, feet, nothing, fists, luck
    EXPECT_EQ(profile.increaseKickDamage, 0) << "only once a run begins";
    profile.SetupPassive();
    EXPECT_EQ(profile.increaseKickDamage, 4);
    EXPECT_EQ(profile.increasePunchDamage, 4);
    EXPECT_EQ(profile.increaseHeadDamage, 0);
    EXPECT_EQ(profile.creditTaker, 2);
    EXPECT_EQ(profile.increaseAmmoSupply, 3);
    EXPECT_EQ(profile.increaseAmmoSupplyCount, 1);
    EXPECT_FLOAT_EQ(profile.luckyBullet, 0.25f) << "however many are lucky";
    EXPECT_FLOAT_EQ(profile.patience, 0.25f) << "nobody loses any";
    EXPECT_TRUE(profile.bigHead && profile.magnetic);
    EXPECT_FALSE(profile.pacifist);

    Choose({-1, 7, -1, -1, -1});  // one that the level no longer has
    // The sums begin at zero each time, so nothing is left of the run before, and index 7 is
    // passed over on a level of two cards.
    profile.SetupPassive();
    EXPECT_EQ(profile.increaseKickDamage, 0);
    EXPECT_FALSE(profile.bigHead);
}

TEST_F(PassiveTree, PaysBackLessEachTime) {
    const auto refund = [](int spent) {
        // The percentage is read first, because SetRefun moves on to the next one; the last of the
        // list, 30, then stays.
        const int before = Profile().Coin(), percent = Profile().GetCountRefun();
        Profile().SetCoinBag(spent);
        Profile().SetRefun();
        EXPECT_EQ(Profile().CoinBag(), 0);
        return std::pair(percent, Profile().Coin() - before);
    };
    EXPECT_EQ(refund(250), std::pair(50, 125));
    EXPECT_EQ(refund(333), std::pair(30, 99));
    // The 99.9 of the refund before lost its fraction. Here 100,000,000 times 30 is more than an
    // int holds, so a plain int product would overflow.
    EXPECT_EQ(refund(100'000'000), std::pair(30, 30'000'000)) << "also of a fortune";
    EXPECT_EQ(refund(0), std::pair(30, 0));
}

TEST_F(PassiveTree, NewLevelsOfAnOldProfileAreNotBought) {
    GamePrefs::DeleteKey("passive 1");
    // A missing key has to read as -1, since 0 would stand for the first card.
    Start();
    EXPECT_EQ(Profile().listPassive[1].Status(), -1);
}

}  // namespace
