// What an enemy who is simulated on the other device is about to do. Nobody tells, but before he strikes or shoots he
// holds himself for half a second as in no other clip, and the poses that come show it. From then on whatever his clip
// shows and sounds like happens here, too: above all the sign by which a player knows that it is time to get away.
#pragma once

#include <vector>

#include "engine/animation/animation_clip.h"
#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class CharacterMovement;

class P2PAttackReader {
public:
    // Of one who has just been copied: his hidden skeleton is still at rest.
    void Setup(CharacterMovement& movement, const std::vector<Ref<RigidBody>>& bodies);
    void Read(const std::vector<Quat>& turns);  // of these bodies, for each pose that comes
    void GoOn();                                // each frame

private:
    struct Limb {  // and the one that it hangs on
        size_t body, holder;
        std::string bone;
        Quat rest;
    };
    struct Attack {
        const AnimationClip* clip;
        float strikesAt;
        std::vector<Quat> turns;  // of each limb, while he draws back
    };
    float Difference(const Attack& attack) const;
    void Stop();
    void Show(const ClipEvent& event) const;
    void Swish() const;

    Ref<CharacterMovement> _movement;
    std::vector<Limb> _limbs;
    std::vector<Attack> _attacks;
    std::vector<Quat> _turns;  // of the limbs in the last pose

    const Attack* _seen = nullptr;  // what the last pose looked like
    const Attack* _does = nullptr;  // what he is at, and
    float _time = 0;                // how far in its clip
    size_t _nextEvent = 0;
    int _posesAlike = 0, _posesOff = 0;  // one after the other that look like it, or do not
    bool _isOver = false;                // he may stand there like that for a moment yet
};

}  // namespace game
