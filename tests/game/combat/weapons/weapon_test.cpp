// Everything that is held, thrown and fired, in the hero's hand and in others'.
#include "game/combat/weapons/weapon.h"

#include <gtest/gtest.h>

#include "game/combat/weapons/ammo.h"
#include "game/combat/weapons/character_weapon_visibility.h"
#include "game/combat/weapons/projectile.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::WeaponType;

namespace {

game::CharacterWeaponVisibility& Hands(game::Unit& fighter) {
    return *fighter.Movement()->WeaponVisibility();
}

// Counts every projectile in the scene, whoever fired it.
size_t ShotsInTheAir() {
    return Scenes::FindAll<game::Projectile>().size();
}

}  // namespace

TEST(Weapons, OfTheHeroShowAndDoWhatTheyAreFor) {
    struct Case {
        WeaponType type;
        float apart;  // 0: not to be fired
    };
    const Case cases[] = {
        {WeaponType::Pistol, 6},         {WeaponType::Axe, 0},         {WeaponType::MachineGun, 6},
        {WeaponType::Stapler, 5},        {WeaponType::CoffeeMug, 3},   {WeaponType::ThrowingKnife, 5},
        {WeaponType::TaserGun, 4},       {WeaponType::NinjaStar, 5},   {WeaponType::Hammer, 0},
        {WeaponType::CoffeeMugDrink, 0}, {WeaponType::DeliveryBox, 3}, {WeaponType::MiniGun, 6},
        {WeaponType::Chainsaw, 0},       {WeaponType::Hadoken, 5},     {WeaponType::Banana, 2.5f},
        {WeaponType::RedBullDrink, 0},   {WeaponType::GlueGun, 3},     {WeaponType::MailBomb, 3},
        {WeaponType::PaperCupDrink, 0},
    };
    tests::Duel duel;
    for (const Case& c : cases)
        for (const int side : {1, -1}) {
            SCOPED_TRACE(std::to_string(static_cast<int>(c.type)) + (side > 0 ? " right" : " left"));
            // Weapons that are not fired still need an opponent for the duel; he stands 3 away.
            duel.Meet("Big Worker", side, c.apart > 0 ? c.apart : 3);
            game::CharacterWeaponVisibility& hands = Hands(duel.Hero());
            hands.ShowWeapon(c.type);
            ASSERT_TRUE(hands.CurrentWeapon());
            EXPECT_TRUE(hands.CurrentWeapon()->Owner().IsActiveInHierarchy());
            if (c.apart > 0) {
                duel.Frame();
                game::Health& victim = *duel.Enemy().Health();
                const float health = victim.CurrentHealth();
                // Not everything costs health within the time given. An attack by the hero that is
                // recorded later than this one counts as a hit, too.
                const double attacked = victim.LastHeroAttackTime;
                hands.FireWeapon();
                duel.Run(1.5f);
                EXPECT_TRUE(victim.CurrentHealth() < health || victim.LastHeroAttackTime > attacked);
            }
            hands.HideWeapon(c.type);
            // Hiding takes effect at once, without a frame in between.
            EXPECT_FALSE(hands.CurrentWeapon());
        }
    EXPECT_EQ(duel.problems, std::vector<std::string>());
}

TEST(Weapons, FireInBursts) {
    tests::Duel duel;
    // Slow peas that live 0.8 seconds: they stay in the air long enough to be counted together,
    // and are gone soon after.
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "Test Pea": { "base": "Glue Blob", "components": { "Projectile": { "_speed": 2, "_life": 0.8 } } }, "Test Gun": { "base": "Pistol",
        "components": { "Weapon": { "projectile": "Test Pea", "_ammoCount": 3, "_fireRate": 0.1, "_alwaysFireHorizontal": true } } } } })");
    duel.Meet("Office Worker", -1, 3);
    // The enemy is on his left, so to the right nothing ends a pea before its time.
    duel.Hero().Movement()->ForceFacingDirection(1);  // into the air
    SceneObject& object = Assets::Get<Template>("Test Gun").Copy(&duel.Hero().Movement()->RightHand()->Owner());
    game::Weapon& gun = *object.GetComponent<game::Weapon>();
    gun.Fire(*duel.Hero().Movement());
    EXPECT_EQ(ShotsInTheAir(), 1u) << "the first comes at once";
    // Half a second of real time with the game standing still. The wait between two shots is game
    // time, so no second one may come.
    Time::SetScale(0);
    duel.Run(0.5f);
    EXPECT_EQ(ShotsInTheAir(), 1u);
    Time::SetScale(1);
    // Just over the 0.1 between two shots, and not enough for a third.
    duel.Run(0.13f);
    EXPECT_EQ(ShotsInTheAir(), 2u);
    // Time for several more, but the burst ends at its three. The first pea is some 0.43 seconds
    // old and still flying.
    duel.Run(0.3f);
    EXPECT_EQ(ShotsInTheAir(), 3u);
    // Put away after the burst; a second later all peas have outlived their 0.8.
    object.SetActive(false);
    duel.Run(1);
    EXPECT_EQ(ShotsInTheAir(), 0u);
    gun.Fire(*duel.Hero().Movement());
    EXPECT_EQ(ShotsInTheAir(), 0u) << "a weapon that was put away";
}

TEST(Weapons, AreHeldToTheEndByWhoAlwaysHoldsThem) {
    tests::Duel duel;
    duel.Meet("AxeEnemy", 1, 3);
    game::CharacterWeaponVisibility& hands = Hands(duel.Enemy());
    // A Ref to the very weapon, so that the same one can be recognised after the attempts to hide
    // it and looked at after he has lost it.
    const Ref<game::Weapon> axe = hands.CurrentWeapon();
    ASSERT_TRUE(axe);
    // Neither the call for this type nor the one for all weapons may take it from him. Only his
    // death does.
    hands.HideWeapon(WeaponType::Axe);
    hands.HideAllWeapons();
    EXPECT_EQ(hands.CurrentWeapon(), axe);
    game::Damage last(duel.Hero(), 1000, game::DamageType::Melee);
    duel.Enemy().Health()->TakeDamage(last);
    EXPECT_FALSE(hands.CurrentWeapon());
    EXPECT_FALSE(axe->Owner().IsActive());
}

TEST(Ammo, IsThereOrNot) {
    tests::Duel duel;
    game::Ammo& ammo = duel.Hero().Owner().AddComponent<game::Ammo>();
    struct Case {
        int max, current;
        bool has;
    };
    // A maximum of 0 means that ammunition is not counted, so there is some even at 0. With a
    // maximum of 5 it depends on what is left, and a negative maximum has none even with 3 left.
    for (const Case& c : {Case{0, 0, true}, {5, 0, false}, {5, 1, true}, {-1, 3, false}}) {
        ammo.maxAmmo = c.max;
        ammo.currentAmmo = c.current;
        EXPECT_EQ(ammo.HasAmmo(), c.has) << c.max << " " << c.current;
    }
}
