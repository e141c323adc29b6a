/*
 * Keeps the one atmosphere that is drawn, blends two of them, and finds the storey that counts as
 * lit. ShowEnvironment overwrites that one atmosphere when it is enabled. The lit storey follows
 * from what the main camera sees, unless one is set by hand.
 */
#include "engine/render/environment.h"

#include "engine/render/camera.h"

namespace engine {

static float Mix(float a, float b, float t) {
    return a + (b - a) * t;
}
static Colour Mix(Colour a, Colour b, float t) {
    return a * (1 - t) + b * t;
}

Atmosphere Lerp(const Atmosphere& a, const Atmosphere& b, float t) {
    t = Clamp01(t);
    Atmosphere mixed = b;  // what cannot be mixed is b's
    for (Colour Atmosphere::*colour :
         {&Atmosphere::skyLight, &Atmosphere::groundLight, &Atmosphere::sunLight, &Atmosphere::lampLight,
          &Atmosphere::rimLight, &Atmosphere::haze, &Atmosphere::asleep, &Atmosphere::skyTop, &Atmosphere::skyMiddle,
          &Atmosphere::skyBottom, &Atmosphere::windowLights, &Atmosphere::sunDiscColour})
        mixed.*colour = Mix(a.*colour, b.*colour, t);
    for (float Atmosphere::*number :
         {&Atmosphere::ambientIntensity, &Atmosphere::corners, &Atmosphere::hazeDepth, &Atmosphere::clouds,
          &Atmosphere::bloom, &Atmosphere::contrast, &Atmosphere::saturation, &Atmosphere::vignette})
        mixed.*number = Mix(a.*number, b.*number, t);
    // Mixes the lights as they are drawn: alpha 0 stands for a derived light, and its zeros would
    // darken the blend.
    mixed.sideLight = Mix(a.SideLight(), b.SideLight(), t);
    mixed.sunWay = Lerp(a.sunWay, b.sunWay, t);
    mixed.sunDisc = Lerp(a.sunDisc, b.sunDisc, t);
    // Layers that only b has keep b's colour.
    for (size_t i = 0; i < mixed.skyline.size() && i < a.skyline.size(); ++i)
        mixed.skyline[i] = Mix(a.skyline[i], b.skyline[i], t);
    return mixed;
}

Colour Atmosphere::SideLight() const {
    if (sideLight.a > 0) return sideLight;
    const Colour between = Mix(skyLight, groundLight, 0.5f);
    return {between.r, between.g, between.b, 1};
}

Atmosphere& Environment::Current() {
    static Atmosphere current;
    return current;
}

Storeys& Storeys::Current() {
    static Storeys current;
    return current;
}

float Storeys::LitFoot() {
    const Storeys& storeys = Current();
    const Camera* const camera = Camera::Main();
    if (storeys.height <= 0 || !camera) return 0;
    if (storeys.lit != Storeys::Nowhere) return storeys.lit;
    // An upright screen shows several storeys from an eye that stands above the one with the fight.
    const float toFight = std::max(-camera->Owner().Position().z, 0.0f);
    // With the distance to z = 0 as depth, this is the height seen in the middle of the picture.
    // For storeys of 4, a middle at 9.3 gives 8 and one at -0.5 gives -4.
    const float middle = camera->ScreenToWorld(Vec3(Vec2(camera->PixelSize()) / 2.0f, toFight)).y;
    return std::floor(middle / storeys.height) * storeys.height;
}

void ShowEnvironment::OnEnable() {
    // Copies the values: later changes to the asset do not show, and disabling brings nothing
    // back.
    if (environment) Environment::Current() = *environment;
}

}  // namespace engine
