// The player's face, from where his account has it: fetched when somebody wants to see it, made round, and kept for as
// long as the program runs.
#pragma once

#include <string>

#include "engine/core/event.h"
#include "engine/render/picture.h"
#include "game/names.h"

namespace game {

struct PlayerAvatar {
    // None: it is on its way, or could not be had. Whoever asks again then sees to further tries, ever less often.
    static Ref<Picture> Find(const std::string& url);
    static Event<>& Arrived();  // or failed
};

}  // namespace game
