// What an event of a clip hands to the animation-event receiver: one record for everybody whose clips name it. Each
// operation reads only the fields that it needs.
#pragma once

#include "engine/core/asset.h"
#include "game/character/place/snap_axis.h"

namespace game {

class CharacterMovementState;
class DamageData;
class EffectSoundBank;

class AnimationMessageData : public Asset {
    DESIGNED(AnimationMessageData, force, instantForce, forwardForce, speed, time, range, size, multiplier, count,
             direction, offset, sound, playMovementState, specialMovementState, damageData, damageDataSpecial,
             specialEffect, extraSpecialEffect, isVocalEffect, snapAxises, spawnObject)
public:
    Vec3 force = Zero;         // over `time`; x forwards
    Vec3 instantForce = Zero;  // a change of speed at once; x forwards
    float forwardForce = 0;
    float speed = 0;
    float time = 0;
    float range = 0;
    float size = 0;
    float multiplier = 1;
    int count = 0;
    Vec3 direction = Zero;
    Vec3 offset = Zero;  // of the point that is pushed, in the body's own space
    Ref<EffectSoundBank> sound;
    Ref<CharacterMovementState> playMovementState, specialMovementState;
    Ref<DamageData> damageData, damageDataSpecial;
    bool specialEffect = false, extraSpecialEffect = false;
    bool isVocalEffect = false;
    std::vector<SnapAxis> snapAxises;
    Ref<Template> spawnObject;
};

class AnimationMessageForcesData : public Asset {
    DESIGNED(AnimationMessageForcesData, legForcesM, armsForcesM, facingForcesM, uprightForcesM)
public:
    float legForcesM = 1, armsForcesM = 1, facingForcesM = 1, uprightForcesM = 1;  // only the arms' is used yet
};

}  // namespace game
