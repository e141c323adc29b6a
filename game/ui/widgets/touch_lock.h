// Takes all touches of the whole screen for as long as anybody holds one: nothing can be pressed while things move.
#pragma once

#include <utility>

#include "game/names.h"

namespace game {

class TouchLock {
public:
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
