// What fighters do, with the real ones: the hero and an enemy in an office.
#include <gtest/gtest.h>

#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank.h"
#include "game/character/contact/assign_character_layers.h"
#include "game/character/control_hero.h"
#include "game/character/posture/lock_torso_height.h"
#include "game/character/posture/maintain_height.h"
#include "game/combat/damage_data.h"
#include "game/combat/time_manager.h"
#include "game/foundation/device_platform.h"
#include "game/progression/move_list_object.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::CharacterMovement;
using game::DamageType;

namespace {

// Names the prefab of the current state, which is what the tests compare. With no current state it
// gives "nothing", so a failed check prints a readable word instead of following a null reference.
std::string Playing(const game::Unit& fighter) {
    const Ref<game::CharacterMovementState>& state = fighter.Movement()->CurrentMovementState();
    return state ? state->prefab->Name() : "nothing";
}

}  // namespace

TEST(Fighter, ChoosesWhatToDoByItself) {
    struct Case {
        const char* rule;
        std::vector<Key> held;
        float health;  // share
        const char* plays;
    };
    const Case cases[] = {
        {"stands", {}, 1, "Idle"},
        {"runs", {Key::D}, 1, "Run"},
        {"ducks", {Key::S}, 1, "Ducking"},
        {"runs rather than ducks", {Key::S, Key::A}, 1, "Run"},
        {"at half its health it runs badly", {Key::D}, 0.5f, "Run Injured"},
        {"but stands well", {}, 0.5f, "Idle"},
        {"until it has less than 0.41", {}, 0.4f, "Idle Injured"},
    };
    tests::Duel duel;
    game::Unit& hero = duel.Hero();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // The share is turned into points here, since heroes may differ in maximum health: 0.4 of
        // 100 points would be 40.
        hero.Health()->SetCurrentHealth(c.health * hero.Health()->maxHealth);
        // One duel serves all cases, so the hero gets 0.3 s to leave the state of the last case,
        // whose keys were let go without a frame being run.
        duel.Run(0.3f);
        for (const Key key : c.held) duel.Hold(key, true);
        duel.Run(0.4f);
        EXPECT_EQ(Playing(hero), c.plays);
        for (const Key key : c.held) duel.Hold(key, false);
    }
}

TEST(Fighter, RunsWithoutSliding) {
    tests::Duel duel;
    for (const std::string kind : {"Hero", "Office Worker", "Small Worker", "Big Worker", "Fat Worker", "Boss"}) {
        SCOPED_TRACE(kind);
        const bool isHero = kind == "Hero";
        duel.Meet(isHero ? "Office Worker" : kind, 1, 12);
        game::Unit& runner = isHero ? duel.Hero() : duel.Enemy();
        if (isHero) {
            // An offset of 3 in depth takes the opponent out of the lane, or the hero would run
            // into him and the feet would be measured while he pushes.
            duel.Enemy().Movement()->CharacterPhysics()->TeleportPosition({0, 0, 3});
            duel.Hold(Key::D, true);
        } else {
            // Keys steer the hero alone. An enemy runs by himself once his input is not paused and
            // he has a target, here 12 away, far enough to keep him running while he is measured.
            runner.AI()->PauseInput(0);
            runner.AI()->AssignNewEnemyTarget(duel.Hero(), 10);
        }
        // Leaves the start out of the measurement, as the feet may slip while he gathers speed.
        duel.Run(0.5f);
        const SceneObject* const feet[] = {runner.Owner().FindChild("Left Leg/Foot/Foot end"),
                                           runner.Owner().FindChild("Right Leg/Foot/Foot end")};
        float slid = 0, ran = 0;
        for (int frame = 0; frame < 40; ++frame) {
            const float from = runner.X();
            // The lower foot is the one that carries him. It is chosen anew each frame but held
            // across the step, so that before and after belong to the same foot even if the other
            // is lower by then.
            const SceneObject& lower = *feet[feet[0]->Position().y < feet[1]->Position().y ? 0 : 1];
            const Vec3 before = lower.Position();
            duel.Frame();
            // A foot at 0.1 or higher is swinging and is meant to move, so its way does not count
            // as sliding.
            if (before.y < 0.1f) slid += std::fabs(lower.Position().x - before.x);
            ran += std::fabs(runner.X() - from);
        }
        duel.Hold(Key::D, false);
        // Without this a runner who stands still would pass, since he does not slide either. At a
        // run of 1.8 the next check allows 0.72 of sliding.
        EXPECT_GT(ran, 1.8f);
        EXPECT_LT(slid, 0.4f * ran);
    }
}

TEST(Fighter, IsSteeredByAFinger) {
    tests::Duel duel;
    game::DevicePlatform::SetIsDesktopMode(false);
    SceneObject& stick = *Scenes::Find<game::ControlHero>()->Owner().FindChild("joystick");
    stick.SetActive(true);  // a player with a keyboard does not see it
    // Read once, before the first touch: the stick may move to the thumb, and the offsets below
    // are all meant from one fixed place.
    const Vec2 centre(stick.Position());
    duel.Frame();
    const auto touch = [&](Vec2 from, bool down) {
        for (int i = 0; i < 15; ++i) {  // the knob follows smoothly
            // The touch wobbles by one unit, as i % 2 goes 0, 1, 0, 1, so the finger is not
            // perfectly still, and the small shift must not change what the hero does.
            Input::FeedTouch(0, centre + from + Vec2(static_cast<float>(i % 2), 0), down);
            duel.Frame();
        }
        return Playing(duel.Hero());
    };
    EXPECT_EQ(touch({0, 0}, true), "Idle") << "the stick has come to the thumb";
    EXPECT_EQ(touch({60, 5}, true), "Run");
    EXPECT_EQ(duel.Hero().Movement()->FacingDirection(), 1);
    EXPECT_EQ(touch({-60, 10}, true), "Run");
    EXPECT_EQ(duel.Hero().Movement()->FacingDirection(), -1);
    // Mostly downwards: the 5 to the side must not count as a wish to run.
    EXPECT_EQ(touch({5, -60}, true), "Ducking");
    EXPECT_EQ(touch({5, -60}, false), "Idle");
}

TEST(Fighter, JumpsHigherTheLongerTheKeyIsHeld) {
    struct Case {
        float held;
        float lowest, highest;  // of its hips at the top
        const char* plays;      // each once: a jump that is chosen again sounds again
    };
    const Case cases[] = {
        {0.03f, 1.6f, 2.2f, "Jump Up, Jump Down, Idle, "},
        {0.5f, 2.4f, 2.9f, "Jump Up, Jump Down, Land, Idle, "},
    };
    tests::Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.held);
        duel.Run(1);
        float top = 0;
        std::string course, last;
        duel.Hold(Key::W, true);
        for (float t = 0; t < 1.5f; t += tests::Duel::FrameTime) {
            // Lets go in the first frame at or after the wanted time, so the key is down for at
            // least one frame, even for 0.03. Letting go again in later frames changes nothing.
            if (t >= c.held) duel.Hold(Key::W, false);
            duel.Frame();
            top = std::max(top, duel.Hero().Position().y);
            // Adds a name whenever it differs from the one before, so a return to an earlier state
            // shows up: up, down and up again would make three entries and fail the comparison.
            if (const std::string now = Playing(duel.Hero()); now != last) course += (last = now) + ", ";
        }
        EXPECT_EQ(course, c.plays);
        EXPECT_GT(top, c.lowest);
        EXPECT_LT(top, c.highest);
    }
}

TEST(Fighter, InTheAirJumpsOnlyOffOthers) {
    tests::Duel duel;
    // Out of reach first, then close by. The same jump has to fail at 3.0 and push off the enemy
    // at 0.3, which is what apart < 1 stands for below.
    for (const float apart : {3.0f, 0.3f}) {
        duel.Meet("Office Worker", 1, apart);
        // Keeps the sideways distance and puts him at 2.6, high enough that he is still in the air
        // after the 0.1 s that follow.
        duel.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({duel.Enemy().X() - apart, 2.6f, 0});
        duel.Run(0.1f);
        // Taken right before the jump, so that harm done while he was falling would not be blamed
        // on it.
        const float health = duel.Enemy().Health()->CurrentHealth();
        duel.Hero().Movement()->TryJump();
        EXPECT_EQ(duel.Hero().Movement()->HasUpwardVelocity(5), apart < 1);
        EXPECT_EQ(duel.Enemy().Health()->CurrentHealth(), health) << "it is no blow";
    }
}

TEST(Fighter, StandsOnACrateAndJumpsOffIt) {
    tests::Duel duel;
    game::CharacterMovement& hero = *duel.Hero().Movement();
    Assets::Get<Template>("Breakable Crate").Copy(Placement{.position = {0, 0, 0}});
    hero.CharacterPhysics()->TeleportToWorldPosition({0, 1.6f, 0});
    duel.Run(1);
    // On the floor his hips are at about 0.82, so more than 1.3 after a second means that the
    // crate carries him and he has not slipped off.
    EXPECT_GT(duel.Hero().Position().y, 1.3f);
    EXPECT_EQ(Playing(duel.Hero()), "Idle");
    hero.TryJump();
    EXPECT_TRUE(hero.HasUpwardVelocity(5));
}

TEST(Fighter, TakesEveryHitInItsOwnWay) {
    // The defaults describe a plain blow to the upper body that pushes to the right. A row sets
    // just what departs from it, so its rule can be read off the fields it names.
    struct Case {
        const char* rule;
        DamageType type = DamageType::Melee;
        Vec3 push{1, 0, 0};
        Vec3 point{-0.3f, 0.5f, 0};  // from his hips
        bool isHead = false;
        bool mustStun = false;
        float invulnerable = 0;  // against stuns
        const char* plays = "";
        // Kept apart from plays because the two can differ: with invulnerable = 1 a heavy blow
        // plays "Stunned", yet IsStunned() stays false.
        bool isStunned = true;
    };
    // Rows in pairs show which conditions must meet. The low point hurts in its own way only
    // together with an upward push, and mustStun gets through 1 s of invulnerability but not
    // through 2.
    const Case cases[] = {
        {.rule = "a blow: staggers", .plays = "Staggered"},
        {.rule = "thrown up: tumbles", .push = {1, 5, 0}, .plays = "Tumbling"},
        {.rule = "a heavy one: stunned", .mustStun = true, .plays = "Stunned"},
        {.rule = "to the head", .isHead = true, .plays = "Head Hurt"},
        {.rule = "from below, where it hurts", .push = {0, 1, 0}, .point = {-0.05f, -0.15f, 0}, .plays = "Groin Pain"},
        {.rule = "as low, but no upward blow", .point = {-0.05f, -0.15f, 0}, .plays = "Staggered"},
        {.rule = "a slap: spins", .type = DamageType::Slap, .plays = "Slap Spin"},
        {.rule = "fire", .type = DamageType::Fire, .plays = "On Fire"},
        {.rule = "a shock", .type = DamageType::Electric, .plays = "Electrocute"},
        {.rule = "a hand at the throat", .type = DamageType::Strangle, .plays = "Strangled"},
        {.rule = "panic", .type = DamageType::Panic, .mustStun = true, .plays = "Tumble Panic"},
        {.rule = "just up again: shrugs a blow off", .invulnerable = 1, .plays = "Idle Aware", .isStunned = false},
        {.rule = "but not a heavy one", .mustStun = true, .invulnerable = 1, .plays = "Stunned", .isStunned = false},
        {.rule = "unless it is still quite safe",
         .mustStun = true,
         .invulnerable = 2,
         .plays = "Idle Aware",
         .isStunned = false},
    };
    tests::Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // A new opponent for every row, so that no stun, state or invulnerability is left over
        // from the last one.
        duel.Meet("Office Worker", 1, 6);
        CharacterMovement& victim = *duel.Enemy().Movement();
        victim.SetStunInvulnerabilityTime(c.invulnerable);
        game::Damage hit(duel.Hero(), 1, c.type);
        hit.damageVelocity = c.push;
        // The damage wants a place in the world, so the offset from the hips is added to where he
        // stands now.
        hit.damagePoint = duel.Enemy().Position() + c.point;
        hit.damagedRigidbody = c.isHead ? victim.Head() : victim.Torso();
        victim.Hurt(hit, c.mustStun);
        // No frame runs between Hurt and this check: the reaction has to begin within the call
        // itself.
        EXPECT_EQ(Playing(duel.Enemy()), c.plays);
        EXPECT_EQ(victim.IsStunned(), c.isStunned);
    }

    duel.Meet("Office Worker", 1, 6);
    duel.Enemy().Health()->SetUnstoppable(1);
    game::Damage hit(duel.Hero(), 1, DamageType::Slap);
    // Everything that would move him comes together here: a slap, a strong push and mustStun. He
    // must neither change state nor pick up the speed of 20.
    hit.damageVelocity = {20, 5, 0};
    hit.damagePoint = duel.Enemy().Position();
    duel.Enemy().Movement()->Hurt(hit, /*mustStun*/ true);
    EXPECT_EQ(Playing(duel.Enemy()), "Idle Aware");
    EXPECT_LT(Length(duel.Enemy().Movement()->Torso()->Velocity()), 1) << "the unstoppable are not even pushed";
}

TEST(Fighter, IsStunnedForASecondMoreByABlowWhereItHurts) {
    tests::Duel duel;
    for (const bool isGroin : {false, true}) {
        duel.Meet("Office Worker", 1, 6);
        game::Damage hit(duel.Hero(), 1, DamageType::Melee);
        // Both the direction and the point change, since a low point without an upward push counts
        // as a plain blow.
        hit.damageVelocity = isGroin ? Up : Right;
        hit.damagePoint = duel.Enemy().Position() + (isGroin ? Vec3(-0.05f, -0.15f, 0) : Vec3(-0.3f, 0.5f, 0));
        duel.Enemy().Movement()->Hurt(hit, /*mustStun*/ false);
        // At 0.9 s a plain stun has to be over, while one that lasts a second longer cannot be.
        duel.Run(0.9f);
        EXPECT_EQ(duel.Enemy().Movement()->IsStunned(), isGroin);
    }
}

TEST(Fighter, StandsAgainSoonAfterEveryKnock) {
    // Pushes to both sides, steeply up, straight down and into the depth, so that he lands in many
    // poses. With five kinds of enemy this makes 30 falls.
    const Vec3 knocks[] = {{9, 3, 0}, {-9, 3, 0}, {2, 11, 0}, {0, -6, 0}, {14, 9, 0}, {-5, 7, 2}};
    tests::Duel duel;
    for (const char* const kind : {"Office Worker", "Small Worker", "Big Worker", "Fat Worker", "Boss"})
        for (const Vec3& knock : knocks) {
            SCOPED_TRACE(kind + (" " + std::to_string(knock.x)) + " " + std::to_string(knock.y));
            duel.Meet(kind, 1, 6);
            // The kinds differ in size, so each is measured against his own height before the fall
            // and not against a fixed number.
            const float height = duel.Enemy().Position().y;
            // The state comes first and the push second, so that he is already tumbling when all
            // his bodies get the same speed and fly off together.
            duel.Play(duel.Enemy(), "Tumbling");
            duel.Enemy().Movement()->AddVelocityToAllBodies(knock);
            duel.Run(3.5f);
            EXPECT_EQ(Playing(duel.Enemy()), "Idle");
            EXPECT_NEAR(duel.Enemy().Position().y, height, 0.1f);
            // The right height does not prove that he is upright. An up axis with y above 0.9
            // leans by less than about 26 degrees.
            EXPECT_GT(duel.Enemy().Movement()->Torso()->Owner().UpAxis().y, 0.9f);
        }
}

TEST(Fighter, RestsOnNobodysHead) {
    tests::Duel duel;
    for (const char* const kind : {"Office Worker", "Small Worker"})
        for (const char* const state : {"Idle", "Jump Down"})
            for (const Vec3& above : {Vec3(0.2f, 1.6f, 0), Vec3(0.2f, 1.9f, 0), Vec3(0.3f, 1.9f, 0)}) {
                duel.Meet(kind, 1, 4);
                // Drops him from above and a little to one side of the hero's hips, where he could
                // come to rest on the head or the shoulders.
                duel.Enemy().Movement()->CharacterPhysics()->TeleportToWorldPosition(duel.Hero().Position() + above);
                duel.Run(0.1f);
                // Played after the short fall, so that he meets the hero in the named state and
                // not in whatever the teleport led to.
                duel.Play(duel.Enemy(), state);
                duel.Run(2);
                // Hips below 1 mean that he has slid down to the floor; perched on the hero he
                // would still be above that.
                EXPECT_LT(duel.Enemy().Position().y, 1) << kind << " " << state;
            }
}

TEST(Fighter, IsHurtReactsIsHeardAndStopsTimeInOneFrame) {
    tests::Duel duel;
    for (const char* const move : {"Kick", "Chop", "Head Butt", "Haymaker", "Hammer"}) {
        SCOPED_TRACE(move);
        duel.Meet("BasicEnemy", 1, 0.9f);
        duel.Play(duel.Hero(), move);
        duel.Frame();
        // Asked for after the first frame of the move, as the damage data, and with it the sound,
        // depends on what the hero is doing at that moment.
        const Ref<game::EffectSoundBank> sound = duel.Hero().Movement()->GetDamageData()->dealDamageToBodySound;
        const float health = duel.Enemy().Health()->CurrentHealth();
        std::string reaction;
        double heard = 0;
        // Ends right after the frame in which health drops, or after 60 frames if the move misses.
        for (int frame = 0; frame < 60 && duel.Enemy().Health()->CurrentHealth() == health; ++frame) {
            // Both are noted before each step. When the loop ends they tell how things stood one
            // frame before the hit, so the checks below prove that state and sound changed in that
            // very frame.
            reaction = Playing(duel.Enemy());
            heard = sound->LastPlayedTime();
            EXPECT_EQ(Time::Scale(), 1);
            duel.Frame();
        }
        // Rules out that the loop merely ran out, in which case the checks after it would say
        // nothing about a hit.
        EXPECT_LT(duel.Enemy().Health()->CurrentHealth(), health);
        EXPECT_NE(Playing(duel.Enemy()), reaction);
        EXPECT_NE(sound->LastPlayedTime(), heard);
        EXPECT_LT(Time::Scale(), 0.5f);
    }
}

// Else he glides along at the runner's own speed, standing.
TEST(Fighter, StandsItsGroundWhenSomebodyRunsIntoIt) {
    tests::Duel duel;
    for (const char* const kind : {"BasicEnemy", "BigGuyEnemy"}) {
        SCOPED_TRACE(kind);
        duel.Meet(kind, 1, 3);
        duel.Hold(Key::D, true);
        duel.Run(0.5f);
        // Read after half a second of running, so that only the shift in the next 0.6 s counts.
        // The difference keeps its sign: it is a push along with the runner that must stay below
        // 1.
        const float from = duel.Enemy().X();
        duel.Run(0.6f);
        duel.Hold(Key::D, false);
        EXPECT_LT(duel.Enemy().X() - from, 1);
        EXPECT_LT(duel.Hero().X(), duel.Enemy().X()) << "nor does he run through him";
    }
}

TEST(Fighter, FallsOverWhenSomebodyRunsIntoItDuringItsBreak) {
    tests::Duel duel;
    for (const std::string falls : {"Fall Over", "Fall Over Headache"}) {
        duel.Meet("BasicEnemy On Break", 1, 3);
        // Has to come before the hero arrives, because it decides which of the two falls the
        // collision brings.
        if (falls == "Fall Over Headache") duel.Enemy().Movement()->CauseHeadache();
        duel.Hold(Key::D, true);
        // Stops in the frame in which the fall begins. Letting go of the key runs no frame, so the
        // check still sees that state, however short it is.
        for (int frame = 0; frame < 120 && Playing(duel.Enemy()) != falls; ++frame) duel.Frame();
        duel.Hold(Key::D, false);
        EXPECT_EQ(Playing(duel.Enemy()), falls);
    }
}

TEST(Fighter, RunsPastWhoeverSitsAtTheBackWall) {
    tests::Duel duel;
    duel.Meet("BasicEnemy", 1, 3);
    CharacterMovement& worker = *duel.Enemy().Movement();
    // Switched off first, so that he does not act or leave the place he is put in. Frozen bodies
    // cannot be pushed aside either: a hero who catches on him would be stopped.
    worker.SetEnabled(false);
    worker.CharacterPhysics()->TeleportToWorldPosition({1.5f, 0.85f, 1.3f});
    worker.CharacterPhysics()->FreezeBodies();
    duel.Hold(Key::D, true);
    // The hero starts from rest, and without this run-up his first slow frames would count as the
    // slowest.
    duel.Run(0.4f);
    float slowest = Infinity;
    for (int i = 0; i < 60 && duel.Hero().X() < duel.Enemy().X() + 0.5f; ++i) {
        duel.Frame();
        slowest = std::min(slowest, duel.Hero().Movement()->Torso()->Velocity().x);
    }
    duel.Hold(Key::D, false);
    // The loop also ends after 60 frames, so this proves that he did get past.
    EXPECT_GT(duel.Hero().X(), duel.Enemy().X() + 0.5f);
    EXPECT_GT(slowest, 2);
}

TEST(Fighter, IsShovedNoFartherOnAStageThanOnTheFloor) {
    tests::Duel duel;
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "Stage": { "layer": "Ground", "components": { "BoxCollider": { "size": [14, 0.8, 4] } } } } })");
    // Gives how far the enemy moves to the right within half a second of running. The key is let
    // go in the end, so the next measurement starts without it.
    const auto shoved = [&] {
        const float from = duel.Enemy().X();
        duel.Hold(Key::D, true);
        duel.Run(0.5f);
        duel.Hold(Key::D, false);
        return duel.Enemy().X() - from;
    };
    duel.Meet("Office Worker", 1, 1);
    const float onFloor = shoved();
    // Meeting again restores the distance of 1, without which the two pushes could not be
    // compared.
    duel.Meet("Office Worker", 1, 1);
    for (game::Unit* const fighter : {&duel.Hero(), &duel.Enemy()})
        fighter->Movement()->CharacterPhysics()->TeleportPosition({0, 0.85f, 0});
    // Centred at 0.4 and 0.8 thick, the stage fills the room from 0 to 0.8. Both fighters were
    // lifted by 0.85 before it appears, so they drop the last 0.05 onto it instead of starting
    // inside it.
    Assets::Get<Template>("Stage").Copy(Placement{.position = {0, 0.4f, 0}});
    duel.Run(0.3f);
    const float onStage = shoved();
    EXPECT_NEAR(onStage, onFloor, 0.3f);
}

// Some states look for presses themselves, and let the move begin at once.
TEST(Fighter, BeginsOneMoveForOnePress) {
    tests::Duel duel;
    const AddedAssets assets(R"({ "family": "CharacterMovementState", "entries": {
        "Busy": { "type": "MobileMovementState", "canInterrupt": false, "takeFullControl": true } } })");
    duel.Meet("Office Worker", 1, 4);
    CharacterMovement& hero = *duel.Hero().Movement();
    hero.SetMoveListIndexTo(0);
    // A state that may not be interrupted, so the press falls into a time when the move cannot
    // simply take its place.
    duel.Play(duel.Hero(), "Busy");
    duel.Tap(Key::Space);
    duel.Run(0.15f);
    // Counted from 0: one press makes it 1, and a move begun twice would make it 2.
    EXPECT_EQ(hero.MoveIndex(), 1);
}

TEST(Fighter, IsNotLiftedByItsHipsWhereItShouldNotBe) {
    tests::Duel duel;
    duel.Meet("Big Worker", 1, 1);
    duel.Hold(Key::D, true);
    for (int frame = 0; frame < 60; ++frame) {
        duel.Frame();
        // An assertion and not an expectation, so that the test ends at the first bad frame
        // instead of reporting up to 60. Standing, his hips are at about 0.82.
        ASSERT_LT(duel.Hero().Position().y, 1.1f) << "up over whom he runs into";
    }
    duel.Hold(Key::D, false);

    duel.Play(duel.Enemy(), "Tumbling");
    // Runs out within the 0.5 s below while the tumbling goes on, so the end of the stun is seen
    // on its own.
    duel.Enemy().Movement()->SetStunTime(0.3f);
    duel.Run(0.5f);
    EXPECT_FALSE(duel.Enemy().Movement()->IsStunned());
    EXPECT_EQ(Playing(duel.Enemy()), "Tumbling");
    EXPECT_FALSE(duel.Enemy().Movement()->Torso()->GetComponent<game::MaintainHeight>()->IsEnabled())
        << "the end of a stun would stand who still tumbles on his head";
}

TEST(Fighter, ReturnsToTheFightingPlane) {
    struct Case {
        const char* rule;
        float depth;
        bool hasTarget;
        float depthSoon;
    };
    const Case cases[] = {
        {"one who fights nobody is left alone", 1, false, 1},
        {"one who fights is brought back", 1, true, 0},
        {"far off everybody is", 2.3f, false, 0},
    };
    tests::Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        duel.Meet("Office Worker", 1, 6);
        // Without a target, and with his input paused for far longer than the test lasts, he does
        // not pick a fight or walk off by himself. Just the rows with hasTarget give him one back.
        duel.Enemy().AI()->ClearEnemyTarget();
        duel.Enemy().AI()->PauseInput(1000);
        if (c.hasTarget) duel.Enemy().AI()->AssignNewEnemyTarget(duel.Hero(), 10);
        game::CharacterPhysics& body = *duel.Enemy().Movement()->CharacterPhysics();
        // TeleportPosition takes an offset, not a place, so the present depth is taken off: from
        // 0.2 to a depth of 1 he is moved by 0.8.
        body.TeleportPosition({0, 0, c.depth - body.BodyPosition().z});
        duel.Run(0.25f);
        // He must still be where he was put after 0.25 s, and be back on the plane by 0.25 + 0.15
        // = 0.4 s, if he is brought back at all.
        EXPECT_NEAR(body.BodyPosition().z, c.depth, 0.01f);
        duel.Run(0.15f);
        EXPECT_NEAR(body.BodyPosition().z, c.depthSoon, 0.01f);
    }
}

TEST(Fighter, HasItsTorsoAsBeforeAfterALock) {
    tests::Duel duel;
    CharacterMovement& hero = *duel.Hero().Movement();
    // Leaves him free to move along X and Y and to turn about Y. The lock may add the height to
    // these flags, and has to take away just that again.
    const int usual = Freeze::PositionZ | Freeze::RotationX | Freeze::RotationZ;
    hero.LockTorsoHeight()->LockForTime(0.2f);
    EXPECT_EQ(hero.Torso()->Constraints(), usual | Freeze::PositionY);
    duel.Run(0.25f);
    EXPECT_EQ(hero.Torso()->Constraints(), usual) << "or he would tip over";
}

TEST(Fighter, GetsItsGripBack) {
    tests::Duel duel;
    const Collider& sole = *duel.Hero().Owner().FindChild("Left Leg/Foot")->GetComponent<Collider>();
    // Held from before the change, so that the sole has to get back its own material and not
    // merely another one.
    const Ref<FrictionMaterial> usual = sole.Material();
    duel.Hero().Movement()->CharacterPhysics()->SetFeetToLowFriction(0.2f);
    EXPECT_NE(sole.Material(), usual);
    duel.Run(0.25f);
    EXPECT_EQ(sole.Material(), usual);
}

// Who sleeps or is stunned for long is what a move has promised; but nobody may hold a boss for ever.
TEST(Fighter, KeptStunnedABossBreaksFree) {
    tests::Duel duel;
    for (const auto& [who, breaksFree] :
         {std::pair("BasicEnemy", false), {"FatEnemy Prison", false}, {"JanitorBoss", true}}) {
        SCOPED_TRACE(who);
        duel.Meet(who, 1, 6);
        duel.Enemy().Movement()->SetStunTime(100);
        // With a stun of 100 s nobody wakes by himself here. The boss has to hold out until 1.9 s
        // and be free by 2.1 s, while the others stay stunned.
        duel.Run(1.9f);
        EXPECT_TRUE(duel.Enemy().Movement()->IsStunned());
        duel.Run(0.2f);
        EXPECT_EQ(duel.Enemy().Movement()->IsStunned(), !breaksFree);
        // Compares both ways, so it also fails if someone who is no boss plays the break-out.
        EXPECT_EQ(Playing(duel.Enemy()) == "Break Out Of Stun", breaksFree);
    }
}

TEST(Fighter, LiesStillWhenDeadAndIsGoneSoon) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 6);
    // Kept in a Ref because it turns false once the unit is destroyed, which the end of this test
    // relies on.
    const Ref<game::Unit> enemy = duel.Enemy();
    game::Damage last(duel.Hero(), 100, DamageType::Melee);
    last.damageVelocity = {2, 1, 0};
    last.damagePoint = enemy->Position() + Vec3(-0.2f, 0.5f, 0);
    enemy->Health()->TakeDamage(last);
    EXPECT_EQ(Playing(*enemy), "Death");
    duel.Run(1.4f);
    // The times add up: at 1.4 s he still falls as physics wills, at 3.4 s all his bodies are held
    // still on the floor, and at 5.4 s he is gone.
    EXPECT_FALSE(enemy->Movement()->Torso()->IsKinematic());
    duel.Run(2);
    EXPECT_EQ(Playing(*enemy), "Death");
    EXPECT_LT(enemy->Position().y, 0.45f);
    for (const Ref<RigidBody>& body : enemy->Movement()->AllBodies()) EXPECT_TRUE(body->IsKinematic()) << body->Name();
    EXPECT_EQ(enemy->Movement()->Torso()->Owner().Layer(), game::Layers::Corpse);
    duel.Run(2);
    EXPECT_FALSE(enemy);
    EXPECT_EQ(duel.problems, std::vector<std::string>());
}

// Some lay there on all fours, or with an arm in the air.
TEST(Fighter, LiesFlatWhenDead) {
    tests::Duel duel;
    constexpr int falls = 20;
    float highest = 0;
    for (int i = 0; i < falls; ++i) {
        duel.Meet("BasicEnemy", 1, 2);
        game::Damage blow(duel.Hero(), 1000, game::DamageType::Force);
        // The blows climb from 0.2 below the hips to 0.56 above them, as 0.04 * 19 - 0.2 = 0.56,
        // and grow from 3 to 8.7 in speed, so the falls differ.
        blow.damagePoint = duel.Enemy().Position() + Up * (0.04f * static_cast<float>(i) - 0.2f);
        blow.damageVelocity = {3 + 0.3f * static_cast<float>(i), static_cast<float>(i % 4), 0};
        duel.Enemy().Health()->TakeDamage(blow);
        duel.Run(2.4f);
        float top = 0;
        for (const Ref<RigidBody>& limb : duel.Enemy().Movement()->AllBodies())
            top = std::max(top, limb->WorldCentreOfMass().y);
        // Gathers the mean over the falls of each one's highest limb. A single arm left at 0.9
        // adds 0.9 / 20 = 0.045, so one odd pose does not fail the test, but many do.
        highest += top / falls;
    }
    EXPECT_LT(highest, 0.3f);
}

// Others get up after such a spin, throw or trip.
TEST(Fighter, StaysDownWhateverElseHappensToTheDead) {
    tests::Duel duel;
    for (const char* const move : {"Slap Parade", "Force Throw", "Washing Line"}) {
        SCOPED_TRACE(move);
        duel.Meet("BasicEnemy", 1, 1.2f);
        // Leaves him one point, so that the move itself kills him and its spin, throw or trip
        // meets somebody who is already dead or dying.
        duel.Enemy().Health()->SetCurrentHealth(1);
        duel.Play(duel.Hero(), move);
        // Looks every 0.1 s for 3.5 s, since he might get up and lie down again before the end.
        for (int i = 0; i < 35; ++i) {
            duel.Run(0.1f);
            // At i == 8 the move has run for 0.9 s. The press is given just once, and only if the
            // hero is still in the move.
            if (i == 8 && Playing(duel.Hero()) == move) duel.Tap(Key::Space);  // throws him
            EXPECT_NE(Playing(duel.Enemy()), "Get Up");
        }
        EXPECT_FALSE(duel.Enemy().IsAlive());
        EXPECT_EQ(Playing(duel.Enemy()), "Death");
    }
}

TEST(Fighter, ComesBackAsHeWas) {
    tests::Duel duel;
    game::Unit& hero = duel.Hero();
    game::Damage last(nullptr, 1000, DamageType::Melee);
    last.damageVelocity = {2, 1, 0};
    last.damagePoint = hero.Position() + Vec3(-0.2f, 0.5f, 0);
    hero.Health()->TakeDamage(last);
    duel.Run(3);
    EXPECT_LT(hero.Position().y, 0.45f);

    // A move that follows by itself does not wake the dead.
    game::CharacterMovementState& next = *hero.GetComponent<game::MoveListObject>()->moves[0]->characterMovementState;
    // Changes the state that the hero's own list points to, so the flag is put back below, or the
    // move would go on following by itself after the revival.
    next.autoPlayInCombo = true;
    hero.Movement()->ExitState();
    EXPECT_EQ(Playing(hero), "Death");
    next.autoPlayInCombo = false;

    game::TimeManager::Instance()->SnapTimeScaleTo(1);  // the end of a run is slow
    hero.Health()->RevivalHero();
    // The dead hero lay below 0.45, so he needs time to rise before his height is compared.
    duel.Run(3);
    EXPECT_EQ(Playing(hero), "Idle");
    EXPECT_NEAR(hero.Position().y, 0.82f, 0.06f);
    EXPECT_NEAR(hero.Position().z, 0, 0.05f);
    // Standing at the right height is not enough: without these locks he could tip over or leave
    // the plane at the next push, and the layer decides what he collides with.
    EXPECT_EQ(hero.Movement()->Torso()->Constraints(), Freeze::PositionZ | Freeze::RotationX | Freeze::RotationZ);
    EXPECT_EQ(hero.Movement()->Torso()->Owner().Layer(), game::Layers::Player);
    // Shows that he also obeys the keys again and does not merely look alive.
    duel.Hold(Key::D, true);
    duel.Run(0.3f);
    EXPECT_EQ(Playing(hero), "Run");
}

TEST(Fighter, ComesBackFromASlapThatSpunHim) {
    tests::Duel duel;
    game::Unit& hero = duel.Hero();
    game::Damage slap(nullptr, 1000, DamageType::Slap);
    slap.data = game::DamageData::SlapDamageParadeEnemy();
    hero.Health()->TakeDamage(slap);
    // Revived after one second, not after three as in the test before, so that the slap is much
    // fresher when he comes back.
    duel.Run(1);
    game::TimeManager::Instance()->SnapTimeScaleTo(1);
    hero.Health()->RevivalHero();
    duel.Run(2);
    EXPECT_EQ(Playing(hero), "Idle");
}

TEST(Fighter, StaysWhereATeleportPutsHim) {
    tests::Duel duel;
    duel.Run(0.5f);  // until he stands still, and holds his place
    game::CharacterPhysics& body = *duel.Hero().Movement()->CharacterPhysics();
    body.TeleportPosition({3, 0, 0});
    const float place = body.BodyPosition().x;
    duel.Run(1.5f);
    // Were he drawn back to the place he held before, he would be off by about 3, ten times what
    // is allowed.
    EXPECT_NEAR(body.BodyPosition().x, place, 0.3f);
}

TEST(Fighter, IsStiffForAMomentAfterATeleport) {
    tests::Duel duel;
    game::CharacterPhysics& body = *duel.Hero().Movement()->CharacterPhysics();
    const RigidBody& hand = *duel.Hero().Movement()->LeftHand();
    duel.Run(1);
    const Vec3 there = body.BodyPosition() + Vec3(3, 0, 0);
    body.TeleportToWorldPosition(there);
    // No frame has run yet, so the body must be there as soon as the call returns.
    EXPECT_LT(Distance(body.BodyPosition(), there), 1e-4f);
    duel.Run(0.03f);
    EXPECT_TRUE(hand.IsKinematic());
    // The hand is held on purpose for the moment, and a hold of this kind must not be reported as
    // stuck.
    EXPECT_FALSE(body.HasStuckKinematicBodies());
    duel.Run(0.05f);
    EXPECT_FALSE(hand.IsKinematic());
    // The leap of 3 units must not be taken for motion, or the hand would fly off as soon as it is
    // let go.
    EXPECT_LT(Length(hand.Velocity()), 2);

    body.TeleportPosition({-1, 0, 0});
    // Frozen while the teleport still holds the bodies. The 0.2 s that follow outlast that hold,
    // which was over after 0.08 s above.
    body.FreezeBodies();
    duel.Run(0.2f);
    EXPECT_TRUE(hand.IsKinematic()) << "frozen meanwhile: the teleport's end does not wake it";
    EXPECT_FALSE(body.HasStuckKinematicBodies());
    body.UnfreezeJoints();
    EXPECT_FALSE(hand.IsKinematic());
}

TEST(Fighter, DodgesOnALayerOfItsOwn) {
    tests::Duel duel;
    const SceneObject& torso = duel.Hero().Movement()->Torso()->Owner();
    const SceneObject& foot = *duel.Hero().Owner().FindChild("Left Leg/Foot");
    // Reads both layers at each call. They differ in normal times, so each part has to get back
    // its own and not one layer for the whole body.
    const auto layers = [&] { return std::pair(torso.Layer(), foot.Layer()); };
    const std::pair<int, int> usual(game::Layers::Player, game::Layers::CollideWithOneWayPlatform);
    EXPECT_EQ(layers(), usual);
    duel.Hero().GetComponent<game::AssignCharacterLayers>()->StartDodging(0.5f);
    duel.Run(0.4f);
    // The plus makes plain ints of the constants, to match the pair that layers() gives.
    EXPECT_EQ(layers(), std::pair(+game::Layers::Dodging, +game::Layers::Dodging));
    duel.Run(0.15f);
    EXPECT_EQ(layers(), usual);
}

TEST(Fighter, IsAsStrongAsItsLimbsAreTold) {
    struct Case {
        const char* limb;
        float strength;
    };
    // Factors on the spring of the template: the limb's own force, times 3 for the drunk strength
    // except on the leg. The shoulder goes with the arms, and the head is left with 0.5 * 0.5 =
    // 0.25 of its force.
    const Case cases[] = {{"Left Arm", 0.5f * 3},
                          {"Right Shoulder", 0.5f * 3},
                          {"Left Thigh", 0.8f},
                          {"Spine 1", 3},
                          {"Head", 3 * 0.25f}};
    tests::Duel duel;
    game::CharacterPhysics& body = *duel.Hero().Movement()->CharacterPhysics();
    body.SetArmsJointForces(0.5f);
    body.SetLegJointForces(0.8f);
    body.SetSpineJointForces(1);
    body.SetHeadJointForces(1);
    body.drunkStrengthM = 3;  // of no leg
    body.ReduceHeadJointForcesPermanently(0.5f);
    // Done twice on purpose, as the reductions have to multiply. If the second replaced the first,
    // the head would come out at 3 * 0.5 = 1.5 instead of 0.75.
    body.ReduceHeadJointForcesPermanently(0.5f);
    // Called by hand, so that the forces set above reach the joints without a frame in which other
    // code could change them.
    body.OnPhysicsStep();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.limb);
        const auto spring = [&](const SceneObject& fighter) {
            return fighter.FindChild(c.limb)->GetComponent<Joint>()->AngularDrive().spring;
        };
        // Measured against the template, so the test holds whatever springs the hero is given.
        EXPECT_FLOAT_EQ(spring(duel.Hero().Owner()), c.strength * spring(Assets::Get<Template>("Hero").Root()));
    }
}

TEST(Fighter, GoesThroughItsMovesAndTheirAmmunition) {
    tests::Duel duel;
    game::MoveListObject& list = *duel.Hero().Movement()->MoveList();
    CharacterMovement& hero = *duel.Hero().Movement();
    // Needs a hero who has at least three moves: resize would otherwise fill up with entries that
    // the next lines cannot use.
    list.moves.resize(3);  // a blow, one that needs ammunition, and a gun
    for (const int i : {1, 2}) list.moves[i]->maxAmmo = list.moves[i]->currentAmmo = 1;
    list.moves[2]->isGun = true;
    const auto attack = [&] {
        // The forced interrupt lets one attack follow another at once, without waiting for the
        // move in progress to end.
        hero.TryAttack(/*forcedInterrupt*/ true);
        return hero.CurrentMovementStateComboIndex();
    };
    EXPECT_EQ(attack(), 0);
    EXPECT_EQ(attack(), 1);
    EXPECT_EQ(list.moves[1]->currentAmmo, 0) << "spent as it starts";
    EXPECT_EQ(attack(), 2);
    EXPECT_EQ(list.moves[2]->currentAmmo, 1) << "a gun spends with each shot";
    hero.TryUseAmmo();
    EXPECT_EQ(list.moves[2]->currentAmmo, 0);
    // Moves 1 and 2 have no ammunition left, so the search passes over them and comes round to the
    // first.
    EXPECT_EQ(attack(), 0);
    EXPECT_EQ(hero.GetCurrentMoveListIndex(), 0) << "the empty ones are skipped";

    // Takes away the blow that needs no ammunition. The two moves that stay are both empty.
    list.moves.erase(list.moves.begin());
    const int before = hero.MoveIndex();
    const std::string played = Playing(duel.Hero());
    attack();
    EXPECT_EQ(Playing(duel.Hero()), played) << "nothing is left to play";
    // Each empty move that is tried counts as one step, so a search through two of them adds 2 and
    // then gives up instead of going round for ever.
    EXPECT_EQ(hero.MoveIndex(), before + 2);
    list.moves.clear();
    // With no moves at all the attack must still return, and leave an index of 0.
    attack();
    EXPECT_EQ(hero.GetCurrentMoveListIndex(), 0);
}
