#include "game/tower/waves/spawn_in_random_size.h"

#include "engine/core/random.h"

namespace game {

SceneObject& SpawnInRandomSize(const Template& kind, Vec3 place, SceneObject* parent) {
    static constexpr float Sizes[] = {0.8f, 1, 1.2f};
    const float size = Sizes[Random::Range(0, 3)];
    SceneObject& spawned = kind.Copy(Placement{.parent = parent, .position = place});
    spawned.SetLocalScale(One * size);
    return spawned;
}

}  // namespace game
