// A key, a button or a finger: something that is down or up, and tells in which frame it changed.
#pragma once

namespace engine {

class Switch {
public:
    bool IsHeld() const { return _held; }
    bool WasPressed() const { return _changed && _held; }
    bool WasReleased() const { return _changed && !_held; }

    // Several changes within a frame show one a frame: whoever sets something at a press and clears it at the release
    // misses no tap, however short.
    void Feed(bool down) {
        if (down != LastFed()) ++_waiting;
    }
    bool LastFed() const { return _held != (_waiting % 2 == 1); }
    void BeginFrame() {
        _changed = _waiting > 0;
        if (!_changed) return;
        --_waiting;
        _held = !_held;
    }
    bool IsAtRest() const { return !_held && !_changed && _waiting == 0; }

private:
    bool _held = false;
    bool _changed = false;
    int _waiting = 0;  // changes that were fed and do not count yet
};

}  // namespace engine
