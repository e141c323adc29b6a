/*
 * Plays the ending of a won run and carries out what is chosen after it. StartVictory starts one
 * routine that slows time, lifts the camera, shows the choices and, in a custom game, crawls the
 * message before the buttons come. OnStart has to run first, since it gathers the camera, the
 * buttons and the player's archetype that the routine reads. The choices then save or clear the
 * run and load a scene, while two small components handle how the buttons look and which of them
 * is shown.
 */
#include "game/ui/story/victory_screen.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/input/input.h"
#include "engine/storage/settings.h"
#include "engine/ui/button.h"
#include "game/audio/music_manager.h"
#include "game/combat/time_manager.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/custom_game_setup_ui.h"
#include "game/maths/math_utils.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/ui/hud/hud_holder.h"

namespace game {

void VictoryScreen::OnStart() {
    if (_customGameScreen)
        for (AppearAfterTime* const button :
             _customGameScreen->GetComponentsInChildren<AppearAfterTime>(/*includeInactive*/ true))
            _customGameAppearingChoiceButtons.emplace_back(button);
    if (CameraFloorMovement* const movement = CameraFloorMovement::Find()) _cameraTransform = &movement->Owner();
    GameState* const run = GameProgressManager::CurrentGameState();
    // The archetype is tested for null before the comparison, or a player without one would equal
    // an unset _saitamaArchitype.
    const GameStatePlayerData* const player = run ? run->Player(0) : nullptr;
    _isOnePunch = player && _saitamaArchitype && player->architype == _saitamaArchitype;
}

void VictoryScreen::StartVictory() {
    // The flag is set before the routine starts, so HasWon is true at once and a second call
    // starts nothing.
    if (std::exchange(_hasWon, true)) return;
    StartRoutine(Victory());
}

// ---- the way up, in real time

Routine VictoryScreen::Victory() {
    if (CameraFloorMovement* const movement = CameraFloorMovement::Find()) movement->SetEnabled(false);
    if (MusicManager* const music = MusicManager::Find()) music->FadeOut();
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(0.1f);
    if (UpgradeManager* const cards = UpgradeManager::Find()) cards->ShowOverlay(false);  // slow time brings their veil
    if (MoveUIManager* const bars = MoveUIManager::Find())
        for (const int player : {0, 1}) bars->HidePlayerMoveUI(player);
    // Real seconds, because at a time scale of 0.1 three seconds of game time would last about
    // thirty.
    co_await RealSeconds(3);
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(1);
    if (HUDHolder* const holder = HUDHolder::Find()) holder->Hide();

    // The climb is 10 units. Without a camera MissingTo gives 0, so every loop below is skipped
    // and RiseTo, which does not check the pointer, is never reached.
    const Vec3 target = _cameraTransform ? _cameraTransform->Position() + Up * 10.0f : Zero;
    while (MissingTo(target) > 7) {
        co_await EndOfFrame();
        RiseTo(target);
    }
    // Less than 7 of the 10 units are missing, or none if there is no camera.
    if (MusicManager* const music = MusicManager::Find()) music->FadeInVictory(_victoryMusic, _victoryMusicLow);
    while (MissingTo(target) > 1.4f) {
        co_await EndOfFrame();
        RiseTo(target);
    }
    ShowChoices();
    const bool isCustomGame = CustomGameManager::HasInstance();
    co_await NextFrame();  // the text's height is known now
    float end = 0;
    bool crawls = false;
    if (isCustomGame && _customGameText && !_customGameText->Text().empty()) {
        // With a viewport of 500, a height of 1200 and y at -500, end is 1200 - 500 - 0 = 700, and
        // 700 is over 500, so the text crawls. A height of 300 gives 200, and it stays where it
        // is.
        const float height = _customGameText->WrittenSize().y, y = _customGameText->GetRect().AnchoredPosition().y;
        end = height + y - std::fabs(std::fabs(y) - _customGameTextViewportSize);
        crawls = std::fabs(height + y) > _customGameTextViewportSize;
    }
    while (MissingTo(target) > 0) {
        co_await EndOfFrame();
        RiseTo(target);
    }
    // An ordinary run already has its choices from ShowChoices; what follows concerns the custom
    // game's buttons, which come whether or not the text had to crawl.
    if (!isCustomGame) co_return;
    if (crawls) co_await Crawl(end);
    RevealButtons();
}

float VictoryScreen::MissingTo(Vec3 target) const {
    return _cameraTransform ? target.y - _cameraTransform->Position().y : 0;
}

// Two moves in one: a steady 0.5 units a second, then a share of what is left. With 10 units
// missing and a frame of 0.02 s that is 0.01 + 0.04, about 2.5 units a second. The share alone
// would only creep closer; the steady part makes it arrive, which ends the last loop in Victory.
void VictoryScreen::RiseTo(Vec3 target) const {
    const float time = Time::UnscaledDelta();
    Vec3 place = _cameraTransform->Position();
    place.y = MathUtils::MoveTowards(place.y, target.y, 0.5f * time);
    _cameraTransform->SetPosition(Lerp(place, target, time * 0.2f));
}

void VictoryScreen::ShowChoices() {
    const CustomGameManager* const games = CustomGameManager::Find();
    if (!games) {
        const Ref<SceneObject>& choice = _isOnePunch ? _saitamaChoice : _firstChoice;
        if (!choice) return;
        choice->SetActive(true);
        if (auto* const first = choice->GetComponentInChildren<Button>()) first->Select();
        return;
    }
    if (_customGameScreen) _customGameScreen->SetActive(true);
    // Disabled, they do not count down, so their delay begins only at RevealButtons.
    for (const Ref<AppearAfterTime>& button : _customGameAppearingChoiceButtons) button->SetEnabled(false);
    const std::string& words = games->LoadedGame().victoryMessage;
    if (_customGameText) _customGameText->SetText(words);
    if (_customGameTitle && words.empty()) _customGameTitle->SetText("THE COMPANY SAYS NOTHING");
}

Routine VictoryScreen::Crawl(float end) {
    co_await RealSeconds(_crawlInitialDelay);
    RectTransform& text = _customGameText->GetRect();
    // The exact comparison can end because MoveTowards lands on end itself. From -500 to 700 takes
    // 40 s at a speed of 30, or 5 s while something is held.
    while (text.AnchoredPosition().y != end) {
        const bool isHurried = Input::AnyHeld();
        if (isHurried) RevealButtons();
        Vec2 place = text.AnchoredPosition();
        place.y = MathUtils::MoveTowards(place.y, end, _crawlSpeed * (isHurried ? 8.0f : 1.0f) * Time::UnscaledDelta());
        text.SetAnchoredPosition(place);
        co_await NextFrame();
    }
}

void VictoryScreen::RevealButtons() {
    // Crawl calls this on every hurried frame and Victory once more at the end. Enabling a button
    // again after its time ran out would make it show and select its holder a second time.
    if (std::exchange(_hasShownCustomGameButtons, true)) return;
    for (const Ref<AppearAfterTime>& button : _customGameAppearingChoiceButtons) button->SetEnabled(true);
}

// ---- the choices

static void SaveRun() {
    GamePrefs::DeleteKey(SavedKeys::raiseOwed);  // he has said what he wants
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->SaveProgress();
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) promotion->SavePlayerPromotion();
}

static void ForgetRun() {
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) promotion->ResetPromotion();
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->ClearProgress();
}

void VictoryScreen::RaiseWage() {
    if (UnlockManager* const unlocks = UnlockManager::Find()) unlocks->RaiseWage();
}

void VictoryScreen::EndGame() {
    Log::Info("End game ");
    SaveRun();
    if (UnlockManager* const unlocks = UnlockManager::Find()) {
        unlocks->UnlockTrophy();
        // Leaves before ForgetRun, so on this path the progress just saved is not cleared here.
        if (unlocks->CheckIfSomethingNewIsUnlocked()) return _sceneUnlock.Load();
    }
    ForgetRun();
    _sceneNewCareer.Load();
}

void VictoryScreen::GoToGym() {
    Log::Info("End game - go to gym ");
    SaveRun();
    if (UnlockManager* const unlocks = UnlockManager::Find()) {
        unlocks->UnlockTrophy();
        // Unlocks the archetypes directly, where EndGame checks for news and may turn to the
        // unlock scene.
        unlocks->UnlockArchetypes();
    }
    ForgetRun();
    _sceneGym.Load();
}

void VictoryScreen::RestructureCompany() {
    if (const CustomGameManager* const games = CustomGameManager::Find())
        CustomGameSetupUI::saveToLoad = games->LoadedGame().saveName;
    _sceneEditCustomGame.Load();
}

// ---- the buttons

void VictoryScreenButton::Hilight() {
    if (_border) _border->SetActive(true);
    // Pointer and selection share this flag: a button that is both hovered and selected grows
    // once, and the first of the two to leave shrinks it.
    if (!std::exchange(hasIncreased, true)) Resize(1.1f);
}

void VictoryScreenButton::Unhilight() {
    if (_border) _border->SetActive(false);
    if (std::exchange(hasIncreased, false)) Resize(1);
}

void VictoryScreenButton::Resize(float size) {
    // The tween runs in game time, so its length is scaled too: at a time scale of 0.1 it is 0.025
    // s of game time, which is still 0.25 s to the player.
    Tween::Scale(Owner(), size, Time::Scale() * 0.25f);
}

void VictoryScreenGymOption::OnStart() {
    const bool isEarned = PlayerPromotion::difficultyLevel >= 2 && Settings::GetInt(SavedKeys::trainingComplete) <= 0;
    _tryChangeOptions = isEarned;
    SetEnabled(isEarned);
}

void VictoryScreenGymOption::OnAfterFrame() {
    // Waits for the old button to be shown and then swaps it. Once hidden it fails this test, so
    // the swap repeats only if something shows it again.
    if (!_tryChangeOptions || !_oldButton || !_oldButton->IsActiveInHierarchy()) return;
    _oldButton->SetActive(false);
    if (_gymButton) _gymButton->SetActive(true);
}

}  // namespace game
