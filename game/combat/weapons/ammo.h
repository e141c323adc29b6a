// A count of shots, as the move cards of the promotion screen show it. What a fighter has left is in his move list.
#pragma once

#include "game/names.h"

namespace game {

class Ammo : public Component {
    DESIGNED(Ammo, currentAmmo, maxAmmo, isGun)
public:
    int currentAmmo = 0;
    int maxAmmo = 0;  // 0: without end
    bool isGun = false;

    bool HasAmmo() const { return maxAmmo == 0 || (maxAmmo > 0 && currentAmmo > 0); }
};

class PlayerAmmoManager : public Component {
    DESIGNED(PlayerAmmoManager, moveAmmo)
public:
    std::vector<Ref<Ammo>> moveAmmo;
};

}  // namespace game
