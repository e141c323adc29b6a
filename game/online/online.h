// The start of all that talks to the world outside.
#pragma once

namespace game {

struct Online {
    static void Reset();  // a step of the program's start, before any scene
    static void Start();  // and one before the first: makes what stays while scenes come and go
};

}  // namespace game
