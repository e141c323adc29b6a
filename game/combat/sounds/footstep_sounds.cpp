/*
 * Turns a foot's landing into a sound by one of two paths: physics contacts, judged by the
 * velocity stored at the last physics step, or ComeDown, which is told the floor's height.
 * Contacts are held apart by a time limit, poses by a raised flag.
 */
#include "game/combat/sounds/footstep_sounds.h"

#include "engine/core/time.h"
#include "game/audio/impact_sound_bank_extenstions.h"
#include "game/character/layer_masks.h"

namespace game {

void FootstepSounds::OnPhysicsStep() {
    if (_rigidbody) _lastVelocity = _rigidbody->Velocity();
}

bool FootstepSounds::ComesDown() const {
    // A leg's axis runs from the knee to the sole.
    return Owner().UpAxis().y < -0.4f && Dot(Normalized(_lastVelocity), -Up) > 0.3f;
}

void FootstepSounds::OnContactBegin(const Contact& contact) {
    if (!IsEnabled() || Time::Now() - _lastFootstepTime <= 0.15 || !ComesDown() || !contact.otherObject) return;
    const int layer = contact.otherObject->Layer();
    if (layer != Layers::Ground && layer != Layers::OneWayPlatform) return;
    const float speed = Length(contact.relativeVelocity);
    if (!impactSounds || speed <= impactSounds->VelocityRange().Min()) return;
    // Set only for a step that is heard, so a contact too soft to sound does not silence a harder
    // one right after it.
    _lastFootstepTime = Time::Now();
    ImpactSoundBankExtenstions::Play(impactSounds, Owner().Position(), speed);
}

void FootstepSounds::ComeDown(float ground, float walkingSpeed) {
    const float sole = Owner().ToWorld({0, 0.38f, 0}).y - ground;
    // Between 0.08 and 0.14 the flag stays as it is, so a sole wavering around one height does not
    // patter.
    if (sole > 0.14f) _isRaised = true;
    if (sole < 0.08f && std::exchange(_isRaised, false))
        ImpactSoundBankExtenstions::Play(impactSounds, Owner().Position(), 1 + 0.7f * walkingSpeed);
}

}  // namespace game
