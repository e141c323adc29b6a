// Light and air of a place and a time of day: what a chapter looks like besides its things.
#pragma once

#include <vector>

#include "engine/core/asset.h"
#include "engine/core/component.h"

namespace engine {

// Lights are amounts of red, green and blue that multiply what they fall on, and may exceed 1. Colours are as seen.
struct Atmosphere {
    // ---- ambient light, on surfaces that look up, sideways and down
    Colour skyLight{0.31f, 0.41f, 0.62f};
    Colour sideLight{0, 0, 0, 0};  // alpha 0: half-way between the two others
    Colour groundLight{0.18f, 0.12f, 0.19f};
    float ambientIntensity = 1;
    float corners = 1;  // how dark it is where surfaces meet

    Vec3 sunWay{0.35f, -1, 0.55f};  // the way the light travels; for scenes without a Light that is their sun
    Colour sunLight{0.95f, 0.84f, 0.67f};
    Colour lampLight{0.5f, 0.25f, 0.07f};  // wash of the ceiling lamps on the walls
    Colour rimLight{0.55f, 0.43f, 0.26f};  // edge of light on fighters

    Colour haze{0.18f, 0.37f, 0.53f, 0.35f};  // air between the fight and the back wall; alpha: how thick
    float hazeDepth = 2.5f;                   // behind the plane of the fight, where it is thickest
    Colour asleep{0.36f, 0.4f, 0.6f};         // tint of the storeys where nobody fights

    // ---- the view through the windows
    Colour skyTop{0.29f, 0.31f, 0.66f}, skyMiddle{0.7f, 0.44f, 0.71f}, skyBottom{1, 0.69f, 0.52f};
    std::vector<Colour> skyline{{0.64f, 0.46f, 0.71f}, {0.48f, 0.36f, 0.65f}, {0.34f, 0.28f, 0.56f}};  // far to near
    Colour windowLights{1, 0.86f, 0.54f};
    Vec3 sunDisc{-3.9f, 2, 0.42f};  // x, y in the storey, radius; 0: none to be seen
    Colour sunDiscColour{1, 0.94f, 0.72f};
    int city = 7;      // another number, other houses
    float clouds = 1;  // how bright they are

    // ---- the last touch to the picture, where it gets one: times what the camera has (FastMobileBloom)
    float bloom = 1, contrast = 1, saturation = 1, vignette = 1;

    Colour SideLight() const;  // the one that is drawn
};
Atmosphere Lerp(const Atmosphere& a, const Atmosphere& b, float t);  // `city` and the number of houses are b's

class Environment final : public Asset, public Atmosphere {
    DESIGNED(Environment, skyLight, sideLight, groundLight, ambientIntensity, corners, sunWay, sunLight, lampLight,
             rimLight, haze, hazeDepth, asleep, skyTop, skyMiddle, skyBottom, skyline, windowLights, sunDisc,
             sunDiscColour, city, clouds, bloom, contrast, saturation, vignette)
public:
    // What is drawn now. The game may change or blend it at any time; it stays through scene switches.
    static Atmosphere& Current();
};

// How the tower is cut: the storey in the middle of what the main camera sees is lit, the others sleep.
struct Storeys {
    float height = 4;       // from floor to floor; 0: no storeys, all is lit
    float backWall = 2.4f;  // its z
    float halfWidth = 7.5f;
    static constexpr float Nowhere = -1e6f;
    float alsoLit = Nowhere;  // y of the floor of one more: two may be a storey apart, or the picture not there yet
    float lit = Nowhere;      // y of the floor of the one that is lit in place of the middle one
    static Storeys& Current();
    static float LitFoot();  // y of the lit storey's floor
};

// On an object: its environment is what is drawn from then on.
class ShowEnvironment final : public Component {
    DESIGNED(ShowEnvironment, environment)
public:
    Ref<Environment> environment;
    void OnEnable() override;
};

}  // namespace engine
