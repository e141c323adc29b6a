/*
 * Reads retuning from JSON and works out what it means for one floor. Apply swaps the whole patch
 * or leaves none, and Get folds all overrides that match a floor into one LevelBalanceFloor within
 * the limits. ResolveCount, ChangesStats and ApplyToEmbeddedBosses then work from that result. The
 * patch is static, so one serves the whole program.
 */
#include "game/tower/floors/level_balance_config.h"

#include "engine/assets/json.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "game/combat/health.h"
#include "game/coop/p2p_mode.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

using Config = LevelBalanceConfig;

const LevelBalanceFloor LevelBalanceFloor::None{};

// A floor, if given, is judged without a look at the level. With neither, a chapter must be named,
// so an override left at -1 throughout does not hit the entire tower. The highest level is 104 / 3
// = 34.
bool LevelBalanceOverride::IsValidTarget() const {
    if (chapter < -1 || chapter >= Config::ChapterCount) return false;
    if (floor >= 0) return floor <= Config::MaxFloorIndex;
    if (level >= 0) return level <= Config::MaxFloorIndex / Config::FloorsPerLevel;
    return chapter >= 0;
}

// Level 2 covers the floors 6 to 8, as each of them divided by 3 gives 2.
bool LevelBalanceOverride::Matches(int chapterIndex, int floorIndex) const {
    if (!IsValidTarget() || (chapter != -1 && chapter != chapterIndex)) return false;
    if (floor >= 0) return floor == floorIndex;
    return level < 0 || level == floorIndex / Config::FloorsPerLevel;
}

// Changed numbers of people or times do not count here, only health and damage.
bool LevelBalanceFloor::ChangesStats() const {
    return hasOverride && (!Approximately(hpMultiplier, 1) || !Approximately(bossHpMultiplier, 1) || damageBonus != 0);
}

// A negative override keeps the base. Halves are rounded up: 5 people times 1.5 is 7.5, which
// makes 8.
int LevelBalanceFloor::ResolveCount(int baseCount, int overrideCount) const {
    int count = overrideCount >= 0 ? overrideCount : baseCount;
    if (!Approximately(countMultiplier, 1)) count = FloorToInt(countMultiplier * static_cast<float>(count) + 0.5f);
    return Clamp(count, 0, Config::MaxEnemyCount);
}

void LevelBalanceConfig::Apply(const std::string& json) {
    // The old patch goes first, so every early return below leaves the game without one.
    _patch.reset();
    if (json.empty()) return;
    LevelBalancePatch patch;
    try {
        FromJson(json, patch);
    } catch (const std::exception& error) {
        Log::Warning(std::string("LevelBalanceConfig: invalid level_balance JSON, ignored. ") + error.what());
        return;
    }
    const size_t count = patch.overrides.size();
    if (count == 0) return;
    // Too many overrides discard the whole text, not just the surplus.
    if (count > MaxOverrides) {
        Log::Warning("LevelBalanceConfig: level_balance has " + std::to_string(count) + " overrides (max " +
                     std::to_string(MaxOverrides) + "), ignored.");
        return;
    }
    // Those without a valid target are counted for the log but stay in the patch; Matches turns
    // them away later.
    const auto missed = std::count_if(patch.overrides.begin(), patch.overrides.end(),
                                      [](const LevelBalanceOverride& one) { return !one.IsValidTarget(); });
    Log::Info("LevelBalanceConfig: applied level_balance v" + std::to_string(patch.version) + " (" +
              std::to_string(count) + " override, " + std::to_string(missed) + " bi bo qua vi nham sai tang)");
    _patch = std::move(patch);
}

void LevelBalanceConfig::Disable(const std::exception& reason) {
    Log::Error("LevelBalanceConfig: disabled for this session after an error while applying level_balance v" +
               std::to_string(Version()) + ". " + reason.what());
    // This comes after the message, because Version() reads the patch and would say 0 without it.
    _patch.reset();
}

// NaN and infinity count as not said, so they do not get as far as Clamp.
bool LevelBalanceConfig::IsSet(float value, float keepValue) {
    return std::isfinite(value) && !Approximately(value, keepValue);
}

LevelBalanceFloor LevelBalanceConfig::Get(int chapterIndex, int floorIndex) {
    LevelBalanceFloor result = LevelBalanceFloor::None;
    const Ref<DataManager>& profile = DataManager::Instance();
    if (!_patch || P2PMode::Active || !profile || profile->currentScence != CurrentScence::GamePlay) return result;
    const auto take = [](float& value, float said, float keep, float least, float most) {
        if (IsSet(said, keep)) value = Clamp(said, least, most);
    };
    // Later overrides win field by field, by their order in the list and not by how narrow their
    // target is. After health times 2, one that says 1.5 leaves 1.5, while one that says 1 leaves
    // the 2.
    for (const LevelBalanceOverride& one : _patch->overrides) {
        if (!one.Matches(chapterIndex, floorIndex)) continue;
        take(result.hpMultiplier, one.hpMultiplier, 1, MinHpMultiplier, MaxHpMultiplier);
        take(result.bossHpMultiplier, one.bossHpMultiplier, 1, MinHpMultiplier, MaxHpMultiplier);
        take(result.damageBonus, one.damageBonus, 0, MinDamageBonus, MaxDamageBonus);
        take(result.countMultiplier, one.countMultiplier, 1, 0, MaxCountMultiplier);
        if (one.workerCount >= 0) result.workerCount = std::min(one.workerCount, MaxEnemyCount);
        if (one.delayedCount >= 0) result.delayedCount = std::min(one.delayedCount, MaxEnemyCount);
        // A delay of 0 is a real value, a spawn rate of 0 is not. A rate of 0.02 is raised to 0.1.
        if (one.timeDelay >= 0) take(result.timeDelay, one.timeDelay, -1, 0, MaxTimeDelay);
        if (one.spawnRate > 0) take(result.spawnRate, one.spawnRate, -1, MinSpawnRate, MaxSpawnRate);
        result.hasOverride = true;
    }
    return result;
}

// The factor goes onto whatever maxHealth holds at the time, so one call a room is what fits.
// Bosses still switched off are included.
void LevelBalanceConfig::ApplyToEmbeddedBosses(const FloorHolder& floorHolder, const LevelBalanceFloor& balance) {
    if (!balance.hasOverride || Approximately(balance.bossHpMultiplier, 1)) return;
    for (Health* const health : floorHolder.GetComponentsInChildren<Health>(/*includeInactive*/ true))
        if (health->isBoss) health->SetMaxHealth(health->maxHealth * balance.bossHpMultiplier);
}

}  // namespace game
