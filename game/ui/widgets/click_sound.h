// On a button: one hears that it was pressed. Stands before the button, whose click may end both.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/names.h"

namespace game {

class ClickSound : public Component, public IClickHandler, public IKeyHandler {
    DESIGNED(ClickSound, sound)
public:
    Ref<EffectSoundBank> sound;

    void OnClick(const PointerEvent&) override { Play(); }
    void OnSubmit() override { Play(); }

private:
    void Play() const {
        const Button* const button = GetComponent<Button>();
        if (button && button->IsActiveAndEnabled() && button->IsInteractable()) EffectSoundBankExtenstions::Play(sound);
    }
};

}  // namespace game
