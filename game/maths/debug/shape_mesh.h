// The ready shapes that models are built of, as meshes: for who draws them by hand.
#pragma once

#include "engine/render/model.h"

namespace game {

// In the shape's own frame, with its size, edges and taper. Made once for all shapes of that form.
const engine::Mesh& MeshOf(const engine::Shape& shape);

}  // namespace game
