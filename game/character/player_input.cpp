#include "game/character/player_input.h"

#include <initializer_list>

#include "engine/core/log.h"
#include "game/character/control_hero.h"
#include "game/character/hands.h"
#include "game/combat/time_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/player_manager.h"
#include "game/ui/settings/pause_menu.h"

namespace game {

bool PlayerInput::AnyPlayerPressesFire() {
    return std::any_of(_playerInputs.begin(), _playerInputs.end(),
                       [](const Ref<PlayerInput>& input) { return input && input->PressPrimary(); });
}
bool PlayerInput::AnyPlayerPressesSecondaryFire() {
    return std::any_of(_playerInputs.begin(), _playerInputs.end(),
                       [](const Ref<PlayerInput>& input) { return input && input->PressSecondary(); });
}

bool PlayerInput::PressRescue() const {
    return Input::WasPressed(Key::PageUp) && !Input::IsHeld(Key::LeftControl);
}

void PlayerInput::OnCreate() {
    if (!P2PMode::SpawningPuppet) _playerInputs.clear();
}

void PlayerInput::OnStart() {
    TakeController();
    _playerInputs.emplace_back(this);
    _seated.emplace_back(this);
}

void PlayerInput::OnDestroy() {
    for (std::vector<Ref<PlayerInput>>* const list : {&_playerInputs, &_seated})
        std::erase_if(*list, [this](const Ref<PlayerInput>& input) { return !input || input == this; });
}

bool PlayerInput::IsInMenu() {
    const DataManager* const profile = DataManager::Find();
    return profile && profile->currentScence == CurrentScence::Menu;
}

void PlayerInput::ReleaseAll() {
    submit = jump = melee = primary = secondary = left = right = up = down = false;
}

void PlayerInput::OnFrame() {
    steers = 0;
    if (IsInMenu() && !ControlHero::IsMenuFreeRoam) return;
    if (!isControl) {
        ReleaseAll();
        return;
    }
    CharacterInput::OnFrame();
    ReadController();
    ReadKeyboard();
    steers = Pressleft() ? -1 : PressRight() ? 1 : 0;
    KeepAnswersFromFight();
    if (ControlHero* const touch = ControlHero::Instance()) touch->attackPress = 0;
}

static bool IsTimeStanding() {
    const TimeManager* const clock = TimeManager::Find();
    return clock && clock->IsPaused();
}

static bool IsAsked() {
    const PauseMenu* const pause = PauseMenu::Find();
    return UpgradeManager::IsChoosing() || IsTimeStanding() || (pause && pause->isPaused);
}

// What answers a screen is no blow, and no jump as the fight goes on: it may have closed the screen in this frame.
void PlayerInput::KeepAnswersFromFight() {
    const bool wasAsked = std::exchange(_isAsked, IsAsked());
    const bool stood = std::exchange(_isStanding, IsTimeStanding());  // it goes on while cards are still leaving
    if (!wasAsked && !_isAsked) return;
    melee = secondary = primary = false;
    meleeSafety = secondarySafety = primarySafety = jumpSafety = false;
    if (!_isAsked || (stood && !_isStanding)) jump = false;
    // Nobody stops the time of two devices: he would run about while the player chooses.
    if (P2PMode::Active && _isAsked) left = right = up = down = jump = false;
}

// ---- game controller

// His hero and his cursor have the same. Of two players one may hold the other's, since his own was off when he came.
std::shared_ptr<const Controller> PlayerInput::ControllerOf(int player) {
    for (const Ref<PlayerInput>& input : _seated)
        if (input && input->Seat() == player && input->_inputDevice) return input->_inputDevice;
    const Input::Controllers& connected = Input::ConnectedControllers();
    if (player >= std::ssize(connected)) return nullptr;
    const auto isFree = [](const std::shared_ptr<const Controller>& controller) {
        return std::none_of(_seated.begin(), _seated.end(),
                            [&](const Ref<PlayerInput>& input) { return input && input->_inputDevice == controller; });
    };
    const auto own = connected.begin() + player;
    const auto found = isFree(*own) ? own : std::find_if(connected.begin(), connected.end(), isFree);
    return found == connected.end() ? nullptr : *found;
}

// Once he has one he keeps it.
void PlayerInput::TakeController() {
    if (_inputDevice) return;
    _inputDevice = ControllerOf(Seat());
    if (_inputDevice && !isDummy) Log::Info("AddController");
}

void PlayerInput::ReadController() {
    TakeController();  // it may be switched on in the middle of a run
    if (!_inputDevice) return;
    if (!_inputDevice->IsConnected()) {  // pulled out in the middle of a run: nobody must run on for ever
        if (std::exchange(_wasConnected, false)) ReleaseAll();
        return;
    }
    _wasConnected = true;
    const Controller& pad = *_inputDevice;
    const Controller::Stick* const sticks[] = {&pad.LeftStick(), &pad.RightStick(), &pad.Pad()};
    // The first stick that crosses the threshold decides, also when another one is still held.
    const auto follow = [&](bool& button, int axis, float sign) {
        const auto isBeyond = [&](Vec2 value) { return value[axis] * sign > _stickThreshold; };
        for (const Controller::Stick* const stick : sticks)
            if (isBeyond(stick->value) && !isBeyond(stick->previous)) {
                button = true;
                break;
            }
        for (const Controller::Stick* const stick : sticks)
            if (!isBeyond(stick->value) && isBeyond(stick->previous)) {
                button = false;
                break;
            }
    };
    follow(left, 0, -1);
    follow(right, 0, 1);
    follow(down, 1, -1);
    follow(up, 1, 1);

    const auto press = [&](ControllerButton key, std::initializer_list<bool*> buttons) {
        if (pad.WasPressed(key))
            for (bool* const button : buttons) *button = true;
        if (pad.WasReleased(key))
            for (bool* const button : buttons) *button = false;
    };
    press(ControllerButton::Action1, {&jump, &submit});
    press(ControllerButton::Action2, {&melee});
    press(ControllerButton::Action3, {&primary});
    press(ControllerButton::Action4, {&secondary});
}

// ---- keyboard and touch

PlayerInput::Layout PlayerInput::KeyboardLayout() const {
    const PlayerManager* const players = PlayerManager::Find();
    const GameState* const run = GameProgressManager::CurrentGameState();
    const int count = players ? players->totalPlayers : run ? run->NumPlayers() : 1;
    if (_playerNumber == 0 && !isDummy && count >= 2) return Layout::FirstOfTwo;
    if ((_playerNumber != 1 && !isDummy) || (players && count < 2)) return Layout::Alone;
    return Layout::SecondOfTwo;
}

namespace {

struct Keys {
    std::vector<Key> left, right, up, down, strike, slow, use;

    bool WasAnyPressed() const {
        const std::vector<Key>* const all[] = {&left, &right, &up, &down, &strike, &slow, &use};
        return std::any_of(std::begin(all), std::end(all), [](const std::vector<Key>* keys) {
            return std::any_of(keys->begin(), keys->end(), [](Key key) { return Input::WasPressed(key); });
        });
    }
};

// Keys that press buttons together; a touch flag of +1 presses them, -1 lets go. Of both in one frame, letting go wins.
void Follow(const std::vector<Key>& keys, std::initializer_list<bool*> buttons, int* touch = nullptr) {
    const auto set = [&](bool down, bool (*changed)(Key)) {
        if (!(touch && *touch == (down ? 1 : -1)) && std::none_of(keys.begin(), keys.end(), changed)) return;
        for (bool* const button : buttons) *button = down;
        if (touch) *touch = 0;
    };
    set(true, Input::WasPressed);
    set(false, Input::WasReleased);
}

}  // namespace

void PlayerInput::ReadKeyboard() {
    static const Keys ofFirst{{Key::A}, {Key::D}, {Key::W}, {Key::S}, {Key::Space}, {Key::Q}, {Key::E}};
    static const Keys ofSecond{{Key::LeftArrow}, {Key::RightArrow}, {Key::UpArrow}, {Key::DownArrow},
                               {Key::I},         {Key::O},          {Key::Return}};
    static const Keys ofOne{{Key::A, Key::LeftArrow},
                            {Key::D, Key::RightArrow},
                            {Key::W, Key::UpArrow},
                            {Key::S, Key::DownArrow},
                            {Key::Space, Key::Z},
                            {Key::X},
                            {Key::E}};  // chairs, and things to use
    const Layout layout = KeyboardLayout();
    const bool isAlone = layout == Layout::Alone;
    const Keys& keys = isAlone ? ofOne : layout == Layout::FirstOfTwo ? ofFirst : ofSecond;

    ControlHero* const touch = isAlone ? ControlHero::Instance() : nullptr;
    const auto flag = [&](int ControlHero::*which) { return touch ? &(touch->*which) : nullptr; };
    // Up is also the jump on the fighting line: one button too many would be one too many to learn.
    const std::initializer_list<bool*> upOnly = {&up}, upAndJump = {&up, &jump};
    const std::initializer_list<bool*> useOnly = {&melee}, useAndSubmit = {&melee, &submit};
    Follow(keys.left, {&left}, flag(&ControlHero::leftPress));
    Follow(keys.right, {&right}, flag(&ControlHero::rightPress));
    Follow(keys.up, upAndJumpTheSameIfKeyboard ? upAndJump : upOnly, flag(&ControlHero::upPress));
    Follow(keys.down, {&down}, flag(&ControlHero::downPress));
    Follow(keys.strike, {&primary, &submit}, flag(&ControlHero::attackPress));
    Follow(keys.slow, {&secondary});
    if (!IsInMenu() || !Input::WasPressed(Key::E)) Follow(keys.use, isAlone ? useOnly : useAndSubmit);
    if (!isAlone && keys.WasAnyPressed()) Hands::HaveUsedKeysOf(Seat());
}

}  // namespace game
