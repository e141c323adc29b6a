// Moves the camera's rig with the leading hero: up and down floor by floor, never below the last elevator, and sideways
// where the room is wider than the picture. It also fits the picture to the screen, whatever its shape.
//
//   camera_floor_movement.cpp  up and down
//   camera_framing.cpp         how much is seen, and where the rig looks sideways
#pragma once

#include "engine/render/camera.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class Unit;

class CameraFloorMovement : public SingletonBehaviour<CameraFloorMovement> {
    DESIGNED(CameraFloorMovement, _speed, _cameraOffset, _gifMode, _canMoveUp, _canFollowHero, _canFollowHeroX,
             _heroXFollowM, _maxHeroX, _minHeroX, _heroXCenterZone, _xFollowSpeed, bgStick, _fitsScreen, _distance,
             _width, _leastHeight, _mostHeight, _heightOfTwo, _belowOnTouch, _edge, _margin, _smoothTime)
public:
    static constexpr int CallOrder = 50;  // after the fighters

    // From the floor's foot to the picture's lower edge. Endings and menus set their own; another shape of screen sets
    // it anew.
    float _cameraOffset = -2.25f;

    void GoUpOneFloor();
    void SetForceFollowTransform(Ref<SceneObject> followTransform) {  // in place of the heroes; none: they again
        _forceFollowTransform = std::move(followTransform);
    }

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    // ---- up and down
    void FollowHero();
    void ClimbOnly();
    void Capture();
    void MoveUpOrDown(float target, float speed);
    float FootOfPlayers(float alone);
    float MovesOfTwo() const { return _aspect < 1 ? 0.25f : 0.17f; }  // share of the picture that they cover

    // ---- the picture
    struct Seen {
        float left, right;
        void Include(const Unit& unit, float most);  // unless it would be broader than that
    };
    void FitScreen();
    void ZoomTo(float height);
    void FollowSideways();
    void KeepFightInPicture();
    float KeepHeroInPicture(float x) const;
    Seen PlayersSeen(float x) const;  // x: without any
    Seen WhoIsSeen(float x) const;
    const Unit* Watched() const;

    float _speed = 1.5f;
    bool _gifMode = false;  // for films: close behind one hero
    bool _canMoveUp = true;
    bool _canFollowHero = false;  // else it only climbs, by GoUpOneFloor
    bool _canFollowHeroX = false;
    float _heroXFollowM = 0.8f, _maxHeroX = 2, _minHeroX = -15;
    float _heroXCenterZone = 3;  // while he is no farther from the middle, the camera stays there
    float _xFollowSpeed = 7;
    Ref<SceneObject> bgStick;  // a background that comes along

    bool _fitsScreen = false;                     // the rest is for a rig that does
    float _distance = 18;                         // of the eye from the plane of the fight
    float _width = 14.93f;                        // of the view: the whole room
    float _leastHeight = 7.4f, _mostHeight = 16;  // of it, on very wide and on upright screens
    float _heightOfTwo = 9.1f;                    // of it at least, for two players a storey apart
    float _belowOnTouch = 0.37f;  // share of the picture below the floor, where stick and fist would cover the feet
    float _edge = 8.1f;           // of the tower; nothing beyond it is shown while there is enough of it
    float _margin = 1.5f;         // between those who fight and the edges of the picture
    float _smoothTime = 0.45f;

    Vec3 _startPosition{0, 0, 0}, _targetPosition{0, 0, 0};
    Ref<SceneObject> _forceFollowTransform;
    float _aspect = 0, _height = 0;  // of the picture
    float _seenHeight = 0;           // on its way from one to the other
    float _sideSpeed = 0;
};

}  // namespace game
