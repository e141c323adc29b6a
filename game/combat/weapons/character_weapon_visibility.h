// What a fighter can hold. One weapon of each kind hangs hidden below his arm until a move or a clip shows it.
#pragma once

#include "game/moves/weapon_type.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class Weapon;

class CharacterWeaponVisibility : public Component {
    DESIGNED(CharacterWeaponVisibility, pistol, axe, machineGun, stapler, coffeeMug, throwingKnife, taserGun, ninjaStar,
             hammer, coffeeMugDrink, deliveryBox, miniGun, chainSaw, hadoken, banana, redBullDrink, glueGun, mailBomb,
             pistolSuicide, paperCupDrink, _alwaysShowWeaponType)
public:
    void ShowWeapon(WeaponType type);  // becomes the current one; a kind that he has not changes nothing
    void HideWeapon(WeaponType type);  // whichever it is: no weapon is the current one any more
    void HideAllWeapons();
    void FireWeapon();
    const Ref<Weapon>& CurrentWeapon() const { return _currentWeapon; }

    void OnCreate() override;
    void OnStart() override;

private:
    const Ref<Weapon>* Slot(WeaponType type) const;
    bool NeverLetsGo() const;

    Ref<Weapon> pistol, axe, machineGun, stapler, coffeeMug, throwingKnife, taserGun, ninjaStar, hammer, coffeeMugDrink,
        deliveryBox, miniGun, chainSaw, hadoken, banana, redBullDrink, glueGun, mailBomb, pistolSuicide, paperCupDrink;
    WeaponType _alwaysShowWeaponType = WeaponType::None;  // held from birth to death

    Ref<Weapon> _currentWeapon;
    Ref<CharacterMovement> _character;
};

}  // namespace game
