/*
 * Plays one shared run as host and guest: the guest falls twice and buys himself back twice, while
 * the host waits until it has seen both falls and both returns. Coins are set before either
 * purchase, so what is left tells the price.
 */
#include "game/combat/damage.h"
#include "game/save/data_manager.h"
#include "tests/game/coop/game/two_games.h"

using namespace game;
using tests::PlayedTogether;

namespace {

void SetCoins(int coins) {
    DataManager::Instance()->SetCoin(coins);
}

void Fall(PlayedTogether& own) {
    Health& health = *own.Hero().Health();
    // A blow of maxHealth is enough whatever health he has left, and LocalDead must hold at once,
    // without another frame.
    Damage end(nullptr, health.maxHealth, DamageType::None);
    health.TakeDamage(end);
    EXPECT_TRUE(own.Game().LocalDead());
}

TEST(P2PGameRevival, WhoFallsPaysMoreEachTime) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            for (int i = 0; i < 2; ++i) {
                host.Until([&] { return host.Game().PeerDead(); });
                host.Until([&] { return !host.Game().PeerDead(); });
            }
        },
        [](PlayedTogether& guest) {
            guest.Run(3);
            Fall(guest);
            guest.Run(6);
            // One coin short of 200 changes nothing. From 201 one is left and the price becomes
            // 500, so 600 later leaves 100.
            SetCoins(199);
            P2PGame::RequestSelfRevive();
            EXPECT_TRUE(guest.Game().LocalDead());
            EXPECT_EQ(P2PGame::Coins(), 199);
            SetCoins(201);
            P2PGame::RequestSelfRevive();
            EXPECT_FALSE(guest.Game().LocalDead());
            EXPECT_EQ(P2PGame::Coins(), 1);
            EXPECT_EQ(guest.Game().LocalRevivePrice(), 500);

            const float before = guest.Hero().X();
            guest.Hold(engine::Key::A, true);
            guest.Run(1);
            guest.Hold(engine::Key::A, false);
            EXPECT_LT(guest.Hero().X(), before - 2) << "he walks as before";
            guest.Run(3);  // nothing hurts him yet
            SetCoins(600);
            Fall(guest);
            guest.Run(1);
            P2PGame::RequestSelfRevive();
            EXPECT_EQ(P2PGame::Coins(), 100);
            guest.Run(1);
            EXPECT_EQ(guest.problems, std::vector<std::string>());
        });
}

}  // namespace
