// A loudspeaker that throbs and hops to its music.
#pragma once

#include "engine/core/time.h"
#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class Speaker : public Component {
    DESIGNED(Speaker, _speaker, _amplitude, _speed, _bounceForce)
public:
    void OnCreate() override { _rigidbody = GetComponent<RigidBody>(); }
    void OnFrame() override {
        const double now = Time::Now();
        if (_speaker) _speaker->SetLocalScale(Vec3(1 + _amplitude * static_cast<float>(std::sin(now * _speed))));
        if (now <= _nextBounce) return;
        if (_rigidbody) _rigidbody->AddForce(_bounceForce * Up, ForceMode::Impulse);
        _nextBounce = now + 1 / _speed;
    }

private:
    Ref<SceneObject> _speaker;  // its cone
    float _amplitude = 0.075f;  // of its size
    float _speed = 8;           // radians a second, and hops
    float _bounceForce = 5;
    Ref<RigidBody> _rigidbody;
    double _nextBounce = 0;
};

}  // namespace game
