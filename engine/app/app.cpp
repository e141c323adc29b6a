#include "engine/app/app.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/scenes.h"

namespace engine {

static const char* const help =
    "Options:\n"
    "  --headless         no window and no sound, as fast as it can go\n"
    "  --frames N         end after N frames\n"
    "  --seed N           the same chance each time\n"
    "  --screenshot FILE  write the last frame as a PNG\n"
    "  --scene NAME       open this scene first\n";

bool ReadOptions(int argc, char** argv, Options& options) {
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        if (name == "--headless") {
            options.headless = true;
            continue;
        }
        if (name == "--help") {
            std::fputs(help, stdout);
            return false;
        }
        const char* const value = i + 1 < argc ? argv[++i] : nullptr;
        char* end = nullptr;
        const long number = value ? std::strtol(value, &end, 10) : 0;
        const bool isNumber = value && *value && !*end;
        if (name == "--frames" && isNumber && number > 0)
            options.frames = static_cast<int>(number);
        else if (name == "--seed" && isNumber)
            options.seed = static_cast<int>(number);
        else if (name == "--screenshot" && value)
            options.screenshot = value;
        else if (name == "--scene" && value)
            options.scene = value;
        else {
            std::fprintf(stderr, "Not understood: %s\n%s", name.c_str(), help);
            return false;
        }
    }
    return true;
}

int Run(Program program, const Options& options) {
    Random::Seed(options.seed != 0 ? options.seed : static_cast<int>(std::time(nullptr)));
    World world(program);
    for (int frame = 0; (options.frames == 0 || frame < options.frames) && !World::IsQuitting(); ++frame)
        world.Frame(1 / 60.0f);
    return Log::ErrorCount() > 0 ? 1 : 0;
}

}  // namespace engine
