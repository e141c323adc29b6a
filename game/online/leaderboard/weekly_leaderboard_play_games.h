// The weekly board over the device's games service: tries again where that helps, and never lets anybody wait for ever.
#pragma once

#include <memory>

#include "engine/services/games_service.h"
#include "game/online/leaderboard/i_weekly_leaderboard_backend.h"

namespace game {

class WeeklyLeaderboardPlayGames final : public IWeeklyLeaderboardBackend {
public:
    WeeklyLeaderboardPlayGames();

    bool IsSignedIn() override;
    std::string PlayerId() override;
    std::string PlayerName() override;
    std::string AvatarUrl() override;

    void Prepare() override { ActivateSdk(); }
    void SignIn(bool interactive, std::function<void(bool)> done) override;
    void Submit(int floor) override;
    void Load(int topCount, int aroundCount, std::function<void(const LeaderboardLoadResult&)> done) override;

private:
    using Done = std::function<void(bool)>;

    // Seconds, also those during which the game stands still behind the service's window.
    static constexpr float LoadTimeoutSeconds = 12;
    static constexpr float SilentRetryDelays[] = {1.5f, 3, 5};
    static constexpr float InteractiveRetryDelays[] = {0.5f, 1, 1.5f, 2};
    static constexpr size_t InteractiveMaxTries = std::size(InteractiveRetryDelays) + 1;
    static constexpr float InteractiveUiSeconds = 1.2f;  // whoever answers sooner has shown nothing
    static constexpr float InteractivePollSeconds = 0.4f;
    static constexpr float InteractiveTimeout = 20;
    static constexpr float PauseDetectSlackSeconds = 1;

    bool ActivateSdk();
    engine::GamesService::Player Player();
    void AskToSignIn(bool interactive, const Done& answer);
    void SilentSignIn(size_t attempt, Done done);
    void InteractiveSignIn(size_t attempt, bool sawUi, Done done);
    static void RetryAfter(float seconds, std::function<void(bool paused)> next);

    struct Loading;
    static void Query(const std::shared_ptr<Loading>& loading, engine::GamesService::Part part, int rows);

    bool _activated = false;
    double _interactiveStartedAt = 0;
    const std::shared_ptr<bool> _hasFocus = std::make_shared<bool>(true);
};

}  // namespace game
