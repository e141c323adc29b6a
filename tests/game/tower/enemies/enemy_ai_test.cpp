// What goes on in an enemy's head: whom he fights, with what, and how he gets to him.
#include "game/tower/enemies/enemy_ai.h"

#include <gtest/gtest.h>

#include "game/character/character_physics.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/enemies/wait_until_player_arrives.h"
#include "game/tower/props/ladder.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {

Ref<game::CharacterMovementState> Move(const char* name) {
    return Assets::Get<game::CharacterMovementState>(name);
}

// Unlike the enemy from Meet, whom the tests release with PauseInput(0), one added here is left to
// act at once.
game::Unit& Add(const char* kind, Vec3 place) {
    return *Assets::Get<Template>(kind).Copy(Placement{.position = place}).GetComponent<game::Unit>();
}

// Until it is so; false when it never was.
template <class Condition>
bool Wait(tests::Played& game, float seconds, Condition&& condition) {
    // The condition is asked before each frame and once more after the last one, so what that
    // frame brings about still counts. Callers rely on being asked in every frame: several keep
    // the hero alive inside the condition.
    for (float t = 0; t < seconds; t += tests::Played::FrameTime) {
        if (condition()) return true;
        game.Frame();
    }
    return condition();
}

}  // namespace

TEST(EnemyAI, HisDistanceChoosesTheBlow) {
    tests::Duel duel;
    struct Case {
        const char* rule;
        float apart;
        std::vector<std::string> blows;
        bool isRanged;
    };
    // Three blows from a list of two show that the turn starts again from the front: punch, kick,
    // punch. At a distance of 4 the list of close ones is passed over altogether.
    const Case cases[] = {
        {"near: the close ones in turn", 1, {"Enemy Punch", "Enemy Kick", "Enemy Punch"}, false},
        {"far: those that reach", 4, {"Stapler Shot", "Stapler Shot"}, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        duel.Meet("BasicEnemy", 1, c.apart);
        game::EnemyAI& ai = *duel.Enemy().AI();
        ai.ChangeOverridenAttacks({Move("Enemy Punch"), Move("Enemy Kick")}, {Move("Stapler Shot")});
        ai.AssignNewEnemyTarget(duel.Hero(), 10);
        // Asking is not without effect: each call moves on to the next blow, so an additional call
        // here would shift the order that is expected.
        for (const std::string& blow : c.blows) EXPECT_EQ(ai.GetOverriddenAttackState()->Name(), blow);
        // This tells about the blow chosen last, so it has to be read after the loop.
        EXPECT_EQ(ai.LastAttackWasRanged(), c.isRanged);
    }
    // Two empty lists take the special blows away again, and the answer is then null.
    duel.Enemy().AI()->ChangeOverridenAttacks({}, {});
    EXPECT_FALSE(duel.Enemy().AI()->GetOverriddenAttackState()) << "then he has his usual one";
}

TEST(EnemyAI, ComesNearAndStrikesWhoeverStandsThere) {
    for (const char* const kind : {"BasicEnemy", "BigGuyEnemy", "NinjaEnemy", "RangedEnemy", "ManagerBoss"}) {
        SCOPED_TRACE(kind);
        // Each kind gets a new room, so that the hero is unhurt at the start and any loss of
        // health is this enemy's doing.
        tests::Duel duel;
        duel.Meet(kind, 1, 9);
        duel.Enemy().AI()->PauseInput(0);
        const game::Health& health = *duel.Hero().Health();
        EXPECT_TRUE(Wait(duel, 12, [&] { return health.CurrentHealth() < health.maxHealth; }));
    }
}

TEST(EnemyAI, FleesForAWhileAndIsBackAtHim) {
    tests::Duel duel;
    duel.Meet("BasicEnemy", 1, 2);
    game::EnemyAI& ai = *duel.Enemy().AI();
    ai.PauseInput(0);
    ai.AssignNewEnemyTarget(duel.Hero(), 10);
    ai.TransitionToFleeingState(2);
    const float before = duel.Enemy().X();
    // The flight lasts 2 and is measured at 1.8, before he turns round. The hero is to his left,
    // so fleeing makes X grow.
    duel.Run(1.8f);
    EXPECT_GT(duel.Enemy().X(), before + 2);
    const float far = duel.Enemy().X();
    // By now 4.8 have passed, 2.8 of them after the flight, and he must have made good at least 1
    // of his way back.
    duel.Run(3);
    EXPECT_LT(duel.Enemy().X(), far - 1);
    EXPECT_EQ(duel.problems, std::vector<std::string>());
}

// Two storeys with a ladder between them.
TEST(EnemyAI, TakesTheLadderToWhoeverIsOnAnotherFloor) {
    for (const bool isAbove : {true, false}) {
        SCOPED_TRACE(isAbove ? "up" : "down");
        tests::Played game("Try Climbing");
        game.Run(0.5f);
        // Going up, the enemy begins at height 0 and the hero at 4; going down it is the other way
        // round.
        const float own = isAbove ? 0 : 4, his = isAbove ? 4 : 0;
        game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({4, his + 1, 0});
        const game::Unit& enemy = Add("BasicEnemy", {3, own, 0});
        game.Run(0.3f);
        EXPECT_TRUE(Wait(game, 25, [&] {
            game.KeepHeroAlive();
            // Being on the same floor is not enough, since he could still be standing at the
            // ladder's end; he has to come within 2 of the hero as well.
            return enemy.Floor() == game.Hero().Floor() && std::fabs(enemy.X() - game.Hero().X()) < 2;
        }));
    }
}

// One who cannot climb must not keep the others down.
TEST(EnemyAI, GoesPastWhoStandsBeforeTheLadder) {
    tests::Played game("Try Climbing");
    game.Run(0.5f);
    // The sign points from the ladder towards the middle: for a ladder at a positive x it is -1.
    // The two then stand 0.9 and 2.2 away on the same side, with the first one in the way of the
    // second.
    const float x = Scenes::FindAll<game::Ladder>().front()->GetPathLadder().x, inwards = x > 0 ? -1.0f : 1.0f;
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 5, 0});
    game::EnemyAI& first = *Add("BasicEnemy", {x + 0.9f * inwards, 0, 0}).AI();
    const game::Unit& second = Add("BasicEnemy", {x + 2.2f * inwards, 0, 0});
    game.Frame();
    first.AssignNewEnemyTarget(game.Hero(), 1000);
    // The first has been given the hero as his target but is paused for 1000, far beyond the 12 of
    // the wait, so he goes on blocking the way.
    first.PauseInput(1000);
    EXPECT_TRUE(Wait(game, 12, [&] {
        game.KeepHeroAlive();
        return second.Floor() == 1;
    }));
}

// Another ladder goes on below the one that he comes down on.
TEST(EnemyAI, LeavesTheLadderOnTheFloorHeWantsTo) {
    tests::Played game("Try Climbing");
    const game::Ladder& lower = *Scenes::FindAll<game::Ladder>().front();
    game::Ladder& upper = *lower.Owner().Copy().GetComponent<game::Ladder>();
    // The copy begins where the lower ladder is and goes up by one storey of 4, so the two lie one
    // above the other.
    upper.Owner().SetPosition(lower.Owner().Position() + Up * 4.0f);
    // The grid has to be scanned after the ladder has been moved, or the paths would know nothing
    // of its new place.
    PathGrid::Active()->Scan();
    const float x = lower.GetPathLadder().x;
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({x + 9, 5, 0});
    const game::Unit& enemy = Add("AxeEnemy", {x, 4, 0});
    game.Run(1);
    enemy.Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 7, 0});
    // The state has to be played first, because the ladder is given to the current state, and that
    // must be the climbing one.
    enemy.Movement()->PlayMovementState(Move("Climb Ladder"), true);
    enemy.Movement()->CurrentMovementState()->SetLadder(*enemy.Movement(), upper);
    EXPECT_TRUE(Wait(game, 2.5f, [&] {
        game.KeepHeroAlive();
        // Floor 1 alone would also hold while he still hangs on the ladder. More than 2 to the
        // side shows that he got off and went towards the hero, who stands at x + 9.
        return enemy.Floor() == 1 && enemy.X() > x + 2;
    }));
}

TEST(EnemyAI, SleepsUntilAHeroIsOnHisFloor) {
    tests::Duel duel;
    game::Unit& sleeper = Add("BasicEnemy", {5, 0, 0});
    // With an offset of 1 the hero's presence on the sleeper's own floor does not count, so he has
    // to sleep on. Setting it to 0 below makes the same hero wake him.
    sleeper.Owner().AddComponent<game::WaitUntilPlayerArrives>().offsetFloor = 1;
    duel.Run(3);
    EXPECT_FALSE(sleeper.GetComponent<game::WaitUntilPlayerArrives>()->WaitIsOver());
    EXPECT_NEAR(sleeper.X(), 5, 0.5f);
    sleeper.GetComponent<game::WaitUntilPlayerArrives>()->offsetFloor = 0;
    duel.Run(4);
    EXPECT_TRUE(sleeper.GetComponent<game::WaitUntilPlayerArrives>()->WaitIsOver());
    // He started at 5, so he has also set out towards the hero and not merely opened his eyes.
    EXPECT_LT(sleeper.X(), 4);

    game::Unit& fallen = Add("BasicEnemy", {5, 6, 0});
    fallen.Owner().AddComponent<game::WaitUntilPlayerArrives>();
    duel.Run(0.1f);
    EXPECT_FALSE(fallen.GetComponent<game::WaitUntilPlayerArrives>()->WaitIsOver());
    // The floor he is on must be looked up anew while he waits: he began above, where no hero was,
    // and has to wake soon after he has changed floors.
    fallen.Movement()->CharacterPhysics()->TeleportToWorldPosition({5, 1, 0});  // through the ceiling
    duel.Run(0.2f);
    EXPECT_TRUE(fallen.GetComponent<game::WaitUntilPlayerArrives>()->WaitIsOver());
}

// The way to somebody ends a little beside him. Some turned about in every frame there, and stood in one another.
TEST(EnemyAI, SeveralStandQuietlyAroundWhomTheyFight) {
    tests::Duel duel;
    duel.Meet("BasicEnemy", 1, 4);
    duel.Enemy().AI()->PauseInput(0);
    const game::Unit* const enemies[] = {&duel.Enemy(), &Add("BasicEnemy", {4.1f, 0, 0}),
                                         &Add("BasicEnemy", {4.2f, 0, 0})};
    // A new entry in the map is 0, so the first frame can already count a turn for each of the
    // three. The limit of 20 leaves room for that.
    std::map<const game::Unit*, int> facing;
    int turns = 0, framesWithin = 0;
    for (int i = 0; i < 600; ++i) {
        // Too high for their fists, too low to climb.
        duel.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({0, 2.6f, 0});
        duel.Frame();
        for (const game::Unit* const enemy : enemies) {
            turns += facing[enemy] != enemy->Movement()->FacingDirection();
            facing[enemy] = enemy->Movement()->FacingDirection();
            // Comparing the pointers takes each pair once and nobody with himself. Three who all
            // stood in one another would add 3 in a frame, or 1800 in 600 frames, against the 60
            // allowed.
            for (const game::Unit* const other : enemies)
                framesWithin += other < enemy && std::fabs(other->X() - enemy->X()) < 0.2f;
        }
    }
    EXPECT_LT(turns, 20);
    EXPECT_LT(framesWithin, 60);
}

// Each comes as near as his blow asks for, and without making room they would strike from within one another.
TEST(EnemyAI, SeveralWhoStrikeCanBeToldApart) {
    tests::Duel duel;
    duel.Meet("BasicEnemy", 1, 4);
    duel.Enemy().AI()->PauseInput(0);
    const game::Unit* const enemies[] = {&duel.Enemy(), &Add("BasicEnemy", {5, 0, 0}), &Add("BasicEnemy", {6, 0, 0})};
    game::Health& health = *duel.Hero().Health();
    constexpr int frames = 1800;
    int framesWithin = 0;
    float lost = 0;
    for (int i = 0; i < frames; ++i) {
        duel.Frame();
        // He is healed fully after every frame, so what is missing here is the loss of this one
        // frame, and the sum is the whole damage. It also keeps him from dying.
        lost += health.maxHealth - health.CurrentHealth();
        health.ReceiveHealing(health.maxHealth);
        // Here a frame counts once, however many pairs are too close. A tenth of 1800 frames
        // allows fewer than 180.
        bool isWithin = false;
        for (const game::Unit* const enemy : enemies)
            for (const game::Unit* const other : enemies)
                isWithin |= other < enemy && std::fabs(other->X() - enemy->X()) < 0.25f;
        framesWithin += isWithin;
    }
    EXPECT_LT(framesWithin, frames / 10);
    EXPECT_GT(lost, 18) << "and still they hit him";
}

// They walked into his back, and stood there.
TEST(EnemyAI, SeveralWalkOutOfTheElevatorPastWhoStandsBeforeIt) {
    tests::Duel duel;
    duel.Meet("BasicEnemy", 1, 6);
    std::vector<game::Unit*> coming;
    int framesWithin = 0;
    for (int i = 0; i < 120; ++i) {
        // One comes in each of the frames 0, 20, 40 and 60, so that four are under way close
        // behind one another.
        if (i % 20 == 0 && i < 80) {
            // They start at the hero's own x, which puts him right in their way to z = 0.
            coming.push_back(&Add("BasicEnemy", {duel.Hero().X(), 0, 2.75f}));
            tests::Duel::Play(*coming.back(), "Exit Elevator");
        }
        duel.Frame();
        for (const game::Unit* const one : coming) {
            const Vec3 way = one->Position() - duel.Hero().Position();
            // To be inside him is to be within 0.3 sideways and within 0.5 in depth, both at once,
            // since one who passes beside him shares his z.
            framesWithin += std::fabs(way.x) < 0.3f && std::fabs(way.z) < 0.5f;
        }
    }
    EXPECT_LT(framesWithin, 5);
}

// He has struck and waits for his next blow: he must not show his back to who has jumped over him.
TEST(EnemyAI, LooksAtWhomHeFightsAlsoBetweenBlows) {
    tests::Duel duel;
    duel.Meet("BasicEnemy", 1, 1.2f);
    duel.Enemy().AI()->PauseInput(0);
    duel.Enemy().AI()->AssignNewEnemyTarget(duel.Hero(), 10);
    const game::CharacterMovement& enemy = *duel.Enemy().Movement();
    // Damage data are there while a blow is under way. Waiting first for them and then for
    // idleness lands the test in the gap after a blow, and without either the checks below would
    // mean nothing.
    ASSERT_TRUE(Wait(duel, 4, [&] { return enemy.GetDamageData() != nullptr; }));
    ASSERT_TRUE(Wait(duel, 4, [&] { return enemy.IsIdle(); }));
    // The hero was on his left and is now 1.5 to his right, so the facing has to become 1.
    duel.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({duel.Enemy().X() + 1.5f, 0.85f, 0});
    duel.Run(0.1f);
    // He has to turn while he idles; a turn that came with the next blow would be too late.
    EXPECT_TRUE(enemy.IsIdle());
    EXPECT_EQ(enemy.FacingDirection(), 1);
}

// One ran on the spot there for good, and the way up stayed shut for him.
TEST(EnemyAI, GetsOutOfTheChestThatHeStandsIn) {
    tests::Duel duel;
    // The derived template sets the chance to 1, so that the chest is there in every run.
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "Surely A Chest": { "base": "Bonus Chest", "components": { "BonusChest": { "_chanceOfExisting": 1 } } } } })");
    for (const float off : {-0.2f, 0.0f, 0.2f}) {
        SCOPED_TRACE(off);
        duel.Meet("BasicEnemy", 1, 6);
        // The chest is put onto the enemy before his pause ends, a little to the left, in the
        // middle and a little to the right, as it may matter which side of him it covers.
        SceneObject& chest =
            Assets::Get<Template>("Surely A Chest").Copy(Placement{.position = {duel.Enemy().X() + off, 0, 0}});
        duel.Enemy().AI()->PauseInput(0);
        duel.Enemy().AI()->AssignNewEnemyTarget(duel.Hero(), 100);
        EXPECT_TRUE(Wait(duel, 4, [&] { return duel.Enemy().X() < duel.Hero().X() + 2; })) << duel.Enemy().X();
        // Without this, the chest would still stand in the way of the next round.
        Destroy(&chest);
    }
}

// It had been pushed onto the steps of the dais, and some ran against it for good.
TEST(EnemyAI, HopsOverAChestOnTheSteps) {
    tests::Duel duel;
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "Surely A Chest": { "base": "Bonus Chest", "components": { "BonusChest": { "_chanceOfExisting": 1 } } } } })");
    Assets::Get<Template>("Dais").Copy();
    // The chest stays at 1.3 while his start varies, so that he does not reach it in the same way
    // each time.
    for (const float apart : {9.5f, 10.0f, 11.5f}) {
        SCOPED_TRACE(apart);
        duel.Meet("BasicEnemy", 1, apart);
        SceneObject& chest = Assets::Get<Template>("Surely A Chest").Copy(Placement{.position = {1.3f, 0.4f, 0.3f}});
        // The chest gets a moment to settle on the steps before he is let go.
        duel.Run(0.3f);
        duel.Enemy().AI()->PauseInput(0);
        duel.Enemy().AI()->AssignNewEnemyTarget(duel.Hero(), 100);
        // From 11.5 to within 2 he has 9.5 to go in 3.5, so there is little time to be held up at
        // the chest.
        EXPECT_TRUE(Wait(duel, 3.5f, [&] { return duel.Enemy().X() < duel.Hero().X() + 2; })) << duel.Enemy().X();
        Destroy(&chest);
    }
}
