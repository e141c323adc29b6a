/*
 * Finds the plan for one tier of a chapter, in RemoteLevelDesign if that has the chapter, else in
 * the default text, which is loaded when first needed. Plans name people by text; ResolveNames
 * turns the names into templates through a lookup that GetTier fills on its way, so GetTier has to
 * come first. Null means there is no plan. The pointers lead into shared data and hold only as
 * long as that data stays in place.
 */
#include "game/tower/floors/level_design_data_provider.h"

#include "engine/assets/assets.h"
#include "engine/assets/json.h"
#include "engine/assets/text_asset.h"
#include "engine/core/log.h"

namespace game {

const TierData* LevelDesignDataProvider::GetTierData(int chapterIndex, int tierIndex) {
    if (!Enabled) return nullptr;
    const ChapterData* chapter = GetChapter(RemoteLevelDesign ? &*RemoteLevelDesign : nullptr, chapterIndex);
    // The choice is made by whole chapters: once the remote design has this one, a tier it lacks
    // gives null and is not sought in the default.
    if (!chapter) chapter = GetChapter(GetDefault(), chapterIndex);
    if (!chapter || tierIndex < 0 || static_cast<size_t>(tierIndex) >= chapter->tiers.size()) return nullptr;
    const std::optional<TierData>& tier = chapter->tiers[static_cast<size_t>(tierIndex)];
    return tier ? &*tier : nullptr;
}

const TierData* LevelDesignDataProvider::GetTier(int chapterIndex, int tierIndex,
                                                 const std::vector<Ref<FloorInfo>>& floorInfoArrayForLookup) {
    EnsurePrefabLookup(floorInfoArrayForLookup);
    return GetTierData(chapterIndex, tierIndex);
}

// A chapter without tiers counts as missing, so an empty entry in the remote design leaves that
// chapter to the default.
const ChapterData* LevelDesignDataProvider::GetChapter(const LevelDesignData* source, int chapterIndex) {
    if (!source || chapterIndex < 0 || static_cast<size_t>(chapterIndex) >= source->chapters.size()) return nullptr;
    const ChapterData& chapter = source->chapters[static_cast<size_t>(chapterIndex)];
    return chapter.tiers.empty() ? nullptr : &chapter;
}

const LevelDesignData* LevelDesignDataProvider::GetDefault() {
    // The attempt is marked before it is made, so a missing or broken text is not read and warned
    // about again at every call, until ResetCache.
    if (!std::exchange(_defaultLoadAttempted, true))
        if (const TextAsset* const text = Assets::Find<TextAsset>(DefaultResourceName)) try {
                LevelDesignData data;
                FromJson(text->Text(), data);
                Sanitize(data);
                // Stored after parsing and Sanitize, so a text that throws halfway leaves nothing
                // behind.
                _cachedDefault = std::move(data);
            } catch (const std::exception& error) {
                Log::Warning(std::string("LevelDesignDataProvider: failed to parse LevelDesignDefault.json: ") +
                             error.what());
            }
    return _cachedDefault ? &*_cachedDefault : nullptr;
}

void LevelDesignDataProvider::Sanitize(LevelDesignData& data) {
    for (ChapterData& chapter : data.chapters)
        for (std::optional<TierData>& tier : chapter.tiers) {
            if (!tier) continue;
            tier->workerCount = Clamp(tier->workerCount, 0, MaxEnemyCount);
            tier->delayedCount = Clamp(tier->delayedCount, 0, MaxEnemyCount);
            // A value that IsBad rejects becomes 1 second; others are moved to the nearest limit,
            // so a delay of -3 becomes 0.
            tier->timeDelay = IsBad(tier->timeDelay) ? 1 : Clamp(tier->timeDelay, 0.0f, MaxTimeDelay);
            tier->spawnRate = IsBad(tier->spawnRate) ? 1 : Clamp(tier->spawnRate, MinSpawnRate, MaxSpawnRate);
        }
}

void LevelDesignDataProvider::EnsurePrefabLookup(const std::vector<Ref<FloorInfo>>& floorInfoArray) {
    // The first array that is not empty fills the lookup for good; later ones are ignored until
    // ResetCache. An empty one leaves the chance to the next call.
    if (_prefabLookup || floorInfoArray.empty()) return;
    _prefabLookup.emplace();
    for (const Ref<FloorInfo>& info : floorInfoArray) {
        if (!info) continue;
        AddPrefabs(info->enemyPrefabs);
        AddPrefabs(info->enemyPrefabsEscape);
        AddPrefabs(info->workingEnemyPrefabs);
        AddPrefabs(info->workingEnemyPrefabsEscape);
    }
}

void LevelDesignDataProvider::AddPrefabs(const Templates& prefabs) {
    // The first template with a name keeps it, so the order of the calls in EnsurePrefabLookup
    // decides between namesakes.
    for (const Ref<Template>& prefab : prefabs)
        if (prefab) _prefabLookup->try_emplace(prefab->GetName(), prefab);
}

// Unknown names are dropped, so the result can be shorter than the list or empty; a name given
// twice comes out twice.
Templates LevelDesignDataProvider::ResolveNames(const std::vector<std::string>& names) {
    Templates found;
    if (!_prefabLookup) return found;
    for (const std::string& name : names)
        if (const auto known = _prefabLookup->find(name); known != _prefabLookup->end() && known->second)
            found.push_back(known->second);
    return found;
}

// Pointers handed out from the default are invalid after this. RemoteLevelDesign is left as it is.
void LevelDesignDataProvider::ResetCache() {
    _cachedDefault.reset();
    _defaultLoadAttempted = false;
    _prefabLookup.reset();
}

}  // namespace game
