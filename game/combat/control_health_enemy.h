// A bar over an enemy's head, for a moment after each hit.
#pragma once

#include "engine/core/asset.h"
#include "game/names.h"

namespace game {

class ControlHealthEnemy : public Component {
    DESIGNED(ControlHealthEnemy, head, healthBar, healthUnit, listHealthUnit)
public:
    void CreatHealthBar(int maxHealth);
    void MinusHealth(int) {}          // see MinusHealthNew
    void MinusHealthNew(float left);  // the share that is left

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    Ref<SceneObject> head;
    Ref<SceneObject> healthBar;  // the frame
    Ref<Template> healthUnit;    // what fills it
    std::vector<Ref<SceneObject>> listHealthUnit;
    Ref<SceneObject> g1;  // the filling
};

}  // namespace game
