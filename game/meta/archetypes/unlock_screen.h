// After a run that has opened something: a page for each new worker, and one for games of one's own.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/foundation/scene_reference.h"
#include "game/meta/archetypes/starting_moves.h"

namespace game {

class UnlockArchitypeUI : public Component {
    DESIGNED(UnlockArchitypeUI, archetype, _movesParent, _emptyMoveCard, _archetypeIcon, _archetypeName,
             _archetypeDescription)
public:
    Ref<OfficeArchitype> archetype;

    void OnStart() override;

private:
    Ref<SceneObject> _movesParent;
    Ref<Template> _emptyMoveCard;
    Ref<ui::Image> _archetypeIcon;
    Ref<Label> _archetypeName, _archetypeDescription;
};

class UnlockScreen : public Component {  // a layout puts its pages side by side
    DESIGNED(UnlockScreen, _architypeUnlockPrefab, _customGameUnlockPrefab, _archetypeScene, _continueButton)
    OPERATIONS(UnlockScreen, Continue)
public:
    void Continue();  // to the next page, and after the last one to the choice of a worker

    void OnStart() override;

private:
    static constexpr float PageWidth = 1920;

    Routine SetUp();
    SceneObject& AddPage(const Template& page);

    Ref<Template> _architypeUnlockPrefab, _customGameUnlockPrefab;
    int _numberOfUnlocks = 0;  // pages
    int _numberOfClicks = 0;   // that the player has seen
    SceneReference _archetypeScene;
    Ref<Button> _continueButton;
};

}  // namespace game
