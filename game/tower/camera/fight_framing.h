// Fits the picture to the fight, whatever the shape of the screen: how much of the tower is seen, and where the rig
// looks sideways when the room is wider than the picture. It looks closer at a few who fight near one another, and
// while time is slowed; it only moves sideways when the fight comes near an edge. All of it softly.
#pragma once

#include "engine/render/camera.h"
#include "game/names.h"

namespace game {

class CameraFloorMovement;

class FightFraming : public Component {
    DESIGNED(FightFraming, _distance, _width, _leastHeight, _mostHeight, _below, _belowOnTouch, _edge, _margin,
             _smoothTime, _close, _closest, _closerTime, _backTime)
public:
    static constexpr int CallOrder = 60;  // after CameraFloorMovement, which moves the rig up and down

    void OnStart() override;
    void OnFrame() override;

private:
    void FitScreen(float aspect);
    struct Seen {
        float left, right;
        float spread = 0;  // of all, also of those who do not fit in
    };
    struct Glide {  // towards a target and never beyond it
        float value, speed = 0;
        void Follow(float target, float smoothTime, float seconds);
    };
    void LookCloser(Camera& eye, const Seen& seen);
    Seen WhoIsSeen(float x) const;

    float _distance = 18;                         // of the eye from the plane of the fight
    float _width = 14.93f;                        // of the view: the whole room
    float _leastHeight = 7.4f, _mostHeight = 16;  // of it, on very wide and on upright screens
    float _below = 0.268f;                        // share of the picture below the floor
    float _belowOnTouch = 0.37f;                  // where stick and fist would cover the feet
    float _edge = 8.1f;    // of the tower; nothing beyond it is shown while there is enough of it
    float _margin = 1.5f;  // between those who fight and the edges of the picture
    float _smoothTime = 0.45f;
    float _close = 0.93f;    // share of the height that is still seen in slow motion
    float _closest = 0.76f;  // and of a fight between two who stand together
    float _closerTime = 1.2f, _backTime = 0.5f;

    Ref<CameraFloorMovement> _storeys;
    float _aspect = 0, _height = 0, _foot = 0;
    Glide _share{1};  // of the height that is seen now
    Glide _x{0};
};

}  // namespace game
