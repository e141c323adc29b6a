// Checks and log entries with their texts filled in only when they are needed: "Floor {0} has {1} desks".
#pragma once

#include <string>
#include <vector>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "game/foundation/extensions/text_of.h"

namespace game {
inline namespace ObserverPattern {

class Common {
public:
    template <class Message>
    static void Log(const Message& message) {
        engine::Log::Info(TextOf(message));
    }
    template <class... Args>
    requires(sizeof...(Args) > 0) static void Log(const std::string& format, const Args&... args) {
        engine::Log::Info(Fill(format, {TextOf(args)...}));
    }

    template <class Message>
    static void LogWarning(const Message& message, const engine::Object* context) {
        engine::Log::Warning(TextOf(message), context);
    }
    template <class... Args>
    static void LogWarning(const engine::Object* context, const std::string& format, const Args&... args) {
        engine::Log::Warning(Fill(format, {TextOf(args)...}), context);
    }

    // A warning when the condition is NOT met.
    template <class Message>
    static void Warning(bool condition, const Message& message, const engine::Object* context = nullptr) {
        if (!condition) engine::Log::Warning(TextOf(message), context);
    }
    template <class... Args>
    static void Warning(bool condition, const engine::Object* context, const std::string& format, const Args&... args) {
        if (!condition) LogWarning(context, format, args...);
    }

    // Throws when the condition is not met.
    static void Assert(bool condition) { Assert(condition, ""); }
    template <class... Args>
    static void Assert(bool condition, const std::string& format, const Args&... args) {
        if (condition) return;
        throw engine::Error(sizeof...(Args) == 0 ? format : Fill(format, {TextOf(args)...}));
    }

private:
    // {0} stands for the first value; {{ and }} for the braces themselves.
    static std::string Fill(const std::string& format, const std::vector<std::string>& values);
};

}  // namespace ObserverPattern
}  // namespace game
