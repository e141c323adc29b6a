/*
 * Checks that the attack presets can be found under their names, and how much damage and push a
 * preset gives. Both depend on more than the preset: the hero's upgrades come from the save data,
 * the level and the doubling from his combo counter. The second test therefore sets all of these
 * again for each case before it asks the preset.
 */
#include "game/combat/damage_data.h"

#include <gtest/gtest.h>

#include <set>

#include "game/combat/combo_manager.h"
#include "game/save/data_manager.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::DamageData;
using game::DamageSourceType;

TEST(AttackPresets, AreAllThereUnderTheirNames) {
    tests::Duel duel;
    std::set<std::string> names;
    // A set drops repeated names, so the count below is one of different names.
    for (const auto& preset : DamageData::AllDamageDatas()) names.insert(preset->GetName());
    EXPECT_GE(names.size(), 94u);
    EXPECT_EQ(DamageData::PunchUppercutDamage().GetName(), "Punch Uppercut Damage");
    EXPECT_EQ(DamageData::EnemyBossGroundPunch().GetName(), "Enemy Boss GroundPunch");
}

TEST(AttackPresets, GrowWithTheHeroAndHisCombo) {
    struct Case {
        const char* rule;
        bool isHero;
        DamageSourceType source;
        float base, bonus;
        int upgrade, level;
        bool doubled;
        float amount;
        float push;  // how many times its own
    };
    using enum DamageSourceType;
    // "All together" is (2 base + 1 upgrade + 2 level) * 2 = 10. The hero's pushes fit 2 + half
    // the upgrade + a quarter of the level, here 2 + 0.5 + 0.5 = 3; the doubling does not enter.
    const Case cases[] = {
        {"plain", true, Arm, 2, 0, 0, 0, false, 2, 2},
        {"all together", true, Arm, 2, 0, 1, 2, true, 10, 3},
        {"with what he learnt by dying", true, Leg, 2, 2, 2, 0, false, 6, 3},
        {"a weapon has no upgrade", true, Weapon, 2, 0, 2, 4, false, 6, 3},
        {"harmless stays harmless", true, Arm, 0, 0, 2, 4, true, 0, 4},
        {"an enemy has none of this", false, Arm, 2, 1, 2, 4, true, 3, 1},
    };
    tests::Duel duel;
    game::DataManager& profile = *game::DataManager::Instance();
    game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    combo.comboMultiplier = 0.1f;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        profile.increasePunchDamage = profile.increaseKickDamage = profile.increaseHeadDamage = c.upgrade;
        combo.ResetComboCount(*duel.Hero().Movement());
        duel.Frame();
        combo.IncreaseComboCount(10 * c.level);
        duel.Frame();
        // Comes last, since the reset above would take it away and a further hit would use it up:
        // a count of 0 lasts only until the next one.
        if (c.doubled) combo.SetDoubleDamageFor(0);
        DamageData& preset = Assets::New<DamageData>("preset");
        preset.isHeroDamage = c.isHero;
        preset.sourceType = c.source;
        preset.baseDamage = c.base;
        preset.scaleExtraForceWithExtraDamage = true;
        // The depth of 5 has to disappear: both expected pushes have a z of 0.
        preset.extraForce = {1, 2, 5};
        EXPECT_FLOAT_EQ(preset.GetDamage(c.bonus, 0), c.amount);
        EXPECT_EQ(preset.GetExtraForce(1, -1, 0), Vec3(-c.push, 2 * c.push, 0)) << "to the side of the hit";
        preset.alwaysDamageFacingDirection = true;
        EXPECT_EQ(preset.GetExtraForce(1, -1, 0), Vec3(c.push, 2 * c.push, 0)) << "forwards";
    }
}
