// A run of two devices in the real tower, seen by the host; his friend is a script that stands beside him.
#pragma once

#include "game/coop/game/p2p_game.h"
#include "game/coop/link/p2p_launcher.h"
#include "game/coop/p2p_mode.h"
#include "tests/game/app/played.h"
#include "tests/game/coop/link/friend.h"

namespace tests {

// Plays the host's side of a two-device game headless, with a scripted Friend in place of the
// second device. The constructor takes the joining in order: host, request to join, accept,
// connect, hello, start; then it plays until a P2PGame exists. After that a test drives time
// through Play, which lets the friend speak before each frame. Once isThere is set, he sends poses
// copied from the host's hero and shifted by beside.
class RunWithFriend {
public:
    explicit RunWithFriend(engine::Options options = {.headless = true}, const std::string& name = "Mate")
        : game("MenuSceneQuillmoor", options, 5, [this] { engine::Nearby::Use(std::make_unique<Radio>(&mate)); }) {
        game::P2PSession& session = game::P2PSession::Instance();
        session.BeginHost();
        mate.lines = {"initiated_in\tmate\t" + name};
        game.Frame();
        session.AcceptJoin();
        mate.lines = {"connected\tmate"};
        mate.Say(game::P2PProtocol::Hello, [&](game::P2PWriter& w) {
            w.WriteInt(game::P2PProtocol::Version);
            w.WriteString(name);
            w.WriteInt(0);
        });
        game.Frame();
        session.HostStartGame();
        while (!game::P2PGame::Find()) Play(0.1f);
        Play(0.5f);
    }

    void Play(float seconds) {
        // Stops half a frame early so that rounding in t adds no frame: three frames' worth of
        // seconds runs at 0, 1 and 2 frames, since 3 is past 2.5.
        for (float t = 0; t < seconds - Played::FrameTime / 2; t += Played::FrameTime) {
            isThere ? SayWhereHeIs() : mate.Say(game::P2PProtocol::Ping);
            game.Frame();
        }
    }
    // All that the friend does: whatever the host does, at his side.
    void SayWhereHeIs() {
        game::P2PNetUnit* const hero = game::P2PGame::Find() ? game::P2PGame::Instance()->LocalHero() : nullptr;
        if (!hero) return;
        game::P2PWriter pose(512);
        hero->WritePose(pose);
        game::P2PReader read(pose.Buffer(), 0, pose.Length());
        // Bytes 0 to 6 are the id, the flag and two shorts, which are written anew below; byte 7
        // is copied, the place fills 8 to 19, and the rest goes over unchanged from 20. A change
        // to WritePose's layout must be followed here.
        read.Skip(8);
        const engine::Vec3 place = read.ReadVector3();
        mate.Say(game::P2PProtocol::Poses, [&](game::P2PWriter& w) {
            w.WriteByte(1);
            w.WriteUShort(static_cast<uint16_t>(game::P2PGame::PeerHeroId()));
            w.WriteByte(health > 0);
            w.WriteShort(static_cast<int16_t>(health));
            w.WriteShort(30);
            w.WriteByte(pose.Buffer()[7]);
            w.WriteVector3(place + beside);
            w.WriteBytes(pose.Buffer().subspan(20));
        });
    }
    void Fall() {
        game::Health& own = *game.Hero().Health();
        game::Damage end(nullptr, own.maxHealth, game::DamageType::None);
        own.TakeDamage(end);
    }

    // Stays above game: members are built in this order, and the callback given to game hands out
    // a pointer to mate.
    Friend mate;
    Played game;
    bool isThere = false;  // he has loaded the tower
    int health = 30;
    engine::Vec3 beside{2, 0, 0};
};

}  // namespace tests
