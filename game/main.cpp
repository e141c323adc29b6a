/*
 * Reads the options, adds the engine and then the game to one Program, and returns the exit code
 * of its run.
 */
#include "engine/app/app.h"
#include "engine/storage/application.h"
#include "game/app/game.h"

int main(int argc, char** argv) {
    engine::Application::SetNames("Tower", "Tower");
    engine::Options options;  // what they are: engine/app/app.cpp
    // An exit code ends the process before any Program is made.
    if (const auto exitCode = engine::ReadOptions(argc, argv, options)) return *exitCode;

    engine::Program program;
    engine::AddEngine(program, options);
    game::AddGame(program);
    return engine::Run(program, options);
}
