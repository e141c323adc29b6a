// Ladders, hatches, platforms and ledges, in real rooms of the tower.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/physics/collider.h"
#include "engine/physics/joint.h"
#include "game/character/character_physics.h"
#include "game/character/layer_masks.h"
#include "game/character/posture/character_foot.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/props/bonus_chest.h"
#include "game/tower/props/ladder.h"
#include "tests/game/app/played.h"
#include "tests/headless.h"

using namespace engine;

namespace {

// The name of the asset that the current state was made from. Having no state gives a word of its
// own, so a failed comparison stays readable.
std::string Playing(const game::Unit& fighter) {
    const Ref<game::CharacterMovementState>& state = fighter.Movement()->CurrentMovementState();
    return state ? state->prefab->Name() : "nothing";
}

// The climbing room with the hero alone in it. Put lets him settle for 0.4 s after the teleport,
// so a height read after it is that of a body at rest; a test that needs the moment itself must
// teleport by hand.
struct Climb : tests::Played {
    Climb() : Played("Try Climbing") {
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            if (unit != &Hero()) Destroy(&unit->Owner());  // he would come and fight
        Run(0.3f);
    }
    void Put(float x, float y) {
        Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({x, y, 0});
        Run(0.4f);
    }
    // About 0.82 when he stands on the ground floor. What he stands on adds to that: 4 + 0.82 on
    // the hatch, 1.4 + 0.82 on the catwalk.
    float Height() { return Hero().Position().y; }
    void Press(Key key, float seconds) {
        Hold(key, true);
        Run(seconds);
        Hold(key, false);
    }
};

}  // namespace

TEST(Climbing, LadderThroughTheHatchAndBack) {
    Climb game;
    // Being 0.3 m off to either side must still get him onto the ladder and through the hatch.
    for (const float off : {0.0f, -0.3f, 0.3f}) {
        SCOPED_TRACE("beside the ladder by " + std::to_string(off));
        game.Put(-6.6f + off, 0.85f);
        game.Press(Key::W, 1.6f);
        // Without a key, so that the height below is where he rests and not a point on his way.
        game.Run(1.5f);
        EXPECT_NEAR(game.Height(), 4.82f, 0.1f);  // stands on the hatch
        EXPECT_EQ(Playing(game.Hero()), "Idle");
        game.Hold(Key::S, true);
        // Long enough to leave the hatch for the ladder, but too short to reach the floor, so the
        // state can be seen.
        game.Run(0.15f);
        EXPECT_EQ(Playing(game.Hero()), "Climb Ladder");
        game.Run(1.6f);
        game.Hold(Key::S, false);
        game.Run(0.6f);
        EXPECT_NEAR(game.Height(), 0.82f, 0.1f);
    }
}

TEST(Climbing, BendsOnTheLadderAndIsStraightAgainAfterwards) {
    Climb game;
    // The distance between two joints' anchors, which gets shorter as he bends. It is measured
    // upright first, so the test needs no fixed length.
    const auto fold = [&] {  // from the small of his back to his hip
        const auto pivot = [&](const char* limb) {
            return game.Hero().Owner().FindBelow(limb)->GetComponent<Joint>()->WorldConnectedAnchor();
        };
        return Distance(pivot("Spine 1"), pivot("Left Thigh"));
    };
    game.Put(-6.6f, 0.85f);
    const float upright = fold();
    // A short press only: he must still be on the ladder, not through the hatch, when the fold is
    // measured.
    game.Press(Key::W, 0.25f);
    game.Run(0.4f);
    ASSERT_EQ(Playing(game.Hero()), "Climb Ladder");
    EXPECT_LT(fold(), 0.8f * upright);
    // Sideways is the way off the ladder.
    game.Press(Key::D, 0.4f);
    game.Run(1);
    EXPECT_EQ(Playing(game.Hero()), "Idle");
    EXPECT_NEAR(fold(), upright, 0.001f);
}

// He looked as if he fell, for as long as the key was held.
TEST(Climbing, StandsOnTheHatchThoughHeStillWantsUp) {
    Climb game;
    game.Put(-6.6f, 0.85f);
    game.Hold(Key::W, true);
    float highest = 0;
    // The peak is followed frame by frame, since a jump out of the hatch would be over before a
    // single look at the end.
    for (int i = 0; i < 132; ++i) {
        game.Frame();
        highest = std::max(highest, game.Height());
    }
    EXPECT_LT(highest, 5.2f) << "he is not shot out of it";
    EXPECT_NEAR(game.Height(), 4.82f, 0.15f);
    // The key is still held here. Each of the thirty frames is checked, because a state that
    // switches to and fro could pass a single look.
    for (int i = 0; i < 30; ++i) {
        EXPECT_EQ(Playing(game.Hero()), "Idle");
        game.Frame();
    }
}

// Beside the cabinet, but with a heel on it, he hung in the air until a key was pressed.
TEST(Climbing, WhoMissesAnEdgeSlipsOff) {
    Climb game;
    // Closely spaced places around both ends of the cabinet, since it takes a heel on the very
    // edge to get stuck.
    for (const float x : {-2.45f, -2.3f, -2.2f, -2.1f, -2.0f, -1.9f, -0.1f, 0.0f, 0.1f}) {
        SCOPED_TRACE(x);
        game.Put(x, 2.3f);
        game.Run(1.5f);
        for (int i = 0; i < 30; ++i) {
            EXPECT_EQ(Playing(game.Hero()), "Idle");
            game.Frame();
        }
    }
}

// Elbows on its edge and nothing under his feet: he hung there for good.
TEST(Climbing, NobodyStaysWedgedInTheHatch) {
    Climb game;
    // Not Put, whose 0.4 s would let him fall through before the key is held.
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({-6.25f, 3.8f, 0});
    game.Hold(Key::E, true);
    game.Run(0.8f);
    EXPECT_NEAR(game.Height(), 3.2f, 0.2f) << "he hangs in it";
    // The key stays down: he has to come free by himself, and below 1.5 he is back on the lower
    // storey.
    game.Run(2);
    EXPECT_LT(game.Height(), 1.5f);
}

// In a corner nobody could push it off, and who was wanted on the storey below never got there again.
TEST(Climbing, NothingLooseRestsOnTheHatch) {
    for (const char* const thing : {"Bonus Chest", "Loose Tyre", "Breakable Copier"})
        for (const float off : {-0.4f, 0.0f, 0.4f}) {
            SCOPED_TRACE(std::string(thing) + " beside its middle by " + std::to_string(off));
            // A new world for each thing and place, so nothing pushed aside earlier lies in the
            // way.
            Climb game;
            SceneObject& lying = Assets::Get<Template>(thing).Copy(Placement{.position = {-6.6f + off, 4.05f, 0}});
            // On the same storey but beside the hatch, so it isn't he who pushes the thing off.
            game.Put(-4.4f, 4.85f);
            game.Run(2);
            // The hatch's middle is at -6.6, so even what was dropped 0.4 to the left of it must
            // have moved to the right.
            EXPECT_GT(lying.Position().x, -6.1f);
            game.Put(-6.6f, 4.85f);
            game.Press(Key::S, 1.8f);
            EXPECT_LT(game.Height(), 1.5f);
        }
}

// It could not give way, and stayed there for good.
TEST(Climbing, NorDoesAChestThatADeskHoldsThere) {
    Climb game;
    SceneObject& desk = SceneObject::Create("Desk");
    // A cube of one metre around this point reaches from -6.1 to -5.1, right beside the hatch, and
    // blocks the side to which loose things slide off.
    desk.SetPosition({-5.6f, 4.5f, 0});
    desk.SetLayer(game::Layers::Ground);
    desk.AddComponent<BoxCollider>().SetSize({1, 1, 1});
    Assets::Get<Template>("Bonus Chest").Copy(Placement{.position = {-6.6f, 4.05f, 0}});
    game.Run(1);
    // Set down above the chest, which is still there. Holding S must take him to the lower storey
    // all the same.
    game.Put(-6.6f, 5.5f);
    game.Press(Key::S, 2);
    EXPECT_LT(game.Height(), 1.5f);
}

// Then only its open lid touches the hatch, and gives way.
TEST(Climbing, NorDoesAChestThatWasTurnedOver) {
    for (const float x : {-6.4f, -6.6f}) {
        SCOPED_TRACE(x);
        Climb game;
        SceneObject& chest = Assets::Get<Template>("Bonus Chest")
                                 .Copy(Placement{.position = {x, 4.9f, 0.3f}, .rotation = Euler(0, 0, 180)});
        game.Put(-4.4f, 4.85f);
        // Opens the lid, which for an upturned chest is on the side of the hatch.
        chest.GetComponent<game::BonusChest>()->Use(*game.Hero().Movement());
        game.Run(0.6f);
        game.Put(-6.8f, 4.85f);
        game.Press(Key::S, 4);
        EXPECT_LT(game.Height(), 1.5f);
    }
}

TEST(Climbing, CatwalkFromBelowAndThroughIt) {
    Climb game;
    game.Put(2, 0.85f);
    game.Press(Key::W, 0.5f);
    game.Run(1);
    EXPECT_NEAR(game.Height(), 1.4f + 0.82f, 0.12f);
    const game::CharacterFoot* const foot = game.Hero().GetComponentInChildren<game::CharacterFoot>();
    // His height alone could also come from hanging there; the foot shows that the catwalk carries
    // him as ground.
    EXPECT_TRUE(foot->RecentlyTouchedGround());
    game.Press(Key::S, 0.5f);
    game.Run(0.8f);
    EXPECT_NEAR(game.Height(), 0.82f, 0.1f);
}

// Who dodges touches it with all his limbs, and could hang on it by his arms, half a metre off his shoulders.
TEST(Climbing, SomersaultUpThroughTheCatwalkInOnePiece) {
    Climb game;
    game.Put(2, 0.85f);
    game.Hero().Movement()->PlayMovementState(Assets::Get<game::CharacterMovementState>("Somersault Stamp"), true);
    // The widest gap between the two anchors of any joint, over all frames: a limb may be torn off
    // for a moment and be back in place by the end.
    float torn = 0;
    for (int i = 0; i < 60; ++i) {
        game.Frame();
        for (const game::CharacterJoint& joint : game.Hero().Movement()->CharacterPhysics()->Joints())
            if (joint.joint)
                torn = std::max(torn, Distance(joint.joint->WorldAnchor(), joint.joint->WorldConnectedAnchor()));
    }
    EXPECT_LT(torn, 0.15f);
}

TEST(Climbing, OverWhatStandsInTheWay) {
    Climb game;
    game.Put(-2.5f, 0.85f);
    // Held through the whole climb, while W is only tapped: the tap starts the climb and D carries
    // him across.
    game.Hold(Key::D, true);
    game.Press(Key::W, 0.05f);
    EXPECT_EQ(Playing(game.Hero()), "Climb Ledge");
    float highest = 0;
    for (int i = 0; i < 50; ++i) {
        game.Frame();
        highest = std::max(highest, game.Height());
    }
    EXPECT_GT(highest, 1.3f + 0.7f);
    // He began at -2.5, so he has crossed it and not just jumped up in front of it.
    EXPECT_GT(game.Hero().X(), 0);
}

TEST(Climbing, UpAWallForAsLongAsHeIsSteeredIntoIt) {
    Climb game;
    game.Put(-7.3f, 0.85f);
    game.Hold(Key::A, true);
    // One frame with the key down before the state is forced, as the climb lasts only while he is
    // steered into the wall.
    game.Frame();
    game.Hero().Movement()->PlayMovementState(Assets::Get<game::CharacterMovementState>("Wall Climb"), true);
    game.Run(0.5f);
    EXPECT_EQ(Playing(game.Hero()), "Wall Climb");
    EXPECT_GT(game.Height(), 1.3f);
    game.Hold(Key::A, false);
    game.Run(0.1f);
    EXPECT_NE(Playing(game.Hero()), "Wall Climb");
}

// He hung in the air there for as long as the key was held, on every storey but the lowest.
TEST(Climbing, NobodyRisesAgainstTheOuterWall) {
    Climb game;
    for (const Key way : {Key::A, Key::D}) {
        // Each side starts a little way off its wall on the upper storey, and 1.5 s of running
        // press him against it. His height must stay that of standing there.
        game.Put(way == Key::A ? -5.0f : 6.0f, 4.85f);
        game.Hold(way, true);
        game.Run(1.5f);
        EXPECT_NEAR(game.Height(), 4.82f, 0.15f);
        game.Hold(way, false);
    }
}

TEST(Ladder, Rungs) {
    const tests::Headless world;
    game::Ladder& ladder = tests::Add<game::Ladder>("ladder");
    // Without rungs there is nothing to clamp to, so even index 0 gives null.
    EXPECT_EQ(ladder.GetRung(0), nullptr);
    ladder.height = 3;
    // Rung i is at i + 0.5, so three rungs fill the height of 3.
    for (int i = 0; i < 3; ++i) {
        SceneObject& rung = SceneObject::Create("rung", &ladder.Owner());
        rung.SetPosition({0, static_cast<float>(i) + 0.5f, 0});
        ladder.rungs.emplace_back(rung);
    }
    ladder.platform = SceneObject::Create("platform", &ladder.Owner());
    ladder.DuplicateUpwards(1);
    // Six rungs after the copy, at 0.5 to 5.5. MaxRungs gives the last index, not the count.
    EXPECT_EQ(ladder.MaxRungs(), 5);
    // The platform has moved up by the ladder's height, so it is at the top again.
    EXPECT_FLOAT_EQ(ladder.platform->Position().y, 3);
    struct Case {
        const char* rule;
        float height;
        int direction, rung;
    };
    // At height 2 the next rung up is the one at 2.5, index 2, and the next one down is at 1.5,
    // index 1. Heights beyond either end give the first or the last rung.
    const Case cases[] = {
        {"up from below", -1, 1, 0},        {"up from the middle", 2, 1, 2}, {"up from above", 9, 1, 5},
        {"down from the middle", 2, -1, 1}, {"down from below", -1, -1, 0},  {"down from above", 9, 0, 5},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        EXPECT_EQ(ladder.GetRungIndex({0, c.height, 0}, c.direction), c.rung);
        EXPECT_FLOAT_EQ(ladder.GetNextRungTransform({0, c.height, 0}, c.direction)->Position().y,
                        static_cast<float>(c.rung) + 0.5f);
    }
    // Indexes outside the range are clamped to the nearest end instead of giving null.
    EXPECT_EQ(ladder.GetRung(-3), ladder.rungs.front().Get());
    EXPECT_EQ(ladder.GetRung(99), ladder.rungs.back().Get());
}
