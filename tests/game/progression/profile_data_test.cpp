// The lists that a player grows along, as they are in assets/: what the screens and rules around them take for granted.
#include <gtest/gtest.h>

#include <set>

#include "engine/assets/assets.h"
#include "game/moves/character_movement_state.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

using namespace game;

namespace {

// Loads a scene so that the manager exists with its lists, and holds it as const: the tests
// compare the lists with each other and change nothing.
class ProfileData : public testing::Test {
protected:
    tests::Played game{"Practice"};
    const DataManager& profile = *DataManager::Instance();
};

TEST_F(ProfileData, NoTwoThingsShareAKey) {
    std::set<std::string> keys;
    // An empty key fails before it gets into the set, and insert() reports false in second when
    // the key was there already. All lists feed the same set, so a slot may not share its key with
    // a mission either.
    const auto add = [&](const std::string& key) { EXPECT_TRUE(!key.empty() && keys.insert(key).second) << key; };
    for (const std::string& slot : profile.playerMoves) add(slot);
    for (const PassiveUnit& level : profile.listPassive) add(level.status);
    // Hero 1 is left out. The last test expects its Status() to be 1 from the first start.
    for (size_t hero = 0; hero < profile.listHeroData.size(); ++hero)
        if (hero != 1) add(profile.listHeroData[hero].status);
    for (const MissionData& mission : profile.listMissionData) {
        add(mission.value);
        add(mission.index);
    }
    for (const BuildingData& group : profile.listBuildingData) {
        add(group._currentValue);
        for (const OfficeData& item : group.buildings) add(item._status);
    }
}

TEST_F(ProfileData, MovesAreThereByTheirNames) {
    std::set<std::string> moves;
    for (const CharacterMovementState* const state : Assets::All<CharacterMovementState>()) {
        std::string name = state->Name();
        // Only the names of the assets are lowered, not those on the reels, so a reel entry with a
        // capital letter finds no match and fails.
        std::transform(name.begin(), name.end(), name.begin(), ::tolower);
        moves.insert(name);
    }
    ASSERT_EQ(profile.listMoveRandom.size(), profile.playerMoves.size()) << "a reel for each slot";
    for (const PlayMoveRandom& reel : profile.listMoveRandom) {
        EXPECT_FALSE(reel.move.empty());
        for (const std::string& move : reel.move) EXPECT_TRUE(moves.contains(move)) << move;
    }
    // The first entry of each of the first four reels has to be the default move of that slot, in
    // the same order.
    const std::string defaults[] = {profile.testMove1, profile.testMove2, profile.testMove3, profile.testMove4};
    for (size_t slot = 0; slot < std::size(defaults); ++slot)
        EXPECT_EQ(profile.listMoveRandom[slot].move[0], defaults[slot]) << "who doesn't roll keeps his moves";
}

TEST_F(ProfileData, TheTreeCanAlwaysBeClimbed) {
    std::set<std::string> cards;
    // Starts below 0, so the first row may unlock on floor 0; after that each row needs a higher
    // floor than the one before.
    int floor = -1;
    size_t before = 1;
    for (const PassiveUnit& level : profile.listPassive) {
        SCOPED_TRACE(level.status);
        EXPECT_GT(level.indexFloorUnlock, floor);
        floor = level.indexFloorUnlock;
        const size_t count = level.card.size();
        EXPECT_TRUE(count >= 1 && count <= 3);
        // The columns lead upwards: after a row of 2 may come 2 or 3, but after 3 a row of 2 would
        // leave the third column without a next card. A row of 1 joins all columns and may follow
        // anything, and the count starts from it again.
        EXPECT_TRUE(count == 1 || count >= before) << "whoever took the last row is stuck";
        before = count;
        for (const Ref<PassiveCards>& card : level.card) {
            EXPECT_TRUE(cards.insert(card->Name()).second) << card->Name();
            EXPECT_TRUE(card->price > 0 && !card->description.empty() && card->passiveIcon && card->iconOff)
                << card->Name();
        }
    }
    EXPECT_EQ(profile.listPassive[0].card[0]->price, 100) << "what everybody starts with buys the first";
    EXPECT_FALSE(profile.listRefun.empty());
}

TEST_F(ProfileData, MissionsGiftsAndRooms) {
    ASSERT_EQ(profile.listMissionData.size(), 10u);
    for (const MissionData& mission : profile.listMissionData) {
        EXPECT_TRUE(mission.icon) << mission.name;
        // Conditions must rise strictly, beginning above 0, or two steps would be reached at the
        // same moment. The count starts again for each mission.
        int reached = 0;
        for (const MissionDataQues& step : mission.ques) {
            EXPECT_TRUE(step.condition > reached && step.valueReward > 0) << step.title;
            reached = step.condition;
        }
    }

    ASSERT_EQ(profile.listDailyData.size(), 14u);
    for (size_t day = 0; day < 14; ++day) {
        const DailyData& gift = profile.listDailyData[day];
        // Days count from 0, so the skins fall on 6 and 13, the last day of each week.
        EXPECT_EQ(gift.type == TypeReward::Skin, day % 7 == 6);
        // A skin is shown by its icon, while every other gift carries its amount as text. atoi
        // gives 0 for text that does not begin with a number, which fails here too.
        EXPECT_TRUE(gift.type == TypeReward::Skin ? static_cast<bool>(gift.icon) : std::atoi(gift.value.c_str()) > 0)
            << day;
    }

    ASSERT_GT(profile.listBuildingData.size(), 2u);
    EXPECT_EQ(std::ranges::count_if(profile.listBuildingData, [](const BuildingData& room) { return room.max > 0; }),
              profile.listMissionData[8].ques.back().condition)
        << "more than there is to build can't be asked for";
    int coins = 0, hammers = 0;  // that there is something to spend on
    // One card from each row is enough for this sum, so it is a lower bound of what can be spent
    // on the tree.
    for (const PassiveUnit& level : profile.listPassive) coins += level.card[0]->price;
    for (size_t i = 0; i < profile.listBuildingData.size(); ++i) {
        const BuildingData& group = profile.listBuildingData[i];
        ASSERT_FALSE(group.buildings.empty());
        EXPECT_TRUE(i > 1 || group.max > 0) << "desk and computer are built: with them the work begins";
        hammers += group.max;
        for (size_t item = 0; item < group.buildings.size(); ++item) {
            const OfficeData& office = group.buildings[item];
            coins += office.priceCoin;
            hammers += office.priceHammer;
            // The first item of a group costs no coins, and each later one does.
            EXPECT_EQ(office.priceCoin > 0, item > 0) << office.name;
            EXPECT_TRUE(office.icon) << office.name;
        }
    }
    // The last step of this mission may not ask for more coins than the cards and items counted
    // above cost together; otherwise nobody could finish it. The hammers below follow the same
    // rule.
    EXPECT_GE(coins, profile.listMissionData[5].ques.back().condition) << "coins";
    EXPECT_GE(hammers, profile.listMissionData[7].ques.back().condition) << "hammers";
    EXPECT_FALSE(profile.listCoinShopData.empty() || profile.listHammerShopData.empty());
}

TEST_F(ProfileData, HeroesWorkBetterTheLaterTheyCome) {
    ASSERT_EQ(profile.listHeroData.size(), 7u);
    EXPECT_EQ(profile.listHeroData[1].Status(), 1) << "the golden cloak is there from the first start";
    EXPECT_EQ(profile.listMissionData[9].Value(), 1);
    EXPECT_GT(profile.listMissionData[9].ques[0].condition, 1) << "and is no reason for a reward";
    const HeroData* before = &profile.listHeroData[0];
    // Each hero is compared with the one before him in this order, beginning with hero 0. Coins
    // and hammers must rise strictly, while the bonus may stay the same. Hero 1 takes no part.
    for (const size_t next : {6, 4, 5, 2, 3}) {  // for videos on the second to the fourth day, then as gifts
        const HeroData& hero = profile.listHeroData[next];
        EXPECT_TRUE(hero.coin > before->coin && hero.hammer > before->hammer && hero.bonus >= before->bonus) << next;
        before = &hero;
    }
}

}  // namespace
