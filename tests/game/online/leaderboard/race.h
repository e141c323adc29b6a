// Somebody in the race of the week, and a games service that answers when a test says so.
#pragma once

#include "engine/services/games_service.h"
#include "game/online/leaderboard/weekly_leaderboard.h"
#include "game/online/types.h"
#include "tests/game/save/saved.h"

namespace tests {

// Tests drive the board through static helpers, while the fake service stores each question until
// it is answered. That lets them look at the states in between, such as signing in or loading.
// Saved supplies the start of the program and the stored data.
class Race : public Saved {
protected:
    using Board = game::WeeklyLeaderboard;
    using State = Board::State;

    struct Service final : engine::GamesService {
        struct Question {
            Part part;
            std::function<void(std::optional<Page>)> answer;
        };
        bool Activate() override { return isThere; }
        std::optional<Player> SignedIn() override { return who; }
        void SignIn(bool, std::function<void(bool)> answer) override { signIns.push_back(std::move(answer)); }
        void ReportScore(const std::string&, int64_t score) override {
            reported.push_back(score);
            // Runs after the score is noted, so a test can step in while the board is still in the
            // middle of reporting.
            if (onReport) onReport();
        }
        void LoadWeek(const std::string&, Part part, int, std::function<void(std::optional<Page>)> answer) override {
            questions.push_back({part, std::move(answer)});
        }

        bool isThere = true;
        std::optional<Player> who;
        std::vector<std::function<void(bool)>> signIns;
        std::vector<Question> questions;
        std::vector<int64_t> reported;
        std::function<void()> onReport;
    };

    // Start comes later, in Open, so the types are already listed by then.
    Race() { types.push_back(game::ListOnlineTypes); }

    // The program begins. Who has signed in before does so again.
    void Open() {
        // The order matters: the service must be in place before Init, because a player who was
        // signed in before is signed in again there.
        Start();
        engine::GamesService::Use(std::make_unique<Service>());
        Board::Init();
    }
    static Service& Games() { return static_cast<Service&>(engine::GamesService::Get()); }

    static void AnswerSignIn(bool isSignedIn = true) {
        // The player is set before the callbacks run, so that a callback asking who has signed in
        // finds him. His name has blanks around it on purpose.
        if (isSignedIn) Games().who = {.id = "me", .name = " Me "};
        for (const auto& answer : std::exchange(Games().signIns, {})) answer(isSignedIn);
    }
    static void SignIn() {
        Board::SignIn();
        AnswerSignIn();
    }

    using Page = engine::GamesService::Page;
    struct Row {
        const char* id;
        int64_t score, rank;
    };
    // The same rows for both questions, as on a board with few players.
    static void AnswerBoard(const std::vector<Row>& rows, int64_t total) {
        Page page{.total = total};
        for (const Row& row : rows)
            page.rows.push_back({.player = {.id = row.id, .name = row.id}, .rank = row.rank, .score = row.score});
        // The questions are moved out first; those asked while answering stay for the next call.
        for (const Service::Question& question : std::exchange(Games().questions, {})) question.answer(page);
    }
    static void Load(const std::vector<Row>& rows, int64_t total) {
        Board::Refresh(/*force*/ true);
        AnswerBoard(rows, total);
    }

    // Reports levels one after the other: Climb(3) clears 1, 2 and 3 of chapter 0, and Climb(2, 0,
    // 4) goes on with 4 and 5. What the board returns about each step is dropped.
    static void Climb(int levels, int chapter = 0, int first = 1) {
        int from, to;
        Board::RecordLine line;
        for (int level = first; level < first + levels; ++level)
            Board::ReportLevelCleared(chapter, level, from, to, line);
    }
    // The week is stored along with the best, so that the number belongs to the current week and
    // not to an earlier one.
    static void SetWeekBest(int floors) {
        game::GamePrefs::SetInt(game::SavedKeys::boardWeek, Board::CurrentWeek());
        game::GamePrefs::SetInt(game::SavedKeys::boardWeekBest, floors);
    }
    // Everything that this week has brought was last week's.
    static void LetAWeekPass() { game::GamePrefs::SetInt(game::SavedKeys::boardWeek, Board::CurrentWeek() - 1); }
    static int Hammers() { return Profile().NumHammer(); }
};

}  // namespace tests
