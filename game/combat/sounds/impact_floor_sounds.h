// A part of a fighter, above all the head, that strikes the floor: heard, and after a hard landing thrown back up and
// bleeding. While it is fragile any landing is a hard one, and the first costs health.
#pragma once

#include "engine/physics/contact.h"
#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class ImpactSoundBank;
class Unit;

class ImpactFloorSounds : public Component {
    DESIGNED(ImpactFloorSounds, impactSounds, impactHardSounds, impactDamageSounds)
public:
    void BecomeFragile();
    bool IsFragile() const;

    void OnCreate() override;
    void OnContactBegin(const Contact& contact) override;

private:
    bool IsDodging() const;
    void LandHard(const ContactPoint& ground, float speed);
    void Hurt(const ContactPoint& ground);

    Ref<ImpactSoundBank> impactSounds;
    Ref<ImpactSoundBank> impactHardSounds;    // the least speed it is heard at makes a landing a hard one
    Ref<ImpactSoundBank> impactDamageSounds;  // while it is fragile

    Ref<RigidBody> _rigidbody;
    Ref<Unit> _unit;
    double _lastDustTime = 0;
    static constexpr double LongAgo = -3;  // before the program's start: game time counts from there
    double _fragileTime = LongAgo;
};

}  // namespace game
