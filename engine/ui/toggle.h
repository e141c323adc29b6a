// A switch that is on or off.
#pragma once

#include "engine/ui/control.h"

namespace engine {

class Toggle final : public Control, public IClickHandler {
    DESIGNED(Toggle, isOn, mark, onPicture, offPicture, changed)
    OPERATIONS(Toggle, SetOn)
public:
    void SetOn(bool value);         // tells the listeners
    void SetOnQuietly(bool value);  // tells nobody: to show what is so already
    Event<bool>& Changed() { return _changed; }

    void OnEnable() override;
    void OnClick(const PointerEvent&) override;
    void OnSubmit() override;

private:
    void ShowValue();

    bool isOn = false;
    Ref<SceneObject> mark;               // there while it is on
    Ref<Picture> onPicture, offPicture;  // of its graphic, in place of the states' pictures
    std::vector<ControlCall> changed;    // handed the value, when data hands nothing
    Event<bool> _changed;
};

}  // namespace engine
