// Small components that keep their object where another one is, after every frame.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class FollowAtOffset : public Component {
    DESIGNED(FollowAtOffset, offset, sameOffsetAs, followDummy, followTransform)
public:
    Vec3 Offset() const { return offset; }
    void OnCreate() override;
    void OnAfterFrame() override;

private:
    Vec3 offset = Right;  // world axes
    Ref<FollowAtOffset> sameOffsetAs;
    Ref<SceneObject> followDummy;      // where a bone of this object's name is looked for
    Ref<SceneObject> followTransform;  // when it is not set
};

class FollowRigidbody : public Component {
    DESIGNED(FollowRigidbody, _followBody, _destroyIfFollowerDestroyed, delay)
public:
    void SetFollowBody(Ref<RigidBody> body) { _followBody = std::move(body); }
    void OnAfterFrame() override;

private:
    Ref<RigidBody> _followBody;
    bool _destroyIfFollowerDestroyed = false;
    float delay = 2;  // before that
};

class FollowRotation : public Component {
    DESIGNED(FollowRotation, _followTransform)
public:
    const Ref<SceneObject>& GetFollowTransform() const { return _followTransform; }
    void OnAfterFrame() override;

private:
    Ref<SceneObject> _followTransform;
};

class FollowTransform : public Component {
    DESIGNED(FollowTransform, _followTransform, _followRotation)
public:
    void SetupFollowTransform(Ref<SceneObject> transform) { _followTransform = std::move(transform); }
    void OnAfterFrame() override;

private:
    Ref<SceneObject> _followTransform;
    bool _followRotation = false;
};

}  // namespace game
