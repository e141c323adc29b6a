/*
 * Connects the weekly board to the device's games service. Signing in first activates the service,
 * then runs a chain of tries, silent or interactive, which ends in one answer to the caller. Load
 * sends two queries that share one Loading; the last answer or the timeout, whichever comes first,
 * delivers the result. Until activation has succeeded nobody counts as signed in, and Submit does
 * nothing.
 */
#include "game/online/leaderboard/weekly_leaderboard_play_games.h"

#include <limits>

#include "engine/assets/assets.h"
#include "engine/assets/text_asset.h"
#include "engine/core/log.h"
#include "engine/window/screen.h"
#include "game/online/leaderboard/weekly_leaderboard.h"

namespace game {

// The name under which the service knows the board.
static std::string BoardId() {
    const TextAsset* const file = Assets::Find<TextAsset>("WeeklyBoardId");
    const std::string text = file ? file->Text() : "";
    // Takes the first line, so a line break at the end of the file doesn't get into the name.
    // Without a break the whole text is used, and without a file the name is empty.
    return text.substr(0, text.find_first_of("\r\n"));
}

WeeklyLeaderboardPlayGames::WeeklyLeaderboardPlayGames() {
    // The listener holds its own share of the flag and not this object, so it may outlive it.
    Screen::FocusChanged().Add({[hasFocus = _hasFocus](bool focus) { *hasFocus = focus; }});
}

bool WeeklyLeaderboardPlayGames::ActivateSdk() {
    // Success is remembered; a failure is tried again at the next call.
    if (!_activated) _activated = GamesService::Get().Activate();
    return _activated;
}

bool WeeklyLeaderboardPlayGames::IsSignedIn() {
    return _activated && GamesService::Get().SignedIn();
}
GamesService::Player WeeklyLeaderboardPlayGames::Player() {
    return _activated ? GamesService::Get().SignedIn().value_or(GamesService::Player()) : GamesService::Player();
}
std::string WeeklyLeaderboardPlayGames::PlayerId() {
    return Player().id;
}
std::string WeeklyLeaderboardPlayGames::PlayerName() {
    return Player().name;
}
std::string WeeklyLeaderboardPlayGames::AvatarUrl() {
    return Player().pictureAddress;
}

void WeeklyLeaderboardPlayGames::Submit(int floor) {
    if (IsSignedIn()) GamesService::Get().ReportScore(BoardId(), floor);
}

// ---- signing in

void WeeklyLeaderboardPlayGames::SignIn(bool interactive, Done done) {
    // The first outcome counts, whatever the service still says afterwards.
    const auto once = [first = std::make_shared<Done>(std::move(done))](bool isSignedIn) {
        // All copies of this lambda share the one function. It is taken out before it is called,
        // so a second answer finds nothing, even one that comes during the call.
        if (const Done call = std::exchange(*first, nullptr)) call(isSignedIn);
    };
    if (!ActivateSdk()) return once(false);
    if (!interactive) return SilentSignIn(0, once);
    // Set once for the whole chain, so the 20 seconds cover all tries and waits together.
    _interactiveStartedAt = GameClock::RealtimeAsDouble();
    InteractiveSignIn(0, /*sawUi*/ false, once);
}

// Later tries are nobody's call any more who would notice that they fail.
void WeeklyLeaderboardPlayGames::AskToSignIn(bool interactive, const Done& answer) {
    try {
        GamesService::Get().SignIn(interactive, answer);
    } catch (const std::exception& error) {
        WeeklyLeaderboard::ReportBackendError("SignIn", error);
        // An exception counts as a plain no, so the chain of tries goes on or ends as usual.
        answer(false);
    }
}

void WeeklyLeaderboardPlayGames::SilentSignIn(size_t attempt, Done done) {
    AskToSignIn(/*interactive*/ false, [=, this](bool isSignedIn) {
        // Three delays make four tries: at once, then after 1.5, 3 and 5 more seconds. The check
        // also keeps the index inside the array.
        if (isSignedIn || attempt == std::size(SilentRetryDelays)) return done(isSignedIn);
        AnswerAfter(SilentRetryDelays[attempt], [=, this] { SilentSignIn(attempt + 1, done); });
    });
}

// The service says "no" when it was not ready to ask, and when the player sent its window away. The first is worth
// another try, the second is an answer; so what matters is whether there was a window.
void WeeklyLeaderboardPlayGames::InteractiveSignIn(size_t attempt, bool sawUi, Done done) {
    // Looked at before each try and each poll; a question the service is still working on isn't
    // cut short.
    if (GameClock::RealtimeAsDouble() - _interactiveStartedAt > InteractiveTimeout) return done(false);
    // Something is in front of the game. Asking waits, looks again every 0.4 seconds and uses up
    // no try, but the next "no" will be final.
    if (!*_hasFocus) {
        AnswerAfter(InteractivePollSeconds, [=, this] { InteractiveSignIn(attempt, /*sawUi*/ true, done); });
        return;
    }
    AskToSignIn(/*interactive*/ true, [=, this, began = GameClock::RealtimeAsDouble()](bool isSignedIn) {
        // Five tries at most, so attempt is 0 to 3 when it picks one of the four delays below.
        if (isSignedIn || sawUi || attempt + 1 == InteractiveMaxTries) return done(isSignedIn);
        // An answer after 0.3 seconds with the focus still here means no window. After 1.2 seconds
        // or without focus there was one; one more try follows, and its "no" is final.
        const bool uiShown = !*_hasFocus || GameClock::RealtimeAsDouble() - began >= InteractiveUiSeconds;
        RetryAfter(InteractiveRetryDelays[attempt],
                   [=, this](bool paused) { InteractiveSignIn(attempt + 1, paused || uiShown, done); });
    });
}

void WeeklyLeaderboardPlayGames::RetryAfter(float seconds, std::function<void(bool)> next) {
    AnswerAfter(seconds, [=, began = GameClock::RealtimeAsDouble()] {
        // A wait that lasted over a second longer than ordered means the game was paused. For 0.5
        // seconds the limit is 1.5.
        next(GameClock::RealtimeAsDouble() - began > seconds + PauseDetectSlackSeconds);
    });
}

// ---- the board

struct WeeklyLeaderboardPlayGames::Loading {
    LeaderboardLoadResult result{.ok = true};
    // One for each query. It starts at 2, so a first query that answers at once can't finish the
    // load alone.
    int pending = 2;
    std::function<void(const LeaderboardLoadResult&)> done;  // none once it was called

    // Empties done before calling it; the timer and late answers see that and leave.
    void Finish() { std::exchange(done, nullptr)(result); }
};

// A forged number must stay one that nobody can have, not wrap around into a good one.
static int Saturated(int64_t value) {
    using Whole = std::numeric_limits<int>;
    // A score of 3000000000 becomes 2147483647; a plain cast could make it negative or small.
    return static_cast<int>(std::clamp<int64_t>(value, Whole::min(), Whole::max()));
}

static std::vector<LeaderboardEntry> Parse(const GamesService::Page& page) {
    std::vector<LeaderboardEntry> entries;
    for (const GamesService::Row& row : page.rows)
        entries.push_back(
            {.id = row.player.id, .name = row.player.name, .floor = Saturated(row.score), .rank = Saturated(row.rank)});
    return entries;
}

void WeeklyLeaderboardPlayGames::Load(int topCount, int aroundCount,
                                      std::function<void(const LeaderboardLoadResult&)> done) {
    const auto loading = std::make_shared<Loading>();
    loading->done = std::move(done);
    // The timer isn't stopped when the load ends; it keeps Loading alive until it fires and finds
    // done empty.
    AnswerAfter(LoadTimeoutSeconds, [loading] {
        if (!loading->done) return;
        Log::Warning("[WeeklyLeaderboard] load timeout (" + std::to_string(loading->pending) +
                     " truy van chua tra ve)");
        // Rows of a half that did arrive are not used, since TakeBoard takes them only from a good
        // result.
        loading->result.ok = false;
        loading->Finish();
    });
    Query(loading, GamesService::Part::Top, topCount);
    Query(loading, GamesService::Part::AroundPlayer, aroundCount);
}

void WeeklyLeaderboardPlayGames::Query(const std::shared_ptr<Loading>& loading, GamesService::Part part, int rows) {
    const std::string name = part == GamesService::Part::Top ? "top scores" : "scores around the player";
    const auto take = [loading, part](const std::optional<GamesService::Page>& page) {
        if (!loading->done) return;
        LeaderboardLoadResult& result = loading->result;
        if (page) {
            (part == GamesService::Part::Top ? result.top : result.around) = Parse(*page);
            // Both pages bring a total and the larger counts: 480 and 500 give 500.
            result.total = std::max(result.total, page->total);
        } else {
            // One failed half spoils the whole result, yet the other is still waited for.
            result.ok = false;
        }
        if (--loading->pending == 0) loading->Finish();
    };
    try {
        GamesService::Get().LoadWeek(BoardId(), part, rows, [=](const std::optional<GamesService::Page>& page) {
            if (!page) Log::Warning("[WeeklyLeaderboard] " + name + " failed: ?");  // the service doesn't say why
            take(page);
        });
    } catch (const std::exception& error) {
        Log::Warning("[WeeklyLeaderboard] " + name + " threw: " + error.what());
        // Counts as an answer too; otherwise pending would not reach 0 and the caller would wait
        // for the timeout.
        take(std::nullopt);
    }
}

}  // namespace game
