// Makes a whole figure larger or smaller for a while: its limbs with their joints, its weight, strength and height. Who
// is larger strikes harder.
#pragma once

#include "engine/physics/joint.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterPhysics;

class ResizePhysicsCharacter : public Component {
    DESIGNED(ResizePhysicsCharacter, _extraDamageFromSize)
public:
    void Resize(float amount, float time);
    void ResizeHero(float amount, float time);  // times add up, sizes only to a quarter more
    void ResizeForItem(float amount, float duration);
    void PartHasGrown(const SceneObject& part, float times);  // for good, whatever size the figure comes back to

    bool IsOversized() const { return _isResized && _isOversized; }
    bool IsDownsized() const { return _isResized && _isDownsized; }
    int GetExtraDamage() const;

    void OnCreate() override;
    void OnStart() override;
    void OnPhysicsStep() override;

private:
    void Begin(float target, float amount);
    void Count(float amount);
    void RecordParts();
    bool MoveTowards(float size);  // true when it is reached
    void Apply();
    void ScaleJoints(float size);

    bool _extraDamageFromSize = true;

    bool _isResized = false;
    bool _isOversized = false, _isDownsized = false;
    float resizeTime = 0;  // left until it goes back
    float _initialSize = 1, _currentSize = 1, _targetSize = 1;
    int _resizeCount = 0;  // growths minus shrinkings
    Ref<CharacterMovement> _character;
    Ref<CharacterPhysics> _characterPhysics;

    std::vector<Ref<Joint>> _joints;  // of the limbs, which are children of the figure
    std::vector<Vec3> _scales;        // theirs when first recorded
    std::vector<Ref<SceneObject>> childTransforms;
    Ref<SceneObject> _torso;
    Vec3 _torsoScale = One;
    float _appliedJointScale = 1;
    float massF = 1;                 // of the torso at its normal size
    float _designedExtraHeight = 0;  // tall fighters have some at any size
};

}  // namespace game
