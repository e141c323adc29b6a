/*
 * Colours a player's frame, carries it from control to control by making it a child of the chosen
 * one, and decides which halves show. Setup comes first, since it gives the player number on which
 * both colour and halves depend.
 */
#include "game/ui/cursors/player_cursor.h"

#include "engine/ui/image.h"
#include "game/ui/cursors/individual_player_ui_controller.h"

namespace game {

void PlayerCursor::Setup(IndividualPlayerUIController& owner) {
    _playerUIController = owner;
    // A player number without a material throws here instead of reading past the list.
    const Ref<Material>& colour = _cursorMaterials.at(static_cast<size_t>(owner.PlayerNumber()));
    for (ui::Image* const image : GetComponentsInChildren<ui::Image>(/*includeInactive*/ true))
        image->SetMaterial(colour);
    Owner().SetActive(false);
}

void PlayerCursor::MoveOnto(const Control& control) {
    const Ref<SceneObject> left = Owner().Parent();
    Owner().SetParent(&control.Owner(), /*keepWorldPlace*/ false);
    Owner().SetLocalRotation(Quat(1, 0, 0, 0));
    Owner().SetLocalScale(One);
    RectTransform::Of(Owner()).SetAnchoredPosition({0, 0});
    Owner().SetActive(true);
    // Only after the move, so that a cursor staying behind there is counted alone and gets its
    // whole frame back.
    if (left) ShareFrame(*left);
    ShareFrame(control.Owner());
}

void PlayerCursor::OnDestroy() {
    if (const SceneObject* const left = Owner().Parent()) ShareFrame(*left);
}

void PlayerCursor::ShareFrame(const SceneObject& control) {
    const std::vector<PlayerCursor*> here = control.GetComponentsInChildren<PlayerCursor>();
    for (const PlayerCursor* const cursor : here) {
        const int player = cursor->_playerUIController ? cursor->_playerUIController->PlayerNumber() : 0;
        // Alone, a cursor shows both halves. Of two, player 0 keeps the left and player 1 the
        // right; one without a controller counts as player 0.
        cursor->_leftHalf->SetActive(here.size() < 2 || player == 0);
        cursor->_rightHalf->SetActive(here.size() < 2 || player == 1);
    }
}

}  // namespace game
