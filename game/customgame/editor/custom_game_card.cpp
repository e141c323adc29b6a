#include "game/customgame/editor/custom_game_card.h"

#include "engine/input/input.h"
#include "game/customgame/editor/custom_game_screen.h"

namespace game {

void CustomGameCard::Show(Ref<Picture> icon, const std::string& name) {
    _icon->SetPicture(std::move(icon));
    _cardNameText->SetText(name);
    _excludedOverlay->SetActive(false);
}

void CustomGameCard::OnFrame() {
    const bool isAsked = (Input::WasPressed(Key::X) && EventSystem::Selected() == &Owner()) ||
                         (Input::WasMousePressed(1) && _isUnderMouse);
    if (!isAsked) return;
    const CustomGameScreen* const screen = GetComponentInParents<CustomGameScreen>();
    if (screen && screen->IsInteractable()) ToggleExclusion();
}

}  // namespace game
