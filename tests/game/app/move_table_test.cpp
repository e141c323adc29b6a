// What each of the hero's moves is worth against an office worker who only stands there.
//     MOVES_TABLE=1 build/play/test_game_app --gtest_filter=MoveTable.*     also prints it
//     MOVES_TABLE="Uppercut,Spin Kick"                                      only these
#include <gtest/gtest.h>

#include <sstream>

#include "game/combat/combo_manager.h"
#include "game/progression/move_list_object.h"
#include "tests/asked.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {

// Infinity stands for never: a move that misses keeps it in hit and so fails each upper limit, and
// std::min replaces it with the first real time.
struct Worth {
    float hit = Infinity;        // seconds until the first hit
    float free = Infinity;       // until the next move may begin
    float damage = 0, pain = 0;  // that he deals, and that it costs him
    float push = 0, lift = 0;    // how far and how high the victim goes
    int combo = 0;               // that it adds: only what touches does
    std::string reaction = "-";
};

// Sets up a new meeting, plays the move and watches both fighters for 2.2 seconds. It goes on
// after the first hit, because later blows, the flight of the victim and the hero's recovery count
// as well.
Worth Try(tests::Duel& duel, const std::string& move, int side, float apart, bool turnsRound) {
    duel.Meet("Office Worker", side, apart);
    if (turnsRound) duel.TurnRound();
    const game::Unit& victim = duel.Enemy();
    const float health = victim.Health()->maxHealth = 50;  // he lives to take it all
    victim.Health()->SetCurrentHealth(health);
    const Vec3 from = victim.Position();
    game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    combo.ResetComboCount(*duel.Hero().Movement());  // it adds to the damage
    duel.Play(duel.Hero(), move);
    Worth worth;
    // Read after Play, so pain is what he loses in the frames that follow.
    const float own = duel.Hero().Health()->CurrentHealth();
    // Time starts at one frame, not at zero, because the frame runs before anything is measured.
    for (float time = tests::Played::FrameTime; time < 2.2f; time += tests::Played::FrameTime) {
        duel.Frame();
        // Overwritten in each frame, so what stands at the end is the whole loss, not that of the
        // first blow.
        worth.damage = health - victim.Health()->CurrentHealth();
        worth.pain = own - duel.Hero().Health()->CurrentHealth();
        // Only the first loss of health gets in here. The reaction is the victim's state in that
        // same frame; if he falls or gets up later, that does not change it.
        if (worth.damage > 0 && worth.hit == Infinity) {
            worth.hit = time;
            if (victim.Movement()->CurrentMovementState())
                worth.reaction = victim.Movement()->CurrentMovementState()->prefab->GetName();
        }
        // He is free without a state, in one that leaves him some control, or in one that may be
        // interrupted. The minimum keeps the earliest such moment.
        const Ref<game::CharacterMovementState>& state = duel.Hero().Movement()->CurrentMovementState();
        if (!state || !state->takeFullControl || state->canInterrupt) worth.free = std::min(worth.free, time);
        worth.combo = std::max(worth.combo, combo.CurrentCombo());
        // The side turns the sign, so that away from the hero is positive: from -1 to -3 on the
        // left is -2 * -1 = 2. A victim who is only drawn closer keeps 0.
        worth.push = std::max(worth.push, (victim.X() - from.x) * static_cast<float>(side));
        worth.lift = std::max(worth.lift, victim.Position().y - from.y);
    }
    return worth;
}

// The hero must have a move list, as it is not checked. The names are copies, so callers can go
// through them while Try sets up one meeting after another.
std::vector<std::string> MovesOf(const game::Unit& hero) {
    std::vector<std::string> moves;
    for (const Ref<game::MoveObject>& move : hero.GetComponent<game::MoveListObject>()->moves)
        moves.push_back(move->characterMovementState->Name());
    return moves;
}

}  // namespace

TEST(MoveTable, WhatIsStrongHoldsHimLonger) {
    tests::Duel duel;
    const Worth jab = Try(duel, "Punch", 1, 1, false);
    EXPECT_LT(jab.hit, 0.12f);
    EXPECT_LT(jab.free, 0.15f);
    for (const std::string& move : MovesOf(duel.Hero())) {
        // The jab is the measure for the others and could not deal twice its own damage.
        if (move == "Punch") continue;
        SCOPED_TRACE(move);
        const Worth worth = Try(duel, move, 1, 1, false);
        EXPECT_GE(worth.damage, 2 * jab.damage);
        // A move that deals 4 must hold him for more than 0.5 s, one that deals 3 for more than
        // 0.35 s.
        EXPECT_GT(worth.free, worth.damage >= 4 ? 0.5f : 0.35f);
    }
}

TEST(MoveTable, HitsDoWhatTheirNameSays) {
    struct Case {
        const char *move, *reaction;
        // The distance from which the blow must still do damage; the reaction is tested from 1
        // apart.
        float reach;
    };
    const Case cases[] = {
        {"Punch", "Staggered", 1.7f},       {"Kick", "Staggered", 2.1f},    {"Slap", "Slap Spin", 1.3f},
        {"Groin Kick", "Groin Pain", 1.7f}, {"Uppercut", "Tumbling", 1.3f}, {"Shoulder Charge", "Staggered", 2.7f},
    };
    tests::Duel duel;
    for (const Case& c : cases)
        for (const int side : {1, -1}) {
            SCOPED_TRACE(c.move + std::string(side > 0 ? " to the right" : " to the left"));
            EXPECT_EQ(Try(duel, c.move, side, 1, false).reaction, c.reaction);
            EXPECT_GT(Try(duel, c.move, side, c.reach, false).damage, 0);
        }
}

TEST(MoveTable, FewPassOverSmallPeople) {
    tests::Duel duel;
    for (const char* const move : {"Punch", "Uppercut", "Head Butt"}) {
        int hits = 0;
        for (const float apart : {0.7f, 0.8f, 0.9f, 1.0f, 1.1f, 1.2f})
            for (const int side : {1, -1}) {
                duel.Meet("NinjaEnemy", side, apart, 0.8f);
                const float health = duel.Enemy().Health()->CurrentHealth();
                duel.Play(duel.Hero(), move);
                duel.Run(0.6f);
                // Adds one for a meeting in which she lost health, however many blows did it. Six
                // distances on two sides make the 12, so three misses are allowed.
                hits += duel.Enemy().Health()->CurrentHealth() < health;
            }
        EXPECT_GE(hits, 9) << "of 12 by " << move;
    }
}

// Legs that straddle the victim without touching him hit late, or not at all.
TEST(MoveTable, BlowsLandAsSoonToTheLeftAsToTheRight) {
    tests::Duel duel;
    // A miss on one side makes the difference infinite, and misses on both make it NaN; neither is
    // within 0.08, so both fail.
    for (const std::string& move : MovesOf(duel.Hero()))
        EXPECT_NEAR(Try(duel, move, 1, 1, false).hit, Try(duel, move, -1, 1, false).hit, 0.08f) << move;
}

TEST(MoveTable, Print) {
    const std::string wanted = tests::Asked("MOVES_TABLE");
    if (wanted.empty()) GTEST_SKIP() << "set MOVES_TABLE";
    tests::Duel duel;
    std::vector<std::string> moves;
    std::istringstream names(wanted);
    // Splits at commas alone: a blank after a comma becomes part of the name.
    for (std::string name; std::getline(names, name, ',');) moves.push_back(name);
    if (moves == std::vector<std::string>{"1"}) moves = MovesOf(duel.Hero());
    std::printf(
        "%-22s%5s%6s%6s%6s%6s%6s%6s%6s  %-12s what it deals 0.7, 0.9 ... 2.7 apart to the right, left; turning there\n",
        "", "hit", "left", "free", "deals", "pain", "combo", "push", "lift", "reaction");
    for (const std::string& move : moves) {
        const Worth near = Try(duel, move, 1, 1, false);
        std::printf("%-22s%5.2f%6.2f%6.2f%6.1f%6.1f%6d%6.1f%6.1f  %-12s", move.c_str(), near.hit,
                    Try(duel, move, -1, 1, false).hit, near.free, near.damage, near.pain, near.combo, near.push,
                    near.lift, near.reaction.c_str());
        for (const bool turnsRound : {false, true})
            for (const int side : {1, -1}) {
                std::printf(" ");
                // Eleven distances, 0.7 to 2.7. The limit lies between two steps, so that rounding
                // in the sum neither drops the last one nor adds another.
                for (float apart = 0.7f; apart < 2.8f; apart += 0.2f) {
                    const Worth there = Try(duel, move, side, apart, turnsRound);
                    // One character for each distance keeps the columns in line: 3.2 prints 3, 12
                    // prints 9, and a dot means no damage.
                    if (there.damage > 0)
                        std::printf("%.0f", std::min(9.0f, there.damage));
                    else
                        std::printf(".");
                }
            }
        std::printf("\n");
        // Shows each row as soon as it is done, since the next one takes dozens of meetings.
        std::fflush(stdout);
    }
}
