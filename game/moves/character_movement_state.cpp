/*
 * Carries a move from its asset to a played copy and sets up the character's body for it.
 * CreateInstanceFromPrefab checks the conditions, picks the asset or an alternate, and fills a new
 * object of the same type through CopyValues. EnterState then applies the copy's settings to the
 * physics, animation, weapon and sounds, and ExitState hides the weapon and gives a hero his
 * control back. The moves that override these two call them as well, and set their own values on
 * top.
 */
#include "game/moves/character_movement_state.h"

#include <map>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/render/picture.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/combat/effects/character_on_fire.h"
#include "game/combat/health.h"
#include "game/combat/weapons/character_weapon_visibility.h"
#include "game/progression/passive_manager.h"

namespace game {

// ---- conditions

bool MovementStateCondition::Evaluate(const CharacterMovement& character) const {
    // The flags are alternatives: the first one that is set and fulfilled makes the condition
    // true. A condition with no flag set is false.
    const RigidBody& torso = *character.Torso();
    if (_isInAir && character.IsInAir(1.1f)) return true;
    if (_isOnGround && !character.IsInAir(1)) return true;
    const Health* const health = character.Health().Get();
    const CharacterOnFire* const fire = health ? health->CharacterOnFire().Get() : nullptr;
    if (_isNotOnFire && !(fire && fire->IsBurning())) return true;
    // Counts as not tumbling when he is near the ground, upright, and slow: below 2 up or down and
    // below 5 sideways.
    if (_isNotTumbling && !character.IsInAir(1) && std::fabs(torso.Velocity().y) < 2 && torso.Owner().UpAxis().y > 0 &&
        std::fabs(torso.Velocity().x) < 5)
        return true;
    const PassiveManager* const passives = PassiveManager::Find();
    // Without a passive manager no odour counts as toxic, so this holds.
    if (_affectedByToxicOdours && !(passives && passives->AreOdoursToxic(0))) return true;
    const bool isHero = character.Unit() && character.Unit()->Faction() == FactionType::Hero;
    // Holds for anyone but a hero, and for a hero without the big head.
    return _affectedByBoredom && (!isHero || !(passives && passives->HasBigHead(0)));
}

const MovementStateCondition* CharacterMovementState::FirstFailingCondition(const CharacterMovement& character) const {
    // All conditions must hold. The first that fails decides which alternate is played, so their
    // order in the asset matters.
    for (const MovementStateCondition& condition : _conditions)
        if (!condition.Evaluate(character)) return &condition;
    return nullptr;
}

// ---- copies

Picture* CharacterMovementState::iconNew() const {
    return Assets::Find<Picture>("skill/" + std::to_string(indexIcon));
}

Ref<CharacterMovementState> CharacterMovementState::CreateInstanceFromPrefab(const CharacterMovement& character) const {
    const CharacterMovementState* played = this;
    if (const MovementStateCondition* const failing = FirstFailingCondition(character)) {
        // Callers must expect null: the move is refused when the failing condition offers no
        // alternate. The alternate's own conditions are not asked.
        if (!failing->alternateState) return nullptr;
        played = failing->alternateState.Get();
        Log::Debug("Play alternate state " + played->Name());
    }
    // Made from the type of the played state, not from this class, so that the fields of the
    // derived move exist before CopyValues fills them.
    CharacterMovementState* const copy = static_cast<CharacterMovementState*>(played->GetType().New());
    copy->CopyValues(*played);
    return copy;
}

// The card and the conditions belong to the asset. A copy starts without the right to be replayed, whatever the asset
// says.
static bool BelongsToTheAsset(std::string_view field) {
    for (const std::string_view own : {"indexIcon", "moveName", "moveDescription", "canInterruptWithSameState",
                                       "_conditions", "combinedMove", "isGun", "maxAmmo", "isDummyUpgrade"})
        if (field == own) return true;
    return false;
}

// The list of fields is gathered once for each type and then reused for every copy. A std::map
// does not move its entries when it grows, so the returned reference stays good.
static const std::vector<const Field*>& CopiedFields(const Type& type) {
    static std::map<const Type*, std::vector<const Field*>> known;
    const auto [entry, isNew] = known.try_emplace(&type);
    if (isNew)
        for (const Field& field : type.GetFields())
            if (!BelongsToTheAsset(field.name)) entry->second.push_back(&field);
    return entry->second;
}

void CharacterMovementState::CopyValues(const CharacterMovementState& copyPrefab) {
    // This cast yields the start of the whole object, whatever its derived type, and the fields
    // are copied relative to it. The fields are those of copyPrefab's type, so this object must
    // have them too.
    void* const whole = dynamic_cast<void*>(this);
    const void* const from = dynamic_cast<const void*>(&copyPrefab);
    for (const Field* const field : CopiedFields(copyPrefab.GetType())) field->Copy(whole, from, CopyMap());
    prefab = const_cast<CharacterMovementState&>(copyPrefab);
    SetName(copyPrefab.Name() + " Instance");
}

// ---- entering and leaving

void CharacterMovementState::EnterState(CharacterMovement& character, CharacterInput&, CharacterPhysics& physics) {
    Unit* const unit = character.Unit().Get();
    if (unit && unit->Faction() == FactionType::Hero) {
        // A hero loses control for the length of an attack; ExitState always gives it back to him.
        if (character.PlayerInput()) character.PlayerInput()->isControl = !isAttack;
        character.ConstrainHeroTorso();
        unit->status = status;
    }
    physics.SetHoldUprightForce(1);
    physics.SetFacingForceM(1);
    PlayAnimation(character, physics);
    SetStrength(character, physics);
    SetSupports(physics);
    character.ReleaseTorsoHeightLock();
    if (showWeaponType != WeaponType::None && character.WeaponVisibility())
        character.WeaponVisibility()->ShowWeapon(showWeaponType);
    physics.SetMaintainHeightComponents(maintainHeights);
    const Vec3 centre = character.Torso()->WorldCentreOfMass();
    EffectSoundBankExtenstions::Play(startSound, centre);
    EffectSoundBankExtenstions::Play(vocalSound, centre);
}

void CharacterMovementState::PlayAnimation(CharacterMovement&, CharacterPhysics& physics) {
    if (!fullBodyAnimationState.empty() && physics.animator) physics.animator->Play(fullBodyAnimationState);
}

void CharacterMovementState::SetStrength(const CharacterMovement& character, CharacterPhysics& physics) const {
    // At half health or less floppy is 0.5. With all factors at 1, the arms then get 0.75, the
    // spine 0.5 and the head 0.25, while the legs keep 1 so that he still stands.
    const bool isWounded = character.Health() && character.Health()->NormalizedHealth() <= 0.5f;
    const float floppy = allowWoundedFloppiness && isWounded ? 0.5f : 1;
    const float all = fullBodyJointFollowForceM;
    physics.SetArmsJointForces((floppy + 1) * 0.5f * all * armsJointFollowForceM);
    physics.SetLegJointForces(all * legJointFollowForceM);
    physics.SetSpineJointForces(floppy * all * spineJointFollowForceM);
    physics.SetHeadJointForces(floppy * floppy * all * headJointFollowForceM);
}

void CharacterMovementState::SetSupports(CharacterPhysics& physics) const {
    physics.SetMaintainHeightOffset(maintainHeightOffset);
    physics.SetFacingSimpleFlip(facingDirectionSimpleFlip);
    physics.SetLegCorrection(legCorrection);
    physics.SetLegCorrectionUpward(legCorrectionUpward);
    physics.SetLegCorrectionShift(legCorrectionShift);
    physics.SetSpineDrag(spineDrag);
}

void CharacterMovementState::ExitState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float time) {
    if (showWeaponType != WeaponType::None && character.WeaponVisibility())
        character.WeaponVisibility()->HideWeapon(showWeaponType);
    // Stands before the check for a hero, so it applies to other units as well.
    if (canEndCombo) character.ConsiderEndingCombo(time);
    if (!character.Unit() || character.Unit()->Faction() != FactionType::Hero) return;
    // A dead hero's torso is not constrained again.
    if (character.Health() && character.Health()->IsAlive()) character.ConstrainHeroTorso();
    if (character.PlayerInput()) character.PlayerInput()->isControl = true;
}

void CharacterMovementState::ReleaseControl() {
    // Changes this object alone: on a played copy, the asset keeps its own values.
    takeFullControl = false;
    canInterrupt = true;
}

void CharacterMovementState::SetLadder(CharacterMovement&, Ladder&) {
    // The base has no use for a ladder: it logs the error and leaves the character as he is.
    Log::Error("No ladder logic");
}
void CharacterMovementState::SetChair(CharacterMovement&, OfficeChair&) {
    Log::Error("No chair logic");
}

}  // namespace game
