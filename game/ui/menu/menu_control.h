// The main menu: what the player has, and the way into a run, which his hero walks: to the elevator, and up.
#pragma once

#include "engine/core/routine.h"
#include "engine/core/tween.h"
#include "engine/render/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/known.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class EffectSoundBank;

class MenuControl : public Component, public Known<MenuControl> {  // none outside the menu
    DESIGNED(MenuControl, character, btTap, camera, PopupSetting, _hoverOverSound, textCoin, textHammer, textLevelHero,
             overlay, posEffectReward, avatar, iconReward, UIall, btView, textHero, directionalLight, hero, btChap2,
             btTogether, companyLock, wayToJobFair)
    OPERATIONS(MenuControl, TapToPlay, PlayTogether, OpenCompanies, ShowProfile, ShowLevel, HideUI, SettingOn,
               SettingOff, ClickBtChap)
public:
    Ref<SceneObject> posEffectReward;  // coins and hammers fly there
    std::vector<Ref<ui::Image>> iconReward;

    void TapToPlay();
    void PlayTogether();   // two at this device
    void OpenCompanies();  // games of his own, once he has earned them
    void ShowProfile();    // who he is among others
    void ShowLevel();      // what the level that he has reached is good for
    void HideUI(bool b);   // to look at the office
    void SettingOn();
    void SettingOff();
    void ClickBtChap();

    void SetAvatarHero();
    void TakeKeys();           // they begin at the button to play
    void LoadGameplayScene();  // once a visit, whoever asks
    void ArmEnterWatchdog();   // whatever keeps the hero, the run begins within three seconds
    bool IsSceneLoadRequested() const { return _sceneRequested; }
    const Ref<CharacterMovement>& Character() const { return character; }
    const Ref<Camera>& Eye() const { return camera; }

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    static constexpr float ElevatorArriveTolerance = 0.35f, MaxTimeToReachElevator = 3;

    void PoseStage();
    void ShowCompanyLock();
    void WalkToElevator();
    void Press(int direction);
    void Tap();
    Routine EnterElevator();
    Routine Watch();
    void TapToPlayAnimation(float t);
    void SetTextCoin(int t);
    void SetTextHammer(int t);
    void CountTo(const Ref<Label>& label, int& shown, int to, const std::string& unit);

    Ref<CharacterMovement> character;
    Ref<Button> btTap, btChap2;
    Ref<Button> btTogether;         // there while there are keys or a controller for two
    Ref<SceneObject> companyLock;   // on the button to his companies; tells what opens it
    Ref<SceneObject> wayToJobFair;  // there for who has come up once: first he finds out what a job is
    Ref<Camera> camera;
    Ref<SceneObject> PopupSetting;
    Ref<EffectSoundBank> _hoverOverSound;
    Ref<Label> textCoin, textHammer, textLevelHero;
    Ref<SceneObject> overlay;  // nothing else can be pressed once he is on his way
    Ref<ui::Image> avatar;
    Ref<SceneObject> UIall, btView, textHero, directionalLight, hero;

    float _elevatorStopX = 0;
    int _walkToElevatorDirection = 0;
    bool tap = false;  // he is on his way to the elevator
    bool _isTogether = false;
    bool _sceneRequested = false;
    RoutineHandle _enterWatchdog, _entering;
    int myScore = 0, myScore1 = 0;
};

}  // namespace game
