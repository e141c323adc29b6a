/*
 * Takes the weekly leaderboard client through sign-in, loading and payment, with a games service
 * that keeps its questions until the test answers them. So a test can look at the state while an
 * answer is open, or give the answer too late. Sign-ins wait in Games().signIns and page loads in
 * Games().questions, two for a board, while World().Run moves the time on which the waits depend.
 * Hammers are compared with a number taken earlier in the test, and restored data plays the part
 * of a killed game.
 */
#include "engine/services/device.h"
#include "game/online/leaderboard/player_sign_in_reward.h"
#include "game/save/saved_keys.h"
#include "tests/game/online/leaderboard/race.h"

using namespace game;

namespace {

using WeeklyClient = tests::Race;

// Put in with Device::Use, it makes a forced Refresh fail at once; Use(nullptr) takes it out
// again.
struct Offline final : engine::Device {
    std::string Model() override { return ""; }
    int MemoryMegabytes() override { return 1000; }
    int ProcessorCount() override { return 1; }
    int64_t MillisecondsSinceBoot() override { return 0; }
    bool IsOnline() override { return false; }
};

TEST_F(WeeklyClient, TellsItsScreensHowThingsStand) {
    Start();
    EXPECT_EQ(Board::CurrentState(), State::Unavailable);
    Open();
    EXPECT_TRUE(Games().signIns.empty()) << "who has never joined is not signed in behind his back";
    EXPECT_EQ(Board::CurrentState(), State::NotSignedIn);
    Board::SignIn();
    Board::SignIn();
    EXPECT_EQ(Games().signIns.size(), 1u);
    EXPECT_TRUE(Board::IsSigningIn());
    AnswerSignIn();
    EXPECT_FALSE(Board::IsSigningIn());
    EXPECT_EQ(Board::PlayerName(), "Me");
    EXPECT_EQ(Board::CurrentState(), State::Loading);
    AnswerBoard({{"ana", 30, 1}}, 1);
    EXPECT_EQ(Board::CurrentState(), State::Ready);
    EXPECT_EQ(Board::Top(5).size(), 1u);
    Board::Refresh(/*force*/ false);
    EXPECT_TRUE(Games().questions.empty()) << "once a minute is enough";
    World().Run(61, 0.1f);
    Board::Refresh(/*force*/ false);
    EXPECT_EQ(Games().questions.size(), 2u);
    // The list is taken out first, as an answer may lead to new questions while we go through the
    // old ones.
    for (const auto& question : std::exchange(Games().questions, {})) question.answer(std::nullopt);
    EXPECT_EQ(Board::CurrentState(), State::Ready) << "the board of a moment ago is better than none";

    Open();
    EXPECT_EQ(Board::CurrentState(), State::Loading) << "he is signed in again";
    AnswerSignIn();
    EXPECT_EQ(Board::CurrentState(), State::Ready) << "with the board that was kept";
    Board::SignOutLocal();
    EXPECT_EQ(Board::CurrentState(), State::NotSignedIn);
    EXPECT_EQ(Board::PlayerId(), "");
    SignIn();
    engine::Device::Use(std::make_unique<Offline>());
    Games().questions.clear();
    // The load begun by SignIn has lost its questions. 16 seconds let it run out, so that the next
    // state comes from the next Refresh.
    World().Run(16, 0.1f);
    Board::Refresh(/*force*/ true);
    EXPECT_EQ(Board::CurrentState(), State::Failed);
    engine::Device::Use(nullptr);
    Board::Refresh(/*force*/ true);
    EXPECT_EQ(Board::CurrentState(), State::Loading);
}

TEST_F(WeeklyClient, AnAnswerThatComesTooLateIsNobodys) {
    Open();
    SignIn();
    Board::SignOutLocal();
    AnswerBoard({{"me", 30, 1}}, 100);
    EXPECT_FALSE(Settings::HasKey(SavedKeys::boardSnapshot)) << "he has signed out";

    SignIn();
    const auto lost = std::exchange(Games().questions, {});
    // The lost load runs out, then a new one puts a total of 1 on the board, which the late 7 must
    // not replace.
    World().Run(16, 0.1f);
    Load({{"ana", 30, 1}}, 1);
    for (const auto& question : lost) question.answer(Page{.total = 7});
    EXPECT_EQ(Board::Total(), 1) << "another question was asked meanwhile";

    Board::SignOutLocal();
    Board::SignIn();
    // Signed out while the question was open: the yes that follows must not sign him in.
    Board::SignOutLocal();
    AnswerSignIn();
    EXPECT_FALSE(Board::IsSignedIn());
}

TEST_F(WeeklyClient, TheFirstSignInPaysOnce) {
    Open();
    const int before = Hammers();
    Board::SignIn();
    // A refusal is asked about again, so we say no until the client gives up.
    while (Board::IsSigningIn()) {
        AnswerSignIn(false);
        World().Run(0.1f);
    }
    EXPECT_TRUE(Board::LastSignInFailed());
    EXPECT_EQ(Hammers(), before);
    Disk disk;
    // A copy of the disk, made while the change is being told, is what a kill at that moment would
    // leave. The payment and its mark must both be in it: with the mark alone he would end at
    // before, with the hammers alone at before + 4.
    Board::Changed().Add({[&] {
        if (Board::IsSignedIn()) disk = DiskNow();
    }});
    SignIn();
    EXPECT_EQ(Hammers(), before + 2);
    Restore(disk);
    Open();
    Board::SignOutLocal();
    SignIn();
    EXPECT_EQ(Hammers(), before + 2) << "killed as soon as it was told, and signed in again";
}

TEST_F(WeeklyClient, NothingIsPaidIntoAGameOfWhichNothingStays) {
    Open();
    SetWeekBest(30);
    const std::vector<Row> first = {{"me", 30, 1}, {"ana", 27, 2}};
    const int before = Hammers();
    Board::SignIn();
    // Both answers arrive inside the sandbox, where a payment would be lost with it. So it is put
    // off, and nothing is marked as claimed.
    GamePrefs::BeginSandbox();
    AnswerSignIn();
    AnswerBoard(first, 100);
    EXPECT_EQ(Hammers(), before);
    GamePrefs::EndSandbox();
    EXPECT_EQ(Hammers(), before);
    EXPECT_FALSE(PlayerSignInReward::Claimed());
    Open();  // whatever happens in between
    AnswerSignIn();
    AnswerBoard(first, 100);
    EXPECT_EQ(Hammers(), before + 2 + 2 + 5) << "for signing in, and for the top 25 and 10 %";
    Load(first, 100);
    EXPECT_EQ(Hammers(), before + 9);
}

TEST_F(WeeklyClient, ANewWeekOwesNothingForTheOldOne) {
    Open();
    SetWeekBest(30);
    SignIn();
    // Taken after SignIn, so the two hammers for signing in are not counted.
    const int before = Hammers();
    const size_t reports = Games().reported.size();
    // The load is still open when the week ends. Its rows belong to the old week and may not pay
    // him, rank him or cause a report.
    LetAWeekPass();
    AnswerBoard({{"me", 30, 1}, {"ana", 27, 2}}, 100);
    EXPECT_EQ(Hammers(), before);
    EXPECT_EQ(Games().reported.size(), reports);
    EXPECT_EQ(Board::MyRank(), 0);
}

TEST_F(WeeklyClient, ADesktopShowsThePlayerAlone) {
    Start();
    Board::Init();
    Climb(2);
    Board::SignIn();
    World().Run(2);
    ASSERT_EQ(Board::Top(10).size(), 1u);
    EXPECT_EQ(Board::Top(10)[0].id, Board::PlayerId());
    EXPECT_EQ(Board::Top(10)[0].floor, 6);
    EXPECT_EQ(Board::ReviveLineText(), "You're <color=#FFD23F>#1</color> this week. Stay on top!");
}

TEST_F(WeeklyClient, AScoreThatTheBoardHasLostIsSentAgain) {
    Open();
    Climb(2);
    EXPECT_TRUE(Games().reported.empty());
    SignIn();
    EXPECT_EQ(Games().reported, std::vector<int64_t>{6});
    // The board knows 3 of his 6 floors, so the 6 is sent again.
    AnswerBoard({{"me", 3, 1}}, 1);
    EXPECT_EQ(Games().reported, (std::vector<int64_t>{6, 6}));
    Climb(1, 1);
    EXPECT_EQ(Games().reported.back(), 9);
}

TEST_F(WeeklyClient, ADamagedBoardIsNone) {
    const std::string week = std::to_string(Board::CurrentWeek());
    const std::pair<const char*, std::string> cases[] = {
        {"no record", "[1, 2"},
        {"of no time that there is", R"({"week": )" + week + R"(, "fetchedUtcTicks": 9223372036854775807})"},
        {"of another week", R"({"week": 5, "fetchedUtcTicks": 1})"},
    };
    for (const auto& [rule, text] : cases) {
        SCOPED_TRACE(rule);
        Start();
        Settings::SetString(SavedKeys::boardSnapshot, text);
        Open();
        EXPECT_FALSE(Board::CurrentSnapshot());
        // An unforced Refresh waits a minute after the last fetch, and a time in the future would
        // stretch that wait.
        EXPECT_LT(Board::LastFetchUtc(), UtcTime());
    }
    Start();
    // -5 is below zero and 421 above the last milestone of 420. Such rows are dropped one by one,
    // and the row with 7 stays.
    Settings::SetString(SavedKeys::boardSnapshot, R"({"week": )" + week + R"(, "fetchedUtcTicks": 1, "top": [
        {"id": "a", "floor": -5}, {"id": "b", "floor": 7, "rank": 1}, {"id": "c", "floor": 421}]})");
    Open();
    ASSERT_EQ(Board::Top(10).size(), 1u);
    EXPECT_EQ(Board::Top(10)[0].id, "b");
}

}  // namespace
