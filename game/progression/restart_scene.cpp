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
    if (_isNarrativeScene && HUDHolder::HasInstance()) HUDHolder::Instance()->QuickHide();
}

void RestartScene::OnFrame() {
    if (!Input::IsHeld(Key::LeftControl) || !GameProgressManager::HasInstance() || !Scenes::Active()) return;
    GameProgressManager& keeper = *GameProgressManager::Instance();
    if (Input::WasPressed(Key::Backspace)) {
        keeper.ClearProgress();
        if (PlayerManager::HasInstance() && PlayerManager::Instance()->players.size() > 1)
            keeper.AddSecondPlayer(nullptr);
        Scenes::Load(Scenes::Active()->Name());
        Time::SetScale(1);
        if (TimeManager::HasInstance()) Time::SetStep(TimeManager::Instance()->fixTime * 0.01f);
    } else if (Input::WasPressed(Key::Delete)) {
        keeper.SaveProgress();
        const GameState& run = *GameProgressManager::CurrentGameState();
        Log::Info("RESTART SCENE  promotionLevel " + std::to_string(run.promotionLevel) + "  promotionDoorLevel " +
                  std::to_string(run.promotionDoorLevel));
        Scenes::Load(Scenes::Active()->Name());
        if (TimeManager* const clock = TimeManager::Find()) clock->SnapTimeScaleTo(1);
    }
}

}  // namespace game
