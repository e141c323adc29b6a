// From the command line to the last frame: what main calls.
#pragma once

#include <optional>
#include <string>

#include "engine/core/world.h"

namespace engine {

struct Options {
    bool headless = false;   // no window, no sound device, no memory of earlier runs, as fast as it can go
    int frames = 0;          // ends after so many; 0: when somebody quits
    int seed = 0;            // of the generator of chance; 0: another one each time
    std::string screenshot;  // a PNG of the last frame, without --frames of the 60th; no window is shown
    std::string scene;       // opened in place of the first one

    bool IsWatched() const { return !headless && screenshot.empty(); }  // by a player, who also hears it
};

// The program's exit code when there is nothing to run, and the reason is on the terminal: only help was asked for, or
// they make no sense.
std::optional<int> ReadOptions(int argc, char** argv, Options& options);

// Everything that the engine offers: its types, and its parts in the order of their turns. Goes before the game's own.
void AddEngine(Program& program, const Options& options = {.headless = true});

// Reads the folder `assets`, wherever the program was started from. When something is wrong with it, all of that is
// told and the program ends.
Program::Step LoadGameData();

// Runs the program until its end. The exit code is 0 unless an error was logged.
int Run(Program program, const Options& options);

}  // namespace engine
