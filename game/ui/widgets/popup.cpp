/*
 * Takes the selection when a window is enabled and gives it back when it is disabled, with a
 * swelling tween on opening and, in a run, a frozen clock. OnEnable clears the selection; OnFrame
 * then tries each frame until HandOver finds a button, and again if that one is lost. The windows
 * share a reference to the newest, so that one further down doesn't take the selection from it.
 */
#include "game/ui/widgets/popup.h"

#include "engine/ui/close_key.h"
#include "game/combat/time_manager.h"
#include "game/save/data_manager.h"

namespace game {

void Popup::SetActive(bool isOpen) {
    if (isOpen || !sheet || !Owner().IsActiveInHierarchy()) return Owner().SetActive(isOpen);
    // The window stays active while it shrinks, so OnDisable comes 0.12 seconds later. Unscaled,
    // since the clock may be frozen.
    Tween::Scale(*sheet, 0.85f, 0.12f).Ease(EasingType::QuadraticIn).Unscaled().OnComplete([this] {
        Owner().SetActive(false);
    });
}

void Popup::SetMain(Ref<Control> button) {
    main = std::move(button);
    if (IsActiveAndEnabled()) HandOver();
}

void Popup::OnEnable() {
    _newest = this;
    _before = EventSystem::Selected();
    EventSystem::Select(nullptr);
    _hasHandedOver = false;
    if (sheet) {
        sheet->SetLocalScale(Vec3(0.85f));
        Tween::Scale(*sheet, 1, 0.22f).Ease(EasingType::BackOut).Unscaled();
    }
    const bool isRun = DataManager::Find() && DataManager::Instance()->currentScence == CurrentScence::GamePlay;
    TimeManager* const clock = TimeManager::Find();
    // Remembered, so that OnDisable unfreezes only what this window froze.
    _isFrozen = stopsTime && isRun && clock;
    if (_isFrozen) clock->FreezeTime();
}

// What closes it has a key already.
Control* Popup::FirstButton(const SceneObject& window) {
    Control* closes = nullptr;
    for (Control* const each : window.GetComponentsInChildren<Control>()) {
        if (!each->IsInteractable()) continue;
        if (!each->GetComponent<CloseKey>()) return each;
        // A close button is kept in reserve, for windows that have no other.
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

void Popup::HandOver() {
    Control* const button = MainButton();
    _hasHandedOver = button != nullptr;
    if (!button) return;
    _first = button;
    EventSystem::SetFirst(&button->Owner());
    if (EventSystem::ShowsSelection()) EventSystem::Select(&button->Owner());
}

void Popup::OnFrame() {
    if (!_hasHandedOver || HasLostKeys()) HandOver();
}

void Popup::OnDisable() {
    TimeManager* const clock = TimeManager::Find();
    if (_isFrozen && clock) clock->UnfreezeTime();
    _isFrozen = false;
    // When this window opened a newer one before it closed, the selection belongs to that one.
    const bool hasFollower = _newest && _newest != this && _newest->IsActiveAndEnabled();
    if (!hasFollower && _before && _before->IsActiveInHierarchy()) EventSystem::Select(_before.Get());
}

}  // namespace game
