#include "engine/assets/assets.h"
#include "game/character/character_physics.h"
#include "game/character/layer_masks.h"
#include "game/moves/character_movement_state.h"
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

void WalkTo(PlayedTogether& own, const std::function<float()>& place) {
    const float way = place() - own.Hero().X();
    const engine::Key key = way < 0 ? engine::Key::A : engine::Key::D;
    own.Hold(key, true);
    own.Until([&] { return (place() - own.Hero().X()) * way < 0.5f; }, 10);
    own.Hold(key, false);
}

TEST(P2PGameRevival, APartnerPaysWhatWasAskedWhenItIsDone) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            WalkTo(host, [] { return 0.0f; });
            int coins = 1000;
            SetCoins(coins);
            for (const int price : {200, 500}) {
                host.Until([&] { return host.Game().PeerDead(); });
                host.Run(3);
                WalkTo(host, [&] { return host.Game().PeerHero()->ReferencePosition().x; });
                P2PGame::RequestRescuePeer();
                EXPECT_EQ(P2PGame::Coins(), coins) << "nothing is paid yet";
                host.Until([&] { return !host.Game().PeerDead(); }, 1);
                EXPECT_EQ(P2PGame::Coins(), coins -= price);
            }
            host.Until([&] { return host.Game().PeerDead(); });
            P2PGame::RequestRescuePeer();
            host.Run(1);
            EXPECT_EQ(P2PGame::Coins(), coins) << "too few";
            EXPECT_TRUE(host.Game().PeerDead());
            EXPECT_EQ(host.problems, std::vector<std::string>());
        },
        [](PlayedTogether& guest) {
            SetCoins(77);
            for (int i = 0; i < 3; ++i) {
                guest.Run(5);
                Fall(guest);
                if (i < 2) guest.Until([&] { return !guest.Game().LocalDead(); });
                EXPECT_EQ(P2PGame::Coins(), 77);
            }
            guest.Run(2);
            EXPECT_EQ(guest.problems, std::vector<std::string>());
        });
}

TEST(P2PGameRevival, WhenBothAreDownTheLastOfferBringsTheRunBack) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            SetCoins(0);
            Fall(host);
            host.Run(4.5f);
            const P2PGame::GameOverInfo offer = host.Game().GetGameOverInfo();
            std::printf("%d %d %d %d\n", offer.ReviveSecondsLeft, offer.ShowDecline, offer.CanTopUp, offer.Shortfall);
            std::printf("%s\n", P2PGame::ReviveDebug().c_str());
            host.Until([&] { return !host.Game().PeerDead(); });
            host.Run(1);
            std::printf("%s\n", P2PGame::ReviveDebug().c_str());
        },
        [](PlayedTogether& guest) {
            SetCoins(300);
            guest.Run(2);
            Fall(guest);
            guest.Run(4);
            P2PGame::RequestSelfRevive();
            guest.Run(4);
            std::printf("%s\n", P2PGame::ReviveDebug().c_str());
        });
}

TEST(P2PGameRevival, APosterPaysWhatIsMissing) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            SetCoins(50);
            host.Run(1);
            Fall(host);
            host.Run(2);
            P2PGame::RequestAdRevive();
            EXPECT_TRUE(host.Game().GetGameOverInfo().Busy);
            host.Run(14);
            EXPECT_TRUE(host.Game().GetGameOverInfo().Busy);
            EXPECT_EQ(P2PGame::Coins(), 50);
            host.Run(2);
            std::printf("%s\n", P2PGame::ReviveDebug().c_str());
            host.Run(20);
            DataManager::Instance()->SetCoinRun(150);
            Fall(host);
            host.Run(1);
            std::printf("%s\n", P2PGame::ReviveDebug().c_str());
            P2PGame::RequestDoubleCoins();
            host.Run(16);
            std::printf("%s\n", P2PGame::ReviveDebug().c_str());
        },
        [](PlayedTogether& guest) {
            SetCoins(0);
            guest.Run(1);
            Fall(guest);
            guest.Run(3);
            EXPECT_TRUE(guest.Game().GetGameOverInfo().PeerOnBreak);
            guest.Run(12);
            EXPECT_TRUE(guest.Game().GetGameOverInfo().PeerOnBreak);
            guest.Run(2);
            guest.Run(2);
            EXPECT_FALSE(guest.Game().GetGameOverInfo().PeerOnBreak);
            EXPECT_FALSE(guest.Game().PeerDead());
            guest.Run(45);
        });
}

TEST(P2PGameRevival, WhoIsLeftBehindWatches) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            host.Run(4);
            for (const float up : {7.5f, 7.5f}) {
                host.Hero().Movement()->CharacterPhysics()->TeleportPosition({-3, up, 0});
                host.Run(3);
                std::printf("host at %g %g\n", host.Hero().Position().x, host.Hero().Position().y);
            }
            host.Run(2);
            const Vec3 at = host.Game().PeerHero()->ReferencePosition();
            std::printf("peer at %g %g %g\n", at.x, at.y, at.z);
        },
        [](PlayedTogether& guest) {
            guest.Run(3);
            Fall(guest);
            for (int i = 0; i < 3; ++i) {
                guest.Run(3);
                const Vec3 at = guest.Game().LocalHero()->ReferencePosition();
                std::printf("guest at %g %g %g %s\n", at.x, at.y, at.z, P2PGame::ReviveDebug().c_str());
            }
            guest.Run(2);
        });
}

// SWEEP
TEST(P2PGameRevival, Sweep) {
    tests::PlayTwoGames([](PlayedTogether& host) { host.Until([] { return !P2PSession::Instance().IsLinked(); }, 4000); },
        [](PlayedTogether& guest) {
            guest.Run(3);
            const auto walk = [&] {
                const float way = guest.Hero().X() > 0 ? -1 : 1;
                guest.Hold(way < 0 ? engine::Key::A : engine::Key::D, true);
                guest.Run(0.5f);
                const float x = guest.Hero().X();
                guest.Run(0.5f);
                const float run = std::fabs(guest.Hero().X() - x);
                guest.Hold(way < 0 ? engine::Key::A : engine::Key::D, false);
                guest.Run(0.7f);
                return run;
            };
            const auto state = [&] {
                const auto& s = guest.Hero().Movement()->CurrentMovementState();
                return s ? s->prefab->GetName() : std::string("nothing");
            };
            std::printf("fresh %g %s y=%g\n", walk(), state().c_str(), guest.Hero().Position().y);
            for (const auto* const move : engine::Assets::All<game::CharacterMovementState>()) {
                if (move->moveName.empty()) continue;
                for (const float wait : {0.15f, 0.6f}) for (const float lies : {0.5f, 9.0f}) {
                    guest.Hero().Movement()->PlayMovementState(Ref(const_cast<CharacterMovementState*>(move)), true);
                    guest.Run(wait);
                    Health& health = *guest.Hero().Health();
                    Damage end(nullptr, 1000, DamageType::OutOfBounds);
                    health.TakeDamage(end);
                    const bool fell = guest.Game().LocalDead();
                    guest.Run(lies);
                    SetCoins(100000);
                    P2PGame::RequestSelfRevive();
                    guest.Run(2.3f);
                    const float y = guest.Hero().Position().y, z = guest.Hero().Position().z;
                    const std::string is = state();
                    const float way = walk();
                    const auto& torso = *guest.Hero().Movement()->Torso();
                    if (!fell || std::fabs(y - 0.82f) > 0.1f || std::fabs(z) > 0.1f || is != "Idle" || way < 2.4f || engine::Time::Scale() != 1 || engine::Time::Step() != 0.01f || torso.Owner().Layer() != Layers::Player || !torso.UseGravity())
                        std::printf("%s wait %g lies %g: fell %d y %g z %g %s way %g scale %g step %g layer %d gravity %d x %g\n", move->Name().c_str(), wait, lies, fell, y, z, is.c_str(), way, engine::Time::Scale(), engine::Time::Step(), torso.Owner().Layer(), torso.UseGravity(), guest.Hero().X());
                    guest.Run(1.5f);
                }
            }
            for (const auto& p : guest.problems) std::printf("%s\n", p.c_str());
        });
}
// END

}  // namespace
