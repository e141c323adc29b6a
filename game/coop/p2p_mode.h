// Whether two devices play one run together, and what they share: the seed, the chapter, who is who. Everything here
// answers for one device until that is so, so nobody needs to ask first. What happens in such a run is P2PGame's.
//
// While it lasts, everything but coins is saved in memory only: it leaves the player's own career as it was.
#pragma once

#include <string>
#include <vector>

#include "engine/core/per_program.h"
#include "engine/core/random.h"
#include "engine/core/ref.h"
#include "game/names.h"

namespace engine {
class Template;
}

namespace game {

class FloorInfo;
class Health;
class Unit;

struct P2PMode {
    static constexpr const char* EnemySuffix = " P2P";  // of enemies that are made for two
    static constexpr const char* GameplayScenePath = "BuildingScene";
    static constexpr const char* MenuSceneName = "MenuSceneQuillmoor";
    static constexpr float ActiveRangeY = 12;  // who is nearer to a hero than that stays awake

    inline static PerProgram<bool> Active;
    inline static PerProgram<bool> IsHost;    // it builds the tower, sends the enemies and opens the elevators
    inline static PerProgram<int> Seed;       // of the chapter; both devices work out the next one
    inline static PerProgram<int> LocalSkin;  // what the player wore when the run began
    inline static PerProgram<int> MirroredHeroFloor{-1};  // where the other player rode to alone

    // Up while something that the other device said is carried out, so that nobody reports it back. Raise them by an
    // EchoGuard only.
    inline static PerProgram<bool> SpawningPuppet, ApplyingRemoteDamage, ApplyingRemoteProp;

    // ---- the run
    static void BeginRun(bool isHost, int seed);
    static void BeginNextChapter();
    static void EndRun();  // nothing when there is none
    static void ResetRunData(int chapter);
    static void ResetSceneState();
    static int BuildIndexOfGameplayScene();  // -1: there is none

    // ---- who is who
    static bool IsClient() { return Active && !IsHost; }
    static int LocalPlayerIndex() { return IsHost ? 0 : 1; }
    static int PeerPlayerIndex() { return 1 - LocalPlayerIndex(); }
    static std::string PlayerName(int playerIndex);
    static Colour PlayerColor(int playerIndex);
    static std::string PlayerTag(int playerIndex);  // "P1" in his colour, for labels

    // ---- chapters
    static int ChapterIndex();
    static bool HasNextChapter() { return ChapterIndex() < 3; }
    static int NextChapterIndex() { return std::min(ChapterIndex() + 1, 3); }
    static const std::vector<std::string>& ChapterNames();  // as the profile has them
    static std::string ChapterName(int chapterIndex);       // the nearest one's

    // What both devices must draw alike happens between these two.
    static Random::State BeginFloorRandom(int floorIndex);
    static void EndFloorRandom(const Random::State& saved) { Random::SetState(saved); }

    // ---- what the tower asks
    static bool CanSpawnEnemies();  // of two, only a host whose guest is ready
    static bool AnyHeroOnFloor(int floor);
    static bool NearAnyAliveHero(Vec3 position, float rangeY);
    static float LowestHeroY(float fallback);
    static Unit* PickAnchorHero(Unit* current);      // the highest who lives, or the given one
    static int GenerationFloor(int localHeroFloor);  // or the other's, who is higher
    static const std::vector<Ref<FloorInfo>>& ResolveFloorInfos(const std::vector<Ref<FloorInfo>>& original);
    static std::vector<Ref<Template>> ResolveEnemyNames(const std::vector<std::string>& names);
    static void ApplyFallbackEnemyHp(Health& health);
};

// Raises one of the flags above for as long as it stands, also when the call in between fails.
class EchoGuard {
public:
    explicit EchoGuard(PerProgram<bool>& flag) : _flag(flag) { _flag = true; }
    ~EchoGuard() { _flag = false; }
    EchoGuard(const EchoGuard&) = delete;
    EchoGuard& operator=(const EchoGuard&) = delete;

private:
    PerProgram<bool>& _flag;
};

}  // namespace game
