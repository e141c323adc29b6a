// On writing beside a ladder: tells a new player how to climb, while he is on its floor. Who has done it once knows.
#pragma once

#include "engine/core/per_program.h"
#include "game/names.h"

namespace game {

class ClimbSign : public Component {
    DESIGNED(ClimbSign)
public:
    void OnFrame() override;

private:
    inline static PerProgram<bool> _isKnown;
};

}  // namespace game
