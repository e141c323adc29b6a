// How a part of a fighter sounds when it is hit.
#pragma once

#include "game/names.h"

namespace game {

class ImpactSoundBank;

class BodyPartSound : public Component {
    DESIGNED(BodyPartSound, _softHit, _hardHit, _hardThreshold)
public:
    void PlaySound(float speed) const;

private:
    Ref<ImpactSoundBank> _softHit, _hardHit;
    float _hardThreshold = 6;  // speed of the hit from which it is a hard one
};

}  // namespace game
