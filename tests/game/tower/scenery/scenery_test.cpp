// Small things that grow, sway, drift and vanish.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/render/camera.h"
#include "game/tower/scenery/auto_rotate.h"
#include "game/tower/scenery/cloud.h"
#include "game/tower/scenery/colors_controller.h"
#include "game/tower/scenery/deparent.h"
#include "game/tower/scenery/destroy_with_other_object.h"
#include "game/tower/scenery/grow_to_scale.h"
#include "game/tower/scenery/light_color_switcher.h"
#include "game/tower/scenery/light_flicker.h"
#include "game/tower/scenery/looping_car.h"
#include "game/tower/scenery/scale_to_curve.h"
#include "game/tower/scenery/shrink_after_time.h"
#include "game/tower/scenery/storm_system.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

class Scenery : public testing::Test {
protected:
    // Builds a template from JSON and returns a copy of it, so a test can state its few settings
    // where it uses them. The name comes from the number of templates so far: the first is "Made
    // 0", and after the push the same number is size() - 1.
    SceneObject& Make(const std::string& components, const std::string& children = "[]") {
        _data.push_back(std::make_unique<AddedAssets>(R"({"family": "Template", "entries": {"Made )" +
                                                      std::to_string(_data.size()) + R"(": {"components": )" +
                                                      components + R"(, "children": )" + children + "}}}"));
        return Assets::Get<Template>("Made " + std::to_string(_data.size() - 1)).Copy();
    }

    tests::Played _game{"Practice"};
    // Holds the added assets until the test is over, as the copies were made from them. Declared
    // after _game, it is destroyed before it.
    std::vector<std::unique_ptr<AddedAssets>> _data;
};

// Three chances of 0.34 come to 1.02, so the third piece is the one that goes early. The others
// live for 1 second and shrink for 0.4, so they are there after 0.65 seconds and gone after 1.75.
TEST_F(Scenery, SomeDebrisGoesSooner) {
    const std::string piece =
        R"({"ShrinkAfterTime": {"_lifeTime": 1, "_shrinkTime": 0.4, "_chanceToDisappearSooner": 0.34}})";
    std::vector<Ref<SceneObject>> pieces;
    for (int i = 0; i < 3; ++i) {
        pieces.emplace_back(Make(piece));
        // A frame after each piece lets them draw their chance one after the other, in a known
        // order.
        _game.Frame();
    }
    _game.Run(0.65f);
    EXPECT_TRUE(pieces[0]->IsActive());
    EXPECT_TRUE(pieces[1]->IsActive());
    EXPECT_FALSE(pieces[2]->IsActive()) << "the chances of three come to more than one";
    _game.Run(1.1f);
    EXPECT_FALSE(pieces[0]->IsActive());
}

TEST_F(Scenery, GrowsAndVanishes) {
    SceneObject& growing = Make(R"({"GrowToScale": {"_growTarget": [3, 1, 1], "_growSpeed": 2, "_delay": 0.5}})");
    const Ref<SceneObject> curved = &Make(R"({"ScaleToCurve": {"_time": 1, "_curve": [[0, 2], [1, 2]]}})");
    _game.Run(0.4f);
    EXPECT_EQ(growing.LocalScale(), One);
    EXPECT_EQ(curved->LocalScale(), Vec3(2));
    // At 1.1 seconds the delay of 0.5 leaves 0.6 of growth, which at a speed of 2 adds 1.2 to the
    // width of 1. A second later it would have passed 3 and has to stop there exactly. The other
    // one ends with its curve after 1 second and is destroyed, hence the Ref.
    _game.Run(0.7f);
    EXPECT_FALSE(curved);
    EXPECT_NEAR(growing.LocalScale().x, 2.2f, 0.1f);
    _game.Run(1);
    EXPECT_EQ(growing.LocalScale(), Vec3(3, 1, 1));
}

TEST_F(Scenery, CarsAndCloudsComeRoundAgain) {
    SceneObject& car = Make(R"({"LoopingCar": {}})");
    SceneObject& cloud = Make(R"({"Cloud": {}})");
    // Starts just short of -30, so that it crosses the edge within the 120 frames and is found on
    // the far side, beyond 30. The car is checked in each frame instead, because it must not leave
    // its stretch even for one.
    cloud.SetLocalPosition({-29.9f, 0, 0});
    cloud.GetComponent<game::Cloud>()->Initialize(1);
    for (int i = 0; i < 120; ++i) {
        _game.Frame();
        EXPECT_GE(car.LocalPosition().z, -2.2f);
        EXPECT_LE(car.LocalPosition().z, 5.2f);
    }
    EXPECT_GT(cloud.LocalPosition().x, 30);
}

TEST_F(Scenery, GoesWithWhatItSticksIn) {
    SceneObject& victim = SceneObject::Create("Victim");
    SceneObject& arrow = SceneObject::Create("Arrow");
    arrow.AddComponent<game::DestroyWithOtherObject>().SetOtherObject(&victim);
    const Ref<SceneObject> stuck = &arrow;
    _game.Run(0.1f);
    EXPECT_TRUE(stuck);
    // Switching the victim off is enough: the arrow must not wait for it to be destroyed, or it
    // would hang in the air.
    victim.SetActive(false);
    _game.Run(0.05f);
    EXPECT_FALSE(stuck);
}

TEST_F(Scenery, LampsAreHurtByKnocks) {
    SceneObject& lamp = Assets::Get<Template>("Flickering Tube").Copy();
    _game.Frame();
    auto& flicker = *lamp.GetComponent<game::LightFlicker>();
    Renderer& cone = *lamp.FindChild("Cone")->GetComponent<Renderer>();
    flicker.Flicker(0.3f);
    // The cone goes on and off while it flickers, so darkness is gathered over all frames. The 120
    // frames last well beyond the 0.3 seconds, and the lamp must be lit again at the end.
    bool wasDark = false;
    for (int i = 0; i < 120; ++i) {
        _game.Frame();
        wasDark |= !cone.IsEnabled();
    }
    EXPECT_TRUE(wasDark);
    EXPECT_TRUE(cone.IsEnabled()) << "it recovers";
}

TEST_F(Scenery, ADiscoGoesThroughItsColours) {
    // With two colours an offset of 7 is not wrapped round, which would give the second (7 % 2 =
    // 1), but starts with the first. After 0.25 seconds one change of 0.2 has passed and the next
    // is still to come.
    SceneObject& disco = Make(
        R"({"Light": {}, "LightColorSwitcher": {"_colours": ["#FF0000", "#00FF00"], "_switchDelay": 0.2, "_colourOffset": 7}})");
    const Light& light = *disco.GetComponent<Light>();
    _game.Frame();
    EXPECT_EQ(light.colour, (Colour{1, 0, 0, 1})) << "an offset beyond the list begins with the first";
    _game.Run(0.25f);
    EXPECT_EQ(light.colour, (Colour{0, 1, 0, 1}));
}

TEST_F(Scenery, LightningFlashes) {
    SceneObject& storm = Make(
        R"({"StormSystem": {"_lighningStrikes": ["One", "Two"], "_lighningLighting": "Sheen", "_lightningFrequency": 0.5}})",
        R"([{"name": "One"}, {"name": "Two"}, {"name": "Sheen"}])");
    std::map<std::string, int> seen;
    for (int i = 0; i < 600; ++i) {
        _game.Frame();
        int strikes = 0;
        for (const SceneObject* const part : storm.Children()) {
            // Counts the frames in which a part is visible, not the number of flashes. Seen that
            // way, the sheen must come to the sum of both bolts, since it is lit along with either
            // of them.
            seen[part->GetName()] += part->IsActive();
            strikes += part->IsActive() && part->GetName() != "Sheen";
        }
        EXPECT_LE(strikes, 1);
    }
    EXPECT_GT(seen["One"], 4);
    EXPECT_GT(seen["Two"], 4);
    EXPECT_EQ(seen["Sheen"], seen["One"] + seen["Two"]);
    // Less than a third of the 600 frames, so the storm flashes and does not simply stay lit.
    EXPECT_LT(seen["Sheen"], 200);
}

TEST(ColorsController, AStormBreaksAtOnceAndTheSkyFollows) {
    tests::Played game("BuildingScene");
    game.Run(0.5f);
    game::ColorsController& sky = *game::ColorsController::Instance();
    const SceneObject& rain = *Camera::Main()->Owner().Root().FindBelow("Rain");
    // Replaces the sky by one that differs from what the scene starts with. Its values are noted
    // before the storm, because the transition writes into this same current environment.
    Environment::Current() = Assets::Get<Environment>("prison over the roofs");
    const int city = Environment::Current().city;
    const Colour calm = Environment::Current().skyTop;
    const Colour dark = Assets::Get<Environment>("storm").skyTop;
    sky.StartTransition(Assets::Get<game::ColorsProfile>("Storm"));
    // Rain switches within the call, without a frame in between, while the colours take more than
    // 1.5 and at most 3.5 seconds.
    EXPECT_TRUE(rain.IsActive());
    game.Run(1.5f);
    EXPECT_NE(Environment::Current().skyTop, calm);
    EXPECT_NE(Environment::Current().skyTop, dark);
    game.Run(2);
    EXPECT_EQ(Environment::Current().skyTop, dark);
    // Only the look of the sky is taken from the storm. What stands below it belongs to the place
    // and has to survive the change.
    EXPECT_EQ(Environment::Current().city, city);
    EXPECT_EQ(Environment::Current().skyline.size(), 1) << "no houses grow up to a high floor";
    sky.StartTransition(Assets::Get<game::ColorsProfile>("Calm"));
    EXPECT_FALSE(rain.IsActive());
    game.Run(3.5f);
    // Calm leads back to the sky that was there before the storm, down to the exact colour and not
    // merely close to it.
    EXPECT_EQ(Environment::Current().skyTop, calm);
}

}  // namespace
