/*
 * Chooses, for settings that stand twice, the one that holds in the current chapter. Nearly all go
 * through OfChapter; the rooms first try the chapter's own lists. Nothing is kept between calls,
 * so the answers follow the profile when its chapter changes.
 */
#include "game/tower/floors/floor_info.h"

#include "game/save/data_manager.h"

namespace game {

static int Chapter() {
    return DataManager::Find() ? DataManager::Instance()->CurrentChap() : 0;
}
// Hands back a reference to one of its arguments, so both must outlive the call. Fields of the
// asset do; a temporary would not.
template <class T>
static const T& OfChapter(const T& usual, const T& inTheMiddle) {
    return DataManager::Instance() && DataManager::Instance()->VisualChap() ? inTheMiddle : usual;
}

// Chapters count from 0, so 3 asks for floorPrefabsChap4. If that list is empty, the usual pair
// decides.
const Templates& FloorInfo::floorHolders() const {
    if (Chapter() == 3 && !floorPrefabsChap4.empty()) return floorPrefabsChap4;
    if (Chapter() == 2 && !floorPrefabsChap3.empty()) return floorPrefabsChap3;
    return OfChapter(floorPrefabs, floorPrefabsEscape);
}

const Templates& FloorInfo::workingEnemyPrefabsActive() const {
    return OfChapter(workingEnemyPrefabs, workingEnemyPrefabsEscape);
}
int FloorInfo::countEnemyActive() const {
    return OfChapter(countEnemy, countEnemyEscape);
}
bool FloorInfo::delayActive() const {
    return OfChapter(delay, delayEscape);
}
float FloorInfo::timeDelayActive() const {
    return OfChapter(timeDelay, timeDelayEscape);
}
int FloorInfo::countEnemyDelayActive() const {
    return OfChapter(countEnemyDelay, countEnemyDelayEscape);
}
const Templates& FloorInfo::enemyPrefabsActive() const {
    return OfChapter(enemyPrefabs, enemyPrefabsEscape);
}
float FloorInfo::spawnRateActive() const {
    return OfChapter(spawnRate, spawnRateEscape);
}
bool FloorInfo::overrideStatsActive() const {
    return OfChapter(overrideStats, overrideStatsEscape);
}
float FloorInfo::hpOverrideActive() const {
    return OfChapter(hpOverride, hpOverrideEscape);
}
float FloorInfo::damageBonusOverrideActive() const {
    return OfChapter(damageBonusOverride, damageBonusOverrideEscape);
}

}  // namespace game
