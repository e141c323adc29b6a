/*
 * Turns each entry into one line of text, counts it if it is an error, prints it to stderr and
 * hands it to the listener. The four level methods all end in Write, which holds the mutex while
 * it prints and calls the listener, so entries from several threads do not mix. Quiet mode and the
 * debug level limit the terminal only.
 */
#include "engine/core/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

#include "engine/core/object.h"

namespace engine {

namespace {
std::recursive_mutex mutex;  // a listener may log too
Log::Listener currentListener;
std::atomic<int> errorCount = 0;
std::atomic<bool> onlyErrors = false;

void Write(LogLevel level, const std::string& text, const Object* context) {
    const std::string line = context ? text + " (" + context->Name() + ")" : text;
    if (level == LogLevel::Error) ++errorCount;
    const std::lock_guard lock(mutex);
    if (level != LogLevel::Debug && (!onlyErrors || level == LogLevel::Error)) {
        const char* const mark = level == LogLevel::Error ? "ERROR " : level == LogLevel::Warning ? "warning " : "";
        std::fprintf(stderr, "%s%s\n", mark, line.c_str());
    }
    if (currentListener) currentListener(level, line);
}
}  // namespace

void Log::Debug(const std::string& text, const Object* context) {
    Write(LogLevel::Debug, text, context);
}
void Log::Info(const std::string& text, const Object* context) {
    Write(LogLevel::Info, text, context);
}
void Log::Warning(const std::string& text, const Object* context) {
    Write(LogLevel::Warning, text, context);
}
void Log::Error(const std::string& text, const Object* context) {
    Write(LogLevel::Error, text, context);
}

Log::Listener Log::SetListener(Listener listener) {
    const std::lock_guard lock(mutex);
    // The swap leaves the former listener in the parameter, which is returned. Under the mutex no
    // other thread can be inside the old one.
    std::swap(currentListener, listener);
    return listener;
}

int Log::ErrorCount() {
    return errorCount;
}
void Log::SetQuiet(bool quiet) {
    onlyErrors = quiet;
}

}  // namespace engine
