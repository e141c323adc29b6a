// A movement of a model's bones, with what it calls on the way. Turns and moves are added to the model's rest pose.
#pragma once

#include <span>

#include "engine/core/asset.h"
#include "engine/core/named_call.h"

namespace engine {

struct TurnKey {
    float time = 0;
    Quat turn = Quat(1, 0, 0, 0);
};
struct MoveKey {
    float time = 0;
    Vec3 move = Zero;
};

// Between its keys a bone turns the short way; before the first and after the last it holds them, in a clip that loops
// it goes on to the first. Keys stand less than 180 degrees apart.
struct BoneTrack {
    std::string bone;
    std::vector<TurnKey> turns;
};

struct ClipEvent {
    DESIGNED(ClipEvent, time, call)
    float time = 0;
    NamedCall call;
};

class AnimationClip final : public Asset {
    DESIGNED(AnimationClip, length, loop, bones, rootMoves, events)
public:
    float length = 1;
    bool loop = false;
    std::vector<BoneTrack> bones;    // one that is not named rests
    std::vector<MoveKey> rootMoves;  // of the topmost bone
    std::vector<ClipEvent> events;   // of one time: in this order

    void OnLoad() override;

    Quat TurnAt(const BoneTrack& bone, float time) const;  // time within the clip
    Vec3 RootMoveAt(float time) const;
};

// In data a key is [time, x, y, z], a turn in Euler degrees; the bones are a record: { "Head": [[0, 10, 0, 0], ...],
// ... }
void ReadValue(const Data& data, TurnKey& value);
void ReadValue(const Data& data, MoveKey& value);
void ReadValue(const Data& data, std::vector<BoneTrack>& value);

}  // namespace engine
