// Switches collision off between its own colliders and those of another object, or chosen ones.
#pragma once

#include <span>

#include "engine/physics/collider.h"
#include "game/names.h"

namespace game {

class IgnoreCollider : public Component {
    DESIGNED(IgnoreCollider, colliderParentToIgnore, ignoreOnStart, ignoreOnAwake, ignoreOnUpdate, ignoreCollidersOn)
public:
    Ref<SceneObject> colliderParentToIgnore;
    bool ignoreOnStart = true;
    bool ignoreOnAwake = false;
    bool ignoreOnUpdate = false;
    bool ignoreCollidersOn = true;  // false switches collision on again

    void IgnoreColliders();
    void IgnoreColliders(std::span<Collider* const> collidersToIgnore);
    void UnignoreColliders();
    void UnignoreColliders(std::span<Collider* const> collidersToUnignore);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    std::vector<Ref<Collider>> ignoredColliders;  // its own, as found when it last ran
};

}  // namespace game
