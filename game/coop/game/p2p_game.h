// One run of two devices, a new one for each chapter: it lives in the tower's scene. Each device simulates its own
// hero, the host all enemies; of the rest both show puppets, which follow the poses that the other device sends.
//
//   p2p_game.cpp        its life, who is there, and the poses
//   p2p_game_fight.cpp  enemies, blows, deaths, and what breaks
//   p2p_game_tower.cpp  floors, the meeting at the elevator, the next chapter, the end
//   p2p_game_dump.cpp   all of them as text, for developers
//
// What it is about stands beside it: P2PNetUnit is one fighter of both devices, P2PAttackReader sees in his poses that
// he is about to strike, P2PRevival knows who lies on the floor and what it costs to stand up, P2PThings are the chairs
// and chests that somebody pushes about.
//
// What the static operations answer without a run of two is right for one device, so nobody needs to ask first.
// Whatever another device says may be damaged or made up: it is checked before it is used.
#pragma once

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "game/coop/game/p2p_net_unit.h"
#include "game/coop/game/p2p_pose.h"
#include "game/coop/game/p2p_revival.h"
#include "game/coop/game/p2p_things.h"
#include "game/names.h"

namespace game {

class BreakableProp;
class ElevatorEnterTrigger;
class FloorHolder;
class GlassShatter;
class P2PReader;
class P2PSession;
class P2PWriter;
struct Damage;

class P2PGame : public Component {
    DESIGNED(P2PGame)
public:
    static constexpr int CallOrder = -100;  // the others see the partner where he is now
    static constexpr float PoseInterval = 0.05f;
    static constexpr int MaxUnitsPerPoseFrame = 8;
    static constexpr int FirstEmbeddedId = 10000, EmbeddedPerFloor = 32;  // who is built into a floor
    static constexpr int PropsPerFloor = 1024, StaticPropBase = 1000000;
    static constexpr float KillCreditSeconds = 6;
    static constexpr float BehindWallZ = 4.5f;  // a body that lies so deep is out of reach

    static P2PGame* Find() { return _instance.Get(); }  // or none
    static const Ref<P2PGame>& Instance() { return _instance; }

    // ---- who is there
    static void Register(P2PNetUnit& unit);
    static void Unregister(P2PNetUnit& unit);
    static P2PNetUnit* Find(int netId);
    static int LocalHeroId();
    static int PeerHeroId();
    P2PNetUnit* LocalHero() const { return _localHero.Get(); }
    P2PNetUnit* PeerHero() const { return _peerHero.Get(); }  // none until his first pose has come
    bool LocalDead() const;
    bool PeerDead() const;
    bool PeerReady() const { return _peerReady; }  // the other device has loaded the tower
    static std::string PeerTag();
    bool HasEnded() const { return _ended; }     // the run, on this device
    bool IsLeaving() const { return _leaving; }  // for the menu

    static void DebugForcePeerReady();
    static void DumpUnits(std::string& text);  // adds a line for each; see p2p_game_dump.cpp

    // ---- called by the fight (p2p_game_fight.cpp)
    static void OnEnemySpawned(SceneObject& spawnedRoot, const Template& prefab);
    static void OnFloorCreated(FloorHolder& floor, int floorListIndex);
    static void OnEnemyUnitAwake(Unit& unit);
    static void OnAuthoritativeUnitDestroyed(P2PNetUnit& unit);
    static void OnPropBroken(BreakableProp& prop, Vec3 velocity);
    static void OnPaneBroken(const GlassShatter& pane, Vec3 velocity);
    static bool TryForwardDamage(Health& target, const Damage& damage);     // true: it is the other device's business
    static int OnAuthoritativeDeath(Health& health, const Damage& damage);  // the killer's player index, or -1
    static bool IsLocalHeroDead();
    static void OnLocalHeroDied(Health& hero);
    // For whoever looks for a fault.
    inline static PerProgram<int> PropMessagesSent, PropMessagesReceived;
    static std::string PropDebug();
    static BreakableProp* DebugNearestProp(Vec3 from);  // or none
    static void DebugReceiveFakePropBreak(int id, Vec3 velocity);

    // ---- called by the tower (p2p_game_tower.cpp)
    static void OnHostOpenedElevator(const FloorHolder& floor);
    static bool OnElevatorButton(ElevatorEnterTrigger& trigger, const std::vector<Ref<CharacterMovement>>& characters);
    static bool OnElevatorTransitionStarted(ElevatorEnterTrigger& trigger);
    static bool LocalInsideElevator();
    static bool IsLocalInsideElevator(const ElevatorEnterTrigger& trigger);
    static void OnHostGeneratedFloors(int generatedFromFloor, float generateUntilY, float removeBelowY);
    static bool TryFinishChapter();  // false: there is nobody to wait for
    static std::string ElevatorDebug();
    static std::string ChapterDebug();

    // ---- called by the overlay; all but the way to the menu is P2PRevival's
    using GameOverInfo = P2PRevival::GameOverInfo;
    const P2PRevival& Revival() const { return *_revival; }
    GameOverInfo GetGameOverInfo() const { return _revival->GetGameOverInfo(); }
    static int Coins() { return P2PRevival::Coins(); }
    static int RewardMultiplier(int coins) { return P2PRevival::RewardMultiplier(coins); }
    static void RequestSelfRevive();
    static void RequestRescuePeer();
    static void DismissRescue();
    static void RequestAdRevive();
    static void RequestDeclineRevive();
    static void RequestDoubleCoins();
    static void RequestBackToMenu();
    static std::string ReviveDebug();
    static void DebugReviveMessage(int kind, int price, bool ok);

    // A frame of a kind, written by the call; it leaves with this picture. Nothing while the link is down.
    template <class Write>
    void Send(uint8_t kind, Write&& write);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnAfterFrame() override;
    void OnDestroy() override;

private:
    // ---- p2p_game.cpp
    void SetUpLocalHero();
    void SendSceneReady();
    void BecomePeerReady();
    void SendPoses();
    void OnPoses(P2PReader& reader);
    P2PNetUnit* SpawnPeerHero(Vec3 position);
    Routine ApplyHeroVisualsLater(Ref<SceneObject> hero, int playerIndex, Ref<SceneObject> copyLookFrom);

    // ---- p2p_game_fight.cpp
    void RegisterFightHandlers();
    void HostRegisterEnemy(SceneObject& root, const Template& prefab);
    int NextEnemyId();
    static bool IsFlooded(double& heard, double each);
    void OnSpawnEnemy(P2PReader& reader);
    void OnUnitDied(P2PReader& reader);
    void OnDamage(P2PReader& reader);
    void OnDespawn(P2PReader& reader);
    void OnPropBrokenThere(P2PReader& reader);
    void RegisterProps(FloorHolder& floor, int floorListIndex);
    void RegisterStaticProps();
    template <class Breakable>
    void RegisterBreakable(Breakable& thing, int id, std::unordered_map<int, Ref<Breakable>>& known);
    template <class Breakable>
    static void BreakHere(Breakable& thing, Vec3 velocity);
    void TellBroken(int id, Vec3 velocity);
    void ForwardDamage(Health& target, const Damage& damage);
    static int KillerPlayerIndex(Health& victim, const Damage& damage);
    void GrantLocalKillReward(P2PNetUnit& enemy);
    Routine CheckOrphan(Ref<Unit> unit);

    // ---- p2p_game_tower.cpp
    enum ElevatorKind : uint8_t { ElevatorOpen, ElevatorInside, ElevatorWent, ElevatorGo };
    struct PendingElevatorOpen {
        int FloorIndex;
        double ExpireAt;  // unscaled
    };
    void RegisterTowerHandlers();
    bool PeerAbsent() const;
    void OnElevator(P2PReader& reader);
    void OnElevatorOpened(int floorIndex);
    void FlushElevatorOpens();
    void SetLocalInside(bool inside, bool silent);
    std::string WaitText();
    void OnPeerInside(bool inside);
    void CheckElevator();
    void OnElevatorGo();
    void OnPeerWent(int floorIndex);
    void MirrorRide(int floorIndex);
    void OnLevelGen(P2PReader& reader);
    void OnChapterReady(P2PReader& reader);
    void BeginChapterBarrier();
    void ShowChapterWait();
    void SendChapterReady();
    void CheckChapterBarrier();
    void StartNextChapter();
    void OnGameOver();
    void OnLinkLost(const std::string& message);
    void BackToMenu();

    inline static Ref<P2PGame> _instance;
    inline static std::map<int, Ref<P2PNetUnit>> Units;  // by their number

    Ref<P2PSession> _session;
    Ref<P2PNetUnit> _localHero, _peerHero;
    std::vector<Ref<P2PNetUnit>> _sendList;  // both are kept: poses allocate nothing
    P2PPose _pose;
    double _nextPose = 0, _nextSceneReady = 0;  // unscaled
    bool _peerReady = false, _peerHeroSpawnLogged = false;
    bool _ended = false, _leaving = false;
    Ref<P2PRevival> _revival;

    int _nextEnemyId = P2PNetUnit::FirstEnemyId;
    double _enemiesHeard = 0, _blowsHeard = 0;  // unscaled: when the last would have come, had they come one by one
    std::unordered_map<int, Ref<BreakableProp>> _props;
    std::unordered_map<int, Ref<GlassShatter>> _panes;
    std::unordered_map<int, Vec3> _pendingPropBreaks;  // of floors that are not built yet
    bool _staticPropsRegistered = false;
    P2PThings _things;

    bool _localInside = false, _peerInside = false;  // an elevator that waits for the other player
    Ref<ElevatorEnterTrigger> _elevatorTrigger;
    std::vector<Ref<CharacterMovement>> _elevatorCharacters;
    std::vector<PendingElevatorOpen> _pendingOpens;
    int _lastRiddenFloorIndex = -1;  // by either player
    bool _liftHintShown = false;
    bool _chapterLocalReady = false, _chapterPeerReady = false, _chapterStarting = false;
    double _nextChapterSend = 0, _nextChapterNotice = 0;  // unscaled
};

}  // namespace game
