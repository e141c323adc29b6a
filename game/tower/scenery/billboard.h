// Faces the viewer, however what it hangs on may turn.
#pragma once

#include "game/names.h"

namespace game {

class Billboard : public Component {
    DESIGNED(Billboard)
public:
    void OnFrame() override { Owner().SetRotation(Quat(1, 0, 0, 0)); }
};

}  // namespace game
