// On writing in the world: names the button that uses a thing, before what it does. Fingers need no name.
#pragma once

#include "engine/input/input.h"
#include "engine/ui/text_in_world.h"
#include "game/foundation/device_platform.h"
#include "game/names.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/ui/hud/key_letter.h"

namespace game {

class KeySign : public Component {
    DESIGNED(KeySign, does)
public:
    std::string does;

    void OnCreate() override { _place = Owner().LocalPosition(); }
    void OnEnable() override { GetComponent<engine::TextInWorld>()->SetText(Button() + does); }
    void OnAfterFrame() override {  // what it stands on may have been knocked round or over
        Owner().SetPlace(Owner().Parent()->Position() + _place, Quat(1, 0, 0, 0));
    }

private:
    static std::string Button() {
        if (!DevicePlatform::IsDesktopMode()) return "";
        const bool isPair = PauseMenuContoller::SeveralPlay();
        const std::string first = engine::Input::ConnectedControllers().empty() ? "E" : "B";
        return "<color=#FFD23F>" + first + (isPair && !KeyLetter::HaveControllers() ? ", RETURN" : "") + "</color>  ";
    }

    Vec3 _place = Zero;  // above its parent
};

}  // namespace game
