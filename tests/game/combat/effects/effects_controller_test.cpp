/*
 * Checks the effects of a hit: blood, numbers, puffs and rings, and the push of an explosion. The
 * tests call the controller directly and then look at what appears: particles in its child
 * systems, its number of children, the numbers in the scene, or the stun of the enemy.
 */
#include "game/combat/effects/effects_controller.h"

#include <gtest/gtest.h>

#include "game/ui/hud/damage_number.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::FactionType;

TEST(Effects, BleedAsMuchAsTheyAreAsked) {
    struct Case {
        int count;
        size_t drops;  // two thirds coarse and one third fine, each rounded up
        FactionType faction;
        const char* system;
    };
    // For 20 there are 14 coarse drops (13.3 rounded up) and 7 fine ones (6.7 rounded up), 21 in
    // all; for 1 it is 1 + 1 = 2.
    const Case cases[] = {{0, 0, FactionType::Enemy, "Blood"},
                          {1, 2, FactionType::Enemy, "Blood"},
                          {3, 3, FactionType::Hero, "Hero Blood"},
                          {20, 21, FactionType::Neutral, "Neutral Blood"}};
    tests::Duel duel;
    game::EffectsController& effects = *game::EffectsController::Instance();
    for (const Case& c : cases) {
        const auto drops = [&] {
            return effects.Owner().FindChild(c.system)->GetComponent<ParticleEmitter>()->Count();
        };
        // The difference is taken because two cases share the system "Blood". No frame runs in
        // between, so no drop can die before it is counted.
        const size_t before = drops();
        effects.MakeBlood({0, 1, 0}, {3, 0, 0}, c.count, c.faction);
        EXPECT_EQ(drops() - before, c.drops) << c.count;
    }
}

// A template that is copied in the frame of a hit makes the fight stutter where it should be at its best.
TEST(Effects, OfHitsAreMadeBeforeTheFight) {
    tests::Duel duel;
    game::EffectsController& effects = *game::EffectsController::Instance();
    // What is kept ready are children of the controller. A copy made during the fight would raise
    // this count.
    const size_t made = effects.Owner().ChildCount();
    for (int hit = 0; hit < 40; ++hit) {  // 6 a second
        // Gives -1, 0, 1 and 2 in turn, so numbers that are not positive are covered as well.
        effects.MakeDamageNumber(hit % 4 - 1, {0, 1, 0}, {});
        effects.MakeHitImpactPuff({0, 1, 0});
        effects.CreateWhiteRing({0, 1, 0});
        duel.Run(0.167f);
    }
    EXPECT_EQ(effects.Owner().ChildCount(), made);
}

// Side by side two blows of 9 would read like one of 99.
TEST(Effects, WriteTheNumberOfTheNextBlowAboveTheLast) {
    // From two blows at the same moment to one that comes when the first number has stood for 1.1
    // s. Both must still be enabled then, and more than 0.4 apart in height, even if the second
    // hit lies 0.5 to the side.
    for (const float pause : {0.0f, 0.15f, 0.4f, 0.7f, 1.1f})
        for (const float aside : {0.0f, 0.5f}) {
            SCOPED_TRACE(testing::Message() << pause << " s later, " << aside << " beside it");
            tests::Duel duel;
            game::EffectsController& effects = *game::EffectsController::Instance();
            effects.MakeDamageNumber(9, {0, 1, 0}, {});
            duel.Run(pause);
            effects.MakeDamageNumber(9, {aside, 1, 0}, {});
            std::vector<float> heights;
            for (const game::DamageNumber* const number : Scenes::FindAll<game::DamageNumber>())
                if (number->IsEnabled()) heights.push_back(number->Owner().Position().y);
            ASSERT_EQ(heights.size(), 2U);
            EXPECT_GT(std::fabs(heights[0] - heights[1]), 0.4f);
        }
}

TEST(Effects, PushThePeopleAroundOnce) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 1);
    const float health = duel.Enemy().Health()->CurrentHealth();
    const int floor = duel.Hero().Floor();
    const auto push = [&](int onFloor) {
        game::EffectsController::ApplyExplosionForce(duel.Hero().Position(), 4, 4, &duel.Hero(), FactionType::Hero,
                                                     onFloor);
        return duel.Enemy().Movement()->IsStunned();
    };
    // The other floor has to be tried first: once stunned, the enemy would still be so at the next
    // question. The hero is at the centre of the push but is also its source, and stays on his
    // feet.
    EXPECT_FALSE(push(floor + 1)) << "who is on another floor only feels the wind";
    EXPECT_TRUE(push(floor));
    EXPECT_FALSE(duel.Hero().Movement()->IsStunned());
    EXPECT_EQ(duel.Enemy().Health()->CurrentHealth(), health);
}
