// Turns somebody who sits on his chair towards a direction. His animated model is turned, and the body follows it.
#pragma once

#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterPhysics;
class OfficeChair;

class SeatedFacing : public Component {
    DESIGNED(SeatedFacing)
public:
    static constexpr float Gain = 0.25f;
    static constexpr float MaxStep = 3;  // degrees a frame
    static constexpr float StartDelay = 0.5f;

    void Setup(OfficeChair& chair, float targetYaw);  // each time he is seated

    void OnAfterFrame() override;

private:
    SceneObject* Model() const;
    float TorsoYaw() const;

    Ref<CharacterMovement> _movement;
    Ref<CharacterPhysics> _physics;
    Ref<OfficeChair> _chair;
    float _targetYaw = 0;
    float _dummyYaw = 0;  // of the animated model
    bool _initialized = false;
    float _seatedTime = 0;
};

}  // namespace game
