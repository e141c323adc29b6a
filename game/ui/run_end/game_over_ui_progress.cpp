/*
 * Takes a run from one finished level to the next and closes it when the tower is done. GameWin
 * freezes the clock, then Next and NextRate decide whether a panel is put up; the answers lead to
 * NextLogic, RateOff by way of a second panel if there is one. NextLogic lets time go on and
 * either shows the level sign or starts the ending. EscapeLogic is open to callers outside as
 * well, so _hasEscaped lets just the first call start Ending. Custom games and runs of two leave
 * GameWin early and are asked nothing.
 */
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/services/device.h"
#include "engine/services/store_review.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/image.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/unit_manager.h"
#include "game/combat/time_manager.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/link/p2p_launcher.h"
#include "game/coop/p2p_mode.h"
#include "game/customgame/custom_game_manager.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/meta/heroes/switch_hero_control.h"
#include "game/online/firebase_init.h"
#include "game/online/funnel_analytics.h"
#include "game/online/max_manager.h"
#include "game/online/record_banner.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/ui/hud/hud_holder.h"
#include "game/ui/load_scene.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/story/victory_screen.h"
#include "game/ui/widgets/popup.h"

namespace game {

static void SetShown(const Ref<SceneObject>& thing, bool isShown) {
    if (thing) thing->SetActive(isShown);
}

// Null when there is no hero or he has no such component, so callers test the result.
static SwitchHeroControl* LookOfHero() {
    const Unit* const hero = UnitManager::FindHero();
    return hero ? hero->GetComponentInChildren<SwitchHeroControl>() : nullptr;
}

// ---- a level is done

// A player's game has floors but no levels: nothing is asked or reported in between.
void GameOverUI::CustomFloorWin(int floors) {
    if (floors == 0) return;  // he comes from the lobby
    if (textFloorWin) textFloorWin->SetText("Floor " + std::to_string(floors) + " cleaned");
    StartRoutine(ShowLevelCleared());
}

void GameOverUI::GameWin() {
    // Tested before the profile is looked at: a custom game neither counts levels nor freezes the
    // clock.
    if (const CustomGameManager* const games = CustomGameManager::Find()) return CustomFloorWin(games->FloorsDone());
    const DataManager* const profile = DataManager::Find();
    if (P2PMode::Active || !profile) return;
    const int level = profile->CurrentLevel();
    if (SwitchHeroControl* const look = LookOfHero()) look->ReturnHero();  // who was only tried goes
    // A level is three floors, so level 4 reads "Floor 12 cleaned".
    if (textFloorWin) textFloorWin->SetText("Floor " + std::to_string(3 * level) + " cleaned");
    ++numNext;
    FirebaseInit::LogEventParams(KeyEvent::level_pass, KeyParam::level_pass_ingame, level);
    FunnelAnalytics::LevelEnd(FunnelAnalytics::ResultWin);
    // The next level starts in the reports as soon as this one ends, except after the last: with a
    // CountFloor of 30, level 30 reports its end alone.
    if (level < profile->CountFloor) FunnelAnalytics::LevelStart();
    if (MaxManager::Find()) {
        MaxManager::Instance()->BrandEvent("level_achieved", std::to_string(level));
        if (level == 5) MaxManager::Instance()->BrandEvent("level_5_pass");
    }
    // Stands below the reports, so a second level finished while a panel is open is still counted
    // and logged, but does not freeze the clock again. One unfreeze is then enough.
    if (std::exchange(_isLevelDone, true)) return;  // what is asked at the moment lets both levels go on
    // Must come before Next, which can run straight through to NextLogic and unfreeze the clock
    // within the same call.
    if (TimeManager* const clock = TimeManager::Find()) clock->FreezeTime();
    Next();
}

// Does nothing to the clock unless GameWin froze it, so NoThank can call it at any time. The flag
// is cleared first, even when there is no clock.
void GameOverUI::LetTimeGoOn() {
    TimeManager* const clock = TimeManager::Find();
    if (std::exchange(_isLevelDone, false) && clock) clock->UnfreezeTime();
}

void GameOverUI::Next() {
    const bool hasRemovedAds = DataManager::Instance()->RemoveADS() == 1;
    const bool hasInternet = Device::Get().IsOnline();
    Log::Info("[RATE] Next() - CurrentLevel=" + std::to_string(DataManager::Instance()->CurrentLevel()) +
              ", hasRemovedAds=" + (hasRemovedAds ? "True" : "False") +
              ", hasInternet=" + (hasInternet ? "True" : "False"));
    // A player who removed the ads may play offline. Without a panel the run must go on too, for
    // no button would be there to end the freeze.
    if (hasRemovedAds || hasInternet || !popUpInternet) {
        NextRate();
    } else {
        Log::Info("[RATE] Showing popUpInternet - no internet connection");
        RecordBanner::MakeWay();
        popUpInternet->SetActive(true);
    }
    FirebaseInit::PostEventCustom("NextLevel");
}

// Goes to NextLogic and not to NextRate: whoever was told about the connection is not asked for a
// rating on the same level.
void GameOverUI::OkNotInternet() {
    SetShown(popUpInternet, false);
    NextLogic();
}

void GameOverUI::NextRate() {
    const int level = DataManager::Instance()->CurrentLevel(), rate = DataManager::Instance()->Rate();
    const bool isRateFloor = level == 5 || level == 15 || level == 30;
    Log::Info("[RATE] NextRate() - CurrentLevel=" + std::to_string(level) + ", Rate=" + std::to_string(rate) +
              ", isRateFloor=" + (isRateFloor ? "True" : "False"));
    // RateYes and RateOff both store 5, so it means "do not ask again", whichever was tapped.
    // RateNo stores nothing: who declines on level 5 is asked again on level 15.
    constexpr int answered = 5;
    const bool hasStore = StoreReview::Get().HasForm();
    // One missing condition is enough to go on at once. Otherwise the clock stays frozen until a
    // button of the panel is tapped.
    if (!isRateFloor || rate == answered || !popupRate || !hasStore) return NextLogic();
    Log::Info("[RATE] Showing popupRate");
    RecordBanner::MakeWay();
    popupRate->SetActive(true);
}

void GameOverUI::RateYes() {
    Log::Info("[RATE] RateYes() tapped");
    DataManager::Instance()->SetRate(5);
    SetShown(popupRate, false);
    // The run goes on without waiting for the store; the review routine follows by itself.
    NextLogic();
    FirebaseInit::PostEventCustom("RateYes");
    StartRoutine(ShowInAppReview());
}

void GameOverUI::RateNo() {
    Log::Info("[RATE] RateNo() tapped - Rate khong doi, co the hoi lai o moc floor tiep theo");
    SetShown(popupRate, false);
    NextLogic();
    FirebaseInit::PostEventCustom("RateNo");
}

void GameOverUI::RateOff() {
    Log::Info("[RATE] RateOff() tapped - Rate set to 5, popup se khong hien lai nua");
    SetShown(popupRate, false);
    FirebaseInit::PostEventCustom("RateOFF");
    DataManager::Instance()->SetRate(5);
    // With a second panel the clock stays frozen until RateX closes it; without one the run goes
    // on from here.
    if (!popupRateOff) return NextLogic();
    popupRateOff->SetActive(true);
}

void GameOverUI::RateX() {
    SetShown(popupRateOff, false);
    NextLogic();
}

// A flow that ran counts as done. When it fails, the store's page serves.
Routine GameOverUI::ShowInAppReview() {
    // Shared by the callbacks and this routine, as the store answers in a later frame or at once.
    // No value means that it has not answered yet.
    const auto answer = std::make_shared<std::optional<std::string>>();
    const auto take = [answer](std::string error) { *answer = std::move(error); };
    const auto hasAnswer = [answer] { return answer->has_value(); };
    // Reads the answer without a test, so it may be called only once hasAnswer is true. On an
    // error it opens the store page, if one is set, and returns true.
    const auto failed = [this, answer](const std::string& step) {
        Log::Info("[RATE] " + step + " finished - Error=" + (**answer == "" ? "NoError" : **answer));
        if (**answer == "") return false;
        Log::Info("[RATE] " + step + " failed -> fallback to market:// URL");
        if (!_storePage.empty()) StoreReview::Get().OpenPage(_storePage);
        return true;
    };
    Log::Info("[RATE] ShowInAppReview() - requesting review flow");
    StoreReview::Get().RequestFlow(take);
    co_await Until(hasAnswer);
    if (failed("RequestReviewFlow")) co_return;
    Log::Info("[RATE] Launching review flow");
    // The answer to the request has to go first, or the second wait would end at once and take it
    // for the answer to the launch.
    answer->reset();
    StoreReview::Get().LaunchFlow(take);
    co_await Until(hasAnswer);
    failed("LaunchReviewFlow");
}

void GameOverUI::NextLogic() {
    LetTimeGoOn();
    // The level just done counts: with a CountFloor of 30, level 29 gets the sign and level 30 the
    // ending.
    if (DataManager::Instance()->CurrentLevel() >= DataManager::Instance()->CountFloor) {
        Log::Error("end game");
        return EscapeLogic();
    }
    if (!RecordBanner::IsShown()) StartRoutine(ShowLevelCleared());  // it says the same, and more
}

// In real time: a break or a promotion may follow at once, and the sign would stand behind it all the while.
Routine GameOverUI::ShowLevelCleared() {
    if (!gameWin) co_return;
    gameWin->SetActive(true);
    co_await RealSeconds(1.6f);
    if (auto* const sign = gameWin->GetComponent<Popup>()) sign->SetActive(false);
}

// A promotion stops the time, and its cards want to be read.
static Routine EndAlarm(Ref<SceneObject> alarm) {
    const auto areCardsShown = [] {
        const UpgradeManager* const upgrades = UpgradeManager::Find();
        return upgrades && !upgrades->currentUpgradesList.empty();
    };
    // Waits two seconds at most, less if cards appear. Unscaled time keeps it counting while a
    // promotion holds the clock still.
    for (float time = 0; time < 2 && !areCardsShown(); time += Time::UnscaledDelta()) co_await NextFrame();
    // The panel may have been destroyed during the wait.
    if (!alarm) co_return;
    // AlarmBoss starts the blinking and leaves it running, so it is stopped here before the panel
    // is hidden.
    if (ui::Image* const light = alarm->Child(0).GetComponent<ui::Image>()) Tween::Stop(*light);
    alarm->SetActive(false);
}

void GameOverUI::AlarmBoss() {
    // Rings when the current level is 4, 9, 14 and so on: the remainder by 5 has to be 4.
    if (!popupAlarm || !DataManager::Find() || DataManager::Instance()->CurrentLevel() % 5 != 4) return;
    EffectSoundBankExtenstions::Play(soundAlarmBoss);
    RecordBanner::MakeWay();
    SetShown(gameWin, false);
    popupAlarm->SetActive(true);
    ui::Image* const light = popupAlarm->Child(0).GetComponent<ui::Image>();
    if (light) {
        // Back to full white first: an earlier alarm may have been stopped half way through a
        // blink, and the new one has to start from an alpha of 1.
        light->SetColour({1, 1, 1, 1});
        Tween::Value(*light, &ui::Image::Alpha, &ui::Image::SetAlpha, 0, 0.3f).Yoyo();
    }
    StartRoutine(EndAlarm(popupAlarm));
}

// ---- the tower is done

void GameOverUI::EscapeLogic() {
    if (!std::exchange(_hasEscaped, true)) StartRoutine(Ending());
}

// Chapters count from zero. Chapter 0 takes escapeUI, chapter 1 the first of the later ones; with
// two of those, chapter 3 falls back to escapeUI, as does a missing profile.
Ref<SceneObject> GameOverUI::EndingOfChapter() const {
    const size_t chapter = DataManager::Find() ? static_cast<size_t>(DataManager::Instance()->CurrentChap()) : 0;
    return chapter >= 1 && chapter <= _laterEscapeUIs.size() ? _laterEscapeUIs[chapter - 1] : escapeUI;
}

// Two devices begin a run of their own in each chapter: it is no part of anybody's career.
static bool IsLastOfCareer() {
    // With three chapters the last one is number 2.
    return !P2PMode::Active && DataManager::Find() &&
           DataManager::Instance()->CurrentChap() == DataManager::ChapterCount - 1;
}

// The cover darkens for 2 seconds, then three captions take 2 seconds each, so the way out is
// chosen after about 8. A run of two goes on to its next chapter or to the menu, a last tower to
// the victory screen, any other to the menu.
Routine GameOverUI::Ending() {
    FunnelAnalytics::LevelEnd(FunnelAnalytics::ResultWin);
    UnlockManager* const unlocks = UnlockManager::Find();
    if (unlocks && IsLastOfCareer()) unlocks->UnlockTrophy();  // not every winner waits until he is asked what is next
    if (CameraFloorMovement* const movement = CameraFloorMovement::Find()) movement->_cameraOffset = -12;
    const Ref<SceneObject> ending = EndingOfChapter();
    if (ending) {
        ending->SetActive(true);
        if (ui::Image* const cover = ending->GetComponent<ui::Image>())
            Tween::Value(*cover, &ui::Image::Alpha, &ui::Image::SetAlpha, 1, 2);
    }
    CallAfter(1.5f, [] { RecordBanner::MakeWay(); });  // for the first caption
    co_await Seconds(2);
    constexpr size_t captions = 3;
    for (size_t i = 0; i < captions; ++i) {
        // A missing caption leaves an empty reference, and its two seconds pass all the same, so
        // the pace does not depend on the scene.
        const Ref<SceneObject> caption =
            ending && i < ending->ChildCount() ? Ref(ending->Child(i)) : Ref<SceneObject>();
        if (caption) caption->SetActive(true);
        co_await Seconds(1);
        // Each caption stands for a second and fades during the next, so it is gone when the
        // following one appears.
        if (FadeGroup* const whole = caption ? caption->GetComponent<FadeGroup>() : nullptr)
            Tween::Value(
                *whole, [](const FadeGroup& group) { return group.alpha; }, &FadeGroup::SetAlpha, 0.0f, 1);
        co_await Seconds(1);
    }
    // Leaves before the profile is cleared below, so a run of two does not end the player's own
    // career run.
    if (P2PMode::Active) {
        if (!P2PGame::TryFinishChapter()) P2PLauncher::ExitToMenu();
        co_return;
    }
    // Worked out before ClearDataEndGame, because it depends on the chapter in the profile.
    const bool isLastTower = IsLastOfCareer();
    if (DataManager* const profile = DataManager::Find()) {
        profile->ClearDataEndGame();
        profile->showPopup = 0;
    }
    if (isLastTower && VictoryScreen::Find())
        CelebrateLastTower(ending);
    else
        LoadScene::Open(LoadScene::Menu);
}

// All of them are done: the cover lifts, the camera leaves the roof behind, and he is asked what he wants next.
void GameOverUI::CelebrateLastTower(const Ref<SceneObject>& ending) const {
    if (CameraFloorMovement* const movement = CameraFloorMovement::Find()) {
        SceneObject& rig = movement->Owner();
        rig.SetPosition(rig.Position() + Up * 12.0f);  // where it was before the ending
    }
    if (HUDHolder* const holder = HUDHolder::Find()) holder->QuickHide();
    // The lift takes two unscaled seconds, and the ending is switched off only when it can no
    // longer be seen through. The victory starts below without waiting for that.
    if (ui::Image* const cover = ending ? ending->GetComponent<ui::Image>() : nullptr)
        Tween::Value(*cover, &ui::Image::Alpha, &ui::Image::SetAlpha, 0, 2).Unscaled().OnComplete([ending] {
            ending->SetActive(false);
        });
    VictoryScreen::Instance()->StartVictory();
}

// ---- another hero for two videos

void GameOverUI::Buy() {
    FirebaseInit::PostEventCustom("BuyHeroClick");
    if (!MaxManager::Find()) return;
    // The video ends later, when this object may be gone, so the callback holds a reference and
    // tests it.
    MaxManager::Instance()->ShowRewardedVideo(
        [self = Ref(this)] {
            if (!self) return;
            constexpr int videos = 2;
            // The first video makes the count 1, shows "1/2" and leaves the offer open. The second
            // makes it 2, which brings the hero and closes the offer.
            if (++self->countBuyHero < videos) {
                if (self->textBuyHero) self->textBuyHero->SetText(std::to_string(self->countBuyHero) + "/2");
                return;
            }
            if (SwitchHeroControl* const look = LookOfHero()) look->SetHero(1, /*isTrial*/ false, /*isMain*/ false);
            // Closes the offer after a purchase too, since the clock and the end of the tower need
            // the same care.
            self->NoThank();
        },
        {}, "Buy Hero");
}

void GameOverUI::NoThank() {
    LetTimeGoOn();
    SetShown(buyHero, false);
    FirebaseInit::PostEventCustom("NoBuyHeroClick");
    DataManager* const profile = DataManager::Find();
    // Below the last level the run simply goes on. From the last level on, the profile is cleared
    // and the menu opens without the captions of Ending.
    if (!profile || profile->CurrentLevel() < profile->CountFloor) return;
    Log::Error("end game");
    profile->ClearDataEndGame();
    LoadScene::Open(LoadScene::Menu);
}

}  // namespace game
