// An attack preset: what every dealer of damage, a fist or a bullet or a floor-wide shock, hits with. Amount and push
// of a hit are worked out here and nowhere else.
#pragma once

#include "game/combat/damage.h"
#include "game/foundation/scriptable_enum_mask.h"

namespace game {

class EffectSoundBank;

// The fields hold the plain values of an attack; the methods read them and add what the striking
// player has earned, without changing the preset. A caller who reads baseDamage or extraForce
// directly therefore gets neither combo nor upgrade, and should go through GetDamage and
// GetExtraForce instead.
class DamageData : public ScriptableEnum {
    DESIGNED(DamageData, isHeroDamage, causeStutter, sourceType, damageType, baseDamage, range, velocitySpeedM,
             explosionForce, spinForce, stun, extraForce, swishSound, dealDamageToBodySound, reduceFriction,
             canBeOverridenByCounterDamage, canDamageBothDirections, alwaysDamageFacingDirection, alwaysDamageOnContact,
             special, endDamagerWhenTravellingWrongDirection, scaleExtraForceWithExtraDamage)
public:
    // When this is off, GetDamage comes to BaseDamage(i) alone: upgrade and combo bonus are 0 and
    // the multiplier is 1.
    bool isHeroDamage = true;   // grows with the combo and the hero's upgrades
    bool causeStutter = false;  // time stops for an instant when it lands
    // Picks the upgrade in GetExtraDamage. Arm, Leg and Head each have one; None, Projectile and
    // Weapon get 0.
    DamageSourceType sourceType = DamageSourceType::None;
    DamageType damageType = DamageType::Melee;
    // GetDamage tests the sum of this and the attacker's bonus. A base of 0 with a bonus of 0
    // stays 0 at any combo level, while a bonus of 2 makes it 2 and lets a hero's combo add to it.
    float baseDamage = 1;
    float range = 0.25f;       // how far from the limb's end it reaches
    float velocitySpeedM = 1;  // the share of the limb's speed that the victim is given
    float explosionForce = 0;
    float spinForce = 0;
    bool stun = false;
    // In the overload with sides, x is turned by the side: an x of 1 from a hero at combo level 0
    // becomes -2 for side -1. That overload drops z.
    Vec3 extraForce = Right;  // forwards and up; heroes push at least twice as hard
    Ref<EffectSoundBank> swishSound, dealDamageToBodySound;
    bool reduceFriction = false;                 // a sweep slides along the floor
    bool canBeOverridenByCounterDamage = false;  // gives way to an armed limb that it meets
    bool canDamageBothDirections = false;
    // Chooses the argument of GetExtraForce that signs x: facingDirection when set, direction when
    // not. With facing 1 and direction -1, a positive x stays positive when this is set and turns
    // negative otherwise.
    bool alwaysDamageFacingDirection = false;  // pushes forwards, whichever side it hit
    bool alwaysDamageOnContact = false;
    bool special = false;  // a slap that sends the victim on a parade
    bool endDamagerWhenTravellingWrongDirection = false;
    // Lets the upgrade for sourceType raise the push as well, by half of it in the overload with
    // sides and by 0.33 of it in the other. An upgrade of 4 thus adds 2 or 1.32 to the factor.
    bool scaleExtraForceWithExtraDamage = false;

    // i: the attacker's damage bonus. Players of enemies are 0.
    float GetDamage(float i, int playerNumber) const;
    // Pass 1 or -1 for both directions: x is multiplied by the chosen one, so 0 would take away
    // the sideways push and a larger number would stretch it.
    Vec3 GetExtraForce(int facingDirection, int direction, int playerNumber) const;
    // Knows no side: x keeps the sign that the preset has, so a caller who needs it to depend on
    // the side must turn it himself.
    Vec3 GetExtraForce(int playerNumber) const;  // keeps the depth
    // Gives 0 without a profile, and for a source that has no upgrade.
    int GetExtraDamage(int playerNumber = 0) const;
    // The combo level itself is the bonus: level 3 adds 3 points, before the multiplier.
    int GetExtraComboDamage(int playerNumber) const;
    // Needs no preset, and so leaves out upgrades and the multiplier. Level 0, or a player without
    // a counter, gives 1.
    static int GetHeroDamage(int playerNumber);
    // The sum is not held at 0: an i below -baseDamage makes it negative, which Damage describes
    // as healing.
    float BaseDamage(float i) const { return baseDamage + i; }

    static const auto& AllDamageDatas() { return CachedValues<DamageData>(); }
// The text names the asset, the first word only the function. Renaming the function touches just
// its callers, while changing the text asks for another asset.
#define PRESET(Name, asset)                 \
    static DamageData& Name() {             \
        return Cached<DamageData, asset>(); \
    }
    // Many attacks come twice, such as KickDamage and EnemyKickDamage, so that each side can have
    // values of its own. The spacing in the texts is not regular, as in "KickKnee Damage" beside
    // "Spin Kick Damage": copy the asset's name rather than derive it from the function's.
    PRESET(AirShockwaveDamage, "AirShockwave Damage")
    PRESET(AirShockwaveDamageSpecial, "AirShockwave Damage Special")
    PRESET(AxeDamage, "Axe Damage")
    PRESET(BananaDamage, "Banana Damage")
    PRESET(BicycleKickDamage, "Bicycle Kick Damage")
    PRESET(BoxDeliverDamage, "Box Deliver Damage")
    PRESET(BoxMailBombImpactDamage, "Box Mail Bomb Impact Damage")
    PRESET(BulletCoffeeCupDamage, "Bullet Coffee Cup Damage")
    PRESET(BulletGlueDamage, "Bullet Glue Damage")
    PRESET(BulletKnifeDamage, "Bullet Knife Damage")
    PRESET(BulletMachinegunDamage, "Bullet Machinegun Damage")
    PRESET(BulletMachinegunEnemyDamage, "Bullet Machinegun Enemy Damage")
    PRESET(BulletMiniGunDamage, "Bullet MiniGun Damage")
    PRESET(BulletNinjaStarDamage, "Bullet Ninja Star Damage")
    PRESET(BulletPistolDamage, "Bullet Pistol Damage")
    PRESET(BulletStapleDamage, "Bullet Staple Damage")
    PRESET(BulletTaserDamage, "Bullet Taser Damage")
    PRESET(CannonBallDamage, "CannonBall Damage")
    PRESET(ChainsawChargeDamage, "Chainsaw Charge Damage")
    PRESET(ChokingOnBodyOdour, "Choking On Body Odour")
    PRESET(ChokingOnFartDamage, "Choking On Fart Damage")
    PRESET(ChopDamage, "Chop Damage")
    PRESET(ClotheslineDamage, "Clothesline Damage")
    PRESET(CocaineSnortDamage, "Cocaine Snort Damage")
    PRESET(CoffeeSipDamage, "Coffee Sip Damage")
    PRESET(ConfusedDamage, "Confused Damage")
    PRESET(DropkickDamage, "Dropkick Damage")
    PRESET(EnemyAxeDamage, "Enemy Axe Damage")
    PRESET(EnemyBossGroundPunch, "Enemy Boss GroundPunch")
    PRESET(EnemyBossHead, "Enemy Boss Head")
    PRESET(EnemyBossPunch, "Enemy Boss Punch")
    PRESET(EnemyBroomDamage, "Enemy Broom Damage")
    PRESET(EnemyBroomDamageDown, "Enemy Broom Damage Down")
    PRESET(EnemyBroomSweepDamage, "Enemy Broom Sweep Damage")
    PRESET(EnemyBulletNinjaStarDamage, "Enemy Bullet Ninja Star Damage")
    PRESET(EnemyBulletPistolBossSuicideDamage, "Enemy Bullet Pistol Boss Suicide Damage")
    PRESET(EnemyBulletPistolDamage, "Enemy Bullet Pistol Damage")
    PRESET(EnemyBulletStapleDamage, "Enemy Bullet Staple Damage")
    PRESET(EnemyBulletTaserDamage, "Enemy Bullet Taser Damage")
    PRESET(EnemyChopDamage, "Enemy Chop Damage")
    PRESET(EnemyDamage, "Enemy Damage")
    PRESET(EnemyDamageBigGuy, "Enemy Damage Big Guy")
    PRESET(EnemyDamageHarmless, "Enemy Damage Harmless")
    PRESET(EnemyElbowSlamDamage, "Enemy Elbow Slam Damage")
    PRESET(EnemyForceChokeDamage, "Enemy Force Choke Damage")
    PRESET(EnemyGroundPunch, "Enemy GroundPunch")
    PRESET(EnemyHeadButtDamage, "Enemy HeadButt Damage")
    PRESET(EnemyHeadButtDamageHarmless, "Enemy HeadButt Damage Harmless")
    PRESET(EnemyKickDamage, "Enemy Kick Damage")
    PRESET(EnemyKickgroinDamage, "Enemy Kickgroin Damage")
    PRESET(EnemyKickgroinDamageHarmless, "Enemy Kickgroin Damage Harmless")
    PRESET(EnemyPunchDamageBigGuy, "Enemy Punch Damage Big Guy")
    PRESET(EnemyPunchSpinDamage, "Enemy Punch Spin Damage")
    PRESET(EnemyPunchStrikeDamage, "Enemy Punch Strike Damage")
    PRESET(EnemyShoulderChargeDamage, "Enemy Shoulder Charge Damage")
    PRESET(EnemySlapDamageHard, "Enemy Slap Damage Hard")
    PRESET(FlexSuperDamage, "Flex Super Damage")
    PRESET(ForceChokeDamage, "Force Choke Damage")
    PRESET(GrenadeDamage, "Grenade Damage")
    PRESET(GrenadeFireDamage, "Grenade Fire Damage")
    PRESET(GroinKickDamage, "Groin Kick Damage")
    PRESET(HadokenDamage, "Hadoken Damage")
    PRESET(HammerDamage, "Hammer Damage")
    PRESET(HeadButtDamage, "HeadButt Damage")
    PRESET(HeadTorpedoDamage, "HeadTorpedo Damage")
    PRESET(KickDamage, "Kick Damage")
    PRESET(KickKneeDamage, "KickKnee Damage")
    PRESET(Punch100PalmsDamage, "Punch 100Palms Damage")
    PRESET(PunchBothSidesDamage, "Punch Both Sides Damage")
    PRESET(PunchDamage, "Punch Damage")
    PRESET(PunchElbowSlamDamage, "Punch Elbow Slam Damage")
    PRESET(PunchGroundSlam, "Punch GroundSlam")
    PRESET(PunchNormalDamage, "Punch Normal Damage")
    PRESET(PunchSeriousDamage, "Punch Serious Damage")
    PRESET(PunchShoryukenDamage, "Punch Shoryuken Damage")
    PRESET(PunchSpinDamage, "Punch Spin Damage")
    PRESET(PunchStrikeDamage, "Punch Strike Damage")
    PRESET(PunchUppercutDamage, "Punch Uppercut Damage")
    PRESET(RedbullSipDamage, "Redbull Sip Damage")
    PRESET(ReloadLevel1Damage, "Reload Level 1 Damage")
    PRESET(ReloadLevel2Damage, "Reload Level 2 Damage")
    PRESET(ReloadLevel3Damage, "Reload Level 3 Damage")
    PRESET(ShoulderChargeDamage, "Shoulder Charge Damage")
    PRESET(SlapDamage, "Slap Damage")
    PRESET(SlapDamageHard, "Slap Damage Hard")
    PRESET(SlapDamageParade, "Slap Damage Parade")
    PRESET(SlapDamageParadeEnemy, "Slap Damage Parade Enemy")
    PRESET(SomersaultStampKickDamage, "Somersault Stamp Kick Damage")
    PRESET(SpinKickDamage, "Spin Kick Damage")
    PRESET(StampKickDamage, "Stamp Kick Damage")
    PRESET(StampedeKickDamage, "Stampede Kick Damage")
    PRESET(StreetSweeperDamage, "Street Sweeper Damage")
    PRESET(ThunderClapDamage, "Thunder Clap Damage")
    PRESET(YoureFiredFireDamage, "Youre Fired Fire Damage")
#undef PRESET
};

using DamageDataMask = ScriptableEnumMask<DamageData>;  // a choice of presets in designer data

}  // namespace game
