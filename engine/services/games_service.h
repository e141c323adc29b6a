#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/services/service.h"

namespace engine {

// The player's account, and boards that compare scores with others.
class GamesService : public Service<GamesService> {
public:
    struct Player {
        std::string id, name, pictureAddress;
    };
    struct Row {
        Player player;
        int rank = 0;  // from 1 on
        int64_t score = 0;
    };
    struct Page {
        std::vector<Row> rows;
        int64_t total = -1;  // of players on the board; -1: not known
    };
    enum class Part { Top, AroundPlayer };

    virtual std::optional<Player> SignedIn() = 0;
    virtual void SignIn(bool mayAsk, std::function<void(bool signedIn)> answer) = 0;
    virtual void ReportScore(const std::string& board, int64_t score) = 0;
    // This week's scores of everybody; none when they can't be had.
    virtual void LoadWeek(const std::string& board, Part part, int rows,
                          std::function<void(std::optional<Page>)> answer) = 0;

    static std::unique_ptr<GamesService> ForDesktop();  // a board on which the player is alone
};

}  // namespace engine
