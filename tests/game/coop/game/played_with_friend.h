// A run of two devices in the real tower, of which a script plays the other one: he stands beside the hero, and may say
// what he likes. Where both are real games, see two_games.h.
#pragma once

#include "game/combat/damage.h"
#include "game/coop/game/p2p_game.h"
#include "tests/game/app/played.h"
#include "tests/game/coop/link/friend.h"

namespace tests {

class PlayedWithFriend {
public:
    explicit PlayedWithFriend(bool isHost = true, engine::Options options = {.headless = true},
                              const std::string& name = "Mate")
        : mate{.name = name},
          game("MenuSceneQuillmoor", options, 5, [this] { engine::Nearby::Use(std::make_unique<Radio>(&mate)); }) {
        game::P2PSession& session = game::P2PSession::Instance();
        if (isHost) {
            session.BeginHost();
            mate.lines = {"initiated_in\tmate\tMate"};
            game.Frame();
            session.AcceptJoin();
            mate.lines = {"connected\tmate"};
        } else {
            session.BeginJoin();
            mate.lines = {"found\tmate\tMate"};
            game.Frame();
            session.ConnectTo("mate");
            mate.lines = {"initiated_out\tmate\tMate", "connected\tmate"};
        }
        mate.SayHello();
        game.Frame();
        if (isHost)
            session.HostStartGame();
        else
            mate.Say(game::P2PProtocol::StartGame, [](game::P2PWriter& writer) { writer.WriteInt(5); });
        while (!game::P2PGame::Find()) Play(0.1f);
        Play(0.5f);
    }

    void Meet() {
        isThere = true;
        Play(3);
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds - Played::FrameTime / 2; t += Played::FrameTime) {
            mate.Say(game::P2PProtocol::Pong, [](game::P2PWriter& writer) { writer.WriteInt(0); });
            if (isThere) SayWhereHeIs();
            game.Frame();
        }
    }
    // All that he does by himself: whatever the hero does, at his side.
    void SayWhereHeIs() {
        game::P2PNetUnit* const hero = game::P2PGame::Find() ? game::P2PGame::Find()->LocalHero() : nullptr;
        if (hero) SayPose(*hero, game::P2PGame::PeerHeroId(), hero->ReferencePosition() + beside, health);
    }
    // Somebody stands as the given one does.
    void SayPose(game::P2PNetUnit& like, int id, engine::Vec3 place, int healthLeft) {
        game::P2PPose pose;
        like.WritePose(pose);
        pose.id = id;
        pose.isAlive = healthLeft > 0;
        pose.health = static_cast<float>(healthLeft);
        pose.maxHealth = 30;
        pose.place = place;
        mate.Say(game::P2PProtocol::Poses, [&](game::P2PWriter& writer) {
            writer.WriteByte(1);
            pose.Write(writer);
        });
    }
    void Fall() {  // the hero of this device
        game::Health& own = *game.Hero().Health();
        game::Damage end(nullptr, own.maxHealth, game::DamageType::None);
        own.TakeDamage(end);
    }

    Friend mate;
    Played game;
    bool isThere = false;  // he has loaded the tower
    int health = 30;
    engine::Vec3 beside{2, 0, 0};
};

}  // namespace tests
