// From the command line to the last frame: what main calls.
#pragma once

#include <string>

#include "engine/core/world.h"

namespace engine {

struct Options {
    bool headless = false;   // no window, no sound device, the clock as fast as it can go
    int frames = 0;          // ends after so many; 0: when somebody quits
    int seed = 0;            // of the generator of chance; 0: another one each time
    std::string screenshot;  // a PNG of the last frame; without --frames, of the first second's end
    std::string scene;       // opened in place of the first one
};

// False with a message on the terminal when they make no sense or only help was asked for.
bool ReadOptions(int argc, char** argv, Options& options);

// Opens the window, runs the program until its end and returns the exit code.
int Run(Program program, const Options& options);

}  // namespace engine
