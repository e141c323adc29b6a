/*
 * Checks two ways of tying one object to another: by the name of a bone within the same figure,
 * and by a reference to a physics body. The objects are copied from templates written here as
 * JSON, so both components are registered as types first. Expectations come after a frame or a
 * stretch of time, in which the followers move or disappear.
 */
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/physics/physics.h"
#include "game/character/follow/follow_at_offset.h"
#include "game/character/follow/follow_rigidbody.h"
#include "tests/headless.h"

using namespace engine;

TEST(Follow, LimbsTheirBonesAndThingsTheirBodies) {
    Program program;
    program.types = {ListPhysicsTypes, [](Types& types) {
                         types.Add<game::FollowAtOffset>();
                         types.Add<game::FollowRigidbody>();
                     }};
    tests::Headless world(program);
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "Figure": { "children": [
            { "name": "Hand", "components": { "FollowAtOffset": { "followDummy": "Hand Model", "offset": [0, 1, 0] } } },
            { "name": "Hand Model", "children": [
                { "name": "Arm", "children": [{ "name": "Hand", "position": [3, 4, 5] }] },
                { "name": "Hand" }
            ] }
        ] },
        "Arrow": { "components": { "FollowRigidbody": { "_destroyIfFollowerDestroyed": true, "delay": 0.5 } } },
        "Hat": { "components": { "FollowRigidbody": {} } }
    } })");

    SceneObject& figure = Assets::Get<Template>("Figure").Copy();
    world.Frame();
    // The Hand under Arm stands at (3, 4, 5) and the offset adds (0, 1, 0). The Hand directly
    // below the model has no position set, so picking that one would show here.
    EXPECT_EQ(figure.FindChild("Hand")->Position(), Vec3(3, 5, 5)) << "the first of that name, depth first";

    RigidBody& body = tests::Add<RigidBody>();
    body.Owner().SetPosition({7, 0, 0});
    const Ref<SceneObject> arrow = Assets::Get<Template>("Arrow").Copy(), hat = Assets::Get<Template>("Hat").Copy();
    for (const Ref<SceneObject>& thing : {arrow, hat})
        thing->GetComponent<game::FollowRigidbody>()->SetFollowBody(body);
    world.Frame();
    EXPECT_EQ(arrow->Position().x, 7);
    Destroy(&body.Owner());
    // With a delay of 0.5 the arrow must outlast 0.4 seconds and be gone after 0.6.
    world.Run(0.4f);
    EXPECT_TRUE(arrow);
    world.Run(0.2f);
    EXPECT_FALSE(arrow) << "goes some time after its body";
    EXPECT_TRUE(hat) << "unless it is told to stay";
}
