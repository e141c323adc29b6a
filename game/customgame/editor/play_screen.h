// The last tab: into the game.
#pragma once

#include "engine/ui/button.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/customgame/editor/custom_game_screen.h"
#include "game/customgame/editor/custom_game_setup_ui.h"

namespace game {

// A click plays the button's sound, then passes the game data behind CustomGameData() to PlayGame
// of the setup UI; nothing is edited or saved here. The same button is what gets selected first.
class PlayScreen : public CustomGameScreen {
    DESIGNED(PlayScreen, _playButton, _playButtonSound)
    OPERATIONS(PlayScreen, HandlePlayButtonClicked)
public:
    void HandlePlayButtonClicked() {
        EffectSoundBankExtenstions::Play(_playButtonSound);
        CustomGameSetupUI::Instance()->PlayGame(*CustomGameData());
    }
    SceneObject* FindFirstSelectedObject() override { return &_playButton->Owner(); }

private:
    Ref<Button> _playButton;
    Ref<EffectSoundBank> _playButtonSound;
};

}  // namespace game
