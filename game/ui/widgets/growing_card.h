// A card that grows and gets a frame while it is selected.
#pragma once

#include "game/names.h"

namespace game {

class EffectSoundBank;

class GrowingCard : public Component {
    DESIGNED(GrowingCard, _border, _hoverOverSound)
public:
    bool hasIncreased = false;

    void OnCreate() override;  // a class that overrides it calls it too

protected:
    bool Grow(float size = 1.25f);  // with its sound; false when it has grown before
    void GrowSilently(float size);
    void ShrinkBack();
    void ShowBorder(bool isShown) const;

    Ref<SceneObject> _border;
    Ref<EffectSoundBank> _hoverOverSound;

private:
    void ScaleTo(float size) const;
};

}  // namespace game
