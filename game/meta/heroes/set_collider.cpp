/*
 * Chooses once, at creation, how a body part looks by VisualChap: a tie is switched on or off, any
 * other part may get the default capsule model.
 */
#include "game/meta/heroes/set_collider.h"

#include "engine/render/mesh_renderer.h"
#include "game/save/data_manager.h"

namespace game {

void SetCollider::OnCreate() {
    MeshRenderer* const shown = GetComponent<MeshRenderer>();
    if (!shown || !DataManager::Find()) return;
    const bool hasNewLook = DataManager::Instance()->VisualChap();
    if (tie) {
        shown->SetEnabled(!hasNewLook);
    } else if (!hasNewLook && DataManager::Instance()->capsuleDefault) {
        shown->model = DataManager::Instance()->capsuleDefault;
        shown->ShapesChanged();
    }
    // Comes last, so with both flags set tieNew decides.
    if (tieNew) shown->SetEnabled(hasNewLook);
}

}  // namespace game
