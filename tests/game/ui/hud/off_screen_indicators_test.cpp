/*
 * Drops the hero 30 below the tower, notes whether the sign for player 0 lights up, and lifts him
 * again, which must put it out. This is done once alone and once as two.
 */
#include "game/ui/hud/off_screen_indicators.h"

#include <gtest/gtest.h>

#include "game/character/character_physics.h"
#include "game/tower/player_manager.h"
#include "game/ui/hud/player_indicators.h"
#include "tests/game/app/played.h"

using namespace engine;

TEST(OffScreenIndicators, TellTwoPlayersWhereTheFallenOneIs) {
    tests::Played game("BuildingScene");
    game.Run(1);
    const SceneObject& sign = game::PlayerIndicators::Instance()->indicators[0]->Owner();
    const auto fall = [&] {
        game.Hero().Movement()->CharacterPhysics()->TeleportPosition({0, -30, 0});
        game.Frame();
        game.Frame();
        const bool isShown = sign.IsActive();
        game.Hero().Movement()->CharacterPhysics()->TeleportPosition({0, 30, 0});
        game.Frame();
        game.Frame();
        EXPECT_FALSE(sign.IsActive());
        return isShown;
    };
    EXPECT_FALSE(fall());  // who is alone knows
    // The same hero is entered twice: the list's length makes it a game for two, and no second
    // hero is needed.
    game::PlayerManager::Instance()->players.emplace_back(&game.Hero());
    game::PlayerManager::Instance()->players.emplace_back(&game.Hero());
    EXPECT_TRUE(fall());
}
