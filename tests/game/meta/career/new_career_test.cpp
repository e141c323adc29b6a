// How a career begins: a question, a friend's name, and a salary.
#include <gtest/gtest.h>

#include "engine/ui/input_field.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/meta/career/friends_name_text.h"
#include "game/meta/career/job_card.h"
#include "game/meta/career/job_story.h"
#include "game/meta/career/salary_screen.h"
#include "game/progression/player_promotion.h"
#include "game/save/game_prefs.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::GamePrefs;
using game::PlayerPromotion;

namespace {

class NewCareer : public testing::Test {
protected:
    NewCareer() { _game.Run(0.2f); }

    static SceneObject& Page(const std::string& name) {
        return *Scenes::Find<game::JobStory>()->Owner().FindBelow(name);
    }
    static bool IsShown(const std::string& name) { return Page(name).IsActiveInHierarchy(); }
    void Press(const std::string& page, const std::string& button) {
        Page(page).FindBelow(button)->GetComponent<Button>()->Click();
        _game.Run(0.2f);
    }

    tests::Played _game{"Try Career Story"};
};

TEST_F(NewCareer, AsksAgainWhoeverSaysNo) {
    Press("Story Letter", "Yes");
    for (const char* const page : {"Story No 1", "Story No 2", "Story No 3"}) {
        Press("Story Question", "No");
        EXPECT_TRUE(IsShown(page));
        EXPECT_FALSE(IsShown("Story Question"));
        EXPECT_TRUE(EventSystem::Selected()->IsBelow(Page(page)));
        Press(page, "Yes");
        EXPECT_FALSE(IsShown(page));
        EXPECT_TRUE(IsShown("Story Question"));
    }
    Press("Story Question", "No");
    EXPECT_TRUE(IsShown("Story No 4"));
    Scenes::Find<game::JobStory>()->SelectNo();
    EXPECT_TRUE(IsShown("Story No 4")) << "there is no fifth life";
}

TEST_F(NewCareer, KeepsTheFriendsNameLetterByLetter) {
    Page("Story Letter").SetActive(false);
    Page("Story Friend").SetActive(true);
    _game.Run(0.1f);
    InputField& field = *Page("Story Friend").GetComponentInChildren<InputField>();
    field.Edit();
    const auto type = [&](const char* text) {
        Input::FeedText(text);
        _game.Run(0.1f);
    };
    type("Zoë");
    EXPECT_EQ(GamePrefs::GetString("friendName"), "Zoë");
    type("Wintermute");
    EXPECT_EQ(PlayerPromotion::friendsName, "ZoëWinte") << "eight letters have room on the door";
    field.SetText("");
    type("");
    EXPECT_EQ(GamePrefs::GetString("friendName"), "ZoëWinte");

    auto& door = SceneObject::Create("Door").AddComponent<TextInWorld>();
    door.Owner().SetPosition({0, 50, 0});
    door.Owner().AddComponent<game::FriendsNameText>();
    _game.Run(0.1f);
    EXPECT_EQ(door.Text(), "ZOËWINTE");
}

TEST_F(NewCareer, PaysWhatHasBeenEarned) {
    Page("Story Letter").SetActive(false);
    Page("Salary Screen").SetActive(true);
    _game.Run(1);
    EXPECT_EQ(EventSystem::Selected()->GetName(), "Salary 0");
    EventSystem::Select(nullptr);
    _game.Run(0.1f);
    EXPECT_EQ(EventSystem::Selected()->GetName(), "Salary 0") << "a controller never loses its place";

    PlayerPromotion::difficultyLevel = 0;
    EventSystem::Click(Page("Salary 1"));
    _game.Run(0.5f);
    EXPECT_TRUE(Page("Salary 1").FindBelow("Rejected")->IsActive());
    EXPECT_FALSE(IsShown("Worker Screen"));
    game::UnlockManager::Instance()->RaiseWage();
    EventSystem::Click(Page("Salary 1"));
    _game.Run(1);
    EXPECT_EQ(PlayerPromotion::difficultyLevel, 1);
    EXPECT_TRUE(IsShown("Worker Screen"));
    EXPECT_NEAR(Page("Holder").GetComponent<RectTransform>()->AnchoredPosition().y, 0, 30) << "above the picture";
}

TEST_F(NewCareer, OldProfilesHaveEarnedGamesOfTheirOwn) {
    const auto isLocked = [&] {
        SceneObject& object = SceneObject::Create("Job");
        object.SetActive(false);
        SceneObject& lock = SceneObject::Create("Lock", &object);
        auto& card = object.AddComponent<game::JobCard>();
        card._isCustomModeCard = true;
        card._lockedOverlay = lock;
        object.SetActive(true);
        _game.Frame();
        return lock.IsActive();
    };
    GamePrefs::DeleteKey("HasUnlockedCustomGame");
    EXPECT_TRUE(isLocked());
    GamePrefs::SetInt("Archetype_Unlock_Conservative", 1);
    EXPECT_FALSE(isLocked());
    EXPECT_EQ(GamePrefs::GetInt("HasUnlockedCustomGame"), 1);
}

}  // namespace
