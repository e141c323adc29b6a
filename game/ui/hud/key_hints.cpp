/*
 * Decides each frame whether the hints stay, and fades or switches them off. Hints tied to one
 * chooser follow the upgrade screen; the others go by time or by whether the player has got past
 * level 0. Nothing here switches the object on again.
 */
#include "game/ui/hud/key_hints.h"

#include "engine/core/time.h"
#include "game/foundation/device_platform.h"
#include "game/progression/move_list_object.h"
#include "game/progression/move_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"

namespace game {

void KeyHints::OnStart() {
    _all = GetComponent<FadeGroup>();
    if ((_isKnown && secondsInEveryRun <= 0) || !AreOfUse()) Owner().SetActive(false);
}

bool KeyHints::AreOfUse() const {
    return DevicePlatform::IsDesktopMode() || (areNeededByTwo && PauseMenuContoller::SeveralPlay());
}

bool KeyHints::HaveRoom() const {
    const MoveManager* const moves = MoveManager::Find();
    // One list over the limit is enough to hide the hints; empty entries don't count.
    return !moves || std::all_of(moves->moveLists.begin(), moves->moveLists.end(),
                                 [this](const auto& list) { return !list || list->MovesCount() <= mostMoves; });
}

void KeyHints::OnFrame() {
    if (!AreOfUse() || !HaveRoom()) return Owner().SetActive(false);
    if (ofWhoIsAsked) {
        const UpgradeManager* const screen = UpgradeManager::Find();
        const bool isAsked = screen && screen->upgradeScreenStates != UpgradeScreenStates::Normal;
        // Hidden by alpha alone: the object must stay active to notice the next time its player is
        // asked.
        _all->alpha = isAsked && screen->chooser == *ofWhoIsAsked ? 1 : 0;
        return;
    }
    // Once true it stays true, even if the level is 0 again later.
    _isKnown = _isKnown || (DataManager::Find() && DataManager::Instance()->CurrentLevel() > 0);
    _seconds += Time::Delta();
    const bool isNeeded = secondsInEveryRun > 0 ? _seconds < secondsInEveryRun : !_isKnown;
    if (isNeeded || !_all) return;
    // Fades within half a second of real time, so a pause doesn't hold it up.
    _all->alpha -= Time::UnscaledDelta() / 0.5f;
    if (_all->alpha <= 0) Owner().SetActive(false);
}

}  // namespace game
