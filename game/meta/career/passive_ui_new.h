// A card of the career plan, with the lines that lead to it from the level before.
#pragma once

#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "game/names.h"

namespace game {

struct PassiveUnit;

class PassiveUiNew : public Component, public IPressHandler {
    DESIGNED(PassiveUiNew, Bg, Icon, Arrow, Face)
    OPERATIONS(PassiveUiNew, Onclick)
public:
    int indexL = 0, indexG = 0;  // level and card, given by the screen

    Ref<ui::Image> Bg;    // carries the button, and isn't seen itself
    Ref<ui::Image> Face;  // what is seen behind the icon; may be missing
    Ref<ui::Image> Icon;
    Ref<SceneObject> Arrow;  // there while it can be bought

    void Onclick();
    void SetUpUI();
    void SetPos();
    void SetupLine();
    void EffectUIPessDown();
    void EffectUIPressUp();

    void OnCreate() override;
    void OnStart() override;
    void OnPress(const PointerEvent&) override { EffectUIPessDown(); }
    void OnRelease(const PointerEvent&) override { EffectUIPressUp(); }

private:
    const PassiveUnit& passiveUnit() const;
    const PassiveUnit& passiveUnitB() const;  // of the level before
    float scaleCanvas() const;
    void TellAboutIt(bool isOnOffer) const;
    void PlaceInfo() const;
};

}  // namespace game
