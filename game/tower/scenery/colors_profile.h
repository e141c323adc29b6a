// One look of all that surrounds the fighters: light, air, sky and clouds. The Assign operations set what is drawn to a
// blend of two.
#pragma once

#include "engine/core/asset.h"
#include "engine/render/environment.h"
#include "engine/render/light.h"
#include "engine/render/material.h"
#include "game/names.h"

namespace game {

class ColorsProfile : public Asset {
    DESIGNED(ColorsProfile, ambientLight, fogColor, fogMaxDistance, ambientOcclusionIntensity, skyColorTop,
             skyColorBottom, cloudColorAlbedo, cloudColorEmissive, cloudUnderLight, sunLightColor, activateStorm)
public:
    Colour ambientLight;
    Colour fogColor{1, 1, 1, 0.35f};  // alpha: how thick
    float fogMaxDistance = 18;        // from the camera to where it is thickest; the fight is 18 away
    float ambientOcclusionIntensity = 0.2f;
    Colour skyColorTop, skyColorBottom;
    Colour cloudColorAlbedo, cloudColorEmissive{0, 0, 0, 0};
    Colour cloudUnderLight;
    Colour sunLightColor;
    bool activateStorm = false;

    void Take(const Atmosphere& air);  // the look of a place that has no profile

    static void AssignSkyColors(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile, float blendAmount,
                                Atmosphere& air);
    static void AssignAmbientOcclusion(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                       float blendAmount, Atmosphere& air);
    static void AssignLightingAndFog(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                     float blendAmount, Atmosphere& air);
    static void AssignCloudMaterial(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                    float blendAmount, Material& cloudMaterial);
    static void AssignCloudUnderLight(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                      float blendAmount, Light& cloudUnderLight);
    static void AssignSunLightColors(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                     float blendAmount, Light& sunLightLight);
};

}  // namespace game
