// A thing that can be heard when something knocks against it.
#pragma once

#include "engine/physics/contact.h"
#include "game/names.h"

namespace game {

class ImpactSoundBank;

class ImpactSounds : public Component {
    DESIGNED(ImpactSounds, impactSounds)
public:
    void ChangeImpactSounds(Ref<ImpactSoundBank> newImpactSounds) { impactSounds = std::move(newImpactSounds); }

    void OnContactBegin(const Contact& contact) override;

private:
    Ref<ImpactSoundBank> impactSounds;
};

}  // namespace game
