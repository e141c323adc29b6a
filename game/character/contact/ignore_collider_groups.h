// Switches collision off between two groups of objects.
#pragma once

#include <span>

#include "engine/physics/collider.h"
#include "game/names.h"

namespace game {

class IgnoreColliderGroups : public Component {
    DESIGNED(IgnoreColliderGroups, colliderGroup1, colliderGroup2, ignoreOnStart, ignoreOnAwake, setToIgnore)
public:
    std::vector<Ref<SceneObject>> colliderGroup1, colliderGroup2;
    bool ignoreOnStart = true;
    bool ignoreOnAwake = false;
    bool setToIgnore = true;

    void IgnoreColliders() { Set(setToIgnore); }
    void IgnoreColliders(std::span<Collider* const> collidersToIgnore);
    void UnignoreColliders() { Set(false); }
    void UnignoreColliders(std::span<Collider* const> collidersToUnignore);

    // Every pair of the two groups; it lasts until it is changed or a collider is destroyed.
    static void IgnoreColliders(std::span<Collider* const> group1, std::span<Collider* const> group2, bool ignore);
    static void IgnoreColliders(const SceneObject& group1, const SceneObject& group2, bool ignore);

    void OnCreate() override;
    void OnStart() override;

private:
    void Set(bool ignore);
};

}  // namespace game
