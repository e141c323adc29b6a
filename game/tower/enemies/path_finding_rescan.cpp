/*
 * When the highest hero comes near the upper end of the path grid, moves its centre to his storey
 * and scans it again.
 */
#include "game/tower/enemies/path_finding_rescan.h"

#include "engine/paths/path_grid.h"
#include "game/character/unit_manager.h"
#include "game/foundation/common.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

void PathFindingRescan::OnStart() {
    if (const PathGrid* const grid = PathGrid::Active()) Common::Log("Path grid depth: {0}", grid->depth);
}

void PathFindingRescan::OnFrame() {
    PathGrid* const grid = PathGrid::Active();
    UnitManager* const units = UnitManager::Find();
    if (!grid || !units) return;
    const Unit* const hero = units->GetHighestHero();
    // Without a hero the height is below everything, so no scan is made.
    const float highest = hero ? hero->Position().y : -Infinity;
    if (highest <= grid->centreHeight + grid->depth - 100) return;
    // Rounds down to whole storeys: two and a half give two.
    grid->centreHeight = FloorHolder::StoreyHeight * std::trunc(highest / FloorHolder::StoreyHeight);
    grid->Scan();
    Common::Log("Path grid depth: {0}", grid->depth);
}

}  // namespace game
