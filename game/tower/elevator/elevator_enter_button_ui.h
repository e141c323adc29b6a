// On a touch screen: the large button that takes the fist's place while all players stand in an open elevator.
#pragma once

#include "engine/core/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/rect_transform.h"
#include "game/names.h"

namespace game {

class ElevatorEnterTrigger;

class ElevatorEnterButtonUI : public Component {
    DESIGNED(ElevatorEnterButtonUI, _button, _playPulse, _fightButtonName, _matchFightButtonSize)
    OPERATIONS(ElevatorEnterButtonUI, OnButtonClicked)
public:
    static Ref<ElevatorEnterButtonUI> Instance();  // made by the first use
    // Unlike Instance(), this makes nothing.
    static bool HasInstance() { return static_cast<bool>(_instance); }
    static void ShowFor(ElevatorEnterTrigger* trigger);
    static void HideFor(const ElevatorEnterTrigger* trigger);

    void Show(ElevatorEnterTrigger* trigger);
    void Hide(const ElevatorEnterTrigger* trigger);
    // Asks the button's own object, not _currentTrigger: in desktop mode a trigger may be set
    // while no button shows.
    bool IsShowing() const { return _button && _button->Owner().IsActive(); }
    RectTransform* ButtonRect() const { return _buttonRect.Get(); }
    void OnButtonClicked();

    void OnCreate() override;
    void OnAfterFrame() override;
    void OnDestroy() override;

private:
    static Ref<ElevatorEnterButtonUI> CreateInstance();
    void BuildDefaultUI();
    void SetVisible(bool visible);
    void StartPulse();
    void StopPulse();
    void SetFightButtonHidden(bool hide);
    bool FindFightButton();
    void MoveIntoFightSlot();

    // Set in OnCreate and cleared in OnDestroy by the component that holds it.
    inline static Ref<ElevatorEnterButtonUI> _instance;
    Ref<Button> _button;
    Ref<RectTransform> _buttonRect;
    bool _playPulse = true;
    // Looked up below the object of ControlHero; if it is renamed there, the button stays at its
    // own place and hides nothing.
    std::string _fightButtonName = "Button attack";
    // When false, the button keeps the size of its template, or 620 by 150 if it was built in
    // code.
    bool _matchFightButtonSize = false;
    Ref<RectTransform> _fightButtonRect;
    // In turn: a search was made, the fight button is switched off from here, and the button has
    // taken its slot.
    bool _fightButtonSearched = false, _fightButtonHidden = false, _movedToFightSlot = false;
    Ref<ElevatorEnterTrigger> _currentTrigger;
    Tween _pulse;
};

}  // namespace game
