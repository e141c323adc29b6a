// A run of two devices of which a script plays the other one, and may say what it likes.
#pragma once

#include "game/coop/game/p2p_game.h"
#include "tests/game/app/played.h"
#include "tests/game/coop/link/friend.h"

namespace tests {

class PlayedWithFriend {
public:
    explicit PlayedWithFriend(bool isHost) {
        game::P2PSession& session = game::P2PSession::Instance();
        if (isHost) {
            session.BeginHost();
            other.lines = {"initiated_in\tmate\tMate"};
            game.Frame();
            session.AcceptJoin();
            other.lines = {"connected\tmate"};
        } else {
            session.BeginJoin();
            other.lines = {"found\tmate\tMate"};
            game.Frame();
            session.ConnectTo("mate");
            other.lines = {"initiated_out\tmate\tMate", "connected\tmate"};
        }
        other.SayHello();
        game.Frame();
        if (isHost)
            session.HostStartGame();
        else
            other.Say(game::P2PProtocol::StartGame, [](game::P2PWriter& writer) { writer.WriteInt(5); });
        for (float t = 0; t < 30 && !game::P2PGame::Find(); t += Played::FrameTime) game.Frame();
        ShowPartner();
        Run(3);
    }

    void Run(float seconds) {  // he is heard now and then
        for (; seconds > 0; seconds -= 1) {
            other.Say(game::P2PProtocol::Pong, [](game::P2PWriter& writer) { writer.WriteInt(0); });
            game.Run(std::min(seconds, 1.0f));
        }
    }

    // Seen in the next frame.
    void ShowPartner(bool isAlive = true) {
        const game::P2PNetUnit& likeOwn = *game::P2PGame::Find()->LocalHero();
        Show(likeOwn, game::P2PGame::PeerHeroId(), {5, 1, 0}, isAlive ? 10 : 0);
    }
    // Somebody built like the given one, upright and stiff.
    void Show(const game::P2PNetUnit& like, int id, engine::Vec3 place, int health) {
        int bodies = 0;
        while (like.BodyAt(bodies)) ++bodies;
        other.Say(game::P2PProtocol::Poses, [=](game::P2PWriter& writer) {
            writer.WriteByte(1);
            writer.WriteUShort(static_cast<uint16_t>(id));
            writer.WriteBool(health > 0);
            writer.WriteShort(static_cast<int16_t>(health));
            writer.WriteShort(10);
            writer.WriteByte(static_cast<uint8_t>(bodies));
            writer.WriteVector3(place);
            for (int i = 0; i < bodies; ++i) {
                for (int axis = 0; axis < 3; ++axis) writer.WriteQuantized(0);
                writer.WriteQuaternion(engine::Quat(1, 0, 0, 0));
            }
        });
    }

    Friend other;
    Played game{
        "MenuSceneQuillmoor", {.headless = true}, 5, [this] { engine::Nearby::Use(std::make_unique<Radio>(&other)); }};
};

}  // namespace tests
