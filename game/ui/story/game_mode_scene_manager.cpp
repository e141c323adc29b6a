/*
 * Runs the hub frame by frame: it reads the join key, follows the second controller, slides the
 * panel of the controls and, when somebody strikes in the chosen zone, hands that zone's scene to
 * the wipe and the screen. The zones write currentMode; here it is only read. Join and Leave are
 * routines that share _isJoining, _hasSpawnedPlayer2 and _killPlayer2, and these flags decide
 * which of the two a press starts, if one at all. Both ways of losing the second player end in
 * Forget.
 */
#include "game/ui/story/game_mode_scene_manager.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/foundation/device_platform.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/save/data_manager.h"
#include "game/tower/player_manager.h"
#include "game/ui/story/game_mode_screen_transition.h"
#include "game/ui/story/mode_select.h"
#include "game/ui/story/scene_fade_out_wipe.h"

namespace game {

// Null while the list has fewer than two entries. Leave asks again after its wait instead of
// keeping the pointer, since the unit may be gone by then.
Unit* GameModeSceneManager::SecondPlayer() {
    const PlayerManager* const players = PlayerManager::Find();
    if (!players || players->players.size() < 2) return nullptr;
    return players->players[1].Get();
}

void GameModeSceneManager::OnStart() {
    if (DataManager* const profile = DataManager::Find()) profile->SetupPassive();  // he may go into a run from here
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->ClearProgress();
    if (PauseMenuContoller* const menu = PauseMenuContoller::Find()) menu->Owner().SetActive(false);
    if (const Unit* const hero = UnitManager::FindHero()) _input.emplace_back(hero->PlayerInput());
    // Somebody who is still in the list as second player is taken out, so the hub starts with one
    // and the flags, which start as false, agree with it.
    if (SecondPlayer()) RemoveAtOnce();
    Log::Debug("Change Text " + std::to_string(Input::ConnectedControllers().size()));
    FollowController();
}

// The second player's. It may be switched on while the first one waits here, and fall asleep again.
void GameModeSceneManager::FollowController() {
    // Fetched before the label is checked, because IsJoinPressed needs the device even where there
    // is no text.
    _inputDevice = PlayerInput::ControllerOf(1);
    if (!_joinText) return;
    const bool hasOne = _inputDevice && _inputDevice->IsConnected();
    _joinText->SetText(hasOne ? "Press Y to join with Player 2" : "Press X to join with Player 2");
    _joinText->Owner().SetActive(!_isJoining && !_hasSpawnedPlayer2 && DevicePlatform::HasButtonsForTwo());
}

bool GameModeSceneManager::IsJoinPressed() const {
    return Input::WasPressed(Key::X) || (_inputDevice && _inputDevice->WasPressed(ControllerButton::Action4));
}

bool GameModeSceneManager::IsStrikePressed() const {
    for (const Ref<CharacterInput>& input : _input)
        if (input && input->PressPrimary()) return true;
    return false;
}

void GameModeSceneManager::OnFrame() {
    // While Leave waits, _killPlayer2 is set and further presses are dropped; otherwise a second
    // Leave would start beside the first.
    if (IsJoinPressed() && !_isJoining && !_killPlayer2) StartRoutine(_hasSpawnedPlayer2 ? Leave() : Join());
    FollowController();
    MovePanel();
    // currentMode keeps the last zone after the players have walked out of it, so the zone is
    // asked again. One player still inside is enough here.
    if (currentMode && IsStrikePressed() && currentMode->IsTriggered()) Depart();
}

// The wipe stays shut: what opens is the way from the screen of a kind of game into it.
void GameModeSceneManager::Depart() const {
    // Once the screen has begun its transition, further strikes end here and neither repeat the
    // sound nor change the scene.
    if (_screen && _screen->HasExited()) return;
    EffectSoundBankExtenstions::Play(_useSound);
    if (_playerControls) _playerControls->SetActive(false);
    const Unit* const hero = UnitManager::FindHero();
    if (SceneFadeOutWipe* const wipe = SceneFadeOutWipe::Find(); wipe && hero) {
        wipe->SetNextScene(currentMode->NextScene());
        wipe->FadeOut(&hero->Owner());
    }
    if (!_screen) return;
    // The scene goes first: the transition loads whatever it holds when its delay runs out.
    _screen->SetNextScene(currentMode->NextScene());
    _screen->LoadNextScene();
}

void GameModeSceneManager::MovePanel() const {
    if (!_playerControls) return;
    // The panel rests at 0 with two players and at -1080 with one. At 1800 units a second the
    // whole way takes 0.6 seconds. The clamp shortens the last step: with 20 units left and a step
    // of 30 it moves 20, so it does not swing around the target.
    const float target = _hasSpawnedPlayer2 ? 0 : -1080;
    Vec3 place = _playerControls->LocalPosition();
    if (place.y == target) return;
    const float step = 1800 * Time::Delta();
    place.y += Clamp(target - place.y, -step, step);
    _playerControls->SetLocalPosition({0, place.y, 0});
}

// ---- the second player

Routine GameModeSceneManager::Join() {
    PlayerManager* const players = PlayerManager::Find();
    if (!players) co_return;
    _isJoining = true;
    EffectSoundBankExtenstions::Play(_joinSound);
    // Has to come before SecondPlayer() is asked, which reads the manager's list.
    players->SecondPlayerGameModeSelect();
    if (const Unit* const second = SecondPlayer()) {
        _input.emplace_back(second->PlayerInput());
        if (second->Movement()) second->Movement()->SetXYWalking();
        if (second->Health()) second->Health()->SetMaxHealth(100);
    }
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->AddSecondPlayer(nullptr);
    _hasSpawnedPlayer2 = true;
    _isJoining = false;
    // All flags are settled before this wait; it only holds back the second sound.
    co_await Seconds(0.2f);
    EffectSoundBankExtenstions::Play(_appearSound);
}

Routine GameModeSceneManager::Leave() {
    _killPlayer2 = true;
    if (Unit* const second = SecondPlayer(); second && second->Movement() && _suicideMovement)
        second->Movement()->PlayMovementState(_suicideMovement, /*forceInterrupt*/ true);
    co_await Seconds(1);
    // The movement state has had its second. The 200 points of damage exceed the maximum health of
    // 100 that Join gave, and the body stays four seconds more, while Forget drops the player from
    // the run at once.
    if (Unit* const second = SecondPlayer(); second && second->Health()) {
        Damage end(UnitManager::FindHero(), 200, DamageType::OutOfBounds);
        second->Health()->TakeDamage(end);
        DestroyAfter(&second->Owner(), 4);
    }
    Forget();
    _hasSpawnedPlayer2 = _killPlayer2 = false;
}

// Needs a second player: the pointer is used unchecked, and OnStart asks for it first. Unlike
// Leave, this shows no movement and waits for nothing.
void GameModeSceneManager::RemoveAtOnce() {
    Unit& second = *SecondPlayer();
    PlayerManager::Instance()->RemovePlayer(second);
    Destroy(&second.Owner());
    Forget();
}

void GameModeSceneManager::Forget() {
    // Only the first input stays, so whoever has left can no longer strike to depart.
    if (_input.size() > 1) _input.resize(1);
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->ClearProgress();
    if (PlayerManager* const players = PlayerManager::Find()) players->LoadPlayerNumber();
}

}  // namespace game
