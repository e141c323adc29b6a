// What the screen says about the fight, for the eyes of a player.
#include <gtest/gtest.h>

#include "engine/ui/fade_group.h"
#include "engine/ui/image.h"
#include "game/combat/combo_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/hud/hero_badge.h"
#include "tests/game/app/duel.h"
#include "tests/game/app/played.h"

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

TEST(FightHud, ShowsTheFaceOfTheChosenHero) {
    tests::Played game("BuildingScene");
    game::DataManager& profile = *game::DataManager::instance;
    constexpr int goldenCloak = 1;
    profile.SetCurrentHero(goldenCloak);
    Scenes::Load("BuildingScene");
    game.Run(0.1f);
    const auto* const badge = Scenes::Find<game::HeroBadge>();
    ASSERT_TRUE(badge);
    EXPECT_EQ(badge->GetComponent<ui::Image>()->GetPicture(), profile.listHeroData[goldenCloak].icon);
}
