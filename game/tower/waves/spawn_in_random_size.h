// Everybody who is sent onto a floor is small, middling or big, by lot.
#pragma once

#include "engine/core/asset.h"
#include "game/names.h"

namespace game {

SceneObject& SpawnInRandomSize(const Template& kind, Vec3 place, SceneObject* parent);

}  // namespace game
