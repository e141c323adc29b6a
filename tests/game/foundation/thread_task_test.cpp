/*
 * Runs work on other threads and checks that results are handed over during a frame on the main
 * thread, while thrown errors end up in the world's error list. An atomic flag holds the first
 * worker back until the unfinished state has been checked.
 */
#include "game/foundation/thread_task.h"

#include <gtest/gtest.h>

#include <chrono>

#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace game {

TEST(ThreadTask, HandsItsResultToTheMainThread) {
    Headless world;
    // Without this gate the task could end before the checks below, and they would pass or fail by
    // chance.
    std::atomic<bool> mayEnd = false;
    const std::thread::id main = std::this_thread::get_id();
    int result = 0;
    const auto work = [&] {
        while (!mayEnd) std::this_thread::yield();
        // Gives 2 on another thread, so the final check also proves where the work ran.
        return std::this_thread::get_id() == main ? 1 : 2;
    };
    const auto task = ThreadTask<int>::Start(work, [&](int value) { result = value; });
    EXPECT_THROW(task.Result(), Error);
    world.Frame();
    EXPECT_EQ(result, 0);
    mayEnd = true;
    while (!task.IsCompleted()) std::this_thread::yield();
    EXPECT_EQ(result, 0) << "not before the main thread's next frame";
    world.Frame();
    EXPECT_EQ(result, 2);

    bool called = false;
    const RoutineHandle waiting = ThreadTask<>::StartAndWait([] { throw Error("no good"); });
    ThreadTask<>::Start([] { throw Error("no good"); }, [&] { called = true; });
    std::vector<std::string> errors;
    // By the wall's clock: the game's own runs ahead with every frame, and a busy machine may let a thread wait.
    const auto latest = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    // The two workers fail in their own time, so errors are gathered over several frames.
    while (errors.size() < 2 && std::chrono::steady_clock::now() < latest) {
        world.Frame();
        for (const std::string& error : world.TakeErrors()) errors.push_back(error);
        std::this_thread::yield();
    }
    world.Frame();
    EXPECT_EQ(errors, (std::vector<std::string>{"no good", "no good"}));
    EXPECT_FALSE(waiting.IsRunning()) << "nobody waits for ever";
    EXPECT_FALSE(called);
}

}  // namespace game
