// What happens in a run, for whoever counts it: the challenge of the day, the race of the week. Those who fight tell it
// here, and need to know none of them.
#pragma once

#include "engine/core/event.h"
#include "engine/core/per_program.h"
#include "game/names.h"

namespace game {

struct RunEvents {
    inline static PerProgram<Event<int>> HeroOnFloor;  // each frame and hero; floors count from 0
    inline static PerProgram<Event<int>> ComboGrown;   // to so many hits
    inline static PerProgram<Event<int>> CoinsEarned;
    inline static PerProgram<Event<>> PropSmashed;
    inline static PerProgram<Event<>> EnemyBeaten;  // a boss, too
    inline static PerProgram<Event<>> BossBeaten;
};

}  // namespace game
