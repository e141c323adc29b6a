#include "game/ui/widgets/popup.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/ui/close_key.h"
#include "engine/ui/fade_group.h"
#include "game/combat/time_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/widgets/touch_lock.h"

namespace game {

void Popup::SetActive(bool isOpen) {
    if (isOpen || !sheet || !Owner().IsActiveInHierarchy()) return Owner().SetActive(isOpen);
    Tween::Scale(*sheet, 0.85f, 0.12f).Ease(EasingType::QuadraticIn).Unscaled().OnComplete([this] {
        Owner().SetActive(false);
    });
}

void Popup::SetMain(Ref<Control> button) {
    main = std::move(button);
    if (IsActiveAndEnabled()) WaitForRest();
}

// A second press, or tap, was meant for what was there before.
void Popup::WaitForRest() {
    EventSystem::Select(nullptr);
    _quiet = _waited = 0;
    _hasHandedOver = false;
    StartRoutine(TouchLock::UntilThumbsRest());
}

void Popup::OnEnable() {
    _newest = this;
    _before = EventSystem::Selected();
    WaitForRest();
    if (sheet) {
        sheet->SetLocalScale(Vec3(0.85f));
        Tween::Scale(*sheet, 1, 0.22f).Ease(EasingType::BackOut).Unscaled();
    }
    const bool isRun = DataManager::Find() && DataManager::Instance()->currentScence == CurrentScence::GamePlay;
    TimeManager* const clock = TimeManager::Find();
    _isFrozen = stopsTime && isRun && clock;
    if (_isFrozen) clock->FreezeTime();
}

static bool IsConfirming() {
    const Input::Controllers& pads = Input::ConnectedControllers();
    return Input::IsHeld(Key::Return) || Input::IsHeld(Key::Space) ||
           std::any_of(pads.begin(), pads.end(),
                       [](const auto& pad) { return pad->IsHeld(ControllerButton::Action1); });
}

// What closes it has a key already.
Control* Popup::FirstButton(const SceneObject& window) {
    Control* closes = nullptr;
    for (Control* const each : window.GetComponentsInChildren<Control>()) {
        if (!each->IsInteractable()) continue;
        if (!each->GetComponent<CloseKey>()) return each;
        if (!closes) closes = each;
    }
    return closes;
}

Control* Popup::MainButton() const {
    Control* const button = main ? main.Get() : FirstButton(Owner());
    return button && button->Owner().IsActiveInHierarchy() ? button : nullptr;
}

// The button where they began can't be pressed any more, like the day of a gift that was taken: they would press the
// screen below.
bool Popup::HasLostKeys() const {
    const bool isFirstThere = _first && _first->IsActiveAndEnabled() && _first->IsInteractable();
    return _newest == this && !isFirstThere && !EventSystem::Selected();
}

void Popup::OnFrame() {
    if (_hasHandedOver && HasLostKeys()) {
        _hasHandedOver = false;
        _quiet = _waited = 0;
    }
    if (_hasHandedOver) return;
    constexpr float untilSeen = 2;  // else whoever presses twice a second would never get on
    const bool isConfirming = IsConfirming();
    _quiet = isConfirming ? 0 : _quiet + Time::UnscaledDelta();
    _waited += Time::UnscaledDelta();
    if (_quiet < calm && (isConfirming || _waited < untilSeen)) return;
    Control* const button = MainButton();
    if (!button) return;
    _hasHandedOver = true;
    _first = button;
    EventSystem::SetFirst(&button->Owner());
    const SceneObject* const found = EventSystem::Selected();  // he was quicker, and may be on his way to another one
    if (EventSystem::ShowsSelection() && !(found && found->IsBelow(Owner()))) EventSystem::Select(&button->Owner());
}

// Until then keys look for the screen below, and whoever hammers would press its buttons without seeing them. A window
// that gives way to another one leaves them alone.
void Popup::OnAfterFrame() {
    const SceneObject* const selected = EventSystem::Selected();
    const bool isSought = selected && selected->IsBelow(Owner()) && !IsConfirming();
    if (_hasHandedOver || _newest != this || !selected || isSought) return;
    if (MainButton() && Fade::At(Owner()).acceptsInput) EventSystem::Select(nullptr);
}

void Popup::OnDisable() {
    TimeManager* const clock = TimeManager::Find();
    if (_isFrozen && clock) clock->UnfreezeTime();
    _isFrozen = false;
    if (_before && _before->IsActiveInHierarchy()) EventSystem::Select(_before.Get());
}

}  // namespace game
