// How a window comes that is copied when somebody asks for it, and how it goes again: its shade falls and its sheet
// swells, however slow the game runs.
#pragma once

#include "engine/core/scene_object.h"
#include "game/names.h"

namespace game::SwellingWindow {

void Open(SceneObject& dim, SceneObject& sheet, float scale = 1);
// It takes no more touches and keys, and is destroyed once it has shrunk to that share.
void Close(SceneObject& window, SceneObject& dim, SceneObject& sheet, float share);

}  // namespace game::SwellingWindow
