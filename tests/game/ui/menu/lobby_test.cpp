// The menu as its player finds it: the lobby, the heroes, the gifts, and what opens by itself.
#include <gtest/gtest.h>

#include "engine/ui/event_system.h"
#include "game/foundation/device_platform.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/online/ads_toast.h"
#include "game/save/data_manager.h"
#include "game/ui/flow/load_scene.h"
#include "game/ui/menu/menu_aspect_fit.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/menu/menu_free_roam.h"
#include "game/ui/menu/menu_popup_coordinator.h"
#include "tests/game/app/played.h"

using namespace game;

namespace {

class Lobby : public testing::Test {
protected:
    Lobby() { game.Run(0.5f); }

    static SceneObject* Shown(const std::string& name) {
        SceneObject* const object = MenuControl::instance->Owner().FindBelow(name);
        return object && object->IsActiveInHierarchy() ? object : nullptr;
    }
    static float HeroX() { return MenuControl::instance->Character()->Unit()->Position().x; }

    tests::Played game{"MenuSceneQuillmoor"};
};

TEST_F(Lobby, OneWalksAboutAndIntoTheElevator) {
    game.Hold(Key::D, true);
    const float before = HeroX();
    game.Run(0.5f);
    EXPECT_NEAR(HeroX(), before, 0.1f) << "the menu's keys move no hero";
    game.Hold(Key::D, false);
    MenuControl::instance->HideUI(true);
    EXPECT_FALSE(EventSystem::IsNavigating());
    EXPECT_EQ(GamePrefs::GetInt(SavedKeys::menuViewHintSeen), 1);
    game.Hold(Key::D, true);
    game.Run(0.5f);
    game.Hold(Key::D, false);
    EXPECT_GT(HeroX(), before + 0.5f);
    MenuControl::instance->HideUI(false);
    EXPECT_TRUE(EventSystem::IsNavigating());

    MenuControl::instance->HideUI(true);
    game.Hold(Key::D, true);
    for (int i = 0; i < 200 && HeroX() < 3; ++i) game.Frame();
    game.Hold(Key::D, false);
    EXPECT_GE(HeroX(), 3);
    game.Tap(Key::E);
    for (int i = 0; i < 600 && Scenes::Active()->Name() != "BuildingScene"; ++i) game.Frame();
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Lobby, HeroesAreLookedAtEquippedAndSentHome) {
    DataManager& profile = *DataManager::instance;
    profile.listHeroData[3].SetStatus(1);
    profile.SetCurrentHero(3);
    SkinHeroManager& screen = *SkinHeroManager::instance;
    screen.Show(true);
    game.Run(0.5f);
    EXPECT_EQ(screen.selectedHero, 3);
    EXPECT_FALSE(Shown("Equip"));
    ASSERT_TRUE(Shown("Unequip"));
    screen.Unequip();
    EXPECT_EQ(profile.CurrentHero(), 0);
    EXPECT_TRUE(Shown("Equip"));
    screen.SetSelected(4);
    screen.Equip();
    EXPECT_EQ(profile.CurrentHero(), 0) << "he works elsewhere";
    EXPECT_TRUE(Shown("Locked"));
    EXPECT_FALSE(Shown("Unlock")) << "his offer was not made yet";
    screen.SetSelected(0);
    EXPECT_FALSE(Shown("Unequip")) << "one can't leave oneself";
    screen.Show(false);
    game.Frame();
    EXPECT_TRUE(Shown("Heroes"));
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Lobby, OnePopupAVisitAndNoneWhileSomethingGoesOn) {
    DataManager::instance->showPopup = 1;  // he has played on this first day
    MenuControl::instance->HideUI(true);
    game.Run(3);
    EXPECT_FALSE(Shown("Daily Gift"));
    MenuControl::instance->HideUI(false);
    game.Run(0.2f);
    ASSERT_TRUE(Shown("Daily Gift"));
    DailyGiftManager::instance->Show(false);
    game.Run(3);
    EXPECT_FALSE(Shown("Daily Gift"));
    MenuPopupCoordinator::SuppressNextMenu = true;
    LoadScene::Open(LoadScene::Menu);
    game.Run(1);
    EXPECT_FALSE(MenuPopupCoordinator::SuppressNextMenu);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST(MenuAspectFit, GrowsOnWideScreensOnly) {
    struct Case {
        float width, scale;
    };
    tests::Played game("Practice");
    game.Frame();
    for (const Case c : {Case{1777, 1}, Case{2200, 1.1f}, Case{2600, 1.3f}, Case{3000, 1.3f}}) {
        SCOPED_TRACE(c.width);
        SceneObject& parent = SceneObject::Create("Parent");
        RectTransform::Of(parent).SetSizeDelta({c.width, 1000});
        SceneObject& sheet = SceneObject::Create("Sheet", &parent);
        RectTransform::Of(sheet).Stretch();
        sheet.AddComponent<MenuAspectFit>();
        game.Frame();
        EXPECT_NEAR(sheet.LocalScale().x, c.scale, 0.001f);
        EXPECT_NEAR(RectTransform::Of(sheet).Size().x * c.scale, c.width, 0.1f) << "it covers what it did";
    }
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

}  // namespace
