// Where one fighter is, limb by limb, as the two devices tell each other twenty times a second. A loose thing travels
// like a fighter of one body.
#pragma once

#include <vector>

#include "engine/core/maths.h"
#include "game/names.h"

namespace game {

class P2PReader;
class P2PWriter;

struct P2PPose {
    struct Body {
        Vec3 offset;  // from the place, to a 64th
        Quat turn;
    };

    void Write(P2PWriter& writer) const;
    void Read(P2PReader& reader);  // whatever the other device says: the place may be no number

    int id = 0;
    bool isAlive = false;
    float health = 0, maxHealth = 0;  // travel as whole numbers
    Vec3 place{0, 0, 0};
    std::vector<Body> bodies;  // in an order that both devices share
};

}  // namespace game
