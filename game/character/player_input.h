// The buttons of a hero, pressed by a game controller, the keyboard and the touch controls at once; the last to change
// a button wins. Buttons change only when a key or stick does, so what was held through an attack stays released after
// it.
#pragma once

#include "engine/input/input.h"
#include "game/character/character_input.h"

namespace game {

class PlayerInput : public CharacterInput {
    DESIGNED(PlayerInput, _playerNumber, isDummy, upAndJumpTheSameIfKeyboard)
public:
    int _playerNumber = 0;                    // 0 the first local player, 1 the second
    bool isDummy = false;                     // takes the second controller
    bool upAndJumpTheSameIfKeyboard = false;  // on the fighting line; into the depth, up walks
    bool isControl = true;                    // false: the hero is busy with an attack and hears nothing
    int steers = 0;  // -1 and 1: has just pressed left or right, also where his hero must stand still

    static bool AnyPlayerPressesFire();
    static bool AnyPlayerPressesSecondaryFire();
    // What the first player (0) or the second steers with, or would if he came now. It may be unplugged.
    static std::shared_ptr<const Controller> ControllerOf(int player);

    void SetToPlayingInXYPlane(bool isXYPlane) override { upAndJumpTheSameIfKeyboard = isXYPlane; }
    bool PressRescue() const;  // a key for who hangs in a floor

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    enum class Layout { FirstOfTwo, Alone, SecondOfTwo };
    Layout KeyboardLayout() const;
    static bool IsInMenu();
    void ReleaseAll();
    void KeepAnswersFromFight();
    int Seat() const { return isDummy ? 1 : _playerNumber; }
    void TakeController();
    void ReadController();
    void ReadKeyboard();

    inline static std::vector<Ref<PlayerInput>> _playerInputs;
    inline static std::vector<Ref<PlayerInput>> _seated;  // all; the other list begins anew with each
    static constexpr float _stickThreshold = 0.5f;

    std::shared_ptr<const Controller> _inputDevice;
    bool _wasConnected = false;
    bool _isAsked = false;     // a screen waits for his answer
    bool _isStanding = false;  // the time
};

}  // namespace game
