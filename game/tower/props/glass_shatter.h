// A pane of glass, held by a joint, that bursts into its shards when it is hit or pulled out.
#pragma once

#include "engine/physics/joint.h"
#include "engine/physics/rigid_body.h"
#include "game/names.h"
#include "game/tower/props/i_damageable_prop.h"

namespace game {

class EffectSoundBank;

class GlassShatter : public Component, public IDamageableProp {
    DESIGNED(GlassShatter, piecesObject, hinge, _shardsAffectDistM, _shardsSpinM, _randomForceM, _jointDelay,
             _shatterSound)
public:
    int P2PId = -1;  // the same on both devices of a co-op run

    void TakeDamage(Damage& damage) override;
    void BreakRemote(Vec3 collisionVelocity);  // on the other device
    void ShatterGlass();

    void OnCreate() override;
    void OnFrame() override;
    void OnContactBegin(const Contact& contact) override;
    void OnJointBreak(float) override { _isTornOut = true; }
    void OnPhysicsStep() override;

private:
    void NoteHit(Vec3 point, Vec3 velocity);
    void Release(SceneObject& shard, Vec3 velocity) const;

    Ref<SceneObject> piecesObject;  // its children are the shards
    Ref<Joint> hinge;
    float _shardsAffectDistM = 1, _shardsSpinM = 1, _randomForceM = 1;
    float _jointDelay = 0.3f;   // it hangs still for so long: a new room trembles
    float _jointStrength = 10;  // what pulls harder breaks it out; the joint says how much
    Ref<EffectSoundBank> _shatterSound;

    Ref<RigidBody> _rigidbody;
    Vec3 _collisionPoint = Zero, _collisionVelocity = Zero;  // of the last hit
    float _collisionSpeed = 0;
    bool _hasCollided = false;
    bool _isTornOut = false, _hasShattered = false;
};

}  // namespace game
