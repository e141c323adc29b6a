// On writing in the world: names the button that uses a thing, before what it does. Fingers need no name.
#pragma once

#include "engine/ui/text_in_world.h"
#include "game/character/hands.h"
#include "game/foundation/device_platform.h"
#include "game/names.h"

namespace game {

class KeySign : public Component {
    DESIGNED(KeySign, does, ofFirst, ofSecond, onController)
public:
    std::string does;
    std::string ofFirst = "E", ofSecond = "RETURN", onController = "B";  // who plays alone has the first one's keys

    void OnCreate() override { _place = Owner().LocalPosition(); }
    void OnEnable() override { Write(); }
    void OnFrame() override {
        if (Button() != _button) Write();
    }
    void OnAfterFrame() override {  // what it stands on may have been knocked round or over
        Owner().SetPlace(Owner().Parent()->Position() + _place, Quat(1, 0, 0, 0));
    }

private:
    std::string Button() const {
        const bool isTouch = DevicePlatform::IsTouchDevice() && !Hands::AreAllOnControllers();
        return isTouch ? "" : Hands::Press(ofFirst, ofSecond, onController, ", ");
    }
    void Write() {
        _button = Button();
        const std::string before = _button.empty() ? "" : "<color=#FFD23F>" + _button + "</color>  ";
        GetComponent<engine::TextInWorld>()->SetText(before + does);
    }

    std::string _button;
    Vec3 _place = Zero;  // above its parent
};

}  // namespace game
