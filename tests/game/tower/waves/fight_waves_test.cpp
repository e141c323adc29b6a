/*
 * Plays the wave scene frame by frame and checks how waves follow one another, how they grow, and
 * what happens when the hero falls. FellWhoHasCome strikes down whoever has reached the fighting
 * plane, and Clear repeats it until the wave number goes up. The tests read the wave, the enemies
 * left and the fallen from the single FightWaves instance, which belongs to the running game. A
 * game must therefore have run at least a frame before that instance is used.
 */
#include "game/tower/waves/fight_waves.h"

#include <gtest/gtest.h>

#include <numeric>

#include "game/combat/damage.h"
#include "game/tower/enemies/enemy_ai.h"
#include "tests/game/app/played.h"

using namespace engine;

static void FellWhoHasCome(tests::Played& game) {
    game.Frame();
    // A copy, since a death can change the list while it is being walked. The Refs in it become
    // empty for whoever is gone.
    const std::vector<Ref<game::Unit>> units = game::UnitManager::Instance()->allUnits;
    for (const Ref<game::Unit>& unit : units) {
        // Enemies walk in from the back, and those further than 0.3 from the plane of the fight
        // are left alone until a later call.
        if (!unit || unit == &game.Hero() || std::fabs(unit->Position().z) > 0.3f) continue;
        game::Damage end(game.Hero(), 1000, game::DamageType::OutOfBounds);
        unit->Health()->TakeDamage(end);
    }
}

static void Clear(tests::Played& game, int wave) {
    for (float t = 0; t < 60 && game::FightWaves::Instance()->Wave() == wave; t += tests::Played::FrameTime)
        FellWhoHasCome(game);
    // A failed assertion leaves only this function, so the caller wraps it in
    // ASSERT_NO_FATAL_FAILURE to stop as well.
    ASSERT_EQ(game::FightWaves::Instance()->Wave(), wave + 1);
}

TEST(FightWaves, EachIsFollowedByARestAndAHarderOne) {
    tests::Played game("Try Waves");
    game.Frame();
    const game::FightWaves& waves = *game::FightWaves::Instance();
    game::Health& health = *game.Hero().Health();
    std::vector<int> sizes;
    for (int wave = 1; wave <= 9; ++wave) {
        SCOPED_TRACE("wave " + std::to_string(wave));
        for (float t = 0; t < 5 && waves.EnemiesLeft() == 0; t += tests::Played::FrameTime) game.Frame();
        sizes.push_back(waves.EnemiesLeft());
        // Lowered before the wave is cleared, so that the healing in the rest after it can be
        // seen.
        health.SetCurrentHealth(10);
        ASSERT_NO_FATAL_FAILURE(Clear(game, wave));
        EXPECT_GT(health.CurrentHealth(), 10);
    }
    // Waves 1, 6 and 9 are compared. Neighbours may be of equal size, so only growth over several
    // waves is demanded.
    EXPECT_GT(sizes[5], sizes[0]);
    EXPECT_GT(sizes[8], sizes[5]);
    EXPECT_EQ(waves.Fallen(), std::accumulate(sizes.begin(), sizes.end(), 0));
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST(FightWaves, AFallenHeroIsToldAndOneKeyBeginsAnew) {
    tests::Played game("Try Waves");
    game.Run(4);
    const SceneObject* const before = &game.Hero().Owner();
    // The new start replaces the hero, and the old object must not be touched after that. Its id
    // is therefore read now.
    const int64_t id = before->Id();
    game::Damage end(nullptr, 1000, game::DamageType::Melee);
    game.Hero().Health()->TakeDamage(end);
    game.Run(2.5f);
    EXPECT_FALSE(game.Hero().IsAlive());
    game.Tap(Key::Space);
    game.Run(0.2f);
    EXPECT_NE(game.Hero().Owner().Id(), id);
    EXPECT_TRUE(game.Hero().IsAlive());
    EXPECT_EQ(game::FightWaves::Instance()->Wave(), 1);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST(FightWaves, WhoFallsWithTheLastOfThemMayBeBroughtBackToTheNextWave) {
    for (const bool fallsFirst : {true, false}) {
        SCOPED_TRACE(fallsFirst ? "before the last one" : "after him");
        tests::Played game("Try Waves");
        game.Run(2);
        const game::FightWaves& waves = *game::FightWaves::Instance();
        const auto fall = [&] {
            game::Damage end(nullptr, 1000, game::DamageType::Melee);
            game.Hero().Health()->TakeDamage(end);
        };
        // Leaves a single enemy alive, so that the order of the last two deaths can be chosen
        // below.
        for (float t = 0; t < 60 && waves.EnemiesLeft() > 1; t += tests::Played::FrameTime) FellWhoHasCome(game);
        game.Run(3);  // the last one walks out
        if (fallsFirst) fall();
        FellWhoHasCome(game);
        game.Frame();
        if (!fallsFirst) fall();
        ASSERT_EQ(waves.EnemiesLeft(), 0);
        game.Run(1);
        // Nobody is left, yet the wave does not advance while the hero is down. Only his revival
        // lets the next one come.
        EXPECT_EQ(waves.Wave(), 1);
        game.Hero().Health()->RevivalHero();
        game.Run(4);
        EXPECT_EQ(waves.Wave(), 2);
        EXPECT_GT(waves.EnemiesLeft(), 0);
    }
}
