#include "game/ui/cursors/player_cursor.h"

#include "engine/ui/image.h"
#include "game/ui/cursors/individual_player_ui_controller.h"

namespace game {

void PlayerCursor::Setup(IndividualPlayerUIController& owner) {
    _playerUIController = owner;
    const Ref<Material>& colour = _cursorMaterials.at(static_cast<size_t>(owner.PlayerNumber()));
    for (ui::Image* const image : GetComponentsInChildren<ui::Image>(/*includeInactive*/ true))
        image->SetMaterial(colour);
    Owner().SetActive(false);
}

void PlayerCursor::Show(bool left, bool right) const {
    _leftHalf->SetActive(left);
    _rightHalf->SetActive(right);
}

void PlayerCursor::CompleteOthers() const {
    if (const SceneObject* const here = Owner().Parent())
        for (const PlayerCursor* const other : here->GetComponentsInChildren<PlayerCursor>())
            if (other != this) other->Show(true, true);
}

void PlayerCursor::MoveOnto(const Control& control) {
    CompleteOthers();
    Owner().SetParent(&control.Owner(), /*keepWorldPlace*/ false);
    Owner().SetLocalRotation(Quat(1, 0, 0, 0));
    Owner().SetLocalScale(One);
    RectTransform::Of(Owner()).SetAnchoredPosition({0, 0});
    Owner().SetActive(true);

    const std::vector<PlayerCursor*> here = control.GetComponentsInChildren<PlayerCursor>();
    for (const PlayerCursor* const cursor : here) {
        const int player = cursor->_playerUIController ? cursor->_playerUIController->PlayerNumber() : 0;
        cursor->Show(here.size() < 2 || player == 0, here.size() < 2 || player == 1);
    }
}

}  // namespace game
