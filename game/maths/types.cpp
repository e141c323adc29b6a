/*
 * Adds three types, one call each, to the list that the caller hands in.
 */
#include "game/maths/types.h"

#include "game/maths/bevel_cube.h"
#include "game/maths/debug/debug_label.h"
#include "game/maths/debug/mouse.h"

namespace game {

void ListMathsTypes(engine::Types& types) {
    types.Add<BevelCube>();
    types.Add<CommonOnScreenControl>();
    types.Add<DebugLabel>();
}

}  // namespace game
