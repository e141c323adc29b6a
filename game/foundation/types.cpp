/*
 * Adds this folder's three types to the engine's list; a further type needs its own Add line here.
 */
#include "game/foundation/types.h"

#include "game/foundation/authoring/screen_shot.h"
#include "game/foundation/authoring/screenshotter.h"
#include "game/foundation/event_dispatcher.h"

namespace game {

void ListFoundationTypes(engine::Types& types) {
    types.Add<EventDispatcher>();
    types.Add<ScreenShot>();
    types.Add<Screenshotter>();
}

}  // namespace game
