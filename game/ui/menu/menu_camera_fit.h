// Beside the menu's camera: shows all of the lobby, and the heroes on their stage, whatever the shape of the screen.
#pragma once

#include "engine/render/camera.h"
#include "game/names.h"

namespace game {

class MenuCameraFit : public Component {
    DESIGNED(MenuCameraFit, width, uprightWidth, uprightHeight, uprightMiddle, stage, uprightStageFieldOfView,
             uprightStageHeight)
public:
    static constexpr int CallOrder = 10;  // after the screens that ask for a view

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void Show(float height);  // of the lobby's plane

    float width = 13.1f;          // of the lobby that is always seen, except on upright screens
    float uprightWidth = 10.5f;   // there from the board of the week to the elevator
    float uprightHeight = 16.8f;  // and at least so much of the tower
    // Their middle; the second in heights of the view, so that the lobby stays between the buttons.
    Vec2 uprightMiddle{-0.5f, 0.198f};
    Ref<SceneObject> stage;  // of the heroes: there it stands above their papers, else beside them
    float uprightStageFieldOfView = 26;
    float uprightStageHeight = 2.3f;  // any lower, and the storey below is lit in place of this one

    Ref<Camera> _camera;
    Vec3 _place{0, 0, 0};  // as designed, for wide screens
    float _storeyHeight = 0;
    float _shift = 0;
    float _aspect = 0, _middle = 0;
    bool _showsHeroes = false;
};

}  // namespace game
