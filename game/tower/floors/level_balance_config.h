// Retunes floors, levels or chapters from afar: how many come, when, with how much health and strength. What is wrong
// in the text leaves the game as its designers made it.
#pragma once

#include <exception>
#include <optional>
#include <string>

#include "game/names.h"

namespace game {

class FloorHolder;

struct LevelBalanceOverride {
    DESIGNED(LevelBalanceOverride, chapter, level, floor, hpMultiplier, bossHpMultiplier, damageBonus, workerCount,
             delayedCount, timeDelay, spawnRate, countMultiplier)
    // -1: any, or not by this. A floor's index goes before its level.
    int chapter = -1, level = -1, floor = -1;
    // What is left at these values changes nothing.
    float hpMultiplier = 1, bossHpMultiplier = 1;
    float damageBonus = 0;
    int workerCount = -1, delayedCount = -1;
    float timeDelay = -1, spawnRate = -1;
    float countMultiplier = 1;

    bool TargetsChapter() const { return floor < 0 && level < 0; }
    bool IsValidTarget() const;
    bool Matches(int chapterIndex, int floorIndex) const;
};

struct LevelBalancePatch {
    DESIGNED(LevelBalancePatch, version, overrides)
    int version = 0;
    std::vector<LevelBalanceOverride> overrides;
};

// All that was said about one floor.
struct LevelBalanceFloor {
    bool hasOverride = false;
    float hpMultiplier = 1, bossHpMultiplier = 1;
    float damageBonus = 0;
    int workerCount = -1, delayedCount = -1;
    float timeDelay = -1, spawnRate = -1;
    float countMultiplier = 1;

    static const LevelBalanceFloor None;
    bool ChangesStats() const;
    int ResolveCount(int baseCount, int overrideCount) const;
};

class LevelBalanceConfig {
public:
    static constexpr const char* RemoteKey = "level_balance";
    static constexpr int FloorsPerLevel = 3, ChapterCount = 4, MaxFloorIndex = 104, MaxEnemyCount = 60;
    static constexpr float MinHpMultiplier = 0.25f, MaxHpMultiplier = 4, MaxCountMultiplier = 3;
    static constexpr float MinDamageBonus = -0.5f, MaxDamageBonus = 5;
    static constexpr float MinSpawnRate = 0.1f, MaxSpawnRate = 10, MaxTimeDelay = 60;
    static constexpr size_t MaxOverrides = 500;

    static void Apply(const std::string& json);         // in place of what was said before; empty: nothing
    static void Disable(const std::exception& reason);  // until the next Apply
    static int Version() { return _patch ? _patch->version : 0; }
    static LevelBalanceFloor Get(int chapterIndex, int floorIndex);
    static bool IsSet(float value, float keepValue);
    static void ApplyToEmbeddedBosses(const FloorHolder& floorHolder, const LevelBalanceFloor& balance);

private:
    inline static std::optional<LevelBalancePatch> _patch;
};

}  // namespace game
