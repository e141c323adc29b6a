// Armed limbs: who is hit, and how often.
#include "game/combat/collision_damager.h"

#include <gtest/gtest.h>

#include "game/combat/combo_manager.h"
#include "game/combat/damage_data.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::CollisionDamager;

namespace {

// The hero's right fist, touching somebody's chest.
class Fist {
public:
    // Takes the damager of the hero's right hand and keeps references into the duel. It must not
    // outlive that duel, and the tests make it after Meet and Play.
    explicit Fist(tests::Duel& duel)
        : _hero(duel.Hero()), damager(*_hero.Movement()->RightHand()->GetComponent<CollisionDamager>()) {}

    void Touch(game::Unit& other) { TouchAt(other, 5); }
    // Builds the contact by hand, so the result does not hang on the physics or on the pose of the
    // arm. The velocity points left at the given speed. The one point lies four fifths of the way
    // to the other: from 0 to 1 that is x = 0.8. contact.points refers to the local point, so the
    // call has to come before the end of this scope.
    void TouchAt(game::Unit& other, float speed) {
        Contact contact;
        contact.otherBody = other.Movement()->Torso().Get();
        contact.other = contact.otherBody->GetComponentInChildren<Collider>();
        contact.relativeVelocity = {-speed, 0, 0};
        const ContactPoint point{.point = Lerp(_hero.Position(), other.Position(), 0.8f)};
        contact.points = {&point, 1};
        damager.OnContactBegin(contact);
    }
    // Goes past the contact: there is no speed and no body here, just a place, a collider and the
    // health to take from. TouchAt uses the same place, so the two differ in the way in, not in
    // where they hit.
    void Reach(game::Unit& other) {
        damager.TryDamageEnemy(Lerp(_hero.Position(), other.Position(), 0.8f),
                               *other.Movement()->Torso()->GetComponentInChildren<Collider>(), *other.Health());
    }

private:
    // Stands before damager because members are initialised in the order of their declaration, and
    // damager is looked up through the hero.
    game::Unit& _hero;

public:
    CollisionDamager& damager;
};

}  // namespace

TEST(ArmedLimb, HitsWhoItShould) {
    // The defaults describe a blow that lands: armed, at speed 5, from the front. A row names just
    // what it changes, so a failure points at that one condition.
    struct Case {
        const char* rule;
        bool armed = true;
        float speed = 5;
        bool behind = false;
        const char* preset = "{}";
        bool hits = true;
    };
    const Case cases[] = {
        {.rule = "in front"},
        {.rule = "at rest", .armed = false, .hits = false},
        {.rule = "too slow", .speed = 1, .hits = false},
        {.rule = "behind", .behind = true, .hits = false},
        {.rule = "behind, with a blow to both sides",
         .behind = true,
         .preset = R"({ "canDamageBothDirections": true })"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        tests::Duel duel;
        // The move is made anew for each case, with the preset of the row pasted in as its
        // damageData. "{}" leaves the preset as it is by default, so the last two rows differ in
        // canDamageBothDirections alone.
        const AddedAssets assets(std::string(R"({ "family": "CharacterMovementState", "entries": { "Test Blow": {
            "type": "SlowMovementMovementState", "takeFullControl": true, "damageData": )") +
                                 c.preset + "} } }");
        duel.Meet("Office Worker", 1, 1);
        // The enemy was met at side 1, so a hero who faces -1 has him at his back. The contact
        // itself stays the same.
        if (c.behind) duel.Hero().Movement()->ForceFacingDirection(-1);
        duel.Play(duel.Hero(), "Test Blow");
        const float health = duel.Enemy().Health()->CurrentHealth();
        Fist fist(duel);
        if (c.armed) fist.damager.Enable(0.3f);
        fist.TouchAt(duel.Enemy(), c.speed);
        // Both sides are truth values: the rule is whether he loses health at all, not how much.
        EXPECT_EQ(duel.Enemy().Health()->CurrentHealth() < health, c.hits);
    }
}

// One arming is worth one hit for each victim. With full health F and a blow worth d, the reach
// leaves F - d, the touch after it still F - d, and a touch after arming again F - 2d.
TEST(ArmedLimb, HitsEverybodyOnceEachTimeItIsArmed) {
    tests::Duel duel;
    duel.Meet("Big Worker", 1, 1);
    duel.Play(duel.Hero(), "Kick");
    game::Health& victim = *duel.Enemy().Health();
    const float full = victim.CurrentHealth();
    Fist fist(duel);
    fist.damager.Enable(0.3f);
    // The first hit comes by reach and the next by touch on purpose: both ways have to share the
    // memory of who was hit, or he would pay twice for one blow.
    fist.Reach(duel.Enemy());
    const float once = full - victim.CurrentHealth();
    EXPECT_GT(once, 0);
    fist.Touch(duel.Enemy());
    EXPECT_EQ(victim.CurrentHealth(), full - once);
    fist.damager.Enable(0.3f);
    fist.Touch(duel.Enemy());
    EXPECT_EQ(victim.CurrentHealth(), full - 2 * once);

    // Nobody disarms the limb here. It was armed for 0.3 s, and after 0.4 s it must have gone to
    // rest by itself.
    fist.damager.Enable(0.3f);
    duel.Run(0.4f);
    EXPECT_FALSE(fist.damager.IsEnabled());
}

// Only touches count. What the reach of the limb finds first hurts as much, but leaves the combo as it is.
TEST(ArmedLimb, RaisesTheComboByTouch) {
    tests::Duel duel;
    const game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    // Takes a pointer to a member of Fist, so that the same scene is played for both ways of
    // hitting and nothing but the way differs.
    const auto after = [&](void (Fist::*hit)(game::Unit&)) {
        duel.Meet("Big Worker", 1, 1);
        duel.Play(duel.Hero(), "Kick");
        Fist fist(duel);
        fist.damager.Enable(0.3f);
        (fist.*hit)(duel.Enemy());
        duel.Frame();
        return combo.CurrentCombo();
    };
    // The reach goes first because nothing here resets the combo in between: a 1 left by the touch
    // would spoil the 0 expected of the reach.
    EXPECT_EQ(after(&Fist::Reach), 0);
    EXPECT_EQ(after(&Fist::Touch), 1);
}

// The enemy's armed hand meets the hero's armed hand. An "Enemy Punch" is stopped: his limb is
// disarmed and the hero keeps his health. A "Big Punch" goes through and hurts. The hero's own
// limb stays armed in both cases.
TEST(ArmedLimb, GivesWayToABlowThatMeetsIt) {
    struct Case {
        const char *enemy, *move;
        bool givesWay;
    };
    for (const Case& c : {Case{"Office Worker", "Enemy Punch", true}, Case{"Big Worker", "Big Punch", false}}) {
        SCOPED_TRACE(c.move);
        tests::Duel duel;
        duel.Meet(c.enemy, 1, 1);
        duel.Play(duel.Hero(), "Kick");
        duel.Play(duel.Enemy(), c.move);
        CollisionDamager& mine = *duel.Hero().Movement()->RightHand()->GetComponent<CollisionDamager>();
        CollisionDamager& his = *duel.Enemy().Movement()->RightHand()->GetComponent<CollisionDamager>();
        mine.Enable(0.3f);
        his.Enable(0.3f);
        Contact contact;
        // The contact is seen from the enemy's limb, so the other body is the hero's hand, not his
        // torso, and the velocity has the opposite sign of the one in Fist.
        contact.otherBody = duel.Hero().Movement()->RightHand().Get();
        contact.other = contact.otherBody->GetComponentInChildren<Collider>();
        contact.relativeVelocity = {5, 0, 0};
        const ContactPoint point{.point = duel.Hero().Position() + Vec3(0.3f, 0.4f, 0)};
        contact.points = {&point, 1};
        const float health = duel.Hero().Health()->CurrentHealth();
        his.OnContactBegin(contact);
        EXPECT_EQ(his.IsEnabled(), !c.givesWay);
        // Reads as "unchanged if and only if he gives way". For the "Big Punch" the comparison has
        // to be false, that is, the hero has lost health.
        EXPECT_EQ(duel.Hero().Health()->CurrentHealth() == health, c.givesWay);
        EXPECT_TRUE(mine.IsEnabled());
    }
}

TEST(ArmedLimb, OfATurnedColleagueHitsHisOwnAndNotTheHero) {
    struct Case {
        const char* rule;
        bool isTurned;  // who strikes
        bool isAtHero;  // or at a colleague
        bool isVictimTurned = false;
        bool hits = true;
    };
    // Being turned works both ways: it changes whom he hits and who hits him. An enemy spares his
    // own, but strikes the same colleague once that one is turned.
    const Case cases[] = {
        {.rule = "an enemy at the hero", .isTurned = false, .isAtHero = true},
        {.rule = "a turned one at the hero", .isTurned = true, .isAtHero = true, .hits = false},
        {.rule = "a turned one at an enemy", .isTurned = true, .isAtHero = false},
        {.rule = "an enemy at a turned one", .isTurned = false, .isAtHero = false, .isVictimTurned = true},
        {.rule = "an enemy at his own", .isTurned = false, .isAtHero = false, .hits = false},
    };
    const auto turn = [](game::Unit& unit) { unit.AssignNewFaction(game::FactionType::Neutral, 10, false); };
    tests::Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        const float apart = 0.9f;
        // If the blow is for a colleague, the enemy is met 6 away from the hero and the colleague
        // is put 0.9 before him, so the hero is out of reach and cannot be hit instead.
        duel.Meet("Office Worker", 1, c.isAtHero ? apart : 6);
        Ref<game::Unit> victim = duel.Hero();
        if (!c.isAtHero) {
            victim = Assets::Get<Template>("Office Worker")
                         .Copy({.position = {duel.Enemy().X() - apart, 0, 0}})
                         .GetComponent<game::Unit>();
            // The colleague has to stand still and not strike back, or the distance and the
            // healths would no longer be those of the case.
            victim->AI()->PauseInput(1000);
            duel.Frame();
        }
        if (c.isTurned) turn(duel.Enemy());
        if (c.isVictimTurned) turn(*victim);
        const float health = victim->Health()->CurrentHealth();
        duel.Play(duel.Enemy(), "Enemy Punch");
        // No limb is armed by hand here. The move is played through, so that its own arming and
        // the real contacts are tested along with the choice of the victim.
        duel.Run(1.2f);
        EXPECT_EQ(victim->Health()->CurrentHealth() < health, c.hits);
        // The duel is shared by all the cases, so the extra colleague has to go before the next
        // one begins.
        if (!c.isAtHero) Destroy(&victim->Owner());
    }
}

// Bystanders who came to help would otherwise keep the elevator shut for ever.
TEST(ArmedLimb, OfTheHeroHitsHisHelpersOnlyWhenNoEnemyIsLeft) {
    // The one in front of the hero is turned and so becomes a helper. While another worker who was
    // not turned stands at x = 5, the punch goes past the helper; without that worker it hits him.
    for (const bool isEnemyLeft : {true, false}) {
        SCOPED_TRACE(isEnemyLeft);
        tests::Duel duel;
        duel.Meet("Office Worker", 1, 0.9f);
        duel.Enemy().AssignNewFaction(game::FactionType::Neutral, 10, false);
        if (isEnemyLeft)
            Assets::Get<Template>("Office Worker")
                .Copy({.position = {5, 0, 0}})
                .GetComponent<game::Unit>()
                ->AI()
                ->PauseInput(1000);
        duel.Frame();
        const float health = duel.Enemy().Health()->CurrentHealth();
        duel.Play(duel.Hero(), "Punch");
        duel.Run(0.6f);
        EXPECT_EQ(duel.Enemy().Health()->CurrentHealth() < health, !isEnemyLeft);
    }
}
