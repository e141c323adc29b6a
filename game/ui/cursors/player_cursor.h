// The frame around what one of several players has chosen, in his colour. Two on one control show half a frame each.
#pragma once

#include "engine/render/material.h"
#include "engine/ui/control.h"
#include "game/names.h"

namespace game {

class IndividualPlayerUIController;

class PlayerCursor : public Component {
    DESIGNED(PlayerCursor, _cursorMaterials, _leftHalf, _rightHalf)
public:
    const Ref<IndividualPlayerUIController>& PlayerUIController() const { return _playerUIController; }

    void Setup(IndividualPlayerUIController& owner);  // hidden, until it has a place
    void MoveOnto(const Control& control);

    void OnDestroy() override;

private:
    static void ShareFrame(const SceneObject& control);  // among those who are on it

    std::vector<Ref<Material>> _cursorMaterials;  // by player number
    Ref<SceneObject> _leftHalf, _rightHalf;
    Ref<IndividualPlayerUIController> _playerUIController;
};

}  // namespace game
