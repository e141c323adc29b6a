/*
 * Copies a template whose waist is a kinematic body at a height of 50, starts the transition by
 * hand and follows the waist frame by frame until it has sunk below 46 or 120 frames have passed.
 * The highest point on the way is kept, since the last position alone could not show the leap.
 */
#include "game/meta/archetypes/archetype_screen_transition.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "tests/game/app/played.h"

using namespace engine;

// Whoever was chosen leaps up, falls past the floor on which he stood, and is caught there.
TEST(ArchetypeScreenTransition, ThrowsTheChosenOneUp) {
    tests::Played game("Practice");
    game.Frame();
    const AddedAssets assets(R"({ "family": "Template", "entries": { "Way Out": {
        "components": { "ArchetypeScreenTransition": {
            "_characterWaist": "Waist", "_characterArms": ["Arm"], "_waveObject": "Wave", "_transitionDelay": 9 } },
        "children": [
            { "name": "Waist", "position": [0, 50, 0], "components": { "RigidBody": { "isKinematic": true } } },
            { "name": "Arm", "position": [1, 50, 0], "components": { "RigidBody": {} } },
            { "name": "Wave" } ] } } })");
    SceneObject& way = Assets::Get<Template>("Way Out").Copy();
    const SceneObject& waist = *way.FindBelow("Waist");
    // Until StartTransition is called nothing may move the waist.
    game.Run(0.2f);
    EXPECT_FLOAT_EQ(waist.Position().y, 50);
    way.GetComponent<game::ArchetypeScreenTransition>()->StartTransition();
    float highest = 50;
    for (int frame = 0; frame < 120 && waist.Position().y > 46; ++frame) {
        game.Frame();
        highest = std::max(highest, waist.Position().y);
    }
    // Anything from 50.5 to 50.8 passes.
    EXPECT_NEAR(highest, 50.65f, 0.15f);
    EXPECT_LT(waist.Position().y, 46);
    EXPECT_FALSE(way.FindChild("Wave"));
}
