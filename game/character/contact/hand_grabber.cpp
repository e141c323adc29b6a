/*
 * Catches an opponent at the grab point and hangs him on the hand by a joint. TryGrab sets
 * _grabTime, and OnPhysicsStep attempts a catch in each step while it runs. After a catch the same
 * timer goes on as the length of the hold: caught 0.2 seconds into a window of 0.5, he is let go
 * after another 0.3.
 */
#include "game/character/contact/hand_grabber.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/combat/effects/effects_controller.h"
#include "game/progression/passive_manager.h"

namespace game {

void HandGrabber::OnStart() {
    _unit = GetComponentInParents<Unit>();
}

void HandGrabber::Release() {
    _grabTime = 0;
    Destroy(std::exchange(_grabJoint, nullptr));
}

void HandGrabber::OnPhysicsStep() {
    if (_grabTime <= 0) return;
    // The last step still attempts a catch after the time has dropped to zero or below. One made
    // then is held until Release is called, because the check above stops the countdown.
    _grabTime -= Time::Delta();
    if (!_grabJoint)
        Attempt();
    else if (_grabTime <= 0)
        Release();
}

void HandGrabber::Attempt() {
    if (!_grabDummy || !_unit) return;
    const Vec3 at = _grabDummy->Position();
    for (Collider* const collider : Physics::OverlapSphere(at, 0.15f, LayerMasks::FoesOf(*_unit))) {
        RigidBody* const body = collider->Body();
        CharacterMovement* const victim = body ? body->GetComponentInParents<CharacterMovement>() : nullptr;
        if (!victim) continue;  // something that is worn or lies about
        const PassiveManager* const passives = PassiveManager::Find();
        const bool isHero = victim->Unit() && victim->Unit()->Faction() == FactionType::Hero;
        // Comes before the immunity test, so a smelly hero repels the hand even if he is immune.
        if (isHero && passives && passives->DoesHeroSmellBad(victim->PlayerNumber())) {
            if (CharacterMovement* const own = _unit->Movement()) own->ReactToSmell(*victim);
            return Recoil(body->Owner().Position());
        }
        // Ends only this step's attempt; the window stays open.
        if (victim->IsImmuneToControlEffects()) return;
        Hold(*body);
        EffectSoundBankExtenstions::Play(_grabSound, Owner().Position());
        if (_stunTime > 0) victim->SetStunTime(_stunTime);
        return;
    }
}

// Relies on Attempt having checked _grabDummy.
void HandGrabber::Recoil(Vec3 victim) {
    EffectsController* const effects = EffectsController::Find();
    if (!effects) return;
    const Vec3 at = _grabDummy->Position();
    effects->MakeStinkLines(Lerp(at, victim, 0.2f), at - victim, /*count*/ 6, /*radius*/ 0.25f);
}

void HandGrabber::Hold(RigidBody& body) {
    Joint& joint = Owner().AddComponent<Joint>();
    joint.SetConnectedBody(&body);
    // Anchored where the hand touched him, so that he hangs from that spot.
    joint.SetConnectedAnchorAt(_grabDummy->Position());
    joint.SetAngularDrive({.spring = 40, .damper = 1});
    _grabJoint = joint;
}

}  // namespace game
