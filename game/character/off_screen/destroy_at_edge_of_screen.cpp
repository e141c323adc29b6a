#include "game/character/off_screen/destroy_at_edge_of_screen.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"

namespace game {

void DestroyAtEdgeOfScreen::OnStart() {
    _checkCounter = Random::Range(0.0f, 0.15f);
}

void DestroyAtEdgeOfScreen::OnFrame() {
    _checkCounter += Time::Delta();
    if (_checkCounter < 0.1f) return;
    _checkCounter -= 0.15f;
    // A fighter's object stays where he came in; his body wanders.
    const CharacterMovement* const character = GetComponent<CharacterMovement>();
    const Vec3 at = character ? character->Position() : Owner().Position();
    if (at.x < _xEdge || at.z < _zEdge) Destroy(&Owner());
}

}  // namespace game
