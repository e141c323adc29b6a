// On writing in the world: names the button that uses a thing, before what it does. Fingers need no name.
#pragma once

#include "engine/input/input.h"
#include "engine/ui/text_in_world.h"
#include "game/foundation/device_platform.h"
#include "game/names.h"
#include "game/progression/pause_menu_contoller.h"

namespace game {

class KeySign : public Component {
    DESIGNED(KeySign, does)
public:
    std::string does;

    void OnCreate() override { _place = Owner().LocalPosition(); }
    void OnEnable() override {
        const char* const button = !DevicePlatform::IsDesktopMode()                 ? ""
                                   : !engine::Input::ConnectedControllers().empty() ? "<color=#FFD23F>B</color>  "
                                   : PauseMenuContoller::SeveralPlay() ? "<color=#FFD23F>E, RETURN</color>  "
                                                                       : "<color=#FFD23F>E</color>  ";
        GetComponent<engine::TextInWorld>()->SetText(button + does);
    }
    void OnAfterFrame() override {  // what it stands on may have been knocked round or over
        Owner().SetPlace(Owner().Parent()->Position() + _place, Quat(1, 0, 0, 0));
    }

private:
    Vec3 _place = Zero;  // above its parent
};

}  // namespace game
