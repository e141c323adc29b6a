/*
 * Works out where the player stands from the current snapshot, and turns that into rewards and
 * sentences. The reckoning starts from the local WeekBest and not from the player's row on the
 * board, so the place moves while he climbs, without a new load. EstimateRank is the core: the
 * percentage, the next target, the record line and the texts are built on it. Where the rows don't
 * tell enough, the answer is 0 or an empty text, and callers must allow for that.
 */
#include <cmath>

#include "engine/core/log.h"
#include "engine/text/utf8.h"
#include "game/foundation/extensions/string_extensions.h"
#include "game/foundation/readable.h"
#include "game/online/ads_toast.h"
#include "game/online/firebase_init.h"
#include "game/online/leaderboard/weekly_leaderboard.h"
#include "game/save/data_manager.h"

namespace game {

using namespace std::chrono;

// ---- the others

const LeaderboardEntry* WeeklyLeaderboard::FindMe(const LeaderboardSnapshot& board) {
    // Without this, a row with an empty id would pass for the player.
    if (board.me.empty()) return nullptr;
    // The rows around the player come first, so they win if the two lists disagree about him.
    for (const Entries* const rows : {&board.around, &board.top})
        for (const LeaderboardEntry& row : *rows)
            if (row.id == board.me) return &row;
    return nullptr;
}

// Those whom we can tell from the player and from one another.
void WeeklyLeaderboard::AddOthers(const Entries& src, const std::string& me, Entries& dst) {
    for (const LeaderboardEntry& row : src) {
        const auto isSame = [&](const LeaderboardEntry& known) { return known.id == row.id; };
        // The first copy of a player stays. Others adds the top rows first, so for somebody in
        // both lists the top row counts.
        if (!row.id.empty() && row.id != me && std::none_of(dst.begin(), dst.end(), isSame)) dst.push_back(row);
    }
}

WeeklyLeaderboard::Entries WeeklyLeaderboard::Others() {
    Entries others;
    if (const LeaderboardSnapshot* const board = CurrentSnapshot()) {
        AddOthers(board->top, board->me, others);
        AddOthers(board->around, board->me, others);
    }
    return others;
}

int64_t WeeklyLeaderboard::Total() {
    const LeaderboardSnapshot* const board = CurrentSnapshot();
    // -1 means that the number of players isn't known.
    if (!board || board->total < 0) return -1;
    // The player counts himself in when he has points but no row yet: 99 on the board make 100.
    return board->total + (WeekBest() > 0 && !FindMe(*board) ? 1 : 0);
}

// ---- the player's place among them

int WeeklyLeaderboard::MyRank() {
    return EstimateRank(WeekBest());
}

int WeeklyLeaderboard::EstimateRank(int floor) {
    bool exact;
    return EstimateRank(floor, exact);
}

// The board shows the best and some around the player as he stood when it was loaded. Between them there are gaps.
int WeeklyLeaderboard::EstimateRank(int floor, bool& exact) {
    exact = false;
    const LeaderboardSnapshot* const board = CurrentSnapshot();
    // 0 stands for "place unknown" throughout, and a score below 1 has no place.
    if (!board || floor < 1) return 0;
    const Entries others = Others();
    if (others.empty()) {
        // With no other rows he is first if the board counts fewer than two players. If it counts
        // 50, nothing can be said.
        exact = board->total < 2;
        return exact ? 1 : 0;
    }
    int best = 0, worst = 0;  // the first place behind this score, and the last one before it: who has as much is ahead
    for (const LeaderboardEntry& other : others) {
        if (other.rank < 1) continue;
        // For a score of 30 and rows #4 with 35, #5 with 30 and #6 with 22, worst becomes 5 and
        // best 6. Since 6 - 1 is 5 there is no gap, and place 6 is exact.
        if (other.floor >= floor)
            worst = std::max(worst, other.rank);
        else if (best == 0 || other.rank < best)
            best = other.rank;
    }
    // All known rows are ahead. The place is known only if the lowest of them is the last on the
    // board: 20 players and worst 20 give place 21.
    if (best == 0) {
        exact = board->total > 0 && board->total <= worst;
        return exact ? DataManager::Sum(worst, 1) : 0;
    }
    const LeaderboardEntry* const me = FindMe(*board);
    // With his own row at #10 between #9 and #11, best is 11 at first; taking his row away moves
    // that to 10, where he stands.
    if (me && me->rank > 0 && me->rank < best) --best;  // he leaves a place above them
    exact = best == 1 || (worst >= 1 && best - 1 == worst);
    return best;
}

static int TopPercent(int rank, int64_t total) {
    // Rounded up, so 11th of 200 is 5.5 and shows as 6. The limits keep 1st of 300 at 1, and an
    // estimate beyond the total at 100.
    const float percent = std::ceil(static_cast<float>(rank) * 100 / static_cast<float>(total));
    return static_cast<int>(Clamp(percent, 1.0f, 100.0f));
}

int WeeklyLeaderboard::Percentile() {
    const int64_t total = Total();
    const int rank = MyRank();
    // 0 means no percentage: too few players, or no known place.
    return total < MinPlayersForPercent || rank <= 0 ? 0 : TopPercent(rank, total);
}

// True with an empty target means that he is first. myRank is filled in even when this returns
// false after an estimate, and MotivationLine uses that.
bool WeeklyLeaderboard::TryGetNextTarget(std::optional<LeaderboardEntry>& target, int& floorsNeeded, int& myRank) {
    target.reset();
    floorsNeeded = myRank = 0;
    const LeaderboardSnapshot* const board = CurrentSnapshot();
    const int best = WeekBest();
    if (!board || best == 0) return false;
    myRank = EstimateRank(best);
    if (myRank == 1) return true;
    Entries candidates;
    AddOthers(board->around, board->me, candidates);
    // The top rows join only if he stands among them or right below. Further down, their last row
    // would look like the next one to pass although others stand between.
    if (myRank >= 1 && myRank <= TopCount + 1) AddOthers(board->top, board->me, candidates);
    // Of those ahead, the largest place number is the nearest.
    for (const LeaderboardEntry& other : candidates)
        if (other.rank >= 1 && other.floor >= best && (!target || other.rank > target->rank)) target = other;
    if (!target) return false;
    // One more than the difference, because an equal score still counts as ahead: from 30 to pass
    // 35 takes 6 floors.
    floorsNeeded = target->floor - best + 1;
    return true;
}

WeeklyLeaderboard::RecordLine WeeklyLeaderboard::BuildRecordLine(int prevBest, int newFloor) {
    RecordLine line{.kind = LineKind::Generic};
    bool exact;
    // A place above 0 also proves that there is a current snapshot, which is dereferenced further
    // down.
    const int rank = EstimateRank(newFloor, exact);
    if (rank <= 0) return line;
    line.rank = rank;
    line.rankExact = exact;

    const int prevRank = EstimateRank(prevBest);
    for (const LeaderboardEntry& other : Others()) {
        // On equal scores the old places decide. If the player's old place is unknown, the other
        // counts as ahead.
        const bool wasAhead =
            other.floor > prevBest || (other.floor == prevBest && (prevRank <= 0 || other.rank < prevRank));
        // Of all those just passed, the one with the best place is named.
        if (other.rank >= 1 && other.floor < newFloor && wasAhead && (!line.passed || other.rank < line.passed->rank))
            line.passed = other;
    }

    const LeaderboardSnapshot& board = *CurrentSnapshot();
    int64_t total = Total();
    if (prevBest == 0 && total >= 0 && !FindMe(board)) ++total;  // he joins them only now
    const int percent = total < MinPlayersForPercent ? 0 : TopPercent(rank, total);
    // The order is the preference: a name near the top, then a good percentage, then a name at any
    // place, and a bare place only when it is exact.
    if (line.passed && rank <= TopRankForNames) {
        line.kind = LineKind::Passed;
    } else if (percent > 0 && percent <= MaxPercentShown) {
        line.kind = LineKind::Percent;
        line.percent = percent;
    } else if (line.passed) {
        line.kind = LineKind::Passed;
    } else if (exact) {
        line.kind = LineKind::Rank;
    }
    return line;
}

// Called after each good load, so it must pay each tier once: paid is the tier already reached,
// and only a higher one goes on.
void WeeklyLeaderboard::AwardRankReward() {
    const int percentile = Percentile(), paid = RankRewardTier();
    if (percentile <= 0 || percentile > RankRewardPercent || GamePrefs::IsSandboxed()) return;
    const bool isTop = percentile <= RankRewardTopPercent;
    const int tier = isTop ? 2 : 1;
    if (paid >= tier) return;
    EnsureWeekScaffold();
    // Going straight to the top tier pays both amounts; coming from tier 1 pays only the top
    // amount, as the other was paid before.
    const int hammers = (paid == 0 ? RankRewardHammers : 0) + (isTop ? RankRewardTopHammers : 0);
    // The tier is noted before the hammers are paid.
    GamePrefs::SetInt(SavedKeys::boardWeekRankReward, tier);
    PayHammers(hammers);
    const std::string label = "TOP " + std::to_string(isTop ? RankRewardTopPercent : RankRewardPercent) + "%";
    AdsToast::Show("WEEKLY " + label + "  +" + std::to_string(hammers) + " HAMMERS");
    Log::Info("[WeeklyLeaderboard] thuong hang " + label + " (top " + std::to_string(percentile) + "%) -> +" +
              std::to_string(hammers) + " bua");
    FirebaseInit::PostEventCustom("weekly_rank_reward_" + std::to_string(tier));
}

// ---- names and numbers

std::string WeeklyLeaderboard::FormatRank(int rank) {
    std::string digits = std::to_string(rank);
    // Steps from the right by three: 1234567 gets a comma at 4, then at 1, and becomes 1,234,567.
    // Stopping at 0 keeps 123 from starting with one.
    for (std::ptrdiff_t at = std::ssize(digits) - 3; at > 0; at -= 3) digits.insert(static_cast<size_t>(at), 1, ',');
    return "#" + digits;
}

std::string WeeklyLeaderboard::ShortName(const std::string& name, size_t longest) {
    const std::string trimmed = StringExtensions::Trim(name);
    if (trimmed.empty()) return "Player";
    if (engine::CountLetters(trimmed) <= longest) return trimmed;
    size_t end = 0;
    // Counts letters, not bytes, so no character is cut in two. One letter less than allowed is
    // kept, as the ellipsis takes a place: for 10, nine letters and the ellipsis.
    for (size_t letter = 0; letter + 1 < longest; ++letter) engine::NextLetter(trimmed, end);
    return trimmed.substr(0, end) + "…";
}

std::string WeeklyLeaderboard::Harmless(const std::string& typed) {
    std::string text = typed;
    // Names go into texts with color tags, as in ReviveLineText; without this sign a typed name
    // can't open a tag of its own.
    std::erase(text, '<');
    return Readable(text);
}

std::string WeeklyLeaderboard::LabelName(const std::string& name) {
    const std::string clean = Harmless(ShortName(name));
    // Cleaning comes after shortening and may leave nothing, or just the ellipsis, which would be
    // no name.
    return clean.empty() || clean == "…" ? "Player" : clean;
}

std::string WeeklyLeaderboard::FormatTimeLeft(milliseconds left) {
    const auto twoDigits = [](int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    const int64_t wholeHours = floor<hours>(left).count();
    // Days and hours are rounded down: 1 day, 5 hours and 59 minutes show as "1d 05h".
    if (left >= days(1))
        return "Resets in " + std::to_string(wholeHours / 24) + "d " + twoDigits(wholeHours % 24) + "h";
    if (left >= hours(1))
        return "Resets in " + std::to_string(wholeHours) + "h " + twoDigits(floor<minutes>(left).count() % 60) + "m";
    // The last hour is rounded up, so 61 seconds show as 2m. At zero or below it still says 1m.
    return "Resets in " + std::to_string(std::max<int64_t>(ceil<minutes>(left).count(), 1)) + "m";
}

// ---- sentences

static const std::string Most = std::to_string(WeeklyLeaderboard::MaxWeeklyFloors);

std::string WeeklyLeaderboard::ProgressText() {
    return std::to_string(WeekBest()) + " / " + Most;
}

std::string WeeklyLeaderboard::MilestoneText() {
    std::string text;
    for (const int floors : MilestoneFloors) text += (text.empty() ? "" : " / ") + std::to_string(floors);
    return text;
}

std::string WeeklyLeaderboard::RuleLine() {
    return "1 NEW FLOOR = 1 POINT  ·  MAX " + Most;
}

std::string WeeklyLeaderboard::MotivationLine() {
    if (!IsSignedIn()) return "";
    const int percentile = Percentile();
    const std::string top = percentile > 0 ? "TOP " + std::to_string(percentile) + "% THIS WEEK" : "";
    if (WeekBest() == 0) return top;
    const std::string begin = top.empty() ? "" : top + "  ·  ";
    std::optional<LeaderboardEntry> target;
    int floorsNeeded, myRank;
    // A target gives the floors still needed; true without one means the first place.
    if (TryGetNextTarget(target, floorsNeeded, myRank)) {
        if (target)
            return begin + std::to_string(floorsNeeded) + (floorsNeeded == 1 ? " FLOOR" : " FLOORS") + " TO PASS " +
                   LabelName(target->name);
        return top.empty() ? "YOU'RE #1 THIS WEEK. STAY ON TOP!" : begin + "YOU'RE #1. STAY ON TOP!";
    }
    // The percentage, if there is one, is preferred to the bare place, which may be an estimate
    // here.
    if (!top.empty() || myRank <= 0) return top;
    return "YOU'RE " + FormatRank(myRank) + " THIS WEEK";
}

std::string WeeklyLeaderboard::NextRewardLine() {
    // Bit i of the mask belongs to milestone i, so the third one tests the value 4. Milestones
    // whose bit is set are passed over, and so are those the best already reaches.
    for (size_t i = 0; i < std::size(MilestoneFloors); ++i)
        if (!(MilestoneMask() & 1 << i) && MilestoneFloors[i] > WeekBest())
            return "REWARD AT " + std::to_string(MilestoneFloors[i]) + " FLOORS  ·  +" +
                   std::to_string(MilestoneHammers[i]) + " HAMMERS";
    return "";
}

// The numbers come from the constants the rules use, so the text follows when those change.
std::vector<std::string> WeeklyLeaderboard::HelpLines() {
    return {"1 point for every NEW floor you climb.", "Repeat floors don't count again this week.",
            "Max " + Most + " points · all " + std::to_string(ChapterCount) + " chapters.",
            "Points are counted when you take the elevator.",
            "Top " + std::to_string(RankRewardPercent) + "% earn " + std::to_string(RankRewardHammers) +
                " hammers, top " + std::to_string(RankRewardTopPercent) + "% earn " +
                std::to_string(RankRewardTopHammers) + "."};
}

static std::string Gold(const std::string& text) {
    return "<color=#FFD23F>" + text + "</color>";
}

std::string WeeklyLeaderboard::ReviveLineText() {
    if (!IsSignedIn()) return "";
    std::optional<LeaderboardEntry> target;
    int floorsNeeded, myRank;
    if (TryGetNextTarget(target, floorsNeeded, myRank)) {
        if (!target) return "You're " + Gold("#1") + " this week. Stay on top!";
        return "Just " + Gold(std::to_string(floorsNeeded)) + " more " + (floorsNeeded == 1 ? "floor" : "floors") +
               " to pass <color=#7FE3FF>" + LabelName(target->name) + "</color> (" + FormatRank(target->rank) + ")!";
    }
    bool exact;
    const int rank = EstimateRank(WeekBest(), exact);
    // Unlike MotivationLine, this shows a place only when it is exact, and otherwise no line at
    // all.
    if (!exact) return "";
    return "Your best this week: " + Gold(std::to_string(WeekBest())) + " / " + Most + " floors (" + FormatRank(rank) +
           ")";
}

}  // namespace game
