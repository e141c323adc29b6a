// What follows when the hero has fallen: the slowed end of the fight, then the notice from which the next run begins.
// And what follows when he has not: the steps from level to level, up to the ending (game_over_ui_progress.cpp).
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class GameOverUI : public Component {
    DESIGNED(GameOverUI, _screen, _sheet, _again, _report, _record, _sound, _stampSound, popupAlarm, soundAlarmBoss,
             escapeUI)
    OPERATIONS(GameOverUI, PlayAgain)
public:
    Routine GameOverSetup();
    void PlayAgain();

    // ---- steps of a run that goes on; the elevator calls them
    void GameWin();      // a level is done
    void AlarmBoss();    // on the levels that end with one
    void EscapeLogic();  // the tower is done: on to the next chapter

private:
    void Report() const;
    Routine Ending();

    Ref<SceneObject> _screen, _sheet;  // hidden until then
    Ref<SceneObject> _again;           // the button that begins the next run
    Ref<Label> _report, _record;
    Ref<EffectSoundBank> _sound, _stampSound;
    Ref<SceneObject> popupAlarm;  // its first child blinks
    Ref<EffectSoundBank> soundAlarmBoss;
    Ref<SceneObject> escapeUI;  // covers all; its first three children are what is said then
    bool _isOver = false;
};

}  // namespace game
