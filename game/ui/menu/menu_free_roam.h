// The hero walks about in the lobby while the menu is out of the way, and may take the elevator into a run from there.
// The menu makes it; there is one.
#pragma once

#include "engine/core/routine.h"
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
    static constexpr float TriggerHalfWidth = 1.4f;  // how far beside the door one still enters
    static constexpr const char* EnterHintMessage = "Press \"E\" to enter the elevator";
    static constexpr const char* ViewHintSeenKey = "HasSeenMenuViewHint";

    static void Attach(MenuControl& menu);
    static void SetFreeRoam(bool freeRoam);
    static bool IsActive() { return _instance && _instance->_freeRoam; }
    static bool PushHeroIntoElevator();  // false: nobody is there to push
    static void ResetViewHintSeenFlag();
    static game::Elevator* Elevator();  // the one that leads into a run; none in a menu without a tower

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    static constexpr float DoorCloseDelay = 0.4f, ElevatorInnerZ = 3.2f, CameraRiseDelay = 0.5f, TimeToLoadScene = 1.3f;
    static constexpr const char* DesktopViewHintText = "Press A and D to move and explore";
    static constexpr const char* MobileViewHintText = "Use the joystick to move around and explore";

    void TurnOn();
    void TurnOff();
    void SetNavigationSuppressed(bool isSuppressed);
    void StandStill();

    void UpdateZone();
    void EnterZone();
    void LeaveZone();
    float HeroX() const;
    float DoorX();
    SceneObject* FindHintAnchor();
    Routine RideElevator();
    void PrepareHeroForElevator();

    void BorrowJoystick();
    void SetJoystickShown(bool isShown);
    void ConsiderViewHint();
    Routine ViewHint();
    void HideViewHint();

    inline static Ref<MenuFreeRoam> _instance;
    Ref<MenuControl> _menu;
    Ref<CharacterMovement> _hero;
    Ref<CharacterInput> _input;
    Ref<CharacterPhysics> _physics;
    Ref<SceneObject> _hintAnchor;
    bool _freeRoam = false, _inElevatorZone = false, _entering = false;
    bool _uiNavigationSuppressed = false, _navigationWasEnabled = true;
    Ref<SceneObject> _menuJoystickRoot;
    bool _joystickSetupAttempted = false;
    Ref<HowToPlayAssets> _hintAssets;
    Ref<ChatBubble> _viewHintBubble;
    RoutineHandle _viewHintRoutine, _typing;
};

}  // namespace game
