/*
 * Holds the state of a co-op run and answers what the rest of the game asks about it. BeginRun
 * opens a sandbox for the preferences and resets progress, BeginNextChapter moves on within it,
 * and EndRun closes it again. Both devices work out their random numbers from Seed, so whatever
 * changes it must happen alike on both. The questions about heroes go through the list of
 * UnitManager and have an answer ready for when there is none.
 */
#include "game/coop/p2p_mode.h"

#include "engine/core/scenes.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_config.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/game/p2p_hero_visuals.h"
#include "game/progression/game_progress_manager.h"
#include "game/save/data_manager.h"

namespace game {

// ---- the run

int P2PMode::BuildIndexOfGameplayScene() {
    return Scenes::IndexOf(GameplayScenePath);
}

void P2PMode::BeginRun(bool isHost, int seed) {
    LocalSkin = P2PHeroVisuals::EquippedSkin();  // the run has a profile of its own
    // Or it would go by his last run alone, and by nothing when there was none since the program began.
    if (DataManager* const profile = DataManager::Find()) profile->SetupPassive();
    Active = true;
    IsHost = isHost;
    Seed = seed;
    // What comes from the player's own profile has been read by now; the values that ResetRunData
    // writes must come after this, so that they belong to the run.
    GamePrefs::BeginSandbox();
    ResetRunData(0);
}

void P2PMode::BeginNextChapter() {
    // The new seed builds on the old one, so both devices must take this step equally often. From
    // Seed 100 to chapter 1 it is 7919 + 3100 + 17 = 11036.
    const int next = NextChapterIndex();
    // Unsigned, since both devices must come to the same number also where it is too large.
    Seed = static_cast<int32_t>(static_cast<uint32_t>(next) * 7919u + static_cast<uint32_t>(Seed) * 31u + 17u);
    ResetRunData(next);
}

// The chapter serves as the difficulty too. Without a DataManager the preferences and the scene
// state are still reset.
void P2PMode::ResetRunData(int chapter) {
    if (DataManager* const profile = DataManager::Find()) {
        profile->SetCurrentChap(chapter);
        profile->SetCurrentHero(0);
        profile->ClearDataNew();
        profile->SetRoll(1);
        profile->SetCurrentHP(0);
        profile->SetDifficult(chapter);
        profile->SetBonusDamageRevival(0);
    }
    // The last one is the salary that he has chosen for his own runs: it changes the rooms, which must be alike.
    for (const char* const key :
         {SavedKeys::promoLevel, SavedKeys::bossesDefeated, SavedKeys::overallPromoLevel, SavedKeys::difficulty})
        GamePrefs::SetInt(key, 0);
    ResetSceneState();
}

void P2PMode::ResetSceneState() {
    // Below any real floor, so that GenerationFloor goes by the local hero until another floor is
    // set.
    MirroredHeroFloor = -1;
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->ClearProgress();
}

void P2PMode::EndRun() {
    // Either sign of a run is enough to clean up, so a sandbox still open is closed even when
    // Active is already off. A call with neither does nothing.
    if (!Active && !GamePrefs::IsSandboxed()) return;
    for (PerProgram<bool>* const flag : {&Active, &IsHost, &SpawningPuppet, &ApplyingRemoteDamage, &ApplyingRemoteProp})
        *flag = false;
    GamePrefs::EndSandbox();
    ResetSceneState();
}

// ---- who is who

std::string P2PMode::PlayerName(int playerIndex) {
    return "PLAYER " + std::to_string(playerIndex + 1);
}

Colour P2PMode::PlayerColor(int playerIndex) {
    // Supplies the default colours while there is no P2PConfig.
    static const P2PConfig Plain;
    const P2PConfig* const config = P2PConfig::Find();
    const P2PConfig& colours = config ? *config : Plain;
    return playerIndex == 0 ? colours.player1Color : colours.player2Color;
}

std::string P2PMode::PlayerTag(int playerIndex) {
    const std::string code = ToHex(PlayerColor(playerIndex)).substr(0, 6);  // without its cover
    return "<color=#" + code + ">P" + std::to_string(playerIndex + 1) + "</color>";
}

int P2PMode::ChapterIndex() {
    return DataManager::Find() ? DataManager::Instance()->CurrentChap() : 0;
}

const std::vector<std::string>& P2PMode::ChapterNames() {
    return DataManager::Instance()->chapterNames;
}
std::string P2PMode::ChapterName(int chapterIndex) {
    // An index outside 0 to 3 gets the nearest name: 7 gives the fourth, -1 the first.
    return ChapterNames().at(static_cast<size_t>(std::clamp(chapterIndex, 0, 3)));
}

// ---- what both draw alike

Random::State P2PMode::BeginFloorRandom(int floorIndex) {
    // Handed back so that the caller can restore it once the floor is drawn. The floor's numbers
    // depend on Seed and floor alone: Seed 2 and floor 3 give 794 + 23757 + 13 = 24564.
    const Random::State saved = Random::GetState();
    // Unsigned, for the same reason as above.
    Random::Seed(
        static_cast<int32_t>(static_cast<uint32_t>(Seed) * 397u + static_cast<uint32_t>(floorIndex) * 7919u + 13u));
    return saved;
}

// ---- what the tower asks

bool P2PMode::CanSpawnEnemies() {
    // Outside a run nothing is held back. Within one the client always gets false, and the host
    // waits until the other player is ready.
    return !Active || (IsHost && P2PGame::Find() && P2PGame::Find()->PeerReady());
}

// Empty references and dead heroes are passed over before the condition is asked, so it may use
// the hero freely.
template <class Holds>
static bool AnyHero(Holds&& holds) {
    const UnitManager* const units = UnitManager::Find();
    if (!units) return false;
    const std::vector<Ref<Unit>>& heroes = units->AllHeroes();
    return std::any_of(heroes.begin(), heroes.end(),
                       [&](const Ref<Unit>& hero) { return hero && hero->IsAlive() && holds(*hero); });
}

bool P2PMode::AnyHeroOnFloor(int floor) {
    return AnyHero([&](const Unit& hero) { return hero.Floor() == floor; });
}

bool P2PMode::NearAnyAliveHero(Vec3 position, float rangeY) {
    // Height alone counts, and a distance of exactly rangeY is already too far.
    return AnyHero([&](const Unit& hero) { return std::fabs(hero.Position().y - position.y) < rangeY; });
}

float P2PMode::LowestHeroY(float fallback) {
    // Stays infinite when no hero is found, which selects the fallback. Dead heroes count here,
    // unlike in AnyHero.
    float lowest = Infinity;
    if (const UnitManager* const units = UnitManager::Find())
        for (const Ref<Unit>& hero : units->AllHeroes())
            if (hero) lowest = std::min(lowest, hero->Position().y);
    return lowest < Infinity ? lowest : fallback;
}

Unit* P2PMode::PickAnchorHero(Unit* current) {
    // The highest living hero wins even over a living current one; current is returned only when
    // nobody is alive. At equal height the first in the list stays.
    Unit* highest = nullptr;
    if (const UnitManager* const units = UnitManager::Find())
        for (const Ref<Unit>& other : units->AllHeroes())
            if (other && other->IsAlive() && (!highest || other->Position().y > highest->Position().y))
                highest = other.Get();
    return highest ? highest : current;
}

int P2PMode::GenerationFloor(int localHeroFloor) {
    // The hero who is further up decides: with 5 mirrored and 3 here, it is 5.
    return Active ? std::max<int>(MirroredHeroFloor, localHeroFloor) : localHeroFloor;
}

const std::vector<Ref<FloorInfo>>& P2PMode::ResolveFloorInfos(const std::vector<Ref<FloorInfo>>& original) {
    const P2PConfig* const config = Active ? P2PConfig::Find() : nullptr;
    // Returns a reference to one of two lists, so it lasts no longer than the config or the
    // caller's own list.
    return config && !config->floorInfos.empty() ? config->floorInfos : original;
}

std::vector<Ref<Template>> P2PMode::ResolveEnemyNames(const std::vector<std::string>& names) {
    // Empty and unknown names drop out, so the result can be shorter than names and positions need
    // not match. A name given twice is looked up and added twice.
    std::vector<Ref<Template>> found;
    if (const P2PConfig* const config = P2PConfig::Find())
        for (const std::string& name : names)
            if (Template* const enemy = name.empty() ? nullptr : config->FindEnemyByBaseName(name))
                found.push_back(enemy);
    return found;
}

void P2PMode::ApplyFallbackEnemyHp(Health& health) {
    if (!Active) return;
    const Unit* const unit = health.Unit().Get();
    // An enemy with a P2PEnemyMarker on itself or above it keeps its health.
    if (!unit || unit->Faction() != FactionType::Enemy || health.GetComponentInParents<P2PEnemyMarker>()) return;
    const P2PConfig* const config = P2PConfig::Find();
    const float factor = config ? config->fallbackEnemyHpMultiplier : P2PConfig().fallbackEnemyHpMultiplier;
    // With a factor of 1.5 a maximum of 200 becomes 300; zero, a negative factor or one close to 1
    // changes nothing.
    if (factor > 0 && !Approximately(factor, 1)) health.SetMaxHealth(factor * health.maxHealth);
}

}  // namespace game
