// What interrupts or ends a run. When the hero has fallen (game_over_ui.cpp): a clock to be revived in, then the notice
// with what the run paid. When he has not (game_over_ui_progress.cpp): the steps from level to level, up to the ending.
#pragma once

#include "engine/audio/audio_clip.h"
#include "engine/core/routine.h"
#include "engine/core/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/rect_transform.h"
#include "game/foundation/scene_reference.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/progression/cards.h"

namespace game {

class EffectSoundBank;

class GameOverUI : public SingletonBehaviour<GameOverUI> {
    DESIGNED(GameOverUI, gameoverScreen, promotionLevel, introScenes, restartButton, restartCustomGameButton,
             restructureCompanyButton, changeCareerButton, mainMenuButton, quitButton, gameDie, gameWin, buyHero,
             popupAlarm, popupRate, popupRateOff, popUpInternet, textFloorWin, textBuyHero, btNoContinue, btNoBuy,
             soundAlarmBoss, _revivalSound, textCoundown, escapeUI, _laterEscapeUIs, textCoinsReward, btX2Reward,
             toastReward, textToastReward, btPause, _storePage, _countdownRing, _btPay, _price, _lastTune,
             _lastTuneVolume, _sceneUnlock, _note, _noteOfNothing)
    OPERATIONS(GameOverUI, Continue, ContinueCoin, GameDie, X2Reward, Home, PlayAgain, Upgrade, OkNotInternet, RateYes,
               RateNo, RateOff, RateX, Buy, NoThank)
public:
    static constexpr int RevivalPrice = 1000;  // coins
    static constexpr int RevivalSeconds = 5;   // to decide; then the run is over

    bool hasEnded = false;          // a revive screen was shown
    bool checkRevivalHero = false;  // and he came back
    int coinsRunReward = 0;         // coins of the ended run that can still be multiplied
    int rewardMultiplier = 2;
    int numNext = 0;  // levels done

    bool IsOpen() const { return _fall != Fall::None || _isLevelDone || _hasEscaped; }  // the run waits, or is over

    // ---- the hero has fallen
    Routine GameOverSetup();
    void Continue();      // a video brings him back
    void ContinueCoin();  // coins do
    void GameDie();
    void X2Reward();
    void Home();
    void PlayAgain();
    void Upgrade();
    void ShowToastReward(const std::string& words);
    void PlayRevivalSound() const;

    // ---- the notice, which a run of two ends with as well; there its buttons ask P2PGame
    const Ref<SceneObject>& GameDieNotice() const { return gameDie; }
    static const char* OfferOf(int multiplier);
    static Tween DrawAttentionTo(SceneObject& button);  // without end
    static void CountUp(Label& coins, int from, int to);

    // ---- the run goes on: the elevator calls the first three
    void GameWin();      // a level is done
    void AlarmBoss();    // on the levels that end with one
    void EscapeLogic();  // the tower is done
    void OkNotInternet();
    void RateYes();
    void RateNo();
    void RateOff();
    void RateX();
    void Buy();
    void NoThank();

    void OnStart() override;

private:
    enum class Fall { None, Dying, Offered, WaitsForVideo, Dismissed };  // of the hero, once a death

    Routine AfterReviveScreen(bool isIntro);
    void ShowReviveScreen();
    void ShowPlaceInRace() const;
    Routine CoundownTime();
    void StopClock();
    void EndRevivalVideo(bool isGranted);
    void ContinueLogic();
    void Dismiss();
    void OfferMultiplier();
    void ShowMultiplied();
    Routine CentrePlayAgain();
    void ShowLegacyButtons(bool isIntro);

    void CustomFloorWin(int floors);
    void Next();
    void NextRate();
    void NextLogic();
    Routine ShowLevelCleared();
    Routine ShowInAppReview();
    void LetTimeGoOn();
    Ref<SceneObject> EndingOfChapter() const;
    void CelebrateLastTower(const Ref<SceneObject>& ending) const;
    Routine Ending();

    Ref<SceneObject> gameoverScreen;
    Ref<Label> promotionLevel;
    std::vector<SceneReference> introScenes;
    Ref<Cards> restartButton, restartCustomGameButton, restructureCompanyButton, changeCareerButton, mainMenuButton,
        quitButton;  // of runs that end on a table of cards
    Ref<SceneObject> gameDie, gameWin, buyHero;
    Ref<SceneObject> popupAlarm;  // its first child blinks
    Ref<SceneObject> popupRate, popupRateOff, popUpInternet;
    Ref<Label> textFloorWin, textBuyHero;
    Ref<Button> btNoContinue, btNoBuy;
    Ref<EffectSoundBank> soundAlarmBoss, _revivalSound;
    Ref<AudioClip> _lastTune;  // of a lost run
    float _lastTuneVolume = 1;
    Ref<Label> textCoundown;
    Ref<ui::Image> _countdownRing;  // what is left of the clock
    Ref<Button> _btPay;
    Ref<Label> _price;                              // on it
    Ref<SceneObject> escapeUI;                      // covers all; its first three children are what is said then
    std::vector<Ref<SceneObject>> _laterEscapeUIs;  // the same at the end of the second chapter, the third, ...
    Ref<Label> textCoinsReward;
    Ref<Label> _note;            // about them
    std::string _noteOfNothing;  // when there are none
    Ref<Button> btX2Reward;
    Ref<RectTransform> toastReward;
    Ref<Label> textToastReward;
    Ref<SceneObject> btPause;
    SceneReference _sceneUnlock;  // tells who is new in his file, before he plays again
    std::string _storePage;       // where players rate the game when the store's own form fails

    Fall _fall = Fall::None;
    RoutineHandle _countdown, _afterReviveScreen;
    Tween _highlight, _declineLater;
    bool _waitsForReward = false;
    bool _isLevelDone = false;  // time waits for what is asked then
    bool _hasEscaped = false;   // from the top of the tower
    int countBuyHero = 0;
};

}  // namespace game
