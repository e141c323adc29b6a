// Fades all that is on its object and below it, and says what touches and keys can do there.
#pragma once

#include "engine/core/component.h"

namespace engine {

class FadeGroup final : public Component {
    DESIGNED(FadeGroup, alpha, acceptsInput, blocksTouches, ignoresAbove)
public:
    float alpha = 1;
    bool acceptsInput = true;   // false: all controls are disabled
    bool blocksTouches = true;  // false: touches go to what lies below
    bool ignoresAbove = false;  // fade groups further up do not count here

    void SetAlpha(float value) { alpha = value; }  // for tweens
};

// What all fade groups from an object upwards come to.
struct Fade {
    float alpha = 1;
    bool acceptsInput = true, blocksTouches = true;

    void Add(const FadeGroup& group);  // one further down
    static Fade At(const SceneObject& object);
};

}  // namespace engine
