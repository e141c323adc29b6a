// The receiver of animation events: hit windows, the running state, defence, sounds and things that appear.
#include "engine/core/log.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/assign_character_layers.h"
#include "game/character/character_movement.h"
#include "game/character/unit.h"
#include "game/combat/character_colors.h"
#include "game/combat/health.h"
#include "game/moves/character_movement_state.h"
#include "game/moves/send_animation_messages.h"

namespace game {

// The five hit window events hold no timing here: they are passed straight to the movement of this
// character.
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
    // Only a hero gives up control early. For another faction, or without a unit, the event does
    // nothing, so a clip can be shared.
    if (_movement->Unit() && _movement->Unit()->Faction() == FactionType::Hero)
        _movement->ReleaseControlOnMovementState();
}

void SendAnimationMessages::StartDodging(float time) {
    // A character without the layers component ignores the event.
    if (auto* const layers = _movement->GetComponent<AssignCharacterLayers>()) layers->StartDodging(time);
}
void SendAnimationMessages::SetInvulnerabilityTime(float time) {
    const Ref<Health>& health = _movement->Health();
    // Leaves before anything is set if there is no health or it is unstoppable, so a clip cannot
    // put its own time on an unstoppable character.
    if (!health || health->IsUnstoppable()) return;
    Log::Debug("Set invulnerable");
    health->SetInvulnerable(time);
}
void SendAnimationMessages::SetStunInvulnerabilityTime(float time) {
    _movement->SetStunInvulnerabilityTime(time);
}
void SendAnimationMessages::SetRockHardTime(float time) {
    Log::Debug("Set Rock Hard");
    // Unlike invulnerability, this also applies to an unstoppable character.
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
    // The torso is used without a check, so it must exist whenever a clip plays a sound or spawns
    // something.
    EffectSoundBankExtenstions::Play(bank, _movement->Torso()->WorldCentreOfMass());
}

void SendAnimationMessages::SpawnAt(const Ref<Template>& object, Vec3 position) {
    // The copy becomes a sibling of the character, not a child, so it does not travel along when
    // he moves on. An empty template spawns nothing.
    if (object) object->Copy({.parent = _movement->Owner().Parent(), .position = position});
}
void SendAnimationMessages::SpawnObject(Ref<Template> object) {
    SpawnAt(object, _movement->Torso()->WorldCentreOfMass());
}
void SendAnimationMessages::SpawnObjectAtHands(Ref<Template> object) {
    // The midpoint of both hand ends: x of 1 and 3 give 2. Both ends must be there.
    SpawnAt(object, (_movement->LeftHandEnd()->Position() + _movement->RightHandEnd()->Position()) * 0.5f);
}

}  // namespace game
