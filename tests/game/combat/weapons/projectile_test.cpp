/*
 * Shoots projectiles from templates at fighters and checks whom they hurt, how far they go and
 * that they are gone in the end. Shoot copies a template and tells the shot who fired it; from
 * there it either flies through the frames of a Duel or is asked directly to look for victims
 * around it. Some tests add templates of their own, which live as long as the AddedAssets object
 * beside them. The last test covers explosions, with distance and walls.
 */
#include "game/combat/weapons/projectile.h"

#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "game/character/layer_masks.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/special/explosion.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {

// Setup has to come before the first frame, because it ties the shot to its shooter and so decides
// whom it may hurt. The reference is good only as long as the shot exists; a test that waits for
// its end keeps a Ref instead.
game::Projectile& Shoot(const std::string& name, game::Unit& by, Vec3 from, Vec3 way) {
    SceneObject& object = Assets::Get<Template>(name).Copy({.position = from, .rotation = LookRotation(way, Up)});
    game::Projectile& shot = *object.GetComponent<game::Projectile>();
    shot.Setup(*by.Movement());
    return shot;
}

}  // namespace

// 200 units a second are two units and more a step.
TEST(Projectiles, PassThroughNobody) {
    tests::Duel duel;
    for (const float step : {0.01f, 0.02f})
        for (int i = 0; i < 12; ++i) {
            // At a step of 0.01 a bullet moves 2 units, at 0.02 it moves 4, both far more than a
            // body is thick.
            SCOPED_TRACE(std::to_string(step) + " " + std::to_string(i));
            duel.Meet("Big Worker", 1, 10);
            Time::SetStep(step);
            const float health = duel.Enemy().Health()->CurrentHealth();
            const Vec3 chest = duel.Enemy().Movement()->Spine2()->WorldCentreOfMass();
            // Each try starts 0.17 farther back, from 4 to 5.87 units before the chest. Over the
            // twelve tries the places where a step ends shift by nearly 2 units, so some of them
            // straddle the body.
            Shoot("Pistol Bullet", duel.Hero(), {chest.x - 4 - 0.17f * static_cast<float>(i), chest.y, 0}, Right);
            duel.Run(0.2f);
            EXPECT_LT(duel.Enemy().Health()->CurrentHealth(), health);
        }
}

TEST(Projectiles, HurtTheOtherSideAndEnemiesAlsoTheirOwn) {
    struct Case {
        const char* rule;
        const char* shot;
        bool byHero, atHero;
        bool isReversed;
        bool hurts;
    };
    const Case cases[] = {
        {"hero at enemy", "Pistol Bullet", true, false, false, true},
        {"hero at hero", "Pistol Bullet", true, true, false, false},
        {"hero at hero, turned round", "Pistol Bullet", true, true, true, true},
        {"enemy at hero", "Enemy Pistol Bullet", false, true, false, true},
        {"enemy at himself", "Enemy Pistol Bullet", false, false, false, false},
        {"enemy at himself, turned round", "Enemy Pistol Bullet", false, false, true, true},
    };
    tests::Duel duel;
    // Health is read anew in each case, as the same hero goes through all of them and is hurt in
    // some.
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        duel.Meet("Big Worker", 1, 4);
        game::Unit& victim = c.atHero ? duel.Hero() : duel.Enemy();
        const float health = victim.Health()->CurrentHealth();
        // Placed right on the victim, so that only the question of sides decides and not the aim.
        game::Projectile& shot = Shoot(c.shot, c.byHero ? duel.Hero() : duel.Enemy(), victim.Position(), Right);
        // Must come before the check below, which already goes by the side that the shot is on.
        if (c.isReversed) shot.ReverseFaction();
        // Called by hand with a radius of 0.2. No frame passes before the expectations, so the
        // flight plays no part.
        shot.CheckCurrentPositionForEnemies(0.2f);
        EXPECT_EQ(victim.Health()->CurrentHealth() < health, c.hurts);
        EXPECT_EQ(shot.HasHitSomething(), c.hurts);
        duel.Run(0.6f);
    }
}

TEST(Projectiles, OfAnEnemyHitAnotherOneInTheirWay) {
    tests::Duel duel;
    duel.Meet("Big Worker", -1, 6);  // on the left of the hero, looking at him
    game::Unit& between = *Assets::Get<Template>("Big Worker").Copy({.position = {0, 0, 0}}).GetComponent<game::Unit>();
    // Keeps him from walking off or striking during the test.
    between.AI()->PauseInput(100);
    duel.Run(0.8f);
    const float health = between.Health()->CurrentHealth(), own = duel.Enemy().Health()->CurrentHealth();
    const float hero = duel.Hero().Health()->CurrentHealth();
    const Vec3 chest = duel.Enemy().Movement()->Spine2()->WorldCentreOfMass();
    // It starts inside the shooter's own chest, so it also shows that he does not hit himself. The
    // one in between stops it before the hero.
    Shoot("Enemy Pistol Bullet", duel.Enemy(), chest, Right);
    duel.Run(0.2f);
    EXPECT_LT(between.Health()->CurrentHealth(), health);
    EXPECT_EQ(duel.Enemy().Health()->CurrentHealth(), own);
    EXPECT_EQ(duel.Hero().Health()->CurrentHealth(), hero);
}

TEST(Projectiles, GoThroughAsManyAsTheyMay) {
    tests::Duel duel;
    // One hit that it survives means two victims: it goes through the first, ends in the second
    // and leaves the third alone.
    const AddedAssets assets(R"({ "family": "Template", "entries": { "Test Bullet": { "base": "Pistol Bullet",
        "components": { "Projectile": { "_enemyHits": 1, "_disableOnCollision": false, "_collisionRate": 0 } } } } })");
    duel.Meet("Big Worker", 1, 4);
    std::vector<game::Unit*> row{&duel.Enemy()};
    for (const float x : {4.0f, 6.0f}) {
        row.push_back(Assets::Get<Template>("Big Worker").Copy({.position = {x, 0, 0}}).GetComponent<game::Unit>());
        row.back()->AI()->PauseInput(100);
        // Turns them to face the shot, as the first enemy does.
        row.back()->Movement()->ForceFacingDirection(-1);
    }
    duel.Run(0.8f);
    // All of them come from the same template, so the first one's maximum serves for the whole
    // row.
    const float full = row[0]->Health()->maxHealth;
    Shoot("Test Bullet", duel.Hero(), {0, row[0]->Movement()->Spine2()->WorldCentreOfMass().y, 0}, Right);
    duel.Run(0.3f);
    EXPECT_LT(row[0]->Health()->CurrentHealth(), full);
    EXPECT_LT(row[1]->Health()->CurrentHealth(), full);
    EXPECT_EQ(row[2]->Health()->CurrentHealth(), full);
}

TEST(Projectiles, BounceStickAndLeaveNothingBehind) {
    tests::Duel duel;
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "Test Ball": { "base": "Thrown Mug", "components": { "Projectile": { "_groundBounces": 2, "_life": 4, "_additionYStartingVelocity": 0 } } } } })");
    duel.Meet("Big Worker", 1, 5);
    duel.Run(1);
    // Counted before anything is thrown. The same number at the end shows that neither the shots
    // nor what they spawned are left at the top of the scene.
    const size_t objects = Scenes::Active()->Roots().size();
    // Straight up, with a life of 4 seconds. The runs below add up to 6.5, so it has to be gone by
    // then even if its bounces do not end it.
    const Ref<game::Projectile> ball = Shoot("Test Ball", duel.Hero(), {0, 2, 0}, Up);
    duel.Run(0.1f);
    EXPECT_TRUE(ball);
    const Ref<game::Projectile> knife =
        Shoot("Thrown Knife", duel.Hero(), {0, duel.Enemy().Movement()->Spine2()->WorldCentreOfMass().y, 0}, Right);
    duel.Run(0.4f);
    // An ASSERT, because the next line reaches through the Ref.
    ASSERT_TRUE(knife) << "it sticks in him";
    EXPECT_LT(Distance(knife->Owner().Position(), duel.Enemy().Position()), 1.2f);
    duel.Run(6);
    EXPECT_FALSE(ball);
    EXPECT_FALSE(knife);
    EXPECT_EQ(Scenes::Active()->Roots().size(), objects);
}

TEST(Projectiles, ComeUpAgainAsOftenAsTheyMayBounce) {
    tests::Duel duel;
    // The templates are named after their number of bounces, so the number itself picks the one to
    // throw.
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "0": { "base": "Thrown Parcel", "components": { "Projectile": { "_groundBounces": 0 } } },
        "1": { "base": "Thrown Parcel", "components": { "Projectile": { "_groundBounces": 1 } } },
        "2": { "base": "Thrown Parcel", "components": { "Projectile": { "_groundBounces": 2 } } } } })");
    for (const int bounces : {0, 1, 2})
        for (const float height : {0.9f, 1.2f}) {
            const Ref<game::Projectile> parcel = Shoot(std::to_string(bounces), duel.Hero(), {-5, height, 0}, Right);
            // The throw is the first rise and brings this to 0, and each bounce adds one. With two
            // bounces there are three rises, and -1 + 3 = 2.
            int ups = -1;  // he throws it upwards
            // Runs until the parcel is destroyed, when the Ref turns false. A rise is counted only
            // where it begins, however many frames it lasts; the limit of 1 passes over small
            // jolts.
            for (bool wasUp = false; parcel; duel.Frame()) {
                const bool isUp = parcel->GetComponent<RigidBody>()->Velocity().y > 1;
                ups += isUp && !wasUp ? 1 : 0;
                wasUp = isUp;
            }
            EXPECT_EQ(ups, bounces) << height;
        }
}

// ---- what goes off

TEST(Explosions, HurtWhoIsNearAndNotBehindAWall) {
    struct Case {
        const char* rule;
        float apart;
        bool hasWall, hurts, throws;
    };
    // Being thrown reaches farther than being hurt: at 4.5 units he flies but loses nothing. A
    // wall stops both.
    const Case cases[] = {
        {"near", 2, false, true, true},
        {"farther off", 4.5f, false, false, true},
        {"far away", 7, false, false, false},
        {"near, behind a wall", 2, true, false, false},
        {"farther off, behind a wall", 4.5f, true, false, false},
    };
    tests::Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        duel.Meet("Big Worker", 1, c.apart);
        const Vec3 here = duel.Hero().Position();
        // Created in every case, so that it can be destroyed in every case. Without a collider it
        // stops nothing.
        SceneObject& wall = SceneObject::Create("Wall");
        if (c.hasWall) {
            wall.SetLayer(game::Layers::Ground);
            // Less than a unit from the blast and so in front of the enemy at either distance. It
            // is on the ground layer and 6 units high and deep, which leaves no way round it.
            wall.SetPosition({here.x + 0.9f, here.y, 0});
            wall.AddComponent<BoxCollider>().SetSize({0.1f, 6, 6});
        }
        game::Health& victim = *duel.Enemy().Health();
        const float health = victim.CurrentHealth(), own = duel.Hero().Health()->CurrentHealth();
        game::EffectsController::Instance()->SpawnExplosion(&Assets::Get<Template>("Explosion"), here,
                                                            *duel.Hero().Movement());
        // Read right after the spawning, so harm and push both have to happen within that call.
        EXPECT_EQ(victim.CurrentHealth() < health, c.hurts);
        EXPECT_EQ(Length(duel.Enemy().Movement()->Torso()->Velocity()) > 1, c.throws);
        // The blast goes off where he stands, but it is his own.
        EXPECT_EQ(duel.Hero().Health()->CurrentHealth(), own);
        Destroy(&wall);
        duel.Run(2.5f);
        // The explosion has to clear itself away, or the next case would start with it still
        // there.
        EXPECT_EQ(Scenes::Find<game::Explosion>(), nullptr);
    }
}
