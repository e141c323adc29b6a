// A player who comes back day after day: a clock that can be moved, videos that end when a test says so, and a disk as
// it is when the program is killed.
#pragma once

#include "engine/services/adverts.h"
#include "game/foundation/types.h"
#include "game/meta/types.h"
#include "game/online/max_manager.h"
#include "game/online/types.h"
#include "tests/game/save/saved.h"

namespace tests {

// The tests address these lists by position, so the order matters: seven heroes, ten missions and
// fourteen daily rewards. The rewards' values are strings, also where they are numbers.
inline constexpr char DailyData[] = R"({
    "family": "Template",
    "entries": { "Profile": { "components": { "DataManager": {
        "listHeroData": [{ "status": "hero 0", "coin": 10, "bonus": 0.5 }, { "status": "hero 0", "coin": 8, "hammer": 1 },
                         { "status": "hero 2", "coin": 20 }, { "status": "hero 3" }, { "status": "hero 4" },
                         { "status": "hero 5" }, { "status": "hero 6" }],
        "listMissionData": [{ "value": "mission 0" }, { "value": "mission 1" }, { "value": "mission 2" },
                            { "value": "mission 3" }, { "value": "mission 4" }, { "value": "mission 5" },
                            { "value": "mission 6" }, { "value": "mission 7" },
                            { "value": "mission 8" }, { "value": "mission 9" }],
        "listDailyData": [{ "value": "300" }, { "value": "1000" }, { "type": "Unstoppable", "value": "2" },
                          { "type": "Hammer", "value": "5" }, { "type": "CoopTicket", "value": "3" }, { "value": "2000" },
                          { "type": "Skin", "value": "Hero" }, { "value": "1500" },
                          { "type": "Unstoppable", "value": "3" }, { "type": "Hammer", "value": "8" },
                          { "type": "CoopTicket", "value": "5" }, { "value": "3000" },
                          { "type": "Hammer", "value": "12" }, { "type": "Skin", "value": "Hero" }]
    } } } }
})";

// The constructor only prepares the data and types; the program does not run until a test calls
// Open, so a test can still change either before that.
class Daily : public Saved {
protected:
    Daily() {
        data = DailyData;
        // Added to the types of the base, which stay in place.
        types.insert(types.end(), {game::ListFoundationTypes, game::ListMetaTypes, game::ListOnlineTypes});
    }

    // The program begins, with the trusted time that it is.
    void Open() {
        Start();
        // Set after Start, as it belongs to the profile that Start provides. It reads now and
        // hasInternet at each call, so a test can move the clock or cut the connection without
        // opening again. The answer comes within the call.
        Profile().fetchInternetTime = [this](game::DataManager::Answer onUtc, std::function<void()> onFail) {
            hasInternet ? onUtc(now) : onFail();
        };
        // Each Open installs a new Videos, so requests from before it are gone, as after a real
        // restart.
        engine::Adverts::Use(std::make_unique<Videos>());
        Add<game::MaxManager>("adverts");
    }

    struct Videos final : engine::Adverts {
        bool IsReady(engine::Advert) override { return true; }
        void Load(engine::Advert, std::function<void(bool)>) override {}
        void Show(engine::Advert, const std::string&, std::function<void()> done,
                  std::function<void(bool)> fail) override {
            // Nothing ends here: both callbacks are kept until a test calls one of them. The
            // failure kept is that of a video which was shown but not finished.
            asked.push_back({std::move(done), [fail] { fail(/*wasShown*/ true); }});
        }
        void ShowBanner(bool) override {}
        struct Asked {
            std::function<void()> done, failed;
        };
        std::vector<Asked> asked;
    };
    // Valid only after Open, since the cast relies on Videos being installed. Take a callback out
    // before calling it if it may ask for another video, as the list can move when it grows.
    static std::vector<Videos::Asked>& Asked() { return static_cast<Videos&>(engine::Adverts::Get()).asked; }

    // Taken from the real clock once and then standing still until a test moves it.
    game::UtcTime now = game::GameClock::UtcNow();
    bool hasInternet = true;
};

}  // namespace tests
