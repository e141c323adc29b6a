/*
 * Registers the physics colliders, the joint, the rigid body, the friction material and the
 * settings with the list it is given.
 */
#include "engine/physics/joint.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"

namespace engine {

void ListPhysicsTypes(Types& types) {
    types.Add<BoxCollider>();
    types.Add<CapsuleCollider>();
    types.Add<FrictionMaterial>();
    types.Add<Joint>();
    types.Add<MeshCollider>();
    types.Add<PhysicsSettings>();
    types.Add<RigidBody>();
    types.Add<SphereCollider>();
}

}  // namespace engine
