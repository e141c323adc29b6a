// What becomes of a hit: each rule reads what the ones before it left.
#include "game/combat/health.h"

#include <gtest/gtest.h>

#include "game/save/data_manager.h"
#include "game/tower/player_manager.h"
#include "game/ui/run_end/game_over_ui.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::Damage;
using game::DamageType;
using game::Health;

TEST(Health, LosesWhatTheHitIsWorth) {
    struct Case {
        const char* rule;
        DamageType type = DamageType::Melee;
        float amount = 2;
        // Runs after the health has been set to 6 and before the hit, to give the victim the
        // protection that the rule speaks of.
        void (*before)(Health& victim) = [](Health&) {};
        float left;  // of 6
        bool absorbed = false;
    };
    const auto safe = [](Health& victim) { victim.SetInvulnerable(1); };
    // In the last row the health ends at 8 although the maximum was set to 6: a hit with a
    // negative amount is not held at the maximum.
    const Case cases[] = {
        {.rule = "a blow", .left = 4},
        {.rule = "a shock hurts only when he lands", .type = DamageType::Electric, .left = 6},
        {.rule = "absorbed", .before = safe, .left = 6, .absorbed = true},
        {.rule = "a shock, absorbed: a soft blow",
         .type = DamageType::Electric,
         .before = safe,
         .left = 6,
         .absorbed = true},
        {.rule = "unstoppable",
         .before = [](Health& victim) { victim.SetUnstoppable(1); },
         .left = 6,
         .absorbed = true},
        {.rule = "out of the world: nothing absorbs it", .type = DamageType::OutOfBounds, .before = safe, .left = 4},
        {.rule = "one that heals", .amount = -2, .left = 8},
    };
    tests::Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // A new enemy for each case, so that the protection given in one is not carried into the
        // next.
        duel.Meet("Office Worker", 1, 4);
        Health& victim = *duel.Enemy().Health();
        victim.SetMaxHealth(6);
        victim.SetCurrentHealth(6);
        c.before(victim);
        Damage hit(duel.Hero(), c.amount, c.type);
        hit.damagePoint = duel.Enemy().Position();
        hit.damageVelocity = {3, 0, 0};
        // The hit is changed in place. What the rules made of it can therefore be read from the
        // same object afterwards.
        victim.TakeDamage(hit);
        EXPECT_FLOAT_EQ(victim.CurrentHealth(), c.left);
        // An absorbed hit goes on as a soft blow: whatever it was, it becomes Melee, and about a
        // third of its velocity is left, 3 * 0.33 = 0.99. A hit that nothing absorbs keeps its
        // type and its 3.
        EXPECT_EQ(hit.damageType, c.absorbed ? DamageType::Melee : c.type);
        EXPECT_NEAR(hit.damageVelocity.x, c.absorbed ? 0.99f : 3, 1e-4f);
    }
    EXPECT_EQ(duel.problems, std::vector<std::string>());
}

TEST(Health, OfTheHeroIsGuardedByWhatHeOwns) {
    struct Case {
        const char* rule;
        float amount;
        bool isHead;
        void (*own)(game::DataManager& profile);
        float lost;
    };
    // The guards work one after the other: with both, a hit of 3 to the head becomes 2 and then 1.
    // A reduction of 5 against a hit of 3 ends at 0 and does not turn into healing.
    const Case cases[] = {
        {"nothing", 3, true, [](game::DataManager&) {}, 3},
        {"a big head", 3, true, [](game::DataManager& p) { p.bigHead = true; }, 2},
        {"which is no help elsewhere", 3, false, [](game::DataManager& p) { p.bigHead = true; }, 3},
        {"a thick skin, after the head", 3, true, [](game::DataManager& p) { p.bigHead = true, p.reduceDamage = 1; },
         1},
        {"more than enough of it", 3, true, [](game::DataManager& p) { p.reduceDamage = 5; }, 0},
    };
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 4);
    game::DataManager& profile = *game::DataManager::Instance();
    Health& hero = *duel.Hero().Health();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // The profile is shared by all the cases, so what the case before gave him has to be taken
        // away first.
        profile.bigHead = false;
        profile.reduceDamage = 0;
        c.own(profile);
        hero.SetCurrentHealth(20);
        Damage hit(duel.Enemy(), c.amount, DamageType::Melee);
        // The body named in the hit decides whether the big head helps; nothing else differs
        // between the second and the third case.
        hit.damagedRigidbody = c.isHead ? duel.Hero().Movement()->Head() : duel.Hero().Movement()->Torso();
        hero.TakeDamage(hit);
        EXPECT_FLOAT_EQ(hero.CurrentHealth(), 20 - c.lost);
        EXPECT_FLOAT_EQ(profile.CurrentHP(), hero.CurrentHealth()) << "he takes it along to the next floor";
    }
}

// Each tower adds 2 to the damageBonus of the enemies, and from the third on it stays: 1 gives +2,
// 3 gives +6, and 9 still +6. Measured against the bonus with no tower, so the enemy may have one
// of his own.
TEST(Health, IsHitHarderAfterEachTowerUpToTheThird) {
    tests::Duel duel;
    const auto bonusAfter = [&](int towers) {
        // Set before the enemy is met, so that he appears under the new difficulty.
        game::DataManager::Instance()->SetDifficult(towers);
        duel.Meet("Office Worker", 1, 4);
        return duel.Enemy().Health()->damageBonus;
    };
    const float first = bonusAfter(0);
    EXPECT_FLOAT_EQ(bonusAfter(1), first + 2);
    EXPECT_FLOAT_EQ(bonusAfter(3), first + 6);
    EXPECT_FLOAT_EQ(bonusAfter(9), first + 6);
}

TEST(Health, OfAnybodyButABossMayEndWithOnePunch) {
    tests::Duel duel;
    game::DataManager& profile = *game::DataManager::Instance();
    profile.SetCurrentHero(1);
    // The hit below is worth 1, so a "Big Worker" who dies of it was ended by this and not by the
    // blow. The boss gets the same hit and has to live, which lets one line check both.
    profile.damageOnePunch = 100;
    for (const char* const enemy : {"Big Worker", "Boss"}) {
        duel.Meet(enemy, 1, 4);
        Damage hit(duel.Hero(), 1, DamageType::Melee);
        duel.Enemy().Health()->TakeDamage(hit);
        EXPECT_EQ(duel.Enemy().Health()->IsAlive(), duel.Enemy().Health()->IsBoss()) << enemy;
    }
}

// The last hero of a run may come back to life as long as the screen asks for it; his partner may not.
TEST(Health, OfTheLastHeroLeavesHimThereToBeRevived) {
    tests::Duel duel;
    const Ref<game::Unit> first = duel.Hero();
    const Ref<game::Unit> second =
        Assets::Get<Template>("Hero").Copy(Placement{.position = {3, 0, 0}}).GetComponent<game::Unit>();
    // The partner was copied into the scene by hand, so he has to be entered among the players for
    // the game to count two heroes.
    game::PlayerManager::Instance()->players.push_back(second);
    // The order matters: when the first falls, the second is still alive; when the second falls,
    // he is the last. After 6 s the Ref to the first is empty and the other still holds its hero.
    for (const Ref<game::Unit>& hero : {first, second}) {
        Damage last(nullptr, 1000, DamageType::Melee);
        hero->Health()->TakeDamage(last);
    }
    duel.Run(6);
    EXPECT_FALSE(first);
    EXPECT_TRUE(second);
}

// Only a revival does. Else the fight would go on with a hero for whom the game is over.
// He stood there for good, and nobody could strike him any more.
TEST(Health, OfWhoIsStruckDownAsHeAppearsStaysGone) {
    tests::Duel duel;
    const Ref<game::Unit> enemy =
        Assets::Get<Template>("BasicEnemy").Copy(Placement{.position = {3, 0, 0}}).GetComponent<game::Unit>();
    // No frame runs between the copy and the blow, so he is struck before his first one. What he
    // does on appearing comes after his death and must not put him back on his feet.
    Damage blow(duel.Hero(), 1000, DamageType::Melee);
    blow.damagePoint = enemy->Position();
    enemy->Health()->TakeDamage(blow);
    duel.Run(0.2f);
    EXPECT_FALSE(enemy->IsAlive());
    EXPECT_EQ(enemy->Movement()->CurrentMovementState()->prefab->Name(), "Death");
}

TEST(Health, OfTheDeadIsNotHealed) {
    tests::Duel duel;
    Destroy(Scenes::Find<game::GameOverUI>());  // nobody ends the run meanwhile
    Health& hero = *duel.Hero().Health();
    // With 1 left, a healing of -5 would end at -4; it has to stop at 1.
    hero.SetCurrentHealth(1);
    hero.ReceiveHealing(-5);
    EXPECT_EQ(hero.CurrentHealth(), 1) << "what is taken without a blow leaves him alive";
    const float bonus = hero.damageBonus;
    // Several deaths of the same hero, because some faults show only from the second on: the bonus
    // has to be +2 after each revival, not +2, +4 and +6.
    for (int death = 0; death < 3; ++death) {
        Damage last(nullptr, 1000, DamageType::Melee);
        hero.TakeDamage(last);
        EXPECT_FALSE(hero.IsAlive());
        // Three ways to give health are tried on the dead hero, the last a hit with a negative
        // amount. None may bring him back; that is left to RevivalHero.
        hero.ReceiveHealing(10);
        hero.ReceiveHealing1(0);
        Damage medicine(nullptr, -10, DamageType::Bullet);
        hero.TakeDamage(medicine);
        EXPECT_FALSE(hero.IsAlive());

        hero.RevivalHero();
        EXPECT_EQ(hero.CurrentHealth(), hero.maxHealth);
        EXPECT_EQ(hero.damageBonus, bonus + 2) << "anger does not grow with each death";
        // Right after a revival he is immune, so this hit takes nothing.
        Damage tooSoon(nullptr, 5, DamageType::Melee);
        hero.TakeDamage(tooSoon);
        EXPECT_EQ(hero.CurrentHealth(), hero.maxHealth);
        // Waits until the immunity is over. Without it, the deadly hit of the next round would be
        // absorbed and he would not die.
        duel.Run(4.5f);
        EXPECT_FALSE(hero.IsDamageImmune());
    }
}
