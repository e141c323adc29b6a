// How the components of a fighter push its bodies.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/character/place/snap_axis.h"

namespace game {

class CharacterMovement;

// Two opposite impulses at opposite ends of a lever: no push, only a turn that brings the lever towards the impulse.
inline void TurnAxisTowards(RigidBody& body, Vec3 localLever, Vec3 impulse) {
    body.AddForceAtLocal(impulse, localLever, ForceMode::Impulse);
    body.AddForceAtLocal(-impulse, -localLever, ForceMode::Impulse);
}

// The share of the way that a value goes towards its target in this step; at most all of it.
inline float StepShare(float strength, float step) {
    return Clamp01(strength * step);
}

inline void ChaseVelocityX(RigidBody& body, float target, float share) {
    Vec3 v = body.Velocity();
    v.x += (target - v.x) * Clamp01(share);
    body.SetVelocity(v);
}
inline void ChaseVelocityUp(RigidBody& body, float target, float share) {
    Vec3 v = body.Velocity();
    v.y += (target - v.y) * Clamp01(share);
    body.SetVelocity(v);
}
inline void ChaseVelocityZ(RigidBody& body, float target, float share) {
    Vec3 v = body.Velocity();
    v.z += (target - v.z) * Clamp01(share);
    body.SetVelocity(v);
}
inline void ChaseVelocity(RigidBody& body, Vec3 target, float share) {
    body.SetVelocity(Lerp(body.Velocity(), target, share));
}

// What is left of a speed that loses `strength` of itself a second. Never below 0: in a long step it would turn round.
inline float Braked(float strength, float step) {
    return std::max(0.0f, 1 - strength * step);
}

inline Vec3 DirectionOf(SnapAxis axis) {
    return axis == SnapAxis::X ? Right : axis == SnapAxis::Z ? Forward : Up;
}

// +1 for 0 and more, else -1.
inline int SideOf(float x) {
    return x >= 0 ? 1 : -1;
}

// What the torso and the two parts of the spine keep of their speed.
void BrakeTrunk(const CharacterMovement& character, float torso, float spine);

}  // namespace game
