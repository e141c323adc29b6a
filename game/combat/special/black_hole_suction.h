// Draws the hero's enemies on its storey into itself while it exists. Then it drops them on their heads.
#pragma once

#include "game/names.h"

namespace game {

class CharacterMovement;
class Health;

class BlackHoleSuction : public Component {
    DESIGNED(BlackHoleSuction)
public:
    void SuckEnemies(CharacterMovement& character, Vec3 worldPoint, float range, float force);

    void OnStart() override;
    void OnPhysicsStep() override;
    void OnDestroy() override;

private:
    void Pull(Health& captured, Vec3 worldPoint) const;
    void Capture(Health& victim, CharacterMovement& character, Vec3 worldPoint, float range, float force);

    std::vector<Ref<Health>> alreadyHitHealths;  // the captured, in their order
    int floor = 0;
};

}  // namespace game
