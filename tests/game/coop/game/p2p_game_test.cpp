#include "tests/game/coop/game/two_games.h"

using namespace game;

namespace {

TEST(P2PGame, ShowsWhereTheOtherPlayerIs) {
    const auto compare = [](tests::PlayedTogether& own, engine::Key way) {
        own.Run(2);  // before anybody stands in the way
        own.Hold(way, true);
        own.Run(2);
        own.Hold(way, false);
        own.Run(1);
        EXPECT_TRUE(own.Game().PeerReady());
        EXPECT_EQ(own.problems, std::vector<std::string>());
        return own.Game().PeerHero()->ReferencePosition().x - own.Game().LocalHero()->ReferencePosition().x;
    };
    // They come out of one elevator, at a wall.
    tests::PlayTwoGames([&](tests::PlayedTogether& host) { EXPECT_GT(compare(host, engine::Key::A), 2); },
                        [&](tests::PlayedTogether& guest) { EXPECT_LT(compare(guest, engine::Key::D), -2); });
}

}  // namespace
