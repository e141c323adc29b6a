/*
 * Remembers the buttons of the previous frame and physics step, which is how the header's Press
 * questions tell a new press from a held button.
 */
#include "game/character/character_input.h"

namespace game {

void CharacterInput::OnFrame() {
    // Must come before the old values are overwritten below, or no press would be noticed.
    primarySafety |= primary && !wasPrimary;
    secondarySafety |= secondary && !wasSecondary;
    meleeSafety |= melee && !wasMelee;
    jumpSafety |= jump && !wasJump;

    wasLeft = left;
    wasRight = right;
    wasUp = up;
    wasDown = down;
    wasPrimary = primary;
    wasSecondary = secondary;
    wasMelee = melee;
    wasJump = jump;
    wasFacingDown = facingDown;
    wasFacingUp = facingUp;
    wasSubmit = submit;
}

void CharacterInput::OnPhysicsStep() {
    const auto latch = [](bool& now, bool& before, bool& safety, bool held) {
        before = now;
        now = safety || held;
        // Used up by one step: a button already let go reads as released in the next.
        safety = false;
    };
    latch(primaryFixedUpdate, wasPrimaryFixedUpdate, primarySafety, primary);
    latch(secondaryFixedUpdate, wasSecondaryFixedUpdate, secondarySafety, secondary);
    latch(meleeFixedUpdate, wasMeleeFixedUpdate, meleeSafety, melee);
    latch(jumpFixedUpdate, wasJumpFixedUpdate, jumpSafety, jump);
}

}  // namespace game
