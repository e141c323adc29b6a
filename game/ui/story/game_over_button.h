// What players choose when their run is over: the same again, as somebody else, back to the editor, or the end.
#pragma once

#include "game/foundation/scene_reference.h"
#include "game/meta/archetypes/office_architype.h"
#include "game/names.h"
#include "game/ui/cursors/i_multiple_player_cursor_handler.h"

namespace game {

class GameOverButton : public Component, public IMultiplePlayerCursorHandler {
    DESIGNED(GameOverButton, isArchetype, _nextScene, isQuitButton, isBackToCustomEditButton)
    OPERATIONS(GameOverButton, Choose)
public:
    bool isArchetype = false;  // the next screen asks who they will be, so nobody is kept
    bool isQuitButton = false;
    bool isBackToCustomEditButton = false;

    void OnSelect(int /*playerNumber*/) override {}
    void OnDeselect(int /*playerNumber*/) override {}
    void OnClick(int playerNumber) override;  // by one of several cursors
    void OnClick();                           // by mouse, finger, or the only player
    void Choose() { OnClick(); }              // the same, for data

    void OnStart() override;

private:
    void Restart(bool keepsSecondPlayer) const;

    SceneReference _nextScene;
    Ref<OfficeArchitype> _currentArchetype, _currentSecondArchetype;
};

}  // namespace game
