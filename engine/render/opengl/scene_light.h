// What every shader knows of the camera and its light: the uniform block SceneLight in assets/shaders/scene_light.glsl,
// laid out the same way.
#pragma once

#include "engine/core/maths.h"

namespace engine {

struct SceneLight {
    static constexpr unsigned Place = 0;  // of the block
    static constexpr int Lamps = 4;       // the nearest ones count

    Mat4 view;        // from the world to the picture
    Mat4 shadowView;  // from the world to the shadow map
    Vec4 looking;     // the way the camera does
    Vec4 sunWay;
    Vec4 sunLight;
    Vec4 sideLight;    // ambient on walls
    Vec4 skyLight;     // what comes to it on surfaces that look up
    Vec4 groundLight;  // and on those that look down
    Vec4 lampLight;
    Vec4 rimLight;
    Vec4 haze;
    Vec4 asleep;
    Vec4 stage;              // foot of the lit storey, z of its back wall, half its width, 1 / height of a storey
    Vec4 waking;             // two feet of storeys and how far each is awake
    Vec4 air;                // z where the haze begins, 1 / how deep until it is full, strength of dark corners, unused
    Vec4 grade{1};           // contrast and saturation of the picture
    Vec4 lampPlace[Lamps];   // and 1 / range
    Vec4 lampColour[Lamps];  // and, in the first, how many there are
};

}  // namespace engine
