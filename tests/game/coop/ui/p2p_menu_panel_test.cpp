// From the menu's button to the tower, as players go: by keys, with a controller, with a finger.
#include "game/coop/ui/p2p_menu_panel.h"

#include <deque>

#include "engine/services/device_access.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "game/coop/link/p2p_coop_access.h"
#include "game/online/ads_toast.h"
#include "game/save/saved_keys.h"
#include "game/save/secure_prefs.h"
#include "tests/game/coop/game/two_games.h"
#include "tests/game/coop/link/friend.h"

using namespace game;

namespace {

enum class Hands { Keys, Controller, Finger };

// Plays one game with one kind of input. Tests name the button they want, and Press finds the way
// to it as a real player would, so a button that keys can't reach fails the test.
class Player {
public:
    Player(tests::Played& game, Hands hands) : _game(game), _hands(hands) {
        if (hands == Hands::Controller) Input::PlugController(0);
        _game.Run(2);  // the game's service has said from which level on one may
        // Set only after the run above, since the service's answer would otherwise replace it.
        // Level 0 opens the co-op button to everyone.
        SecurePrefs::SetInt(SavedKeys::coopUnlockLevel, 0);
        _game.Tap(Key::Escape);  // there may be a gift
    }

    // Waits half a second first, because windows ignore presses just after they open. A finger
    // goes straight to the button. Keys and controller walk there step by step, at most 30 steps,
    // and then confirm.
    void Press(const std::string& name) {
        _game.Run(0.5f);
        Button* const button = Shown(name);
        ASSERT_TRUE(button) << name;
        if (_hands == Hands::Finger) return Touch(*button);
        // The way is worked out anew after each step, so it still leads there if the selection has
        // jumped meanwhile.
        for (int i = 0; i < 30 && EventSystem::Selected() != &button->Owner(); ++i) Tap(WayTo(*button));
        ASSERT_EQ(EventSystem::Selected(), &button->Owner()) << name << " can't be reached";
        _hands == Hands::Keys ? Tap(Key::Return) : Tap(ControllerButton::Action1);
    }
    // The first button of that name that can be used now, or null. Tests also wait on it to learn
    // that a screen has come.
    static Button* Shown(const std::string& name) {
        for (Button* const button : Scenes::FindAll<Button>())
            if (button->Owner().GetName() == name && button->IsActiveAndEnabled()) return button;
        return nullptr;
    }

private:
    void Touch(const Button& button) {
        const std::array<Vec3, 4> corners = button.GetComponent<RectTransform>()->WorldCorners();
        const Vec2 middle((corners[0] + corners[2]) / 2.0f);
        Input::FeedTouch(0, middle, true);
        _game.Frame();
        Input::FeedTouch(0, middle, false);
        _game.Frame();
    }
    // The extra frame lets the game act on the key before anybody looks at the result.
    void Tap(Key key) {
        _game.Tap(key);
        _game.Frame();
    }
    void Tap(ControllerButton button) {
        Input::FeedController(0, button, true);
        _game.Frame();
        Input::FeedController(0, button, false);
        _game.Frame();
    }
    void Tap(Direction way) {
        // Both lists follow the order of Direction: up, down, left, right. The value of the way is
        // the index, so a change in one needs the same change in the others.
        static constexpr Key keys[] = {Key::UpArrow, Key::DownArrow, Key::LeftArrow, Key::RightArrow};
        static constexpr ControllerButton pad[] = {ControllerButton::PadUp, ControllerButton::PadDown,
                                                   ControllerButton::PadLeft, ControllerButton::PadRight};
        const size_t which = static_cast<size_t>(way);
        _hands == Hands::Keys ? Tap(keys[which]) : Tap(pad[which]);
    }
    // The first step of the shortest way there.
    static Direction WayTo(const Control& there) {
        const SceneObject* const selected = EventSystem::Selected();
        // A search in breadth: controls one step away are looked at before those two steps away,
        // so the first hit is the nearest. Each entry carries the step with which its path began,
        // and that is all the caller needs.
        std::deque<std::pair<const Control*, Direction>> next;
        std::vector<const Control*> seen;
        // From the start there is no first step yet, so each direction becomes its own. Further
        // out the old one is passed on: right and then down is still filed under right.
        const auto look = [&](const Control* from, const Direction* first) {
            for (const Direction way : {Direction::Up, Direction::Down, Direction::Left, Direction::Right})
                if (const Control* const to = from->Neighbour(way);
                    to && std::find(seen.begin(), seen.end(), to) == seen.end()) {
                    // Marked when it is queued and not when it is visited, so no control gets in
                    // twice and rings of neighbours come to an end.
                    seen.push_back(to);
                    next.emplace_back(to, first ? *first : way);
                }
        };
        if (selected) look(selected->GetComponent<Control>(), nullptr);
        for (; !next.empty(); next.pop_front()) {
            const auto [control, first] = next.front();
            if (control == &there) return first;
            look(control, &first);
        }
        // Also the answer when no path exists. Press then uses up its 30 steps and reports the
        // button as out of reach.
        return Direction::Right;  // nothing is selected yet
    }

    tests::Played& _game;
    const Hands _hands;
};

bool IsInTower() {
    // The friend's hero appears only when both have loaded the level, so this proves more than the
    // scene's name would.
    return P2PGame::Find() && P2PGame::Find()->PeerHero();
}

class P2PLobby : public testing::TestWithParam<Hands> {};

TEST_P(P2PLobby, LeadsBothIntoTheTower) {
    const auto playHost = [](tests::PlayedBeside& own) {
        Player player(own, GetParam());
        player.Press("P2P");
        player.Press("Host");
        // Nobody is here to accept until the other game has found this one and asked, so the host
        // waits for the button itself.
        own.Until([&] { return Player::Shown("Accept"); });
        player.Press("Accept");
        own.Until([&] { return Player::Shown("Start"); });
        player.Press("Start");
        own.Until(IsInTower);
        own.Run(1);
        EXPECT_EQ(own.problems, std::vector<std::string>());
    };
    const auto playGuest = [](tests::PlayedBeside& own) {
        Player player(own, GetParam());
        player.Press("P2P");
        player.Press("Join");
        own.Until([&] { return Player::Shown("Room 0"); });
        player.Press("Room 0");
        own.Until(IsInTower);
        own.Run(1);
        EXPECT_EQ(own.problems, std::vector<std::string>());
    };
    // Each function plays its own game, and they meet only through the link. So each waits for
    // what the other one does and not for a fixed time.
    tests::PlayTwoGames<tests::PlayedBeside>(playHost, playGuest);
}
INSTANTIATE_TEST_SUITE_P(By, P2PLobby, testing::Values(Hands::Keys, Hands::Controller, Hands::Finger));

// ---- one device, and a friend by script

struct Phone final : DeviceAccess {
    // One value for all switches. Opening the settings turns it on, as if the player had gone
    // there and done it.
    bool isOn = false;
    int SystemLevel() override { return 30; }
    bool IsGranted(const std::string&) override { return true; }
    bool IsDeclared(const std::string&) override { return true; }
    // Never answers, which is fine as long as every permission counts as granted above.
    void Ask(const std::vector<std::string>&, std::function<void(Answer)>) override {}
    bool IsOn(Switch) override { return isOn; }
    void OpenSettings(const std::string&) override { isOn = true; }
    void OpenAppSettings() override {}
};

class P2PMenuPanelTest : public testing::Test {
protected:
    // False as well when no panel is open, so it can be asked at any time.
    static bool Shows(const std::string& screen) {
        const P2PMenuPanel* const panel = Scenes::Find<P2PMenuPanel>();
        return panel && panel->Owner().FindChild("Window/Content/" + screen)->IsActive();
    }
    static std::string Text(const std::string& name) {
        return Scenes::Find<P2PMenuPanel>()->Owner().FindBelow(name)->GetComponentInChildren<Label>()->Text();
    }

    // The order of these three matters. The function given to the game uses mate and sets phone
    // while the game is being built, so both must exist before it. Declared after the game, phone
    // would be set back to null.
    tests::Friend mate;
    Phone* phone = nullptr;
    tests::Played game{"MenuSceneQuillmoor", {.headless = true}, 5, [this] {
                           Nearby::Use(std::make_unique<tests::Radio>(&mate));
                           auto made = std::make_unique<Phone>();
                           // The pointer is kept before ownership goes to DeviceAccess, so the
                           // tests can still turn the switches.
                           phone = made.get();
                           DeviceAccess::Use(std::move(made));
                       }};
};

TEST_F(P2PMenuPanelTest, EscapeLeavesEveryScreenAndTheLink) {
    phone->isOn = true;
    Player player(game, Hands::Keys);
    struct Case {
        const char* screen;
        std::function<void()> reach;
    };
    P2PSession& session = P2PSession::Instance();
    const auto host = [&] { session.BeginHost(); };
    const auto join = [&] { session.BeginJoin(); };
    // These steps build on one another: being asked needs hosting, connecting needs the request,
    // meeting needs the connection and losing needs the meeting. So each screen is reached by the
    // way that leads to it in play.
    const auto isAsked = [&] {
        host();
        // The script's lines are split by tabs: what happens, the friend's id and then his name.
        mate.lines.push_back("initiated_in\tmate\tMate");
        game.Frame();
    };
    const auto connect = [&] {
        isAsked();
        session.AcceptJoin();
    };
    const auto meet = [&] {
        connect();
        mate.lines.push_back("connected\tmate");
        // The connection alone still shows "Busy". Only the friend's greeting makes it
        // "Connected".
        mate.SayHello();
        game.Frame();
    };
    const auto lose = [&] {
        meet();
        mate.lines.push_back("disconnected\tmate");
        game.Frame();
    };
    const Case cases[] = {{"Home", [] {}},   {"Hosting", host},   {"Nearby Games", join}, {"Request", isAsked},
                          {"Busy", connect}, {"Connected", meet}, {"Failed", lose}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.screen);
        player.Press("P2P");
        game.Tap(Key::Return);  // twice is no second window
        EXPECT_EQ(Scenes::FindAll<P2PMenuPanel>().size(), 1u);
        EXPECT_TRUE(Shows("Home"));
        each.reach();
        EXPECT_TRUE(Shows(each.screen));
        game.Run(0.5f);
        game.Tap(Key::Escape);
        game.Frame();
        // Whatever the screen, one Escape closes the window and ends the link. Anything left over
        // would spoil the next round, which starts from the menu again.
        EXPECT_EQ(Scenes::Find<P2PMenuPanel>(), nullptr);
        EXPECT_EQ(session.State(), P2PState::Idle);
    }
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(P2PMenuPanelTest, WhoeverPressesAgainWhileNothingHappensIsNotGone) {
    phone->isOn = true;
    Player player(game, Hands::Keys);
    player.Press("P2P");
    // The second press comes 0.7 seconds later, when windows listen again. It strikes whatever the
    // new screen has selected, and that must not be the button that cancels.
    const auto pressTwice = [&](const char* button) {
        player.Press(button);
        game.Run(0.7f);
        game.Tap(Key::Return);
        game.Frame();
    };
    pressTwice("Host");
    EXPECT_TRUE(Shows("Hosting"));
    mate.lines.push_back("initiated_in\tmate\tMate");
    pressTwice("Accept");
    EXPECT_TRUE(Shows("Busy"));
    game.Run(1);
    player.Press("Cancel");
    EXPECT_TRUE(Shows("Home")) << "he means it";
}

TEST_F(P2PMenuPanelTest, WaitsUntilAPhoneIsReady) {
    P2PSession::UseLanTransport = false;
    Player player(game, Hands::Keys);
    player.Press("P2P");
    player.Press("Host");
    // The phone starts with its switches off, so hosting stops here before any search begins.
    EXPECT_TRUE(Shows("Ready Check"));
    EXPECT_EQ(Text("Item 1"), "Wi-Fi is OFF");
    game.Tap(Key::Escape);
    EXPECT_TRUE(Shows("Home")) << "he gave it up";
    player.Press("Host");
    player.Press("Fix 1");
    // Nobody presses Host again: the panel has to notice by itself that the switch is on.
    game.Run(0.6f);
    EXPECT_TRUE(Shows("Hosting")) << "by itself";
}

TEST_F(P2PMenuPanelTest, ShowsWhatOthersAreCalledAsItIsWritten) {
    phone->isOn = true;
    Player player(game, Hands::Keys);
    player.Press("P2P");
    player.Press("Join");
    // A name with markup, a control character and far too many letters, as any stranger nearby
    // could send it.
    mate.lines.push_back("found\ta\t<size=900%>Ada\x01" + std::string(200, 'a'));
    for (int i = 0; i < 5; ++i) mate.lines.push_back("found\t" + std::to_string(i) + "\tMate");
    game.Frame();
    // The control character is dropped and the name cut to 32 letters: 14 for "<size=900%>Ada" and
    // 18 more.
    const std::string shown = "<size=900%>Ada" + std::string(18, 'a') + "   -   tap to join";
    EXPECT_EQ(Text("Room 0"), shown);
    // Every character counts as a letter, so the markup was printed and not obeyed.
    EXPECT_EQ(Player::Shown("Room 0")->GetComponentInChildren<Label>()->LetterCount(), std::ssize(shown));
    player.Press("Room 3");
    // "a" was found first and is Room 0, so the ids 0 to 4 stand in rooms 1 to 5 and Room 3 asks
    // for id 2.
    EXPECT_EQ(mate.calls.back(), "request 2");
}

TEST_F(P2PMenuPanelTest, CountsAGameOnlyWhenItBegins) {
    phone->isOn = true;
    Player player(game, Hands::Keys);
    int today = 0;
    ASSERT_TRUE(P2PCoopAccess::TryGetToday(today));
    // Makes yesterday the first day, so that the daily count applies today.
    SecurePrefs::SetInt(SavedKeys::coopFirstDay, today - 1);
    SecurePrefs::SetInt(SavedKeys::coopDailyHosts, 1);
    player.Press("P2P");
    EXPECT_EQ(Text("Quota"), "1 LEFT TODAY");
    player.Press("Host");
    mate.lines.push_back("initiated_in\tmate\tMate");
    player.Press("Accept");
    mate.lines.push_back("connected\tmate");
    mate.SayHello();
    game.Frame();
    // Hosting, accepting and meeting have cost nothing yet. The one game left is taken by Start,
    // so a friend who never comes doesn't use it up.
    EXPECT_TRUE(P2PCoopAccess::CanHostWithoutAd());
    player.Press("Start");
    EXPECT_FALSE(P2PCoopAccess::CanHostWithoutAd());
}

TEST_F(P2PMenuPanelTest, AsksForAVideoWhenNoGameIsLeft) {
    phone->isOn = true;
    Player player(game, Hands::Keys);
    int today = 0;
    ASSERT_TRUE(P2PCoopAccess::TryGetToday(today));
    SecurePrefs::SetInt(SavedKeys::coopFirstDay, today - 1);
    SecurePrefs::SetInt(SavedKeys::coopDailyHosts, 0);
    player.Press("P2P");
    EXPECT_EQ(Text("Quota"), "WATCH AD TO HOST");
    player.Press("Host");
    EXPECT_TRUE(Shows("Home"));
    // Long enough for the video to end. Hosting then begins without another press.
    game.Run(16);
    EXPECT_TRUE(Shows("Hosting"));
    EXPECT_TRUE(P2PCoopAccess::CanHostWithoutAd()) << "until the game begins";
}

TEST_F(P2PMenuPanelTest, WaitsOnWhenAFriendGivesUp) {
    phone->isOn = true;
    Player player(game, Hands::Keys);
    player.Press("P2P");
    player.Press("Host");
    mate.lines.push_back("initiated_in\tmate\tMate");
    game.Run(0.5f);
    EXPECT_TRUE(Shows("Request"));
    // He takes his request back before anyone has answered. The host goes on waiting and keeps his
    // room.
    mate.lines.push_back("disconnected\tmate");
    game.Run(0.5f);
    EXPECT_TRUE(Shows("Hosting"));
    mate.lines.push_back("initiated_in\tother\tOther");
    player.Press("Accept");
    // The answer goes to the one who asks now and not to the first, whose id must be forgotten.
    EXPECT_EQ(mate.calls.back(), "accept other");
}

TEST_F(P2PMenuPanelTest, IsLockedForBeginners) {
    Player player(game, Hands::Keys);
    // Set after the Player is made, because making him sets the level to 0.
    SecurePrefs::SetInt(SavedKeys::coopUnlockLevel, 5);
    // The menu looks at the level again from time to time, and 1.1 seconds is enough for it to
    // notice.
    game.Run(1.1f);
    EXPECT_TRUE(Player::Shown("P2P")->Owner().FindChild("Lock")->IsActive());
    // The locked button can still be reached and pressed, but it opens no window.
    player.Press("P2P");
    EXPECT_EQ(Scenes::Find<P2PMenuPanel>(), nullptr);
    SecurePrefs::SetInt(SavedKeys::coopUnlockLevel, 0);
    game.Run(1.1f);
    EXPECT_FALSE(Player::Shown("P2P")->Owner().FindChild("Lock")->IsActive());
    player.Press("P2P");
    EXPECT_TRUE(Shows("Home"));
}

// The host presses START GAME in the moment in which his friend closes the window.
TEST(P2PLobbyEnd, LeavesTheOtherOneAWayBack) {
    // Brings either side to the connected screen through the session, and then lets both press at
    // about the same time: the host starts and the guest leaves.
    const auto meet = [](tests::PlayedBeside& own, bool isHost) {
        P2PSession& session = P2PSession::Instance();
        Player(own, Hands::Keys).Press("P2P");
        isHost ? session.BeginHost() : session.BeginJoin();
        own.Until([&] { return isHost ? !session.PendingJoinId().empty() : !session.Hosts().empty(); });
        isHost ? session.AcceptJoin() : session.ConnectTo(session.Hosts()[0].Id);
        own.Until([&] { return session.State() == P2PState::Connected; });
        // One second on both sides, so that both windows listen by the time of the press.
        own.Run(1);
        isHost ? own.Tap(Key::Return) : own.Tap(Key::Escape);
    };
    tests::PlayTwoGames<tests::PlayedBeside>(
        [&](tests::PlayedBeside& host) {
            meet(host, true);
            host.Until([] { return P2PSession::Instance().State() == P2PState::Failed; });
            EXPECT_EQ(P2PSession::Instance().StatusText(), "The other player left the game.");
            // Plays on after the farewell, so that a start already under way has time to show
            // trouble.
            host.Run(5);
        },
        [&](tests::PlayedBeside& guest) {
            meet(guest, false);
            guest.Run(3);
            EXPECT_EQ(P2PSession::Instance().State(), P2PState::Idle);
            // The start that crossed his leaving must not pull him into a game: no session, no
            // co-op mode and no window remain.
            EXPECT_FALSE(P2PMode::Active);
            EXPECT_EQ(Scenes::Find<P2PMenuPanel>(), nullptr);
        });
}

}  // namespace
