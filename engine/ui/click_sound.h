// On a button: says that it was pressed, and what that sounds like. Stands before the button, whose click may end both.
#pragma once

#include "engine/core/per_program.h"
#include "engine/ui/button.h"

namespace engine {

class ClickSound final : public Component, public IClickHandler, public IKeyHandler {
    DESIGNED(ClickSound, sound)
public:
    std::string sound;  // empty: what the button does is heard by itself

    // The interface has no voice of its own: this plays what is named.
    using Player = void (*)(const std::string& sound);
    static void Use(Player play) { _play = play; }

    void OnClick(const PointerEvent&) override { Play(); }
    void OnSubmit() override { Play(); }

private:
    void Play() const {
        const Button* const button = GetComponent<Button>();
        if (*_play && !sound.empty() && button && button->IsActiveAndEnabled() && button->IsInteractable())
            (*_play)(sound);
    }

    inline static PerProgram<Player> _play;
};

}  // namespace engine
