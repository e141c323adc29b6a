#include "tests/game/coop/game/two_games.h"

using namespace game;

namespace {

TEST(P2PGame, ShowsWhereTheOtherPlayerIs) {
    const auto compare = [](tests::PlayedTogether& own, engine::Key way) {
        own.Run(2);
        own.Hold(way, true);
        own.Run(0.7f);  // no farther: somebody may stand in the way
        own.Hold(way, false);
        EXPECT_TRUE(own.Game().PeerReady());
        std::string all;
        P2PGame::DumpUnits(all);
        EXPECT_NE(all.find(P2PMode::IsHost ? "#1 hero1 own" : "#1 hero1 PUPPET"), std::string::npos) << all;
        EXPECT_NE(all.find(P2PMode::IsHost ? "#2 hero2 PUPPET" : "#2 hero2 own"), std::string::npos) << all;
        EXPECT_EQ(own.problems, std::vector<std::string>());
        return own.Game().PeerHero()->ReferencePosition().x - own.Game().LocalHero()->ReferencePosition().x;
    };
    // They come out of one elevator, at a wall.
    tests::PlayTwoGames([&](tests::PlayedTogether& host) { EXPECT_GT(compare(host, engine::Key::A), 1); },
                        [&](tests::PlayedTogether& guest) { EXPECT_LT(compare(guest, engine::Key::D), -1); });
}

}  // namespace
