// How patient we are with a games service that fails, keeps silent or asks the player.
#include "game/online/leaderboard/weekly_leaderboard_play_games.h"

#include "engine/window/screen.h"
#include "tests/game/online/leaderboard/race.h"

using namespace game;

namespace {

// Tests the backend without the client on top of it. The service is put in place before the
// backend is made, and the test that takes the service away makes a new backend too.
class WeeklyBackend : public tests::Race {
protected:
    WeeklyBackend() {
        Start();
        engine::GamesService::Use(std::make_unique<Service>());
        backend = std::make_unique<WeeklyLeaderboardPlayGames>();
    }
    // Says no after so many seconds, again and again: how often was it asked until we gave up?
    int CountTries(bool interactive, float secondsToSayNo) {
        // Each turn lets one question stand for the given time and then refuses it, while frames
        // without a question just pass. However often the backend asks, its caller must hear a
        // single no. The count stops at 20 for a backend that would go on asking.
        int tries = 0;
        std::vector<bool> answers;
        backend->SignIn(interactive, [&](bool isSignedIn) { answers.push_back(isSignedIn); });
        while (answers.empty() && tries < 20) {
            if (Games().signIns.empty()) {
                World().Frame(0.1f);
                continue;
            }
            ++tries;
            World().Run(secondsToSayNo, 0.1f);
            AnswerSignIn(false);
        }
        EXPECT_EQ(answers, std::vector<bool>{false});
        return tries;
    }

    std::unique_ptr<WeeklyLeaderboardPlayGames> backend;
    std::vector<LeaderboardLoadResult> boards;
    void Load() {
        backend->Load(10, 25, [&](const LeaderboardLoadResult& result) { boards.push_back(result); });
    }
};

TEST_F(WeeklyBackend, AsksAgainUntilThePlayerHasSeenTheQuestion) {
    // What counts is how long a refusal took: after 0.3 seconds it asks five times in all, after
    // 1.5 twice, after 21 once. When it is not interactive it asks four times.
    EXPECT_EQ(CountTries(/*interactive*/ false, 0), 4);
    EXPECT_EQ(CountTries(/*interactive*/ true, 0.3f), 5) << "no window can have been there";
    EXPECT_EQ(CountTries(/*interactive*/ true, 1.5f), 2) << "he may have sent it away: once more, to be sure";
    EXPECT_EQ(CountTries(/*interactive*/ true, 21), 1) << "he had time enough";

    // Without focus the question waits, and it is asked soon after focus is back.
    engine::Screen::FocusChanged().Raise(false);  // the service's window is in front
    int answers = 0;
    backend->SignIn(/*interactive*/ true, [&](bool isSignedIn) { answers += isSignedIn; });
    World().Run(3, 0.1f);
    EXPECT_TRUE(Games().signIns.empty());
    engine::Screen::FocusChanged().Raise(true);
    World().Run(0.5f, 0.1f);
    World().Run(30, 0.1f);
    // Kept as a copy, so that the same answer can be given a second time below.
    const auto answer = Games().signIns.at(0);
    AnswerSignIn();
    EXPECT_EQ(answers, 1) << "who takes his time is welcome";
    answer(true);
    EXPECT_EQ(answers, 1) << "the service says it twice";

    Games().isThere = false;
    backend = std::make_unique<WeeklyLeaderboardPlayGames>();
    EXPECT_EQ(CountTries(/*interactive*/ true, 0), 0) << "this device has no such service";
    EXPECT_FALSE(backend->IsSignedIn());
}

TEST_F(WeeklyBackend, ABoardNeedsBothPagesInTime) {
    Load();
    AnswerBoard({{"ana", 30, 1}}, 7);
    ASSERT_EQ(boards.size(), 1u);
    EXPECT_TRUE(boards[0].ok);
    EXPECT_EQ(boards[0].total, 7);
    // AnswerBoard gives both questions the same rows, so the two lists must agree.
    EXPECT_EQ(boards[0].top, boards[0].around);

    Load();
    // One page without the other is no board, though both questions were answered.
    Games().questions[0].answer(std::nullopt);
    Games().questions[1].answer(Page{});
    ASSERT_EQ(boards.size(), 2u);
    EXPECT_FALSE(boards[1].ok);
    Games().questions.clear();

    Load();
    Games().questions[0].answer(Page{});
    // The wait ends between 11.5 and 12.5 seconds: this run stops short of it, the next goes past.
    // The page that comes afterwards must not lead to another result.
    World().Run(11.5f, 0.1f);
    EXPECT_EQ(boards.size(), 2u);
    World().Run(1, 0.1f);
    ASSERT_EQ(boards.size(), 3u);
    EXPECT_FALSE(boards[2].ok);
    Games().questions[1].answer(Page{});
    EXPECT_EQ(boards.size(), 3u) << "too late";
}

}  // namespace
