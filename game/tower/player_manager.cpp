/*
 * Sets up the heroes of a scene, adds a second one, keeps two from standing inside each other and
 * brings a fallen one back at an elevator. OnStart goes a short way in the menu and a full one
 * elsewhere, with moves, colours and bars. RegisterPlayerUnit and RemovePlayer change the players
 * list, while totalPlayers keeps how many there should be; SpawnPlayer compares the two to see
 * whether somebody is missing. deadPlayerNumber carries the fallen one's number from RemovePlayer
 * to SpawnPlayer.
 */
#include "game/tower/player_manager.h"

#include <cmath>

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/character/unit_manager.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/health.h"
#include "game/coop/p2p_mode.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_controller.h"
#include "game/tower/floors/level_generator.h"
#include "game/ui/hud/health_bar.h"

namespace game {

static bool IsInMenu() {
    return DataManager::Find() && DataManager::Instance()->currentScence == CurrentScence::Menu;
}

static void Become(const Unit& unit, size_t player) {
    const GameState* const run = GameProgressManager::CurrentGameState();
    if (run && player < run->playerList.size() && run->playerList[player].architype)
        unit.Movement()->SetupArchitype(*run->playerList[player].architype);
}

// Who stands in a room to practise in, from which no way leads up, brings his own moves.
static void TakeMovesOfRun(Unit& unit, int playerNumber) {
    if (!MoveManager::HasInstance() || !ElevatorController::HasInstance()) return;
    const Ref<MoveListObject> moves = MoveManager::Instance()->GetMoveListAndAssignHero(unit, playerNumber);
    // An empty list is not handed on, so the unit keeps the moves it has.
    if (moves->MovesCount() > 0) unit.Movement()->AssignMoveList(moves);
}

// ---- who plays

void PlayerManager::OnStart() {
    if (IsInMenu())
        SetUpPlayersNew();
    else
        SetUpPlayers();
}

void PlayerManager::RegisterPlayerUnit(Unit& unit) {
    players.emplace_back(unit);
}

void PlayerManager::RemovePlayer(const Unit& deadPlayerUnit) {
    // Entries that no longer hold a unit are swept out too. totalPlayers is not lowered: one in
    // the list out of two is the gap that SpawnPlayer fills.
    std::erase_if(players, [&](const Ref<Unit>& player) { return !player || player == &deadPlayerUnit; });
    deadPlayerNumber = deadPlayerUnit.PlayerInput() ? deadPlayerUnit.PlayerInput()->_playerNumber : 0;
    if (PauseMenuContoller* const promotion = PauseMenuContoller::Find()) promotion->LeaveOut(deadPlayerNumber);
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->HidePlayerMoveUI(deadPlayerNumber);
}

void PlayerManager::LoadPlayerNumber() {
    if (const GameState* const run = GameProgressManager::CurrentGameState()) totalPlayers = run->NumPlayers();
}

// ---- a scene begins

void PlayerManager::SetUpPlayersNew() {
    totalPlayers = 1;
    SetUpUI();
    if (!players.empty()) Become(*players.front(), 0);
}

void PlayerManager::SetUpPlayers() {
    const GameState* const run = GameProgressManager::CurrentGameState();
    // The second hero must be there before players is counted, as SetUpUI picks its screens by
    // totalPlayers. AddSecondPlayer does not enter the copy in the list itself; that is left to
    // RegisterPlayerUnit.
    if (run && run->NumPlayers() == 2 && players.size() < 2) AddSecondPlayer();
    totalPlayers = static_cast<int>(players.size());
    SetUpUI();
    for (size_t i = 0; i < players.size(); ++i) {
        Unit& unit = *players[i];
        // Two keys are in use: moves and colours go by the player number of the input, while the
        // architype, passives and bars go by the place in the list. They agree only if the players
        // were registered in the order of their numbers.
        const int number = unit.PlayerInput()->_playerNumber, index = static_cast<int>(i);
        TakeMovesOfRun(unit, number);
        ColourNumbers(unit, number);
        Become(unit, i);
        if (PassiveManager* const passives = PassiveManager::Find()) passives->AddPassiveDictionary(index);
        MoveUIManager* const bars = MoveUIManager::Find();
        if (!bars) continue;
        bars->AddMoveUIDictionary(index);
        if (const MoveManager* const moves = MoveManager::Find()) bars->AddMovesLists(moves->moveLists, index);
    }
}

// A scene may bring its screens itself: then there are no templates here.
void PlayerManager::SetUpUI() {
    // Place 0 holds the screens for one player, place 1 those for two, so totalPlayers must be set
    // before.
    const Ref<Template>& screens = playerUI[totalPlayers > 1 ? 1 : 0];
    if (!screens) return;
    SceneObject& copy = screens->Copy();
    if (totalPlayers < 2 && IsInMenu()) copy.SetActive(false);
}

// ---- the second player

Unit& PlayerManager::CopyHero(Vec3 position) const {
    return *heroPrefab->Copy(Placement{.position = position, .rotation = Owner().Rotation()}).GetComponent<Unit>();
}

void PlayerManager::DressAsSecondPlayer(const Unit& unit) const {
    if (CharacterColors* const colours = unit.GetComponent<CharacterColors>())
        colours->SetHeroMaterials(_player2Materials[0], _player2Materials[1], _player2Materials[2]);
}

void PlayerManager::ColourNumbers(const Unit& unit, int playerNumber) const {
    CharacterColors* const colours = unit.GetComponent<CharacterColors>();
    const size_t player = static_cast<size_t>(playerNumber);
    if (colours && player < _playersDamageColors.size()) colours->damageNumberColor = _playersDamageColors[player];
}

void PlayerManager::AddSecondPlayer() {
    // In a run he waits with the first one, where nobody sees them yet.
    const bool waits = !isGameModeScreen && !players.empty();
    // 0.9 to the left is more than the 0.6 within which OnFrame pushes, so waiting does not set
    // them moving. A first hero at x = 2 puts the second at 1.1.
    const Unit& unit = CopyHero(waits ? players.front()->Owner().Position() - Right * 0.9f : Zero);
    if (isGameModeScreen)
        unit.PlayerInput()->isDummy = true;
    else
        unit.PlayerInput()->_playerNumber = 1;
    unit.Movement()->PlayIdleState();
    DressAsSecondPlayer(unit);
    LevelGenerator* const tower = LevelGenerator::Find();
    if (!isGameModeScreen && !CustomGameManager::HasInstance() && tower) tower->TwoPlayerIntroFloor();
}

void PlayerManager::SecondPlayerGameModeSelect() {
    ++totalPlayers;
    AddSecondPlayer();
    players.at(1)->Movement()->CharacterPhysics()->TeleportToPosition(Quat(1, 0, 0, 0), {0, 10, 0});
}

// Players pass through one another. But who stands within the other makes room, so that both can be seen.
// On two devices each moves its own.
void PlayerManager::OnFrame() {
    const UnitManager* const units = P2PMode::Active ? UnitManager::Find() : nullptr;
    const std::vector<Ref<Unit>>& heroes = units ? units->AllHeroes() : players;
    if (heroes.size() != 2 || !heroes[0] || !heroes[1] || !heroes[0]->IsAlive() || !heroes[1]->IsAlive()) return;
    constexpr float room = 0.6f, acceleration = 120, fastest = 0.8f;
    const Vec3 off = heroes[1]->Position() - heroes[0]->Position();
    if (std::fabs(off.x) >= room || std::fabs(off.y) > 1 || std::fabs(off.z) > 0.5f) return;
    // Right inside one another the first player goes left, or both devices might send theirs the same way.
    const float secondOnRight = P2PMode::IsClient() ? -1.0f : 1.0f;
    // Beyond 0.15 they part the way they already stand. With the second at +0.3, way is 1 and push
    // is 1 - 0.3 / 0.6 = 0.5; it fades towards 0 at the edge of the room, so the pushing ends
    // without a jerk.
    const float way = std::fabs(off.x) < 0.15f ? secondOnRight : off.x < 0 ? -1.0f : 1.0f;
    const float push = way * (1 - std::fabs(off.x) / room);
    for (const float side : {-1.0f, 1.0f}) {
        CharacterMovement& body = *heroes[side < 0 ? 0 : 1]->Movement();
        const bool stands =
            body.IsEnabled() && body.IsTouchingGround() && !body.IsRunning() && !body.IsClimbingLadder();
        const float speed = body.Torso()->Velocity().x;
        // The size of push is on both sides and cancels out, so the limit is a speed of 0.8 away
        // from the other at any distance. Distance only weakens the acceleration: a push of 0.5
        // gives 60 instead of 120.
        if (stands && speed * side * push < fastest * std::fabs(push))
            body.AddVelocityToAllBodies(Right * (side * push * acceleration * Time::Delta()));
    }
}

// ---- back at the next elevator

Routine PlayerManager::SpawnPlayer(Ref<FloorHolder> floor) {
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->ShowPlayerMoveUI(deadPlayerNumber);
    // The player's bar is shown again even if nobody is copied. With two of two in the list nobody
    // is missing, and without an elevator there is no place to appear.
    if (std::ssize(players) >= totalPlayers || !floor || !floor->Elevator()) co_return;
    const Vec3 place = floor->Elevator()->Owner().Position();
    Unit& unit = CopyHero({place.x, place.y, 3.25f});
    SetUpRevivedPlayer(unit);
    ColourNumbers(unit, deadPlayerNumber);
    unit.Movement()->PlayIdleState();
    // Only player number 1 wears the other materials; the first player comes back as the template
    // has him.
    if (deadPlayerNumber == 1) DressAsSecondPlayer(unit);
    co_await Seconds(0.5f);
}

void PlayerManager::SetUpRevivedPlayer(Unit& playerUnit) {
    // CopyHero sets no player number, so the copy takes over the fallen player's before moves,
    // passives and ammunition are given out under that same number.
    playerUnit.PlayerInput()->_playerNumber = deadPlayerNumber;
    TakeMovesOfRun(playerUnit, deadPlayerNumber);
    if (PassiveManager* const passives = PassiveManager::Find())
        passives->ApplyStartingPassives(deadPlayerNumber, true);
    if (MoveManager* const moves = MoveManager::Find()) moves->ReloadAmmo(deadPlayerNumber);
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->ResetMoveListUI();
    if (HealthBar* const bar = HealthBar::Find())
        bar->UpdateHealthBar(playerUnit.Health()->CurrentHealth(), playerUnit.Health()->maxHealth, deadPlayerNumber);
}

}  // namespace game
