// The way up. The host builds the floors and opens the elevators; both players ride together, or one alone when there
// is nobody to wait for. At the top of a chapter they wait for each other once more.
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/link/p2p_analytics.h"
#include "game/coop/link/p2p_launcher.h"
#include "game/coop/p2p_mode.h"
#include "game/coop/ui/p2p_game_ui.h"
#include "game/foundation/extensions/text_of.h"
#include "game/online/max_manager.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_balance_config.h"
#include "game/tower/floors/level_generator.h"

namespace game {

void P2PGame::RegisterTowerHandlers() {
    _session->Register(P2PProtocol::Elevator, [this](P2PReader& reader) { OnElevator(reader); });
    _session->Register(P2PProtocol::LevelGen, [this](P2PReader& reader) { OnLevelGen(reader); });
    _session->Register(P2PProtocol::ChapterReady, [this](P2PReader& reader) { OnChapterReady(reader); });
    _session->Register(P2PProtocol::GameOver, [this](P2PReader&) { OnGameOver(); });
}

static int IndexOf(const FloorHolder* floor) {
    const LevelGenerator* const tower = LevelGenerator::Find();
    if (!floor || !tower) return -1;
    const std::vector<Ref<FloorHolder>>& floors = tower->Floors();
    const auto found = std::find(floors.begin(), floors.end(), floor);
    return found == floors.end() ? -1 : static_cast<int>(found - floors.begin());
}

// Every floor has an elevator, but only some lead up.
static Elevator* WayUpFrom(int floorIndex) {
    const LevelGenerator* const tower = LevelGenerator::Find();
    const FloorHolder* const floor = tower ? tower->GetFloorByIndex(floorIndex) : nullptr;
    return floor && floor->HasElevatorUp() ? floor->Elevator() : nullptr;
}

// ---- the floors

void P2PGame::OnHostGeneratedFloors(int generatedFromFloor, float generateUntilY, float removeBelowY) {
    if (!_instance || !P2PMode::IsHost) return;
    _instance->Send(P2PProtocol::LevelGen, [=](P2PWriter& writer) {
        writer.WriteInt(generatedFromFloor);
        writer.WriteFloat(generateUntilY);
        writer.WriteFloat(removeBelowY);
        writer.WriteInt(DataManager::Find() ? DataManager::Instance()->CurrentLevel() : 0);
    });
}

void P2PGame::OnLevelGen(P2PReader& reader) {
    const int fromFloor = reader.ReadInt();
    const float untilY = reader.ReadFloat(), removeBelowY = reader.ReadFloat();
    const int level = reader.ReadInt();
    LevelGenerator* const tower = LevelGenerator::Find();
    const DataManager* const profile = DataManager::Find();
    if (!P2PMode::IsClient() || !tower || !profile || !IsSound(untilY) || !IsSound(removeBelowY)) return;
    constexpr int perLevel = LevelBalanceConfig::FloorsPerLevel;
    if (level < 0 || level >= profile->CountFloor || std::ssize(tower->Floors()) > perLevel * level + 1) return;
    // He may step out of the elevator a moment before us, but nobody is two levels ahead.
    if (level > profile->CurrentLevel() + 1) return;
    const float top = FloorHolder::StoreyHeight * static_cast<float>(perLevel * (level + 1) + 1);
    // Nobody loses the floor under his feet, whatever the other device says.
    const float underHeroes = P2PMode::LowestHeroY(removeBelowY) - 2 * FloorHolder::StoreyHeight;
    tower->P2PApplyGeneration(fromFloor, std::min(untilY, top), std::min(removeBelowY, underHeroes), level);
}

// ---- the way opens

void P2PGame::OnHostOpenedElevator(const FloorHolder& floor) {
    const int index = IndexOf(&floor);
    if (!_instance || !P2PMode::IsHost || index < 0) return;
    _instance->Send(P2PProtocol::Elevator, [=](P2PWriter& writer) {
        writer.WriteByte(ElevatorOpen);
        writer.WriteUShort(static_cast<uint16_t>(index));
    });
}

void P2PGame::OnElevatorOpened(int floorIndex) {
    constexpr size_t MostPending = 32;  // an honest host is never so far ahead
    std::erase_if(_pendingOpens, [=](const PendingElevatorOpen& open) { return open.FloorIndex == floorIndex; });
    if (_pendingOpens.size() < MostPending) _pendingOpens.push_back({floorIndex, Time::UnscaledNow() + 5});
    FlushElevatorOpens();
}

// The floor may not stand yet.
void P2PGame::FlushElevatorOpens() {
    std::erase_if(_pendingOpens, [](const PendingElevatorOpen& open) {
        Elevator* const elevator = WayUpFrom(open.FloorIndex);
        if (!elevator) return Time::UnscaledNow() >= open.ExpireAt;
        if (DataManager::Find()) DataManager::Instance()->DelayElevator(2);
        elevator->OpenElevatorUp();
        return true;
    });
}

// ---- the meeting in the car

bool P2PGame::PeerAbsent() const {
    return PeerDead() || !_session || !_session->IsLinked() || !_peerHero;
}

bool P2PGame::LocalInsideElevator() {
    return _instance && _instance->_localInside;
}
bool P2PGame::IsLocalInsideElevator(const ElevatorEnterTrigger& trigger) {
    return LocalInsideElevator() && _instance->_elevatorTrigger.Get() == &trigger;
}

bool P2PGame::OnElevatorButton(ElevatorEnterTrigger& trigger, const std::vector<Ref<CharacterMovement>>& characters) {
    P2PGame* const game = _instance.Get();
    if (!game) return true;
    if (!game->_localInside) {
        if (characters.empty()) return false;  // he left as he pressed
        if (game->PeerAbsent()) return true;
        game->_elevatorTrigger = trigger;
        game->_elevatorCharacters = characters;
    }
    game->SetLocalInside(!game->_localInside, /*silent*/ false);
    return false;
}

// Three back, as a rule.
static void StepOut(CharacterMovement& character) {
    character.CharacterPhysics()->TeleportPosition({0, 0, -character.Position().z});
    if (character.Health() && character.Health()->IsAlive()) character.PlayIdleState();
    character.SetEnabled(true);
}

void P2PGame::SetLocalInside(bool inside, bool silent) {
    if (std::exchange(_localInside, inside) == inside) return;
    for (const Ref<CharacterMovement>& character : _elevatorCharacters)
        if (character) inside ? _elevatorTrigger->StepIn(*character) : StepOut(*character);
    if (_localHero) _localHero->MarkPoseDirty();
    Send(P2PProtocol::Elevator, [=](P2PWriter& writer) {
        writer.WriteByte(ElevatorInside);
        writer.WriteByte(inside ? 1 : 0);
    });
    if (!silent) P2PGameUI::Toast(inside ? WaitText() : "STEPPED OUT", "lift");
}

std::string P2PGame::WaitText() {
    if (_peerInside) return "GOING UP";
    const std::string wait = "WAITING FOR " + PeerTag();
    return std::exchange(_liftHintShown, true) ? wait : wait + "\n<size=60%>TAP AGAIN TO STEP OUT</size>";
}

void P2PGame::OnPeerInside(bool inside) {
    _peerInside = inside;
    const char* const did = !inside ? " STEPPED OUT" : _localInside ? " JOINED" : " IN ELEVATOR - JOIN";
    P2PGameUI::Toast(PeerTag() + did, "lift");
}

// ---- the ride

void P2PGame::CheckElevator() {
    if (!_localInside || !_elevatorTrigger || _elevatorTrigger->IsEntering()) return;
    if (LocalDead()) return SetLocalInside(false, /*silent*/ true);
    if (PeerAbsent()) return _elevatorTrigger->BeginEnterElevator();
    if (!P2PMode::IsHost || !_peerInside) return;
    Send(P2PProtocol::Elevator, [](P2PWriter& writer) { writer.WriteByte(ElevatorGo); });
    _elevatorTrigger->BeginEnterElevator();
}

// He may have stepped out while the word was on its way. If he has died, or is asked something by now, the host rides
// alone, as he will hear: a ride takes back what was lent to him, from under his question.
void P2PGame::OnElevatorGo() {
    if (!P2PMode::IsClient() || !_elevatorTrigger || _elevatorTrigger->IsEntering() || LocalDead()) return;
    if (UpgradeManager::IsChoosing()) return;
    if (!_localInside) {
        const float x = _elevatorTrigger->Owner().Position().x;
        for (const Ref<CharacterMovement>& character : _elevatorCharacters)
            if (character) character->CharacterPhysics()->TeleportPosition({x - character->Position().x, 0, 0});
        SetLocalInside(true, /*silent*/ false);
    }
    _elevatorTrigger->BeginEnterElevator();
}

bool P2PGame::OnElevatorTransitionStarted(ElevatorEnterTrigger& trigger) {
    P2PGame* const game = _instance.Get();
    if (!game) return false;
    const bool wasInside = std::exchange(game->_localInside, false);
    if (wasInside)
        for (const Ref<CharacterMovement>& character : game->_elevatorCharacters)
            if (character) trigger.AddToListOfCollectingCharacters(*character);
    const int index = trigger.Elevator() ? IndexOf(trigger.Elevator()->FloorHolder()) : -1;
    game->_lastRiddenFloorIndex = index;
    game->_peerInside = false;
    game->_elevatorTrigger = nullptr;
    game->_elevatorCharacters.clear();
    game->Send(P2PProtocol::Elevator, [=](P2PWriter& writer) {
        writer.WriteByte(ElevatorWent);
        writer.WriteShort(static_cast<int16_t>(index));
    });
    return wasInside;
}

void P2PGame::OnPeerWent(int floorIndex) {
    _peerInside = false;
    // The way leads up only: what lies below the last ride is over.
    if (floorIndex > _lastRiddenFloorIndex) MirrorRide(floorIndex);
    if (LocalDead()) _revival->BecomeSpectatorOnly();
}

void P2PGame::MirrorRide(int floorIndex) {
    LevelGenerator* const tower = LevelGenerator::Find();
    if (!tower) return;
    Elevator* const elevator = WayUpFrom(floorIndex);
    if (!elevator)
        return Log::Warning("[P2P] Khong tim thay thang may tang " + std::to_string(floorIndex) +
                            " de di theo dong doi");
    SetLocalInside(false, /*silent*/ true);
    _lastRiddenFloorIndex = floorIndex;
    if (const int reached = elevator->P2PMirrorPeerRide(); reached >= 0) {
        P2PMode::MirroredHeroFloor = std::max<int>(P2PMode::MirroredHeroFloor, reached);
        tower->ConsiderAlteringLevel();
        // Revived just as the other one gave him up: this elevator rides no more, so he would never come after.
        if (_localHero && !LocalDead()) Elevator::TeleportToHighestElevator(_localHero->Movement());
    }
}

void P2PGame::OnElevator(P2PReader& reader) {
    switch (reader.ReadByte()) {
        case ElevatorOpen:
            if (const int index = reader.ReadUShort(); P2PMode::IsClient()) OnElevatorOpened(index);
            break;
        case ElevatorInside:
            return OnPeerInside(reader.ReadByte() != 0);
        case ElevatorWent:
            return OnPeerWent(reader.ReadShort());
        case ElevatorGo:
            return OnElevatorGo();
    }
}

// ---- the next chapter

bool P2PGame::TryFinishChapter() {
    P2PGame* const game = _instance.Get();
    if (!game || game->_ended || !game->_session || !game->_session->IsLinked()) return false;
    game->BeginChapterBarrier();
    return true;
}

void P2PGame::BeginChapterBarrier() {
    if (std::exchange(_chapterLocalReady, true)) return;
    SendChapterReady();
    if (!_chapterPeerReady) ShowChapterWait();
}

// Again and again: behind it there is only a dark tower.
void P2PGame::ShowChapterWait() {
    _nextChapterNotice = Time::UnscaledNow() + 4;
    P2PGameUI::Toast(
        std::string(P2PMode::HasNextChapter() ? "NEXT CHAPTER" : "WELL DONE") + "  -  WAITING FOR " + PeerTag(),
        "chapter");
}

void P2PGame::SendChapterReady() {
    _nextChapterSend = Time::UnscaledNow() + 1;
    Send(P2PProtocol::ChapterReady,
         [](P2PWriter& writer) { writer.WriteByte(static_cast<uint8_t>(P2PMode::NextChapterIndex())); });
}

// The last chapter is its own next one, so a late word from the one before would end it in advance: only who has seen
// the other one leave the tower believes it.
void P2PGame::OnChapterReady(P2PReader& reader) {
    const DataManager* const profile = DataManager::Find();
    const bool isTowerFinished = profile && profile->CurrentLevel() >= profile->CountFloor;
    if (reader.ReadByte() == P2PMode::NextChapterIndex() && isTowerFinished) _chapterPeerReady = true;
}

void P2PGame::CheckChapterBarrier() {
    if (!_chapterLocalReady || _chapterStarting) return;
    if (_chapterPeerReady) return StartNextChapter();
    if (Time::UnscaledNow() >= _nextChapterSend) SendChapterReady();
    if (Time::UnscaledNow() >= _nextChapterNotice && !_ended) ShowChapterWait();
}

void P2PGame::StartNextChapter() {
    _chapterStarting = true;
    SendChapterReady();  // it releases the other one, also when this scene goes at once
    _session->FlushNow();
    if (!P2PMode::HasNextChapter()) return P2PLauncher::ExitToMenu();
    P2PMode::BeginNextChapter();
    P2PAnalytics::ChapterStart(P2PMode::ChapterIndex() + 1);
    P2PLauncher::StartNextChapter();
}

// ---- the end

void P2PGame::OnGameOver() {
    if (std::exchange(_ended, true)) return;
    P2PGameUI::ShowGameOver("GAME OVER", "Both players were defeated.", /*final*/ true);
}

// Whoever leaves after the last chapter has said before that he is through.
void P2PGame::OnLinkLost(const std::string& message) {
    if (_chapterStarting || (_chapterLocalReady && _chapterPeerReady) || std::exchange(_ended, true)) return;
    P2PGameUI::ShowGameOver(LocalDead() && PeerDead() ? "GAME OVER" : "DISCONNECTED", message, /*final*/ true);
}

void P2PGame::BackToMenu() {
    if (std::exchange(_leaving, true)) return;
    _ended = true;
    _revival->EndBreak();
    _session->Leave();
    if (!MaxManager::Find()) return P2PLauncher::ExitToMenu();
    const EchoGuard allowed(MaxManager::AllowInP2P);
    MaxManager::Instance()->ShowInterstitial(P2PLauncher::ExitToMenu, "P2P Back To Menu");
}

// ---- to look into it

std::string P2PGame::ElevatorDebug() {
    if (!_instance) return "no P2PGame";
    const P2PGame& game = *_instance;
    return "localInside=" + TextOf(game._localInside) + " peerInside=" + TextOf(game._peerInside) +
           " trigger=" + TextOf(static_cast<bool>(game._elevatorTrigger)) + " peerAbsent=" + TextOf(game.PeerAbsent());
}

std::string P2PGame::ChapterDebug() {
    if (!_instance) return "no P2PGame";
    const P2PGame& game = *_instance;
    return "chapter=" + std::to_string(P2PMode::ChapterIndex()) + " localReady=" + TextOf(game._chapterLocalReady) +
           " peerReady=" + TextOf(game._chapterPeerReady) + " starting=" + TextOf(game._chapterStarting);
}

}  // namespace game
