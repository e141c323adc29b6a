/*
 * Holds the weekly board for the rest of the game: one shared state keeps the backend, the last
 * loaded snapshot, the sign-in flags and the counters that tell current answers from old ones.
 * Init comes first, since it makes the backend that Ask needs. A successful sign-in ends in a
 * forced Refresh, which submits the week's best, asks for the rows and hands them to TakeBoard,
 * which saves them, pays rewards and looks whether the score must be sent again. Calls to the
 * backend go through Ask, so its exceptions end there, and Changed tells listeners to read the
 * state anew.
 */
#include <cmath>
#include <memory>

#include "engine/assets/json.h"
#include "engine/core/log.h"
#include "engine/core/per_program.h"
#include "engine/core/time.h"
#include "engine/services/device.h"
#include "engine/storage/settings.h"
#include "game/foundation/extensions/string_extensions.h"
#include "game/maths/date_time.h"
#include "game/online/ads_toast.h"
#include "game/online/firebase_init.h"
#include "game/online/leaderboard/player_sign_in_reward.h"
#include "game/online/leaderboard/weekly_leaderboard.h"
#include "game/online/leaderboard/weekly_leaderboard_play_games.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"

namespace game {

using namespace std::chrono;

// The two hard timeouts are longer than the backend's own 12 and 20 seconds, so normally its
// answer comes first and these only free a flag that got stuck.
static constexpr float RefreshInterval = 60, LoadHardTimeout = 15, SignInHardTimeout = 25;  // seconds

struct WeeklyLeaderboardState {
    std::unique_ptr<IWeeklyLeaderboardBackend> _backend;  // none before the start
    std::optional<LeaderboardSnapshot> _snapshot;         // perhaps an older week's
    // While _silentPending is set, CurrentState says Loading instead of NotSignedIn.
    bool _loading = false, _silentPending = false, _lastLoadFailed = false;
    bool _localSignedOut = false, _signingIn = false, LastSignInFailed = false;
    // These are values of Time::UnscaledNow. _nextRefreshAt holds back unforced refreshes only.
    double _nextRefreshAt = 0, _loadStartedAt = 0, _signInStartedAt = 0;
    bool _initialized = false, _backendErrorLogged = false;
    Event<> Changed;

    // They number the questions. An answer is nobody's any more when another board was asked for since, or when the
    // player has signed out.
    int load = 0, session = 0;
};
static PerProgram<WeeklyLeaderboardState> state;

Event<>& WeeklyLeaderboard::Changed() {
    return state.Changed;
}

void WeeklyLeaderboard::ReportBackendError(const char* where, const std::exception& error) {
    // Only the first error of a run is logged; the flag is not reset, so a service that fails on
    // every call doesn't flood the log.
    if (std::exchange(state._backendErrorLogged, true)) return;
    Log::Error(std::string("[WeeklyLeaderboard] Backend loi tai ") + where + ": " + error.what() +
               " - bang tuan tam tat, game van choi binh thuong.");
}

// Whatever the service does, the game goes on. False when it failed, or when there is none.
template <class Call>
static bool Ask(const char* where, Call&& call) {
    if (!state._backend) return false;
    try {
        call(*state._backend);
        // True says that the call came back without throwing. For SignIn and Load the outcome
        // itself arrives later, through the callback.
        return true;
    } catch (const std::exception& error) {
        WeeklyLeaderboard::ReportBackendError(where, error);
        return false;
    }
}

// ---- what is kept

static void SanitizeEntries(std::vector<LeaderboardEntry>& list) {
    // Both ends are allowed: a row with 0 floors or with exactly MaxWeeklyFloors stays, one floor
    // more and it goes.
    const auto removed = std::erase_if(list, [](const LeaderboardEntry& entry) {
        return entry.floor < 0 || entry.floor > WeeklyLeaderboard::MaxWeeklyFloors;
    });
    if (removed > 0)
        Log::Info("[WeeklyLeaderboard] loai bo " + std::to_string(removed) +
                  " dong diem bat thuong (floor < 0 hoac > " + std::to_string(WeeklyLeaderboard::MaxWeeklyFloors) +
                  ") khoi bang tuan");
}

// The text is read into a local snapshot first, so whatever throws on the way leaves the state as
// it was.
static void LoadSnapshot() try {
    const std::string text = Settings::GetString(SavedKeys::boardSnapshot);
    if (text.empty()) return;
    LeaderboardSnapshot snapshot;
    FromJson(text, snapshot);
    // LastFetchUtc dereferences the converted time without asking, so a snapshot whose ticks can't
    // be converted must not get past here.
    if (!FromTicks(snapshot.fetchedUtcTicks)) return;
    SanitizeEntries(snapshot.top);
    SanitizeEntries(snapshot.around);
    // The week isn't compared here; CurrentSnapshot hides a board of another week.
    state._snapshot = std::move(snapshot);
} catch (const std::exception&) {
    return;  // the next load brings another one
}

void WeeklyLeaderboard::Init() {
    if (std::exchange(state._initialized, true)) return;
    // Must be read before the silent sign-in below, which gives up when the player has signed out.
    state._localSignedOut = Settings::GetInt(SavedKeys::boardSignedOut) == 1;
    MigrateScoreModel();
    state._backend = std::make_unique<WeeklyLeaderboardPlayGames>();
    LoadSnapshot();
    // The key is set by a successful EndSignIn and deleted by SignOutLocal, so the service is
    // asked at the start only for somebody who wanted it.
    if (Settings::GetInt(SavedKeys::boardOptedIn) == 1) StartSilentSignIn();
}

// ---- who the player is

bool WeeklyLeaderboard::IsAvailable() {
    return state._backend != nullptr;
}
bool WeeklyLeaderboard::IsLocallySignedOut() {
    return state._localSignedOut;
}
bool WeeklyLeaderboard::LastSignInFailed() {
    return state.LastSignInFailed;
}
void WeeklyLeaderboard::SetLastSignInFailed(bool value) {
    state.LastSignInFailed = value;
}

// A local sign-out outweighs what the service says: the backend isn't even asked. No backend, or
// one that throws, counts as signed out.
bool WeeklyLeaderboard::SafeIsSignedIn() {
    bool isSignedIn = false;
    if (!state._localSignedOut) Ask("IsSignedIn", [&](auto& backend) { isSignedIn = backend.IsSignedIn(); });
    return isSignedIn;
}

// One way for the three getters, which differ only in the member pointer. The text stays empty
// when nobody is signed in or the backend fails.
static std::string OfPlayer(const char* what, std::string (IWeeklyLeaderboardBackend::*get)()) {
    std::string text;
    if (WeeklyLeaderboard::IsSignedIn()) Ask(what, [&](auto& backend) { text = (backend.*get)(); });
    return text;
}
std::string WeeklyLeaderboard::PlayerId() {
    return OfPlayer("PlayerId", &IWeeklyLeaderboardBackend::PlayerId);
}
std::string WeeklyLeaderboard::PlayerName() {
    return StringExtensions::Trim(OfPlayer("PlayerName", &IWeeklyLeaderboardBackend::PlayerName));
}
std::string WeeklyLeaderboard::AvatarUrl() {
    return OfPlayer("AvatarUrl", &IWeeklyLeaderboardBackend::AvatarUrl);
}

void WeeklyLeaderboard::PrepareSignIn() {
    if (!IsSignedIn()) Ask("Prepare", [](auto& backend) { backend.Prepare(); });
}

// Asking also clears a flag that got stuck. With a start at 100 it is still true at 125 and false
// just after; then SignIn can be tried again.
bool WeeklyLeaderboard::IsSigningIn() {
    if (Time::UnscaledNow() - state._signInStartedAt > SignInHardTimeout) state._signingIn = false;
    return state._signingIn;
}

void WeeklyLeaderboard::StartSilentSignIn() {
    if (state._localSignedOut) return;
    // The session is copied when the question is asked. SignOutLocal raises the number, so an
    // answer from before the sign-out no longer matches and changes nothing.
    const auto end = [session = state.session](bool isSignedIn) {
        if (session != state.session) return;
        state._silentPending = false;
        state.Changed.Raise();
        if (isSignedIn) Refresh(/*force*/ true);
    };
    state._silentPending = true;
    state.Changed.Raise();
    // If the call itself fails, no callback can be counted on, so it is answered here; otherwise
    // _silentPending would stay set.
    if (!Ask("SignIn(silent)", [&](auto& backend) { backend.SignIn(/*interactive*/ false, end); })) end(false);
}

void WeeklyLeaderboard::SignIn() {
    if (!IsAvailable() || IsSigningIn() || IsSignedIn()) return;
    state._signingIn = true;
    state._signInStartedAt = Time::UnscaledNow();
    state.LastSignInFailed = false;
    state.Changed.Raise();
    // _localSignedOut is left alone until EndSignIn hears a yes, so a failed try doesn't undo an
    // earlier sign-out.
    const auto end = [session = state.session](bool isSignedIn) {
        if (session == state.session) EndSignIn(isSignedIn);
    };
    if (Ask("SignIn", [&](auto& backend) { backend.SignIn(/*interactive*/ true, end); })) return;
    state._signingIn = false;
    state.LastSignInFailed = true;
    state.Changed.Raise();
}

// False when there was nothing to grant; EndSignIn then shows the toast without the hammers.
static bool GrantSignInReward() {
    if (!PlayerSignInReward::TryGrant()) return false;
    AdsToast::Show("SIGNED IN!  +" + std::to_string(PlayerSignInReward::HammerReward) + " HAMMERS");
    return true;
}

void WeeklyLeaderboard::EndSignIn(bool isSignedIn) {
    state._signingIn = false;
    state.LastSignInFailed = !isSignedIn;
    if (isSignedIn) {
        // Has to be cleared before the Refresh below, because SafeIsSignedIn answers false as long
        // as it is set.
        state._localSignedOut = false;
        Settings::DeleteKey(SavedKeys::boardSignedOut);
        Settings::SetInt(SavedKeys::boardOptedIn, 1);
        if (!GrantSignInReward()) AdsToast::Show("SIGNED IN!");
        Settings::SaveMeanwhile();
    }
    FirebaseInit::PostEventCustom(isSignedIn ? "lb_sign_in_success" : "lb_sign_in_fail");
    state.Changed.Raise();
    // Forced, since an earlier load may have moved _nextRefreshAt up to 60 seconds ahead.
    if (isSignedIn) Refresh(/*force*/ true);
}

// Signs out in this game only; the service isn't told. What it still answers to earlier questions
// is dropped.
void WeeklyLeaderboard::SignOutLocal() {
    state._localSignedOut = true;
    state._snapshot.reset();
    state._loading = state._silentPending = state._signingIn = state._lastLoadFailed = false;
    // This number guards TakeBoard, the next one both kinds of sign-in, so both must move on.
    ++state.load;
    ++state.session;
    Settings::SetInt(SavedKeys::boardSignedOut, 1);
    Settings::DeleteKey(SavedKeys::boardOptedIn);
    // Otherwise LoadSnapshot would bring the old rows back at the next start.
    Settings::DeleteKey(SavedKeys::boardSnapshot);
    Settings::SaveMeanwhile();
    state.Changed.Raise();
}

// ---- the board

WeeklyLeaderboard::State WeeklyLeaderboard::CurrentState() {
    if (!IsAvailable()) return State::Unavailable;
    if (!IsSignedIn()) return state._silentPending ? State::Loading : State::NotSignedIn;
    // Comes before the failure, so rows of this week stay on show when a later load fails.
    if (CurrentSnapshot()) return State::Ready;
    // Signed in but not asked yet also counts as Loading; Failed needs a failed load and none
    // under way.
    return state._lastLoadFailed && !state._loading ? State::Failed : State::Loading;
}

bool WeeklyLeaderboard::IsLoading() {
    return state._loading;
}

// Null as soon as the week turns, though the old snapshot is still kept. The pointer leads into
// the state, which TakeBoard overwrites and SignOutLocal empties, so don't hold on to it.
const LeaderboardSnapshot* WeeklyLeaderboard::CurrentSnapshot() {
    return state._snapshot && state._snapshot->week == CurrentWeek() ? &*state._snapshot : nullptr;
}

UtcTime WeeklyLeaderboard::LastFetchUtc() {
    const LeaderboardSnapshot* const board = CurrentSnapshot();
    return *FromTicks(board ? board->fetchedUtcTicks : 0);
}

std::vector<LeaderboardEntry> WeeklyLeaderboard::Top(int count) {
    const LeaderboardSnapshot* const board = CurrentSnapshot();
    if (!board) return {};
    // With 20 rows, a count of 50 gives 20 and a count of -1 gives none.
    const auto last = board->top.begin() + std::clamp<std::ptrdiff_t>(count, 0, std::ssize(board->top));
    return {board->top.begin(), last};
}

void WeeklyLeaderboard::SafeSubmit(int floor) {
    if (IsAvailable()) Log::Debug("[WeeklyLeaderboard] submit floor=" + std::to_string(floor));
    Ask("Submit", [&](auto& backend) { backend.Submit(floor); });
}

void WeeklyLeaderboard::Refresh(bool force) {
    const double now = Time::UnscaledNow();
    // Gives up a load that is over its time and goes on, so the same call can start the next one.
    // The raised number turns away the late answer.
    if (state._loading && now - state._loadStartedAt > LoadHardTimeout) {
        Log::Warning("[WeeklyLeaderboard] load qua 15s chua xong -> mo khoa de thu lai.");
        state._loading = false;
        state._lastLoadFailed = true;
        ++state.load;
    }
    // Force skips the waiting time but not a load under way. After a load begun at 100, unforced
    // calls do nothing until 160.
    if (state._loading || !IsSignedIn() || (!force && now < state._nextRefreshAt)) return;
    // Returns before _nextRefreshAt is moved, so being offline costs no waiting time.
    if (!Device::Get().IsOnline()) {
        state._lastLoadFailed = true;
        state.Changed.Raise();
        return;
    }
    state._loading = true;
    state._nextRefreshAt = now + RefreshInterval;
    state._loadStartedAt = now;
    const int load = ++state.load;
    state.Changed.Raise();
    // Sent ahead of the question for the rows, so that the service has the newest score first.
    if (WeekBest() > 0) SafeSubmit(WeekBest());
    // The week is noted when asking. If it turns before the answer comes, the rows are filed under
    // the old one and CurrentSnapshot doesn't show them.
    const auto end = [load, week = CurrentWeek()](const LeaderboardLoadResult& result) {
        if (load == state.load) TakeBoard(week, result);
    };
    // A call that threw gets an empty result by the same way, which also releases _loading.
    if (!Ask("Load", [&](auto& backend) { backend.Load(TopCount, AroundCount, end); })) end({});
}

void WeeklyLeaderboard::TakeBoard(int week, const LeaderboardLoadResult& result) {
    state._loading = false;
    // A failed load leaves the earlier snapshot in place.
    state._lastLoadFailed = !result.ok;
    const LeaderboardEntry* me = nullptr;
    if (result.ok) {
        LeaderboardSnapshot& board = state._snapshot.emplace();
        board = {.week = week,
                 .fetchedUtcTicks = ToTicks(floor<milliseconds>(system_clock::now())),
                 .total = result.total,
                 .me = PlayerId(),
                 .top = result.top,
                 .around = result.around};
        SanitizeEntries(board.top);
        SanitizeEntries(board.around);
        Settings::SetString(SavedKeys::boardSnapshot, ToJson(board));
        Settings::SaveMeanwhile();
        if (Settings::GetInt(SavedKeys::boardOptedIn) == 1) GrantSignInReward();  // he signed in during a co-op run
        // Reads the standing through CurrentSnapshot, so the new board must already be in the
        // state.
        AwardRankReward();
        // Looked up after the filtering, which moves rows and would leave the pointer on a wrong
        // one.
        me = FindMe(board);
    }
    Log::Debug("[WeeklyLeaderboard] load ok=" + std::string(result.ok ? "True" : "False") +
               " top=" + std::to_string(result.top.size()) + " around=" + std::to_string(result.around.size()) +
               " total=" + std::to_string(result.total) +
               " myRow=" + (me ? std::to_string(me->floor) + " (#" + std::to_string(me->rank) + ")" : "khong co") +
               " localBest=" + std::to_string(WeekBest()));
    // The service has no row for the player, or an older score: with a best of 40 and a row of 35,
    // the 40 is sent again.
    if (result.ok && WeekBest() > 0 && (!me || me->floor < WeekBest())) SafeSubmit(WeekBest());
    state.Changed.Raise();
}

}  // namespace game
