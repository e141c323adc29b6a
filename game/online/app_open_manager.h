// The advert that greets whoever opens the game. One is kept ready; after four hours it is too old.
#pragma once

#include <string>

#include "engine/core/routine.h"
#include "game/foundation/known.h"
#include "game/names.h"
#include "game/save/game_clock.h"

namespace game {

class AppOpenManager : public Component, public Known<AppOpenManager> {
    DESIGNED(AppOpenManager)
public:
    void LoadAd();  // not before the player was asked what adverts may know
    void ShowAdIfAvailable(const std::string& where);

    void OnCreate() override { instance = this; }

private:
    static constexpr std::chrono::hours TIMEOUT{4};

    Routine Load();
    void OnClosed();

    RoutineHandle _supply;
    UtcTime _expireTime;
};

}  // namespace game
