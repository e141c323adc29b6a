// Takes all touches of the whole screen for as long as anybody holds one: nothing can be pressed while things move.
#pragma once

#include <utility>

#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class TouchLock {
public:
    // For when something else comes to where he taps: a second tap was meant for what was there before. It ends once no
    // thumb has tapped for a moment, and in any case when he has seen what there is.
    static Routine UntilThumbsRest();

    TouchLock() { Count(1); }
    TouchLock(TouchLock&& other) noexcept : _isHeld(std::exchange(other._isHeld, false)) {}
    TouchLock& operator=(TouchLock&& other) noexcept {
        std::swap(_isHeld, other._isHeld);
        return *this;
    }
    ~TouchLock() {
        if (_isHeld) Count(-1);
    }

private:
    static void Count(int more);
    bool _isHeld = true;
};

}  // namespace game
