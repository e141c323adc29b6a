#include "tests/game/coop/game/two_games.h"

using namespace game;

namespace {

// Where the other device shows a hero, and where he is.
TEST(P2PGame, TwoPlayersRunAboutTogether) {
    const auto runAbout = [](engine::Key way) {
        return [way](tests::PlayedTogether& own) {
            own.Run(3);
            const float before = own.Game().LocalHero()->ReferencePosition().x;
            own.Hold(way, true);
            own.Run(1);
            own.Hold(way, false);
            own.Run(1);
            const float moved = own.Game().LocalHero()->ReferencePosition().x - before;
            EXPECT_GT(std::fabs(moved), 1);
            EXPECT_TRUE(own.Game().PeerReady());
            const float apart = own.Game().PeerHero()->ReferencePosition().x -
                                own.Game().LocalHero()->ReferencePosition().x;
            EXPECT_GT(apart * (way == engine::Key::A ? 1 : -1), 1) << "the partner has gone the other way";
            EXPECT_EQ(own.problems, std::vector<std::string>());
        };
    };
    tests::PlayTwoGames(runAbout(engine::Key::A), runAbout(engine::Key::D));
}

}  // namespace
