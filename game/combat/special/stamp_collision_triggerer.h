// Put on the left lower leg by a clip: the first ground that it meets within its short life shakes whoever stands near.
#pragma once

#include "engine/core/per_program.h"
#include "engine/physics/contact.h"
#include "game/names.h"

namespace game {

class AnimationMessageData;
class DamageData;
class EffectSoundBank;
class Unit;

class StampCollisionTriggerer : public Component {
    DESIGNED(StampCollisionTriggerer, _life, _xRange, _sound, _damageData)
public:
    void Setup(Unit& unit, const AnimationMessageData& data);

    void OnStart() override;
    void OnFrame() override;
    void OnContactBegin(const Contact& contact) override { Touch(contact); }
    void OnContactStay(const Contact& contact) override { Touch(contact); }

private:
    void Touch(const Contact& contact);
    void Stamp(Vec3 point);
    void Recoil() const;

    float _life = 0.3f;
    float _xRange = 2;
    Ref<EffectSoundBank> _sound;
    Ref<DamageData> _damageData;  // none: they are only thrown over
    Ref<Unit> _unit;

    inline static PerProgram<double> _lastStampTime{-10};  // of all fighters: several limbs make one stamp
};

}  // namespace game
