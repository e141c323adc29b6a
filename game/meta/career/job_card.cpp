/*
 * Lets the player pick a kind of game: a locked card only makes its refusing sound, an open one
 * gives the next scene to the transition and starts it.
 */
#include "game/meta/career/job_card.h"

#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/ui/story/game_mode_screen_transition.h"

namespace game {

void JobCard::OnStart() {
    if (!_isCustomModeCard) return;
    _isLocked = !UnlockManager::IsCustomGameOpen();
    if (_lockedOverlay) _lockedOverlay->SetActive(_isLocked);
}

void JobCard::SelectCard() {
    EffectSoundBankExtenstions::Play(_isLocked ? _noSound : _clickSound);
    if (_isLocked || !_gameModeTrans) return;
    const GameState* const run = GameProgressManager::CurrentGameState();
    // One player, or no run at all, takes entry 0 and two players take entry 1; at() throws if the
    // list is shorter.
    _gameModeTrans->nextScene = _nextScene.at(run ? run->playerList.size() - 1 : 0);
    _gameModeTrans->StartTransition();
}

void JobCard::OnSelect() {
    Grow();
    ShowBorder(true);
    if (_descriptionText) _descriptionText->SetText(_description);
    if (_nameText) _nameText->SetText(_name);
}

}  // namespace game
