// What follows when the hero has fallen: the slowed end of the fight, then the notice from which the next run begins.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class GameOverUI : public Component {
    DESIGNED(GameOverUI, _screen, _sheet, _again, _report, _record, _sound, _stampSound)
    OPERATIONS(GameOverUI, PlayAgain)
public:
    Routine GameOverSetup();
    void PlayAgain();

private:
    void Report() const;

    Ref<SceneObject> _screen, _sheet;  // hidden until then
    Ref<SceneObject> _again;           // the button that begins the next run
    Ref<Label> _report, _record;
    Ref<EffectSoundBank> _sound, _stampSound;
    bool _isOver = false;
};

}  // namespace game
