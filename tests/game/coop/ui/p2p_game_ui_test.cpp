/*
 * Plays a run with a scripted friend and checks what the co-op display shows and which input it
 * accepts. The fixture finds parts of the display by their path, reads their words and touches
 * their buttons, while the tests move coins, health and the friend's messages and let game time
 * pass. Much depends on that time: a window ignores presses just after it opens, and notices
 * expire. The keys and controller tests run the same steps once for each device. The last tests
 * cover the end of a run and the labels above the heroes.
 */
#include "game/coop/ui/p2p_game_ui.h"

#include "game/combat/damage.h"
#include "game/coop/ui/p2p_player_label.h"
#include "game/save/data_manager.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/settings/pause_menu.h"
#include "tests/game/coop/game/played_with_friend.h"

using namespace game;

namespace {

TEST(P2PGameUI, KeepsANoticeAsLongAsItTakesToRead) {
    const auto letters = [](size_t count) { return std::string(count, 'a'); };
    // The middle values fit 1.6 seconds plus 0.04 for each letter: 50 letters give 3.6. Ten would
    // give 2.0 and are raised to 2.2, a hundred would give 5.6 and are cut to 3.8.
    EXPECT_FLOAT_EQ(P2PGameUI::ToastSeconds(letters(10)), 2.2f);
    EXPECT_FLOAT_EQ(P2PGameUI::ToastSeconds(letters(50)), 3.6f);
    EXPECT_FLOAT_EQ(P2PGameUI::ToastSeconds(letters(100)), 3.8f);
    // Only the 20 + 20 visible letters count: 1.6 + 40 * 0.04 = 3.2.
    EXPECT_FLOAT_EQ(P2PGameUI::ToastSeconds(P2PGameUI::Gold(letters(20)) + letters(20)), 3.2f) << "nobody reads markup";
}

TEST(P2PGameUI, RoundsThePingToTheNearestAndThenToTheEven) {
    // Both halves are exact in a float, so these are true ties: 42.5 goes down to 42 and 43.5 up
    // to 44. Rounding halves up would give 43 for the first.
    EXPECT_EQ(P2PGameUI::PingText(42.5f), "P2P  42 ms");
    EXPECT_EQ(P2PGameUI::PingText(43.5f), "P2P  44 ms");
    EXPECT_EQ(P2PGameUI::PingText(43.4f), "P2P  43 ms");
}

class P2PGameUITest : public testing::Test, public tests::PlayedWithFriend {
protected:
    // Paths start below the root that carries the P2PGameUI. A wrong path throws, so the test
    // fails with the path's name instead of following a null pointer.
    SceneObject& At(const std::string& path) {
        for (SceneObject* const root : Scenes::Active()->Roots())
            if (root->GetComponent<P2PGameUI>())
                if (SceneObject* const found = root->FindChild(path)) return *found;
        throw std::runtime_error("There is no " + path);
    }
    bool IsShown(const std::string& path) { return At(path).IsActiveInHierarchy(); }
    // Reads hidden labels too, so the words alone don't prove that anybody sees them. Ask IsShown
    // for that.
    std::string Words(const std::string& path) {
        return At(path).GetComponentInChildren<Label>(/*includeInactive*/ true)->Text();
    }
    // Empty means that the button isn't shown at all, which is different from a shown one that
    // can't be pressed.
    std::string Choice(const std::string& path) {  // in brackets: he cannot have it
        if (!IsShown(path)) return "";
        return At(path).GetComponent<Button>()->IsInteractable() ? Words(path) : "(" + Words(path) + ")";
    }
    // The number of a line says nothing about its place, so the lines are sorted by height. The
    // sign of y is turned because a greater y lies higher: lines at -10 and -60 get the keys 10
    // and 60, and the first one leads.
    std::vector<std::string> Notices() {  // from the top
        std::vector<std::pair<float, std::string>> shown;
        for (const char* const line : {"Toast 0", "Toast 1", "Toast 2"})
            if (IsShown(line))
                shown.emplace_back(-At(line).GetComponent<RectTransform>()->AnchoredPosition().y, Words(line));
        std::sort(shown.begin(), shown.end());
        std::vector<std::string> words;
        for (const auto& [place, text] : shown) words.push_back(text);
        return words;
    }
    void Touch(const std::string& path) { Touch(At(path)); }
    void Touch(const SceneObject& button) {  // as a finger does
        game.Frame();                        // so that it is seen
        // Corners 0 and 2 lie opposite each other, so half their sum is the middle of the button.
        const std::array<Vec3, 4> corners = button.GetComponent<RectTransform>()->WorldCorners();
        // Finger down and finger up each get a frame of their own. Fed within one frame, the press
        // could be missed.
        for (const bool isDown : {true, false}) {
            Input::FeedTouch(0, Vec2(corners[0] + corners[2]) / 2.0f, isDown);
            game.Frame();
        }
    }
    void OfferRescue() {
        // The reader takes these in the order in which they are written: first the byte, then the
        // price of 200.
        mate.Say(P2PProtocol::Revive, [](P2PWriter& w) {
            w.WriteByte(0);
            w.WriteInt(200);
        });
        health = 0;
        Play(0.2f);
        // A failed ASSERT leaves only this helper, which has to return void for it. The calling
        // test goes on.
        ASSERT_TRUE(IsShown("Fight/Rescue"));
    }
    static void SetCoins(int coins) { DataManager::Instance()->SetCoin(coins); }
};

using Texts = std::vector<std::string>;

TEST_F(P2PGameUITest, StacksThreeNoticesAndRenewsThoseOfOneChannel) {
    // Each call lets 0.4 seconds pass, which the times further down count on.
    const auto say = [this](const char* message, const char* channel = "") {
        P2PGameUI::Toast(message, channel);
        Play(0.4f);
        return Notices();
    };
    EXPECT_EQ(say(""), Texts());
    EXPECT_EQ(say("one"), Texts{"one"});
    EXPECT_EQ(say("two", "peer"), (Texts{"two", "one"}));
    EXPECT_EQ(say("three"), (Texts{"three", "two", "one"}));
    EXPECT_EQ(say("four"), (Texts{"four", "three", "two"})) << "the oldest one goes";
    EXPECT_EQ(say("five", "peer"), (Texts{"five", "four", "three"})) << "its channel speaks anew";
    EXPECT_EQ(say("three"), (Texts{"three", "five", "four"})) << "the same words stand there once";
    // Since they were last said, "three" has stood for 0.4 seconds, "five" for 0.8 and "four" for
    // 1.2. After 1.2 more, "four" is at 2.4 and beyond the 2.2 that short words get, while "five"
    // is at 2.0. One more second ends both others.
    Play(1.2f);
    EXPECT_EQ(Notices(), (Texts{"three", "five"})) << "each has its own time";
    Play(1);
    EXPECT_EQ(Notices(), Texts());
    EXPECT_EQ(game.problems, Texts());
}

TEST_F(P2PGameUITest, SaysWhomItWaitsForUntilHeIsThere) {
    EXPECT_EQ(Words("Status"), "Waiting for Mate to load the level...");
    // The friend starts out absent, so the line above could be read without any preparation.
    isThere = true;
    Play(0.2f);
    EXPECT_FALSE(IsShown("Status"));
    EXPECT_TRUE(game.Hears("join"));
}

TEST_F(P2PGameUITest, WhoeverChoosesToWaitPaysNothing) {
    SetCoins(500);
    P2PGameUI::ShowSelfRevive(200);
    Play(1);
    game.LeadKeysTo(At("Fight/Revive/Wait"));
    // The first press chooses to wait, and the others are those of an impatient thumb. They must
    // not select the button that has just appeared in the corner, or the next one would pay.
    for (int press = 0; press < 4; ++press) {
        game.Tap(Key::Return);
        Play(0.1f);
    }
    EXPECT_TRUE(IsShown("Fight/Corners/Revive Later"));
    EXPECT_NE(EventSystem::Selected(), &At("Fight/Corners/Revive Later"));
    Play(0.5f);
    game.Tap(Key::Return);
    EXPECT_EQ(EventSystem::Selected(), &At("Fight/Corners/Revive Later")) << "keys find it";
}

TEST_F(P2PGameUITest, SellsARevivalToWhomCanPay) {
    SetCoins(150);
    P2PGameUI::ShowSelfRevive(200);
    EXPECT_EQ(Words("Fight/Revive/Info"), "Revive now for 200 money\nYou have 150 money");
    EXPECT_EQ(Choice("Fight/Revive/Pay"), "(NOT ENOUGH)");
    Play(0.6f);  // his thumb may still strike
    Touch("Fight/Revive/Wait");
    EXPECT_FALSE(IsShown("Fight/Revive"));
    EXPECT_EQ(Choice("Fight/Corners/Revive Later"), "(NEED 200 MONEY)");
    // Exactly the price is enough. The short play afterwards lets the button see the new sum.
    SetCoins(200);
    Play(0.05f);
    EXPECT_EQ(Choice("Fight/Corners/Revive Later"), "REVIVE  200");
    // Opening the window again takes the corner button away, so there are never two places to pay
    // for one revival.
    P2PGameUI::ShowSelfRevive(200);
    EXPECT_EQ(Choice("Fight/Revive/Pay"), "REVIVE  200");
    EXPECT_FALSE(IsShown("Fight/Corners/Revive Later"));
    P2PGameUI::HideSelfRevive();
    EXPECT_FALSE(IsShown("Fight/Revive"));
}

TEST_F(P2PGameUITest, SellsARescueOnce) {
    Meet();  // his game closes the window in every frame in which nobody lies here
    SetCoins(600);
    P2PGameUI::ShowRescue("PLAYER 2", 500, /*pending*/ false);
    EXPECT_EQ(Words("Fight/Rescue/Title"), "REVIVE PLAYER 2?");
    EXPECT_EQ(Words("Fight/Rescue/Info"), "Spend 500 money (you have 600)");
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "REVIVE  500");
    // The same offer again, but already paid for and waiting for an answer: the button must not
    // take a second payment.
    P2PGameUI::ShowRescue("PLAYER 2", 500, /*pending*/ true);
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "(REVIVING...)");
    // Dearer than the 600 he has, so the price is weighed against his coins at each call.
    P2PGameUI::ShowRescue("PLAYER 2", 1000, /*pending*/ false);
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "(NOT ENOUGH)");
    // This offer comes from the friend's message and his fall, so it outlasts the frames that the
    // touch needs.
    OfferRescue();
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "REVIVE  200");
    Play(0.4f);
    Touch("Fight/Rescue/Pay");
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "(REVIVING...)");
    EXPECT_FALSE(EventSystem::Selected()) << "the next blow would pay again";
}

TEST_F(P2PGameUITest, CoversNoWindowThatThePlayerHasOpened) {
    Meet();
    SetCoins(1000);
    OfferRescue();
    const engine::FadeGroup& fight = *At("Fight").GetComponent<engine::FadeGroup>();
    Play(4);
    PauseMenu::Instance()->TogglePauseMenu();
    P2PGameUI::Toast("news");
    // Longer than the 3.8 seconds that the longest notice gets. If its time ran on behind the
    // menu, it would be gone before the player came back.
    Play(4);
    const engine::FadeGroup& notice = *At("Toast 0").GetComponent<engine::FadeGroup>();
    EXPECT_FLOAT_EQ(fight.alpha, 0);
    EXPECT_FLOAT_EQ(notice.alpha, 0);
    // Being invisible isn't enough: the button is locked as well, so no press reaches it through
    // the menu.
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "(REVIVE  200)");
    PauseMenu::Instance()->TogglePauseMenu();
    Play(0.5f);
    EXPECT_FLOAT_EQ(fight.alpha, 1);
    EXPECT_FLOAT_EQ(notice.alpha, 1) << "he can read it now";
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "REVIVE  200");
}

TEST_F(P2PGameUITest, OffersTheLastRevivalForCoinsOrAnAdvert) {
    Meet();
    // With 50 coins and a price of 200 he lacks 150, which is just what the advert brings.
    SetCoins(50);
    // With both down nobody is left to help, so the last offer takes the place of the ordinary
    // revival.
    health = 0;
    Fall();
    Play(0.2f);
    EXPECT_FALSE(IsShown("Fight/Revive"));
    EXPECT_EQ(Words("Revive Offer/Window/Price"), "You need 150 more money to revive");
    EXPECT_EQ(Choice("Revive Offer/Window/Watch"), "WATCH AD  +150");
    EXPECT_EQ(Choice("Revive Offer/Window/Pay"), "");
    EXPECT_EQ(Choice("Revive Offer/Window/Decline"), "") << "not in the first seconds";
    EXPECT_EQ(Words("Revive Offer/Window/Countdown"), "5");
    // Now he can pay, so the button for the coins replaces the one for the advert.
    SetCoins(200);
    Play(0.05f);
    EXPECT_EQ(Words("Revive Offer/Window/Price"), "Revive for 200 money (you have 200)");
    EXPECT_EQ(Choice("Revive Offer/Window/Pay"), "REVIVE  200");
    EXPECT_EQ(Choice("Revive Offer/Window/Watch"), "");

    health = 30;
    Play(0.2f);
    EXPECT_FALSE(IsShown("Revive Offer")) << "the other one stands up";
    EXPECT_TRUE(IsShown("Fight/Revive"));
}

// ---- keys and controllers

class P2PGameUIKeys : public P2PGameUITest, public testing::WithParamInterface<bool> {
protected:
    // One action on both devices. The test's parameter decides which half of it is fed.
    struct Way {
        Key key;
        ControllerButton button;
    };
    const Way confirm{Key::Space, ControllerButton::Action1}, back{Key::Escape, ControllerButton::Action2},
        right{Key::D, ControllerButton::PadRight}, down{Key::S, ControllerButton::PadDown},
        pay{Key::Return, ControllerButton::RightShoulder}, refuse{Key::Backspace, ControllerButton::LeftShoulder};

    P2PGameUIKeys() {
        // The controller has to be there before the first press is fed to it.
        if (GetParam()) Input::PlugController(0);
        Meet();
        SetCoins(1000);
        Press(right);  // his way to play, as the windows know
    }
    // Holds for 0.05 seconds and releases for as long, so each press takes a tenth of a second of
    // play. The waits in the tests add to that.
    void Press(const Way& way) {
        const auto feed = [&](bool isDown) {
            GetParam() ? Input::FeedController(0, way.button, isDown) : Input::FeedKey(way.key, isDown);
            Play(0.05f);
        };
        feed(true);
        feed(false);
    }
    // An empty name means that nothing is selected.
    std::string Selected() {
        const SceneObject* const selected = EventSystem::Selected();
        return selected ? selected->GetName() : "";
    }
};
INSTANTIATE_TEST_SUITE_P(Of, P2PGameUIKeys, testing::Bool(),
                         [](const auto& one) { return one.param ? "AController" : "AKeyboard"; });

TEST_P(P2PGameUIKeys, StayWhereSomebodyQuickHasLedThem) {
    P2PGameUI::ShowSelfRevive(200);
    Play(0.8f);  // from now on they know a button there
    // Closing and opening starts the window's wait afresh. The presses come before it is over, and
    // when it ends, the window must not move the selection back from where the player has put it.
    P2PGameUI::HideSelfRevive();
    P2PGameUI::ShowSelfRevive(200);
    Play(0.1f);
    for (int i = 0; i < 2; ++i) Press(right);
    Play(0.8f);
    EXPECT_EQ(Selected(), "Wait");
}

TEST_P(P2PGameUIKeys, ReviveWhoHasFallen) {
    Fall();
    Play(0.1f);
    // Four presses take 0.4 seconds, which still lies within the time in which the window ignores
    // them.
    for (int i = 0; i < 4; ++i) Press(confirm);
    EXPECT_EQ(P2PGame::Coins(), 1000) << "he still strikes";
    Play(0.8f);
    EXPECT_EQ(Selected(), "Pay");
    Press(right);
    EXPECT_EQ(Selected(), "Wait");
    Press(confirm);
    EXPECT_TRUE(IsShown("Fight/Corners/Revive Later"));
    // The corner button takes two presses with a pause before each: one selects it, the next pays.
    // So 1000 becomes 800 only at the second.
    Play(0.7f);
    Press(confirm);
    EXPECT_EQ(P2PGame::Coins(), 1000) << "the first press only selects";
    Play(0.7f);
    Press(confirm);
    EXPECT_EQ(P2PGame::Coins(), 800);
    EXPECT_FALSE(P2PGame::Instance()->LocalDead());
}

TEST_P(P2PGameUIKeys, RescueWithoutTheOnesThatFight) {
    OfferRescue();
    // Whoever gets this offer is still fighting, so his usual buttons must neither select nor pay.
    // The window listens to two buttons of its own, one to pay and one to refuse.
    for (const Way& way : {right, confirm, down, confirm}) Press(way);
    EXPECT_EQ(Selected(), "");
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "REVIVE  200");
    Press(refuse);
    EXPECT_FALSE(IsShown("Fight/Rescue"));
    // The friend stands up in between, so that his next fall makes a new offer after the refused
    // one.
    health = 30;
    Play(0.2f);
    OfferRescue();
    Press(pay);
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "REVIVE  200") << "that was for the cards which he has just left";
    // The same press counts once the window has stood there for a while.
    Play(0.6f);
    Press(pay);
    EXPECT_EQ(Choice("Fight/Rescue/Pay"), "(REVIVING...)");
}

TEST_P(P2PGameUIKeys, ReachTheLastOfferAndTheEnd) {
    health = 0;
    Fall();
    Play(0.9f);
    ASSERT_TRUE(IsShown("Revive Offer"));
    EXPECT_EQ(Selected(), "Pay");
    Press(back);
    EXPECT_FALSE(PauseMenu::Instance()->isPaused) << "it would open behind the window";
    // Declining ends the run at once, without waiting for the countdown.
    P2PGame::RequestDeclineRevive();
    EXPECT_FALSE(IsShown("Revive Offer"));
    Play(0.9f);
    EXPECT_EQ(Selected(), "bt home");
    Press(confirm);
    // Going home also leaves the session, so the menu doesn't start with an old link.
    EXPECT_EQ(P2PSession::Instance().State(), P2PState::Idle);
    Play(6);
    EXPECT_EQ(Scenes::Active()->Name(), "MenuSceneQuillmoor");
    EXPECT_EQ(game.problems, Texts());
}

// ---- the end

TEST_F(P2PGameUITest, EndsOnTheNoticeThatEverybodyKnows) {
    Meet();
    const SceneObject& notice = *GameOverUI::Instance()->GameDieNotice();
    const auto words = [&](const char* path) {
        return notice.FindChild(path)->GetComponentInChildren<Label>(/*includeInactive*/ true)->Text();
    };
    const SceneObject& reward = *notice.FindChild("Buttons/bt X2Reward");
    DataManager::Instance()->SetCoinRun(60);
    P2PGameUI::Toast("something");
    // Not final: the notice is shown but time keeps running, unlike the lost connection further
    // down, which stops it.
    P2PGameUI::ShowGameOver("GAME OVER", "Both players were defeated.", /*final*/ false);
    EXPECT_TRUE(notice.IsActiveInHierarchy());
    EXPECT_FALSE(IsShown("Game Over"));
    EXPECT_EQ(words("Background/Fired"), "FIRED");
    EXPECT_EQ(words("note"), "Both players were defeated.");
    EXPECT_EQ(words("Image/TextCoinsReward"), "+ 60");
    EXPECT_EQ(words("Buttons/bt X2Reward"), "I want x5");
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1) << "the other one may come back";

    P2PGameUI::HideGameOver();
    EXPECT_FALSE(notice.IsActive());
    // A break is open when the link is lost. The notice has to come out on top of it and still
    // take a touch.
    PauseMenu::Instance()->TogglePauseMenu();
    mate.Say(P2PProtocol::Leave);
    game.Frame();
    P2PGameUI::ShowGameOver("DISCONNECTED", "Connection lost.", /*final*/ true);
    game.Frame();
    EXPECT_TRUE(game.Hears("leave"));
    EXPECT_EQ(words("Background/Fired"), "DISCONNECTED");
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 0);
    // The sum rises after the notice is open. At 0.3 seconds it is still on its way and at 1.0 it
    // has arrived, with the time scale at 0 throughout. The button's words change with the amount
    // too.
    DataManager::Instance()->SetCoinRun(500);
    Play(0.3f);
    EXPECT_NE(words("Image/TextCoinsReward"), "+ 500") << "it counts up, though time stands still";
    Play(0.7f);
    EXPECT_EQ(words("Image/TextCoinsReward"), "+ 500");
    EXPECT_EQ(words("Buttons/bt X2Reward"), "I want triple it");
    EXPECT_FLOAT_EQ(At("Toast 0").GetComponent<engine::FadeGroup>()->alpha, 0);
    EXPECT_EQ(Words("Fight/Corners/Ping"), "");
    // With no coins there is nothing to multiply, so the button goes.
    DataManager::Instance()->SetCoinRun(0);
    Play(0.1f);
    EXPECT_FALSE(reward.IsActive());

    Touch(*notice.FindChild("Buttons/bt home"));  // it lies over the break that he took
    Play(6);
    EXPECT_EQ(Scenes::Active()->Name(), "MenuSceneQuillmoor");
    // The menu must not inherit the standstill, or nothing there would move.
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(game.problems, Texts());
}

TEST_F(P2PGameUITest, HasAnEndOfItsOwnWhereThatNoticeIsDamaged) {
    Meet();
    // Without its way home that notice would be a trap, so the display has to fall back on a
    // window of its own.
    engine::Destroy(GameOverUI::Instance()->GameDieNotice()->FindChild("Buttons/bt home"));
    Play(0.05f);
    DataManager::Instance()->SetCoinRun(1100);
    P2PGameUI::ShowGameOver("GAME OVER", "Both players were defeated.", /*final*/ false);
    ASSERT_TRUE(IsShown("Game Over"));
    EXPECT_EQ(Words("Game Over/Window/Coins"), "MONEY EARNED  +1100");
    EXPECT_EQ(Choice("Game Over/Window/Multiply"), "x2 MONEY  +1100");
    EXPECT_EQ(Choice("Game Over/Window/Menu"), "BACK TO MENU");
}

// ---- above the heroes

TEST_F(P2PGameUITest, LabelsLiveAsLongAsTheirHeroes) {
    Meet();
    // No unit gives no label instead of a crash.
    EXPECT_FALSE(P2PPlayerLabel::Create(nullptr, 0));
    // A copy, so that killing and destroying it leaves the run's own hero alone.
    SceneObject& fighter = game.Hero().Owner().Copy();
    Health& health = *fighter.GetComponent<Health>();
    // The number counts from 0, so 1 is called PLAYER 2.
    const Ref<P2PPlayerLabel> label = P2PPlayerLabel::Create(fighter.GetComponent<Unit>(), 1);
    EXPECT_EQ(label->Owner().GetName(), "P2P Label PLAYER 2");
    // A quarter of the health puts the right edge of the bar at 0.25 of its width.
    health.SetCurrentHealth(health.maxHealth / 4);
    game.Frame();
    const SceneObject& fill = *label->Owner().FindChild("Bars/Fill");
    EXPECT_NEAR(fill.GetComponent<RectTransform>()->AnchorMax().x, 0.25f, 0.01f);
    health.SetCurrentHealth(0);
    game.Frame();
    EXPECT_FALSE(fill.IsActive());
    engine::Destroy(&fighter);
    game.Frame();
    // The label has gone with its hero, and the Ref tells so by turning false.
    EXPECT_FALSE(label);
}

}  // namespace
