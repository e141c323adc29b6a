/*
 * Chooses at each physics step which one-way platforms the feet pass through. While the fighter
 * wants through, it collects all platforms near his feet; for three seconds after that, only those
 * his feet are not both above. ApplyIgnores compares the result with what is already ignored and
 * switches only the differences.
 */
#include "game/character/contact/feet_versus_one_way_platforms.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"

namespace game {

void FeetVersusOneWayPlatforms::OnCreate() {
    _character = GetComponentInParents<CharacterMovement>();
    _ignoredPlatforms.reserve(5);
    newCollidersToIgnore.reserve(5);
}

void FeetVersusOneWayPlatforms::OnPhysicsStep() {
    if (!_character || _rigidbodies.size() < 2 || !_rigidbodies[0] || !_rigidbodies[1]) return;
    // Tried again each step until there is an input, since WantsThrough uses it unchecked.
    if (!_input) {
        _input = _character->Input();
        return;
    }
    const RigidBody &left = *_rigidbodies[0], &right = *_rigidbodies[1];
    if (WantsThrough()) {
        Vec3 middle = (left.WorldCentreOfMass() + right.WorldCentreOfMass()) * 0.5f;
        middle.z = 0;
        CollectPlatforms(middle, /*keepThoseUnderFeet*/ false);
        _lastIgnoredTime = Time::Now();
    } else if (Time::Now() - _lastIgnoredTime < 3) {
        CollectPlatforms((left.Owner().Position() + right.Owner().Position()) * 0.5f, /*keepThoseUnderFeet*/ true);
    } else {
        return;
    }
    ApplyIgnores();
}

bool FeetVersusOneWayPlatforms::WantsThrough() const {
    // The last test means a torso tilted more than about 84 degrees from upright.
    return _input->HoldingDown() || _character->IsClimbingLadder() || _character->IsJumpingUp() ||
           _character->HasUpwardVelocity(2.4f) || _character->Torso()->Owner().UpAxis().y < 0.1f;
}

// Both feet must be over the top. With the top at 2.0 and feet at 2.3 and 1.9 this is false, so
// the platform stays ignored and does not catch the lower foot.
bool FeetVersusOneWayPlatforms::AreFeetAbove(const Collider& platform) const {
    const float top = platform.GetBounds().Max().y;
    return _rigidbodies[0]->WorldCentreOfMass().y > top && _rigidbodies[1]->WorldCentreOfMass().y > top;
}

void FeetVersusOneWayPlatforms::CollectPlatforms(Vec3 around, bool keepThoseUnderFeet) {
    newCollidersToIgnore.clear();
    for (Collider* const platform : Physics::OverlapSphere(around, 1.75f, LayerMasks::OneWayPlatform))
        if (!keepThoseUnderFeet || !AreFeetAbove(*platform)) newCollidersToIgnore.emplace_back(platform);
}

void FeetVersusOneWayPlatforms::ApplyIgnores() {
    // Runs backwards, so that erasing an entry shifts only those already visited.
    for (size_t i = _ignoredPlatforms.size(); i-- > 0;) {
        const Ref<Collider> known = _ignoredPlatforms[i];
        const auto again = std::find(newCollidersToIgnore.begin(), newCollidersToIgnore.end(), known);
        // What is ignored already is struck from the new list, which leaves only newcomers for the
        // loop below. With A and B ignored and B and C found, A collides again, B stays as it is
        // and C is added.
        if (known && again != newCollidersToIgnore.end()) {
            newCollidersToIgnore.erase(again);
            continue;
        }
        if (known) Ignore(*known, false);
        _ignoredPlatforms.erase(_ignoredPlatforms.begin() + static_cast<std::ptrdiff_t>(i));
    }
    for (const Ref<Collider>& platform : newCollidersToIgnore) {
        Ignore(*platform, true);
        _ignoredPlatforms.push_back(platform);
    }
}

void FeetVersusOneWayPlatforms::Ignore(Collider& platform, bool ignore) const {
    for (const Ref<Collider>& foot : _feetColliders)
        if (foot) Physics::IgnoreCollision(*foot, platform, ignore);
}

}  // namespace game
