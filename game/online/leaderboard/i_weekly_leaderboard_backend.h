// What the weekly race asks of the world outside: who the player is, and how far everybody has climbed. Each answer
// comes once and on the main thread, perhaps long after it was wanted.
#pragma once

#include <functional>
#include <string>

#include "game/online/leaderboard/leaderboard_snapshot.h"

namespace game {

struct LeaderboardLoadResult {
    bool ok = false;  // else rows that did come count for nothing
    int64_t total = -1;
    std::vector<LeaderboardEntry> top, around;
};

class IWeeklyLeaderboardBackend {
public:
    virtual ~IWeeklyLeaderboardBackend() = default;

    virtual bool IsSignedIn() = 0;
    virtual std::string PlayerId() = 0;  // these are empty when he is not signed in
    virtual std::string PlayerName() = 0;
    virtual std::string AvatarUrl() = 0;

    virtual void Prepare() = 0;  // before signing in is offered
    virtual void SignIn(bool interactive, std::function<void(bool)> done) = 0;
    virtual void Submit(int floor) = 0;
    virtual void Load(int topCount, int aroundCount, std::function<void(const LeaderboardLoadResult&)> done) = 0;
};

}  // namespace game
