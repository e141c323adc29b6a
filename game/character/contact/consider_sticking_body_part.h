// A part of an enemy that may stick to a wall it hits: surely while glue is on it, by chance while he is stunned.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;
class Unit;

class ConsiderStickingBodyPart : public Component {
    DESIGNED(ConsiderStickingBodyPart, _chanceToStick, _stickSound)
public:
    void GuaranteeSticking();  // glue has hit it
    void BecomeLessSticky(float reduceSpeed);

    void OnStart() override;
    void OnContactBegin(const Contact& contact) override;

private:
    bool Sticks(const Contact& contact) const;

    float _chanceToStick = 0.66f;
    Ref<EffectSoundBank> _stickSound;

    Ref<Unit> _unit;
    Ref<RigidBody> _rigidbody;
    bool _isCoveredInGlue = false;
    bool _originalLadderClimb = false;  // what his brain was allowed before the glue
};

}  // namespace game
