/*
 * Shows what a finished run has opened, one page for each novelty, and clears that run away. The
 * pages are picked while the old unlock state still stands; only then is everything unlocked, and
 * promotion and progress are reset last. The button slides the row of pages along and loads the
 * next scene after the last one.
 */
#include "game/meta/archetypes/unlock_screen.h"

#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/player_promotion.h"

namespace game {

void UnlockArchitypeUI::OnStart() {
    if (!archetype) return;
    _archetypeIcon->SetPicture(archetype->icon);
    _archetypeName->SetText(archetype->Name());
    _archetypeDescription->SetText(archetype->description);
    ShowStartingMoves(*archetype, *_emptyMoveCard, *_movesParent);
}

void UnlockScreen::OnStart() {
    StartRoutine(SetUp());
}

SceneObject& UnlockScreen::AddPage(const Template& page) {
    ++_numberOfUnlocks;
    SceneObject& added = page.Copy(&Owner());
    added.SetPosition(Owner().Position());
    added.SetLocalScale(One);
    return added;
}

Routine UnlockScreen::SetUp() {
    co_await RealSeconds(Time::Step());
    UnlockManager& unlocks = *UnlockManager::Instance();
    // Chosen before they are unlocked: afterwards nobody is new.
    const std::vector<Ref<OfficeArchitype>>& archetypes = unlocks.archetypes();
    for (size_t i = 0; i < archetypes.size() && i < unlocks.unlocked.size(); ++i)
        if (unlocks.unlocked[i] < 1 && UnlockManager::IsDue(*archetypes[i]))
            AddPage(*_architypeUnlockPrefab).GetComponentInChildren<UnlockArchitypeUI>()->archetype = archetypes[i];
    unlocks.UnlockArchetypes();
    // The flag is read first because the call is also true for a game that was unlocked before,
    // which would bring its page again.
    if (!unlocks.hasUnlockedCustomGame && unlocks.TryUnlockCustomGame(PlayerPromotion::bossesDefeated))
        AddPage(*_customGameUnlockPrefab);
    co_await RealSeconds(0.1f);
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) promotion->ResetPromotion();
    GameProgressManager* const progress = GameProgressManager::Find();
    if (!progress) co_return;
    // Counted before the progress is cleared, so that a second player can be added to the fresh
    // one.
    const bool areTwo = GameProgressManager::CurrentGameState()->NumPlayers() > 1;
    progress->ClearProgress();
    if (areTwo) progress->AddSecondPlayer(nullptr);
}

void UnlockScreen::Continue() {
    if (_continueButton) Tween::PunchScale(_continueButton->Owner(), {0.25f, 0.25f, 0}, 0.25f * Time::Scale());
    // With three pages the first two presses slide to -1920 and -3840 and the third loads; with no
    // pages the first press loads.
    if (_numberOfClicks + 1 >= _numberOfUnlocks) return _archetypeScene.Load();
    ++_numberOfClicks;
    Tween::Position(Owner(), Axis::X, -PageWidth * static_cast<float>(_numberOfClicks), 0.5f * Time::Scale());
}

}  // namespace game
