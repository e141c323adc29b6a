// A place where there is a chest now and then, which a hero can open. Of all such places one in so many has one.
#pragma once

#include "engine/core/per_program.h"
#include "engine/physics/joint.h"
#include "engine/render/light.h"
#include "game/names.h"
#include "game/tower/props/i_usable.h"

namespace game {

class BonusChest : public Component, public IUsable {
    DESIGNED(BonusChest, _chanceOfExisting, _testTrigger, _joint, _targetRotation, _light, _mainRigidbody,
             _triggerObject)
public:
    void Use(CharacterMovement&) override { OpenChest(); }
    bool CanUse() const override { return !_hasOpened; }
    void OpenChest();
    void BecomeChest();
    void BecomeNormalObject();  // it only stands there

    void OnStart() override;
    void OnFrame() override;

private:
    bool IsTheOne() const;

    float _chanceOfExisting = 0.1f;
    bool _testTrigger = false;                // opens it in the next frame
    Ref<Joint> _joint;                        // of the lid...
    Quat _targetRotation = Quat(1, 0, 0, 0);  // ...and where it turns to
    Ref<Light> _light;
    Ref<RigidBody> _mainRigidbody;
    Ref<SceneObject> _triggerObject;  // with it the hero uses the chest

    inline static PerProgram<float> _pseudoRandomCount{-1};  // the chances of all of them, added up
    float _lightIntensity = 3.5f, _counter = 0;
    bool _hasOpened = false;
};

}  // namespace game
