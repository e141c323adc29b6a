// What breaks, and what it takes.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/character/layer_masks.h"
#include "game/coop/p2p_mode.h"
#include "game/meta/challenge/daily_challenge.h"
#include "game/tower/props/bonus_chest.h"
#include "game/tower/props/breakable_prop.h"
#include "game/tower/props/glass_shatter.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {

// GoogleTest makes a new fixture for every test, so each begins with a fresh duel and with nothing
// left from the one before.
class Props : public testing::Test {
protected:
    // The caller gets a plain reference. Whoever wants to know later whether the thing still
    // exists must keep a Ref, which becomes empty when it is destroyed.
    static SceneObject& Put(const std::string& name, Vec3 position) {
        return Assets::Get<Template>(name).Copy(Placement{.position = position});
    }
    // Something of a mass of 1 that flies at the thing.
    static SceneObject& Throw(Vec3 from, Vec3 velocity) {
        // Without gravity the ball flies level and arrives with the speed it was given, so the
        // cases can name the speed of the impact directly.
        SceneObject& ball = SceneObject::Create("Ball");
        ball.SetPosition(from);
        RigidBody& body = ball.AddComponent<RigidBody>();
        ball.AddComponent<SphereCollider>();
        ball.SetLocalScale(Vec3(0.2f));
        body.SetUseGravity(false);
        body.SetVelocity(velocity);
        return ball;
    }

    tests::Duel _duel;
};

TEST_F(Props, BreakByWhatIsFastAndHeavyEnough) {
    struct Case {
        const char* rule;
        float speed;
        bool breaks;
    };
    // A box breaks beyond 6.
    for (const Case& c : {Case{"just not enough", 5.9f, false}, Case{"just enough", 6.2f, true}}) {
        SCOPED_TRACE(c.rule);
        // The box first gets half a second to settle. Should its own landing break it, the
        // assertion says so before the ball could be blamed.
        const Ref<SceneObject> box = &Put("Breakable Box", {0, 0, 0});
        _duel.Run(0.5f);
        ASSERT_TRUE(box) << "standing on the floor breaks nothing";
        // The ball starts 1.2 to the side. Even at 5.9 it covers 1.77 in the 0.3 seconds, so a box
        // that survives has been hit and not missed.
        SceneObject& ball = Throw({1.2f, 0.25f, 0}, {-c.speed, 0, 0});
        _duel.Run(0.3f);
        Destroy(&ball);
        EXPECT_EQ(!box, c.breaks);
        // A box that held must go, or the next case would put its own into the same place.
        if (box) Destroy(box.Get());
    }
}

// One comes down from the archive's shelves every six seconds.
TEST_F(Props, ABoxThatNobodyBreaksIsGoneInTheEnd) {
    const Ref<SceneObject> box = &Put("Falling Box", {5, 2, 0});
    // It must still be there after 8 seconds and be gone after 13. With one falling every six
    // seconds, no more than three lie about at a time.
    _duel.Run(8);
    ASSERT_TRUE(box);
    _duel.Run(5);
    EXPECT_FALSE(box);
}

// An elevator may stand right behind a hatch: who waits in the car would fall to the floor below and stay there.
TEST_F(Props, AHatchIsAsDeepAsTheFloorThatItBelongsTo) {
    Put("Ladder", {60, 0, 0.75f});
    _duel.Run(0.1f);
    // The rays start at a height of 5, so a distance of 1 means ground at 4, level with the next
    // floor. They go from the front edge to well behind the ladder, because a gap at a single
    // depth is enough to fall through.
    for (const float z : {-0.5f, 0.0f, 3.0f, 5.0f})
        EXPECT_NEAR(Physics::Raycast({60, 5, z}, -Up, 3, game::LayerMasks::OneWayPlatform).distance, 1, 0.03f) << z;
}

TEST_F(Props, BreakOnceHoweverManyHitThem) {
    // Called before the two values are set, so that the choice of the day is already made and does
    // not replace them.
    game::DailyChallenge::EnsureToday();
    game::GamePrefs::SetInt("dc_theme", 1);  // smash things
    game::GamePrefs::SetInt("dc_progress", 0);
    SceneObject& vase = Put("Breakable Vase", {0, 0, 0});
    // Looked up while the vase is whole, because the pieces leave it when it breaks and could not
    // be found through it afterwards.
    const Ref<SceneObject> pieces = vase.FindChild("Pieces");
    game::BreakableProp& prop = *vase.GetComponent<game::BreakableProp>();
    game::Damage damage(nullptr, 1, game::DamageType::Melee);
    damage.damageVelocity = {50, 0, 0};
    // Three blows within one frame, two of them local and one reported from the other device. The
    // vase is not gone yet when the second and third arrive, so it has to remember that it is
    // broken, and the challenge counts 1.
    prop.TakeDamage(damage);
    prop.TakeDamage(damage);
    prop.BreakRemote({1, 0, 0});
    EXPECT_EQ(game::DailyChallenge::Progress(), 1);
    ASSERT_TRUE(pieces);
    EXPECT_TRUE(pieces->IsActiveInHierarchy());
    _duel.Frame();
    EXPECT_TRUE(pieces) << "they outlive it";
    _duel.Run(6);
    EXPECT_FALSE(pieces);

    SceneObject& other = Put("Breakable Vase", {0, 0, 0});  // broken on the other device
    // While this is set, a break counts for the player on the other device and the progress here
    // stays at 1. It is static, so it has to be taken back by hand.
    game::P2PMode::ApplyingRemoteProp = true;
    other.GetComponent<game::BreakableProp>()->BreakRemote({1, 0, 0});
    game::P2PMode::ApplyingRemoteProp = false;
    EXPECT_EQ(game::DailyChallenge::Progress(), 1);
}

TEST_F(Props, HurtWhomTheyAreThrownAt) {
    struct Case {
        const char* rule;
        float speed;
        bool hurts;
    };
    // The limit lies somewhere between 10 and 25. The bucket has 1.5 to go and even the slow one
    // would cover 3 in the 0.3 seconds, so it does reach the enemy.
    for (const Case& c : {Case{"fast", 25, true}, Case{"too slow", 10, false}}) {
        SCOPED_TRACE(c.rule);
        _duel.Meet("Big Worker", 1, 8);
        const Vec3 chest = _duel.Enemy().Movement()->Spine2()->WorldCentreOfMass();
        SceneObject& bucket = Put("Breakable Bucket", {chest.x - 1.5f, chest.y - 0.2f, 0});
        bucket.GetComponent<RigidBody>()->SetVelocity({c.speed, 0, 0});
        const float health = _duel.Enemy().Health()->CurrentHealth();
        _duel.Run(0.3f);
        EXPECT_EQ(_duel.Enemy().Health()->CurrentHealth() < health, c.hurts);
    }
}

TEST_F(Props, BreakUnderFists) {
    _duel.Meet("Big Worker", 1, 8);
    const Ref<SceneObject> copier = &Put("Breakable Copier", {_duel.Hero().X() + 0.9f, 0, 0});
    // Twelve blows at most, and none after the copier is gone. The Ref in the condition turns
    // false as soon as it is destroyed.
    for (int i = 0; i < 12 && copier; ++i) {
        _duel.Tap(Key::Space);
        _duel.Run(0.3f);
    }
    EXPECT_FALSE(copier);
}

TEST_F(Props, PanesHoldUntilSomethingBreaksThem) {
    Put("Ceiling", {0, 4, 0});  // the tower's is lower than this room's: a pane that touched it would burst by itself
    SceneObject& wall = Put("Glass Wall", {0, 0, 0});
    SceneObject& pane = *wall.FindChild("Pane");
    Joint& hinge = *pane.GetComponent<Joint>();
    // The hinge cannot break in the first frame, while everything is still settling, and gets its
    // real limit within the following second.
    _duel.Frame();
    EXPECT_EQ(hinge.BreakForce(), Infinity) << "a new room trembles";
    _duel.Run(1);
    EXPECT_LT(hinge.BreakForce(), Infinity);
    EXPECT_NEAR(pane.Position().y, 0, 0.05f);
    const size_t before = wall.ChildCount();
    game::Damage bullet(nullptr, 1, game::DamageType::Bullet);
    // The distance from the blow to this shard is zero, so it has no direction to fly in. Dividing
    // by that distance would give a position that is not a number, which the loop over the shards
    // looks for.
    bullet.damagePoint = pane.FindChild("Pieces")->Child(0).Position();  // right in the middle of a shard
    bullet.damageVelocity = {20, 0, 0};
    pane.GetComponent<game::GlassShatter>()->TakeDamage(bullet);
    _duel.Run(0.1f);
    EXPECT_GT(wall.ChildCount(), before + 4);
    for (const SceneObject* const shard : wall.Children())
        EXPECT_TRUE(std::isfinite(shard->Position().x)) << shard->GetName();
    EXPECT_FALSE(pane.GetComponent<BoxCollider>()->IsEnabled());
    // Stands for a hinge that gives way later. The pane has lost its collider by then, so nothing
    // would stop it if it were left to fall.
    hinge.SetBreakForce(0);
    _duel.Run(1);
    EXPECT_NEAR(pane.Position().y, 0, 0.5f) << "what is left of it does not fall for ever";
}

// Chance is spread evenly here: thirty places give exactly three chests. Thirty separate draws of
// one in ten would often give two or four.
TEST_F(Props, OneInTenPlacesHasAChest) {
    int chests = 0;
    game::BonusChest* last = nullptr;
    for (int i = 0; i < 30; ++i) {
        // Once the third chest is kept at 3, the remaining places are put at -5 so that they do
        // not stand inside it.
        SceneObject& place = Put("Bonus Chest", {last ? -5.0f : 3.0f, 0, 0});
        _duel.Frame();
        const bool isChest = place.FindChild("Use Trigger")->IsActive();
        chests += isChest;
        // Only the third chest is kept for the second half of the test. Everything else is removed
        // before the next place is tried.
        if (chests == 3 && isChest)
            last = place.GetComponent<game::BonusChest>();
        else
            Destroy(&place);
    }
    EXPECT_EQ(chests, 3);
    ASSERT_TRUE(last);
    EXPECT_TRUE(last->CanUse());
    const SceneObject& lid = *last->Owner().FindChild("Lid");
    const Quat closed = lid.LocalRotation();
    last->Use(*_duel.Hero().Movement());
    // Spent at once, while the lid has yet to move, so a second press during the opening gives
    // nothing.
    EXPECT_FALSE(last->CanUse());
    _duel.Run(1);
    EXPECT_GT(Angle(lid.LocalRotation(), closed), 60);
    EXPECT_TRUE(last->Owner().FindChild("Light")->IsActive());
}

// Wedged between a table and the floor, its lid would hold it there.
TEST_F(Props, NoTablePressesOnAChest) {
    SceneObject& table = SceneObject::Create("Table Top");
    // The board is 0.3 thick around a height of 0.69, so its underside is at 0.54. It reaches 1.15
    // to each side, and the chest at 0.6 stands well beneath it.
    table.SetPosition({0, 0.69f, 0});
    table.SetLayer(game::Layers::OneWayPlatform);
    table.AddComponent<BoxCollider>().SetSize({2.3f, 0.3f, 1.8f});
    const SceneObject& chest = Put("Bonus Chest", {0.6f, 0, 0});
    // Measured from the chest itself, so that only a movement of the lid against the chest counts.
    const auto hinge = [&] { return chest.FindChild("Lid")->Position().y - chest.Position().y; };
    const float unpressed = hinge();
    _duel.Run(1);
    EXPECT_NEAR(hinge(), unpressed, 0.01f);
}

TEST_F(Props, AHeroOpensAChestAndFindsAPresent) {
    _duel.Meet("Big Worker", 1, 8);
    SceneObject& chest = Put("Bonus Chest", {_duel.Hero().X() + 0.5f, 0, 0});
    _duel.Frame();
    // Set after a frame has passed, since the chest decides in its first one whether it is there
    // and would otherwise overrule this.
    chest.FindChild("Use Trigger")->SetActive(true);  // whatever chance has decided
    _duel.Run(0.2f);
    _duel.Tap(Key::E);
    _duel.Run(0.1f);
    EXPECT_FALSE(chest.GetComponent<game::BonusChest>()->CanUse());
    const SceneObject* const present = chest.FindChild("Present");
    EXPECT_TRUE(!present || present->IsActive()) << "or he has it already";
}

}  // namespace
