// The receiver of animation events: hit windows, the running state, defence, weapons, speech, and things that appear.
#include "engine/core/log.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/contact/assign_character_layers.h"
#include "game/character/forces/slow_for_time.h"
#include "game/character/resize_physics_character.h"
#include "game/character/unit.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/special/earthquake_collision_triggerer.h"
#include "game/combat/special/rolling_ball.h"
#include "game/combat/special/special_abilities.h"
#include "game/combat/special/stamp_collision_triggerer.h"
#include "game/combat/time_manager.h"
#include "game/combat/weapons/character_weapon_visibility.h"
#include "game/combat/weapons/weapon.h"
#include "game/moves/character_movement_state.h"
#include "game/moves/clips/send_animation_messages.h"
#include "game/moves/enemy_movement_trigger.h"
#include "game/ui/speech/talking_head.h"

namespace game {

// Answers the animation events that concern the character himself: limbs that can hit, state
// changes, defence, weapons, speech and objects he brings forth. Many events are handed straight
// on to his movement, which is the shared starting point for everything else. Optional parts such
// as health, weapons or the talking head are looked up at each call, and an event whose part is
// absent mostly passes without effect. A weapon has to be current before it can fire or aim, so
// the event that shows it must come earlier in the clip.
void SendAnimationMessages::EnableLeftFist() {
    _movement->EnableLeftFist();
}
void SendAnimationMessages::EnableLeftFoot() {
    _movement->EnableLeftFoot();
}
void SendAnimationMessages::EnableRightFist() {
    _movement->EnableRightFist();
}
void SendAnimationMessages::EnableRightFoot() {
    _movement->EnableRightFoot();
}
void SendAnimationMessages::EnableHeadDamager() {
    _movement->EnableHeadDamager();
}

void SendAnimationMessages::ExitState() {
    _movement->ExitState();
}
void SendAnimationMessages::PerformAction(Record data) {
    _movement->PerformAction(data.Get());
}
void SendAnimationMessages::CancelStun() {
    _movement->CancelStun();
}
void SendAnimationMessages::TryGetUp() {
    _movement->TryGetUp();
}
void SendAnimationMessages::ReleaseControlOnMovementState() {
    // For anyone but a hero, or without a unit, the event does nothing, so clips shared with
    // enemies can carry it.
    if (_movement->Unit() && _movement->Unit()->Faction() == FactionType::Hero)
        _movement->ReleaseControlOnMovementState();
}

void SendAnimationMessages::StartDodging(float time) {
    if (auto* const layers = _movement->GetComponent<AssignCharacterLayers>()) layers->StartDodging(time);
}
void SendAnimationMessages::SetInvulnerabilityTime(float time) {
    const Ref<Health>& health = _movement->Health();
    // Unstoppable characters are left out, so this event does not change their invulnerability.
    if (!health || health->IsUnstoppable()) return;
    Log::Debug("Set invulnerable");
    health->SetInvulnerable(time);
}
void SendAnimationMessages::SetStunInvulnerabilityTime(float time) {
    _movement->SetStunInvulnerabilityTime(time);
}
void SendAnimationMessages::SetRockHardTime(float time) {
    Log::Debug("Set Rock Hard");
    if (_movement->Health()) _movement->Health()->SetRockHard(time);
}
void SendAnimationMessages::Shock() {
    if (_movement->CharacterColors()) _movement->CharacterColors()->Flash();
}

void SendAnimationMessages::UseAmmo() {
    _movement->TryUseAmmo();
}
void SendAnimationMessages::PlaySwishSound() {
    _movement->PlaySwishSound();
}
void SendAnimationMessages::PlaySound(Ref<EffectSoundBank> bank) {
    EffectSoundBankExtenstions::Play(bank, _movement->Torso()->WorldCentreOfMass());
}

void SendAnimationMessages::SpawnAt(const Ref<Template>& object, Vec3 position) {
    if (!object) return;
    // The copy becomes a sibling of the character, not his child, so it does not move along with
    // him after it appears.
    SceneObject& made = object->Copy({.parent = _movement->Owner().Parent(), .position = position});
    // An object without a trigger is finished at this point. One with a trigger needs an owner, so
    // it is either set up with his unit or, for a puppet, loses the trigger.
    auto* const hazard = made.GetComponentInChildren<EnemyMovementTrigger>();
    if (!hazard || !_movement->Unit()) return;
    if (_movement->Health() && _movement->Health()->IsPuppetUnit())
        Destroy(hazard);  // his own device says whom he hits
    else
        hazard->Setup(*_movement->Unit());  // his hits
}
void SendAnimationMessages::SpawnObject(Ref<Template> object) {
    SpawnAt(object, _movement->Torso()->WorldCentreOfMass());
}
void SendAnimationMessages::SpawnObjectAtHands(Ref<Template> object) {
    // Midway between the two hand ends, the same point from which the thunder clap is measured.
    SpawnAt(object, (_movement->LeftHandEnd()->Position() + _movement->RightHandEnd()->Position()) * 0.5f);
}

// ---- hands

void SendAnimationMessages::GrabWithBothHands(float time) {
    _movement->GrabWithBothHands(time);
}

void SendAnimationMessages::ShakeOffGrabbedEnemies(bool forced) {
    // The search returns colliders, and one character owns several. Remembering those already
    // handled releases each grip once.
    std::vector<const CharacterMovement*> handled;
    for (const Collider* const collider :
         Physics::OverlapSphere(_movement->Torso()->WorldCentreOfMass(), 1.2f, VictimLayer())) {
        auto* const other = collider->GetComponentInParents<CharacterMovement>();
        if (!other || std::find(handled.begin(), handled.end(), other) != handled.end()) continue;
        other->ReleaseGrab(forced);
        handled.push_back(other);
    }
}

// ---- weapons

static Weapon* CurrentWeapon(const CharacterMovement& character) {
    // Null stands for two cases, no weapon display at all or nothing in hand, so callers must test
    // the result before using it.
    return character.WeaponVisibility() ? character.WeaponVisibility()->CurrentWeapon().Get() : nullptr;
}

void SendAnimationMessages::ShowWeapon(WeaponType type) {
    if (_movement->WeaponVisibility()) _movement->WeaponVisibility()->ShowWeapon(type);
    if (_movement->CurrentMovementState()) _movement->CurrentMovementState()->showWeaponType = type;  // hides it again
}
void SendAnimationMessages::FireWeapon() {
    Weapon* const weapon = CurrentWeapon(*_movement);
    // Returns before UseAmmo, so a shot without a weapon costs no ammunition. Aiming, in contrast,
    // passes over a missing weapon silently.
    if (!weapon) return Log::Error("No weapon " + StateName());
    weapon->Fire(*_movement);
    UseAmmo();
}
void SendAnimationMessages::StartWeaponTargetting() {
    if (Weapon* const weapon = CurrentWeapon(*_movement)) weapon->StartTargetting();
}
void SendAnimationMessages::StopWeaponTargetting() {
    if (Weapon* const weapon = CurrentWeapon(*_movement)) weapon->StopTargetting();
}

// ---- speech

void SendAnimationMessages::Talk(float time) {
    if (const Ref<TalkingHead>& head = _movement->talkingHead) head->Talk(time);
}
void SendAnimationMessages::Shout(Record data) {
    const Ref<TalkingHead>& head = _movement->talkingHead;
    // Without a talking head the whole shout is dropped, the sparks and the sound included.
    if (!data || !head) return;
    head->Talk(data->time);
    EffectsController* const effects = EffectsController::Find();
    // The sparks start a little before the head and fly forward and up: a force.x of 16 puts them
    // 0.25 ahead with a forward speed of 16. A size of 0 or less counts as 1.
    if (effects && _movement->Unit())
        effects->MakeSparks(head->Owner(), Fwd() * (data->force.x / 64), Fwd() * data->force.x + Up * data->force.y, 15,
                            data->size > 0 ? data->size : 1, _movement->Unit()->Faction());
    EffectSoundBankExtenstions::Play(data->sound, _movement->Head()->Owner().Position());
}
void SendAnimationMessages::SayWords(Ref<AnimationMessageSpeachData> words) {
    if (!words || words->phrases.empty()) return;
    // The next phrase is fetched only if there is a head to speak it, so a character without one
    // does not advance the list. The movement state below is played in either case, and interrupts
    // the current one.
    if (const Ref<TalkingHead>& head = _movement->talkingHead) head->Talk(words->GetNextPhrase());
    if (words->playMovementState) _movement->PlayMovementState(words->playMovementState, /*forceInterrupt*/ true);
}
void SendAnimationMessages::CreateSleepZ() {
    if (EffectsController* const effects = EffectsController::Find())
        effects->CreateSleepZ(_movement->Head()->WorldCentreOfMass() + Vec3(0.12f, 0.2f, 0));
}

// ---- his own body

void SendAnimationMessages::SetupEarthquakeSlam() {
    // Each of the four limbs carries its own trigger, so it does not matter which of them comes
    // down first.
    for (const Ref<RigidBody>& limb :
         {_movement->RightHand(), _movement->LeftHand(), _movement->RightLeg(), _movement->LeftLeg()})
        limb->Owner().AddComponent<EarthquakeCollisionTriggerer>();
}

void SendAnimationMessages::SetupLeftFootStamp(Record data) {
    Log::Debug("SetupLeftFootStamp enter");
    // The trunk is slowed before the record is tested, so this also happens when no stamp can be
    // set up. The strength falls from 20 at the torso to 6 at Spine2.
    SlowXForTime::Slow(_movement->Torso()->Owner(), 0.25f, 20);
    SlowXForTime::Slow(_movement->Spine1()->Owner(), 0.25f, 15);
    SlowXForTime::Slow(_movement->Spine2()->Owner(), 0.25f, 6);
    if (!data || !_movement->Unit()) return;
    // Setup takes the unit and the record by reference, so both must exist by now.
    _movement->LeftLeg()->Owner().AddComponent<StampCollisionTriggerer>().Setup(*_movement->Unit(), *data);
}

void SendAnimationMessages::RollForward(Record data) {
    if (_movement->rollingBall && data) _movement->rollingBall->BecomeBallForTime(*data);
}

void SendAnimationMessages::GetSwoll(Record data) {
    auto* const size = _movement->GetComponent<ResizePhysicsCharacter>();
    // Unstoppable characters keep their size. One without any health can still grow, since only an
    // existing health is asked.
    if (!size || !data || (_movement->Health() && _movement->Health()->IsUnstoppable())) return;
    // Heroes have their own way of resizing, but both take the same size and time from the record.
    if (IsHero())
        size->ResizeHero(data->size, data->time);
    else
        size->Resize(data->size, data->time);
}

void SendAnimationMessages::SnortCocaine() {
    if (!_movement->Health()) return;
    // Heals 2 and then shields him for 2.7 seconds; without a health neither applies.
    _movement->Health()->ReceiveHealing(2);
    _movement->Health()->SetInvulnerable(2.7f);
}

Routine SendAnimationMessages::SnortCocainRoutine() {
    co_await Seconds(0.4f);
    // Time creeps on while he chooses a card. It would run behind the cards, and the fight with it.
    co_await Until([] {
        // Looked up at each poll, because the routine may wait across a change of scene. With no
        // clock the condition counts as met, otherwise the wait would never end.
        const TimeManager* const clock = TimeManager::Find();
        return !clock || !clock->IsPaused();
    });
    SpecialAbilities* const abilities = SpecialAbilities::Find();
    // Slow motion already under way is left as it is, so a second one is not started on top of it.
    if (abilities && !abilities->IsInSlowMo()) abilities->CocaineTimeSlow(4);
}

}  // namespace game
