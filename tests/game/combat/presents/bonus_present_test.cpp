// What is in a present, who gets it, and when; and things that are used where they stand.
#include <gtest/gtest.h>

#include "engine/ui/event_system.h"
#include "game/character/character_physics.h"
#include "game/combat/combo_manager.h"
#include "game/combat/presents/bonus_present.h"
#include "game/combat/presents/water_cooler.h"
#include "game/combat/special/special_abilities.h"
#include "game/foundation/device_platform.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/props/breakable_prop.h"
#include "game/ui/run_end/game_over_ui.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {

// Copies a template to the place and returns a Ref to the present. The Ref turns false when the
// present is destroyed, which is how the tests see that it was taken.
Ref<game::BonusPresent> Put(const std::string& name, Vec3 place) {
    return Assets::Get<Template>(name).Copy(Placement{.position = place}).GetComponent<game::BonusPresent>();
}

}  // namespace

TEST(BonusPresent, IsCollectedByWhoStandsNearAfterAMoment) {
    tests::Duel duel;
    const Vec3 hero = duel.Hero().Position();
    // The reach of the hero lies between the two: 0.7 away is taken, 1.4 is not. The near one is
    // still there after 0.2 s and gone after 0.4.
    const Ref<game::BonusPresent> near = Put("Experience Present", hero + Right * 0.7f),
                                  far = Put("Experience Present", hero + Right * 1.4f);
    duel.Run(0.2f);
    EXPECT_TRUE(near);
    duel.Run(0.2f);
    EXPECT_FALSE(near);
    EXPECT_TRUE(far);
    // Together with the 0.4 s above this makes 25.1 s. The far one was never taken, so it must
    // have gone by itself.
    duel.Run(24.7f);  // "0" has stood on it for a while
    EXPECT_FALSE(far);
}

TEST(BonusPresent, StaysOnTheStoreyWhereItCame) {
    tests::Played game("BuildingScene");
    game.Run(1);
    const float storey = game::LevelGenerator::Instance()->GetFloor(1)->Base();
    std::vector<Ref<SceneObject>> presents;
    // Three kinds at 29 places each, half a unit apart, over the width from -7 to 7. Each starts
    // 1.6 above the storey, and after 3 s none may be below it.
    for (const char* const name : {"Lucky Bullet", "Promotion Present", "Unstoppable Gift"})
        for (float x = -7; x <= 7; x += 0.5f)  // on hatches, too
            presents.emplace_back(Assets::Get<Template>(name).Copy(Placement{.position = {x, storey + 1.6f, 0}}));
    game.Run(3);
    for (const Ref<SceneObject>& present : presents) EXPECT_GT(present->Position().y, storey) << present->GetName();
}

TEST(BonusPresent, GivesWhatItsTemplateSays) {
    tests::Duel duel;
    game::CharacterMovement& hero = *duel.Hero().Movement();
    game::DataManager& profile = *game::DataManager::Instance();
    // Puts the present at a height of 20, where nobody walks into it, and collects it by hand.
    // Thus the contents are tested without the wait and the distance.
    const auto open = [&](const std::string& name) { Put(name, {0, 20, 0})->Collect(hero); };

    duel.Hero().Health()->SetCurrentHealth(1);
    open("Health Present");
    EXPECT_EQ(duel.Hero().Health()->CurrentHealth(), duel.Hero().Health()->maxHealth);

    std::vector<Ref<game::MoveObject>> moves;
    // Three moves that hold up to 3 rounds: full, nearly empty and empty. The present adds one to
    // each but not beyond the maximum, so 3, 1, 0 become 3, 2, 1.
    for (const int rounds : {3, 1, 0}) {
        game::MoveObject& move = hero.MoveList()->AddMove(Assets::Get<game::CharacterMovementState>("Kick"));
        move.maxAmmo = 3;
        move.currentAmmo = rounds;
        moves.emplace_back(move);
    }
    const auto rounds = [&] {
        std::vector<int> each;
        for (const Ref<game::MoveObject>& move : moves) each.push_back(move->currentAmmo);
        return each;
    };
    open("Lucky Bullet");
    EXPECT_EQ(rounds(), (std::vector{3, 2, 1}));

    const int coins = profile.Coin();
    const Ref<game::BonusPresent> coin = Put("Lucky Coin", {0, 20, 0});
    coin->numCoin = 7;
    coin->Collect(hero);
    coin->Collect(hero);  // its second collider
    // Collected twice but paid once: 7 more coins, not 14.
    EXPECT_EQ(profile.Coin(), coins + 7);

    open("Promotion Present");
    // The message is built only if the check fails, so front() is not called on an empty list.
    EXPECT_TRUE(duel.problems.empty()) << duel.problems.front();
}

TEST(BonusPresent, CoinsFlyToWhoIsMagnetic) {
    tests::Duel duel;
    for (const bool isMagnetic : {false, true}) {
        game::DataManager::Instance()->magnetic = isMagnetic;
        // At 2.5 to the side the coin is out of his normal reach, so only one that flies to him
        // can be gone after 3 s.
        const Ref<game::BonusPresent> coin = Put("Lucky Coin", duel.Hero().Position() + Vec3(2.5f, 0.5f, 0));
        duel.Run(3);
        EXPECT_EQ(static_cast<bool>(coin), !isMagnetic);
    }
}

TEST(BonusPresent, OfWhoFallsAtAWallStaysInTheBuilding) {
    tests::Played game("BuildingScene");
    game.Run(1);
    for (const float x : {-8.3f, 8.3f}) {  // in the wall, nearer to its outer side
        game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({0, 0.9f, 0});  // or he might take it
        const Ref<game::BonusPresent> coin = Put("Lucky Coin", {x, 1, 0});
        game.Run(1);
        ASSERT_TRUE(coin);
        // Taken by its absolute value, so the one check covers both walls: from 8.3 the coin has
        // to be brought inward, not dropped outside.
        EXPECT_LT(std::fabs(coin->Owner().Position().x), 7.5f);
    }
}

TEST(WaterCooler, HasTwoSipsForWhoPressesTheKey) {
    tests::Duel duel;
    game::DevicePlatform::SetIsDesktopMode(true);
    const Ref<game::WaterCooler> cooler = Assets::Get<Template>("Water Cooler")
                                              .Copy(Placement{.position = {duel.Hero().Position().x + 0.4f, 0, 2.05f}})
                                              .GetComponent<game::WaterCooler>();
    const SceneObject& water = *cooler->Owner().FindChild("Liquid");
    duel.Run(3);
    // Two sips are left at the start, a third of the scale each. After 3 s beside the cooler the
    // level is still 0.667, so standing there costs nothing.
    EXPECT_NEAR(water.LocalScale().y, 0.667f, 0.04f);
    EXPECT_TRUE(cooler->CanUse()) << "nobody drinks in passing";
    // The levels after each press: the first sip leaves 0.333, the second 0, and a third press
    // finds nothing to drink.
    for (const float level : {0.333f, 0.0f, 0.0f}) {
        const bool byFinger = level == 0;  // the only button there is: nobody is near
        game::DevicePlatform::SetIsDesktopMode(!byFinger);
        duel.Hero().Health()->SetCurrentHealth(1);
        // Has to be asked before the press, because the sip itself changes the answer. On the last
        // round it is false, and the health must stay at 1.
        const bool isLeft = cooler->CanUse();
        duel.Tap(byFinger ? Key::Space : Key::E);
        duel.Run(3);
        EXPECT_NEAR(water.LocalScale().y, level, 0.04f);
        EXPECT_EQ(duel.Hero().Health()->CurrentHealth() > 1, isLeft);
        EXPECT_EQ(game::ComboManager::Instance()->Counter(0)->GetDamageMultiplier(), 1) << "it is only water";
    }
    // The mode is set through a static function and not through the duel, so it is put back for
    // the tests that follow.
    game::DevicePlatform::SetIsDesktopMode(true);
}

// It sat him down under the sign that named it, or emptied the cooler two steps away.
TEST(BonusUsable, IsWhatTheKeyIsForWhereItsSignIs) {
    tests::Duel duel;
    const float x = duel.Hero().X();
    const auto put = [](const std::string& name, Vec3 place) {
        return Ref<SceneObject>(Assets::Get<Template>(name).Copy(Placement{.position = place}));
    };
    // All three can be used from about where he stands: the cooler is 1 away, the chair 0.2, the
    // axe at his own x. One press may use just one of them.
    const Ref<SceneObject> cooler = put("Water Cooler", {x + 1, 0, 2.05f}), tool = put("Forgotten Axe", {x, 0, 1.9f}),
                           place = put("Work Place", {x + 0.2f, 0, 0});
    duel.Run(0.5f);
    duel.Tap(Key::E);
    duel.Run(0.3f);
    EXPECT_FALSE(tool->IsActive());
    EXPECT_FALSE(duel.Hero().IsBusyWorking());
    // The axe is taken and the cooler is removed, so the chair is all that is left for the second
    // press.
    Destroy(cooler);
    duel.Run(0.3f);
    duel.Tap(Key::E);
    duel.Run(1);
    EXPECT_TRUE(duel.Hero().IsBusyWorking()) << "now the chair has its turn";
}

TEST(BonusUsable, IsLentToWhoTakesItUntilTheNextElevator) {
    tests::Played game("BuildingScene");
    game.Run(1);
    game::MoveManager& lists = *game::MoveManager::Instance();
    // A reference to the live list, not a copy: the sizes and entries read below follow each
    // change.
    const std::vector<Ref<game::MoveObject>>& moves = lists.moveLists.at(0)->moves;
    game::CharacterMovement& hero = *game.Hero().Movement();
    // The lent move goes in at the current index. The one that stood at 2, kept here as next,
    // moves on to 3.
    hero.SetMoveListIndexTo(2);
    const size_t before = moves.size();
    const Ref<game::CharacterMovementState> next = moves[2]->characterMovementState;
    const Ref<SceneObject> tool =
        Assets::Get<Template>("Forgotten Axe").Copy(Placement{.position = {game.Hero().X() + 0.3f, 0, 1.9f}});
    bool& isLastOfLevel = game::LevelGenerator::Instance()->GetFloor(0)->FloorInfo()->alwaysUseElevator;
    isLastOfLevel = true;  // where whoever stands in the elevator rides on by himself
    game.Run(2.5f);
    // Back to false before the key is pressed, so the elevator has no part in what follows.
    isLastOfLevel = false;
    ASSERT_TRUE(tool->IsActive()) << "nobody takes it in passing";
    game.Tap(Key::E);
    game.Run(0.3f);
    EXPECT_FALSE(tool->IsActive());
    ASSERT_EQ(moves.size(), before + 1);
    EXPECT_EQ(moves[2]->characterMovementState->GetName(), "Axe");
    EXPECT_EQ(hero.GetCurrentMoveListIndex(), 2) << "it comes next";

    // He now stands at 3, on his own move behind the lent one. When that is taken out, the index
    // has to go back to 2 with the list, or he would skip a move.
    hero.SetMoveListIndexTo(3);
    lists.TakeBackLentMoves();
    EXPECT_EQ(moves.size(), before);
    EXPECT_EQ(moves[static_cast<size_t>(hero.GetCurrentMoveListIndex())]->characterMovementState, next);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST(BonusPresent, LetsHimChooseAndThenTheFightGoesOn) {
    tests::Played game("BuildingScene");
    game.Run(2);
    const std::vector<Ref<game::MoveObject>>& moves = game::MoveManager::Instance()->moveLists.at(0)->moves;
    // Selects before it clicks, then gives the screen a moment. A failed ASSERT_TRUE leaves only
    // the lambda: the test is marked as failed, but its later steps still run.
    const auto press = [&](SceneObject* object) {
        ASSERT_TRUE(object);
        EventSystem::Select(object);
        EventSystem::Click(*object);
        game.Run(0.2f);
    };
    // Opens a present and checks that the fight nearly stands still while he has to choose. Each
    // question below therefore has to bring the scale back to 1 when it ends.
    const auto open = [&](const std::string& name) {
        Put(name, {0, 20, 0})->Collect(*game.Hero().Movement());
        game.Run(1);
        EXPECT_LT(Time::Scale(), 0.2f) << name;
    };
    const auto card = [](int index) { return &game::MoveUIManager::Instance()->Card(0, index)->Owner(); };
    const std::string first = moves[0]->characterMovementState->GetName(),
                      second = moves[1]->characterMovementState->GetName();

    for (const char* const unwanted : {"Swap Present", "Purge Present"}) {
        // The question comes in the middle of a slow motion. When he refuses, the time has to run
        // at 1 again and must not stay at the slower pace that the question found.
        game::SpecialAbilities::Instance()->CocaineTimeSlow(4);  // in slow motion, too
        game.Run(1);
        open(unwanted);
        press(game.Shown("No"));
        game.Run(2);
        EXPECT_EQ(Time::Scale(), 1) << unwanted;
        EXPECT_EQ(moves[0]->characterMovementState->GetName(), first);
    }
    // Two cards are picked and then confirmed, which exchanges the first two moves.
    open("Swap Present");
    press(card(0));
    press(card(1));
    press(game.Shown("SELECT"));
    game.Run(2);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(moves[0]->characterMovementState->GetName(), second);
    EXPECT_EQ(moves[1]->characterMovementState->GetName(), first);

    const size_t count = moves.size();
    open("Purge Present");
    press(card(0));
    // The card alone may already have removed the move; SELECT is pressed only if the count shows
    // that it has not.
    if (moves.size() == count) press(game.Shown("SELECT"));
    game.Run(2);
    EXPECT_EQ(Time::Scale(), 1);
    ASSERT_EQ(moves.size(), count - 1);
    // After the exchange the list began with second, first. Removing card 0 takes second out, so
    // first is at the front again.
    EXPECT_EQ(moves[0]->characterMovementState->GetName(), first);

    open("Purge Present");
    // He dies while the question of the purge is open. The offer of a revival has to wait until
    // that one is answered, and only then may "Watch" appear.
    game::Damage blow(nullptr, 1000, game::DamageType::Melee);  // was on its way
    game.Hero().Health()->TakeDamage(blow);
    game.Run(3);
    EXPECT_FALSE(game.Shown("Watch")) << "nobody asks him two things at once";
    press(game.Shown("No"));
    game.Run(3);
    EXPECT_TRUE(game.Shown("Watch"));
    // Exactly the price, so that he can pay. The revived hero is needed for the promotion below.
    game::DataManager::Instance()->SetCoin(game::GameOverUI::RevivalPrice);
    press(game.Shown("Pay"));
    game.Run(1);

    open("Promotion Present");
    EXPECT_EQ(game::UpgradeManager::Instance()->currentUpgradesList.size(), 3u);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

// He stands on several at once. The cards of a promotion would be shown, and none of them could be taken.
TEST(BonusPresent, AsksOneThingAtATime) {
    tests::Played game("BuildingScene");
    game.Run(2);
    game::CharacterMovement& hero = *game.Hero().Movement();
    // Both are put there before any question is open, and the swap is collected first. The loop
    // then tries each of them while the question before is still shown.
    const Ref<game::BonusPresent> promotion = Put("Promotion Present", {0, 20, 0}),
                                  purge = Put("Purge Present", {0, 20, 0});
    Put("Swap Present", {0, 20, 0})->Collect(hero);
    for (const Ref<game::BonusPresent>& next : {promotion, purge}) {
        next->Collect(hero);
        game.Run(1);
        // Collected during another question, the present must be neither opened nor used up. After
        // "No" and 2 s the same present is collected again, and now it is gone.
        ASSERT_TRUE(next);
        EventSystem::Click(*game.Shown("No"));
        game.Run(2);
        next->Collect(hero);
        game.Run(1);
        EXPECT_FALSE(next);
    }
    // The purge was the last to open, and nobody has answered it.
    EXPECT_EQ(game::UpgradeManager::Instance()->upgradeScreenStates, game::UpgradeScreenStates::Purge);
}

// They were only in things that never gave any.
TEST(BonusPresent, ThoseThatChangeMovesAreFoundInThingsOfEachChapter) {
    tests::Played game("BuildingScene");
    game.Frame();
    std::map<std::string, std::string> found;
    // Not every broken thing holds a present, so many copies are broken. The map keeps the last
    // find under the name of the thing; one that never gave any would have no entry, and the
    // comparison would fail.
    for (int i = 0; i < 60; ++i) {
        SceneObject& things = Assets::Get<Template>("Edge Prop 2").Copy(Placement{.position = {0, 20, 0}});
        for (game::BreakableProp* const thing : things.GetComponentsInChildren<game::BreakableProp>(true)) {
            thing->BreakApart(Right, Zero);
            game::BonusPresent* const present = things.GetComponentInChildren<game::BonusPresent>(true);
            if (!present) continue;
            found[thing->Owner().GetName()] = present->Owner().GetName();
            // Taken away at once, so that the search after the next thing does not find this
            // present again and credit it to the wrong one.
            Destroy(&present->Owner());
        }
        Destroy(&things);
    }
    EXPECT_EQ(found, (std::map<std::string, std::string>{{"Office", "Swap Present"},
                                                         {"Prison", "Swap Present"},
                                                         {"Slum", "Purge Present"},
                                                         {"White House", "Purge Present"}}));
}

// Its cards flashed up, and went with the question before.
TEST(BonusPresent, OfAPromotionWaitsForHisChoiceAlsoRightAfterAnotherQuestion) {
    tests::Played game("BuildingScene");
    game.Run(2);
    for (const char* const first : {"Purge Present", "Swap Present"}) {
        SCOPED_TRACE(first);
        for (const char* const name : {first, "Promotion Present"}) {
            Put(name, {0, 20, 0})->Collect(*game.Hero().Movement());
            game.Run(1);
            // A second after collecting, the choice must still be open. For the promotion this
            // shows that its cards did not close along with the question before.
            ASSERT_TRUE(game::UpgradeManager::IsChoosing()) << name;
            EventSystem::Click(*game.Shown("No"));
            // Just one frame between the "No" and the next present, so the promotion opens while
            // the first question is still on its way out. A longer wait would not test this.
            game.Frame();
        }
        game.Run(2);
        EXPECT_FALSE(game::UpgradeManager::IsChoosing());
        EXPECT_EQ(Time::Scale(), 1);
    }
}
