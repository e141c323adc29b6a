// The log of the whole program: to the terminal, and to whoever listens (tests, crash reports).
#pragma once

#include <functional>
#include <string>

namespace engine {

class Object;

enum class LogLevel { Debug, Info, Warning, Error };

class Log {
public:
    // The context is the object the entry is about; its name is added.
    static void Debug(const std::string& text, const Object* context = nullptr);  // kept out of the terminal
    static void Info(const std::string& text, const Object* context = nullptr);
    static void Warning(const std::string& text, const Object* context = nullptr);
    static void Error(const std::string& text, const Object* context = nullptr);

    // Called for every entry, in any thread. Returns the listener that was set before.
    using Listener = std::function<void(LogLevel, const std::string&)>;
    static Listener SetListener(Listener listener);

    static int ErrorCount();           // since the program began
    static void SetQuiet(bool quiet);  // only errors reach the terminal
};

}  // namespace engine
