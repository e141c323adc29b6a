#include "engine/core/log.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/unit_manager.h"
#include "game/customgame/custom_game_manager.h"
#include "game/meta/heroes/part_item_manager.h"
#include "game/online/record_banner.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/run_end/return_record_transition.h"

namespace game {

static constexpr float StandingHeight = 0.8f;  // of a body above its floor

void Elevator::TriggerElevatorTranstion(const Riders& characters, float delay) {
    if (std::exchange(_hasRidden, true))
        return Log::Warning("Elevator transition already running - ignoring the second call.");
    StartRoutine(ElevatorTransitionRoutine(characters, delay));
}

// ---- the ride

// Before anybody moves: who quits on the way keeps what he has reached.
static void KeepWhatIsReached() {
    if (!DataManager::Find()) return;
    DataManager& profile = *DataManager::Instance();
    if (!CustomGameManager::HasInstance()) profile.SetCurrentLevel(profile.CurrentLevel() + 1);  // it has none
    if (Experience* const experience = Experience::Find()) experience->PenalizeMissedPromotion();
    if (PlayerPromotion* const career = PlayerPromotion::Find()) career->LeaveBossesBehind();
    if (MoveManager* const moves = MoveManager::Find()) {
        moves->TakeBackLentMoves();
        moves->KeepMoves();
    }
    profile.SaveRecordIfBetter();
    const PartHeroItem* const look = PartItemManager::Find(0);
    if (look && look->officeArchitype) look->officeArchitype->SaveHealth();
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->SaveProgress();
}

static bool IsTowerFinished() {
    return DataManager::Find() && DataManager::Instance()->CurrentLevel() >= DataManager::Instance()->CountFloor;
}

template <class Call>
static void TellRunEnd(Call&& call) {
    if (GameOverUI* const screen = Scenes::Find<GameOverUI>()) call(*screen);
}

static void TellCustomGame() {
    if (CustomGameManager* const games = CustomGameManager::Find()) games->OnNextFloorEntered();
}

static void LetGeneratorBuild() {
    if (LevelGenerator* const level = LevelGenerator::Find()) level->ConsiderAlteringLevel();
}

// At whoever comes first, or into the room: else he might look at a wall, and be hit in the back.
static void LookAround(CharacterMovement& rider) {
    const UnitManager* const units = UnitManager::Find();
    const Unit* const enemy = units ? units->FindNearestEnemyUnit(*rider.Unit(), 0, rider.Floor()) : nullptr;
    const float way = (enemy ? enemy->Position().x : 0) - rider.Position().x;
    rider.ForceFacingDirection(way > 0 ? 1 : -1);
}

// All waits are of game time: the notice that a level is done stops it in the middle, and the tower grows meanwhile.
Routine Elevator::ElevatorTransitionRoutine(Riders characters, float delay) {
    KeepWhatIsReached();
    co_await Seconds(delay / 2);
    co_await Seconds(delay / 2);
    if (IsTowerFinished()) {
        TellRunEnd([](GameOverUI& screen) { screen.EscapeLogic(); });
        co_return;
    }
    if (_nextScene.IsValid()) {
        _nextScene.Load();
        co_return;
    }
    BringBackTheDead(characters);
    for (const Ref<CharacterMovement>& rider : characters)
        if (rider) Lift(*rider);
    LetGeneratorBuild();
    TellRunEnd([](GameOverUI& screen) { screen.GameWin(); });
    TellCustomGame();
    if (_otherElevator) {
        if (_isSlowElevatorForIntro) {
            _highestElevatorReached = _otherElevator;
            co_await Seconds(1.5f);
            EffectSoundBankExtenstions::Play(_openDoorSound, _otherElevator->Owner().Position());
        }
        _otherElevator->OpenDoorsForDuration(1.5f, /*playerOpen*/ true);
    }
    co_await Seconds(0.5f);
    for (const Ref<CharacterMovement>& rider : characters) {
        if (!rider) continue;
        // Five back, as a rule. Something may have moved him meanwhile, and before the tower he would be lost.
        rider->CharacterPhysics()->TeleportPosition({0, 0, -rider->Position().z});
        LookAround(*rider);
        rider->PlayIdleState();
        rider->SetEnabled(true);
    }
    EndTransition();
    CallAfter(0.8f, [] { RecordBanner::MakeWay(); });  // else the next fight begins behind it
}

void Elevator::BringBackTheDead(Riders& riders) const {
    PlayerManager* const players = PlayerManager::Find();
    if (!players) return;
    UnitManager* const units = UnitManager::Find();
    const Unit* const highest = units ? units->GetHighestHero() : nullptr;
    const LevelGenerator* const tower = LevelGenerator::Find();
    if (std::ssize(players->players) >= players->totalPlayers || !highest || !tower) return;
    Log::Info("SpawnPlayer");
    players->StartRoutine(players->SpawnPlayer(tower->GetFloor(highest->Position().y)));
    if (players->players.size() > 1) riders.emplace_back(players->players[1]->Movement());
}

// Who lies or ducks as he is moved would stand up through the floor of the car, and come back down on the old level,
// whose elevator rides no more.
float Elevator::StepUp(const CharacterMovement& rider) const {
    return _floorHolder ? std::max(0.0f, _floorHolder->Base() + StandingHeight - rider.Position().y) : 0;
}

void Elevator::Lift(CharacterMovement& rider) {
    rider.CharacterPhysics()->TeleportPosition(GetTransitionOffset() + Up * StepUp(rider));
    rider.CalculateFloor();
    LetGeneratorBuild();
    if (_otherElevator && rider.Unit()->Faction() == FactionType::Hero) Reach(*_otherElevator);
    if (_isSlowElevatorForIntro) rider.ForceCalculateFloor();
}

Vec3 Elevator::GetTransitionOffset() const {
    constexpr float deeper = 2;
    if (!_otherElevator) return {0, _floorHolder ? _floorHolder->height : 4, deeper};
    const Vec3 way = _otherElevator->Owner().Position() - Owner().Position();
    return {way.x, way.y, deeper};
}

void Elevator::Reach(Elevator& elevator) {
    if (_highestElevatorReached && elevator.Owner().Position().y <= _highestElevatorReached->Owner().Position().y)
        return;
    _highestElevatorReached = elevator;
    Log::Info("This is the new highest eleavtor" + elevator.Owner().GetName());
}

void Elevator::EndTransition() {
    for (const Ref<SceneObject>& object : _activateAfterUse)
        if (object) object->SetActive(true);
    for (const Ref<SceneObject>& object : _setTagToIgnoreAfterUse)
        if (object) object->SetTag("Ignore");
    TellRunEnd([](GameOverUI& screen) { screen.AlarmBoss(); });
    if (DataManager::Find()) DataManager::Instance()->timePlay = 0;
}

// ---- how a run begins

// The second player comes with the first, a step beside him.
static void PlacePlayers(CharacterMovement& hero, Vec3 place) {
    hero.CharacterPhysics()->TeleportToWorldPosition(place);
    LookAround(hero);
    const PlayerManager* const players = PlayerManager::Find();
    if (!players) return;
    const float step = place.x > 0 ? -0.9f : 0.9f;  // towards the middle of the room
    for (const Ref<Unit>& player : players->players) {
        if (!player || player->Movement() == &hero) continue;
        player->Movement()->CharacterPhysics()->TeleportToWorldPosition(place + Right * step);
        LookAround(*player->Movement());
        player->Movement()->CalculateFloor();
    }
}

// Until the doors are open nobody runs about behind the walls, or uses up a move there.
static Elevator::Riders HoldStill() {
    Elevator::Riders held;
    const UnitManager* const units = UnitManager::Find();
    if (!units) return held;
    for (const Ref<Unit>& hero : units->AllHeroes()) {
        if (!hero || !hero->Movement()->IsEnabled()) continue;
        hero->Movement()->PlayIdleState();
        hero->Movement()->SetEnabled(false);
        held.emplace_back(hero->Movement());
    }
    return held;
}

Routine Elevator::ElevatorTransitionRoutineStartGame(float delay) {
    co_await Seconds(delay / 2);
    const Riders held = HoldStill();
    co_await Seconds(delay / 2);
    const Unit* const unit = UnitManager::FindHero();
    if (!unit) co_return;
    const Ref<CharacterMovement> hero = unit->Movement();
    Vec3 place = Owner().Position();
    if (_floorHolder) place.y = _floorHolder->Base() + StandingHeight;  // or everybody would see him drop in
    PlacePlayers(*hero, {place.x, place.y, 5});
    hero->CalculateFloor();
    Reach(*this);
    if (_isSlowElevatorForIntro) hero->ForceCalculateFloor();
    LetGeneratorBuild();
    TellCustomGame();
    if (_isSlowElevatorForIntro) {
        _highestElevatorReached = this;
        co_await Seconds(1);
        EffectSoundBankExtenstions::Play(_openDoorSound, Owner().Position());
    }
    while (ReturnRecordTransition::IsRevealPending()) co_await NextFrame();
    // As whenever one opens. Else the first golden door has him wait in it.
    if (DataManager::Find()) DataManager::Instance()->DelayElevator(2);
    OpenDoorsForDuration(1, /*playerOpen*/ true);
    co_await Seconds(0.5f);
    if (!hero) co_return;
    PlacePlayers(*hero, {place.x, place.y, 0});
    for (const Ref<CharacterMovement>& one : held)
        if (one) one->SetEnabled(true);
    hero->PlayIdleState();
    hero->SetEnabled(true);
    EndTransition();
}

// ---- the other device's ride

int Elevator::P2PMirrorPeerRide() {
    if (DataManager::Find()) DataManager::Instance()->SetCurrentLevel(DataManager::Instance()->CurrentLevel() + 1);
    if (IsTowerFinished()) {
        TellRunEnd([](GameOverUI& screen) { screen.EscapeLogic(); });
        return -1;
    }
    CloseDoorsOff(1);
    if (!_otherElevator) return -1;
    Reach(*_otherElevator);
    OpenOtherElevatorForPeer();
    return FloorToInt((_otherElevator->Owner().Position().y - 0.5f) / game::FloorHolder::StoreyHeight);
}

void Elevator::OpenOtherElevatorForPeer() {
    CallAfter(1.7f, [this] {
        if (_otherElevator) _otherElevator->OpenDoorsForDuration(1.5f, /*playerOpen*/ true);
    });
}

// ---- somebody is lost

void Elevator::TeleportToHighestElevator(CharacterMovement* _transportingCharacter) {
    if (!_transportingCharacter || !_highestElevatorReached) return;
    const Vec3 place = _highestElevatorReached->Owner().Position();
    _transportingCharacter->CharacterPhysics()->TeleportToWorldPosition({place.x, place.y + 0.5f, 0});
    _transportingCharacter->StopMovement();
    _transportingCharacter->CalculateFloor();
}

}  // namespace game
