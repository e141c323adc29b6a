/*
 * Places the object after the frame's movement, from its parent's transform, then overrides depth,
 * height or rotation with the values saved in OnCreate or with a height under the parent's storey.
 */
#include "game/character/place/hold_in_z_position_and_rotation.h"

#include "game/tower/floors/floor_holder.h"

namespace game {

void HoldInZPositionAndRotation::OnCreate() {
    _startPosition = Owner().Position();
    _startRotation = Owner().Rotation();
    if (!_assignLocalPositionAtStart) _localPosition = Owner().LocalPosition();
}

void HoldInZPositionAndRotation::OnAfterFrame() {
    const SceneObject* const parent = Owner().Parent();
    Vec3 place = parent ? parent->ToWorld(_localPosition) : _localPosition;
    if (_holdZ) place.z = _startPosition.z;
    if (_holdPositionBetweenFloors) {
        const float storey = FloorHolder::StoreyHeight;
        // With storeys 4 high and the parent at 9, the floor is at 8 and the object goes to 7.4 by
        // default.
        place.y = _belowFloorYHeight + storey * std::floor((parent ? parent->Position().y : 0) / storey);
        Owner().SetPlace(place, Quat(1, 0, 0, 0));
        return;
    }
    if (_holdY) place.y = _startPosition.y;
    Owner().SetPlace(place, _holdRotation ? _startRotation : Owner().Rotation());
}

}  // namespace game
