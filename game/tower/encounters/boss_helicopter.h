// Brings somebody to the fight: he hangs from its railing, drops off, and it flies away.
#pragma once

#include "engine/core/routine.h"
#include "engine/physics/joint.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterMovementState;

class BossHelicopter : public SingletonBehaviour<BossHelicopter> {
    DESIGNED(BossHelicopter, _railing, _clingToState, _railingGripLeft, _railingGripRight, _helicopterHolder, _aside)
public:
    void TeleportToHelicopter(CharacterMovement& transportingCharacter);
    Routine HelpCharacterDropOffHelicopter(Ref<CharacterMovement> character);
    static Joint& CreateJoint(RigidBody& armBody, RigidBody& railingBody);

    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<SceneObject> _railing;
    Ref<CharacterMovementState> _clingToState;
    Ref<RigidBody> _railingGripLeft, _railingGripRight;  // he holds on with his right hand
    Ref<Joint> _rightArmJoint;
    Ref<SceneObject> _helicopterHolder;  // what one sees of it
    float _aside = 6;                    // from the middle, on the side where the hero is not
    float _targetHeight = 0;
    bool _descending = false, _asscending = false;
    RoutineHandle _dropOffRoutine;
};

}  // namespace game
