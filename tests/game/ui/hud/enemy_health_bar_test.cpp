/*
 * Copies a boss into the running scene, first a floor above the hero and then on his own, and
 * follows the boss's bar until after his death. The bar shares its place with the experience bar:
 * their difference in height is 0 while it is hidden and 90 while it is shown.
 */
#include "game/ui/hud/enemy_health_bar.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/window/screen.h"
#include "tests/game/app/played.h"

using namespace engine;

TEST(EnemyHealthBar, ShowsTheBossFromTheMomentThatTheHeroReachesHisFloor) {
    tests::Played game("BuildingScene");
    game.Run(1);
    const SceneObject& display = game::EnemyHealthBar::Instance()->Owner();
    const SceneObject &bar = *display.FindChild("Enemy Health Bar"), &experience = *display.FindChild("Xp Bar");
    const auto below = [&] { return bar.LocalPosition().y - experience.LocalPosition().y; };
    auto& boss =
        *Assets::Get<Template>("ManagerBoss").Copy(Placement{.position = {0, 8.2f, 0}}).GetComponent<game::Unit>();
    game.Run(0.5f);
    EXPECT_FALSE(bar.IsActive());
    EXPECT_EQ(below(), 0);

    Destroy(&boss.Owner());
    auto& here =
        *Assets::Get<Template>("ManagerBoss").Copy(Placement{.position = {0, 0.2f, 0}}).GetComponent<game::Unit>();
    game.Run(0.2f);
    EXPECT_TRUE(bar.IsActive());
    EXPECT_EQ(below(), 90);
    // Another screen size lays the display out again; the gap must still be 90, neither lost nor
    // added twice.
    Screen::SetSize({720, 1280});
    game.Run(0.1f);
    EXPECT_EQ(below(), 90);
    here.Health()->SetCurrentHealth(here.Health()->maxHealth / 2);
    game.Frame();
    EXPECT_EQ(bar.FindChild("Percent")->GetComponent<Label>()->Text(), "50%");

    game::Damage end(&game.Hero(), 1e6f, game::DamageType::Melee);
    here.Health()->TakeDamage(end);
    game.Run(1.5f);
    EXPECT_TRUE(bar.IsActive());  // for two seconds after his end
    game.Run(1.5f);
    EXPECT_FALSE(bar.IsActive());
    EXPECT_EQ(below(), 0);
}
