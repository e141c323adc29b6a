// What the two slams have in common: loose things on the storey jump, and victims are knocked up from below.
#pragma once

#include "engine/physics/contact.h"
#include "game/character/unit.h"

namespace game {

struct GroundSlam {
    // Where the first contact is, at the victim's x.
    static void Knock(Unit& victim, Unit& owner, Vec3 contactPoint, float up, float amount, float stunTime);
    // Each loose body in the box once, away from the owner.
    static void ThrowLooseThings(const Unit& owner, float centreX, float halfWidth, float up);
};

}  // namespace game
