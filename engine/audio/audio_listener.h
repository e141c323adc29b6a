// The ears: where positioned sounds are heard from. Sits on the camera's object; of several, the one enabled last
// hears.
#pragma once

#include "engine/core/component.h"

namespace engine {

class AudioListener : public Component {
    DESIGNED(AudioListener, plane, sideDistance)
public:
    // The camera stands far in front of what it shows. Its ears are at its x and y, but on this z, among the sounds.
    float plane = 0;
    static constexpr float SideDistance = 12;
    float sideDistance = SideDistance;  // a sound so far to one side comes from that loudspeaker

    Vec3 Position() const;
    static AudioListener* Current();  // none: sounds are heard from the world's origin

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace engine
