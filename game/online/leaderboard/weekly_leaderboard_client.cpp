#include "engine/core/per_program.h"
#include "game/online/leaderboard/weekly_leaderboard.h"

namespace game {

static PerProgram<Event<>> changed;

Event<>& WeeklyLeaderboard::Changed() {
    return changed;
}

void WeeklyLeaderboard::Init() {
    MigrateScoreModel();
}

WeeklyLeaderboard::State WeeklyLeaderboard::CurrentState() {
    return State::Unavailable;
}
bool WeeklyLeaderboard::IsAvailable() {
    return false;
}
bool WeeklyLeaderboard::SafeIsSignedIn() {
    return false;
}
bool WeeklyLeaderboard::IsSigningIn() {
    return false;
}
bool WeeklyLeaderboard::LastSignInFailed() {
    return false;
}
void WeeklyLeaderboard::SetLastSignInFailed(bool) {}
bool WeeklyLeaderboard::IsLocallySignedOut() {
    return false;
}
std::string WeeklyLeaderboard::PlayerId() {
    return "";
}
std::string WeeklyLeaderboard::PlayerName() {
    return "";
}
std::string WeeklyLeaderboard::AvatarUrl() {
    return "";
}
void WeeklyLeaderboard::PrepareSignIn() {}
void WeeklyLeaderboard::SignIn() {}
void WeeklyLeaderboard::SignOutLocal() {}

void WeeklyLeaderboard::Refresh(bool) {}
bool WeeklyLeaderboard::IsLoading() {
    return false;
}
const LeaderboardSnapshot* WeeklyLeaderboard::CurrentSnapshot() {
    return nullptr;
}
UtcTime WeeklyLeaderboard::LastFetchUtc() {
    return {};
}
std::vector<LeaderboardEntry> WeeklyLeaderboard::Top(int) {
    return {};
}

}  // namespace game
