// Everything that a fighter can be doing, and every move that can be learnt. The asset itself never plays: each play is
// a fresh copy, so that what changes while it runs is forgotten with it.
#pragma once

#include "engine/core/asset.h"
#include "game/moves/weapon_type.h"

namespace engine {
class Picture;
}

namespace game {

class AnimationMessageData;
class CharacterInput;
class CharacterMovement;
class CharacterMovementState;
class CharacterPhysics;
class DamageData;
class EffectSoundBank;
class Ladder;
class OfficeChair;

enum class StatusCharacter { None, Sit, Idle };
ENUM_NAMES(StatusCharacter, None, Sit, Idle)

// Holds as soon as one of its flags does; without any flag it always fails.
struct MovementStateCondition {
    DESIGNED(MovementStateCondition, _isInAir, _isOnGround, _isNotTumbling, _isNotOnFire, _affectedByToxicOdours,
             _affectedByBoredom, alternateState)
    bool _isInAir = false, _isOnGround = false, _isNotTumbling = false, _isNotOnFire = false;
    bool _affectedByToxicOdours = false, _affectedByBoredom = false;
    Ref<CharacterMovementState> alternateState;  // plays instead when this one fails, whatever its own conditions say

    bool Evaluate(const CharacterMovement& character) const;
};

class CharacterMovementState : public Asset {
    DESIGNED(CharacterMovementState, indexIcon, moveName, moveDescription, fullBodyAnimationState,
             fullBodyJointFollowForceM, legJointFollowForceM, armsJointFollowForceM, spineJointFollowForceM,
             headJointFollowForceM, facingDirectionM, facingDirectionSimpleFlip, holdUprightForceM, spineDrag,
             maintainHeights, maintainHeightOffset, legCorrection, legCorrectionShift, legCorrectionUpward, startSound,
             vocalSound, canInterrupt, canInterruptWithSameState, takeFullControl, showWeaponType, canEndCombo,
             damageData, _conditions, combinedMove, isGun, maxAmmo, autoPlayInCombo, isDummyUpgrade,
             allowWoundedFloppiness, attackIndicatorOffset, isAttack, status)
public:
    Ref<CharacterMovementState> prefab;  // of a copy: the asset it was made from

    // ---- the move as a card
    int indexIcon = 1;
    Picture* iconNew() const;  // "skill/" and the number above; none when there is none
    std::string moveName, moveDescription;
    Ref<CharacterMovementState> combinedMove;
    bool isGun = false;
    int maxAmmo = 0;
    bool isDummyUpgrade = false;

    // ---- how the body holds itself
    std::string fullBodyAnimationState = "Idle";  // the clip; none: the last one goes on
    float fullBodyJointFollowForceM = 1, legJointFollowForceM = 1, armsJointFollowForceM = 1,
          spineJointFollowForceM = 1, headJointFollowForceM = 1;
    float facingDirectionM = 1;  // used by the stunned states, like holdUprightForceM
    bool facingDirectionSimpleFlip = true;
    float holdUprightForceM = 1;
    float spineDrag = 0;
    bool maintainHeights = true;
    float maintainHeightOffset = 0;
    bool legCorrection = false;
    float legCorrectionShift = 0;
    bool legCorrectionUpward = true;
    bool allowWoundedFloppiness = false;
    Ref<EffectSoundBank> startSound, vocalSound;

    // ---- who may end it
    bool canInterrupt = true;                // a play that is not forced
    bool canInterruptWithSameState = false;  // copies start with false and may set it themselves
    bool takeFullControl = false;            // keeps the automatic choice away
    // A move that must run to its end needs takeFullControl and not canInterrupt.

    // ---- the attack
    WeaponType showWeaponType = WeaponType::None;
    bool canEndCombo = false;  // a miss ends it
    Ref<DamageData> damageData;
    bool autoPlayInCombo = false;
    Vec3 attackIndicatorOffset = Zero;
    bool isAttack = false;  // lets go of all the hero's buttons until it ends: not for moves that read them
    StatusCharacter status = StatusCharacter::None;

    int ComboIndex() const { return _comboIndex; }
    const MovementStateCondition* FirstFailingCondition(const CharacterMovement& character) const;
    // None when a condition fails that names no alternate.
    Ref<CharacterMovementState> CreateInstanceFromPrefab(const CharacterMovement& character) const;

    virtual void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics);
    virtual void PlayAnimation(CharacterMovement& character, CharacterPhysics& physics);
    virtual void RunState(CharacterMovement&, CharacterInput&, CharacterPhysics&, float /*time*/) {
    }  // each physics step
    virtual void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time);
    virtual void CopyValues(const CharacterMovementState& copyPrefab);
    virtual void PreUpdate(CharacterMovement&, CharacterInput&, CharacterPhysics&) {}  // each frame
    virtual void SetLadder(CharacterMovement& character, Ladder& ladder);
    virtual void SetChair(CharacterMovement& character, OfficeChair& chair);
    virtual void PerformAction(CharacterMovement&, CharacterPhysics&, int /*actionCount*/,
                               const AnimationMessageData*) {}
    virtual void SetComboIndex(int index) { _comboIndex = index; }
    virtual bool IsWorking() const { return false; }
    virtual bool IsDodging() const { return false; }
    virtual bool CannotBeInterruptedByDamage() const { return false; }

protected:
    void ReleaseControl();  // whoever wants may replace it now

private:
    void SetStrength(const CharacterMovement& character, CharacterPhysics& physics) const;
    void SetSupports(CharacterPhysics& physics) const;

    std::vector<MovementStateCondition> _conditions;  // all must hold
    int _comboIndex = -1;
};

}  // namespace game
