#include "game/ui/menu/menu_free_roam.h"

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/core/tween.h"
#include "engine/input/input.h"
#include "engine/physics/rigid_body.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/control_hero.h"
#include "game/foundation/device_platform.h"
#include "game/online/firebase_init.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_key_hint.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/floors/level_generator.h"
#include "game/ui/flow/load_scene.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/speech/chat_bubble.h"

namespace game {

void MenuFreeRoam::Attach(MenuControl& menu) {
    if (_instance) return;
    MenuFreeRoam& walk = SceneObject::Create("Menu Free Roam").AddComponent<MenuFreeRoam>();
    walk._menu = &menu;
    walk._hero = menu.Character();
    if (!walk._hero) return;
    walk._input = walk._hero->Input();
    walk._physics = walk._hero->CharacterPhysics();
}

void MenuFreeRoam::OnCreate() {
    if (_instance)
        Destroy(&Owner());
    else
        _instance = this;
}

void MenuFreeRoam::OnDestroy() {
    if (_instance != this) return;
    _instance = nullptr;
    SetNavigationSuppressed(false);
    if (_viewHintBubble) Destroy(&_viewHintBubble->Owner());
}

// ---- on and off

void MenuFreeRoam::SetFreeRoam(bool freeRoam) {
    if (!_instance || _instance->_freeRoam == freeRoam) return;
    _instance->_freeRoam = freeRoam;
    freeRoam ? _instance->TurnOn() : _instance->TurnOff();
}

void MenuFreeRoam::TurnOn() {
    SetNavigationSuppressed(true);
    StandStill();
    SetJoystickShown(true);
    ConsiderViewHint();
}

void MenuFreeRoam::TurnOff() {
    if (_inElevatorZone) LeaveZone();
    SetNavigationSuppressed(false);
    StandStill();
    SetJoystickShown(false);
    HideViewHint();
}

// Keys and controllers move the hero, not the selection.
void MenuFreeRoam::SetNavigationSuppressed(bool isSuppressed) {
    if (_uiNavigationSuppressed == isSuppressed) return;
    _uiNavigationSuppressed = isSuppressed;
    if (!isSuppressed) return EventSystem::SetNavigating(_navigationWasEnabled);
    _navigationWasEnabled = EventSystem::IsNavigating();
    EventSystem::SetNavigating(false);
    EventSystem::Select(nullptr);
}

static void LetGo(CharacterInput& input) {
    using In = CharacterInput;
    static constexpr bool In::*Flags[] = {
        &In::left,         &In::right,           &In::up,          &In::down,       &In::wasLeft,   &In::wasRight,
        &In::wasUp,        &In::wasDown,         &In::primary,     &In::wasPrimary, &In::secondary, &In::wasSecondary,
        &In::melee,        &In::wasMelee,        &In::jump,        &In::wasJump,    &In::submit,    &In::wasSubmit,
        &In::primarySafety, &In::secondarySafety, &In::meleeSafety, &In::jumpSafety};
    for (bool In::*const flag : Flags) input.*flag = false;
}

void MenuFreeRoam::StandStill() {
    if (_input) LetGo(*_input);
    if (_hero) _hero->PlayIdleState();
}

// ---- the elevator

Elevator* MenuFreeRoam::Elevator() {
    if (LevelGenerator::HasInstance()) {
        const std::vector<Ref<FloorHolder>>& floors = LevelGenerator::Instance()->Floors();
        if (!floors.empty() && floors[0] && floors[0]->Elevator()) return floors[0]->Elevator();
    }
    return Scenes::Find<game::Elevator>();  // the lobby may stand there without a tower above it
}

SceneObject* MenuFreeRoam::FindHintAnchor() {
    if (_hintAnchor) return _hintAnchor.Get();
    game::Elevator* const elevator = Elevator();
    if (!elevator) return nullptr;
    _hintAnchor = elevator->EnterElevatorTrigger() ? elevator->EnterElevatorTrigger() : Ref(&elevator->Owner());
    return _hintAnchor.Get();
}

float MenuFreeRoam::HeroX() const {
    return _hero->Torso() ? _hero->Torso()->Owner().Position().x : _hero->Owner().Position().x;
}

float MenuFreeRoam::DoorX() {
    const SceneObject* const anchor = FindHintAnchor();
    return anchor ? anchor->Position().x : HeroX();
}

void MenuFreeRoam::OnFrame() {
    if (!_hero || !_input) return;
    if (_freeRoam && !_entering)
        UpdateZone();
    else if (_inElevatorZone)
        LeaveZone();
}

void MenuFreeRoam::UpdateZone() {
    const bool isInside = std::fabs(HeroX() - DoorX()) <= TriggerHalfWidth;
    if (isInside && !_inElevatorZone) EnterZone();
    if (!isInside && _inElevatorZone) LeaveZone();
    if (isInside && Input::WasPressed(Key::E)) StartRoutine(RideElevator());
}

void MenuFreeRoam::EnterZone() {
    _inElevatorZone = true;
    game::Elevator* const elevator = Elevator();
    if (!elevator) return;
    elevator->HoldDoorsOpen(true);
    if (DevicePlatform::IsDesktopMode()) ElevatorEnterKeyHint::ShowFor(FindHintAnchor(), EnterHintMessage);
}

void MenuFreeRoam::LeaveZone() {
    _inElevatorZone = false;
    game::Elevator* const elevator = Elevator();
    if (!elevator) return;
    elevator->CloseDoors(DoorCloseDelay);
    ElevatorEnterKeyHint::HideFor(FindHintAnchor());
}

Routine MenuFreeRoam::RideElevator() {
    _inElevatorZone = false;
    _entering = true;
    if (_menu) _menu->ArmEnterWatchdog();
    LetGo(*_input);
    ElevatorEnterKeyHint::HideFor(FindHintAnchor());
    if (DataManager::instance) DataManager::instance->SetupPassive();
    PrepareHeroForElevator();
    if (game::Elevator* const elevator = Elevator()) elevator->CloseDoors(0.1f);
    const Ref<Camera> camera = _menu ? _menu->MenuCamera() : nullptr;
    co_await Seconds(CameraRiseDelay);
    if (camera) {
        Tween::Stop(camera->Owner());
        Tween::Position(camera->Owner(), Axis::Y, camera->Owner().LocalPosition().y + 1, 0.5f);
    }
    FirebaseInit::PostEventCustom("EnterElevatorMenu");
    co_await Seconds(TimeToLoadScene);
    if (_menu)
        _menu->LoadGameplayScene();
    else
        LoadScene::Open(LoadScene::GamePlay);
}

bool MenuFreeRoam::PushHeroIntoElevator() {
    if (!_instance || !_instance->_hero) return false;
    _instance->PrepareHeroForElevator();
    return true;
}

// He stands before the middle of the door, and then in the car: behind it, where he could not walk.
void MenuFreeRoam::PrepareHeroForElevator() {
    _hero->PlayIdleState();
    RigidBody* const body = _hero->Torso().Get();
    SceneObject& root = _hero->Owner();
    if (body) body->SetVelocity({0, body->Velocity().y, body->Velocity().z});
    const float doorX = DoorX(), aside = doorX - HeroX();
    if (std::fabs(aside) >= 0.001f) root.SetPosition(root.Position() + Right * aside);
    if (_physics) _physics->SetLegCorrection(true, doorX);
    const float inwards = ElevatorInnerZ - (body ? body->Owner().Position().z : root.Position().z);
    if (_physics)
        _physics->TeleportPosition(Forward * inwards);
    else
        root.SetPosition(root.Position() + Forward * inwards);
}

// ---- the stick of touch devices is the one of the fight

void MenuFreeRoam::BorrowJoystick() {
    if (std::exchange(_joystickSetupAttempted, true)) return;
    ControlHero* const controls = ControlHero::Instance();
    if (!controls)
        return Log::Warning(
            "[MenuFreeRoam] Khong tim thay ControlHero - HUD gameplay chua duoc PlayerManager.SetUpUI() tao trong scene "
            "menu.");
    SceneObject* const joystick = controls->Owner().FindChild("joystick");
    if (!joystick)
        return Log::Warning(
            "[MenuFreeRoam] ControlHero khong co con 'joystick' - cau truc HUD gameplay co the da doi.");
    ui::Canvas* const canvas = _menu ? _menu->GetComponentInParents<ui::Canvas>() : nullptr;
    if (!canvas)
        return Log::Warning("[MenuFreeRoam] Khong tim thay Canvas cua menu de dua joystick vao.");
    joystick->SetParent(&canvas->Owner(), /*keepWorldPlace*/ false);
    _menuJoystickRoot = joystick;
    joystick->SetActive(false);
}

void MenuFreeRoam::SetJoystickShown(bool isShown) {
    if (!DevicePlatform::IsTouchDevice()) return;
    if (isShown) BorrowJoystick();
    if (_menuJoystickRoot) _menuJoystickRoot->SetActive(isShown);
    if (!isShown && ControlHero::Instance()) ControlHero::Instance()->ChangeJoy();
}

// ---- how to walk, said once for all

void MenuFreeRoam::ResetViewHintSeenFlag() {
    GamePrefs::DeleteKey(ViewHintSeenKey);
    GamePrefs::Save();
}

void MenuFreeRoam::ConsiderViewHint() {
    if (GamePrefs::GetInt(ViewHintSeenKey) != 0) return;
    GamePrefs::SetInt(ViewHintSeenKey, 1);
    GamePrefs::Save();
    if (!_hintAssets) _hintAssets = Assets::Find<HowToPlayAssets>("HowToPlayAssets");
    if (!_hintAssets || !_hintAssets->chatBubbleBackground)
        return Log::Warning(
            "[MenuFreeRoam] Thieu Resources/HowToPlayAssets.asset hoac sprite 'bg chat' - bo qua goi y nut View.");
    if (!_viewHintBubble) _viewHintBubble = ChatBubble::Create("Menu View Hint Bubble", _hintAssets);
    HideViewHint();
    _viewHintRoutine = StartRoutine(ViewHint());
}

Routine MenuFreeRoam::ViewHint() {
    const bool isTouch = DevicePlatform::IsTouchDevice();
    RectTransform* const stick = _menuJoystickRoot ? _menuJoystickRoot->GetComponent<RectTransform>() : nullptr;
    if (isTouch && stick)
        _viewHintBubble->ShowAboveRect(stick);
    else
        _viewHintBubble->ShowAbovePlayer([hero = _hero] { return hero.Get(); });
    _typing = StartRoutine(_viewHintBubble->TypeText(isTouch ? MobileViewHintText : DesktopViewHintText));
    while (_typing.IsRunning()) co_await NextFrame();
    while (_freeRoam && _input && !(_input->left || _input->right || _input->up || _input->down)) co_await NextFrame();
    _viewHintBubble->Hide();
}

void MenuFreeRoam::HideViewHint() {
    _viewHintRoutine.Stop();
    _typing.Stop();
    if (_viewHintBubble) _viewHintBubble->Hide();
}

}  // namespace game
