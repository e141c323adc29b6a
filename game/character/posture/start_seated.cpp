/*
 * Seats the character at the start if a chair is given, and otherwise looks for one in every frame
 * until he sits. Sit hands over the chair before it forces the seated state, and only then ends
 * the search.
 */
#include "game/character/posture/start_seated.h"

#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/props/office_chair.h"

namespace game {

void StartSeated::OnStart() {
    if (_chair) Sit();
}

void StartSeated::OnFrame() {
    if (_hasSeated) return;
    // The offset follows the world's axes and does not turn with him.
    for (Collider* const collider :
         Physics::OverlapSphere(Owner().Position() + Vec3(0, 1, 1.4f), 0.5f, LayerMasks::Ground, Triggers::Include)) {
        _chair = collider->GetComponentInParents<OfficeChair>();
        if (_chair) return Sit();
    }
}

void StartSeated::Sit() {
    CharacterMovement* const character = GetComponent<CharacterMovement>();
    if (!character) return;
    character->SetSittingOnChair(_chair);
    character->PlayMovementState(_seatedState, /*forceInterrupt*/ true);
    _hasSeated = true;
}

}  // namespace game
