/*
 * Turns a story page by switching the next object on and this one off, and hands the keys'
 * selection to an input field or a popup's button.
 */
#include "game/ui/story/story_continue.h"

#include "engine/ui/input_field.h"
#include "game/ui/story/quit_screen.h"
#include "game/ui/widgets/popup.h"

namespace game {

void StoryContinue::ContinueStory() {
    if (!nextStory) return;
    nextStory->SetActive(true);
    // The const variable also covers a page without such a control: the page still turns, but the
    // selection stays as it was.
    const Control* const first = _isYes ? static_cast<Control*>(nextStory->GetComponentInChildren<InputField>())
                                        : Popup::FirstButton(*nextStory);
    if (first) {
        EventSystem::SetFirst(&first->Owner());
        EventSystem::Select(&first->Owner());
    }
    Owner().SetActive(false);
}

void StoryContinue::EndGame() {
    if (auto* const quit = GetComponent<QuitScreen>()) quit->SetEnabled(true);
}

}  // namespace game
