/*
 * Carries a look between the renderer's Atmosphere and the units of a profile. Take fills one
 * profile from an Atmosphere, while the Assign functions blend two profiles and write the result
 * to an Atmosphere, a Material or a Light. Fog distance and occlusion are scaled by the same
 * constants in both directions, so a change to the arithmetic of one side must be mirrored in the
 * other. The cloud colours and the cloud under-light are not filled by Take.
 */
#include "game/tower/scenery/colors_profile.h"

namespace game {

// In our renderer's measure: its corners are as dark as they should be at 1, its air is thickest 2.5 behind the fight.
static constexpr float UsualOcclusion = 0.2f, UsualFogDistance = 18, UsualHazeDepth = 2.5f;

void ColorsProfile::Take(const Atmosphere& air) {
    ambientLight = air.skyLight;
    fogColor = air.haze;
    // A hazeDepth of 2.5 becomes 18 and one of 5 becomes 36; AssignLightingAndFog turns it back.
    fogMaxDistance = air.hazeDepth / UsualHazeDepth * UsualFogDistance;
    ambientOcclusionIntensity = air.corners * UsualOcclusion;
    skyColorTop = air.skyTop;
    skyColorBottom = air.skyBottom;
    sunLightColor = air.sunLight;
}

void ColorsProfile::AssignSkyColors(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                    float blendAmount, Atmosphere& air) {
    // Top and bottom must be written first, because the middle is drawn towards the halfway point
    // of their new values. It starts from what air already holds, so repeated calls on the same
    // air add up: two at 0.5 leave a quarter of the old band.
    air.skyTop = Lerp(baseProfile.skyColorTop, blendProfile.skyColorTop, blendAmount);
    air.skyBottom = Lerp(baseProfile.skyColorBottom, blendProfile.skyColorBottom, blendAmount);
    // A place may have a band of its own between them: it is lost on the way.
    air.skyMiddle = Lerp(air.skyMiddle, Lerp(air.skyTop, air.skyBottom, 0.5f), blendAmount);
}

void ColorsProfile::AssignAmbientOcclusion(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                           float blendAmount, Atmosphere& air) {
    air.corners = Lerp(baseProfile.ambientOcclusionIntensity, blendProfile.ambientOcclusionIntensity, blendAmount) /
                  UsualOcclusion;
}

void ColorsProfile::AssignLightingAndFog(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                         float blendAmount, Atmosphere& air) {
    air.skyLight = Lerp(baseProfile.ambientLight, blendProfile.ambientLight, blendAmount);
    air.haze = Lerp(baseProfile.fogColor, blendProfile.fogColor, blendAmount);
    air.hazeDepth =
        Lerp(baseProfile.fogMaxDistance, blendProfile.fogMaxDistance, blendAmount) / UsualFogDistance * UsualHazeDepth;
}

void ColorsProfile::AssignCloudMaterial(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                        float blendAmount, Material& cloudMaterial) {
    cloudMaterial.SetColour("_Albedo", Lerp(baseProfile.cloudColorAlbedo, blendProfile.cloudColorAlbedo, blendAmount));
    cloudMaterial.SetColour("_Emission",
                            Lerp(baseProfile.cloudColorEmissive, blendProfile.cloudColorEmissive, blendAmount));
}

void ColorsProfile::AssignCloudUnderLight(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                          float blendAmount, Light& cloudUnderLight) {
    cloudUnderLight.colour = Lerp(baseProfile.cloudUnderLight, blendProfile.cloudUnderLight, blendAmount);
}

// Writes to a Light, not to the sunLight of an Atmosphere that Take reads.
void ColorsProfile::AssignSunLightColors(const ColorsProfile& baseProfile, const ColorsProfile& blendProfile,
                                         float blendAmount, Light& sunLightLight) {
    sunLightLight.colour = Lerp(baseProfile.sunLightColor, blendProfile.sunLightColor, blendAmount);
}

}  // namespace game
