// The rule of each kind of movement state, played by real fighters.
#include <gtest/gtest.h>

#include "game/moves/attacks/dodging_movement_state.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::CharacterMovement;

namespace {

// Charge Farthest names Charge as its base and lists just the one field that differs, so a change
// to Charge changes both. After has no duration of its own: Relay and both charges end in it, and
// the tests ask which state plays right after the hand-over.
const char* const states = R"({ "family": "CharacterMovementState", "entries": {
    "Relay": { "type": "RelayMovementState", "duration": 0.3, "nextState": "After", "takeFullControl": true },
    "After": { "type": "SlowMovementMovementState", "takeFullControl": true, "canInterrupt": false },
    "Charge": { "type": "ChargeForwardMovementMovementState", "furtherest": false, "closest": true, "maxDistance": 5,
                "chargeSpeed": 8, "slowForTime": 0, "attackState": "After", "takeFullControl": true, "canInterrupt": false },
    "Charge Farthest": { "base": "Charge", "furtherest": true },
    "Timed": { "type": "TemporaryMovementState", "duration": 0.5, "alwaysExitState": true, "takeFullControl": true },
    "Gasping": { "type": "ChokingMovementState", "duration": 0.5, "chanceToFallOver": 0, "tryFallOverTime": 0.1,
                 "alwaysExitState": true, "takeFullControl": true },
    "Collapsing": { "base": "Gasping", "chanceToFallOver": 1 },
    "Thrown": { "type": "ThrownMovementState", "takeFullControl": true },
    "To The Back": { "type": "MoveInZMovementState", "targetZ": 1, "takeFullControl": true },
    "Playing Dead": { "type": "FakeDeathMovementState", "fullBodyAnimationState": "Tumble", "getUpState": "Get Up",
                      "maintainHeights": false, "takeFullControl": true, "fullBodyJointFollowForceM": 0.1,
                      "cannotBeInterruptedByDamage": true }
} })";

// The name comes from the prefab, because a played copy has a name of its own that ends in "
// Instance". With no state at all the answer is "nothing", so callers can compare without asking
// for null.
std::string Playing(const game::Unit& fighter) {
    const Ref<game::CharacterMovementState>& state = fighter.Movement()->CurrentMovementState();
    return state ? state->prefab->Name() : "nothing";
}

// Runs the game frame by frame until the name of the state changes, so the answer is a whole
// number of frames. A second copy of the same state would go unnoticed, as names are compared. A
// state that never ends gives about 4 and then misses the time that is expected.
float TimeOf(tests::Duel& duel, const game::Unit& fighter) {  // that the present state lasts
    const std::string state = Playing(fighter);
    float time = 0;
    for (; time < 4 && Playing(fighter) == state; time += tests::Duel::FrameTime) duel.Frame();
    return time;
}

}  // namespace

TEST(StateKinds, LastAsLongAsTheyShould) {
    struct Case {
        const char* state;
        float time;
        const char* next;
    };
    // Gasping and Collapsing differ in chanceToFallOver alone: with 0 the state ends after its
    // duration of 0.5, with 1 the fall makes it 1.5. Staggered is not among the states above and
    // comes from the game's own assets.
    const Case cases[] = {
        {"Relay", 0.3f, "After"},     {"Timed", 0.5f, "Idle"},     {"Gasping", 0.5f, "Idle"},
        {"Collapsing", 1.5f, "Idle"}, {"Staggered", 0.6f, "Idle"}, {"Thrown", 0.3f, "Idle"},
    };
    tests::Duel duel;
    const AddedAssets assets(states);
    for (const Case& c : cases) {
        SCOPED_TRACE(c.state);
        duel.Meet("Office Worker", 1, 5);
        duel.Play(duel.Enemy(), c.state);
        // TimeOf must come before the next line: it is what moves the game on to the state that
        // follows.
        EXPECT_NEAR(TimeOf(duel, duel.Enemy()), c.time, 0.05f);
        EXPECT_EQ(Playing(duel.Enemy()), c.next);
    }
}

TEST(StateKinds, HandOverAsTheBodyFares) {
    struct Case {
        const char* rule;
        const char* state;
        Vec3 velocity;
        bool lies;
        const char* next;
    };
    // The three Stunned cases start from the same state, and the body alone decides between them:
    // standing leads to Idle, flying to Tumbling, lying to Get Up.
    const Case cases[] = {
        {"reeling, but lifted off his feet", "Staggered", {0, 6, 0}, false, "Tumbling"},
        {"the stun is over, and he stands", "Stunned", Zero, false, "Idle"},
        {"he flies", "Stunned", {-9, 1, 0}, false, "Tumbling"},
        {"he lies", "Stunned", Zero, true, "Get Up"},
        {"fallen, but on his feet", "Jump Down", Zero, false, "Idle"},
    };
    tests::Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        duel.Meet("Office Worker", 1, 5);
        CharacterMovement& fighter = *duel.Enemy().Movement();
        if (c.lies) {
            duel.Play(duel.Enemy(), "Tumbling");
            // The stun outlasts the 1.7 seconds of falling below by 0.2, so he is still down when
            // his torso is looked at.
            fighter.SetStunTime(1.9f);
            fighter.AddVelocityToAllBodies({3, 2, 0});
            duel.Run(1.7f);
            // An up axis with y below 0.5 leans more than 60 degrees from upright. This is an
            // ASSERT because the case means nothing if he is not lying.
            ASSERT_LT(fighter.Torso()->Owner().UpAxis().y, 0.5f);
            // Ends what is left of the stun, so that lying is what leads to Get Up, not time still
            // to be served.
            fighter.CancelStun();
        }
        duel.Play(duel.Enemy(), c.state);
        // The push follows Play, so it meets the new state and not the one before. Zero leaves the
        // body as it is.
        fighter.AddVelocityToAllBodies(c.velocity);
        duel.Run(0.05f);
        EXPECT_EQ(Playing(duel.Enemy()), c.next);
    }
}

TEST(StateKinds, APunchMayFollowAsSoonAsTheLastHasSwung) {
    tests::Duel duel;
    duel.Play(duel.Hero(), "Punch");
    // The copy itself is kept, not its name: the second punch is called Punch as well, and Playing
    // could not tell them apart.
    const Ref<game::CharacterMovementState> first = duel.Hero().Movement()->CurrentMovementState();
    float time = 0;
    for (; time < 0.3f && duel.Hero().Movement()->CurrentMovementState() == first; time += tests::Duel::FrameTime) {
        duel.Frame();
        // Asks again in each frame. While the first punch still swings this changes nothing, and
        // the first request that is granted puts another copy in place and ends the loop.
        duel.Play(duel.Hero(), "Punch");
    }
    EXPECT_GT(time, 0.06f);
    EXPECT_LT(time, 0.15f);
    EXPECT_EQ(Playing(duel.Hero()), "Punch");
    // Nobody asks any more, so the second punch plays to its own end, which takes far longer than
    // the first was given.
    EXPECT_NEAR(TimeOf(duel, duel.Hero()), 0.35f, 0.04f);
}

TEST(StateKinds, AChargeStopsWhereItCanStrike) {
    struct Case {
        const char* charge;
        float apart;
        float run;
    };
    // From 5 apart he runs 2.8 and stops 2.2 short. With furtherest set he covers all of the 4.5
    // between them.
    const Case cases[] = {
        {"Charge", 5, 2.8f},              // 2.2 before him
        {"Charge", 9, 4},                 // he is too far off
        {"Charge Farthest", 4.5f, 4.5f},  // right up to him
    };
    tests::Duel duel;
    const AddedAssets assets(states);
    for (const Case& c : cases)
        for (const int side : {1, -1}) {
            SCOPED_TRACE(std::string(c.charge) + " over " + std::to_string(c.apart));
            duel.Meet("Office Worker", side, c.apart);
            game::Unit& hero = duel.Hero();
            const float start = hero.X();
            // The last argument is the combo index. It is given to the charge and read back from
            // After, so it has to survive the hand-over to another state.
            hero.Movement()->PlayMovementState(Assets::Get<game::CharacterMovementState>(c.charge), true, 3);
            // The time does not matter here; the call just runs the game until the charge is over.
            TimeOf(duel, hero);
            EXPECT_EQ(Playing(hero), "After");
            EXPECT_EQ(hero.Movement()->CurrentMovementStateComboIndex(), 3) << "it is the same move";
            // Multiplying by side makes a run to the left positive too, so one expected number
            // serves both directions.
            EXPECT_NEAR((hero.X() - start) * static_cast<float>(side), c.run, 0.65f);
        }
}

TEST(StateKinds, ADodgeGoesThroughBlowsAndShovesPeopleAside) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 3);
    game::Health& health = *duel.Hero().Health();
    duel.Play(duel.Hero(), "Dodge Roll");
    EXPECT_TRUE(duel.Hero().Movement()->IsDodging());
    const float before = health.CurrentHealth();
    game::Damage blow(duel.Enemy(), 5, game::DamageType::Melee);
    health.TakeDamage(blow);
    EXPECT_EQ(health.CurrentHealth(), before);
    // The blow must not throw him out of the roll either, for the dodge would end with it.
    EXPECT_TRUE(duel.Hero().Movement()->IsDodging());

    const game::Unit& enemy = duel.Enemy();
    const float full = enemy.Health()->CurrentHealth();
    // Called directly, with a point 0.2 to the left of the enemy, so that "away" can only mean to
    // the right and the sign of his speed is known.
    game::DodgingMovementState::KnockAwayEnemies(*duel.Hero().Movement(), enemy.Position() - Vec3(0.2f, 0, 0), 0.6f);
    EXPECT_EQ(enemy.Health()->CurrentHealth(), full);
    EXPECT_TRUE(enemy.Movement()->IsStunned());
    EXPECT_GT(enemy.Movement()->Torso()->Velocity().x, 1);
    EXPECT_LT(enemy.Movement()->Torso()->Velocity().x, 8) << "once, however many of his limbs are near";
}

TEST(StateKinds, AHeroVaultsOverWhatIsWaistHigh) {
    tests::Duel duel;
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "Counter": { "layer": "Ground", "components": { "BoxCollider": { "size": [0.6, 1.1, 2] } } } } })");
    for (const int side : {1, -1}) {
        duel.Meet("Office Worker", side, 8);
        // Puts the enemy aside in the depth. The counter is 2 deep around z 0, so he is beyond it
        // and not in the hero's way.
        duel.Enemy().Movement()->CharacterPhysics()->TeleportPosition({0, 0, 3});
        const float start = duel.Hero().X(), place = start + 1.5f * static_cast<float>(side);
        // Half of its height of 1.1 is 0.55, so it stands on the floor. It is 0.6 wide and 1.5
        // ahead, which puts its near side at 1.2.
        SceneObject& counter = Assets::Get<Template>("Counter").Copy(Placement{.position = {place, 0.55f, 0}});
        const Key ahead = side > 0 ? Key::D : Key::A;
        duel.Hold(ahead, true);
        duel.Run(0.4f);
        EXPECT_LT(std::fabs(duel.Hero().X() - start), 1.3f) << "on foot he does not pass";
        // The key ahead stays down while W is tapped: he climbs what he is pressed against.
        duel.Hold(Key::W, true);
        duel.Run(0.1f);
        duel.Hold(Key::W, false);
        EXPECT_EQ(Playing(duel.Hero()), "Climb Ledge");
        duel.Run(1);
        // The far side is 0.3 beyond the middle, so 0.5 is clear of the counter. The height
        // checked next tells that he is on the floor again and not on top.
        EXPECT_GT((duel.Hero().X() - place) * static_cast<float>(side), 0.5f);
        EXPECT_NEAR(duel.Hero().Position().y, 0.85f, 0.15f);
        duel.Hold(ahead, false);
        // The next round goes the other way from a new start, and must not find this counter
        // there.
        Destroy(&counter);
    }
}

TEST(StateKinds, ALadderIsClimbedRungByRung) {
    tests::Duel duel;
    std::string rungs, names;
    for (int i = 0; i < 9; ++i) {
        // The quotes are part of the name, since it goes into the JSON twice: in the ladder's list
        // of rungs and as the name of a child.
        const std::string name = "\"Rung " + std::to_string(i) + "\"";
        names += (i ? ", " : "") + name;
        // Each rung begins with a comma because the child "Sides" stands before them all. The nine
        // are 0.3 apart, so the last is at 2.4.
        rungs += ", { \"name\": " + name + ", \"position\": [0, " + std::to_string(0.3f * static_cast<float>(i)) +
                 ", 0.6] }";
    }
    const AddedAssets assets(R"({ "family": "Template", "entries": { "Test Ladder": {
        "components": { "Ladder": { "rungs": [)" +
                             names + R"(] } }, "children": [
        { "name": "Sides", "layer": "Ladder", "position": [0, 1.3, 0.3],
          "components": { "BoxCollider": { "size": [0.6, 2.8, 1], "isTrigger": true } } })" +
                             rungs + "] } } }");
    // Lets him come to rest before his place is used for the ladder.
    duel.Run(0.5f);
    Assets::Get<Template>("Test Ladder").Copy(Placement{.position = {duel.Hero().X() + 0.2f, 0, 0}});
    duel.Hold(Key::W, true);
    float top = 0;
    bool hasClimbed = false;
    for (int frame = 0; frame < 120; ++frame) {
        duel.Frame();
        // The highest point and the climbing are gathered over all frames, since he may have left
        // the ladder by the last one.
        top = std::max(top, duel.Hero().Position().y);
        hasClimbed |= Playing(duel.Hero()) == "Climb Ladder";
    }
    EXPECT_TRUE(hasClimbed);
    EXPECT_GT(top, 2.2f);
    duel.Hold(Key::W, false);
    duel.Run(1);
    EXPECT_EQ(Playing(duel.Hero()), "Idle");
}

TEST(StateKinds, WhoHasNoWeightSwims) {
    tests::Duel duel;
    duel.Run(0.5f);
    CharacterMovement& hero = *duel.Hero().Movement();
    hero.ApplyGravityToAllBodies(false);
    // Without weight this push is not slowed by gravity, so he leaves the floor and has no ground
    // to stand on.
    hero.AddVelocityToAllBodies({0, 6, 0});
    duel.Run(0.4f);
    EXPECT_EQ(Playing(duel.Hero()), "Air Swimming");
    const Vec3 from = duel.Hero().Position();
    duel.Hold(Key::D, true);
    duel.Run(3);
    EXPECT_GT(duel.Hero().X() - from.x, 0.5f);
    EXPECT_GT(duel.Hero().Position().y, 1.3f);
    duel.Hold(Key::D, false);
    hero.ApplyGravityToAllBodies(true);
    // Time enough to fall, land and get up. The animator must then run at normal speed again, or
    // all his later moves would play at the pace of swimming.
    duel.Run(3.5f);
    EXPECT_EQ(Playing(duel.Hero()), "Idle");
    EXPECT_EQ(hero.CharacterPhysics()->animator->speed, 1);
}

TEST(StateKinds, AStepIntoTheDepthArrivesAndStays) {
    tests::Duel duel;
    const AddedAssets assets(states);
    duel.Meet("Office Worker", 1, 5);
    duel.Play(duel.Enemy(), "To The Back");
    TimeOf(duel, duel.Enemy());
    EXPECT_NEAR(duel.Enemy().Position().z, 1, 0.05f);
    // The constraints are bits, of which one holds the depth. It has to be set again after the
    // step, or he could drift out of the plane he arrived in.
    EXPECT_TRUE(duel.Enemy().Movement()->Torso()->Constraints() & Freeze::PositionZ);
    // Compared with an empty list instead of asking for its size, so that a failure prints the
    // problems.
    EXPECT_EQ(duel.problems, std::vector<std::string>());
}

TEST(StateKinds, WhoPlaysDeadRisesWhenSomebodyComes) {
    tests::Duel duel;
    const AddedAssets assets(states);
    duel.Meet("Office Worker", 1, 5);
    game::Unit& enemy = duel.Enemy();
    enemy.AI()->SetEnabled(false);  // or he would see the hero at once
    duel.Play(enemy, "Playing Dead");
    duel.Run(3);
    EXPECT_EQ(Playing(enemy), "Playing Dead");
    // Somebody who stands is at about 0.85, so this means that he is really down.
    EXPECT_LT(enemy.Position().y, 0.5f);
    EXPECT_TRUE(enemy.Movement()->CannotBeInterruptedByDamage());
    enemy.AI()->SetEnabled(true);
    enemy.AI()->AssignNewEnemyTarget(duel.Hero(), 10);
    // A few frames are enough: the target alone wakes him, and the 3 seconds before have shown
    // that time does not.
    duel.Run(0.05f);
    EXPECT_EQ(Playing(enemy), "Get Up");
    duel.Run(2.5f);
    EXPECT_GT(enemy.Position().y, 0.7f);
}
