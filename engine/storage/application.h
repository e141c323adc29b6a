// What the program is called and what it runs on.
#pragma once

#include <string>

namespace engine {

enum class Platform { Windows, MacOS, Linux, Android, IOS, Web };

class Application {
public:
    static const std::string& CompanyName();
    static const std::string& ProductName();
    static void SetNames(std::string company, std::string product);  // main does, first of all: folders bear them

    static Platform GetPlatform();
    static bool IsMobile();
    static bool IsDebugBuild();
};

}  // namespace engine
