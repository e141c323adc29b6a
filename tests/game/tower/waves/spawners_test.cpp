// Who comes onto a floor, when, and how strong.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "game/tower/waves/spawn_in_random_size.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

// The hero stands on the lower of two floors, and nobody else is there.
struct TwoFloors : tests::Played {
    // Clears the scene of everybody but the hero and then runs for a moment, so that they are
    // really gone before a test starts counting.
    TwoFloors() : Played("Try Climbing") {
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            if (unit != &Hero()) Destroy(&unit->Owner());
        Run(0.3f);
    }
    static Template& Enemy() { return *Assets::Find<Template>("BasicEnemy"); }
    // The spawner sits on an object of its own and sends the given number of basic enemies,
    // spawnRate seconds apart. It starts to work only when the game runs on.
    static game::DelayedSpawnEnemies& Send(int count, float spawnRate) {
        auto& spawner = SceneObject::Create("Spawner").AddComponent<game::DelayedSpawnEnemies>();
        spawner.Setup(1, count, {&Enemy()}, spawnRate, {});
        return spawner;
    }
    static int OthersBelow() {
        return game::UnitManager::Instance()->NumberOfOthersOnFloor(0, 1, game::FactionType::Hero);
    }
};

}  // namespace

// His head would hang upside down from his neck.
TEST(SpawnInRandomSize, NobodyIsAsHighAsTheCeiling) {
    TwoFloors game;
    // The size is drawn by chance, so one boss would prove little. Twenty are tried, and even the
    // tallest must keep his head below 2.8.
    for (int i = 0; i < 20; ++i) {
        const SceneObject& boss = game::SpawnInRandomSize(*Assets::Find<Template>("HugeBoss"), {4, 0, 0}, nullptr);
        EXPECT_LT(boss.FindBelow("Head")->Position().y, 2.8f);
    }
}

TEST(DelayedSpawnEnemies, SendTheFirstAtOnceHoweverLongTheNextTakes) {
    TwoFloors game;
    // With 9 seconds between arrivals, the first comes between 0.9 and 1.9 seconds and the second
    // between 9.4 and 10.9. The first therefore does not wait for the interval, and the spawner
    // has finished only once both are there.
    const game::DelayedSpawnEnemies& spawner = TwoFloors::Send(2, 9);
    game.Run(0.9f);
    EXPECT_EQ(TwoFloors::OthersBelow(), 0);
    game.Run(1);
    EXPECT_EQ(TwoFloors::OthersBelow(), 1);
    game.Run(7.5f);
    EXPECT_EQ(TwoFloors::OthersBelow(), 1);
    EXPECT_FALSE(spawner.HasFinished());
    game.Run(1.5f);
    EXPECT_EQ(TwoFloors::OthersBelow(), 2);
    EXPECT_TRUE(spawner.HasFinished());
}

// Nobody could go up and make room: the way there opens only when this floor is clear.
TEST(DelayedSpawnEnemies, ComeOneByOneWhileTheTowerIsFullOfPeopleAbove) {
    TwoFloors game;
    // Fills the tower up to its limit with people on the floor above, at a height of 4 and one
    // unit apart from -3 onwards. Their movement is switched off so that they stay where they are.
    for (int i = 0; i < game::UnitManager::Instance()->MaxConcurrentEnemies(); ++i) {
        const SceneObject& above = TwoFloors::Enemy().Copy(Placement{.position = {static_cast<float>(i) - 3, 4, 0}});
        above.GetComponent<game::CharacterMovement>()->SetEnabled(false);
    }
    game.Run(0.5f);
    ASSERT_FALSE(game::UnitManager::Instance()->HasRoomForMoreEnemies());
    TwoFloors::Send(2, 0.5f);
    // Four seconds would be plenty for both at a rate of 0.5. One is let in although the tower is
    // full, because the floor would otherwise stay empty, and the second has to wait for him to
    // fall.
    game.Run(4);
    EXPECT_EQ(TwoFloors::OthersBelow(), 1);
    // Walks over a copy, because the blows below may change the list. The hero and those on the
    // upper floor are spared, so the tower remains full.
    for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits)) {
        if (unit->Faction() == game::FactionType::Hero || unit->Floor() > 0) continue;
        game::Damage blow(game.Hero(), 10000, game::DamageType::Force);
        blow.damagePoint = unit->Position();
        unit->Health()->TakeDamage(blow);
    }
    game.Run(1);
    // The one who is counted now is the second, who took the place of the first.
    EXPECT_EQ(TwoFloors::OthersBelow(), 1);
}

TEST(DelayedSpawnEnemies, StepOutWithTheirFacesToUs) {
    TwoFloors game;
    game::CharacterMovement& body =
        *TwoFloors::Enemy().Copy(Placement{.position = {0, 0, 2.75f}}).GetComponent<game::CharacterMovement>();
    body.PlayMovementState(Assets::Find<game::CharacterMovementState>("Exit Elevator"), /*forceInterrupt*/ false);
    // Checked in each of the first ten frames, since a body that turns round only during the
    // animation would be seen from behind for a moment. Minus z is towards the viewer.
    for (int i = 0; i < 10; ++i) {
        game.Frame();
        EXPECT_LT(body.Torso()->Owner().ForwardAxis().z, -0.8f);
        EXPECT_LT(body.Head()->Owner().ForwardAxis().z, -0.5f);
        // Turning the body must take all limbs along: the two halves of a joint may not drift
        // apart by more than 0.05.
        for (const game::CharacterJoint& joint : body.CharacterPhysics()->Joints())
            EXPECT_LT(Distance(joint.joint->WorldAnchor(), joint.joint->WorldConnectedAnchor()), 0.05f);
    }
}

TEST(EnemyStatOverride, ChangesHealthAndStrength) {
    struct Case {
        const char* rule;
        // The defaults stand for an enemy about whom nothing is said: 0 leaves health and damage
        // as they are, and a multiplier of 1 changes nothing.
        float hp = 0, damage = 0, multiplier = 1, bossMultiplier = 1;
        bool isBoss = false;
        float expectedHealth = 5, expectedBonus = 0;
    };
    // A health of 40 is set first and then multiplied by 1.5, which gives 60. A boss ignores the
    // common multiplier of 3 and keeps his 5, or has 10 with a boss multiplier of 2. A multiplier
    // of 0 counts as none, so nobody ends up without health.
    const Case cases[] = {
        {.rule = "nothing is said"},
        {.rule = "health is multiplied after it was set", .hp = 40, .multiplier = 1.5f, .expectedHealth = 60},
        {.rule = "a boss has a multiplier of his own", .multiplier = 3, .isBoss = true},
        {.rule = "and only that", .multiplier = 3, .bossMultiplier = 2, .isBoss = true, .expectedHealth = 10},
        {.rule = "nobody is multiplied away", .multiplier = 0},
        {.rule = "he may be weaker than by himself", .damage = -2, .expectedBonus = -2},
    };
    TwoFloors game;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        SceneObject& enemy = TwoFloors::Enemy().Copy();
        game::Health& health = *enemy.GetComponentInChildren<game::Health>();
        // Each case starts from a health of 5, whatever the template says, so the expected numbers
        // do not depend on the asset.
        health.maxHealth = 5;
        health.isBoss = c.isBoss;
        game::EnemyStatOverride::Apply(enemy, c.hp, c.damage, c.multiplier, c.bossMultiplier);
        EXPECT_FLOAT_EQ(health.maxHealth, c.expectedHealth);
        EXPECT_FLOAT_EQ(health.damageBonus, c.expectedBonus);
    }
}
