// How the two heroes of a co-op run look: the partner as he chose to, and the second player in violet for blue.
#pragma once

#include "engine/core/maths.h"
#include "game/names.h"

namespace game {

struct P2PHeroVisuals {
    static int EquippedSkin();                              // of the player's own hero, by its place among the heroes
    static void Apply(SceneObject& hero, int playerIndex);  // his colours, and his name above him
    static void CopyLook(SceneObject& source, SceneObject& target);
    static void ApplySkin(SceneObject& reference, SceneObject& target, int skinId);
};

}  // namespace game
