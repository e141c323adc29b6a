// Moves the camera's rig with the leading hero: up and down floor by floor, never below the last elevator, and sideways
// where that is wanted.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class CameraFloorMovement : public SingletonBehaviour<CameraFloorMovement> {
    DESIGNED(CameraFloorMovement, _speed, _cameraOffset, _gifMode, _canMoveUp, _canFollowHero, _canFollowHeroX,
             _heroXFollowM, _maxHeroX, _minHeroX, _heroXCenterZone, _xFollowSpeed, bgStick)
public:
    static constexpr int CallOrder = 50;  // after the fighters

    float _cameraOffset = -2.25f;  // of the rig, from the floor's foot and half the view above it

    void GoUpOneFloor();
    void SetForceFollowTransform(Ref<SceneObject> followTransform) {  // in place of the heroes; none: they again
        _forceFollowTransform = std::move(followTransform);
    }

    void OnStart() override;
    void OnFrame() override;

private:
    void FollowHero();
    void ClimbOnly();
    void Capture();
    void FollowSideways();
    void MoveUpOrDown(float target, float speed);

    float _speed = 1.5f;
    bool _gifMode = false;  // for films: close behind one hero
    bool _canMoveUp = true;
    bool _canFollowHero = false;  // else it only climbs, by GoUpOneFloor
    bool _canFollowHeroX = false;
    float _heroXFollowM = 0.8f, _maxHeroX = 2, _minHeroX = -15;
    float _heroXCenterZone = 3;  // while he is no farther from the middle, the camera stays there
    float _xFollowSpeed = 7;
    Vec3 _startPosition{0, 0, 0}, _targetPosition{0, 0, 0};
    Ref<SceneObject> _forceFollowTransform;
    Ref<SceneObject> bgStick;  // a background that comes along
};

}  // namespace game
