// Freezes and frees axes of a body, one state at a time: what others froze stays as it is.
//
//   MiscExtensions::SetConstraint(*body, engine::Freeze::PositionZ | engine::Freeze::Rotation, true);
#pragma once

#include "engine/physics/rigid_body.h"

namespace game::MiscExtensions {

inline void SetConstraint(engine::RigidBody& rigidbody, int constraint, bool enabled) {
    const int axes = rigidbody.Constraints();
    rigidbody.SetConstraints(enabled ? axes | constraint : axes & ~constraint);
}
inline bool GetConstraint(const engine::RigidBody& rigidbody, int constraint) {  // any of them
    return (rigidbody.Constraints() & constraint) != 0;
}

}  // namespace game::MiscExtensions
