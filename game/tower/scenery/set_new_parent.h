// Moves its object below another one.
#pragma once

#include "game/names.h"

namespace game {

class SetNewParent : public Component {
    DESIGNED(SetNewParent, _newParent, _onAwake, _onStart)
public:
    void OnCreate() override {
        if (_onAwake) Owner().SetParent(_newParent.Get());
    }
    void OnStart() override {
        if (_onStart) Owner().SetParent(_newParent.Get());
    }

private:
    Ref<SceneObject> _newParent;  // none: the top of the scene
    bool _onAwake = false, _onStart = true;
};

}  // namespace game
