#include "game/tower/waves/spawn_in_random_size.h"

#include "engine/core/random.h"
#include "game/character/character_movement.h"
#include "game/combat/health.h"

namespace game {

SceneObject& SpawnInRandomSize(const Template& kind, Vec3 place, SceneObject* parent) {
    static constexpr float Sizes[] = {0.8f, 1, 1.2f};
    float size = Sizes[Random::Range(0, 3)];
    constexpr float highestNeck = 2.8f;  // above it the ceiling would press his head down
    if (const SceneObject* const head = kind.Root().FindBelow("Head"); head && head->Position().y * size > highestNeck)
        size = 1;
    SceneObject& spawned = kind.Copy(Placement{.parent = parent, .position = place});
    spawned.SetLocalScale(One * size);
    // Whether a floor is clear is asked before his first frame: he lives, and is on it.
    if (CharacterMovement* const fighter = spawned.GetComponentInChildren<CharacterMovement>())
        fighter->CalculateFloor();
    if (Health* const health = spawned.GetComponentInChildren<Health>()) health->Reset();
    return spawned;
}

}  // namespace game
