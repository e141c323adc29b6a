/*
 * Feeds raw touches into a running game and looks at what the hero does with them. A thumb is put
 * down at one place and held at another, since the direction comes from the difference between the
 * two. Desktop mode is off in these tests. The first one turns it off in a scene that has already
 * begun, and so has to show the stick's zone by hand; the others do it in the function they hand
 * to Played.
 */
#include "game/ui/hud/flexible_joystick.h"

#include <gtest/gtest.h>

#include "game/character/character_input.h"
#include "game/character/control_hero.h"
#include "game/foundation/device_platform.h"
#include "game/progression/experience.h"
#include "tests/game/app/pictures.h"

using namespace engine;

TEST(FlexibleJoystick, ComesToTheThumb) {
    tests::Played game("BuildingScene");
    game::DevicePlatform::SetIsDesktopMode(false);
    game.Run(1.4f);  // he has arrived, and nobody has come to him yet
    game::ControlHero* const controls = Scenes::Find<game::ControlHero>();
    SceneObject& zone = *controls->Owner().FindChild("joystick");
    zone.SetActive(true);  // a player with a keyboard does not see it
    const SceneObject& stick = *zone.FindChild("Stick");
    const Vec3 rest = stick.LocalPosition();
    const auto touch = [&](Vec2 at, bool down) {
        Input::FeedTouch(0, at, down);
        game.Frame();
        game.Frame();
    };
    touch({260, 210}, true);
    EXPECT_EQ(Vec2(stick.Position()), Vec2(260, 210));
    const game::CharacterMovement& hero = *game.Hero().Movement();
    // Held 60 to the left of where it came down. The height changes between 210 and 211, so the
    // touch keeps moving a little, while the stick itself stays where the thumb landed.
    for (int i = 0; i < 15; ++i) touch({200, 210 + i % 2}, true);
    EXPECT_EQ(Vec2(stick.Position()), Vec2(260, 210));
    EXPECT_EQ(hero.FacingDirection(), -1);
    EXPECT_TRUE(hero.IsRunning());
    touch({200, 210}, false);
    EXPECT_EQ(stick.LocalPosition(), rest);
}

TEST(FlexibleJoystick, TakesAThumbThatIsBackBeforeTheCardsAreGone) {
    tests::Played game("BuildingScene", {.headless = true}, 5, [] { game::DevicePlatform::SetIsDesktopMode(false); });
    game.Run(2);
    game::Experience::Instance()->ReceivePromotion(true);
    game.Run(1);
    // The thumb comes down and moves left while the cards are still open, so the stick must take
    // up a touch whose beginning it has missed.
    for (const float x : {260.0f, 200.0f}) {
        Input::FeedTouch(0, {x, 210}, true);
        game.Run(0.2f);
    }
    EventSystem::Click(*tests::Played::Shown("No"));
    game.Run(0.6f);  // before anybody comes to him
    const game::CharacterMovement& hero = *game.Hero().Movement();
    EXPECT_TRUE(hero.IsRunning());
    EXPECT_EQ(hero.FacingDirection(), -1);
    Input::FeedTouch(0, {200, 210}, false);
    game.Run(0.5f);
    EXPECT_FALSE(hero.IsRunning());
}

// The elevator rides to another scene.
TEST(FlexibleJoystick, TakesAThumbThatIsBackBeforeTheRideIsOver) {
    tests::Played game("BuildingScene", {.headless = true}, 5, [] { game::DevicePlatform::SetIsDesktopMode(false); });
    game.Run(2);
    Input::FeedTouch(0, {260, 210}, true);
    game.Run(0.2f);
    // The finger is not lifted before the load, so the new scene gets a touch without a beginning.
    Scenes::Load("BuildingScene");
    game.Run(1.4f);
    for (int i = 0; i < 15; ++i) {  // a thumb is never quite still
        Input::FeedTouch(0, {200.0f + static_cast<float>(i % 2), 210}, true);
        game.Frame();
    }
    EXPECT_TRUE(game.Hero().Movement()->IsRunning());
    EXPECT_EQ(game.Hero().Movement()->FacingDirection(), -1);
}

// Who holds a phone by its ends has his thumbs beside the notch, where no button lies.
TEST(FlexibleJoystick, ReachesToTheEdgesOfAPhone) {
    tests::Played game("BuildingScene", {.headless = true}, 5, [] {
        tests::ScreenShapes[1].Show();
        game::DevicePlatform::SetIsDesktopMode(false);
    });
    game.Run(1.4f);
    const Vec2Int screen = Screen::Size();
    for (int i = 0; i < 15; ++i) {
        // Down at 30, close to the edge, then held at 130 or 131: a hundred to the right is enough
        // to run.
        Input::FeedTouch(0, {i == 0 ? 30 : 130 + i % 2, 30}, true);
        game.Frame();
    }
    EXPECT_TRUE(game.Hero().Movement()->IsRunning());
    Input::FeedTouch(1, {screen.x - 30, 30}, true);
    game.Run(0.05f);
    EXPECT_TRUE(game.Hero().Movement()->Input()->primary);
}
