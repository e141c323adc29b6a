// Moves the camera's rig with the hero: up and down storey by storey, and sideways where that is wanted.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class CameraFloorMovement : public SingletonBehaviour<CameraFloorMovement> {
    DESIGNED(CameraFloorMovement, _speed, _cameraOffset, _canFollowHeroX, _heroXFollowM, _maxHeroX, _minHeroX,
             _heroXCenterZone, _xFollowSpeed)
public:
    static constexpr int CallOrder = 50;  // after the fighters

    float _cameraOffset = -2.25f;  // of the rig, from the storey's foot and half the view above it

    void SetForceFollowTransform(Ref<SceneObject> followTransform) {
        _forceFollowTransform = std::move(followTransform);
    }
    void OnFrame() override;

private:
    void FollowUpwards(Vec3 followed);
    void FollowSideways(float x);

    float _speed = 1.5f;
    bool _canFollowHeroX = false;
    float _heroXFollowM = 0.8f, _maxHeroX = 2, _minHeroX = -15;
    float _heroXCenterZone = 3;  // while he is no farther from the middle, the camera stays there
    float _xFollowSpeed = 7;
    Ref<SceneObject> _forceFollowTransform;  // in place of the hero
};

}  // namespace game
