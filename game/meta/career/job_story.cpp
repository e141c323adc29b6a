/*
 * Switches between the question and the pages that answer a no, and moves the key selection along
 * with what is shown.
 */
#include "game/meta/career/job_story.h"

#include "game/ui/story/story_continue.h"
#include "game/ui/widgets/popup.h"

namespace game {

static void SelectOnly(const Control* button) {
    EventSystem::Select(nullptr);
    if (!button) return;
    EventSystem::SetFirst(&button->Owner());
    EventSystem::Select(&button->Owner());
}

void JobStory::SelectNo() {
    if (_noScenarios.empty()) return;
    // After the last one he hears it again: an empty screen would have no way back.
    const size_t shown = std::min(_currentNoNumber, _noScenarios.size() - 1);
    if (_mainChoices) _mainChoices->SetActive(false);
    for (size_t i = 0; i < _noScenarios.size(); ++i) _noScenarios[i]->SetActive(i == shown);
    SelectOnly(Popup::FirstButton(*_noScenarios[shown]));
    // With three pages the answers show 0, 1, 2 and then 2 again. Going back to the question does
    // not reset this.
    _currentNoNumber = shown + 1;
}

void JobStory::ContinueToApplication() {
    for (const Ref<SceneObject>& page : _noScenarios) {
        page->SetActive(false);
        // The player may have gone on from a page to its next story, so that is closed as well.
        if (const StoryContinue* const step = page->GetComponent<StoryContinue>(); step && step->nextStory)
            step->nextStory->SetActive(false);
    }
    if (_mainChoices) _mainChoices->SetActive(true);
    SelectOnly(_yesButton.Get());
}

}  // namespace game
