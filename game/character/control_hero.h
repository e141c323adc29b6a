// The touch controls of a scene. They press no buttons themselves: they leave flags that the lone player's input reads
// once a frame.
#pragma once

#include "engine/core/per_program.h"
#include "game/names.h"

namespace game {

class ControlHero : public Component {
    DESIGNED(ControlHero, effectL, effectR, effectT, effectB)
    OPERATIONS(ControlHero, AttackDown, AttackUp, UpDown, UpUp, DownDown, DownUp, LeftDown, LeftUp, RightDown, RightUp,
               ChangeJoy, RestartScene, TestDoor)
public:
    static ControlHero* Instance() { return _instance.Get(); }  // of the newest scene; none without touch controls
    inline static PerProgram<bool> IsMenuFreeRoam;              // the hero may walk about in the menu

    int attackPress = 0, upPress = 0, downPress = 0, rightPress = 0,
        leftPress = 0;  // +1 pressed, -1 released, 0 nothing new

    void AttackDown() { attackPress = 1; }
    void AttackUp() { attackPress = -1; }
    void UpDown() { Press(upPress, effectT, true); }
    void UpUp() { Press(upPress, effectT, false); }
    void DownDown() { Press(downPress, effectB, true); }
    void DownUp() { Press(downPress, effectB, false); }
    void LeftDown() { Press(leftPress, effectL, true); }
    void LeftUp() { Press(leftPress, effectL, false); }
    void RightDown() { Press(rightPress, effectR, true); }
    void RightUp() { Press(rightPress, effectR, false); }
    void ChangeJoy();                        // lets go of everything
    void ControlJoyStick(float x, float y);  // where the knob is, in canvas units from its centre
    void RestartScene();
    void TestDoor();  // opens the elevator nearby, for who tries a level

    void OnCreate() override;
    void OnAfterFrame() override;

private:
    static void Press(int& flag, const Ref<SceneObject>& effect, bool down);

    inline static Ref<ControlHero> _instance;
    Ref<SceneObject> effectL, effectR, effectT, effectB;  // lit while their direction is pressed
    Ref<SceneObject> _joystickRoot, _attackButton;
    bool _isHidden = false;  // for who plays with keys
};

}  // namespace game
