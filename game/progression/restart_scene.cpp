/*
 * Restarts the active scene by keyboard while left Control is held. Backspace wipes the progress
 * first, whereas Delete saves it, so the scene comes back with the current run. OnStart() also
 * hides the HUD at once in narrative scenes.
 */
#include "game/progression/restart_scene.h"

#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/combat/time_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/tower/player_manager.h"
#include "game/ui/hud/hud_holder.h"

namespace game {

void RestartScene::OnStart() {
    HUDHolder* const holder = HUDHolder::Find();
    if (_isNarrativeScene && holder) holder->QuickHide();
}

void RestartScene::OnFrame() {
    GameProgressManager* const progress = GameProgressManager::Find();
    if (!Input::IsHeld(Key::LeftControl) || !progress || !Scenes::Active()) return;
    // Checked first, so it wins if both keys go down in the same frame.
    if (Input::WasPressed(Key::Backspace)) {
        progress->ClearProgress();
        const PlayerManager* const players = PlayerManager::Find();
        // Progress has just been cleared, so a second player found in the live list is registered
        // again before the scene loads.
        if (players && players->players.size() > 1) progress->AddSecondPlayer(nullptr);
        Scenes::Load(Scenes::Active()->Name());
        // The scene may have been left at a slowed speed, so scale and step are both set back.
        Time::SetScale(1);
        if (const TimeManager* const clock = TimeManager::Find()) Time::SetStep(clock->fixTime * 0.01f);
    } else if (Input::WasPressed(Key::Delete)) {
        progress->SaveProgress();
        const GameState& run = *GameProgressManager::CurrentGameState();
        Log::Info("RESTART SCENE  promotionLevel " + std::to_string(run.promotionLevel) + "  promotionDoorLevel " +
                  std::to_string(run.promotionDoorLevel));
        Scenes::Load(Scenes::Active()->Name());
        if (TimeManager* const clock = TimeManager::Find()) clock->SnapTimeScaleTo(1);
    }
}

}  // namespace game
