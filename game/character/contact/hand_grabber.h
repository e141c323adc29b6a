// A hand that can take hold of somebody. While its window is open it looks for an opponent at its grab point; whoever
// it catches hangs on it until it lets go.
#pragma once

#include "engine/physics/joint.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;
class Unit;

class HandGrabber : public Component {
    DESIGNED(HandGrabber, _grabDummy, _grabSound, _canBeBroken, _stunTime)
public:
    bool HasGrabbed() const { return static_cast<bool>(_grabJoint); }
    bool CanBeBroken() const { return _canBeBroken; }
    void TryGrab(float time) { _grabTime = time; }  // opens the window
    void Release();

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    void Attempt();
    void Recoil(Vec3 victim);
    void Hold(RigidBody& body);

    Ref<SceneObject> _grabDummy;  // where it grabs
    Ref<EffectSoundBank> _grabSound;
    bool _canBeBroken = true;  // the one it holds can tear himself loose
    float _stunTime = 0;       // of the one it holds

    Ref<Joint> _grabJoint;
    float _grabTime = 0;  // left of the window, or of the hold; a hold without it lasts until the release
    Ref<Unit> _unit;
};

}  // namespace game
