// The career plan, used as a player would.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/ui/touch_calls.h"
#include "engine/window/screen.h"
#include "game/coop/p2p_mode.h"
#include "game/meta/career/passive_new_manager.h"
#include "game/meta/career/passive_ui_new.h"
#include "game/progression/passive_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_control.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::DataManager;
using game::PassiveNewManager;

namespace {

// Opens the plan by itself on a canvas, with 1000 coins to spend. Tests that need the real menu
// load its scene, and Screen() then asks for the instance again. The destructor looks for reported
// problems after each test, whatever the test itself was about.
class CareerPlan : public testing::Test {
protected:
    CareerPlan() {
        _game.Frame();
        // The popup is pointed at an empty child, so that switching it off does not take the cards
        // along.
        const AddedAssets open(R"({ "type": "Template", "base": "Career Plan", "active": true,
            "components": { "PassiveNewManager": { "popup": "Nothing" } }, "children": [{ "name": "Nothing" }] })",
                               "Open Career Plan.json");
        Assets::Get<Template>("Open Career Plan").Copy(&Assets::Get<Template>("Screen Canvas").Copy());
        _game.Run(0.1f);
        Profile().SetCoin(1000);
    }
    ~CareerPlan() override { EXPECT_EQ(_game.problems, std::vector<std::string>()); }

    static DataManager& Profile() { return *DataManager::Instance(); }
    static PassiveNewManager& Screen() { return *PassiveNewManager::Instance(); }
    // Falls below 0 as the strip moves on to later levels.
    static float Strip() { return Screen().timeLine->LocalPosition().x; }
    // What each level has chosen, up to the last choice.
    static std::vector<int> Chosen() {
        // Holds the index of the chosen card for each level: {0} means the first card of the first
        // level, and an empty list that nothing has been bought.
        std::vector<int> chosen;
        for (int i = 0; i <= Profile().CurrentUpdatePassive(); ++i)
            chosen.push_back(Profile().listPassive[static_cast<size_t>(i)].Status());
        return chosen;
    }
    // The wait leaves time for the strip to glide, since a card's details appear only after it has
    // stopped. Distant cards need more than the usual second.
    void Tap(int level, int card, float wait = 1) {
        EventSystem::Click(Screen().Card(level, card)->Bg->Owner());
        _game.Run(wait);
    }

    tests::Played _game{"Worker Choice"};
};

TEST_F(CareerPlan, SellsOneCardAfterTheOther) {
    // Enough for the level at index 1 but not for the one at index 2, so the two refusals can be
    // told apart: the first lacks the level before it, the second lacks floors and says so.
    Profile().SetHighLestFloorHero(3);
    Tap(1, 1);
    EXPECT_FALSE(Screen().btUnlock->IsInteractable()) << "the first level comes first";
    EXPECT_FALSE(Screen().textNoteInfo->Owner().IsActive()) << "and not for want of floors";
    Tap(2, 0);
    EXPECT_EQ(Screen().textNoteInfo->Text(), "UNLOCK WHEN YOU REACH LEVEL 3");
    EXPECT_TRUE(Screen().textNoteInfo->Owner().IsActive());

    Tap(0, 0);
    EXPECT_TRUE(Screen().isShow);
    EXPECT_EQ(Screen().textTitleInfo->Text(), "FIRM HANDSHAKE");
    EXPECT_EQ(Screen().textPriceInfo->Text(), "100");
    Screen().btUnlock->Click();
    // Charged once, 1000 - 100 leaves 900; charged twice, it would be 800. The coins spent are
    // counted in CoinBag.
    Screen().UnlockPassive();  // a second finger
    EXPECT_EQ(Chosen(), std::vector{0});
    EXPECT_EQ(Profile().Coin(), 900);
    EXPECT_EQ(Profile().CoinBag(), 100);
    EXPECT_FALSE(Screen().isShow);
    EXPECT_TRUE(Screen().Card(1, 2)->Arrow->IsActive()) << "the next level is for sale";

    // Just short of the next card's price, so the click must leave both the plan and the purse as
    // they were.
    Profile().SetCoin(100);
    Tap(1, 2);
    Screen().btUnlock->Click();
    EXPECT_EQ(Chosen(), std::vector{0}) << "he cannot pay for it";
    EXPECT_EQ(Profile().Coin(), 100);
}

TEST_F(CareerPlan, TwoQuickPressesOfACardChooseNothing) {
    Scenes::Load("MenuSceneQuillmoor");
    _game.Run(0.5f);
    Screen().Show(true);
    _game.Run(0.5f);
    _game.LeadKeysTo(Screen().Card(0, 0)->Bg->Owner());
    // The first press opens the card's details and the second follows 0.4 seconds later. It must
    // not reach the button that buys, which is selected only after a further wait.
    for (int i = 0; i < 2; ++i) {
        _game.Tap(Key::Return);
        _game.Run(0.4f);
    }
    EXPECT_TRUE(Chosen().empty());
    _game.Run(0.5f);
    ASSERT_EQ(EventSystem::Selected(), &Screen().btUnlock->Owner());
    _game.Tap(Key::Return);
    EXPECT_EQ(Chosen(), std::vector{0});
}

TEST_F(CareerPlan, PaysBackAfterAQuestion) {
    SceneObject& question = *Screen().popupDelete;
    Screen().DeleteProcess();
    EXPECT_FALSE(question.IsActive()) << "there is nothing to give back";
    Tap(0, 0);
    Screen().UnlockPassive();
    Screen().DeleteProcess();
    EXPECT_TRUE(question.IsActive());
    EXPECT_NE(Screen().textRefun->Text().find("70%"), std::string::npos);
    Screen().NoDelete();
    EXPECT_EQ(Chosen().size(), 1u);
    // Of the 100 coins spent, 70% come back: 900 + 70 = 970. A second refund would show as 1040.
    Screen().YesDelete();
    Screen().YesDelete();  // a second finger
    EXPECT_TRUE(Chosen().empty());
    EXPECT_EQ(Profile().Coin(), 970);
    EXPECT_EQ(Profile().GetCountRefun(), 50);
    EXPECT_TRUE(Screen().Card(0, 0)->Arrow->IsActive());
}

TEST_F(CareerPlan, OpensByItselfWhenARunAskedForIt) {
    const auto isOpenInMenu = [&] {
        Scenes::Load("MenuSceneQuillmoor");
        _game.Run(0.2f);
        return Screen().popup->IsActiveInHierarchy();
    };
    EXPECT_FALSE(isOpenInMenu());
    // The wish stays set while the plan is open and is cleared only by Show(false).
    Profile().isUpgrade = true;
    EXPECT_TRUE(isOpenInMenu());
    EXPECT_TRUE(Profile().isUpgrade) << "others wait until it is closed";
    // An arrow key moves the selection, which must stay within the plan although the menu lies
    // beneath it.
    _game.Tap(Key::RightArrow);
    _game.Run(0.1f);
    ASSERT_TRUE(EventSystem::Selected());
    EXPECT_TRUE(EventSystem::Selected()->IsBelow(Screen().Owner())) << "not the button to play, which lies below it";
    Screen().Show(false);
    EXPECT_FALSE(Profile().isUpgrade);
}

TEST_F(CareerPlan, OpensAtThePlayersLevelWhenThatIsPressed) {
    Profile().SetHighLestFloorHero(24);
    Scenes::Load("MenuSceneQuillmoor");
    _game.Run(0.2f);
    SceneObject* const level = game::MenuControl::Instance()->Owner().FindBelow("Level");
    _game.LeadKeysTo(*level);
    _game.Tap(Key::Space);
    // Long enough for the strip to glide to the level, after which the details open without
    // another tap.
    _game.Run(4);
    EXPECT_TRUE(Screen().popup->IsActiveInHierarchy());
    EXPECT_TRUE(Screen().isShow);
    EXPECT_EQ(Screen().textTitleInfo->Text(), "THICK SKIN");
    _game.Tap(Key::Escape);
    _game.Run(0.2f);
    EXPECT_EQ(EventSystem::Selected(), level) << "keys go on where they were";
}

TEST_F(CareerPlan, CountsInTheNextRun) {
    Tap(0, 0);
    Screen().UnlockPassive();
    // Buying only records the choice; the bonus is counted when a run begins.
    EXPECT_EQ(Profile().increasePunchDamage, 0);
    Scenes::Load("MenuSceneQuillmoor");
    _game.Run(0.5f);
    game::MenuControl::Instance()->TapToPlay();
    // Waits for the scene instead of a fixed time, but for 10 seconds at most.
    for (int second = 0; second < 10 && Scenes::Active()->Name() != "BuildingScene"; ++second) _game.Run(1);
    ASSERT_TRUE(game::PassiveManager::HasInstance());
    EXPECT_EQ(game::PassiveManager::Instance()->ExtraDamage(game::DamageSourceType::Arm, 0), 1);
}

TEST_F(CareerPlan, CountsInARunOfTwoDevices) {
    Tap(0, 0);
    Screen().UnlockPassive();
    // This run begins without a change of scene and must count the cards itself. It is ended again
    // below, so the mode does not stay on.
    game::P2PMode::BeginRun(/*isHost*/ false, 7);
    EXPECT_EQ(Profile().increasePunchDamage, 1);
    game::P2PMode::EndRun();
}

TEST_F(CareerPlan, TellsAllOfACardOnANarrowScreen) {
    Screen().Show(true);
    engine::Screen::SetSize({1080, 1920});  // it is turned while he looks
    _game.Run(0.1f);
    EXPECT_GT(Screen().Card(0, 0)->Bg->Owner().Position().x, 100) << "the plan begins with the first card";
    // Takes cards from both ends and from between, as the details might stick out on either side.
    // Corners 0 and 2 lie opposite each other and give the left and the right edge.
    for (const int level : {0, 1, 8, 19, 21}) {
        SCOPED_TRACE(level);
        Tap(level, 0, 5);
        ASSERT_TRUE(Screen().isShow);
        const std::array<Vec3, 4> corners = Screen().popupInfo->GetComponent<RectTransform>()->WorldCorners();
        EXPECT_GE(corners[0].x, 0);
        EXPECT_LE(corners[2].x, 1080);
    }
}

TEST_F(CareerPlan, StaysAtTheCardOneReadsAboutWhenTheScreenIsTurned) {
    Screen().Show(true);
    Tap(10, 0, 5);
    // The card must return to the middle: near 540 on a screen 1080 wide, near 960 on one 1920
    // wide.
    for (const Vec2Int& size : {Vec2Int(1080, 1920), Vec2Int(1920, 1080)}) {
        engine::Screen::SetSize(size);
        _game.Run(1);
        EXPECT_TRUE(Screen().isShow);
        EXPECT_NEAR(Screen().Card(10, 0)->Bg->Owner().Position().x, 0.5f * static_cast<float>(size.x), 100);
    }
}

TEST_F(CareerPlan, GlidesToTheCardThatWasPressed) {
    Tap(10, 0, 0.2f);
    EXPECT_FALSE(Screen().isShow) << "nobody can read on the move";
    Tap(5, 0, 3);
    // The strip moves 350 for each level past index 2: for level 5 that is -(5 - 2) * 350 = -1050.
    // Level 20 would give -6300, but the strip ends at -5950; level 1 would give 350, but it never
    // goes above 0.
    EXPECT_NEAR(Strip(), -3 * 350, 35) << "the last tap counts";
    EXPECT_TRUE(Screen().isShow);
    Tap(20, 0, 5);
    EXPECT_NEAR(Strip(), -5950, 35);
    Tap(20, 0);
    EXPECT_FALSE(Screen().isShow) << "a second tap closes it";
    Tap(1, 0, 5);
    EXPECT_NEAR(Strip(), 0, 35);
    // Once forward and once back, each time while another card's details may still be open.
    for (const int level : {10, 2}) {
        SCOPED_TRACE(level);
        Screen().ShowLevel(level);
        _game.Run(4);
        EXPECT_TRUE(Screen().isShow) << "it tells about the level that was asked for";
        EXPECT_EQ(Screen().indexPressL, level);
    }
}

TEST_F(CareerPlan, MovesAlongWhileAnArrowIsHeld) {
    TouchCalls& later = *Screen().Owner().FindBelow("Later")->GetComponent<TouchCalls>();
    later.OnPress({});
    _game.Run(0.5f);
    later.OnRelease({});
    const float reached = Strip();
    EXPECT_LT(reached, -500);
    // The strip must stand still at once after the release, so the two positions have to be equal.
    _game.Run(0.5f);
    EXPECT_EQ(Strip(), reached);
}

TEST_F(CareerPlan, OpensWithoutWhatWasToldBefore) {
    // Leaves the details open on purpose, so that closing and opening the plan has something to
    // clear away.
    Tap(0, 0);
    Screen().Show(false);
    Screen().Show(true);
    _game.Run(0.5f);
    EXPECT_FALSE(Screen().popupInfo->IsActive());
}

}  // namespace
