// For the length of a block, chance runs on another track; afterwards it goes on as if nothing had been drawn. Scopes
// within scopes must end in the opposite order.
#pragma once

#include "engine/core/random.h"

namespace game {

class TemporaryRandomState {
public:
    explicit TemporaryRandomState(const engine::Random::State& state) { engine::Random::SetState(state); }
    ~TemporaryRandomState() {
        if (!_isDisposed) Dispose();
    }
    TemporaryRandomState(const TemporaryRandomState&) = delete;
    TemporaryRandomState& operator=(const TemporaryRandomState&) = delete;

    void Dispose() {  // each call goes back anew
        engine::Random::SetState(_orignialState);
        _isDisposed = true;
    }

private:
    engine::Random::State _orignialState = engine::Random::GetState();
    bool _isDisposed = false;
};

class TemporaryRandomSeed : public TemporaryRandomState {
public:
    TemporaryRandomSeed();  // another one each time
    explicit TemporaryRandomSeed(int seed) : TemporaryRandomState(engine::Random::GetState()) {
        engine::Random::Seed(seed);
    }
};

namespace MiscExtensions {
[[nodiscard]] inline TemporaryRandomState UseTemporarily(const engine::Random::State& randomState) {
    return TemporaryRandomState(randomState);
}
}  // namespace MiscExtensions

}  // namespace game
