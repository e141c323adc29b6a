// What the program asks of the world outside: each such service is a small interface. A desktop's stand-in answers
// until something else is put in its place, as a phone does at the start, or a test that wants another answer. At the
// program's end all of them go, and with them what they knew.
//
// Every answer comes on the main thread, exactly once, and never after the program has ended.
#pragma once

#include <functional>
#include <memory>

#include "engine/core/per_program.h"
#include "engine/core/system.h"

namespace engine {

template <class T>
class Service {
public:
    virtual ~Service() = default;

    static T& Get() {
        if (!Current()) Use(T::ForDesktop());
        return *Current();
    }
    static void Use(std::unique_ptr<T> other) { Current() = std::move(other); }

private:
    static std::unique_ptr<T>& Current() {
        static PerProgram<std::unique_ptr<T>> current;
        return current;
    }
};

// For services: calls after so many seconds of real time, or never when the program ends before.
void AnswerAfter(float seconds, std::function<void()> answer);

// Brings the answers. Ends what is still under way when the program quits.
std::unique_ptr<System> MakeServices();

}  // namespace engine
