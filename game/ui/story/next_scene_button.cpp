/*
 * Takes a click with a sound and loads the scene in the next OnFrame; _hasClicked carries the
 * click there and swallows repeats until then.
 */
#include "game/ui/story/next_scene_button.h"

#include "engine/window/screen.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/ui/story/nightmare_level.h"

namespace game {

void NextSceneButton::MouseSubmit() {
    if (std::exchange(_hasClicked, true)) return;
    EffectSoundBankExtenstions::Play(_sound, Owner().Position());
}

void NextSceneButton::OnFrame() {
    if (!std::exchange(_hasClicked, false)) return;
    Screen::SetCursorVisible(false);
    // Without a valid scene to skip to, everybody goes to _nextScene.
    const bool skips = NightmareLevel::HasBeenPassed() && _skipToIfHasPassedNightmare.IsValid();
    (skips ? _skipToIfHasPassedNightmare : _nextScene).Load();
}

}  // namespace game
