#include "game/online/leaderboard/weekly_leaderboard.h"

namespace game {

int64_t WeeklyLeaderboard::Total() {
    return -1;
}
int WeeklyLeaderboard::MyRank() {
    return 0;
}
int WeeklyLeaderboard::Percentile() {
    return 0;
}
int WeeklyLeaderboard::EstimateRank(int floor) {
    bool exact;
    return EstimateRank(floor, exact);
}
int WeeklyLeaderboard::EstimateRank(int, bool& exact) {
    exact = false;
    return 0;
}
bool WeeklyLeaderboard::TryGetNextTarget(std::optional<LeaderboardEntry>&, int&, int&) {
    return false;
}
void WeeklyLeaderboard::AwardRankReward() {}

std::string WeeklyLeaderboard::FormatRank(int rank) {
    return "#" + std::to_string(rank);
}
std::string WeeklyLeaderboard::ShortName(const std::string& name) {
    return name;
}
std::string WeeklyLeaderboard::LabelName(const std::string& name) {
    return ShortName(name);
}
std::string WeeklyLeaderboard::FormatTimeLeft() {
    return "";
}
std::string WeeklyLeaderboard::ProgressText() {
    return std::to_string(WeekBest()) + " / " + std::to_string(MaxFloors());
}
std::string WeeklyLeaderboard::MilestoneText() {
    return "";
}
std::string WeeklyLeaderboard::RuleLine() {
    return "";
}
std::string WeeklyLeaderboard::MotivationLine() {
    return "";
}
std::string WeeklyLeaderboard::NextRewardLine() {
    return "";
}
std::vector<std::string> WeeklyLeaderboard::HelpLines() {
    return {};
}
std::string WeeklyLeaderboard::ReviveLineText() {
    return "";
}

}  // namespace game
