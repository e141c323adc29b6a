// What all cards to choose from have in common: the selected one grows, and none reacts at once when it appears.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/control.h"
#include "engine/ui/event_system.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;
class Pick;

enum class CardState { UpgradeCard, MoveCard, PassiveCard };
ENUM_NAMES(CardState, UpgradeCard, MoveCard, PassiveCard)

class Cards : public Component, public ISelectHandler, public IKeyHandler {
    DESIGNED(Cards, cardState, cardBorder, iconADS, isPassive, _scaledUpSize, _initialDisableTime, _hoverOverSound)
public:
    CardState cardState = CardState::UpgradeCard;
    bool isPassive = false;

    void OnSelect() override;
    void OnDeselect() override;
    void OnSubmit() override;  // keys: on to the button that takes it
    void DeselectCard();
    void ShowADS(bool b);
    void SetActiveAndSwitchOn();

    void OnStart() override;

private:
    Routine SwitchOnCard();
    void Grow(float size);
    void Shrink();

    Ref<SceneObject> cardBorder, iconADS;
    float _scaledUpSize = 1.25f;
    float _initialDisableTime = 0.5f;  // real seconds
    Ref<EffectSoundBank> _hoverOverSound;

    bool _hasIncreased = false;  // it is selected
    Ref<Control> _selectable;
    Ref<Pick> _pick;
};

}  // namespace game
