#include "game/ui/hud/enemy_health_bar.h"

#include "engine/core/time.h"
#include "game/character/unit_manager.h"
#include "game/progression/experience.h"

namespace game {

void EnemyHealthBar::OnCreate() {
    SingletonBehaviour::OnCreate();
    if (!enemyHealth) barHolder->SetActive(false);
}

// The experience bar has its place, or one below while this is shown.
void EnemyHealthBar::MakeRoom(bool isShown) const {
    if (Experience::HasInstance()) Experience::Instance()->SetPosXpBar(barHolder->LocalPosition(), isShown);
}

void EnemyHealthBar::OnFrame() {
    if (!enemyHealth) MakeRoom(false);
    if (enemyHealth && enemyHealth->IsAlive()) {
        if (!barHolder->IsActive()) {
            barHolder->SetActive(true);
            disappearDelay = DisappearDelay;
            MakeRoom(true);
        }
    } else if (barHolder->IsActive()) {
        disappearDelay -= Time::Delta();
        if (disappearDelay <= 0) {
            barHolder->SetActive(false);
            MakeRoom(false);
        }
    }
    if (!enemyHealth) return;
    const Vec3 scale = barFill->LocalScale();
    const float left = enemyHealth->NormalizedHealth();
    barFill->SetLocalScale({left, scale.y, scale.z});
    textHP->SetText(std::to_string(static_cast<int>(left * 100)) + "%");
}

void HealthBarAssignment::OnFrame() {
    const Unit* const hero = UnitManager::FindHero();
    if (!hero || !_unit || !EnemyHealthBar::HasInstance() || hero->Floor() != _unit->Floor()) return;
    EnemyHealthBar::Instance()->enemyHealth = _unit->Health();
    SetEnabled(false);
}

}  // namespace game
