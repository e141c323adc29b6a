#include "game/ui/hud/enemy_health_bar.h"

#include "engine/core/time.h"
#include "engine/ui/screen_shape.h"
#include "game/character/unit_manager.h"
#include "game/progression/experience.h"

namespace game {

void EnemyHealthBar::OnCreate() {
    SingletonBehaviour::OnCreate();
    if (!enemyHealth) barHolder->SetActive(false);
}

void EnemyHealthBar::OnFrame() {
    if (enemyHealth && enemyHealth->IsAlive()) {
        if (!barHolder->IsActive()) disappearDelay = DisappearDelay;
        barHolder->SetActive(true);
    } else if (barHolder->IsActive()) {
        disappearDelay -= Time::Delta();
        if (disappearDelay <= 0) barHolder->SetActive(false);
    }
    MakeRoom();
    if (!enemyHealth) return;
    const Vec3 scale = barFill->LocalScale();
    const float left = enemyHealth->NormalizedHealth();
    barFill->SetLocalScale({left, scale.y, scale.z});
    textHP->SetText(std::to_string(static_cast<int>(left * 100)) + "%");
}

// The experience bar has this one's place, or the one below it while this one is shown. Every frame: screens are
// turned.
void EnemyHealthBar::MakeRoom() const {
    Experience* const experience = Experience::Find();
    if (!experience) return;
    if (auto* const turned = barHolder->GetComponent<WhenUpright>()) turned->Fit();  // a hidden one does not by itself
    experience->SetPosXpBar(barHolder->LocalPosition(), barHolder->IsActive());
}

void HealthBarAssignment::OnFrame() {
    const Unit* const hero = UnitManager::FindHero();
    EnemyHealthBar* const bar = EnemyHealthBar::Find();
    if (!hero || !_unit || !bar || hero->Floor() != _unit->Floor()) return;
    bar->enemyHealth = _unit->Health();
    SetEnabled(false);
}

}  // namespace game
