// On the letter of a keycap: names the button of a controller instead, while everybody who plays has one.
#pragma once

#include "engine/input/input.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/progression/pause_menu_contoller.h"

namespace game {

class KeyLetter : public Component {
    DESIGNED(KeyLetter, onController)
public:
    void OnCreate() override { _onKeyboard = GetComponent<engine::Label>()->Text(); }
    void OnFrame() override {
        const size_t players = PauseMenuContoller::SeveralPlay() ? 2 : 1;
        const bool haveControllers = engine::Input::ConnectedControllers().size() >= players;
        GetComponent<engine::Label>()->SetText(haveControllers ? onController : _onKeyboard);
    }

private:
    std::string onController;
    std::string _onKeyboard;
};

}  // namespace game
