// Work on a thread of its own, awaited on the main thread. The work must not touch the engine's objects.
//
//   ThreadTask<Map>::Start([seed] { return BuildMap(seed); }, [this](const Map& map) { Show(map); });
//   ThreadTask<>::Start([] { CleanUpOldFiles(); });
//
// Work that throws is logged. It never counts as completed: who waits for it goes on, but no callback is called.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <thread>
#include <variant>

#include "engine/core/errors.h"
#include "engine/core/world.h"
#include "game/foundation/coroutine_utils.h"

namespace game {

template <class T = void>
class ThreadTask {
    static constexpr bool HasResult = !std::is_void_v<T>;
    using Stored = std::conditional_t<HasResult, T, std::monostate>;

public:
    using Work = std::function<T()>;
    using Callback = std::conditional_t<HasResult, std::function<void(const Stored&)>, std::function<void()>>;

    explicit ThreadTask(Work work) {
        _state->thread = std::thread([state = _state, work = std::move(work)] { Run(*state, work); });
    }
    static ThreadTask Start(Work work) { return ThreadTask(std::move(work)); }
    static ThreadTask Start(Work work, Callback completionCallback) {
        ThreadTask task(std::move(work));
        CoroutineUtils::StartCoroutine(WaitForTask(task, std::move(completionCallback)));
        return task;
    }
    static engine::RoutineHandle StartAndWait(Work work) { return ThreadTask(std::move(work)).WaitForCompletion(); }

    bool IsCompleted() const { return _state->progress.load(std::memory_order_acquire) == Progress::Done; }
    const Stored& Result() const requires HasResult {
        if (!IsCompleted()) throw engine::Error("Thread work not complete.");
        return *_state->result;
    }
    std::thread& Thread() const { return _state->thread; }

    engine::Routine WhileWorkNotDone() const { return WhileWorking(*this); }
    engine::RoutineHandle WaitForCompletion() const {  // another routine can wait for it
        return CoroutineUtils::StartCoroutine(WhileWorkNotDone());
    }
    // The callback comes in a later frame, even when the work is done already.
    static engine::Routine WaitForTask(ThreadTask task, Callback callback) {
        do co_await engine::NextFrame();
        while (task.IsWorking());
        if (!task.IsCompleted()) co_return;
        if constexpr (HasResult)
            callback(task.Result());
        else
            callback();
    }

private:
    enum class Progress { Working, Done, Failed };
    struct State {
        ~State() {
            if (thread.joinable()) thread.detach();  // nobody waits for work that no one asks about
        }
        std::atomic<Progress> progress = Progress::Working;
        std::optional<Stored> result;
        std::thread thread;
    };

    static void Run(State& state, const Work& work) {
        try {
            if constexpr (HasResult)
                state.result.emplace(work());
            else
                work();
            state.progress.store(Progress::Done, std::memory_order_release);
        } catch (...) {
            engine::PostToMainThread([error = std::current_exception()] {
                engine::Guarded(nullptr, [&] { std::rethrow_exception(error); });
            });
            state.progress.store(Progress::Failed, std::memory_order_release);
        }
    }
    bool IsWorking() const { return _state->progress.load(std::memory_order_acquire) == Progress::Working; }
    static engine::Routine WhileWorking(ThreadTask task) {
        while (task.IsWorking()) co_await engine::NextFrame();
    }

    std::shared_ptr<State> _state = std::make_shared<State>();  // the thread holds it too
};

}  // namespace game
