#include "game/ui/game_over_ui.h"

#include "engine/core/scenes.h"
#include "engine/core/time.h"

namespace game {

Routine GameOverUI::GameOverSetup() {
    if (_isOver) co_return;
    _isOver = true;
    co_await RealSeconds(2.5f);  // the world around is slow, this is not
    if (_screen) _screen->SetActive(true);
}

void GameOverUI::PlayAgain() {
    Time::SetScale(1);
    Scenes::Load(Scenes::Active()->Index());
}

}  // namespace game
