// Who falls from too high up is hurt by the floor.
#include <gtest/gtest.h>

#include "engine/physics/collider.h"
#include "game/character/layer_masks.h"
#include "tests/game/app/duel.h"

using namespace engine;

TEST(FallDamage, DependsOnTheSpeedOfTheLandingAndOnWhoLands) {
    struct Case {
        const char* rule;
        bool isHero;
        float height;  // of the platform that goes from under his feet
        float lost;
    };
    // The loss of an enemy grows with the height, 2 from 6.5 and 3 from 14, while the hero loses 1
    // from either.
    const Case cases[] = {
        {"one storey is no fall", false, 4, 0},
        {"an enemy who lands", false, 6.5f, 2},
        {"an enemy who lands hard", false, 14, 3},
        {"a hero loses little", true, 6.5f, 1},
        {"a hero loses little, however hard", true, 14, 1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        tests::Duel duel;
        duel.Meet("Big Worker", 1, 4);
        game::Unit& faller = c.isHero ? duel.Hero() : duel.Enemy();
        // Takes the top of the slab, not its centre: the collider is 1 thick, so a top at 6.5 puts
        // the centre at 6.
        const auto lay = [](Vec3 top, float width) -> SceneObject& {
            SceneObject& slab = SceneObject::Create("Slab");
            slab.SetLayer(game::Layers::Ground);
            slab.SetPosition(top - Up * 0.5f);
            slab.AddComponent<BoxCollider>().SetSize({width, 1, 3});
            return slab;
        };
        for (SceneObject* const object : Scenes::Active()->Roots())
            if (object->GetName() == "Practice Room") Destroy(object);  // it has a ceiling
        // The floor went with the room, so a new one is laid with its top at 0.
        lay(Zero, 20);
        // Only 3 wide, while the other one stands 4 away: just the faller is on it.
        SceneObject& platform = lay({faller.Position().x, c.height, 0}, 3);
        faller.Movement()->CharacterPhysics()->TeleportToWorldPosition({faller.Position().x, c.height + 0.85f, 0});
        duel.Run(1);
        // Makes sure that the platform holds him before it is taken away. His health is read after
        // this second, so the small drop onto it does not count.
        ASSERT_NEAR(faller.Position().y, c.height + 0.8f, 0.3f);
        const float before = faller.Health()->CurrentHealth();
        Destroy(&platform);
        duel.Run(3);
        EXPECT_LT(faller.Position().y, 1.5f);
        EXPECT_EQ(before - faller.Health()->CurrentHealth(), c.lost);
    }
}
