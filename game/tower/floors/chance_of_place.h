// Two devices that play one run have drawn and added up different chances by now. What stands in the same place of the
// tower must still turn out the same on both, so there its place decides.
#pragma once

#include "engine/core/scene_object.h"

namespace game {

inline float ChanceOfPlace(const engine::SceneObject& object) {  // 0 to 1
    return std::fabs(std::fmod(object.Position().y * 0.37f, 1.0f));
}

}  // namespace game
