/*
 * Shows the pistol on entry, fires when the clip's action comes, and leaves after a quarter of a
 * second, so the action has to come before that.
 */
#include "game/moves/attacks/fire_gun_movement_state.h"

#include "engine/core/log.h"
#include "game/character/character_movement.h"
#include "game/combat/weapons/character_weapon_visibility.h"
#include "game/combat/weapons/weapon.h"

namespace game {

void FireGunMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    // Inactive ones are included because the weapon may still be hidden at this point. This find
    // is a fallback: once the pistol is shown, the current weapon replaces it if there is one.
    _weapon = character.GetComponentInChildren<Weapon>(/*includeInactive*/ true);
    if (!_weapon || !character.WeaponVisibility()) return;
    character.WeaponVisibility()->ShowWeapon(WeaponType::Pistol);
    if (character.WeaponVisibility()->CurrentWeapon()) _weapon = character.WeaponVisibility()->CurrentWeapon();
}

void FireGunMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float time) {
    if (time > 0.25f) character.ExitState();
}

void FireGunMovementState::PerformAction(CharacterMovement& character, CharacterPhysics&, int,
                                         const AnimationMessageData*) {
    if (_weapon)
        _weapon->Fire(character);
    else
        Log::Error("No weapon found");
}

}  // namespace game
