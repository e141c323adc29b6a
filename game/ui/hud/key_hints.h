// The keys of a player at a keyboard, shown until he has ridden an elevator.
#pragma once

#include "engine/core/per_program.h"
#include "engine/ui/fade_group.h"
#include "game/names.h"

namespace game {

class KeyHints : public Component {
    DESIGNED(KeyHints)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    Ref<FadeGroup> _all;
    inline static PerProgram<bool> _isKnown;  // also in the next run
};

}  // namespace game
