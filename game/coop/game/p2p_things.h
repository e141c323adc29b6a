// The loose things of the tower: chairs, chests, what nobody has broken yet. Each device lets its own be pushed about.
// When one has come to rest, the device of who pushed it tells where, and the other one's goes there, too: else a
// partner would walk through what stands elsewhere for him.
#pragma once

#include <map>

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class FloorHolder;
class P2PSession;
struct P2PPose;

class P2PThings {
public:
    // They travel as fighters of one body do, under numbers that no fighter has.
    static constexpr int FirstId = 40000, PerFloor = 128;

    void Register(const FloorHolder& floor, int floorListIndex);
    void Tell(P2PSession& session);  // as often as poses are sent
    void Hear(const P2PPose& pose);  // unless it is a fighter's
    void Follow(Vec3 hero);          // each frame; nothing is put where he stands

private:
    struct Thing {
        bool HasComeToRest();  // somewhere else than the other device has it; asked as often as poses are sent
        void GoTo(Vec3 there, Quat turned);

        Ref<RigidBody> body;
        Vec3 place;  // where the other device has it
        Quat turn;
        bool isOurs;              // it was pushed here, not there
        bool hangs;               // it swings on by itself
        float still = 1;          // for how long it has not moved; seconds
        bool isOnItsWay = false;  // there, and
        float settled = 0;        // for how long it has been there; seconds
    };

    std::map<int, Thing> _things;
};

}  // namespace game
