/*
 * Holds the program's names, which can change while it runs, and reads the platform and the kind
 * of build from the compiler's macros.
 */
#include "engine/storage/application.h"

#ifdef __APPLE__
#include <TargetConditionals.h>
#endif

namespace engine {

namespace {
struct Facts {
    std::string company = "Company", product = "Game";
};
Facts& Known() {
    static Facts facts;
    return facts;
}
}  // namespace

const std::string& Application::CompanyName() {
    return Known().company;
}
const std::string& Application::ProductName() {
    return Known().product;
}
// CompanyName and ProductName return references to these same strings, so whoever kept one sees
// the change too.
void Application::SetNames(std::string company, std::string product) {
    Known().company = std::move(company);
    Known().product = std::move(product);
}

Platform Application::GetPlatform() {
#if defined(__EMSCRIPTEN__)
    return Platform::Web;
#elif defined(__ANDROID__)
    return Platform::Android;
#elif defined(__APPLE__)
    return TARGET_OS_IPHONE ? Platform::IOS : Platform::MacOS;
#elif defined(_WIN32)
    return Platform::Windows;
#else
    return Platform::Linux;
#endif
}

// The web counts as not mobile, even in a phone's browser.
bool Application::IsMobile() {
    return GetPlatform() == Platform::Android || GetPlatform() == Platform::IOS;
}

// Optimization decides, not NDEBUG; with __SANITIZE_ADDRESS__ defined, an optimized build still
// counts as debug.
bool Application::IsDebugBuild() {
#if defined(__OPTIMIZE__) && !defined(__SANITIZE_ADDRESS__)
    return false;
#else
    return true;
#endif
}

}  // namespace engine
