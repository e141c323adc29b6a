/*
 * Runs the passive cards against a hero in a running tower and reads the outcome from his Health,
 * his combo counter and the manager's list of candidates. Cards come in through TakeCard, and some
 * effects are switched on by a flag or number in DataManager instead. Manager, profile and
 * promotion level are singletons which the tests write to directly, so the order of the steps
 * within a test matters: a later check builds on the cards taken before it.
 */
#include "game/progression/passive_manager.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/character/character_physics.h"
#include "game/combat/combo_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "tests/game/app/in_tower.h"

using namespace game;

namespace {

PassiveCards& Card(const char* name) {
    return engine::Assets::Get<PassiveCards>(name);
}

struct Passives : testing::Test {
    // The list of candidates may hold a card several times, and the number of its copies is its
    // weight: 3 for a favoured card, 0 for one that isn't offered.
    int Weight(const char* name) {
        const PassiveManager::Cards offered = passives.Candidates();
        return static_cast<int>(std::count(offered.begin(), offered.end(), Ref<PassiveCards>(Card(name))));
    }

    // Must stay above the reference below: members are built in this order, and Instance() is
    // dereferenced while the fixture is being built.
    tests::InTower game;
    PassiveManager& passives = *PassiveManager::Instance();
};

}  // namespace

TEST_F(Passives, ChangeTheHeroWhoTakesThem) {
    Health& health = *game.Hero().Health();
    passives.CalculateHeroMaxHealth();
    const float before = health.maxHealth;
    // From half health a gain of 4 shows in the current health as well; with a full bar it could
    // not be told from a refill.
    health.SetCurrentHealth(before / 2);
    passives.TakeCard(Card("Dental Plan"), 0);
    EXPECT_FLOAT_EQ(health.maxHealth, before + 4);
    EXPECT_FLOAT_EQ(health.CurrentHealth(), before / 2 + 4);

    passives.TakeCard(Card("To-Do List"), 0);
    passives.TakeCard(Card("Multitasking"), 0);
    EXPECT_FLOAT_EQ(ComboManager::Instance()->Counter(0)->comboMultiplier, 0.15f);

    health.SetCurrentHealth(1);
    passives.TakeCard(Card("Thank-You Card"), 0);
    passives.VampirePassive(0);
    EXPECT_FLOAT_EQ(health.CurrentHealth(), 1.15f);

    health.SetCurrentHealth(1);
    passives.PerformReroll(0);
    EXPECT_FLOAT_EQ(health.CurrentHealth(), 1);
    DataManager::Instance()->reRollsHeal = true;
    passives.PerformReroll(0);
    EXPECT_FLOAT_EQ(health.CurrentHealth(), 7);

    health.SetCurrentHealth(1);
    passives.TakeCard(Card("Flow"), 0);
    // 4 and 5 are too few, and the repeated 6 counts once, so only the first 6 and the 7 heal: 0.2
    // for both together, from 1 to 1.2.
    for (const int moves : {4, 5, 6, 6, 7}) passives.IncreaseHealthCombo(moves, 0);
    EXPECT_FLOAT_EQ(health.CurrentHealth(), 1.2f) << "from the sixth move in a row on, once for each";
}

TEST_F(Passives, TakeTheirHealthWithThemWhenTheyAreLost) {
    passives.TakeCard(Card("Dental Plan"), 0);
    // Fills the bar with the card's health counted in, so a current value that outlived the card
    // would stand above the new maximum below.
    game.Hero().Health()->Reset();
    DataManager::Instance()->SetCurrentLevel(1);
    Scenes::Load("BuildingScene");  // as after a visit to the menu
    game.Run(0.1f);
    const Health& health = *game.Hero().Health();
    EXPECT_EQ(health.CurrentHealth(), health.maxHealth);
}

TEST_F(Passives, KeepTheHealthThatMovesGiveForWhoComesBack) {
    DataManager& profile = *DataManager::Instance();
    profile.increaseMaxHealthPerMove = 1;
    profile.SetCurrentLevel(1);
    MoveManager::Instance()->GetMoveList(0)->AddMove(engine::Assets::Get<CharacterMovementState>("Chop"));
    // The move is kept and the record saved before the maximum is worked out, so the number in
    // whole includes the one point that this move brings.
    MoveManager::Instance()->KeepMoves();
    profile.SaveRecordIfBetter();
    passives.CalculateHeroMaxHealth();
    game.Hero().Health()->Reset();
    const float whole = game.Hero().Health()->CurrentHealth();
    const auto expectWhole = [&](const char* when) {
        Scenes::Load("BuildingScene");
        game.Run(0.1f);
        EXPECT_EQ(game.Hero().Health()->CurrentHealth(), whole) << when;
        EXPECT_EQ(game.Hero().Health()->maxHealth, whole) << when;
    };
    expectWhole("after a visit to the menu");
    profile.ClearDataNew();
    Scenes::Load("BuildingScene");
    game.Run(0.1f);
    EXPECT_EQ(game.Hero().Health()->CurrentHealth(), whole - 1) << "a new run has a move less";
    profile.ApplyReturnToRecord();
    expectWhole("on his record's floor");
}

TEST_F(Passives, AreOfferedToWhomTheyAreOfUse) {
    // A reference, so assigning to level below changes the promotion level that Candidates() goes
    // by.
    int& level = PlayerPromotion::Instance()->promotionLevel;
    level = 3;
    EXPECT_EQ(Weight("Multitasking"), 1) << "from its level on";
    EXPECT_EQ(Weight("Severance Package"), 0);
    EXPECT_EQ(Weight("Synergy"), 0);
    passives.TakeCard(Card("Trainee Programme"), 0);
    EXPECT_EQ(Weight("To-Do List"), 3) << "simple cards come more often to trainees";
    EXPECT_EQ(Weight("Dental Plan"), 1) << "but not those for health";
    EXPECT_EQ(Weight("Trainee Programme"), 0) << "once is enough";
    passives.TakeCard(Card("Fruit Basket"), 0);
    EXPECT_EQ(Weight("Fruit Basket"), 1) << "this one may come again";
    level = 8;
    EXPECT_EQ(Weight("Dental Plan"), 0) << "up to its level";
    EXPECT_EQ(Weight("Company Gym"), 0) << "only behind another one";
    passives.TakeCard(Card("Dental Plan"), 0);
    EXPECT_EQ(Weight("Company Gym"), 1);
}

TEST_F(Passives, LetOneHitGoOnEachNewFloor) {
    CharacterMovement& hero = *game.Hero().Movement();
    const auto climb = [&](float storeys) {
        hero.CharacterPhysics()->TeleportPosition({0, storeys * 4, 0});
        // The floor is worked out at once because no frame runs between the teleport and the next
        // question.
        hero.ForceCalculateFloor();
    };
    EXPECT_FALSE(passives.CanIgnoreDamage(0)) << "he does not own it, but has been here";
    DataManager::Instance()->ignoreFirstDamageOnFloor = true;
    EXPECT_FALSE(passives.CanIgnoreDamage(0));
    climb(1);
    EXPECT_TRUE(passives.CanIgnoreDamage(0));
    // The first yes uses up the floor's free hit, so asking is not without effect. Going back down
    // gives no new one, as he has been there.
    EXPECT_FALSE(passives.CanIgnoreDamage(0));
    climb(-1);
    EXPECT_FALSE(passives.CanIgnoreDamage(0));
}
