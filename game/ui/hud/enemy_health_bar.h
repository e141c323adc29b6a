// The bar of the one enemy that matters most: a boss, from the moment the hero reaches his floor.
#pragma once

#include "engine/ui/label.h"
#include "game/character/unit.h"
#include "game/combat/health.h"
#include "game/foundation/singleton_behaviour.h"

namespace game {

class EnemyHealthBar : public SingletonBehaviour<EnemyHealthBar> {
    DESIGNED(EnemyHealthBar, enemyHealth, barFill, barHolder, textHP)
public:
    Ref<Health> enemyHealth;

    void OnCreate() override;
    void OnFrame() override;

private:
    void MakeRoom() const;

    static constexpr float DisappearDelay = 2;
    Ref<SceneObject> barFill, barHolder;  // the x scale of the fill is the share that is left
    Ref<Label> textHP;
    float disappearDelay = DisappearDelay;  // it stays for so long after his end
};

// On an enemy who takes that bar.
class HealthBarAssignment : public Component {
    DESIGNED(HealthBarAssignment)
public:
    void OnStart() override { _unit = GetComponent<Unit>(); }
    void OnFrame() override;

private:
    Ref<Unit> _unit;
};

}  // namespace game
