/*
 * Keeps one on-screen button for whichever trigger asked for it last and sets it where the fight
 * button stands. ShowFor and HideFor go through the shared instance to Show and Hide, which note
 * the trigger and leave the rest to SetVisible. That method switches the fight button, this button
 * and the pulse together, so they must not be switched one by one elsewhere. A press lets go of
 * the trigger first and then calls its EnterElevatorNow.
 */
#include "game/tower/elevator/elevator_enter_button_ui.h"

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/core/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/character/control_hero.h"
#include "game/foundation/device_platform.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/ui/hud/floating_action_zone.h"

namespace game {

static constexpr const char* ObjectName = "Elevator Enter Button UI";

// ---- one for all elevators

Ref<ElevatorEnterButtonUI> ElevatorEnterButtonUI::Instance() {
    if (!_instance) _instance = Scenes::Find<ElevatorEnterButtonUI>();
    // While the world is quitting nothing new is made, so callers must be ready for an empty
    // reference.
    if (!_instance && !World::IsQuitting()) _instance = CreateInstance();
    return _instance;
}

Ref<ElevatorEnterButtonUI> ElevatorEnterButtonUI::CreateInstance() {
    const Template* const designed = Assets::Find<Template>("Into The Elevator Button");
    SceneObject& object = designed ? designed->Copy() : SceneObject::Create();
    object.SetName(ObjectName);
    // The template may bring the component along, also on a child; a second one is added only if
    // the search finds none.
    ElevatorEnterButtonUI* const found = object.GetComponentInChildren<ElevatorEnterButtonUI>(true);
    return found ? *found : object.AddComponent<ElevatorEnterButtonUI>();
}

void ElevatorEnterButtonUI::ShowFor(ElevatorEnterTrigger* trigger) {
    if (const Ref<ElevatorEnterButtonUI> instance = Instance()) instance->Show(trigger);
}

void ElevatorEnterButtonUI::HideFor(const ElevatorEnterTrigger* trigger) {
    // Goes to _instance directly, since Instance() would make a button merely to hide it.
    if (_instance) _instance->Hide(trigger);
}

void ElevatorEnterButtonUI::OnCreate() {
    // A second copy destroys its whole object and leaves the first in charge; OnDestroy clears
    // _instance only for the one that holds it.
    if (_instance && _instance != this) return Destroy(&Owner());
    _instance = this;
    if (!_button) _button = GetComponentInChildren<Button>(true);
    if (!_button) BuildDefaultUI();
    if (!_button->GetComponentInParents<ui::Canvas>()) {
        Log::Warning("[ElevatorEnterButtonUI] Template khong co Canvas o goc - tu them Canvas mac dinh.");
        Owner().AddComponent<ui::Canvas>().sortingOrder = 100;
    }
    _buttonRect = _button->GetComponent<RectTransform>();
    _button->Clicked().Add(this, &ElevatorEnterButtonUI::OnButtonClicked);
    SetVisible(false);
}

void ElevatorEnterButtonUI::BuildDefaultUI() {
    auto& canvas = Owner().AddComponent<ui::Canvas>();
    canvas.sortingOrder = 100;
    canvas.scaling = ui::Canvas::Scaling::Match;
    canvas.reference = {1080, 1920};
    canvas.match = 0.5f;
    canvas.Fit();

    SceneObject& face = SceneObject::Create("into the elevator", &Owner());
    RectTransform::Of(face).SetSizeDelta({620, 150});
    auto& image = face.AddComponent<ui::Image>();
    image.SetColour({1, 0.8039f, 0, 0.9412f});
    _button = face.AddComponent<Button>();
    _button->SetGraphic(image);

    SceneObject& words = SceneObject::Create("Label", &face);
    RectTransform::Of(words).Stretch({20, 12, 20, 12});
    auto& label = words.AddComponent<Label>();
    label.SetText("INTO THE ELEVATOR");
    label.SetAutoSize(24, 64);
    label.SetColour({0, 0, 0, 1});
    label.takesTouches = false;
}

void ElevatorEnterButtonUI::OnDestroy() {
    // The fight button belongs to the controls and may outlive this component, so it is given back
    // before the component goes.
    StopPulse();
    SetFightButtonHidden(false);
    if (_instance == this) _instance = nullptr;
}

// ---- shown for one trigger at a time

void ElevatorEnterButtonUI::Show(ElevatorEnterTrigger* trigger) {
    // A ready trigger calls this in each frame. Without the early return SetVisible would start
    // the pulse over every time, and it would hardly leave its first size.
    if (!trigger || (_currentTrigger == trigger && IsShowing())) return;
    _currentTrigger = trigger;
    SetVisible(true);
}

void ElevatorEnterButtonUI::Hide(const ElevatorEnterTrigger* trigger) {
    // Only the trigger that holds the button may take it away. With A ready and B not, B still
    // calls HideFor in each of its frames, and A's button has to stay.
    if (!trigger || _currentTrigger != trigger) return;
    _currentTrigger = nullptr;
    SetVisible(false);
}

void ElevatorEnterButtonUI::OnAfterFrame() {
    // Catches a trigger that has gone without calling Hide; otherwise the button would stay and
    // the fight button would not come back.
    if (!_currentTrigger && IsShowing()) SetVisible(false);
}

void ElevatorEnterButtonUI::OnButtonClicked() {
    // Emptied before the ride starts: EnterElevatorNow may lead back to HideFor for the same
    // trigger, which then finds no match and returns.
    const Ref<ElevatorEnterTrigger> trigger = std::exchange(_currentTrigger, nullptr);
    SetVisible(false);
    if (trigger) trigger->EnterElevatorNow();
}

void ElevatorEnterButtonUI::SetVisible(bool visible) {
    if (!_button) return;
    // In desktop mode a call to show ends here as well, so the fight button stays and the key hint
    // does the asking.
    if (!visible || DevicePlatform::IsDesktopMode()) {
        SetFightButtonHidden(false);
        _button->Owner().SetActive(false);
        StopPulse();
        return;
    }
    MoveIntoFightSlot();
    SetFightButtonHidden(true);
    _button->Owner().SetActive(true);
    StartPulse();
}

void ElevatorEnterButtonUI::StartPulse() {
    // Ends the running tween first, so that two never work on the same scale.
    StopPulse();
    if (_playPulse) _pulse = Tween::Scale(_button->Owner(), 1.06f, 0.55f).Ease(EasingType::SineInOut).Yoyo().Unscaled();
}

void ElevatorEnterButtonUI::StopPulse() {
    _pulse.Stop();
    // A tween can be stopped anywhere between 1 and 1.06, so the scale is put back by hand.
    if (_playPulse && _button) _button->Owner().SetLocalScale(One);
}

// ---- in the fist's place

void ElevatorEnterButtonUI::SetFightButtonHidden(bool hide) {
    // Acts on a change only: a call to show must not switch on a fight button that was not hidden
    // from here. If the button is not found, the flag keeps its value and a later call tries
    // again.
    if (hide == _fightButtonHidden || !FindFightButton()) return;
    _fightButtonHidden = hide;
    if (hide && ControlHero::Instance()) ControlHero::Instance()->AttackUp();  // else he would go on hitting
    _fightButtonRect->Owner().SetActive(!hide);
}

bool ElevatorEnterButtonUI::FindFightButton() {
    if (_fightButtonRect) return true;
    const ControlHero* const controls = ControlHero::Instance();
    if (!controls) {
        // Without controls there was nothing to search, so the next ones get a search of their
        // own.
        _fightButtonSearched = false;
        return false;
    }
    // After one search that found nothing, later calls give up here, which also keeps the warning
    // from being repeated.
    if (std::exchange(_fightButtonSearched, true)) return false;
    const SceneObject* found = controls->Owner().FindChild(_fightButtonName);
    if (!found) found = controls->Owner().FindBelow(_fightButtonName);
    if (found) _fightButtonRect = found->GetComponent<RectTransform>();
    if (!_fightButtonRect)
        Log::Warning("[ElevatorEnterButtonUI] Khong tim thay nut '" + _fightButtonName +
                     "' - nut thang may giu nguyen vi tri trong template.");
    return static_cast<bool>(_fightButtonRect);
}

void ElevatorEnterButtonUI::MoveIntoFightSlot() {
    // Done once; later shows find the button already in its slot.
    if (_movedToFightSlot || !FindFightButton()) return;
    _movedToFightSlot = true;
    SceneObject& face = _buttonRect->Owner();
    face.SetParent(_fightButtonRect->Owner().Parent(), /*keepWorldPlace*/ false);
    // Anchors and pivot come before the position, because an anchored position is measured from
    // them.
    _buttonRect->SetAnchors({_fightButtonRect->AnchorMin(), _fightButtonRect->AnchorMax()});
    _buttonRect->SetPivot(_fightButtonRect->Pivot());
    _buttonRect->SetAnchoredPosition(FloatingActionZone::GetHome(*_fightButtonRect));
    if (_matchFightButtonSize) _buttonRect->SetSizeDelta(_fightButtonRect->SizeDelta());
    face.SetLocalScale(One);
    // The count already includes this button: with five children it takes index 4, the last, and
    // is drawn over its neighbours.
    face.SetSiblingIndex(face.Parent()->ChildCount() - 1);
}

}  // namespace game
