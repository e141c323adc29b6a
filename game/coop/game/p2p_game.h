// One run of two devices, a new one for each chapter: it lives in the tower's scene. Each device simulates its own
// hero, the host all enemies; of the rest both show puppets, which follow the poses that the other device sends.
//
//   p2p_game.cpp          its life, who is there, and the poses
//   p2p_game_fight.cpp    enemies, blows, deaths, and what breaks
//   p2p_game_tower.cpp    floors, the meeting at the elevator, the next chapter, the end
//   p2p_game_revival.cpp  who lies on the floor, what it costs to stand up, and breaks for an advert
//   p2p_game_dump.cpp     all of them as text, for developers
//
// What it is about stands beside it: P2PNetUnit is one fighter of both devices, P2PAttackReader sees in his poses that
// he is about to strike, P2PThings are the chairs and chests that somebody pushes about.
//
// What the static operations answer without a run of two is right for one device, so nobody needs to ask first.
// Whatever another device says may be damaged or made up: it is checked before it is used.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "game/coop/game/p2p_net_unit.h"
#include "game/coop/game/p2p_things.h"
#include "game/names.h"

namespace game {

class BreakableProp;
class ElevatorEnterTrigger;
class FloorHolder;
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

    static void DebugForcePeerReady();
    static void DumpUnits(std::string& text);  // adds a line for each; see p2p_game_dump.cpp

    // ---- called by the fight (p2p_game_fight.cpp)
    static void OnEnemySpawned(SceneObject& spawnedRoot, const Template& prefab);
    static void OnFloorCreated(FloorHolder& floor, int floorListIndex);
    static void OnEnemyUnitAwake(Unit& unit);
    static void OnAuthoritativeUnitDestroyed(P2PNetUnit& unit);
    static void OnPropBroken(BreakableProp& prop, Vec3 velocity);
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

    // ---- called by the overlay (p2p_game_revival.cpp)
    struct GameOverInfo {
        bool Final = false, Busy = false;
        int CoinsEarned = 0, Undoubled = 0, Multiplier = 2;
        bool CanRevive = false;
        int RevivePrice = 0, Coins = 0, Shortfall = 0;
        bool CanTopUp = false, PeerOnBreak = false;
        std::string PeerName;
        int ReviveSecondsLeft = 0;
        bool ShowDecline = false;
    };
    GameOverInfo GetGameOverInfo() const;
    static int Coins();
    static void SpendCoins(int amount);
    static int RewardMultiplier(int coins);
    static std::string PeerTag();
    int LocalRevivePrice() const;
    int CoinsEarned() const;
    int UndoubledCoins() const;
    bool CanReviveAtGameOver() const;
    bool HasReviveOffer() const;
    static void RequestSelfRevive();
    static void RequestRescuePeer();
    static void DismissRescue();
    static void RequestAdRevive();
    static void RequestDeclineRevive();
    static void RequestDoubleCoins();
    static void RequestBackToMenu();
    static std::string ReviveDebug();                              // how it stands, for developers
    static void DebugReviveMessage(int kind, int price, bool ok);  // as if the other device had sent it

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnAfterFrame() override;
    void OnDestroy() override;
    void OnAppPause(bool paused) override;

private:
    static constexpr int RevivePrices[] = {200, 500, 1000, 2000, 3000, 4000, 5000};
    static constexpr float RescueRangeX = 2.5f, RescueRangeY = 2;
    static constexpr float HiddenBodyZ = 6;
    static constexpr float ReviveCountdownSeconds = 5, ReviveDeclineDelay = 3;
    static constexpr float BreakSecondsAd = 120, BreakGiveUpSeconds = 6;

    // ---- p2p_game.cpp
    void SetUpLocalHero();
    void SendSceneReady();
    void BecomePeerReady();
    void SendPoses();
    void OnPoses(P2PReader& reader);
    P2PNetUnit* SpawnPeerHero(Vec3 position);
    Routine ApplyHeroVisualsLater(Ref<SceneObject> hero, int playerIndex, Ref<SceneObject> copyLookFrom);
    // A frame of a kind, written by the call; it leaves with this picture. Nothing while the link is down.
    template <class Write>
    void Send(uint8_t kind, Write&& write);

    // ---- p2p_game_fight.cpp
    void RegisterFightHandlers();
    void HostRegisterEnemy(SceneObject& root, const Template& prefab);
    int NextEnemyId();
    void OnSpawnEnemy(P2PReader& reader);
    void OnUnitDied(P2PReader& reader);
    void OnDamage(P2PReader& reader);
    void OnDespawn(P2PReader& reader);
    void OnPropBrokenThere(P2PReader& reader);
    void RegisterProps(FloorHolder& floor, int floorListIndex);
    void RegisterStaticProps();
    void RegisterProp(BreakableProp& prop, int id);
    static void BreakHere(BreakableProp& prop, Vec3 velocity);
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

    // ---- p2p_game_revival.cpp
    enum ReviveKind : uint8_t { ReviveOffer, ReviveRequest, ReviveResult };
    void RegisterRevivalHandlers();
    void CheckBreak();   // first thing in a frame, also after the end
    void TrackDeaths();  // and what follows from them, every frame
    void HandleLocalHeroDied();
    void EnterDowned();
    void LeaveDowned();
    void CheckReviveOffer();
    void ShowDownedGameOver();
    void OfferRescue();
    void OnRevive(P2PReader& reader);
    void OnReviveOffer(int price);
    void OnReviveRequest(int price);
    void OnReviveResult(bool isDone, int amount);
    static void NeedCoinsToast(int price);  // he is too poor
    void SelfRevive();
    void ReviveLocalHero();
    void RescuePeer();
    void AdRevive();
    void DoubleCoins();
    Routine ShowRewardedWithBreak(std::string where, std::function<void()> onReward);
    void EndBreak();
    void TellPeerBreak();
    void SetSpectating(bool on);
    void BecomeSpectatorOnly();  // until the chapter ends
    void FollowPeerWithBody();
    void BackToMenu();

    inline static Ref<P2PGame> _instance;
    inline static std::map<int, Ref<P2PNetUnit>> Units;  // by their number

    Ref<P2PSession> _session;
    Ref<P2PNetUnit> _localHero, _peerHero;
    std::vector<Ref<P2PNetUnit>> _sendList;     // kept: sending allocates nothing
    double _nextPose = 0, _nextSceneReady = 0;  // unscaled
    bool _peerReady = false, _peerHeroSpawnLogged = false;
    bool _ended = false;  // the run is over on this device

    int _nextEnemyId = P2PNetUnit::FirstEnemyId;
    std::unordered_map<int, Ref<BreakableProp>> _props;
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

    bool _wasLocalDead = false, _wasPeerDead = false, _downed = false;
    int _localReviveCount = 0;
    int _peerRevivePrice = -1;  // none announced
    int _rescuePrice = 0;       // that was agreed to
    bool _spectatorOnly = false, _bodyHidden = false;
    bool _rescueDismissed = false, _rescuePending = false;
    bool _topUpUsed = false, _reviveDeclined = false, _reviveActionTaken = false;
    bool _skipPeerBackToast = false;
    bool _onBreak = false, _peerWasOnBreak = false, _leaving = false;
    int _coinsDoubledUpTo = 0, _bonusCoins = 0;
    double _breakResumeTime = 0, _reviveOfferStart = 0;  // real
    double _nextBodyCheck = 0;                           // unscaled
};

}  // namespace game
