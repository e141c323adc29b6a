/*
 * Runs one chapter's scene for two devices: it hooks into the session, keeps the fighters by
 * number and exchanges their poses. OnCreate registers the handlers and sets up the local hero;
 * OnAfterFrame sends the poses of units simulated here, and OnPoses passes incoming ones to the
 * puppets. The partner's hero is built by his own first usable pose. _peerReady marks that the
 * other device has its tower, and its first setting has the units shown anew. The overlay's
 * buttons are passed on to P2PRevival, apart from the way to the menu.
 */
#include "game/coop/game/p2p_game.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/game/p2p_hero_visuals.h"
#include "game/coop/link/p2p_launcher.h"
#include "game/coop/p2p_mode.h"
#include "game/coop/ui/p2p_game_ui.h"
#include "game/meta/heroes/switch_hero_control.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator_controller.h"
#include "game/tower/player_manager.h"

namespace game {

// What OnDestroy unregisters. The handlers registered in OnCreate capture this, so a kind added
// there belongs here too, or its handler would outlive the object.
static constexpr uint8_t Heard[] = {
    P2PProtocol::SceneReady, P2PProtocol::Poses,    P2PProtocol::SpawnEnemy,   P2PProtocol::UnitDied,
    P2PProtocol::Damage,     P2PProtocol::GameOver, P2PProtocol::Elevator,     P2PProtocol::Despawn,
    P2PProtocol::PropBroken, P2PProtocol::LevelGen, P2PProtocol::ChapterReady,
};

// ---- its life

void P2PGame::OnCreate() {
    _instance = this;
    // The map is static and may still hold fighters of the scene before.
    Units.clear();
    _session = P2PSession::Instance();
    _session->Register(P2PProtocol::SceneReady, [this](P2PReader&) { BecomePeerReady(); });
    _session->Register(P2PProtocol::Poses, [this](P2PReader& reader) { OnPoses(reader); });
    RegisterFightHandlers();
    RegisterTowerHandlers();
    // Needed before the first frame: OnFrame and the buttons use it without asking whether it is
    // there.
    _revival = Owner().AddComponent<P2PRevival>();
    _session->LinkLost.Add(this, &P2PGame::OnLinkLost);
    _session->MarkInGame();
    DataManager* const profile = DataManager::Find();
    if (profile && P2PMode::ChapterIndex() == 0) profile->SetCoinRun(0);  // they count from the first chapter on
    P2PGameUI::Create();
    SetUpLocalHero();
}

void P2PGame::SetUpLocalHero() {
    Unit* const hero = UnitManager::FindHero();
    if (!hero) return Log::Error("[P2P] Khong tim thay hero cua man choi.");
    _localHero = P2PNetUnit::Attach(*hero, hero->Owner(), LocalHeroId(), /*isPuppet*/ false, /*prefabId*/ -1,
                                    P2PMode::LocalPlayerIndex());
    StartRoutine(ApplyHeroVisualsLater(hero->Owner(), P2PMode::LocalPlayerIndex(), nullptr));
}

void P2PGame::OnStart() {
    // Nobody heard of a link that was lost while the tower was loading.
    if (!_session->IsLinked()) return OnLinkLost(_session->StatusText());
    // The index counts from 0, so index 1 announces "CHAPTER 2"; the first chapter is not
    // announced.
    if (const int chapter = P2PMode::ChapterIndex(); chapter > 0)
        P2PGameUI::Toast("CHAPTER " + std::to_string(chapter + 1) + "  -  " + P2PMode::ChapterName(chapter), "chapter");
    // The rest is the client's: his elevators do not act by themselves, and he reports that his
    // tower is loaded. He in turn can tell from the host's poses that the host is there.
    if (P2PMode::IsHost) return;
    if (ElevatorController* const elevators = ElevatorController::Find()) elevators->SetEnabled(false);
    SendSceneReady();
}

void P2PGame::OnDestroy() {
    if (_instance == this) _instance = nullptr;
    Units.clear();
    MaxManager::AllowInP2P = false;
    if (!_session) return;
    for (const uint8_t kind : Heard) _session->Unregister(kind);
    _session->LinkLost.Remove(this, &P2PGame::OnLinkLost);
}

// ---- who is there

void P2PGame::Register(P2PNetUnit& unit) {
    Units[unit.NetId] = unit;
}
void P2PGame::Unregister(P2PNetUnit& unit) {
    // Only if the number is still his: when another unit has registered under it meanwhile, that
    // one stays.
    if (Find(unit.NetId) == &unit) Units.erase(unit.NetId);
}
P2PNetUnit* P2PGame::Find(int netId) {
    const auto found = Units.find(netId);
    return found == Units.end() ? nullptr : found->second.Get();
}

// Derived from the player and not from who is local, so both devices mean the same hero by the
// same number.
static int HeroIdOf(int playerIndex) {
    return playerIndex == 0 ? P2PNetUnit::Player1HeroId : P2PNetUnit::Player2HeroId;
}
int P2PGame::LocalHeroId() {
    return HeroIdOf(P2PMode::LocalPlayerIndex());
}
int P2PGame::PeerHeroId() {
    return HeroIdOf(P2PMode::PeerPlayerIndex());
}

bool P2PGame::LocalDead() const {
    return _localHero && _localHero->Health() && !_localHero->IsAlive();
}
bool P2PGame::PeerDead() const {
    // A puppet without a pose does not count as dead, whatever its health says.
    return _peerHero && _peerHero->HasPose() && _peerHero->Health() && !_peerHero->IsAlive();
}
std::string P2PGame::PeerTag() {
    return P2PMode::PlayerTag(P2PMode::PeerPlayerIndex());
}

void P2PGame::SendSceneReady() {
    // The byte carries nothing, since the handler does not read it; the arrival is the message.
    // OnFrame repeats it about once a second until the partner's hero stands here.
    Send(P2PProtocol::SceneReady, [](P2PWriter& writer) { writer.WriteByte(1); });
    _nextSceneReady = Time::UnscaledNow() + 1;
}

// What was sent before has fallen into the void: everybody is shown anew.
void P2PGame::BecomePeerReady() {
    // Called for repeated messages and for the partner's poses too, but only the first call goes
    // on.
    if (std::exchange(_peerReady, true)) return;
    for (const auto& [id, unit] : Units)
        if (unit) unit->MarkPoseDirty();
}

// ---- every frame

void P2PGame::OnFrame() {
    // These two come before the return below, so they go on after the run has ended and while the
    // next chapter starts.
    _revival->CheckBreak();
    CheckChapterBarrier();
    if (_ended || _chapterStarting) return;
    if (P2PMode::IsClient() && !_peerHero && Time::UnscaledNow() >= _nextSceneReady) SendSceneReady();
    if (Time::SinceSceneLoad() < 2) return;
    if (_localHero) _things.Follow(_localHero->ReferencePosition());
    _revival->TrackDeaths();
    CheckElevator();
    FlushElevatorOpens();
}

void P2PGame::OnAfterFrame() {
    if (Time::UnscaledNow() < _nextPose) return;
    // Counted from now and not from the time that was due, so a long frame is not followed by a
    // burst. With frames of 16 ms the 50 ms are over at the fourth, and poses leave every 64 ms.
    _nextPose = Time::UnscaledNow() + PoseInterval;
    if (!_chapterLocalReady) SendPoses();  // the other device may be in the next chapter already
}

void P2PGame::SendPoses() {
    if (!_session || !_session->IsLinked()) return;
    _sendList.clear();
    // Puppets are left out: their poses come from the other device and must not go back to it.
    for (const auto& [id, unit] : Units)
        if (unit && !unit->IsPuppet && unit->NeedsPoseSend()) _sendList.push_back(unit);
    // 19 units make three messages of 8, 8 and 3, each headed by its own count.
    for (size_t i = 0; i < _sendList.size(); i += MaxUnitsPerPoseFrame) {
        const size_t count = std::min<size_t>(_sendList.size() - i, MaxUnitsPerPoseFrame);
        P2PWriter& writer = _session->Begin(P2PProtocol::Poses);
        writer.WriteByte(static_cast<uint8_t>(count));
        for (size_t k = i; k < i + count; ++k) {
            _sendList[k]->WritePose(_pose);
            _pose.Write(writer);
        }
        _session->End(/*urgent*/ false);
    }
    if (_peerReady) _things.Tell(*_session);
}

void P2PGame::OnPoses(P2PReader& reader) {
    // The count is the sender's word, so the loop also ends when the data does.
    for (int left = reader.ReadByte(); left > 0 && reader.HasData(); --left) {
        // Read in full even if nobody here has that number; otherwise the next pose would start in
        // the wrong place.
        _pose.Read(reader);
        _things.Hear(_pose);
        P2PNetUnit* unit = Find(_pose.id);
        if (!unit && _pose.id == PeerHeroId() && IsSound(_pose.place)) unit = SpawnPeerHero(_pose.place);
        // A unit that is simulated here takes no pose from outside.
        if (!unit || !unit->IsPuppet) continue;
        unit->ReadPose(_pose);
        // His tower is there, though his own word for it may have come before ours was.
        if (unit == _peerHero) BecomePeerReady();
    }
}

// ---- the partner

P2PNetUnit* P2PGame::SpawnPeerHero(Vec3 position) {
    PlayerManager* const players = PlayerManager::Find();
    if (!players || !players->HeroPrefab()) {
        // Each further pose of the partner tries again, so the error is logged only once.
        if (!std::exchange(_peerHeroSpawnLogged, true))
            Log::Error("[P2P] PlayerManager.heroPrefab trong - khong the dung hero cua nguoi kia.");
        return nullptr;
    }
    // Lives until the function returns, so both the copying and the attaching happen under it.
    const EchoGuard spawning(P2PMode::SpawningPuppet);
    const int player = P2PMode::PeerPlayerIndex();
    SceneObject& hero = players->HeroPrefab()->Copy(Placement{.position = position});
    hero.SetName("P2P " + P2PMode::PlayerName(player) + " (puppet)");
    _peerHero =
        P2PNetUnit::Attach(*hero.GetComponent<Unit>(), hero, PeerHeroId(), /*isPuppet*/ true, /*prefabId*/ -1, player);
    StartRoutine(ApplyHeroVisualsLater(hero, player, _localHero ? &_localHero->Owner() : nullptr));
    return _peerHero.Get();
}

Routine P2PGame::ApplyHeroVisualsLater(Ref<SceneObject> hero, int playerIndex, Ref<SceneObject> copyLookFrom) {
    // The hero may be gone after these two frames, hence the check that follows.
    co_await NextFrame();
    co_await NextFrame();
    if (!hero) co_return;
    if (copyLookFrom) {
        // First the local hero's look, then the partner's skin on top of it; a negative skin
        // number or a missing session gives skin 0.
        P2PHeroVisuals::CopyLook(*copyLookFrom, *hero);
        P2PHeroVisuals::ApplySkin(*hero, std::max(0, _session ? _session->PeerSkin() : 0));
    } else if (SwitchHeroControl* const look = hero->GetComponent<SwitchHeroControl>(); look && P2PMode::LocalSkin) {
        look->SetHeroReward(P2PMode::LocalSkin);
    }
    P2PHeroVisuals::Apply(*hero, playerIndex);
}

// ---- the overlay's buttons

void P2PGame::RequestSelfRevive() {
    // Here and in the buttons below, a press without a run does nothing.
    if (_instance) _instance->_revival->SelfRevive();
}
void P2PGame::RequestRescuePeer() {
    if (_instance) _instance->_revival->RescuePeer();
}
void P2PGame::DismissRescue() {
    if (_instance) _instance->_revival->DismissRescue();
}
void P2PGame::RequestAdRevive() {
    if (_instance) _instance->_revival->AdRevive();
}
void P2PGame::RequestDeclineRevive() {
    if (_instance) _instance->_revival->DeclineRevive();
}
void P2PGame::RequestDoubleCoins() {
    if (_instance) _instance->_revival->DoubleCoins();
}
void P2PGame::RequestBackToMenu() {
    // The exception: without a run the launcher leads out, so this button still works.
    if (_instance)
        _instance->BackToMenu();
    else
        P2PLauncher::ExitToMenu();
}

}  // namespace game
