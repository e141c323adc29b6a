// Where a scripted play hitches: with SLOWEST=20 each tells its 20 slowest frames at the end, in milliseconds.
//     SLOWEST=20 DRAWN=1 LEVELS=4 FIGHT=3 build/play/test_game_fight --gtest_filter=Climb.LevelByLevel*
// What ran in one of them tells perf record -k CLOCK_MONOTONIC, and perf script --time with the clock given here.
#pragma once

#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/window/screen.h"
#include "tests/asked.h"
#include "tests/milliseconds.h"

namespace tests {

class FrameCosts {
public:
    ~FrameCosts() {
        if (_costs.empty()) return;
        Tell("longest for a player, who also waits for other programs", &Cost::wait);
        Tell("most work on the game's own thread", &Cost::work);
    }

    template <class Play>
    void Watch(Play&& play) {
        if (_count == 0) return play();
        const double work = Milliseconds(), at = Milliseconds(CLOCK_MONOTONIC);
        play();
        engine::Screen::Present();
        const engine::Scene* const scene = engine::Scenes::Active();
        _costs.push_back({Milliseconds() - work, Milliseconds(CLOCK_MONOTONIC) - at, at / 1000,
                          engine::Time::SinceSceneLoad(), scene ? scene->Name() : ""});
    }

private:
    struct Cost {
        double work, wait, at, sinceSceneLoad;
        std::string scene;
    };
    void Tell(const char* what, double Cost::*measure) {
        std::sort(_costs.begin(), _costs.end(), [=](const Cost& a, const Cost& b) { return a.*measure > b.*measure; });
        std::printf("%s: median %.1f, one in a hundred above %.1f\n", what, _costs[_costs.size() / 2].*measure,
                    _costs[_costs.size() / 100].*measure);
        for (size_t i = 0; i < std::min(_count, _costs.size()); ++i) {
            const Cost& cost = _costs[i];
            std::printf("  %.1f (work %.1f) at %.2f s of %s, clock %.4f\n", cost.wait, cost.work, cost.sinceSceneLoad,
                        cost.scene.c_str(), cost.at);
        }
    }

    const size_t _count = static_cast<size_t>(Asked("SLOWEST", 0));
    std::vector<Cost> _costs;
};

}  // namespace tests
