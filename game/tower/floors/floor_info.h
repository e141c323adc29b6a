// What one floor of the tower is made of: its rooms by chapter, who works there, who comes later, and its music. Most
// settings stand twice, since the chapters in the middle (DataManager::VisualChap) have people of their own.
#pragma once

#include "engine/core/asset.h"
#include "game/audio/floor_music.h"
#include "game/names.h"

namespace game {

enum class TypeFloor { Random, Type1, Type2, Type3, Type4, Type5, Type6, Type7, Type8, Type9, Type10 };
ENUM_NAMES(TypeFloor, Random, Type1, Type2, Type3, Type4, Type5, Type6, Type7, Type8, Type9, Type10)

using Templates = std::vector<Ref<Template>>;

class FloorInfo : public Asset {
    DESIGNED(FloorInfo, indexTypeFloor, floorPrefabs, floorPrefabsEscape, floorPrefabsChap3, floorPrefabsChap4,
             workingEnemyPrefabs, leftEdgePropsPrefabs, rightEdgePropsPrefabs, standalonePrefabs, alwaysUseElevator,
             hideLadders, musicClip, musicMenuClip, musicStingClip, musicTransitionduration, _selectPrefabRandomly,
             _dontRepeatLastRandom, _selectPrefabAlternately, countEnemy, delay, timeDelay, countEnemyDelay,
             enemyPrefabs, spawnRate, workingEnemyPrefabsEscape, countEnemyEscape, delayEscape, timeDelayEscape,
             countEnemyDelayEscape, enemyPrefabsEscape, spawnRateEscape, overrideStats, hpOverride, damageBonusOverride,
             overrideStatsEscape, hpOverrideEscape, damageBonusOverrideEscape)
public:
    TypeFloor indexTypeFloor = TypeFloor::Random;    // which of the rooms; Type1 is the first
    Templates floorPrefabs, floorPrefabsEscape;      // the rooms, and those of the chapters in the middle...
    Templates floorPrefabsChap3, floorPrefabsChap4;  // ...unless the third or the fourth has its own
    Templates leftEdgePropsPrefabs, rightEdgePropsPrefabs, standalonePrefabs;
    bool alwaysUseElevator = false;  // up to the next floor; people climb to the others
    bool hideLadders = false;

    Ref<AudioClip> musicClip, musicMenuClip, musicStingClip;  // see FloorMusic
    float musicTransitionduration = 0.8f;

    // These only decide which numbers are drawn, not the room.
    bool _selectPrefabRandomly = false, _dontRepeatLastRandom = false, _selectPrefabAlternately = false;

    Templates workingEnemyPrefabs, workingEnemyPrefabsEscape;
    int countEnemy = 0, countEnemyEscape = 0;  // at the desks
    bool delay = false, delayEscape = false;   // whether more come by elevator
    float timeDelay = 1, timeDelayEscape = 1;  // seconds from the hero's arrival
    int countEnemyDelay = 0, countEnemyDelayEscape = 0;
    Templates enemyPrefabs, enemyPrefabsEscape;
    float spawnRate = 0.5f, spawnRateEscape = 0.5f;  // seconds between two of them
    bool overrideStats = false, overrideStatsEscape = false;
    float hpOverride = 0, hpOverrideEscape = 0;
    float damageBonusOverride = 0, damageBonusOverrideEscape = 0;

    const Templates& floorHolders() const;  // the rooms of this chapter
    const Templates& workingEnemyPrefabsActive() const;
    int countEnemyActive() const;
    bool delayActive() const;
    float timeDelayActive() const;
    int countEnemyDelayActive() const;
    const Templates& enemyPrefabsActive() const;
    float spawnRateActive() const;
    bool overrideStatsActive() const;
    float hpOverrideActive() const;
    float damageBonusOverrideActive() const;
    FloorMusic Music() const { return {musicClip, musicMenuClip, musicStingClip, musicTransitionduration}; }
};

}  // namespace game
