// The surface of a box with round edges. With nothing but edges it is a ball, and with one long side a rod.
#pragma once

#include "engine/render/mesh.h"

namespace game {

// Around a box inside, at the distance of the radius everywhere. The subdivisions are those of a quarter of an edge.
void AddRoundedBox(engine::Mesh& mesh, int subdivisions, engine::Vec3 halfExtents, float radius);

}  // namespace game
