// A card of something that a player's game may have or never offer: a click chooses it, X or the mouse's right button
// takes it out of what the run offers.
#pragma once

#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class CustomGameCard : public Component, public ISelectHandler, public IHoverHandler {
    DESIGNED(CustomGameCard, _icon, _cardNameText, _excludedOverlay, _clickSound)
    OPERATIONS(CustomGameCard, Choose)
public:
    SceneObject& ExcludedOverlay() const { return *_excludedOverlay; }

    virtual void Choose() = 0;  // its button

    void OnPointerEnter(const PointerEvent&) override { _isUnderMouse = true; }
    void OnPointerExit(const PointerEvent&) override { _isUnderMouse = false; }
    void OnFrame() override;

protected:
    virtual void ToggleExclusion() = 0;
    void Show(Ref<Picture> icon, const std::string& name);

    Ref<EffectSoundBank> _clickSound;

private:
    Ref<ui::Image> _icon;
    Ref<Label> _cardNameText;
    Ref<SceneObject> _excludedOverlay;
    bool _isUnderMouse = false;
};

}  // namespace game
