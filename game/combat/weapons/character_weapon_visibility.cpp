/*
 * Turns a kind of weapon into the hidden object that hangs on the fighter, shows or hides it, and
 * remembers which one was shown last. Requests go through Slot, which gives null for a kind that
 * he lacks, so callers need no check of their own. FireWeapon fires only what ShowWeapon made
 * current. A fighter with a fixed weapon ignores hiding while he lives.
 */
#include "game/combat/weapons/character_weapon_visibility.h"

#include "game/character/character_movement.h"
#include "game/combat/health.h"
#include "game/combat/weapons/weapon.h"

namespace game {

void CharacterWeaponVisibility::OnCreate() {
    _character = GetComponent<CharacterMovement>();
}

void CharacterWeaponVisibility::OnStart() {
    if (_alwaysShowWeaponType != WeaponType::None) ShowWeapon(_alwaysShowWeaponType);
}

const Ref<Weapon>* CharacterWeaponVisibility::Slot(WeaponType type) const {
    // The order must follow the numbers of WeaponType, beginning at 1: number 1 is index 0, the
    // pistol, and number 20 is index 19, the paper cup.
    const Ref<Weapon>* const slots[] = {
        &pistol,    &axe,          &machineGun,     &stapler,     &coffeeMug,     &throwingKnife, &taserGun,
        &ninjaStar, &hammer,       &coffeeMugDrink, &deliveryBox, &miniGun,       &chainSaw,      &hadoken,
        &banana,    &redBullDrink, &glueGun,        &mailBomb,    &pistolSuicide, &paperCupDrink,
    };
    const int index = static_cast<int>(type) - 1;  // clips may hand over any number
    // Number 0 gives index -1 and number 21 gives index 20, both outside the table, so both yield
    // null, as does an empty slot.
    return index >= 0 && index < static_cast<int>(std::size(slots)) && *slots[index] ? slots[index] : nullptr;
}

// Without a character or his health this is false, and the weapon can be hidden like the others.
bool CharacterWeaponVisibility::NeverLetsGo() const {
    return _alwaysShowWeaponType != WeaponType::None && _character && _character->Health() &&
           _character->Health()->IsAlive();
}

void CharacterWeaponVisibility::ShowWeapon(WeaponType type) {
    const Ref<Weapon>* const weapon = Slot(type);
    if (!weapon) return;
    (*weapon)->Owner().SetActive(true);
    // The one shown before is not hidden here: whoever swaps weapons hides it first.
    _currentWeapon = *weapon;
}

void CharacterWeaponVisibility::HideWeapon(WeaponType type) {
    if (NeverLetsGo()) return;
    if (const Ref<Weapon>* const weapon = Slot(type)) (*weapon)->Owner().SetActive(false);
    _currentWeapon = nullptr;
}

void CharacterWeaponVisibility::HideAllWeapons() {
    if (NeverLetsGo()) return;
    for (int type = 1; type <= static_cast<int>(WeaponType::PaperCupDrink); ++type)
        if (const Ref<Weapon>* const weapon = Slot(static_cast<WeaponType>(type))) (*weapon)->Owner().SetActive(false);
    _currentWeapon = nullptr;
}

void CharacterWeaponVisibility::FireWeapon() {
    if (_currentWeapon && _character) _currentWeapon->Fire(*_character);
}

}  // namespace game
