// The ways between the menu and a run of two devices.
#pragma once

namespace game {

struct P2PLauncher {
    static void StartGame(bool isHost, int seed);
    static void StartNextChapter();
    static void ExitToMenu();  // ends the run and the link
};

}  // namespace game
