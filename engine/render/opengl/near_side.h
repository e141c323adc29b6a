// Of a solid shape one never sees more than its near side. So there is a small mesh of that alone, and the shape is
// turned until that side lies where the mesh has it: a limb then takes 12 triangles, and its edge is as round as can
// be.
#pragma once

#include "engine/render/opengl/forms.h"

namespace engine {

// `way` leads from the shape to who looks at it; length 1. False when it needs its whole mesh, and nothing was changed.
bool TurnNearSide(Form form, Vec3 way, Instance& instance);

}  // namespace engine
