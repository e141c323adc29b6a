// Hands values from one thread to another, the newest one only: neither thread ever waits for the other.
#pragma once

#include <array>
#include <atomic>

namespace engine {

template <class T>
class Handover {
public:
    void Give(const T& value) {  // one thread
        _values[_giving] = value;
        _giving = _between.exchange(_giving | Fresh, std::memory_order_acq_rel) & ~Fresh;
    }
    bool Take() {  // the other; false when nothing new was given
        if (!(_between.load(std::memory_order_relaxed) & Fresh)) return false;
        _taken = _between.exchange(_taken, std::memory_order_acq_rel) & ~Fresh;
        return true;
    }
    const T& Newest() const { return _values[_taken]; }  // that was taken; valid until the next Take

private:
    static constexpr unsigned Fresh = 4;
    std::array<T, 3> _values{};
    std::atomic<unsigned> _between{1};
    unsigned _giving = 0, _taken = 2;
};

}  // namespace engine
