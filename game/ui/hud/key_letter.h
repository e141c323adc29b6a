// On the letter of a keycap, and on words that name a key: names the button of a controller instead, while whose key it
// is has that in his hands, and can say something else to who plays by touch.
#pragma once

#include <optional>

#include "engine/ui/label.h"
#include "game/character/hands.h"
#include "game/foundation/device_platform.h"
#include "game/names.h"

namespace game {

class KeyLetter : public Component {
    DESIGNED(KeyLetter, onController, onTouch, player)
public:
    void OnCreate() override { _onKeyboard = GetComponent<engine::Label>()->Text(); }
    void OnFrame() override {
        const bool isTouch = onTouch && DevicePlatform::IsTouchDevice();
        const bool isController = player ? Hands::AreOnController(*player) : Hands::AreAllOnControllers();
        GetComponent<engine::Label>()->SetText(isController ? onController : isTouch ? *onTouch : _onKeyboard);
    }

private:
    std::string onController;
    std::optional<std::string> onTouch;
    std::optional<int> player;  // whose key it is; without one it is everybody's
    std::string _onKeyboard;
};

}  // namespace game
