#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/services/service.h"

namespace engine {

// The player's account, and boards that compare scores with others.
class GamesService : public Service<GamesService> {
public:
    using Time = std::chrono::sys_time<std::chrono::milliseconds>;
    // Boards begin anew each week, on Sundays at 7:00 UTC. This was the first one.
    static constexpr Time FirstWeek = std::chrono::sys_days(std::chrono::days(3)) + std::chrono::hours(7);

    struct Player {
        std::string id, name, pictureAddress;
    };
    struct Row {
        Player player;
        int64_t rank = 0;  // from 1 on
        int64_t score = 0;
    };
    struct Page {
        std::vector<Row> rows;
        int64_t total = -1;  // of players on the board; -1: not known
    };
    enum class Part { Top, AroundPlayer };

    virtual bool Activate() = 0;  // before all else; false when it can't be had here, at least not now
    virtual std::optional<Player> SignedIn() = 0;
    virtual void SignIn(bool mayAsk, std::function<void(bool signedIn)> answer) = 0;
    virtual void ReportScore(const std::string& board, int64_t score) = 0;
    // This week's scores of everybody; none when they can't be had.
    virtual void LoadWeek(const std::string& board, Part part, int rows,
                          std::function<void(std::optional<Page>)> answer) = 0;

    // A board on which the player is alone, for as long as the program runs: who are the others, on one machine? For
    // exhibitions and tests it shows those in the file "rivals.json" of the data folder as well:
    //   { "rivals": [{ "id": "ana", "name": "Ana", "score": 90 }] }
    static std::unique_ptr<GamesService> ForDesktop() { return ForDesktop(std::chrono::system_clock::now); }
    static std::unique_ptr<GamesService> ForDesktop(std::function<std::chrono::system_clock::time_point()> clock);
};

}  // namespace engine
