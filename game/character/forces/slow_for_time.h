// Brake one kind of a body's motion for a while, then remove themselves.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class SlowForTime : public Component {
    DESIGNED(SlowForTime, _time, _slowM)
public:
    void OnCreate() override;
    void OnPhysicsStep() override;

protected:
    template <class Kind>
    static void Start(SceneObject& object, float time, float m) {
        SlowForTime& slow = object.AddComponent<Kind>();
        slow._time = time;
        slow._slowM = m;
    }
    virtual void Brake(RigidBody& body, float factor) = 0;

private:
    float _time = 0.3f;
    float _slowM = 20;  // the share of the speed lost a second
    Ref<RigidBody> _rigidbody;
};

class SlowXForTime : public SlowForTime {
public:
    static void Slow(SceneObject& object, float time, float m) { Start<SlowXForTime>(object, time, m); }

private:
    void Brake(RigidBody& body, float factor) override;
};

class SlowAngularVelocityForTime : public SlowForTime {
public:
    static void Slow(SceneObject& object, float time, float m) { Start<SlowAngularVelocityForTime>(object, time, m); }

private:
    void Brake(RigidBody& body, float factor) override;
};

}  // namespace game
