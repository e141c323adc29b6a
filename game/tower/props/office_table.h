// A desk that a chair belongs to.
#pragma once

#include "game/names.h"

namespace game {

class OfficeTable : public Component {
    DESIGNED(OfficeTable, _chairPositionDummy)
public:
    Vec3 ChairPosition() const { return _chairPositionDummy->Position(); }
    Vec3 ChairForward() const { return _chairPositionDummy->ForwardAxis(); }

private:
    Ref<SceneObject> _chairPositionDummy;  // where the chair stands when it is pushed in, and which way it looks
};

}  // namespace game
