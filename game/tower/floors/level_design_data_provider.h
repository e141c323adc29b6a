// Who waits on each floor, and who comes later: the table in assets/levels, or one from afar that takes the place of
// whole chapters. A floor without an entry has the people of its description.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "game/tower/floors/floor_info.h"

namespace game {

// Who is on one floor.
struct TierData {
    DESIGNED(TierData, workerCount, workerEnemyNames, delayedCount, timeDelay, spawnRate, delayedEnemyNames)
    int workerCount = 0;
    std::vector<std::string> workerEnemyNames;  // templates, in turn
    int delayedCount = 0;
    float timeDelay = 0;
    float spawnRate = 0;  // seconds between two
    std::vector<std::string> delayedEnemyNames;
};

inline void ReadValue(const Data& data, std::optional<TierData>& tier) {  // null: this floor has no entry
    if (!data.IsNull()) engine::ReadValue(data, tier.emplace());
}

struct ChapterData {
    DESIGNED(ChapterData, tiers)
    std::vector<std::optional<TierData>> tiers;  // by the chapter's floors
};

struct LevelDesignData {
    DESIGNED(LevelDesignData, chapters)
    std::vector<ChapterData> chapters;
};

class LevelDesignDataProvider {
public:
    static constexpr const char* DefaultResourceName = "LevelDesignDefault";
    static constexpr const char* RemoteEnabledKey = "level_design_use_json";
    static constexpr int MaxEnemyCount = 60;
    static constexpr float MinSpawnRate = 0.1f, MaxSpawnRate = 10, MaxTimeDelay = 60;

    inline static bool Enabled = true;                               // "level_design_use_json"
    inline static std::optional<LevelDesignData> RemoteLevelDesign;  // sanitised, from afar

    static const TierData* GetTierData(int chapterIndex, int tierIndex);
    static const TierData* GetTier(int chapterIndex, int tierIndex,
                                   const std::vector<Ref<FloorInfo>>& floorInfoArrayForLookup);
    static const ChapterData* GetChapter(const LevelDesignData* source, int chapterIndex);
    static const LevelDesignData* GetDefault();
    static void Sanitize(LevelDesignData& data);

    // Enemies are known by the names of the templates that descriptions of floors list.
    static void EnsurePrefabLookup(const std::vector<Ref<FloorInfo>>& floorInfoArray);
    static void AddPrefabs(const Templates& prefabs);
    static Templates ResolveNames(const std::vector<std::string>& names);  // empty when nobody is known

    static bool IsBad(float value) { return !std::isfinite(value); }
    static void ResetCache();

private:
    inline static std::optional<LevelDesignData> _cachedDefault;
    inline static bool _defaultLoadAttempted = false;
    inline static std::optional<std::map<std::string, Ref<Template>>> _prefabLookup;
};

}  // namespace game
