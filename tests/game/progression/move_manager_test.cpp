/*
 * Checks how the list of moves and the hero's place in it behave as moves are added, lent,
 * upgraded and removed, and how ammunition is counted. The MoveLists tests change list 0 in a
 * running tower and read the results from the list, its manager or the hero. His index may be set
 * past the end of the list and is read back within it. The last test listens for the click of an
 * empty weapon.
 */
#include "game/progression/move_manager.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/progression/passive_manager.h"
#include "game/save/data_manager.h"
#include "tests/game/app/in_tower.h"
#include "tests/game/app/played.h"

using namespace game;

namespace {

CharacterMovementState& Move(const char* name) {
    return engine::Assets::Get<CharacterMovementState>(name);
}

struct MoveLists : testing::Test {
    void OwnExtraRounds(int rounds) {
        DataManager::Instance()->increaseAmmoSupplyCount = rounds;
        PassiveManager::Instance()->CalculateMaxAmmo(0);
    }

    tests::InTower game;
    MoveManager& moves = *MoveManager::Instance();
    MoveListObject& list = *moves.GetMoveList(0);
};

}  // namespace

TEST_F(MoveLists, ExtraRoundsArriveLoadedAndGoWithTheirPassive) {
    MoveObject& gun = list.AddMove(Move("Taser"));  // four shots
    MoveObject& drink = list.AddMove(Move("Coffee Break"));
    const int sips = drink.maxAmmo;
    gun.currentAmmo = 3;
    OwnExtraRounds(2);
    EXPECT_EQ(gun.currentAmmo, 5);
    EXPECT_EQ(gun.maxAmmo, 6);
    EXPECT_EQ(drink.maxAmmo, sips) << "only guns get them";
    OwnExtraRounds(0);
    // The five rounds are cut to the new limit of four; taking the two extra ones away would have
    // left 3.
    EXPECT_EQ(gun.currentAmmo, 4);
    EXPECT_EQ(gun.maxAmmo, 4);
    OwnExtraRounds(2);
    gun.Swap(Move("Kick"));
    EXPECT_EQ(gun.maxAmmo, 0) << "nobody loads his boots";
}

TEST_F(MoveLists, AmmunitionIsMissingBelowThreeFifths) {
    MoveObject& gun = list.AddMove(Move("Glue Gun"));  // five shots
    // Three of five is exactly three fifths and still enough; 2, 1 and 0 are not.
    for (int left = 0; left <= 5; ++left) {
        gun.currentAmmo = left;
        EXPECT_EQ(moves.HasMissingAmmo(), left < 3) << left;
    }
}

TEST_F(MoveLists, ALentMoveIsTheNextToPlay) {
    CharacterMovement& hero = *game.Hero().Movement();
    const int count = list.MovesCount();
    // In a list of four, say, this is 6, which stands for index 2. It must be brought back to 2
    // before the list grows, because in a list of five the same 6 would stand for index 1.
    hero.SetMoveListIndexTo(count + 2);  // he has been once round
    const Ref<MoveObject> wasNext = list.moves[2];
    moves.AddMoveToListAtCurrentPosition(Move("Taser"), hero, /*isTemporary*/ true);
    ASSERT_EQ(list.MovesCount(), count + 1);
    EXPECT_EQ(hero.GetCurrentMoveListIndex(), 2);
    EXPECT_TRUE(list.moves[2]->isTemporary);
    EXPECT_EQ(list.moves[3], wasNext);
}

// It went back at the next elevator, and his promotion with it.
TEST_F(MoveLists, ALentMoveIsHisOwnOnceHeHasUpgradedIt) {
    moves.AddMoveToListAtCurrentPosition(Move("Axe"), *game.Hero().Movement(), /*isTemporary*/ true);
    list.moves[0]->Mutate();
    moves.TakeBackLentMoves();
    EXPECT_EQ(list.moves[0]->characterMovementState->GetName(), "Axe Plus");
}

TEST_F(MoveLists, LetTheHeroGoOnWhereHeWas) {
    CharacterMovement& hero = *game.Hero().Movement();
    hero.SetMoveListIndexTo(3 * list.MovesCount() + 2);  // he has been round several times
    list.AddMove(Move("Taser"));
    EXPECT_EQ(hero.GetCurrentMoveListIndex(), 2);
    // Index 3 lies after his place, so taking it out leaves his index alone. A move put in before
    // his place, at 1, draws him back to it.
    list.RemoveMoveAt(3);
    EXPECT_EQ(hero.GetCurrentMoveListIndex(), 2);
    list.AddMoveAtIndex(Move("Taser"), 1);
    EXPECT_EQ(hero.GetCurrentMoveListIndex(), 1) << "what is put in plays next";
}

TEST_F(MoveLists, KnowWhatTheHeroesCanDo) {
    while (list.MovesCount() > 0) list.RemoveMoveAt(0);
    EXPECT_FALSE(moves.HasGuns(1));
    EXPECT_FALSE(moves.HasAnyToolMove());
    list.AddMove(Move("Stapler"));
    // The number is how many guns there must be at least, so a single Stapler passes for 1 and
    // fails for 2. It counts as a tool as well.
    EXPECT_TRUE(moves.HasGuns(1));
    EXPECT_FALSE(moves.HasGuns(2));
    EXPECT_TRUE(moves.HasAnyToolMove());
    EXPECT_TRUE(moves.HasMovesNeedingAmmo(1));
    EXPECT_FALSE(moves.HasCaffeine());
    list.AddMove(Move("Coffee Break"));
    EXPECT_TRUE(moves.HasCaffeine());
    EXPECT_EQ(list.MoveSelected(), 0);
}

// One looks at the fight, not at the bar.
TEST(MoveBar, AWeaponThatHasRunOutClicks) {
    tests::Played game("BuildingScene");
    game.Run(1);
    const auto isHeard = [&] { return game.Hears("empty_1") || game.Hears("empty_2") || game.Hears("empty_3"); };
    game::MoveObject& move = *game.Hero().Movement()->MoveList()->moves.front();
    move.maxAmmo = 3;
    for (const int left : {3, 1}) {
        move.currentAmmo = left;
        game.Run(0.1f);
        EXPECT_FALSE(isHeard()) << left;
    }
    // The click belongs to the moment the last round goes. The ammunition stays at 0 afterwards,
    // yet two seconds later nothing may be heard.
    move.currentAmmo = 0;
    game.Run(0.05f);
    EXPECT_TRUE(isHeard());
    game.Run(2);
    EXPECT_FALSE(isHeard()) << "once";
}
