// A walk over things that are found one at a time, written as a function that yields them:
//
//   Enumerator<int> Odd(int end) {
//       for (int i = 1; i < end; i += 2) co_yield i;
//   }
//   for (int i : Odd(10)) ...
//
// What the function throws comes out of the step that reaches it. A walk goes once; copies share it.
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <iterator>
#include <memory>
#include <optional>
#include <utility>

#include "engine/core/errors.h"

namespace game {

// For containers that count their changes: a walk must not go on over a container that changed under it.
inline void CheckUnchanged(uint64_t versionThen, uint64_t versionNow) {
    if (versionThen != versionNow) throw engine::InvalidOperationError("The collection was modified during the walk");
}

template <class T>
class Enumerator {
public:
    struct promise_type {
        std::optional<T> current;
        std::exception_ptr error;

        Enumerator get_return_object() { return Enumerator(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        std::suspend_always yield_value(T value) {
            current.emplace(std::move(value));
            return {};
        }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };

    bool MoveNext() {  // false at the end
        if (_walk->frame.done()) return false;
        _walk->frame.resume();
        if (const std::exception_ptr error = std::exchange(_walk->frame.promise().error, nullptr))
            std::rethrow_exception(error);
        return !_walk->frame.done();
    }
    const T& Current() const { return *_walk->frame.promise().current; }
    [[noreturn]] void Reset() { throw engine::NotSupportedError("A walk cannot begin again"); }

    Enumerator begin() {
        MoveNext();
        return *this;
    }
    std::default_sentinel_t end() const { return {}; }
    const T& operator*() const { return Current(); }
    Enumerator& operator++() {
        MoveNext();
        return *this;
    }
    bool operator==(std::default_sentinel_t) const { return _walk->frame.done(); }

private:
    using Handle = std::coroutine_handle<promise_type>;
    struct Walk {
        explicit Walk(Handle f) : frame(f) {}
        ~Walk() { frame.destroy(); }
        Walk(const Walk&) = delete;
        Handle frame;
    };
    explicit Enumerator(Handle frame) : _walk(std::make_shared<Walk>(frame)) {}
    std::shared_ptr<Walk> _walk;
};

template <class List>
Enumerator<typename List::value_type> WalkUnchanged(const List& list, const uint64_t& version) {
    const uint64_t versionThen = version;
    for (size_t i = 0; i < list.size(); ++i) {
        co_yield list[i];
        CheckUnchanged(versionThen, version);
    }
}

}  // namespace game
