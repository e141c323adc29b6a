#include "game/ui/story/story_continue.h"

#include "engine/ui/button.h"
#include "engine/ui/close_key.h"
#include "engine/ui/input_field.h"
#include "game/ui/story/quit_screen.h"

namespace game {

// What leads out of the story has a key already.
static Control* FirstAnswer(const SceneObject& page) {
    for (Button* const button : page.GetComponentsInChildren<Button>())
        if (!button->GetComponent<CloseKey>()) return button;
    return nullptr;
}

void StoryContinue::ContinueStory() {
    if (!nextStory) return;
    nextStory->SetActive(true);
    const Control* const first =
        _isYes ? static_cast<Control*>(nextStory->GetComponentInChildren<InputField>()) : FirstAnswer(*nextStory);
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
