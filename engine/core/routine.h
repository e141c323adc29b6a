// What happens over time, written to read downwards:
//
//   engine::Routine DataManager::ElevatorDelay(float seconds) {
//       delayElevator = false;
//       co_await engine::RealSeconds(seconds);
//       delayElevator = true;
//   }
//   ...
//   StartRoutine(ElevatorDelay(2));
//
// Keep co_await a statement of its own and pass arguments by value: references die before the second part runs.
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>

#include "engine/core/object.h"

namespace engine {

class Component;

// ---- what a routine can wait for; time is never up in the frame in which the wait began
struct NextFrame {};
struct EndOfFrame {};
struct NextPhysicsStep {};
struct Seconds {  // of game time
    explicit Seconds(float s) : seconds(s) {}
    float seconds;
};
struct RealSeconds {
    explicit RealSeconds(float s) : seconds(s) {}
    float seconds;
};
struct Until {  // asked once a frame
    explicit Until(std::function<bool()> c) : condition(std::move(c)) {}
    std::function<bool()> condition;
};

class Routine;

namespace detail {
struct Wait {
    enum Kind : char { Start, Frame, FrameEnd, Step, GameTime, RealTime, Condition, Other } kind = Start;
    uint64_t sinceFrame = 0;
    double until = 0;
    std::function<bool()> condition;
};
struct RunningRoutine;
}  // namespace detail

// Tells of a started routine. Safe to use when it has long ended.
class RoutineHandle {
public:
    RoutineHandle() = default;
    bool IsRunning() const;
    void Stop();  // also from inside the routine: it ends at its next wait

private:
    friend class Routine;
    friend class Routines;
    explicit RoutineHandle(std::shared_ptr<detail::RunningRoutine> running) : _running(std::move(running)) {}
    std::shared_ptr<detail::RunningRoutine> _running;
};

class Routine {
public:
    struct promise_type {
        detail::Wait wait;
        std::exception_ptr error;
        std::shared_ptr<detail::RunningRoutine> waitFor;  // of kind Other
        std::unique_ptr<Routine> inner;                   // that it waits for while it is stepped by hand
        detail::RunningRoutine* running = nullptr;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }

        std::suspend_always await_transform(NextFrame);
        std::suspend_always await_transform(EndOfFrame);
        std::suspend_always await_transform(NextPhysicsStep);
        std::suspend_always await_transform(Seconds wait);
        std::suspend_always await_transform(RealSeconds wait);
        std::suspend_always await_transform(Until wait);
        struct UntilEnded {
            bool ended;
            bool await_ready() const noexcept { return ended; }
            void await_suspend(std::coroutine_handle<>) const noexcept {}
            void await_resume() const noexcept {}
        };
        UntilEnded await_transform(const RoutineHandle& other);  // goes on at once when that one has ended
        UntilEnded await_transform(Routine other);               // starts it on the same component
    };

    Routine(Routine&& other) noexcept : _frame(std::exchange(other._frame, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_frame, other._frame);
        return *this;
    }
    ~Routine() {
        if (_frame) _frame.destroy();
    }

    // By hand, for one that was never started: runs to the next wait, whatever that waits for. False at the end.
    // One that it waits for is stepped in its place until that has ended. What either throws comes out here.
    bool MoveNext();
    bool HasEnded() const { return !_frame || _frame.done(); }
    bool IsWaiting() const;  // by hand too: what it waits for has not come yet

private:
    friend class Routines;
    friend struct detail::RunningRoutine;
    explicit Routine(std::coroutine_handle<promise_type> frame) : _frame(frame) {}
    std::coroutine_handle<promise_type> _frame;
};

// The running routines of all components, resumed by the frame.
class Routines {
public:
    static RoutineHandle Start(Component& owner, Routine routine);
    static void StopAll(const Component& owner);

private:
    friend class World;
    static void Resume(detail::Wait::Kind moment);  // Frame stands for everything that a frame can end
    friend class RoutineHandle;
    static void Advance(detail::RunningRoutine& one);
    static void Stop(detail::RunningRoutine& one);
    static void End(detail::RunningRoutine& one);
    static void Reset();
};

// An operation called by name that is a routine is started on its component.
template <class T>
void TakeResult(T* component, Routine&& routine) {
    component->StartRoutine(std::move(routine));
}

}  // namespace engine
