// What people do on a floor to which no hero has come yet.
#include "game/moves/clips/play_animation.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/character/character_physics.h"
#include "game/moves/character_movement_state.h"
#include "tests/game/app/in_tower.h"

using namespace engine;

TEST(PlayAnimation, PeopleDanceAndSleepUntilAHeroIsWithThem) {
    for (const auto& [who, does] : {std::pair("BasicEnemy Dancing", "Dance Disco"),
                                    {"BasicEnemy Slum Dozing", "Sleep Standing"},
                                    {"BasicEnemy On Break", "Drink Coffee"}}) {
        SCOPED_TRACE(who);
        // A new tower for each case, so the hero is away again when the next colleague is put
        // down.
        tests::InTower game;
        const game::CharacterMovement& colleague = *Assets::Get<Template>(who)
                                                        .Copy(Placement{.position = {0.5f, 4, 0}})
                                                        .GetComponent<game::CharacterMovement>();
        const auto plays = [&] { return colleague.CurrentMovementState()->prefab->GetName(); };
        // They must still be at it after 5 s, not merely begin with it.
        game.Run(5);
        EXPECT_EQ(plays(), does);
        // Puts the hero on the colleague's floor, 3 to his right. The test asks only that he stops
        // within 3.5 s, not what he does instead.
        game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({3.5f, 4.85f, 0});
        game.Run(3.5f);
        EXPECT_NE(plays(), does);
    }
}
