/*
 * Sorts what the player does to a card into two calls for its subclass, Take and ToggleExclusion,
 * and uses _touchedAt and _wasHeld to keep a long touch from doing both.
 */
#include "game/customgame/editor/custom_game_card.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/customgame/editor/custom_game_screen.h"

namespace game {

void CustomGameCard::Show(Ref<Picture> icon, const std::string& name) {
    _icon->SetPicture(std::move(icon));
    _cardNameText->SetText(name);
    _excludedOverlay->SetActive(false);
}

void CustomGameCard::Choose() {
    if (!std::exchange(_wasHeld, false)) Take();
}

void CustomGameCard::OnPress(const PointerEvent& event) {
    _wasHeld = false;
    if (event.pointer != Pointer::Mouse) _touchedAt = Time::UnscaledNow();
}

void CustomGameCard::OnRelease(const PointerEvent& event) {
    _touchedAt.reset();
    // A finger that is lifted elsewhere leaves no mark, so a later Choose isn't swallowed.
    _wasHeld = _wasHeld && event.isOver;
}

void CustomGameCard::OnFrame() {
    constexpr double longTouch = 0.5;
    if (_touchedAt && Time::UnscaledNow() - *_touchedAt > longTouch) {
        // Cleared so that a touch toggles once, however many frames it lasts.
        _touchedAt.reset();
        _wasHeld = true;
        return ToggleExclusion();
    }
    const bool isAsked = (CustomGameScreen::IsRemovePressed() && EventSystem::Selected() == &Owner()) ||
                         (Input::WasMousePressed(1) && _isUnderMouse);
    if (!isAsked) return;
    const CustomGameScreen* const screen = GetComponentInParents<CustomGameScreen>();
    if (screen && screen->IsInteractable()) ToggleExclusion();
}

}  // namespace game
