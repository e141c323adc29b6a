/*
 * Counts the living enemies on one side of the hero that the camera doesn't show, and rewrites the
 * sign only when that number changes.
 */
#include "game/ui/hud/threats_beside.h"

#include "game/character/unit_manager.h"
#include "game/tower/camera/camera_manager.h"

namespace game {

void ThreatsBeside::OnFrame() {
    if (!UnitManager::HasInstance() || !CameraManager::HasInstance()) return;
    const CameraManager& view = *CameraManager::Instance();
    const Unit* const hero = UnitManager::Instance()->GetHero();
    int count = 0;
    // They are tested at the hero's height, so an enemy merely above or below the picture doesn't
    // count.
    for (const Ref<Unit>& unit : UnitManager::Instance()->allUnits)
        count += hero && unit && unit->IsAlive() && unit->IsHostileTo(*hero) &&
                 (unit->X() - hero->X()) * static_cast<float>(side) > 0 &&
                 !view.IsOnScreen({unit->X(), hero->Position().y, 0}, 0.1f, 0);
    // The initial -1 matches no count, so the first pass writes even a 0.
    if (count == std::exchange(_shown, count)) return;
    _sign->SetActive(count > 0);
    _count->SetText(std::to_string(count));
}

}  // namespace game
