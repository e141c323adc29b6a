// One hand: that of whoever has the keys or a controller, a mouse or a finger, or one of several players' own.
//
// What has just come to where a hand is can't be pressed until the hand has rested, or its owner has had time to see
// it: a press that follows at once was meant for what was there before. Where the hand goes by itself, it knows what it
// wants.
#pragma once

#include "engine/core/component.h"

namespace engine {

// Above what costs more than usual, or can't be taken back: it has to be read first.
class Costly : public Component {
    DESIGNED(Costly, rest, untilSeen)
public:
    float rest = 0.5f;    // real seconds without a press
    float untilSeen = 2;  // else whoever presses on and on would never get any further
};

class Hand {
public:
    void Finds(SceneObject* thing);  // that it is on, told in every frame: when it is another one, that has come
    void Finds(SceneObject* thing, double since);
    void GoesTo(SceneObject* thing);  // by itself
    void AimsAt(SceneObject* thing);  // with a mouse: nobody fights with it, so he reads as he goes

    // Each press is told, whatever it is for. False: it was meant for something else, and does nothing. Who aims at it,
    // and does not fight, needs no longer for what costs more.
    bool Presses(SceneObject* thing, bool isAiming = false);
    bool Steers();  // to the thing beside; who only looks for a button finds one

private:
    static constexpr float usualRest = 0.3f, usuallySeen = 1;
    bool IsMeant(double before, float rest, float untilSeen) const;

    Ref<SceneObject> _on;
    bool _isSurprised = false, _hasSteered = false;  // since that came
    double _cameAt = 0;
    double _pressedAt = -1, _meantAt = -1, _readAt = -1, _steeredAt = -1;
};

}  // namespace engine
