/*
 * Plays single moves in duels and checks when they hurt the other one, whether he can get away,
 * and what the striker can do next. The usual path is Meet to place the two, Play to start a move,
 * then either TimeOfHit or a loop of frames that compares health with what it was at the start.
 * One duel serves a whole test, so each round has to set up its own meeting and let go of the keys
 * it held. The table of the staff feeds two tests, one that stands still and one that steps back.
 */
#include <gtest/gtest.h>

#include "game/progression/move_list_object.h"
#include "tests/game/app/duel.h"

using namespace engine;

// Seconds until the victim is hit, while the move plays and both come to rest; infinite when it misses.
static float TimeOfHit(tests::Duel& duel, const game::Unit& victim) {
    // What counts as unhurt is read here, so call this right after Play: damage from before would
    // go unnoticed.
    const float health = victim.Health()->CurrentHealth();
    float hit = Infinity;
    // Runs the full two seconds even after a hit, because callers look at how the fighters stand
    // afterwards. A hit in the very first frame gives 0.
    for (float time = 0; time < 2; time += tests::Played::FrameTime) {
        duel.Frame();
        // Health stays below the start in later frames too; the minimum keeps the first time.
        if (victim.Health()->CurrentHealth() < health) hit = std::min(hit, time);
    }
    return hit;
}

TEST(Moves, WhatAHeroStrikesWithLandsAndLeavesHimReady) {
    tests::Duel duel;
    // Held by reference through all the meetings, so the hero and his list must outlive each Meet.
    const auto& moves = duel.Hero().GetComponent<game::MoveListObject>()->moves;
    // Also keeps the loop below from passing with nothing to try.
    EXPECT_GE(moves.size(), 14u);
    for (const Ref<game::MoveObject>& move : moves)
        for (const int side : {1, -1})
            for (const bool turnsRound : {false, true}) {
                const std::string name = move->characterMovementState->Name();
                SCOPED_TRACE(name + (turnsRound ? " turning" : "") + (side > 0 ? " to the right" : " to the left"));
                duel.Meet("Office Worker", side, 1);
                if (turnsRound) duel.TurnRound();
                duel.Play(duel.Hero(), name);
                EXPECT_LT(TimeOfHit(duel, duel.Enemy()), 0.6f);
                // Two seconds have passed inside TimeOfHit by now, so he must have recovered and
                // be upright again.
                EXPECT_TRUE(duel.Hero().Movement()->IsIdle());
                EXPECT_GT(duel.Hero().Position().y, 0.75f);
            }
    EXPECT_EQ(duel.problems, std::vector<std::string>());
}

TEST(Moves, WhoHitsHardShowsItFirst) {
    struct Case {
        const char *enemy, *move;
        float warning;  // seconds to get away
    };
    const Case cases[] = {
        {"Small Worker", "Enemy Head Butt", 0.08f},
        {"Small Worker", "Enemy Low Punch", 0.6f},
        {"Office Worker", "Enemy Punch", 0.6f},
        {"Office Worker", "Enemy Kick", 0.6f},
        {"Big Worker", "Big Punch", 0.6f},
        {"Big Worker", "Big Slap", 0.6f},
        {"Boss", "Boss Punch", 0.6f},
        {"Boss", "Boss Head Butt", 0.6f},
        {"Boss", "Boss Ground Punch", 0.6f},
    };
    tests::Duel duel;
    for (const Case& c : cases)
        for (const int side : {1, -1}) {
            // The enemy stands on the given side of the hero, so from the right he strikes to the
            // left.
            SCOPED_TRACE(std::string(c.move) + (side > 0 ? " to the left" : " to the right"));
            duel.Meet(c.enemy, side, 1.1f);
            duel.Play(duel.Enemy(), c.move);
            const float hit = TimeOfHit(duel, duel.Hero());
            // With a warning of 0.6 the hit must come from 0.6 up to, but not at, 1.0 s. A miss is
            // infinite: it passes this line and fails the next.
            EXPECT_GE(hit, c.warning);
            EXPECT_LT(hit, c.warning + 0.4f);
        }
}

// Who is met, and the blows he is made to play. A new row has to pass both tests that read this
// table: the blow hits a hero who stands still and misses one who walks away after 0.3 s.
static const std::pair<const char*, std::vector<const char*>> staff[] = {
    {"BasicEnemy", {"Enemy Punch", "Enemy Kick"}},
    {"AxeEnemy", {"Axe Chop"}},
    {"MachineGunEnemy", {"Gun Butt"}},
    {"NinjaEnemy", {"Ninja Chop", "Enemy Low Punch", "Ninja Leap"}},
    {"BigGuyEnemy", {"Door Punch", "Big Slap"}},
    {"FatEnemy", {"Belly Bump", "Bear Hug"}},
    {"EgoEnemy", {"Ego Slap"}},
    {"ManagerBoss", {"Manager Stamp", "Manager Boot"}},
    {"JanitorBoss", {"Janitor Sweep", "Janitor Plunge"}},
    {"SecurityGuardBoss", {"Guard Halt", "Guard Cuff"}},
    {"HugeSecurityGuardBoss", {"Huge Guard Clap", "Huge Guard Stomp"}},
    {"SmallSwoleBoss", {"Swole Flex", "Swole Uppercut"}},
    {"FatBoss", {"Cook Belly", "Cook Drop"}},
    {"NinjaBoss", {"Protocol Crane", "Protocol Wheel"}},
    {"HugeBoss", {"Chief Hammer", "Chief Backhand"}},
};

TEST(Moves, EveryBlowOfTheStaffLands) {
    tests::Duel duel;
    for (const auto& [who, moves] : staff)
        for (const char* const move : moves)
            for (const int side : {1, -1})
                for (const float apart : {0.5f, 1.1f}) {  // nobody is safe right before a big one
                    SCOPED_TRACE(move + std::string(side > 0 ? " to the left, " : " to the right, ") +
                                 std::to_string(apart));
                    duel.Meet(who, side, apart);
                    duel.Play(duel.Enemy(), move);
                    // A miss gives infinity and so fails here as well.
                    EXPECT_LT(TimeOfHit(duel, duel.Hero()), 1.5f);
                }
}

TEST(Moves, WhoStepsBackInTimeIsNotHit) {
    constexpr float Reaction = 0.3f;
    tests::Duel duel;
    for (const auto& [who, moves] : staff)
        for (const char* const move : moves)
            for (const float apart : {0.7f, 1.2f}) {
                SCOPED_TRACE(move + std::string(" from ") + std::to_string(apart));
                duel.Meet(who, 1, apart);
                duel.Play(duel.Enemy(), move);
                // Read before the first frame runs, so a blow that lands within the reaction time
                // counts against him too.
                const float health = duel.Hero().Health()->CurrentHealth();
                duel.Run(Reaction);
                // The enemy is on the right, so A leads away from him.
                duel.Hold(Key::A, true);
                duel.Run(1);
                // Let go, or he would walk on into the next meeting.
                duel.Hold(Key::A, false);
                EXPECT_EQ(duel.Hero().Health()->CurrentHealth(), health);
            }
}

// At a wall he would otherwise be kicked from one stun into the next.
TEST(Moves, TheSmallBossStrikesBackWhenHeIsHeld) {
    tests::Duel duel;
    duel.Meet("SmallSwoleBoss", 1, 0.8f);
    // Longer than the seven kicks take, 7 * 0.5 = 3.5 s, so the stun does not simply run out
    // between them.
    duel.Enemy().Movement()->SetStunTime(10);
    const float health = duel.Hero().Health()->CurrentHealth();
    for (int kicks = 0; kicks < 7; ++kicks) {
        duel.Play(duel.Hero(), "Groin Kick");
        duel.Run(0.5f);
    }
    EXPECT_LT(duel.Hero().Health()->CurrentHealth(), health);
}

TEST(Moves, EveryShotOfTheStaffHits) {
    const std::pair<const char*, const char*> shots[] = {
        {"RangedEnemy", "Stapler Shot"},          {"RangedEnemy Prison", "Taser Shot"},
        {"RangedEnemy Slum", "Knife Throw"},      {"RangedEnemy White House", "Pistol Shot"},
        {"MachineGunEnemy", "Machine Gun Burst"}, {"NinjaEnemy", "Ninja Star Throw"},
        {"SecurityGuardBoss", "Guard Taser"},     {"NinjaBoss", "Protocol Stars"},
    };
    tests::Duel duel;
    for (const auto& [who, shot] : shots)
        for (const int side : {1, -1})
            for (const float apart : {1.2f, 4.0f}) {
                SCOPED_TRACE(shot + std::string(side > 0 ? " to the left, " : " to the right, ") +
                             std::to_string(apart));
                duel.Meet(who, side, apart);
                duel.Play(duel.Enemy(), shot);
                const game::Health& victim = *duel.Hero().Health();
                // Taken anew for each shot, as the loop waits for the first drop below it and the
                // last check measures the whole loss from it.
                const float health = victim.CurrentHealth();
                bool isHit = false;
                for (int frame = 0; frame < 180 && !isHit; ++frame) {  // a shock takes its time
                    duel.Frame();
                    isHit = victim.CurrentHealth() < health;
                }
                EXPECT_TRUE(isHit);
                // Lets the rest of a burst arrive before the loss is judged. From 9 health at
                // least 6 must be left.
                duel.Run(1);
                EXPECT_GE(victim.CurrentHealth(), health * 2 / 3);  // nobody is out after a single burst
            }
}

// Fingers are early more often than late.
TEST(Moves, AnEarlyPressCountsWhenTheLastMoveLetsGo) {
    tests::Duel duel;
    // One press that is to be remembered and one that comes too soon.
    for (const float early : {0.1f, 0.25f}) {
        duel.Meet("Office Worker", 1, 3);
        duel.Hero().Movement()->SetMoveListIndexTo(1);
        duel.Tap(Key::Space);
        // For 0.1 this waits 0.24 s and later 0.15 s, for 0.25 it waits 0.09 s and 0.3 s. Both are
        // looked at after 0.39 s of waiting, shortly after the first move lets go.
        duel.Run(0.34f - early);  // lets go after 0.34 s
        duel.Tap(Key::Space);
        duel.Run(early + 0.05f);
        // Damage data shows that a blow is under way: the second one for 0.1, none for 0.25.
        EXPECT_EQ(duel.Hero().Movement()->GetDamageData() != nullptr, early < 0.2f) << early;
    }
}

// The recovery after a blow may be cut short, the blow itself may not.
TEST(Moves, TheNextOneBeginsWhereTheClipLetsGo) {
    tests::Duel duel;
    // Presses once and names the state that the hero is in afterwards, be it a new move or still
    // the old one. Names are compared, so two neighbours in the list must not share one.
    const auto afterPress = [&] {
        duel.Tap(Key::Space);
        return duel.Hero().Movement()->CurrentMovementState()->prefab->GetName();
    };
    duel.Meet("Office Worker", 1, 3);
    duel.Hero().Movement()->SetMoveListIndexTo(1);  // the first may be interrupted sooner
    const std::string first = afterPress();
    duel.Run(0.15f);
    EXPECT_EQ(afterPress(), first);
    // Together with the 0.15 s before, 0.37 s have been waited.
    duel.Run(0.22f);
    EXPECT_NE(afterPress(), first);
    // Idle also differs from the first move, so the name alone would not prove that a second one
    // began.
    EXPECT_FALSE(duel.Hero().Movement()->IsIdle());
}

// His other moves are used up, say.
TEST(Moves, WhoHammersNothingButJabsStillTurnsRound) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 6);
    for (const Ref<game::MoveObject>& move : duel.Hero().GetComponent<game::MoveListObject>()->moves)
        move->Swap(Assets::Get<game::CharacterMovementState>("Punch"));
    // Holds a direction for 60 frames and presses Space five times, four frames down and eight up.
    // The last frames are up, so Space is not held when it returns.
    const auto hammer = [&](Key side) {
        duel.Hold(side, true);
        for (int frame = 0; frame < 60; ++frame) {
            duel.Hold(Key::Space, frame % 12 < 4);
            duel.Frame();
        }
        duel.Hold(side, false);
        return duel.Hero().Movement()->FacingDirection();
    };
    // This also settles where he looks at first, so that the next line can only pass if he turns.
    EXPECT_EQ(hammer(Key::D), 1);
    EXPECT_EQ(hammer(Key::A), -1);
}
