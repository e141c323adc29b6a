// A card of something that a player's game may have or never offer: a click chooses it; X, the mouse's right button or
// a finger that stays on it take it out of what the run offers.
#pragma once

#include <optional>

#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class CustomGameCard : public Component, public ISelectHandler, public IHoverHandler, public IPressHandler {
    DESIGNED(CustomGameCard, _icon, _cardNameText, _excludedOverlay, _clickSound)
    OPERATIONS(CustomGameCard, Choose)
public:
    SceneObject& ExcludedOverlay() const { return *_excludedOverlay; }

    void Choose();  // its button

    void OnPointerEnter(const PointerEvent&) override { _isUnderMouse = true; }
    void OnPointerExit(const PointerEvent&) override { _isUnderMouse = false; }
    void OnPress(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
    void OnFrame() override;

protected:
    virtual void Take() = 0;
    virtual void ToggleExclusion() = 0;
    void Show(Ref<Picture> icon, const std::string& name);

    Ref<EffectSoundBank> _clickSound;

private:
    Ref<ui::Image> _icon;
    Ref<Label> _cardNameText;
    Ref<SceneObject> _excludedOverlay;
    bool _isUnderMouse = false;
    std::optional<double> _touchedAt;  // by a finger that is still there and has done nothing yet
    bool _wasHeld = false;             // so the end of the touch chooses nothing
};

}  // namespace game
