/*
 * Drives the hero's combo counter and checks the level and text it shows, the doubling of his
 * blows, and what ends a combo. Hits are added with IncreaseComboCount, and a frame is run before
 * the level or the label is read. A reset works on the same counter, so the cases of one test can
 * follow each other.
 */
#include "game/combat/combo_counter.h"

#include <gtest/gtest.h>

#include "game/combat/combo_manager.h"
#include "game/save/data_manager.h"
#include "tests/game/app/duel.h"

using namespace engine;

TEST(Combo, LiftsTheLevelAndShowsIt) {
    tests::Duel duel;
    game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    const Label& label = *combo.GetComponent<Label>();
    struct Case {
        float multiplier;
        int hits, level;
    };
    // The level is hits times multiplier, rounded down and held at 4: 39 at 0.1 give 3, 40 give 4,
    // and 99 at 0.25 would be 24 but stay 4.
    const Case cases[] = {{0.1f, 9, 0}, {0.1f, 10, 1}, {0.1f, 39, 3}, {0.1f, 40, 4}, {0.25f, 16, 4}, {0.25f, 99, 4}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.hits);
        combo.ResetComboCount(*duel.Hero().Movement());
        duel.Frame();
        EXPECT_EQ(combo.ComboLevel(), 0);
        EXPECT_EQ(label.Text(), "0");
        combo.comboMultiplier = c.multiplier;
        combo.IncreaseComboCount(c.hits);
        duel.Frame();
        EXPECT_EQ(combo.ComboLevel(), c.level);
        EXPECT_EQ(label.Text(), std::to_string(c.hits));
    }
}

TEST(Combo, DoublesBlowsForAWhile) {
    tests::Duel duel;
    game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    const auto hit = [&] {
        combo.IncreaseComboCount(1);
        duel.Frame();
        return combo.GetDamageMultiplier();
    };
    hit();
    // With a count of 1 the multiplier is 2 at once, still 2 after the next hit, and 1 after the
    // one that follows.
    combo.SetDoubleDamageFor(1);
    EXPECT_EQ(combo.GetDamageMultiplier(), 2);
    EXPECT_EQ(hit(), 2);
    EXPECT_EQ(hit(), 1);

    // Blows and time are given together, and the reset takes just the blows. Had the five
    // survived, the one hit would not have used them up, and the last check would still find 2.
    combo.SetDoubleDamageFor(5);
    combo.SetDoubleDamageForTime(0.5f);
    combo.ResetComboCount(*duel.Hero().Movement());
    EXPECT_EQ(hit(), 2) << "time is not lost with the combo";
    duel.Run(0.6f);
    EXPECT_EQ(combo.GetDamageMultiplier(), 1) << "the blows are";
}

TEST(Combo, EndsWithABlowThatMissesSomebody) {
    tests::Duel duel;
    game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    duel.Meet("Office Worker", 1, 6);
    // The enemy stands 6 away, out of reach, so the first punch misses him and 5 becomes 0. He is
    // destroyed for the second pass, which therefore cannot come first.
    for (const bool isAnybodyThere : {true, false}) {
        if (!isAnybodyThere) Destroy(&duel.Enemy().Owner());
        combo.IncreaseComboCount(5);
        duel.Tap(Key::Space);
        duel.Run(2);
        EXPECT_EQ(combo.GetComponent<Label>()->Text(), isAnybodyThere ? "0" : "5");
    }
}

TEST(Combo, OfADrunkenMasterEndsWithABottle) {
    tests::Duel duel;
    game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    game::DataManager::Instance()->drunkenMaster = true;
    // The threshold lies between the two: a combo of 4 ends without effect, one of 5 stuns the
    // enemy.
    for (const int hits : {4, 5}) {
        duel.Meet("Office Worker", 1, 1.2f);
        combo.IncreaseComboCount(hits);
        combo.ResetComboCount(*duel.Hero().Movement());
        EXPECT_EQ(duel.Enemy().Movement()->IsStunned(), hits > 4);
    }
}
