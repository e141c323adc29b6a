// The question with which a career begins. Whoever says no is told what becomes of him, and is asked again.
#pragma once

#include "engine/ui/button.h"
#include "game/names.h"

namespace game {

class JobStory : public Component {
    DESIGNED(JobStory, _noScenarios, _mainChoices, _yesButton)
    OPERATIONS(JobStory, SelectNo, ContinueToApplication)
public:
    void SelectNo();               // to the next of his other lives
    void ContinueToApplication();  // back to the question

private:
    std::vector<Ref<SceneObject>> _noScenarios;
    Ref<SceneObject> _mainChoices;
    Ref<Button> _yesButton;
    size_t _currentNoNumber = 0;
};

}  // namespace game
