/*
 * Keeps a bar above a head, hidden until a hit shows it for 2.5 seconds. CreatHealthBar must have
 * run first, since MinusHealthNew does nothing without a filling.
 */
#include "game/combat/control_health_enemy.h"

#include "engine/core/tween.h"

namespace game {

static constexpr Vec3 FillPlace{0, 0, -0.001f};  // just before its frame

void ControlHealthEnemy::OnStart() {
    if (healthBar) healthBar->SetActive(false);
}

void ControlHealthEnemy::OnPhysicsStep() {
    if (head && healthBar) healthBar->SetPosition(head->Position() + Up * 1.4f);
}

void ControlHealthEnemy::CreatHealthBar(int) {
    if (!healthUnit || !healthBar) return;
    g1 = healthUnit->Copy(healthBar.Get());
    g1->SetLocal(FillPlace, Quat(1, 0, 0, 0));
    g1->SetLocalScale(One);
}

void ControlHealthEnemy::MinusHealthNew(float left) {
    if (!healthBar || !g1) return;
    healthBar->SetActive(true);
    // Otherwise the countdown of an earlier hit would hide the bar too soon.
    Tween::Stop(*healthBar);
    // Nobody sees its depth: this only counts the time.
    Tween::Scale(*healthBar, Axis::Z, 0.1f, 2.5f).OnComplete([bar = healthBar] {
        if (bar) bar->SetActive(false);
    });
    // The filling shrinks to the share left and moves up by the share lost: at 0.25 it is a
    // quarter as high and sits 0.75 higher.
    g1->SetLocalPosition(FillPlace + Up * (1 - left));
    g1->SetLocalScale({1, left, 1});
}

}  // namespace game
