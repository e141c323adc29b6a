// How the parts of P2PGame tell the other device something, and what they may believe of what it says; P2PProtocol
// names the kinds.
#pragma once

#include <cmath>

#include "game/coop/game/p2p_game.h"
#include "game/coop/link/p2p_reader.h"
#include "game/coop/link/p2p_session.h"

namespace game {

// Who is through with a chapter says nothing else any more: the other device may be in the next one already, where the
// floors and fighters have the same numbers.
template <class Write>
void P2PGame::Send(uint8_t kind, Write&& write) {
    if (!_session || !_session->IsLinked() || (_chapterLocalReady && kind != P2PProtocol::ChapterReady)) return;
    write(_session->Begin(kind));
    _session->End(/*urgent*/ true);
}

// A number, and one that the tower has room for: anything else would tear the physics apart.
inline bool IsSound(float value) {
    return std::fabs(value) < 10000;  // false for what is not a number
}
inline bool IsSound(Vec3 value) {
    return IsSound(value.x) && IsSound(value.y) && IsSound(value.z);
}

}  // namespace game
