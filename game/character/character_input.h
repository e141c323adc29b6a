// The virtual buttons of one fighter. A player or an enemy's brain presses them; the controller and the moves read them
// and never know who did, so enemies fight with exactly the same moves as heroes.
#pragma once

#include "game/names.h"

namespace game {

class CharacterInput : public Component {
    DESIGNED(CharacterInput)
public:
    static constexpr int CallOrder = -20;  // before the controllers, so that a press acts in the same frame

    bool left = false, right = false, up = false, down = false;
    bool wasLeft = false, wasRight = false, wasUp = false, wasDown = false;
    bool primary = false, wasPrimary = false;      // attack
    bool secondary = false, wasSecondary = false;  // special ability, ledges
    bool melee = false, wasMelee = false;          // use things
    bool jump = false, wasJump = false;
    bool facingDown = false, wasFacingDown = false;  // aiming, by enemy brains only
    bool facingUp = false, wasFacingUp = false;
    bool primaryFixedUpdate = false, wasPrimaryFixedUpdate = false;  // the same as physics steps see it
    bool secondaryFixedUpdate = false, wasSecondaryFixedUpdate = false;
    bool meleeFixedUpdate = false, wasMeleeFixedUpdate = false;
    bool jumpFixedUpdate = false, wasJumpFixedUpdate = false;
    // Went down since the last physics step: a tap between two steps is not lost.
    bool primarySafety = false, secondarySafety = false, meleeSafety = false, jumpSafety = false;
    bool submit = false, wasSubmit = false;

    bool HoldingLeft() const { return left; }
    bool HoldingRight() const { return right; }
    bool HoldingLeftOrRight() const { return left != right; }                     // both is neither
    Vec2 HeldDirection() const { return {Along(right, left), Along(up, down)}; }  // -1, 0 or 1 on each axis
    bool HoldingUp() const { return up; }
    bool HoldingDown() const { return down; }
    bool HoldingJump() const { return jump; }
    bool HoldingFacingUp() const { return facingUp; }
    bool HoldingFacingDown() const { return facingDown; }
    bool HoldingPrimary() const { return primary; }
    bool HoldingSecondary() const { return secondary; }
    bool HoldingMelee() const { return melee; }

    // In the frame in which the button went down (or up).
    bool PressJump() const { return jump && !wasJump; }
    bool PressPrimary() const { return primary && !wasPrimary; }
    bool PressSecondary() const { return secondary && !wasSecondary; }
    bool PressMelee() const { return melee && !wasMelee; }
    bool PressSubmit() const { return submit && !wasSubmit; }
    bool PressRight() const { return right && !wasRight; }
    bool Pressleft() const { return left && !wasLeft; }
    bool ReleaseMelee() const { return !melee && wasMelee; }

    // In the physics step that first sees it.
    bool PressPrimaryFixedUpdate() const { return primaryFixedUpdate && !wasPrimaryFixedUpdate; }
    bool PressSecondaryFixedUpdate() const { return secondaryFixedUpdate && !wasSecondaryFixedUpdate; }
    bool PressMeleeFixedUpdate() const { return meleeFixedUpdate && !wasMeleeFixedUpdate; }
    bool PressJumpFixedUpdate() const { return jumpFixedUpdate && !wasJumpFixedUpdate; }

    void ClearAttackInput() { primary = wasPrimary = secondary = wasSecondary = false; }
    void ForceUpHolding() { up = true; }
    virtual void SetToPlayingInXYPlane(bool /*isXYPlane*/) {}

    void OnFrame() override;  // whoever presses the buttons runs this first, then writes them
    void OnPhysicsStep() override;

private:
    static float Along(bool plus, bool minus) { return (plus ? 1.0f : 0.0f) - (minus ? 1.0f : 0.0f); }
};

}  // namespace game
