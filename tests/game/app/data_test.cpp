#include <gtest/gtest.h>

#include "tests/game/app/played.h"

// Everything below assets/ is read with all of the game's types; what is wrong ends the program with a list of it.
TEST(Data, AllOfItLoadsAndEverySceneOpens) {
    tests::Played game("Boot");
    const std::vector<engine::SceneSource>& scenes = engine::Scenes::List();
    ASSERT_EQ(scenes.size(), 3u);
    for (int i = 0; i < 3; ++i) {
        engine::Scenes::Load(i);
        game.Run(1);
        EXPECT_EQ(engine::Scenes::Active()->Name(), scenes[static_cast<size_t>(i)].name);
    }
    EXPECT_EQ(game.problems, std::vector<std::string>());
}
