// Goes when another object is gone or switched off: what sticks in somebody goes with him.
#pragma once

#include "game/names.h"

namespace game {

class DestroyWithOtherObject : public Component {
    DESIGNED(DestroyWithOtherObject, _setOtherObject)
public:
    void SetOtherObject(Ref<SceneObject> object) { _otherObject = std::move(object); }

    void OnCreate() override {
        if (_setOtherObject) _otherObject = _setOtherObject;
    }
    void OnFrame() override {
        if (!_otherObject || !_otherObject->IsActiveInHierarchy()) Destroy(&Owner());
    }

private:
    Ref<SceneObject> _setOtherObject, _otherObject;
};

}  // namespace game
