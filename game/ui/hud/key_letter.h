// On the letter of a keycap, and on words that name a key: names the button of a controller instead, while everybody
// who plays has one, and can say something else to who plays by touch.
#pragma once

#include <optional>

#include "engine/input/input.h"
#include "engine/ui/label.h"
#include "game/foundation/device_platform.h"
#include "game/names.h"
#include "game/progression/pause_menu_contoller.h"

namespace game {

class KeyLetter : public Component {
    DESIGNED(KeyLetter, onController, onTouch)
public:
    static bool HaveControllers() {
        return engine::Input::ConnectedControllers().size() >= (PauseMenuContoller::SeveralPlay() ? 2 : 1);
    }

    void OnCreate() override { _onKeyboard = GetComponent<engine::Label>()->Text(); }
    void OnFrame() override {
        const bool isTouch = onTouch && DevicePlatform::IsTouchDevice();
        GetComponent<engine::Label>()->SetText(HaveControllers() ? onController : isTouch ? *onTouch : _onKeyboard);
    }

private:
    std::string onController;
    std::optional<std::string> onTouch;
    std::string _onKeyboard;
};

}  // namespace game
