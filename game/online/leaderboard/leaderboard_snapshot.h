// The weekly board as it was loaded last: its best rows, and those around the player. Kept as JSON, so that the next
// start has something to show.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/designed.h"
#include "game/names.h"

namespace game {

struct LeaderboardEntry {
    DESIGNED(LeaderboardEntry, id, name, floor, rank)

    std::string id;    // empty: nobody knows whose row it is
    std::string name;  // as its owner typed it: for a label take WeeklyLeaderboard::LabelName
    int floor = 0;     // the week's score
    int rank = 0;      // from 1 on; 0 or less: none

    bool operator==(const LeaderboardEntry&) const = default;
};

struct LeaderboardSnapshot {
    DESIGNED(LeaderboardSnapshot, week, fetchedUtcTicks, total, me, top, around)

    int week = 0;                 // in which it was loaded
    int64_t fetchedUtcTicks = 0;  // when, by the device's clock: tenths of a microsecond since the year 1
    int64_t total = -1;           // players on the board; -1: not known
    std::string me;               // the player's id, perhaps empty
    std::vector<LeaderboardEntry> top, around;
};

}  // namespace game
