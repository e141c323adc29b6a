// Fits the picture to the fight, whatever the shape of the screen: how much of the tower is seen, and where the rig
// looks sideways when the room is wider than the picture. It only moves when the fight comes near an edge, and softly;
// while time is slowed it looks closer.
#pragma once

#include "engine/render/camera.h"
#include "game/names.h"

namespace game {

class CameraFloorMovement;

class FightFraming : public Component {
    DESIGNED(FightFraming, _distance, _width, _leastHeight, _mostHeight, _below, _edge, _margin, _smoothTime, _close)
public:
    static constexpr int CallOrder = 60;  // after CameraFloorMovement, which moves the rig up and down

    void OnStart() override;
    void OnFrame() override;

private:
    void FitScreen(float aspect);
    void LookCloser(Camera& eye);
    float WantedX(float x, float width) const;

    float _distance = 18;                         // of the eye from the plane of the fight
    float _width = 14.93f;                        // of the view: the whole room
    float _leastHeight = 7.4f, _mostHeight = 16;  // of it, on very wide and on upright screens
    float _below = 0.268f;                        // share of the picture below the floor
    float _edge = 8.1f;    // of the tower; nothing beyond it is shown while there is enough of it
    float _margin = 1.5f;  // between those who fight and the edges of the picture
    float _smoothTime = 0.45f;
    float _close = 0.93f;  // share of the height that is still seen in slow motion

    Ref<CameraFloorMovement> _storeys;
    float _aspect = 0, _height = 0;
    float _share = 1;  // of the height that is seen now
    float _speed = 0;
};

}  // namespace game
