// On the letter of a keycap, and on words that name a key: names the button of a controller instead, while whose key it
// is has one, and can say something else to who plays by touch.
#pragma once

#include <optional>

#include "engine/input/input.h"
#include "engine/ui/label.h"
#include "game/foundation/device_platform.h"
#include "game/names.h"
#include "game/progression/pause_menu_contoller.h"

namespace game {

class KeyLetter : public Component {
    DESIGNED(KeyLetter, onController, onTouch, player)
public:
    static bool HaveControllers() { return HasController(PauseMenuContoller::SeveralPlay() ? 1 : 0); }
    // Controllers go round by number: with a single one, the second player has keys.
    static bool HasController(int player) {
        return engine::Input::ConnectedControllers().size() > static_cast<size_t>(player);
    }

    void OnCreate() override { _onKeyboard = GetComponent<engine::Label>()->Text(); }
    void OnFrame() override {
        const bool isTouch = onTouch && DevicePlatform::IsTouchDevice();
        const bool hasController = player ? HasController(*player) : HaveControllers();
        GetComponent<engine::Label>()->SetText(hasController ? onController : isTouch ? *onTouch : _onKeyboard);
    }

private:
    std::string onController;
    std::optional<std::string> onTouch;
    std::optional<int> player;  // whose key it is; without one it is everybody's
    std::string _onKeyboard;
};

}  // namespace game
