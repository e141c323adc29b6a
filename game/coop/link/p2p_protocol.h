// The kinds of message between two devices; what the link's own hold stands in p2p_session_frames.cpp. Devices whose
// Version differs don't play together: once a game is out, raise it with every change of what a message holds, and of
// the rooms, which each device builds by itself.
#pragma once

#include <cstdint>

namespace game {

struct P2PProtocol {
    static constexpr int Version = 5;
    enum Kind : uint8_t {
        // the link's own
        Hello = 1,
        StartGame = 2,
        SceneReady = 3,
        Ping = 4,
        Pong = 5,
        Leave = 6,
        Break = 7,
        // the game's
        Poses = 10,
        SpawnEnemy = 11,
        UnitDied = 12,
        Damage = 13,
        HeroState = 14,  // 14, 15 and 17 are taken, though nobody sends them
        LevelExit = 15,
        GameOver = 16,
        Effect = 17,
        Elevator = 18,
        Despawn = 19,
        PropBroken = 20,
        Revive = 21,
        LevelGen = 22,
        ChapterReady = 23,
    };
};

}  // namespace game
