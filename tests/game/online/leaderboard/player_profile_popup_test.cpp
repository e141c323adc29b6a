// The player's profile in the menu, and his face in it.
#include "game/online/leaderboard/player_profile_popup.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/services/store_review.h"
#include "game/online/leaderboard/player_avatar.h"
#include "game/online/modal_banner_guard.h"
#include "game/ui/menu/menu_control.h"
#include "tests/game/online/leaderboard/race_in_menu.h"

using namespace game;

namespace {

// Opens the profile window in a running menu with a web that answers when told to. The fake web
// goes in after the first second of play, so its lists start without the requests made by the rest
// of the menu.
class PlayerProfile : public testing::Test {
protected:
    // Whoever asks for a face waits until the test has one.
    struct Faces final : Web {
        void Send(WebRequest request, std::function<void(const WebAnswer&)> answer) override {
            asked.push_back(std::move(request));
            answers.push_back(std::move(answer));
        }
        std::vector<WebRequest> asked;
        std::vector<std::function<void(const WebAnswer&)>> answers;
    };
    PlayerProfile() {
        game.Run(1);  // what else is fetched has come
        Web::Use(std::make_unique<Faces>());
    }
    static Faces& Asked() { return static_cast<Faces&>(Web::Get()); }
    static void Answer(int status, const std::string& body) {
        // The waiting callbacks are taken out before they are called. A request made from inside
        // one then joins a fresh list and waits for the next Answer, instead of changing the list
        // being walked.
        for (const auto& answer : std::exchange(Asked().answers, {})) answer({.status = status, .body = body});
    }
    // The picture goes through a file on disk because WritePng takes a path; what comes back is
    // the bytes a server would send as its body.
    static std::string FileOf(const engine::Image& image) {
        const std::string path = std::filesystem::temp_directory_path() / "profile_popup_test.png";
        WritePng(path, image);
        std::ostringstream bytes;
        bytes << std::ifstream(path, std::ios::binary).rdbuf();
        return bytes.str();
    }
    static std::string Blue(int width, int height) {
        // Pixels hold alpha in the top byte and blue in the one below it, so 0xffff0000 is opaque
        // blue and 0xff0000ff opaque red.
        return FileOf({{width, height}, std::vector<uint32_t>(static_cast<size_t>(width) * height, 0xffff0000)});
    }
    // The address has to be set before signing in, since it is part of the player whom the fake
    // games service hands out.
    void SignInWith(const std::string& address) {
        tests::RaceInMenu::Games().player.pictureAddress = address;
        game.SignIn();
    }
    void Show() {
        MenuControl::Instance()->ShowProfile();
        game.Run(0.5f);
    }
    // Needs an open window: the result of Find is dereferenced without a check, here and in Text
    // and ShowsFace.
    static SceneObject& Panel() { return *Scenes::Find<PlayerProfilePopup>()->Owner().FindChild("Panel"); }
    static std::string Text(const char* path) { return Panel().FindChild(path)->GetComponent<Label>()->Text(); }
    static bool ShowsFace() { return Panel().FindChild("Face")->IsActive(); }

    tests::RaceInMenu game;
    const std::string address = "https://example.org/face";
};

TEST_F(PlayerProfile, SaysWhoHeIs) {
    game.Tap(Key::LeftArrow);  // he plays with keys
    Show();
    // Asking again while the window is open must not stack a second one on top.
    MenuControl::Instance()->ShowProfile();
    game.Frame();
    EXPECT_EQ(Scenes::FindAll<PlayerProfilePopup>().size(), 1u);
    EXPECT_EQ(Text("Name"), "GUEST");
    EXPECT_EQ(Text("Button Action/Text"), "SIGN IN");
    EXPECT_TRUE(Panel().FindChild("Button Action/Claim")->IsActive());
    EXPECT_EQ(game.Selected(), "Button Action");

    // A name made of blanks alone counts as no name, so PLAYER is expected below instead of an
    // empty label.
    tests::RaceInMenu::Games().player.name = " \n ";
    game.Tap(Key::Return);
    game.Frame();
    EXPECT_EQ(Text("Button Action/Text"), "SIGNING IN...");
    EXPECT_EQ(game.Selected(), "Button Close") << "keys are not left on what can't be pressed";
    game.Run(0.5f);
    EXPECT_EQ(Text("Name"), "PLAYER");
    EXPECT_EQ(Text("Status"), "Signed in with Google Play Games.");
    EXPECT_EQ(Text("Button Action/Text"), "SIGN OUT");

    Scenes::Find<PlayerProfilePopup>()->OnAction();
    game.Frame();
    EXPECT_EQ(Text("Name"), "GUEST");
    EXPECT_FALSE(Panel().FindChild("Button Action/Claim")->IsActive()) << "that was paid";
    game.Tap(Key::Escape);
    game.Run(0.3f);
    EXPECT_FALSE(Scenes::Find<PlayerProfilePopup>());
}

TEST_F(PlayerProfile, LeadsToWherePlayersMeet) {
    // Static because a local class cannot use the automatic variables of the function around it.
    static std::vector<std::string> opened;
    struct Pages final : StoreReview {
        bool HasForm() const override { return false; }
        void RequestFlow(Answer) override {}
        void LaunchFlow(Answer) override {}
        void OpenPage(const std::string& link) override {
            opened.push_back(link);
            // The failure has to end up in the list of problems, not escape from the click.
            throw std::runtime_error("no browser");
        }
    };
    StoreReview::Use(std::make_unique<Pages>());
    Show();
    SceneObject& button = *Panel().FindChild("Button Feedback");
    EXPECT_FALSE(button.IsActive()) << "nobody has made such a place";
    Scenes::Find<PlayerProfilePopup>()->DiscordUrl = "https://example.org/players";
    // The window is already open when the address is set, so it gets a good second to notice it
    // and show the button.
    game.Run(1.1f);
    EXPECT_TRUE(button.IsActive());
    EventSystem::Click(button);
    EXPECT_EQ(opened, std::vector<std::string>({"https://example.org/players"}));
    EXPECT_EQ(game.problems,
              std::vector<std::string>({"[PlayerProfilePopup] Could not open the Discord link: no browser"}));
}

TEST_F(PlayerProfile, NothingElseOpensBelowIt) {
    MenuPopupCoordinator::SuppressNextMenu = false;
    DataManager::Instance()->showPopup = 1;  // he has played
    Scenes::Load("MenuSceneQuillmoor");
    game.Run(0.2f);
    Show();
    game.Run(10);
    EXPECT_EQ(ModalBannerGuard::Depth(), 1);
    PlayerProfilePopup::Close();
    game.Run(1);
    // The depth is still 1 although the profile has closed: another popup has taken its place,
    // where two at once would have made 2 above.
    EXPECT_EQ(ModalBannerGuard::Depth(), 1) << "the gift of the day has waited";
}

TEST_F(PlayerProfile, AFaceMayComeWhenTheWindowHasGone) {
    SignInWith(address);
    Show();
    ASSERT_EQ(Asked().asked.size(), 1u);
    EXPECT_FALSE(ShowsFace());
    PlayerProfilePopup::Close();
    Show();
    EXPECT_EQ(Asked().asked.size(), 1u) << "it is on its way";
    PlayerProfilePopup::Close();
    game.Run(0.5f);
    // The answer comes when no window is open. It must still be kept, so that the next Show has
    // the face at once and the count of requests stays at 1.
    Answer(200, Blue(30, 10));
    game.Frame();
    Show();
    EXPECT_TRUE(ShowsFace());
    EXPECT_EQ(Asked().asked.size(), 1u);
    PlayerProfilePopup::Close();
    game.Run(0.3f);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(PlayerProfile, ItsMiddleIsShownAsACircle) {
    SignInWith(address);
    Show();
    engine::Image wide{{30, 10}, {}};
    // Columns 10 to 19 are blue and the rest red. Cutting the middle square out of 30 x 10 must
    // therefore leave 10 x 10 without any red.
    for (int i = 0; i < 300; ++i) wide.pixels.push_back(i % 30 / 10 == 1 ? 0xffff0000 : 0xff0000ff);
    Answer(200, FileOf(wide));
    const engine::Image face = PlayerAvatar::Find(address)->Pixels();
    EXPECT_EQ(face.size, Vec2Int(10, 10));
    // Pixel 0 is a corner outside the circle and must be transparent; pixel 55 is row 5, column 5,
    // in the middle, and keeps its colour.
    EXPECT_EQ(face.pixels[0] >> 24, 0u);
    EXPECT_EQ(face.pixels[55], 0xffff0000);
}

TEST_F(PlayerProfile, WhatIsNoFaceIsTriedEverLessOften) {
    struct Case {
        const char* rule;
        int status;
        std::string body;
    };
    // The giant is one pixel wider than 2048, and the last body is a real picture cut off after
    // 200 bytes.
    const Case cases[] = {{"there is none", 404, ""},
                          {"it is no picture", 200, "<html>"},
                          {"it is a giant", 200, Blue(2049, 1)},
                          {"it ends too soon", 200, Blue(300, 300).substr(0, 200)}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        WeeklyLeaderboard::SignOutLocal();
        Asked().asked.clear();
        // Two letters of the rule make a different address for each case: "ti", "in", "ia" and
        // "is". A failure remembered for one address then cannot delay the first request of the
        // next.
        SignInWith(address + c.rule[0] + c.rule[6]);
        Show();
        // The waits of 2, 4 and 8 seconds add up to 14, so the loop ends before a fourth request.
        for (int second = 0; second < 14; ++second) {
            Answer(c.status, c.body);
            game.Run(1);
        }
        EXPECT_FALSE(ShowsFace());
        EXPECT_EQ(Asked().asked.size(), 3u) << "after 2 seconds and after 4 more; the next after 8";
        PlayerProfilePopup::Close();
        game.Run(0.3f);
    }
}

TEST_F(PlayerProfile, OnlySafeAddressesAreAsked) {
    // An empty address, plain http, a local file and a bare word must all be turned down before a
    // request is made.
    for (const char* const other : {"", "http://example.org/face", "file:///etc/hostname", "face"}) {
        SCOPED_TRACE(other);
        SignInWith(other);
        Show();
        EXPECT_TRUE(Asked().asked.empty());
        EXPECT_FALSE(ShowsFace());
        PlayerProfilePopup::Close();
        game.Run(0.3f);
    }
}

}  // namespace
