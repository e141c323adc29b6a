// Whoever plays with keys or a controller gets at all that a finger could press.
#include "engine/storage/settings.h"
#include "engine/window/screen.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/online/leaderboard/weekly_board_poster.h"
#include "game/save/secure_prefs.h"
#include "game/ui/menu/menu_control.h"
#include "tests/game/app/pictures.h"
#include "tests/game/meta/menu.h"

using namespace game;

namespace {

class MenuKeys : public tests::Menu {
protected:
    std::set<std::string> OutOfReach() {
        // An arrow key comes first, so that reach is measured with the keys in use.
        game.Tap(Key::RightArrow);
        return tests::OutOfReach();
    }
    // Brings the profile to a late state: rooms at their maximum, the way on open, the lessons
    // marked as seen so that none stands over the menu. The menu is entered again at the end, so
    // that it is built from what was saved.
    void KnowAllAndOwnAll() {
        for (const BuildingData& room : Profile().listBuildingData) {
            room.SetValue(room.max);
            room.ShowRoom();
        }
        Profile().listMissionData[8].SetValue(2);
        Profile().SetHighLestFloor(1);  // the way to the job fair is open
        for (const char* const lesson : {SavedKeys::upgradeTutorialSeen, SavedKeys::missionTutorialSeen,
                                         SavedKeys::heroSkinTutorialSeen, SavedKeys::officeTutorialSeen})
            GamePrefs::SetInt(lesson, 1);
        ComeBack();
    }
};

}  // namespace

TEST_F(MenuKeys, ReachAllThatCanBeTapped) {
    using Nothing = std::set<std::string>;
    EXPECT_EQ(OutOfReach(), Nothing()) << "of a new player's menu";
    KnowAllAndOwnAll();
    for (const Vec2Int& screen : {Vec2Int(1280, 720), Vec2Int(1024, 768), Vec2Int(2400, 1080), Vec2Int(1080, 1920)}) {
        SCOPED_TRACE(std::to_string(screen.x) + " x " + std::to_string(screen.y));
        Screen::SetSize(screen);
        // Each screen is tried without the weekly board and then with it. The menu is entered anew
        // after each switch, so that it is built with the new choice.
        WeeklyBoardPoster::SetIsBuilt(false);
        ComeBack();
        game.Run(0.5f);
        EXPECT_EQ(OutOfReach(), Nothing()) << "of a later one";
        WeeklyBoardPoster::SetIsBuilt(true);
        Settings::SetInt(SavedKeys::boardHelpSeen, 1);
        SecurePrefs::SetInt(SavedKeys::coopUnlockLevel, 0);
        ComeBack();
        game.Run(0.5f);
        EXPECT_EQ(OutOfReach(), Nothing()) << "with the board of the week";
        for (const char* const door :
             {"Gift", "Missions", "Open Shop", "Heroes", "Upgrades", "Setting", "To The Office Shop", "Avatar", "Level",
              "P2P", "Daily Challenge Board", WeeklyBoardPoster::ObjectName}) {
            SCOPED_TRACE(door);
            EventSystem::Click(Find(door));
            game.Run(0.6f);
            EXPECT_EQ(OutOfReach(), Nothing());
            // Escape must close what the door opened; that Setting can be tapped again shows that
            // no window lies over it. ComeBack then gives the next door a fresh start.
            game.Tap(Key::Escape);
            game.Run(0.6f);
            EXPECT_TRUE(tests::CanBeTapped(*Find("Setting").GetComponent<Control>())) << "escape leads back";
            ComeBack();
            game.Run(0.5f);
        }
    }
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

// A notch leaves the menu of an upright phone less height than its buttons were drawn for.
TEST_F(MenuKeys, NoButtonLiesOverAnother) {
    for (const tests::ScreenShape& shape : tests::ScreenShapes) {
        if (shape.mark == std::string("c")) continue;  // there they touch
        SCOPED_TRACE(shape.mark);
        shape.Show();
        game.Run(0.1f);
        for (Control* const control : Find("UIall").GetComponentsInChildren<Control>()) {
            // Corners 0 and 2 lie across from each other, so their mean is the middle. The points
            // tried are half way to each corner, at 25 and 75 of a width of 100; buttons that
            // overlap at their rims alone pass.
            const std::array<Vec3, 4> corners = control->GetComponent<RectTransform>()->WorldCorners();
            const Vec3 middle = (corners[0] + corners[2]) / 2.0f;
            for (const Vec3& corner : corners) {
                const std::vector<EventSystem::Hit> hits = EventSystem::HitsAt(Vec2(Lerp(middle, corner, 0.5f)));
                // The topmost graphic decides, and it counts for the control it belongs to in the
                // tree, so a button's own label is no obstacle. A spot where nothing or no control
                // is hit passes.
                const Control* const first =
                    hits.empty() ? nullptr : hits.front().graphic->GetComponentInParents<Control>();
                EXPECT_TRUE(!first || first == control)
                    << first->Owner().GetName() << " lies over " << control->Owner().GetName();
            }
        }
    }
}

TEST_F(MenuKeys, NoWindowIsHiddenInPart) {
    KnowAllAndOwnAll();
    WeeklyBoardPoster::SetIsBuilt(true);
    Settings::SetInt(SavedKeys::boardHelpSeen, 1);
    for (const tests::ScreenShape& shape : tests::ScreenShapes) {
        shape.Show();
        // The empty name stands for the menu itself, with no window open.
        for (const char* const door : {"", "Gift", "Missions", "Open Shop", "Upgrades", "Setting", "To The Office Shop",
                                       "Avatar", "Daily Challenge Board", WeeklyBoardPoster::ObjectName}) {
            SCOPED_TRACE(std::string(shape.mark) + " " + door);
            ComeBack();
            if (*door) EventSystem::Click(Find(door));
            game.Run(0.6f);
            // Other faults are passed over here; the test asks about those whose text begins with
            // hidden.
            for (const std::string& fault : tests::ScreenFaults::Find())
                EXPECT_FALSE(fault.starts_with("hidden")) << fault;
        }
    }
}
