// Whoever turns his phone on a screen sees what he would see had he opened it that way.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/ui/flat_graphic.h"
#include "game/combat/combo_counter.h"
#include "game/foundation/device_platform.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"
#include "game/ui/menu/menu_popup_coordinator.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/settings/pause_menu.h"
#include "tests/game/app/pictures.h"

using namespace engine;

namespace {

// A game opened on a given screen in touch mode. The shape can be changed while it runs, and
// Layout then tells where everything has gone.
class Phone : public tests::Played {
public:
    Phone(const std::string& scene, const tests::ScreenShape& held)
        : Played(scene, {.headless = true}, /*seed*/ 5, [held] {
              // Handed to the base instead of being done in the body below, where the scene is
              // already up and has laid itself out. The shape is captured by value, so the
              // function does not depend on the caller's argument.
              held.Show();
              game::DevicePlatform::SetIsDesktopMode(false);
              game::MenuPopupCoordinator::SuppressNextMenu = true;
          }) {
        Run(2);
    }
    void Press(const std::string& button) { Press(Shown(button)); }
    // The assertion keeps a missing button from being dereferenced, but it leaves only this
    // method: the test itself goes on.
    void Press(SceneObject* button) {
        ASSERT_TRUE(button);
        EventSystem::Click(*button);
        Run(0.5f);
    }
    // The level is set before the promotion that is meant to use it. The default wait lets the
    // cards settle, while a short one such as 0.1 stops in the middle of the deal.
    void Promote(int level, float seconds = 0.8f) {
        game::PlayerPromotion::Instance()->promotionLevel = level;
        game::Experience::Instance()->ReceivePromotion(true);
        Run(seconds);
    }

    // Where everything on the screen is, by its path.
    static std::map<std::string, Rect> Layout() {
        std::map<std::string, Rect> places;
        for (const FlatGraphic* const graphic : Scenes::FindAll<FlatGraphic>()) {
            const SceneObject& object = graphic->Owner();
            const ui::Canvas* const canvas = object.GetComponentInParents<ui::Canvas>();
            // Graphics on a canvas in the world are left out, because their place depends on the
            // camera and not only on the screen. The outermost canvas is asked, as a nested one
            // follows it.
            if (!object.IsActiveInHierarchy() || !canvas || canvas->Outermost().mode == ui::Canvas::Mode::World)
                continue;
            std::string path;
            // Climbs from the object to the root and puts each parent in front, so a Panel on a
            // Sheet becomes Sheet/Panel/. A second one of that name gets a mark at its end, which
            // makes the order of the search part of the key: both games have to list such
            // neighbours alike.
            for (const SceneObject* o = &object; o; o = o->Parent()) path = o->GetName() + "/" + path;
            while (places.contains(path)) path += "'";  // its neighbour has the same name
            const RectTransform& rect = *object.GetComponent<RectTransform>();
            places[path] = tests::OnScreen(rect, rect.LocalRect());
        }
        return places;
    }
};

}  // namespace

TEST(TurnedPhone, ShowsWhatItWouldHaveShown) {
    struct Case {
        const char* screen;
        const char* scene;
        // Does nothing by default, so a case that is just a scene needs no third value.
        std::function<void(Phone&)> open = [](Phone&) {};
    };
    const Case cases[] = {
        {"a fight", "BuildingScene"},
        {"a combo that has just grown", "BuildingScene",
         [](Phone& phone) {
             phone.Find("Combo Counter 0").GetComponent<game::ComboCounter>()->IncreaseComboCount(20);
             // So short that the turn comes right after the growth, before the counter has
             // settled.
             phone.Run(0.05f);
         }},
        {"cards", "BuildingScene", [](Phone& phone) { phone.Promote(0); }},
        {"cards that are being dealt", "BuildingScene", [](Phone& phone) { phone.Promote(0, 0.1f); }},
        {"a move picked among many", "BuildingScene",
         [](Phone& phone) {
             for (int i = 0; i < 22; ++i)
                 game::MoveManager::Instance()->GetMoveList(0)->AddMove(
                     Assets::Get<game::CharacterMovementState>("Uppercut"));
             // The interface is reset once the list is full and before the promotion, so that the
             // cards match the moves when one is picked.
             game::MoveUIManager::Instance()->ResetMoveListUI();
             phone.Promote(2);
             phone.Press(&game::MoveUIManager::Instance()->Card(0, 1)->Owner());
         }},
        {"the pause", "BuildingScene", [](Phone&) { game::PauseMenu::Instance()->TogglePauseMenu(); }},
        {"the notice at the end", "BuildingScene",
         [](Phone& phone) {
             phone.Hero().Health()->SetCurrentHealth(0);
             game::GameOverUI::Instance()->StartRoutine(game::GameOverUI::Instance()->GameOverSetup());
             // Long enough for the ending to play on to its notice before the phone is turned.
             phone.Run(16);
         }},
        {"the menu", "MenuSceneQuillmoor"},
        {"gifts", "MenuSceneQuillmoor", [](Phone& phone) { phone.Press("Gift"); }},
        {"heroes", "MenuSceneQuillmoor", [](Phone& phone) { phone.Press("Heroes"); }},
        {"the shop", "MenuSceneQuillmoor", [](Phone& phone) { phone.Press("Open Shop"); }},
        {"the career plan", "MenuSceneQuillmoor", [](Phone& phone) { phone.Press("Upgrades"); }},
        {"whom to be", "Worker Choice"},
        {"companies", "Company Editor"},
    };
    const tests::ScreenShape &wide = tests::ScreenShapes[1], &upright = tests::ScreenShapes[4];
    for (const Case& c : cases)
        for (const bool isUpright : {false, true}) {
            SCOPED_TRACE(std::string(c.screen) + (isUpright ? ", upright" : ", wide"));
            const tests::ScreenShape &held = isUpright ? upright : wide, &before = isUpright ? wide : upright;
            std::map<std::string, Rect> seen, expected;
            // The first round opens the game in the final shape and gives the expected layout. The
            // second opens it in the other shape, brings it to the same state and only then turns
            // it. The final shape is shown in both rounds, so both games have the same steps and
            // the same time behind them, and with one seed their layouts can be compared.
            for (const bool turns : {false, true}) {
                Phone phone(c.scene, turns ? before : held);
                c.open(phone);
                held.Show();
                phone.Run(1.5f);
                (turns ? seen : expected) = Phone::Layout();
            }
            // With an empty layout the loop below would pass without having compared anything.
            EXPECT_GT(expected.size(), 5);
            for (const auto& [path, place] : expected) {
                // Has to come before the lookup, which would add an empty Rect for a missing path
                // and compare with that. A failure here ends the whole test, including the cases
                // still to come.
                ASSERT_TRUE(seen.contains(path)) << path;
                const Rect& now = seen[path];
                constexpr float slack = 6;  // what sways is not in the same place
                EXPECT_NEAR(now.x, place.x, slack) << path;
                EXPECT_NEAR(now.y, place.y, slack) << path;
                EXPECT_NEAR(now.width, place.width, slack) << path;
                EXPECT_NEAR(now.height, place.height, slack) << path;
            }
        }
}

// They wait above it: their shelf lay over coins, settings and all.
TEST(LongPhone, ShowsTheMenuWithoutTheHeroScreen) {
    // The screen is 2520 high and y is the lower edge of a place, so a y of 2520 or more lies
    // wholly above it.
    const Phone phone("MenuSceneQuillmoor", {"", {1080, 2520}, {0, 0, 1080, 2520}});
    for (const auto& [path, place] : Phone::Layout())
        EXPECT_TRUE(path.find("/Hero Screen/") == std::string::npos || place.y >= 2520) << path;
}

// Closed windows wait beyond the edges. On a longer or wider screen they must not lie over what can be pressed.
TEST(AnyScreen, OffersWhatOthersOffer) {
    const Vec2Int sizes[] = {{1080, 2640}, {904, 2316},  {2640, 1080}, {2208, 1840},
                             {1840, 2208}, {1080, 1180}, {3840, 1080}, {800, 600}};
    for (const char* const window :
         {"", "Gift", "Missions", "Open Shop", "Heroes", "Upgrades", "Setting", "View Office"}) {
        SCOPED_TRACE(window);
        Phone phone("MenuSceneQuillmoor", tests::ScreenShapes[0]);
        for (const char* const lesson : {game::SavedKeys::upgradeTutorialSeen, game::SavedKeys::missionTutorialSeen,
                                         game::SavedKeys::heroSkinTutorialSeen, game::SavedKeys::officeTutorialSeen})
            game::GamePrefs::SetInt(lesson, 1);  // they let nothing else be pressed
        if (*window) phone.Press(window);
        // Waits until a changed layout has settled and then gathers the names of the buttons
        // within reach. Those in a ScrollView are left out, because how many of them are in view
        // depends on the size of the screen. In a set, buttons of the same name count once.
        const auto offered = [&] {
            phone.Run(1);
            std::set<std::string> names;
            for (const SceneObject* const button : tests::WithinReach<Button>())
                if (!button->GetComponentInParents<ScrollView>()) names.insert(button->GetName());
            return names;
        };
        // The first shape sets the measure. The other sizes are shown one after another in the
        // same game with the same window open, so a difference can only come from the new size.
        const std::set<std::string> expected = offered();
        EXPECT_FALSE(expected.empty());
        for (const Vec2Int& size : sizes) {
            tests::ScreenShape{"", size, {0, 0, static_cast<float>(size.x), static_cast<float>(size.y)}}.Show();
            EXPECT_EQ(offered(), expected) << size.x << " x " << size.y;
        }
    }
}
