/*
 * Puts the component classes of the combat code on the list that the caller hands in. The list
 * comes in by reference and is filled in one pass, one Add per class, in alphabetical order.
 * Nothing is kept here between calls, no object is created, and the order of the includes has no
 * bearing on that of the list. The includes carry the weight: each class named below must be
 * declared by one of them, or its line does not compile.
 */
#include "game/combat/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/audio/impact_sound_bank.h"
#include "game/combat/adjust_health_based_on_difficulty.h"
#include "game/combat/character_health_trigger.h"
#include "game/combat/collision_damager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/control_health_enemy.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/animate_explosion.h"
#include "game/combat/effects/burning_object.h"
#include "game/combat/effects/camera_shake.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/character_on_fire.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/effects/effects_test.h"
#include "game/combat/effects/fade_after_time.h"
#include "game/combat/effects/shockwave_dust_puff.h"
#include "game/combat/falling_damager.h"
#include "game/combat/health.h"
#include "game/combat/presents/bonus_present.h"
#include "game/combat/presents/bonus_present_spawn_point.h"
#include "game/combat/presents/bonus_usable.h"
#include "game/combat/presents/delayed_spawn_present.h"
#include "game/combat/presents/item_support_gift.h"
#include "game/combat/presents/item_support_unstoppable.h"
#include "game/combat/presents/present_spawner.h"
#include "game/combat/presents/water_cooler.h"
#include "game/combat/sounds/body_part_sound.h"
#include "game/combat/sounds/footstep_sounds.h"
#include "game/combat/sounds/impact_floor_sounds.h"
#include "game/combat/sounds/impact_sounds.h"
#include "game/combat/special/black_hole_suction.h"
#include "game/combat/special/chain_yank.h"
#include "game/combat/special/damage_slash.h"
#include "game/combat/special/earthquake_collision_triggerer.h"
#include "game/combat/special/explosion.h"
#include "game/combat/special/mind_attack_ring.h"
#include "game/combat/special/rolling_ball.h"
#include "game/combat/special/special_abilities.h"
#include "game/combat/special/stamp_collision_triggerer.h"
#include "game/combat/time_manager.h"
#include "game/combat/weapons/ammo.h"
#include "game/combat/weapons/character_weapon_visibility.h"
#include "game/combat/weapons/projectile.h"
#include "game/combat/weapons/weapon.h"
// What the fields of these refer to:
#include "game/character/character_movement.h"
#include "game/character/follow/follow_transform.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/scenery/colors_profile.h"

namespace game {

// A new combat component needs two changes here: its header among the includes and a line in its
// alphabetical place. The class is given as a template argument, not as text, so a class that was
// renamed or removed stops the build here instead of dropping off the list unnoticed.
void ListCombatTypes(Types& types) {
    types.Add<AdjustHealthBasedOnDifficulty>();
    types.Add<Ammo>();
    types.Add<AnimateExplosion>();
    types.Add<BlackHoleSuction>();
    types.Add<BodyPartSound>();
    types.Add<BonusPresent>();
    types.Add<BonusPresentSpawnPoint>();
    types.Add<BonusUsable>();
    types.Add<BurningObject>();
    types.Add<CameraShake>();
    types.Add<ChainYank>();
    types.Add<CharacterColors>();
    types.Add<CharacterHealthTrigger>();
    types.Add<CharacterOnFire>();
    // Its twenty slots are Refs to Weapon, which its own header merely forward declares; the full
    // class comes from weapon.h above.
    types.Add<CharacterWeaponVisibility>();
    types.Add<CollisionDamager>();
    // No header above bears this name: the class comes in with another one. The same holds for
    // ExplosionTest and PlayerAmmoManager below.
    types.Add<ComboCounter>();
    types.Add<ComboManager>();
    types.Add<ControlHealthEnemy>();
    types.Add<DamageData>();
    types.Add<DamageSlash>();
    types.Add<DelayedSpawnPresent>();
    types.Add<EarthquakeCollisionTriggerer>();
    types.Add<EffectsController>();
    types.Add<EffectsTest>();
    types.Add<Explosion>();
    types.Add<ExplosionTest>();
    types.Add<FadeAfterTime>();
    types.Add<FallingDamager>();
    types.Add<FootstepSounds>();
    types.Add<Health>();
    types.Add<ImpactFloorSounds>();
    types.Add<ImpactSounds>();
    types.Add<ItemSupportGift>();
    types.Add<ItemSupportUnstoppable>();
    types.Add<MindAttackRing>();
    // Declared in ammo.h beside Ammo, but listed under its own initial.
    types.Add<PlayerAmmoManager>();
    types.Add<PresentSpawner>();
    // One line, though its methods are spread over two source files. Its header only forward
    // declares FollowTransform and EffectSoundBank, which its fields refer to, so their headers
    // are included above.
    types.Add<Projectile>();
    types.Add<RollingBall>();
    types.Add<ShockwaveDustPuff>();
    types.Add<SpecialAbilities>();
    types.Add<StampCollisionTriggerer>();
    types.Add<TimeManager>();
    types.Add<WaterCooler>();
    types.Add<Weapon>();
}

}  // namespace game
