// How the two heroes of a co-op run look.
#pragma once

namespace game {

struct P2PHeroVisuals {
    static int EquippedSkin();  // of the player's own hero, by its place among the heroes
};

}  // namespace game
