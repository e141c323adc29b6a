/*
 * Plays the menu's office through its buttons, keys and managers, then compares the saved profile
 * with what the scene shows. A test mostly sets steps, hammers or coins first and calls ComeBack
 * before it looks at rooms and offers. Building spends hammers and furnishing spends coins, and
 * both are booked in the profile before the scene catches up, so checks of the profile come at
 * once and checks of the scene after some seconds of game.Run. Tests that open the office shop set
 * OfficeTutorialSeen beforehand, unless the tutorial is their subject.
 */
#include "game/character/character_movement.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/building_ui.h"
#include "game/meta/office/objects_building.h"
#include "game/meta/office/office_manager.h"
#include "game/meta/office/office_ui.h"
#include "game/meta/shop/shop_manager.h"
#include "game/ui/widgets/confetti.h"
#include "game/ui/widgets/confirm_purchase_popup.h"
#include "tests/game/meta/menu.h"

using namespace game;

namespace {

class Office : public tests::Menu {
protected:
    // The values are indices into listBuildingData and listObjectNew and are passed to ButtonOf,
    // so their order must follow those lists.
    enum Group { Desk, Computer, Floor, Wall, Printer };
    // Index in listMissionData of the count that goes up by one when a room is finished with
    // hammers.
    static constexpr size_t ThingsBuilt = 8;

    static const BuildingData& Room(int group) { return Profile().listBuildingData[static_cast<size_t>(group)]; }
    static int Built() { return Profile().listMissionData[ThingsBuilt].Value(); }
    // A button that is not on offer is shrunk to nothing, so its scale tells, not its active flag.
    // ButtonOf must not return null here.
    static bool IsOnOffer(int group) {
        return BuildingManager::Instance()->ButtonOf(group)->Owner().LocalScale().x > 0;
    }
    // What is seen in a place; -1: nothing.
    static int Seen(int group) {
        const OfficeObj& place = ObjectsBuilding::Instance()->listObjectNew[static_cast<size_t>(group)];
        // At returns null past the last object, which ends the loop. An active object still below
        // 0.9 of its size does not count as seen.
        for (int i = 0; place.At(i); ++i)
            if (place.At(i)->IsActiveInHierarchy() && place.At(i)->LocalScale().x > 0.9f) return i;
        return -1;
    }
    // Writes the finished state straight into the record: no hammer is taken and Built does not
    // move. That is why a later test finishes two rooms this way, builds a third and still expects
    // Built to be 1.
    static void Finish(int group) {
        Room(group).SetValue(Room(group).max);
        Room(group).ShowRoom();
    }
    static bool IsShopOpen(std::string_view name) { return Find(name).IsActiveInHierarchy(); }
    static void Press(std::string_view name) { Find(name).GetComponent<Button>()->Click(); }
};

}  // namespace

TEST_F(Office, IsBuiltHammerByHammerAndTheLastOneBooksAll) {
    EXPECT_EQ(Seen(Desk), -1);
    EXPECT_EQ(Seen(Floor), 0) << "it needs no building";
    EXPECT_TRUE(IsOnOffer(Desk));
    EXPECT_FALSE(IsOnOffer(Computer));

    // The refused press must leave the steps at 0 and lead to the page where hammers are had.
    Press("Build Desk");  // without a hammer
    EXPECT_TRUE(IsShopOpen("Shop"));
    EXPECT_EQ(ShopManager::Instance()->ViewingPage(), ShopManager::HammerPage);
    EXPECT_EQ(Room(Desk).Value(), 0);
    ShopManager::Instance()->Show(false);

    // One hammer more than the three steps need, so the one left over shows that the doubled
    // presses took nothing extra.
    Profile().SetNumHammer(4);
    const int coins = Profile().Coin();
    for (int step = 1; step <= 3; ++step) {
        // GetIndex stays -1 while steps are missing and becomes 0, the first piece of furniture,
        // only with the third.
        EXPECT_EQ(Room(Desk).GetIndex(), -1);
        Press("Build Desk");
        Press("Build Desk");  // too quick: one a time
        EXPECT_EQ(Room(Desk).Value(), step);
        // The wait lets the button take the next press. It is left out after the last step,
        // because the checks below must hold before any time passes.
        if (step < 3) game.Run(0.4f);
    }
    // Run before and after ComeBack: the reward must not hang on an animation that leaving the
    // menu would cut short, nor be paid a second time on return.
    const auto expectAllIsBooked = [&] {
        EXPECT_EQ(Profile().NumHammer(), 1);
        EXPECT_EQ(Room(Desk).GetIndex(), 0);
        EXPECT_EQ(Built(), 1);
        EXPECT_EQ(Profile().Coin(), coins + Room(Desk).rewardCoin);
    };
    expectAllIsBooked();  // in the same moment, whatever happens to the menu now
    ComeBack();
    expectAllIsBooked();
    EXPECT_EQ(Seen(Desk), 0);
    EXPECT_FALSE(IsOnOffer(Desk));
    EXPECT_TRUE(IsOnOffer(Computer));
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Office, AFinishedRoomAppearsUnderSawAndHammer) {
    Profile().SetNumHammer(8);
    Finish(Desk);
    // One step short of the end, so a single press finishes the room.
    Room(Computer).SetValue(Room(Computer).max - 1);
    ComeBack();
    EXPECT_FALSE(Find("Office Shop Arrow").IsActive());
    Press("Build Computer");
    // After 1 s the effect still hides the room; after 3.2 s in all it is gone and the room stands
    // there.
    game.Run(1);
    EXPECT_TRUE(Find("Building Effect").IsActive());
    EXPECT_EQ(Seen(Computer), -1);
    game.Run(2.2f);
    EXPECT_FALSE(Find("Building Effect").IsActive());
    EXPECT_EQ(Seen(Computer), 0);
    // The offer passes from Computer to Printer, although Floor and Wall lie between them in the
    // enum.
    EXPECT_TRUE(IsOnOffer(Printer));
    EXPECT_TRUE(Find("Office Shop Arrow").IsActive()) << "now there is something to furnish";
    EXPECT_GT(Confetti::Instance()->Count(), 0u);
    EXPECT_EQ(GamePrefs::GetInt("OfficeUnlockCelebrated"), 1);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Office, ShopOpensWithTheSecondRoomAndBuildsOthersAtOnce) {
    OfficeManager& shop = *OfficeManager::Instance();
    shop.Show(true);
    // With no room finished, Show(true) is ignored.
    EXPECT_FALSE(IsShopOpen("Office Shop"));
    Finish(Desk);
    Finish(Computer);
    ComeBack();
    EXPECT_EQ(Confetti::Instance()->Count(), 0u) << "it was unlocked before";
    // Without this the tutorial panel would come up with the shop.
    GamePrefs::SetInt("OfficeTutorialSeen", 1);
    OfficeManager::Instance()->Show(true);
    ASSERT_TRUE(IsShopOpen("Office Shop"));

    // 3 of the printer's 8 steps are done, so the shop asks for the other 5, and there are no
    // items to choose from yet.
    Room(Printer).SetValue(3);
    OfficeManager::Instance()->SetStatusBt(Printer);
    EXPECT_EQ(Text(Find("Not Built"), "Steps"), "5");
    EXPECT_FALSE(Find("Items").IsActive());
    // One hammer too few: BuildOffice takes all the missing steps or none, so the value stays 3
    // and the shop for hammers opens.
    Profile().SetNumHammer(4);
    OfficeManager::Instance()->BuildOffice();
    EXPECT_TRUE(IsShopOpen("Shop"));
    EXPECT_EQ(Room(Printer).Value(), 3);
    // Exactly enough: 5 - 5 leaves 0 hammers, and the room is finished in one call.
    Profile().SetNumHammer(5);
    OfficeManager::Instance()->BuildOffice();
    EXPECT_EQ(Profile().NumHammer(), 0);
    EXPECT_EQ(Room(Printer).GetIndex(), 0);
    EXPECT_EQ(Built(), 1);
    EXPECT_FALSE(IsShopOpen("Office Shop"));
    game.Run(4);
    EXPECT_EQ(Seen(Printer), 0);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Office, IsFurnishedWithWhatOneBuys) {
    Finish(Desk);
    Finish(Computer);
    GamePrefs::SetInt("OfficeTutorialSeen", 1);
    ComeBack();
    OfficeManager::Instance()->Show(true);
    // Items are counted from 1 but furniture from 0, so "Item 2" is buildings[1] and GetIndex
    // gives 1 once it is bought.
    const SceneObject& desk = Find("Item 1");
    const SceneObject& standingDesk = Find("Item 2");
    EXPECT_EQ(Text(standingDesk, "Name"), "Standing Desk");
    EXPECT_EQ(Text(standingDesk, "Coins/Value"), "450");
    EXPECT_EQ(Text(standingDesk, "Action/Text"), "BUY");
    EXPECT_FALSE(desk.FindChild("Action")->IsActive()) << "it stands there";

    Press("Item 2");  // he is too poor
    EXPECT_TRUE(IsShopOpen("Shop"));
    ShopManager::Instance()->Show(false);
    // Enough for the desk at 450, with 50 left to check.
    Profile().SetCoin(500);
    Press("Item 2");
    EXPECT_EQ(Profile().Coin(), 500) << "nobody has said yes yet";
    ConfirmPurchasePopup::Instance()->OnYes();
    EXPECT_EQ(Profile().Coin(), 50);
    EXPECT_EQ(Room(Desk).GetIndex(), 1);
    EXPECT_FALSE(IsShopOpen("Office Shop"));
    // A bought piece takes a while to appear, unlike one already owned, which is swapped at once
    // further down.
    game.Run(2.5f);
    EXPECT_EQ(Seen(Desk), 1);

    OfficeManager::Instance()->Show(true);
    EXPECT_EQ(Text(desk, "Action/Text"), "EQUIP");
    EXPECT_TRUE(standingDesk.FindChild("BonusBar")->IsActive());
    Press("Item 1");
    EXPECT_EQ(Seen(Desk), 0) << "at once";
    // The piece that was put away remains his, so it can be equipped again without paying.
    EXPECT_EQ(Room(Desk).buildings[1].Status(), OfficeData::Owned);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Office, NobodyBuysBeforeHeHasReadTheQuestion) {
    Finish(Desk);
    Finish(Computer);
    GamePrefs::SetInt("OfficeTutorialSeen", 1);
    ComeBack();
    Profile().SetCoin(500);
    OfficeManager::Instance()->Show(true);
    game.Run(0.5f);
    // The first tap opens the question, and the others within the next half second must not answer
    // it. At 0.1 s that is a burst of taps; at 0.4 s it is just two, at 0 and 0.4.
    for (const float pause : {0.1f, 0.4f}) {  // the second time keys have been there
        game.LeadKeysTo(Find("Item 2"));
        for (float t = 0; t < 0.5f; t += pause) {
            game.Tap(Key::Return);
            game.Run(pause);
        }
        EXPECT_EQ(Profile().Coin(), 500);
        game.Run(0.5f);
        // Only the first round closes the question. After the second it stays open for the Return
        // below, which comes more than a second later and does buy: 500 - 450 = 50.
        if (pause < 0.4f) game.Tap(Key::Escape);
        game.Run(0.5f);
    }
    game.Tap(Key::Return);
    game.Frame();
    EXPECT_EQ(Profile().Coin(), 50);
}

TEST_F(Office, TwoQuickPressesOfATabBuildNoRoom) {
    Finish(Desk);
    Finish(Computer);
    GamePrefs::SetInt("OfficeTutorialSeen", 1);
    ComeBack();
    Profile().SetNumHammer(9);
    OfficeManager::Instance()->Show(true);
    game.Run(0.5f);
    game.LeadKeysTo(Find("Group 5"));
    // The first Return opens the tab; the second, 0.4 s later, must not fall through to the build
    // button, so all 9 hammers remain.
    for (int presses = 0; presses < 2; ++presses) {
        game.Tap(Key::Return);
        game.Run(0.4f);
    }
    EXPECT_EQ(Profile().NumHammer(), 9);

    // Going to another tab and back, then pressing again after 0.5 s, does build. The room costs 8
    // steps at once: 9 - 8 = 1.
    game.LeadKeysTo(Find("Group 6"));
    game.Tap(Key::Return);
    game.Run(0.5f);
    game.LeadKeysTo(Find("Group 5"));
    game.Tap(Key::Return);
    game.Run(0.5f);
    game.Tap(Key::Return);
    game.Frame();
    EXPECT_EQ(Profile().NumHammer(), 1) << "keys have found the way to it";
}

TEST_F(Office, ItsShopExplainsItselfOnce) {
    Finish(Desk);
    Finish(Computer);
    ComeBack();
    OfficeManager::Instance()->Show(true);
    const SceneObject& panel = Find("Office Tutorial");
    const Label& text = *panel.FindChild("Sheet/Text")->GetComponent<Label>();
    const auto tap = [&] { Press("Office Tutorial"); };
    // The text is written letter by letter, so after 0.3 s only a few are there. A negative
    // VisibleLetters means that there is no limit.
    game.Run(0.3f);
    EXPECT_GT(text.VisibleLetters(), 2);
    EXPECT_LT(text.VisibleLetters(), 15);
    tap();
    EXPECT_LT(text.VisibleLetters(), 0) << "all of it";
    EXPECT_EQ(text.Text(), "This is where you can decorate your office.");
    // Each further line needs two taps, one to start it and one to show it whole. After the third
    // line the panel still waits for a last tap.
    for (int line = 1; line < 3; ++line) {
        tap();
        EXPECT_GE(text.VisibleLetters(), 0);
        tap();
    }
    EXPECT_TRUE(panel.IsActive());
    tap();
    EXPECT_FALSE(panel.IsActive());
    OfficeManager::Instance()->Show(false);
    OfficeManager::Instance()->Show(true);
    EXPECT_FALSE(panel.IsActive());
}

TEST_F(Office, KeysBuildAsFastAsFingers) {
    Profile().SetNumHammer(9);
    game.Tap(Key::RightArrow);
    game.LeadKeysTo(Find("Build Desk"));
    for (int step = 1; step <= 3; ++step) {
        game.Tap(Key::Return);
        // Shorter than the 0.4 s between presses in the first test. Each Return must still count,
        // or the value falls behind step.
        game.Run(0.24f);
        EXPECT_EQ(Room(Desk).Value(), step);
    }
}

TEST_F(Office, StandsFurnishedInTheLastChapter) {
    // No room is finished by hand here: the chapter alone must fill all nine places and take every
    // offer away.
    Profile().SetCurrentChap(3);
    ComeBack();
    for (int group = 0; group < 9; ++group) {
        SCOPED_TRACE(group);
        EXPECT_GE(Seen(group), 0);
        // Some places may have no button, and IsOnOffer would dereference null, so ButtonOf is
        // asked first.
        EXPECT_FALSE(BuildingManager::Instance()->ButtonOf(group) && IsOnOffer(group));
    }
    EXPECT_TRUE(Find("Lobbies").FindChild("White House")->IsActive());
    EXPECT_FALSE(Find("Lobbies").FindChild("Office")->IsActive());
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Office, TheHeroSitsAtHisDesk) {
    Finish(Desk);
    ComeBack();
    // Time for him to get to the chair before his pose is measured.
    game.Run(4);
    const SceneObject& hero = Find("Menu Hero");
    const CharacterMovement& movement = *hero.GetComponent<CharacterMovement>();
    ASSERT_TRUE(movement.SittingOnChair());
    const Vec3 seat = Find("WorkerSeat").FindChild("Chair")->Position();
    EXPECT_NEAR(movement.Torso()->Owner().Position().x, seat.x, 0.5f);
    EXPECT_LT(movement.Torso()->Owner().Position().y, 1.4f);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Office, TheHeroTypesAsLongAsHeIsPaid) {
    struct Case {
        const char* rule;
        int built;
        float hours;
        bool types;
    };
    // One hero goes through the cases in order, so the last shows that he takes up work again
    // after the break. The limit lies between 7.9 and 8 hours, 28440 and 28800 seconds.
    const Case cases[] = {
        {"a desk alone is no work", 1, 0, false}, {"at work", 2, 0, true},
        {"the last of his hours", 2, 7.9f, true}, {"a break, until he is paid", 2, 8, false},
        {"and on he works", 2, 0, true},
    };
    Finish(Desk);
    ComeBack();
    game.Run(4);
    const CharacterMovement& hero = *Find("Menu Hero").GetComponent<CharacterMovement>();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Profile().listMissionData[ThingsBuilt].SetValue(c.built);
        Profile().SetTimeWorking(c.hours * 3600);
        // Lets him change his pose first, so that movement left from the case before is not taken
        // for typing.
        game.Run(1);
        // Typing means that each hand is at some moment more than 0.25 above the other. Hands at
        // rest, or only one raised, do not set both flags.
        bool isLeftUp = false, isRightUp = false;
        for (float t = 0; t < 1.2f; t += game.FrameTime) {
            game.Frame();
            const float higher = hero.LeftHandEnd()->Position().y - hero.RightHandEnd()->Position().y;
            isLeftUp |= higher > 0.25f;
            isRightUp |= higher < -0.25f;
        }
        EXPECT_EQ(isLeftUp, c.types);
        EXPECT_EQ(isRightUp, c.types);
    }
}
