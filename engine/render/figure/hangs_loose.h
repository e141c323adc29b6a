// Lets its object swing from the place where it hangs: ties and ribbons trail behind the movement. The object's own
// shapes hang down its y axis.
#pragma once

#include "engine/core/component.h"

namespace engine {

class HangsLoose final : public Component {
    DESIGNED(HangsLoose, rest, wind, length, stiffness, damping, flutter)
public:
    Vec3 rest{0, -1, 0.1f};  // where it hangs when nothing moves, in the parent's frame
    Vec3 wind{0, 0, 0};      // in the world: a ribbon is seen from the front too when it blows to one side
    float length = 0.3f;
    float stiffness = 60;  // how fast it comes back; too much: it looks like wood
    float damping = 7;
    float flutter = 0;  // of ribbons, which never hang quite still

    void OnEnable() override;
    void OnAfterFrame() override;

private:
    Vec3 Hanging() const;
    Vec3 _end = Zero, _speed = Zero;  // in the world
};

}  // namespace engine
