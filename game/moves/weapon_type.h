/*
 * Numbers the things a fighter can hold and gives ENUM_NAMES the same list of names.
 */
#pragma once

#include "game/names.h"

namespace game {

// What a fighter holds; clips and moves name them by number.
enum class WeaponType {
    // Values follow from position: None is 0, Pistol 1, PaperCupDrink 20. An entry put in between
    // would shift all later numbers.
    None,
    Pistol,
    Axe,
    MachineGun,
    Stapler,
    CoffeeMug,
    ThrowingKnife,
    TaserGun,
    NinjaStar,
    Hammer,
    CoffeeMugDrink,
    DeliveryBox,
    MiniGun,
    Chainsaw,
    Hadoken,
    Banana,
    RedBullDrink,
    GlueGun,
    MailBomb,
    PistolSuicide,
    PaperCupDrink,
};
// Repeats the enumerators by hand, so a new one belongs in both lists.
ENUM_NAMES(WeaponType, None, Pistol, Axe, MachineGun, Stapler, CoffeeMug, ThrowingKnife, TaserGun, NinjaStar, Hammer,
           CoffeeMugDrink, DeliveryBox, MiniGun, Chainsaw, Hadoken, Banana, RedBullDrink, GlueGun, MailBomb,
           PistolSuicide, PaperCupDrink)

}  // namespace game
