// Small helps for the one selection that keys and controllers move.
#pragma once

#include "engine/core/log.h"
#include "engine/core/tween.h"
#include "engine/ui/event_system.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

// Where keys begin on a screen.
class SelectFirstButton : public Component {
    DESIGNED(SelectFirstButton, _firstSelected, _selectOnEnable)
public:
    void OnEnable() override {
        if (_selectOnEnable) Select();
    }
    void OnStart() override {
        if (!_selectOnEnable) Select();
    }

private:
    void Select() const {
        if (!_firstSelected) return;
        Log::Info("Selecting " + _firstSelected->GetName());
        EventSystem::SetFirst(_firstSelected.Get());
        EventSystem::Select(_firstSelected.Get());
    }

    Ref<SceneObject> _firstSelected;
    bool _selectOnEnable = false;  // each time it appears, not only the first
};

// A click beside everything takes the selection away. This gives it back, or a controller would have nowhere to go on.
class SelectionManager : public SingletonBehaviour<SelectionManager> {
    DESIGNED(SelectionManager)
public:
    Ref<SceneObject> lastSelectedObject;  // cards say so when they are selected

    void OnFrame() override {
        if (EventSystem::Selected() || !EventSystem::IsNavigating()) return;  // several players have cursors
        if (lastSelectedObject && lastSelectedObject->IsActiveInHierarchy())
            EventSystem::Select(lastSelectedObject.Get());
    }
    void OnDisable() override { lastSelectedObject = nullptr; }  // what was chosen last time is no place to go on
};

class ScaleUIOnSelect : public Component, public ISelectHandler {
    DESIGNED(ScaleUIOnSelect, scaledValue, scaleDuration)
public:
    float scaledValue = 1.25f, scaleDuration = 0.2f;

    void OnSelect() override { Tween::Scale(Owner(), scaledValue, scaleDuration); }
    void OnDeselect() override { Tween::Scale(Owner(), 1, scaleDuration); }
};

}  // namespace game
