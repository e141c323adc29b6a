// What people do on a floor to which no hero has come yet.
#include "game/moves/clips/play_animation.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/character/character_physics.h"
#include "game/moves/character_movement_state.h"
#include "tests/game/app/in_tower.h"

using namespace engine;

TEST(PlayAnimation, PeopleDanceAndSleepUntilAHeroIsWithThem) {
    struct Case {
        const char *who, *does;
        float apart;  // the music stops when he is there, but only who stands before a sleeper wakes him
    };
    for (const Case& c : {Case{"BasicEnemy Dancing", "Dance Disco", 3}, Case{"BasicEnemy Slum Dozing", "Nap", 0.9f}}) {
        SCOPED_TRACE(c.who);
        tests::InTower game;
        const game::CharacterMovement& colleague = *Assets::Get<Template>(c.who)
                                                        .Copy(Placement{.position = {0.5f, 4, 0}})
                                                        .GetComponent<game::CharacterMovement>();
        const auto plays = [&] { return colleague.CurrentMovementState()->prefab->GetName(); };
        game.Run(2);
        EXPECT_EQ(plays(), c.does);
        game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({0.5f + c.apart, 4.85f, 0});
        game.Run(3);
        EXPECT_NE(plays(), c.does);
    }
}
