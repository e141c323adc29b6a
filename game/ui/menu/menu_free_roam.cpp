/*
 * Lets the player walk the lobby himself and take the elevator from there. MenuControl attaches
 * the one instance and switches it on and off; Begin takes keys and selection away from the
 * buttons, and End gives them back. While it is on, each frame keeps the hero in the picture,
 * follows whether he stands at the door and starts the ride once the hint there is answered. The
 * ride is one way: _entering blocks any further switch, and MenuControl, with its watchdog, loads
 * the scene.
 */
#include "game/ui/menu/menu_free_roam.h"

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/core/tween.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/ui/event_system.h"
#include "engine/ui/screen_shape.h"
#include "engine/window/screen.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/control_hero.h"
#include "game/character/hands.h"
#include "game/character/unit.h"
#include "game/foundation/device_platform.h"
#include "game/online/firebase_init.h"
#include "game/online/modal_banner_guard.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_key_hint.h"
#include "game/ui/load_scene.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/speech/chat_bubble.h"
#include "game/ui/story/change_scene_after_walking.h"

namespace game {

void MenuFreeRoam::Attach(MenuControl& menu) {
    if (_instance) return;
    SceneObject::Create("Menu Free Roam").AddComponent<MenuFreeRoam>().Setup(menu);
}

void MenuFreeRoam::SetFreeRoam(bool freeRoam) {
    // A call that changes nothing is dropped, so Begin and End take turns and neither runs twice
    // in a row.
    if (!_instance || _instance->_entering || _instance->_freeRoam == freeRoam) return;
    _instance->_freeRoam = freeRoam;
    ControlHero::IsMenuFreeRoam = freeRoam;
    freeRoam ? _instance->Begin() : _instance->End();
}

bool MenuFreeRoam::IsActive() {
    return _instance && _instance->_freeRoam;
}

bool MenuFreeRoam::PushHeroIntoElevator() {
    // False tells the caller to put the hero inside by himself.
    if (!_instance || !_instance->_hero) return false;
    _instance->PrepareHeroForElevator();
    return true;
}

void MenuFreeRoam::ResetViewHintSeenFlag() {
    GamePrefs::DeleteKey(SavedKeys::menuViewHintSeen);
    GamePrefs::Save();
}

void MenuFreeRoam::OnCreate() {
    if (_instance) return Destroy(&Owner());
    _instance = this;
}

void MenuFreeRoam::Setup(MenuControl& menu) {
    _menu = menu;
    _hero = menu.Character();
    // Without a hero the other two stay empty as well, and OnFrame does nothing.
    if (!_hero) return;
    _input = _hero->Input();
    _physics = _hero->CharacterPhysics();
}

void MenuFreeRoam::OnDestroy() {
    // A duplicate that OnCreate has turned away ends here too, and must not clear what the living
    // one has set.
    if (_instance != this) return;
    _instance = nullptr;
    // It is static and would outlast the menu.
    ControlHero::IsMenuFreeRoam = false;
    RestoreNavigation();
    if (_viewHintBubble) Destroy(&_viewHintBubble->Owner());
}

// ---- the walk

void MenuFreeRoam::Begin() {
    SuppressNavigation();
    StopHero();
    // Before the hint, which on a touch device is shown above the stick if there is one.
    ShowJoystick(true);
    ShowViewHint();
}

void MenuFreeRoam::End() {
    LeaveZone();
    RestoreNavigation();
    StopHero();
    ShowJoystick(false);
    HideViewHint();
}

// Clears the was and safety flags along with the buttons, so that nothing of an earlier press is
// left over.
static void ReleaseEverything(CharacterInput& input) {
    for (bool* const button : {&input.left,          &input.right,           &input.up,          &input.down,
                               &input.primary,       &input.secondary,       &input.melee,       &input.jump,
                               &input.wasLeft,       &input.wasRight,        &input.wasUp,       &input.wasDown,
                               &input.wasPrimary,    &input.wasSecondary,    &input.wasMelee,    &input.wasJump,
                               &input.primarySafety, &input.secondarySafety, &input.meleeSafety, &input.jumpSafety,
                               &input.submit,        &input.wasSubmit})
        *button = false;
}

void MenuFreeRoam::StopHero() {
    if (_input) ReleaseEverything(*_input);
    if (_hero) _hero->PlayMovementStateIdle();
}

void MenuFreeRoam::OnFrame() {
    if (!_hero || !_input) return;
    // Harmless to repeat each frame: LeaveZone acts only if he was in the zone, and the ride has
    // cleared that already.
    if (!_freeRoam || _entering) return LeaveZone();
    StayInPicture();
    UpdateZone();
    const bool isReading = ModalBannerGuard::Depth() > 0;  // the board of the week, say
    if (_inElevatorZone && !isReading && ElevatorEnterKeyHint::IsAnswered()) StartRoutine(RideElevator());
}

// The lobby is wider than what one sees of it, and the menu's camera follows nobody. On the right lies the job fair,
// for those who may go there.
void MenuFreeRoam::StayInPicture() const {
    const Camera* const eye = Camera::Main();
    if (!eye) return;
    // As a share of the screen's width: at pixel 96 of 1920 he is at 0.05, inside the margin of
    // 0.06, and can go no further left. Only that one direction is taken, so he can always turn
    // back.
    const float place = eye->WorldToScreen(_hero->Unit()->Position()).x / static_cast<float>(Screen::Size().x);
    constexpr float margin = 0.06f;
    if (place < margin) _input->left = false;
    if (place > 1 - margin && !Scenes::Find<ChangeSceneAfterWalking>()) _input->right = false;
}

// ---- the elevator

void MenuFreeRoam::FindElevator() {
    if (_elevator) return;
    _elevator = Scenes::Find<Elevator>();
    if (!_elevator) return;
    // Both the door's x and the place of the hint come from this anchor; the elevator itself
    // stands in where it has no trigger.
    _hintAnchor = _elevator->EnterElevatorTrigger();
    if (!_hintAnchor) _hintAnchor = _elevator->Owner();
}

static float HeroX(const CharacterMovement& hero) {
    return hero.Unit() ? hero.Unit()->Position().x : hero.Owner().Position().x;
}

float MenuFreeRoam::DoorX() const {
    // Without an anchor the door counts as being where he stands, so PrepareHeroForElevator finds
    // no way to go sideways and moves him in depth only.
    return _hintAnchor ? _hintAnchor->Position().x : HeroX(*_hero);
}

void MenuFreeRoam::UpdateZone() {
    FindElevator();
    const bool isInside = _elevator && std::fabs(HeroX(*_hero) - DoorX()) <= TriggerHalfWidth;
    // Only a change counts, or the doors would be held and the hint shown anew each frame.
    if (isInside == _inElevatorZone) return;
    isInside ? EnterZone() : LeaveZone();
}

void MenuFreeRoam::EnterZone() {
    _inElevatorZone = true;
    _elevator->HoldDoorsOpen(/*isPlayer*/ true);
    // Elsewhere the doors open all the same; only the hint with the key is left out.
    if (!DevicePlatform::IsDesktopMode()) return;
    HideViewHint();  // he knows how to walk, and the next one would lie over it
    ElevatorEnterKeyHint::ShowFor(_hintAnchor.Get(), EnterHintMessage);
}

void MenuFreeRoam::LeaveZone() {
    // The exchange makes a second call do nothing, so the doors are told to close once for each
    // visit.
    if (!std::exchange(_inElevatorZone, false) || !_elevator) return;
    _elevator->CloseDoors(DoorCloseDelay);
    ElevatorEnterKeyHint::HideFor(_hintAnchor.Get());
}

Routine MenuFreeRoam::RideElevator() {
    // Cleared here and not through LeaveZone, which would tell the doors to close with its own
    // delay besides the quick closing below.
    _inElevatorZone = false;
    _entering = true;
    ControlHero::IsMenuFreeRoam = false;  // who still holds a key would walk out again
    // From here on the run begins even if the ride gets stuck.
    if (_menu) _menu->ArmEnterWatchdog();
    ReleaseEverything(*_input);
    ElevatorEnterKeyHint::HideFor(_hintAnchor.Get());
    PrepareHeroForElevator();
    _elevator->CloseDoors(0.1f);
    co_await Seconds(CameraRiseDelay);
    if (Camera* const eye = _menu ? _menu->Eye().Get() : nullptr) {
        Tween::Stop(eye->Owner());
        Tween::Position(eye->Owner(), Axis::Y, 1, 0.5f).Relative();
    }
    FirebaseInit::PostEventCustom("EnterElevatorMenu");
    co_await Seconds(TimeToLoadScene);
    // Looked at again, as the menu may have gone during the waits. Its own way is preferred, since
    // its flag stops a second load.
    if (_menu)
        _menu->LoadGameplayScene();
    else
        LoadScene::Open(LoadScene::GamePlay);
}

void MenuFreeRoam::PrepareHeroForElevator() {
    // MenuControl can get here through PushHeroIntoElevator without any walk, when nobody has
    // looked for the elevator yet.
    FindElevator();
    _hero->PlayMovementStateIdle();
    RigidBody* const body = _hero->Torso().Get();
    // Only the sideways speed goes, or he would slide away from the door; a fall continues.
    if (body) body->SetVelocity({0, body->Velocity().y, body->Velocity().z});
    SceneObject& root = _hero->Owner();
    const float doorX = DoorX(), way = doorX - HeroX(*_hero);
    // The root moves by the difference and not to the door itself, as the hero's body may be away
    // from it: root at 2, hero at 2.5 and door at 6 make a way of 3.5, which puts the root at 5.5
    // and the hero at 6.
    if (std::fabs(way) >= 0.001f) root.SetPosition(root.Position() + Right * way);
    const float deeper = ElevatorInnerZ - (body ? body->Owner().Position().z : root.Position().z);
    if (!_physics) return root.SetPosition(root.Position() + Forward * deeper);
    _physics->SetLegCorrection(true, doorX);
    // Given as an offset, like the step without physics above. Its x is 0 because the root has
    // already moved sideways.
    _physics->TeleportPosition({0, 0, deeper}, /*stopMotion*/ true);
}

// ---- keys and controllers move the hero, not the selection

void MenuFreeRoam::SuppressNavigation() {
    // A second call must not read the state again: it would remember the false set here, and
    // RestoreNavigation would never turn it back on.
    if (std::exchange(_uiNavigationSuppressed, true)) return;
    _navigationWasEnabled = EventSystem::IsNavigating();
    EventSystem::SetNavigating(false);
    EventSystem::Select(nullptr);
}

void MenuFreeRoam::RestoreNavigation() {
    // Both End and OnDestroy call this; without a SuppressNavigation before it, nothing is
    // touched.
    if (std::exchange(_uiNavigationSuppressed, false)) EventSystem::SetNavigating(_navigationWasEnabled);
}

// ---- the stick, for who has no keys

void MenuFreeRoam::BorrowJoystick() {
    // One attempt only, whether it works or not, so a missing part is logged once and not at each
    // walk.
    if (std::exchange(_joystickSetupAttempted, true)) return;
    const ControlHero* const display = ControlHero::Instance();
    if (!display)
        return Log::Warning(
            "[MenuFreeRoam] Khong tim thay ControlHero - HUD gameplay chua duoc "
            "PlayerManager.SetUpUI() tao trong scene menu.");
    SceneObject* const stick = display->Owner().FindChild("joystick");
    if (!stick)
        return Log::Warning(
            "[MenuFreeRoam] ControlHero khong co con 'joystick' - cau truc HUD gameplay co the da doi.");
    ui::Canvas* const sheet = _menu ? _menu->GetComponentInParents<ui::Canvas>() : nullptr;
    if (!sheet) return Log::Warning("[MenuFreeRoam] Khong tim thay Canvas cua menu de dua joystick vao.");
    SceneObject& area = SceneObject::Create("Joystick Area", &sheet->Owner());  // its last child: on top of all
    RectTransform::Of(area).Stretch();
    area.AddComponent<SafeArea>().Fit();  // as in a run: no notch covers it
    // Keeps its local numbers, so that it lies in the new area as it lay in the old parent.
    stick->SetParent(&area, /*keepWorldPlace*/ false);
    _menuJoystickRoot = RectTransform::Of(*stick);
    stick->SetActive(false);
}

void MenuFreeRoam::ShowJoystick(bool isShown) {
    if (isShown && DevicePlatform::IsTouchDevice()) BorrowJoystick();
    if (_menuJoystickRoot) _menuJoystickRoot->Owner().SetActive(isShown && DevicePlatform::IsTouchDevice());
    if (!isShown && ControlHero::Instance()) ControlHero::Instance()->ChangeJoy();
}

// ---- the hint, once in the life of an installation

void MenuFreeRoam::ShowViewHint() {
    if (GamePrefs::GetInt(SavedKeys::menuViewHintSeen) != 0) return;
    GamePrefs::SetInt(SavedKeys::menuViewHintSeen, 1);
    GamePrefs::Save();
    if (!_hintAssets) _hintAssets = Assets::Find<HowToPlayAssets>("HowToPlayAssets");
    if (!_hintAssets || !_hintAssets->chatBubbleBackground)
        return Log::Warning(
            "[MenuFreeRoam] Thieu Resources/HowToPlayAssets.asset hoac sprite 'bg chat' - bo qua goi y nut View.");
    if (!_viewHintBubble) _viewHintBubble = ChatBubble::Create("Menu View Hint Bubble", _hintAssets);
    // After ResetViewHintSeenFlag the hint can come a second time: the bubble is used again, and
    // the older routine must not hide it.
    _viewHintRoutine.Stop();
    _viewHintRoutine = StartRoutine(ViewHint());
}

Routine MenuFreeRoam::ViewHint() {
    const bool isTouch = DevicePlatform::IsTouchDevice();
    // The bubble may ask for the hero after this component has gone, hence the Ref in the function
    // and not a bare pointer.
    if (isTouch && _menuJoystickRoot)
        _viewHintBubble->ShowAboveRect(_menuJoystickRoot);
    else
        _viewHintBubble->ShowAbovePlayer([self = Ref(this)] { return self ? self->_hero.Get() : nullptr; });
    const char* said = nullptr;
    do {  // his controller may fall asleep meanwhile
        const char* const hint = isTouch || Hands::AreOnController(0) ? MobileViewHintText : DesktopViewHintText;
        // Compares addresses, not letters; the null at the start makes the first pass type. Later
        // passes type only when the hint has changed. His movement is looked at once the text is
        // complete, so a step taken while it is being typed does not cut it off.
        if (std::exchange(said, hint) != hint) co_await _viewHintBubble->TypeText(hint);
        co_await NextFrame();
    } while (_freeRoam && _input && !_input->left && !_input->right && !_input->up && !_input->down);
    _viewHintBubble->Hide();
}

void MenuFreeRoam::HideViewHint() {
    // A stopped routine never reaches its own Hide, so the bubble is hidden here.
    _viewHintRoutine.Stop();
    if (_viewHintBubble) _viewHintBubble->Hide();
}

}  // namespace game
