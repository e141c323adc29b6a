// What the screen says about the fight, for the eyes of a player.
#include <gtest/gtest.h>

#include "engine/ui/fade_group.h"
#include "game/combat/combo_manager.h"
#include "tests/game/app/duel.h"

using namespace engine;

TEST(FightHud, OneHitIsNoCombo) {
    tests::Duel room;
    room.Run(0.5f);
    game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    const FadeGroup& shown = *combo.GetComponent<FadeGroup>();
    combo.IncreaseComboCount(1);
    room.Run(0.3f);
    EXPECT_EQ(shown.alpha, 0);
    combo.IncreaseComboCount(1);
    room.Run(0.3f);
    EXPECT_EQ(shown.alpha, 1);
}
