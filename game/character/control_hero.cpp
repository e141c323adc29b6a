#include "game/character/control_hero.h"

#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "game/foundation/device_platform.h"
#include "game/progression/experience.h"
#include "game/progression/pause_menu_contoller.h"

namespace game {

void ControlHero::OnCreate() {
    _instance = this;
    _joystickRoot = Owner().FindChild("joystick");
    _attackButton = Owner().FindChild("Button attack");
}

void ControlHero::Press(int& flag, const Ref<SceneObject>& effect, bool down) {
    flag = down ? 1 : -1;
    if (effect) effect->SetActive(down);
}

void ControlHero::ChangeJoy() {
    UpUp();
    DownUp();
    LeftUp();
    RightUp();
}

void ControlHero::ControlJoyStick(float x, float y) {
    if (std::fabs(x) < 10 && std::fabs(y) < 10) return;  // near the middle the last directions stay
    ChangeJoy();
    // Two directions, unless one of them is clearly meant.
    const bool alsoX = std::fabs(y) < 1.2f * std::fabs(x), alsoY = std::fabs(x) < 1.2f * std::fabs(y);
    if (alsoX) x > 0 ? RightDown() : LeftDown();
    if (alsoY) y > 0 ? UpDown() : DownDown();
}

void ControlHero::RestartScene() {
    Scenes::Load(0);
    Time::SetScale(1);
}

void ControlHero::TestDoor() {
    if (Experience* const experience = Experience::Find()) experience->RevealLevelExit();
}

// Two players at this device have keys or controllers: a thumb would steer neither.
void ControlHero::OnAfterFrame() {
    const bool isOfNoUse = DevicePlatform::IsDesktopMode() || PauseMenuContoller::SeveralPlay();
    const bool comesBack = _isHidden && !isOfNoUse;
    if (isOfNoUse && !_isHidden) {  // nobody would hear of it when a thumb on them goes
        AttackUp();
        ChangeJoy();
    }
    _isHidden = isOfNoUse;
    if (!isOfNoUse && !comesBack) return;  // others may hide them then
    for (const Ref<SceneObject>& control : {_joystickRoot, _attackButton})
        if (control && control->IsActive() != comesBack) control->SetActive(comesBack);
}

}  // namespace game
