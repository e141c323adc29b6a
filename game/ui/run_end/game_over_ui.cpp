/*
 * Leads from the hero's fall to a revival or to the end of the run. GameOverSetup slows time and
 * opens the offer, on which a countdown runs. A video or coins lead to ContinueLogic, which sets
 * the game going again; a refused video or the end of the countdown leads to Dismiss, which shows
 * what the run paid and clears its data. From there the player may multiply his coins, play again,
 * go home or upgrade. _fall holds the stage, and the revival handlers test it first, so that a
 * late or repeated press changes nothing.
 */
#include "game/ui/run_end/game_over_ui.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/ui/fade_group.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/audio/music_manager.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/combat/special/special_abilities.h"
#include "game/combat/time_manager.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/customgame/custom_game_manager.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/online/firebase_init.h"
#include "game/online/funnel_analytics.h"
#include "game/online/leaderboard/revive_leaderboard_line.h"
#include "game/online/max_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/load_scene.h"
#include "game/ui/settings/pause_menu.h"

namespace game {

void GameOverUI::OnStart() {
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) promotion->BeginRun();
    if (gameoverScreen) gameoverScreen->SetActive(false);
    if (toastReward) toastReward->Owner().SetActive(false);
    if (MaxManager::Find()) MaxManager::Instance()->HideBanner();
    if (DataManager* const profile = DataManager::Find()) {
        ++profile->showPopup;
        profile->isUpgrade = false;
        profile->timePlay = 0;
        if (profile->CurrentLevel() == 0 && !P2PMode::Active)
            profile->SetCoinRun(0);  // of two, it has several chapters
        FunnelAnalytics::LevelStart();
    }
}

// ---- the hero has fallen: all on real time, since the world around is slow

Routine GameOverUI::GameOverSetup() {
    // A second call while he is dying, has the offer or is dismissed does nothing. Dying is set
    // before the first wait, so that calls during the waits are caught too.
    if (_fall != Fall::None || _hasEscaped) co_return;
    _fall = Fall::Dying;
    // He can fall behind the cards, where time creeps: they are dealt with first. One of them may give him full health.
    if (UpgradeManager::IsChoosing()) {
        while (UpgradeManager::IsChoosing()) co_await NextFrame();
        // ContinueLogic also sets _fall back to None, without which his next fall would be
        // ignored.
        if (const Unit* const hero = UnitManager::FindHero(); hero && hero->IsAlive()) co_return ContinueLogic();
    }
    if (btPause) btPause->SetActive(false);
    const bool isIntro = std::any_of(introScenes.begin(), introScenes.end(), [](const SceneReference& scene) {
        return scene.SceneName() == Scenes::Active()->Name();
    });
    if (MusicManager* const music = MusicManager::Find()) music->FadeOut();
    if (SpecialAbilities* const abilities = SpecialAbilities::Find())
        abilities->CancelAbilities();  // they slow time too
    // Slowly enough to follow, he falls to the floor; in time that creeps at once he would hang above it.
    const Ref<TimeManager> clock = TimeManager::Find();
    // 1.5 seconds at 0.4, then 0.5 at 0.02, both in real time: the offer comes about two seconds
    // from here, however slow the world is.
    if (clock) clock->LerpTimeScaleTo(0.4f);
    co_await RealSeconds(1.5f);
    if (clock) clock->LerpTimeScaleTo(0.02f);
    if (UpgradeManager* const cards = UpgradeManager::Find())
        cards->ShowOverlay(false);  // slow time brings their veil, but he is still to be seen
    co_await RealSeconds(0.5f);
    ShowReviveScreen();
    _afterReviveScreen = StartRoutine(AfterReviveScreen(isIntro));
}

Routine GameOverUI::AfterReviveScreen(bool isIntro) {
    co_await RealSeconds(0.5f);
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->SwitchOffMoves();
    ShowLegacyButtons(isIntro);
}

// In an intro scene he gets restart and quit, and no promotion is saved. Otherwise it is saved
// first, and a custom game brings its own three buttons; a plain run shows none here and merely
// passes the focus to restartButton.
void GameOverUI::ShowLegacyButtons(bool isIntro) {
    const auto show = [](const Ref<Cards>& button) {
        if (button) button->SetActiveAndSwitchOn();
    };
    const auto focus = [](Cards* button) {
        const PauseMenu* const pause = PauseMenu::Find();
        if (button && pause) pause->Focus(&button->Owner());
    };
    Cards* first = restartButton.Get();
    if (isIntro) {
        show(restartButton);
        show(quitButton);
        if (PauseMenuContoller::SeveralPlay()) focus(restartButton.Get());
        return;
    }
    // What he has earned is told, or at least given, when he leaves; also if he first quits the game here.
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) promotion->SavePlayerPromotion();
    if (CustomGameManager::HasInstance()) {
        show(restartCustomGameButton);
        show(mainMenuButton);
        show(restructureCompanyButton);
        first = restartCustomGameButton.Get();
    }
    focus(first);
}

void GameOverUI::ShowReviveScreen() {
    _fall = Fall::Offered;
    hasEnded = true;
    if (gameoverScreen) gameoverScreen->SetActive(true);
    if (btNoContinue) btNoContinue->Owner().SetActive(false);
    ShowPlaceInRace();
    if (_btPay) _btPay->SetInteractable(DataManager::Find() && DataManager::Instance()->Coin() >= RevivalPrice);
    if (_price) _price->SetText("for " + std::to_string(RevivalPrice) + " coins");
    _countdown = StartRoutine(CoundownTime());
    // The way to decline appears after three real seconds; ContinueLogic stops the wait if he is
    // revived sooner.
    _declineLater = Tween::Wait(*this, 3).Unscaled().OnComplete([this] {
        if (btNoContinue) btNoContinue->Owner().SetActive(true);
    });
    if (DataManager::Find())
        FirebaseInit::LogEventParams(KeyEvent::level_fail, KeyParam::level_fail_ingame,
                                     DataManager::Instance()->CurrentLevel());
}

// It is only an addition: whatever is wrong with it, he can still be revived.
void GameOverUI::ShowPlaceInRace() const {
    if (gameoverScreen) try {
            ReviveLeaderboardLine::Show(*gameoverScreen);
        } catch (const std::exception& error) {
            Log::Error(std::string("[WeeklyLeaderboard] ReviveLeaderboardLine.Show loi: ") + error.what());
        }
}

// The last digit is the end: nobody sees it stand.
Routine GameOverUI::CoundownTime() {
    if (_countdownRing) {
        _countdownRing->SetAmount(1);
        Tween::Value(*_countdownRing, &ui::Image::Amount, &ui::Image::SetAmount, 0, RevivalSeconds)
            .Ease(EasingType::Linear)
            .Unscaled();
    }
    // Were RevivalSeconds 3, the digits 3, 2 and 1 would stand a second each and the loop would
    // end on 0, just as the ring runs empty over the same 3 seconds.
    for (int left = RevivalSeconds;; --left) {
        if (textCoundown) textCoundown->SetText(std::to_string(left));
        if (left == 0) break;
        co_await RealSeconds(1);
    }
    // If the offer still stands, this leads through Dismiss to StopClock, which stops this very
    // routine; keep it the last step.
    GameDie();
}

void GameOverUI::StopClock() {
    _countdown.Stop();
    if (_countdownRing) Tween::Stop(*_countdownRing);
}

void GameOverUI::Continue() {
    if (_fall != Fall::Offered) return;
    // Set before the video is asked for, since EndRevivalVideo ignores an answer in any other
    // state. It also bars ContinueCoin, so he cannot pay as well.
    _fall = Fall::WaitsForVideo;
    StopClock();
    FirebaseInit::PostEventCustom("RevivalHeroADS");
    if (!MaxManager::Find()) return EndRevivalVideo(false);
    MaxManager::Instance()->ShowRewardedVideo(*this, &GameOverUI::EndRevivalVideo, "Revival Hero");
}

void GameOverUI::EndRevivalVideo(bool isGranted) {
    // The first answer leaves this state, so a second one can neither revive him again nor dismiss
    // him once he is back.
    if (_fall != Fall::WaitsForVideo) return;
    isGranted ? ContinueLogic() : Dismiss();
}

void GameOverUI::ContinueCoin() {
    DataManager* const profile = DataManager::Find();
    // A balance equal to the price is enough. After paying, ContinueLogic sets _fall to None, so a
    // second press stops here and costs nothing.
    if (_fall != Fall::Offered || !profile || profile->Coin() < RevivalPrice) return;
    profile->SetCoin(profile->Coin() - RevivalPrice);
    ContinueLogic();
    FirebaseInit::PostEventCustom("RevivalHeroCoin");
}

// The common way back after a video, after coins and for a hero healed behind the cards. It undoes
// what GameOverSetup began: pause button, music and the speed of time return, and whatever still
// waits on the offer is stopped.
void GameOverUI::ContinueLogic() {
    _fall = Fall::None;
    StopClock();
    _afterReviveScreen.Stop();  // it would take his moves away
    _declineLater.Stop();
    if (btPause) btPause->SetActive(true);
    if (gameoverScreen) gameoverScreen->SetActive(false);
    if (const Unit* const hero = UnitManager::FindHero()) {
        hero->Health()->RevivalHero();
        hero->Movement()->PlayMovementStateIdle();
    }
    checkRevivalHero = true;
    PlayRevivalSound();
    FunnelAnalytics::Revive();
    if (TimeManager* const clock = TimeManager::Find()) clock->UnfreezeTime();
    if (MusicManager* const music = MusicManager::Find()) music->FadeIn();
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->IsMoveSelectable();
    if (DataManager::Find()) DataManager::Instance()->CountMission(Mission::Revivals);
}

void GameOverUI::PlayRevivalSound() const {
    EffectSoundBankExtenstions::Play(_revivalSound);
}

// ---- the notice, and what the run paid

void GameOverUI::GameDie() {
    // While a video is on its way, or after he is revived, this does nothing.
    if (_fall == Fall::Offered) Dismiss();
}

void GameOverUI::Dismiss() {
    _fall = Fall::Dismissed;
    StopClock();
    if (gameDie) gameDie->SetActive(true);
    if (MusicManager* const music = MusicManager::Find()) music->PlaySting(_lastTune, _lastTuneVolume);
    if (gameoverScreen) gameoverScreen->SetActive(false);
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    // Copied now because CoinRun is set to 0 at the end of this method; the offer and X2Reward
    // work from the copy.
    coinsRunReward = profile->CoinRun();
    if (textCoinsReward) textCoinsReward->SetText("+ " + std::to_string(coinsRunReward));
    // Asked before OfferMultiplier, which sets the sum to 0 in a custom game: there the note stays
    // as it is if he did earn something.
    if (_note && coinsRunReward == 0) _note->SetText(_noteOfNothing);
    OfferMultiplier();
    FunnelAnalytics::LevelEnd(FunnelAnalytics::ResultFail);
    if (!P2PMode::Active && profile->RecordLevel() > 0) profile->SetReturnRecordOffer(1);
    profile->ClearDataNew();
    profile->SetCoinRun(0);
}

const char* GameOverUI::OfferOf(int multiplier) {
    return multiplier == 5 ? "I want x5" : multiplier == 3 ? "I want triple it" : "I want double it";
}

void GameOverUI::OfferMultiplier() {
    if (CustomGameManager::HasInstance()) coinsRunReward = 0;  // they stay in his company
    rewardMultiplier = P2PGame::RewardMultiplier(coinsRunReward);
    if (!btX2Reward) return;
    if (Label* const caption = btX2Reward->GetComponentInChildren<Label>(/*includeInactive*/ true))
        caption->SetText(OfferOf(rewardMultiplier));
    btX2Reward->Owner().SetActive(coinsRunReward > 0);
    btX2Reward->SetInteractable(true);
    _highlight.Stop();
    _highlight = DrawAttentionTo(btX2Reward->Owner());
    if (coinsRunReward <= 0) StartRoutine(CentrePlayAgain());
}

// It stands beside the offer. Without that there is a gap, and whoever turns his phone has it there again.
Routine GameOverUI::CentrePlayAgain() {
    const Ref<SceneObject> button = gameDie ? gameDie->FindChild("Buttons/BT play again") : nullptr;
    constexpr float speed = 1240;  // a quarter of a second for all of the way
    // Arriving does not end the loop, which runs until the button is gone, so a layout that moves
    // it is corrected in the next frames.
    for (; button; co_await NextFrame()) {
        Vec3 place = button->LocalPosition();
        const float most = speed * Time::UnscaledDelta();
        // From x = 300 a frame of 0.02 seconds takes off 24.8 and leaves 275.2. Nearer than one
        // such step, Clamp returns x itself, so the button lands on 0 and does not swing past.
        place.x -= Clamp(place.x, -most, most);
        button->SetLocalPosition(place);
    }
}

Tween GameOverUI::DrawAttentionTo(SceneObject& button) {
    // A loop stopped halfway leaves the button enlarged or tilted, so a new one starts from rest.
    // One round lasts 0.35 + 0.35 + 0.5 + 0.4 = 1.6 seconds.
    button.SetLocalScale(One);
    button.SetLocalRotation(Quat(1, 0, 0, 0));
    return Tween::Sequence(button)
        .Then(Tween::Scale(button, 1.12f, 0.35f))
        .Then(Tween::Scale(button, 1, 0.35f).Ease(EasingType::QuadraticIn))
        .Then(Tween::PunchRotation(button, {0, 0, 6}, 0.5f, 8, 0.5f))
        .Wait(0.4f)
        .Loops(-1)
        .Unscaled();
}

void GameOverUI::CountUp(Label& coins, int from, int to) {
    // The number runs on the label and the punch on its owner, so both are stopped; a punch cut
    // short would leave the scale wrong.
    Tween::Stop(coins);
    Tween::Stop(coins.Owner());
    coins.Owner().SetLocalScale(One);
    Tween::Number(coins, from, to, 0.8f,
                  [&coins](double value) { coins.SetText("+ " + std::to_string(std::lround(value))); })
        .Ease(EasingType::CubicOut)
        .Unscaled();
    Tween::PunchScale(coins.Owner(), Vec3(0.3f), 0.6f, 6, 0.5f).Unscaled();
}

static void Pay(int coins) {
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    profile->SetCoin(DataManager::Sum(profile->Coin(), coins));
    GamePrefs::SavePassThrough();
}

void GameOverUI::X2Reward() {
    if (P2PMode::Active) return P2PGame::RequestDoubleCoins();
    if (coinsRunReward <= 0 || _waitsForReward) return;
    FirebaseInit::PostEventCustom("X2CoinGameDieClick");
    if (!MaxManager::Find()) return;
    _waitsForReward = true;
    // extra is worked out now and held by value, because self may be empty when the reward comes:
    // 100 coins tripled give (3 - 1) * 100 = 200. The second callback clears _waitsForReward,
    // which would otherwise refuse the next press.
    MaxManager::Instance()->ShowRewardedVideo(
        [self = Ref(this), extra = (rewardMultiplier - 1) * coinsRunReward] {
            Pay(extra);  // also who has gone home meanwhile
            if (self) self->ShowMultiplied();
        },
        [self = Ref(this)] {
            if (self) self->_waitsForReward = false;
        },
        "X2 Coin GameDie");
}

void GameOverUI::ShowMultiplied() {
    _waitsForReward = false;
    // At 0 X2Reward returns at once, so the same coins are not multiplied twice. For 100 coins
    // tripled, the text counts from 100 to 300 and the toast names 200.
    const int coins = std::exchange(coinsRunReward, 0);
    const int extra = (rewardMultiplier - 1) * coins;
    if (btX2Reward) {
        _highlight.Stop();
        btX2Reward->Owner().SetLocalScale(One);
        btX2Reward->Owner().SetLocalRotation(Quat(1, 0, 0, 0));
        btX2Reward->SetInteractable(false);
        btX2Reward->Owner().SetActive(false);
        StartRoutine(CentrePlayAgain());
    }
    if (textCoinsReward) CountUp(*textCoinsReward, coins, coins * rewardMultiplier);
    ShowToastReward("You have received +" + std::to_string(extra));
    FirebaseInit::PostEventCustom("X2CoinGameDieSuccess");
}

void GameOverUI::ShowToastReward(const std::string& words) {
    if (!toastReward) return;
    if (textToastReward) textToastReward->SetText(words);
    SceneObject& toast = toastReward->Owner();
    Tween::Complete(toast);  // one that still slides would leave this one beside its place
    toast.SetActive(true);
    toast.SetSiblingIndex(static_cast<int>(toast.Parent()->ChildCount()) - 1);
    // Read after Complete, so it is the true resting place; the toast starts 150 away along y and
    // slides back.
    const float rest = toast.LocalPosition().y;
    toast.SetLocalPosition({toast.LocalPosition().x, rest + 150, toast.LocalPosition().z});
    Tween::Position(toast, Axis::Y, rest, 0.35f).Ease(EasingType::BackOut).Unscaled();
    FadeGroup* const group = toast.GetComponent<FadeGroup>();
    if (!group) return;
    group->SetAlpha(0);
    const auto fade = [group](float to, float seconds) {
        return Tween::Value(
            *group, [](const FadeGroup& each) { return each.alpha; }, &FadeGroup::SetAlpha, to, seconds);
    };
    // Hiding hangs on this fade: after 0.25 + 2.1 + 0.4 = 2.75 seconds the toast is switched off.
    Tween::Sequence(toast).Then(fade(1, 0.25f)).Wait(2.1f).Then(fade(0, 0.4f)).Unscaled().OnComplete([&toast] {
        toast.SetActive(false);
    });
}

// Home and Upgrade call this on the way to the menu. PlayAgain goes by the unlock scene instead
// when something new is there.
static void UnlockWhatIsDue() {
    UnlockManager* const unlocks = UnlockManager::Find();
    if (!unlocks) return;
    unlocks->UnlockArchetypes();
    unlocks->TryUnlockCustomGame(PlayerPromotion::bossesDefeated);
}

void GameOverUI::Home() {
    if (P2PMode::Active) return P2PGame::RequestBackToMenu();
    UnlockWhatIsDue();
    LoadScene::OpenAtFullSpeed(LoadScene::Menu);
    FirebaseInit::PostEventCustom("Home");
}

void GameOverUI::PlayAgain() {
    const UnlockManager* const unlocks = UnlockManager::Find();
    const bool isTold = unlocks && unlocks->CheckIfSomethingNewIsUnlocked() && _sceneUnlock.IsValid();
    const int next = isTold ? Scenes::IndexOf(_sceneUnlock.SceneName()) : LoadScene::GamePlay;
    // Holds the scene's number by value and nothing of this screen, so it can run however late the
    // advertisement ends.
    const auto again = [next] { LoadScene::OpenAtFullSpeed(next); };
    if (MaxManager::Find())
        MaxManager::Instance()->ShowInterstitial(again, "PlayAgain");
    else
        again();
    FirebaseInit::PostEventCustom("PlayAgain");
}

void GameOverUI::Upgrade() {
    UnlockWhatIsDue();
    // Set before the menu loads: MenuPopupCoordinator holds its popup back while this is true, and
    // OnStart clears it for the next run.
    if (DataManager::Find()) DataManager::Instance()->isUpgrade = true;
    LoadScene::OpenAtFullSpeed(LoadScene::Menu);
    FirebaseInit::PostEventCustom("Upgrade");
}

}  // namespace game
