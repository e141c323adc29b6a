// Attacks on everybody around: stamps, earthquakes, black holes, slashes; and what bosses do when they are hurt.
#include <gtest/gtest.h>

#include "game/character/layer_masks.h"
#include "game/combat/adjust_health_based_on_difficulty.h"
#include "game/combat/character_health_trigger.h"
#include "game/combat/effects/character_on_fire.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/special/black_hole_suction.h"
#include "game/combat/special/damage_slash.h"
#include "game/combat/special/earthquake_collision_triggerer.h"
#include "game/combat/special/explosion.h"
#include "game/combat/special/stamp_collision_triggerer.h"
#include "game/progression/player_promotion.h"
#include "game/tower/props/glass_shatter.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {

// Hands the slam a contact built by hand, so no real fall is needed. The contact only points at
// the local ContactPoint, which means it holds good for the length of this call and no longer.
template <class Slam>
void TouchFloor(Slam& slam, SceneObject& floor, Vec3 point) {
    Contact contact;
    contact.other = floor.GetComponent<Collider>();
    const ContactPoint at{.point = point, .normal = Up};
    contact.points = {&at, 1};
    slam.OnContactBegin(contact);
}

// The damage is dealt at once, outside any frame. A test that waits for a consequence has to run
// the duel afterwards.
void Hit(game::Unit& victim, game::Unit& by, float amount) {
    game::Damage damage(by, amount, game::DamageType::Melee);
    victim.Health()->TakeDamage(damage);
}

}  // namespace

// Both legs get the same component and both touch the floor, but the enemy may be stunned by one
// of the two at most.
TEST(GroundSlams, StrikeOnceHoweverManyLimbsLand) {
    tests::Duel duel;
    SceneObject& floor = SceneObject::Create("Floor");
    floor.SetLayer(game::Layers::Ground);
    // Thirty units below the origin, out of the fighters' way: it is there to be named as the
    // collider that was touched.
    floor.SetPosition({0, -30, 0});
    floor.AddComponent<BoxCollider>();
    // The pointer argument only carries the type, so that the lambda can deduce Slam. It is null
    // and is not used.
    const auto slam = [&]<class Slam>(Slam*, float apart) {
        duel.Meet("Big Worker", 1, apart);
        duel.Run(1);
        const game::CharacterMovement& hero = *duel.Hero().Movement();
        int shaken = 0;
        for (const Ref<RigidBody>& leg : {hero.LeftLeg(), hero.RightLeg()}) {
            // Clears the stun of the leg before, so that a stun seen after the touch comes from
            // this touch. Two effective landings would add up to 2, and one gives 1.
            duel.Enemy().Movement()->CancelStun();
            TouchFloor(leg->Owner().AddComponent<Slam>(), floor, duel.Hero().Position());
            shaken += duel.Enemy().Movement()->IsStunned();
        }
        // The slam takes itself off the leg after its strike; the next call would otherwise find
        // an old one beside the new.
        duel.Run(1);
        EXPECT_EQ(hero.LeftLeg()->GetComponent<Slam>(), nullptr);
        return shaken;
    };
    // At 1.5 units the stamp reaches him, at 4 it does not, and the earthquake still does at 6.
    EXPECT_EQ(slam(static_cast<game::StampCollisionTriggerer*>(nullptr), 1.5f), 1);
    EXPECT_EQ(slam(static_cast<game::StampCollisionTriggerer*>(nullptr), 4), 0);
    EXPECT_EQ(slam(static_cast<game::EarthquakeCollisionTriggerer*>(nullptr), 6), 1);
}

TEST(BlackHole, HoldsTheHerosEnemiesAndLetsThemGo) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 4);
    const Ref<RigidBody> torso = duel.Enemy().Movement()->Torso();
    // They stand 4 apart, so the hole hangs about 2 units from each of them. The limit of 1.8
    // below is only kept if the enemy has been drawn in.
    const Vec3 middle = Lerp(duel.Hero().Position(), duel.Enemy().Position(), 0.5f) + Up * 0.6f;
    SceneObject& hole = SceneObject::Create("Hole");
    hole.SetPosition(middle);
    hole.AddComponent<game::BlackHoleSuction>();
    duel.Run(0.5f);
    // The hole takes gravity from those it holds. The hero is just as near and must keep his.
    EXPECT_FALSE(torso->UseGravity());
    EXPECT_TRUE(duel.Hero().Movement()->Torso()->UseGravity());
    duel.Run(1);
    EXPECT_LT(Distance(torso->WorldCentreOfMass(), middle), 1.8f);
    // Destroying the hole while it still holds him is the case that matters: his gravity has to
    // come back without any further call.
    Destroy(&hole);
    duel.Run(0.1f);
    EXPECT_TRUE(torso->UseGravity());
}

TEST(Slash, HurtsTheOtherSideOnce) {
    tests::Duel duel;
    duel.Meet("Big Worker", 1, 1);
    const float health = duel.Enemy().Health()->CurrentHealth(), own = duel.Hero().Health()->CurrentHealth();
    SceneObject& cut = SceneObject::Create("Cut");
    cut.SetPosition(Lerp(duel.Hero().Position(), duel.Enemy().Position(), 0.5f));
    const Ref<game::DamageSlash> slash = cut.AddComponent<game::DamageSlash>();
    slash->Setup(duel.Hero());
    duel.Run(0.3f);
    // Exactly one point is gone although the slash touched him for many frames, so each victim is
    // counted once.
    EXPECT_EQ(duel.Enemy().Health()->CurrentHealth(), health - 1);
    EXPECT_EQ(duel.Hero().Health()->CurrentHealth(), own);
    duel.Run(0.3f);
    // The Ref turns false when its object is destroyed, which must have happened within 0.6
    // seconds.
    EXPECT_FALSE(slash);
}

TEST(Explosions, BreakGlass) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 8);
    SceneObject& pane = SceneObject::Create("Pane");
    pane.SetPosition(duel.Hero().Position() + Right * 1.5f);
    pane.AddComponent<BoxCollider>().SetSize({0.1f, 2, 2});
    pane.AddComponent<game::GlassShatter>();
    duel.Frame();
    game::EffectsController::Instance()->SpawnExplosion(&Assets::Get<Template>("Explosion"), duel.Hero().Position(),
                                                        *duel.Hero().Movement());
    // No frame passes after the explosion is spawned, so the glass has to break inside that call.
    EXPECT_FALSE(pane.GetComponent<BoxCollider>()->IsEnabled());
}

TEST(Fire, BurnsForAWhile) {
    tests::Duel duel;
    duel.Meet("Big Worker", 1, 3);
    game::CharacterOnFire& fire = *duel.Enemy().Health()->CharacterOnFire();
    game::Damage damage(duel.Hero(), 1, game::DamageType::Fire);
    duel.Enemy().Health()->TakeDamage(damage);
    EXPECT_TRUE(fire.IsBurning());
    // Lit again while he is already burning. He must be out 1.1 seconds later, so the new second
    // is not added to a longer burn.
    fire.StartBurning(1);
    duel.Run(1.1f);
    EXPECT_FALSE(fire.IsBurning());
    // While he is unstoppable, a new fire does not take hold at all.
    duel.Enemy().Health()->SetUnstoppable(1);
    fire.StartBurning(1);
    EXPECT_FALSE(fire.IsBurning());
}

// ---- bosses

TEST(HealthTrigger, FiresAtItsHitAndItsShare) {
    struct Case {
        const char* rule;
        // A piece of JSON that is pasted into the trigger component of the boss below, so it must
        // be a valid list of members without a comma at its end.
        const char* when;
        std::vector<float> hits;
        int fires;
    };
    // Health is 10 in each case. The blow of 7 leaves 3, which is below three quarters, half and a
    // third (3.33) and so fires three times; 0.5 more leaves 2.5, still above a fifth (2).
    const Case cases[] = {
        {"the first and the second hit", R"("_triggerWhenHurt": true, "_triggerWhenHurtTwice": true)", {1, 1, 1}, 2},
        {"a hit that took nothing does not count", R"("_triggerWhenHurtTwice": true)", {1, 0}, 0},
        {"all shares that one blow passes",
         R"("_triggerWhenThreeQuartersHealth": true, "_triggerWhenHalfHealth": true, "_triggerWhenThirdHealth": true,
            "_triggerWhenFifthHealth": true)",
         {7, 0.5f},
         3},
        {"death, once", R"("_triggerWhenDead": true)", {20, 1}, 1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        tests::Duel duel;
        // The template has to be there before Meet asks for it by name.
        const AddedAssets assets(
            std::string(R"({ "family": "Template", "entries": { "Test Boss": { "base": "Big Worker",
            "components": { "Health": { "maxHealth": 10 }, "CharacterHealthTrigger": { "_newExitStunMoves": ["Kick"], )") +
            c.when + " } } } } }");
        duel.Meet("Test Boss", 1, 4);
        int fired = 0;
        // Counts by the log line, which must match to the last character, including the blank at
        // its end. The listener refers to the local counter, so the former one is put back before
        // this pass ends.
        const Log::Listener before =
            Log::SetListener([&](LogLevel, const std::string& text) { fired += text == "Change exit stun moves "; });
        for (const float hit : c.hits) {
            Hit(duel.Enemy(), duel.Hero(), hit);
            duel.Run(0.1f);
        }
        Log::SetListener(before);
        EXPECT_EQ(fired, c.fires);
    }
}

// He got up once more for what he does at half of his health, and stood there as a corpse.
TEST(HealthTrigger, WhoFallsAtOneBlowStaysDown) {
    tests::Duel duel;
    duel.Meet("ManagerBoss", 1, 4);
    // One blow takes him past half of his health and to death at the same time.
    Hit(duel.Enemy(), duel.Hero(), 100000);
    duel.Run(1.5f);
    // The y of the torso's up axis is 1 when he stands and 0 when he lies flat; below 0.7 he leans
    // by more than about 45 degrees.
    EXPECT_LT(duel.Enemy().Movement()->Torso()->Owner().UpAxis().y, 0.7f);
}

TEST(Difficulty, GivesEnemiesMoreHealth) {
    struct Case {
        int level;
        float health, expected;
    };
    // The numbers fit three tenths more for each level, rounded up to a whole: 15 at level 1 gives
    // 19.5 and so 20, and 10 at level 2 gives 16.
    for (const Case& c : {Case{0, 10, 10}, {1, 10, 13}, {1, 15, 20}, {2, 10, 16}}) {
        tests::Duel duel;
        duel.Meet("BasicEnemy", 1, 4);
        game::PlayerPromotion::difficultyLevel = c.level;
        duel.Enemy().Health()->maxHealth = c.health;
        // Called by hand, since the level and the health were set after he had come into the
        // scene.
        duel.Enemy().GetComponent<game::AdjustHealthBasedOnDifficulty>()->OnStart();
        // The level is static and would outlive this duel, so it is reset before anything is
        // checked.
        game::PlayerPromotion::difficultyLevel = 0;
        EXPECT_EQ(duel.Enemy().Health()->maxHealth, c.expected) << c.level << " " << c.health;
    }
}
