// What the screen says about the fight, for the eyes of a player.
#include <gtest/gtest.h>

#include "engine/ui/fade_group.h"
#include "engine/ui/label.h"
#include "engine/window/screen.h"
#include "game/combat/combo_manager.h"
#include "tests/game/app/duel.h"

using namespace engine;

static SceneObject& Find(const char* name) {
    for (const Scene* const scene : Scenes::Open())
        for (SceneObject* const root : scene->Roots())
            if (SceneObject* const found = root->FindBelow(name)) return *found;
    throw std::out_of_range(name);
}

TEST(FightHud, NarrowScreensTellOfEnemiesBesideThePicture) {
    tests::Duel room;
    Screen::SetSize({720, 1280});
    room.Meet("Clerk", 1, 1);
    room.Run(0.5f);
    const SceneObject &left = *Find("Left Threats").FindChild("Sign"),
                      &right = *Find("Right Threats").FindChild("Sign");
    EXPECT_FALSE(left.IsActive() || right.IsActive());
    for (const float x : {6.5f, 7.0f})
        Assets::Get<Template>("Clerk")
            .Copy(Placement{.position = {x, 0, 0}})
            .GetComponent<game::Unit>()
            ->AI()
            ->PauseInput(9);
    room.Run(0.3f);
    EXPECT_FALSE(left.IsActive());
    ASSERT_TRUE(right.IsActive());
    EXPECT_EQ(right.FindChild("Count")->GetComponent<Label>()->Text(), "2");
    Screen::SetSize({1280, 720});
    room.Run(1);
    EXPECT_FALSE(right.IsActive());
}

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
