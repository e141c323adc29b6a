// The player walks his hero about in the lobby while the menu's buttons are away, and with a keyboard into the
// elevator. The first time he is told how.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/rect_transform.h"
#include "game/names.h"
#include "game/ui/speech/how_to_play_assets.h"

namespace game {

class CharacterInput;
class CharacterMovement;
class CharacterPhysics;
class ChatBubble;
class Elevator;
class MenuControl;

class MenuFreeRoam : public Component {
    DESIGNED(MenuFreeRoam)
public:
    static constexpr int CallOrder = -10;  // after the hero's input, before he follows it

    static void Attach(MenuControl& menu);  // once a visit
    static void SetFreeRoam(bool freeRoam);
    static bool IsActive();
    static bool IsRiding() { return _instance && _instance->_entering; }  // the run begins: there is no way back
    static bool PushHeroIntoElevator();                                   // false: nobody is there to push
    static void ResetViewHintSeenFlag();                                  // for who tests it

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    static constexpr float TriggerHalfWidth = 1.4f;  // to either side of the door's middle
    static constexpr const char* EnterHintMessage = "Press \"E\" to enter the elevator";
    static constexpr float DoorCloseDelay = 0.4f;
    static constexpr float ElevatorInnerZ = 3.2f;
    static constexpr float CameraRiseDelay = 0.5f, TimeToLoadScene = 1.3f;
    static constexpr const char* DesktopViewHintText = "Press A and D to move and explore";
    static constexpr const char* MobileViewHintText = "Use the joystick to move around and explore";

    void Setup(MenuControl& menu);
    void Begin();
    void End();
    void StopHero();
    void StayInPicture() const;

    // ---- the elevator
    void FindElevator();
    float DoorX() const;
    void UpdateZone();
    void EnterZone();
    void LeaveZone();
    Routine RideElevator();
    void PrepareHeroForElevator();

    // ---- what helps
    void SuppressNavigation();
    void RestoreNavigation();
    void BorrowJoystick();
    void ShowJoystick(bool isShown);
    void ShowViewHint();
    void HideViewHint();
    Routine ViewHint();

    inline static Ref<MenuFreeRoam> _instance;
    Ref<MenuControl> _menu;
    Ref<CharacterMovement> _hero;
    Ref<CharacterInput> _input;
    Ref<CharacterPhysics> _physics;
    Ref<Elevator> _elevator;
    Ref<SceneObject> _hintAnchor;  // where one enters it
    bool _freeRoam = false;
    bool _inElevatorZone = false;
    bool _entering = false;  // on his way up; there is none back
    bool _uiNavigationSuppressed = false, _navigationWasEnabled = true;
    Ref<RectTransform> _menuJoystickRoot;  // out of a run's display
    bool _joystickSetupAttempted = false;
    Ref<HowToPlayAssets> _hintAssets;
    Ref<ChatBubble> _viewHintBubble;
    RoutineHandle _viewHintRoutine;
};

}  // namespace game
