/*
 * Presses Yes on the first page of the story and checks that the next page replaces it and takes
 * over the selection for the keys. Then it adds a quit screen and measures, in steps of a tenth of
 * a second, how long that takes to end the program.
 */
#include "game/ui/story/story_continue.h"

#include <gtest/gtest.h>

#include "engine/ui/button.h"
#include "game/ui/story/quit_screen.h"
#include "tests/game/app/played.h"

using namespace engine;

TEST(StoryContinue, TurnsThePages) {
    tests::Played game("New Career");
    game.Run(0.5f);
    const SceneObject& letter = Scenes::Find<game::StoryContinue>()->Owner();
    const SceneObject& question = *letter.GetComponent<game::StoryContinue>()->nextStory;
    letter.FindBelow("Yes")->GetComponent<Button>()->Click();
    EXPECT_FALSE(letter.IsActive());
    EXPECT_TRUE(question.IsActive());
    ASSERT_TRUE(EventSystem::Selected());  // or keys would have nowhere to begin
    EXPECT_EQ(EventSystem::Selected(), question.FindBelow("Yes")) << "the next press must not lead out of the story";

    SceneObject::Create("End").AddComponent<game::QuitScreen>();
    float waited = 0;
    // The limit of 10 seconds keeps the loop finite if nothing quits.
    for (; waited < 10 && !World::IsQuitting(); waited += 0.1f) game.Frame(0.1f);
    EXPECT_NEAR(waited, 6.1f, 0.3f);
}
