/*
 * Keeps a pane hanging until a hit, a torn joint or the other device breaks it, then sends its
 * shards flying. OnCreate makes the joint unbreakable and OnFrame gives its strength back after
 * the delay. Hits go through NoteHit, whose point and speed decide in Release how each shard
 * flies. A mere contact only notes the hit: the pane bursts from it only if the joint gives way.
 * ShatterGlass works once, so later calls from OnPhysicsStep do nothing.
 */
#include "game/tower/props/glass_shatter.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "engine/render/mesh_renderer.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/layer_masks.h"
#include "game/combat/damage.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"

namespace game {

void GlassShatter::OnCreate() {
    _rigidbody = GetComponent<RigidBody>();
    if (hinge) {
        _jointStrength = hinge->BreakForce();
        // The strength is read first, for OnFrame to restore; until then no pull can tear the pane
        // out.
        hinge->SetBreakForce(Infinity);
    }
    if (!piecesObject) return;
    for (SceneObject* const shard : piecesObject->Children()) shard->SetActive(false);
}

void GlassShatter::OnFrame() {
    if (_jointDelay <= 0) return;
    // A long frame takes off 0.033 at most, so the default delay of 0.3 lasts at least ten frames
    // even when loading stutters.
    _jointDelay -= std::min(Time::Delta(), 0.033f);
    if (_rigidbody) _rigidbody->SetVelocity(Zero);
    if (_jointDelay <= 0 && hinge) hinge->SetBreakForce(_jointStrength);
}

// A step after its joint broke: only now it has been told what ran into it, and where the shards must fly.
void GlassShatter::OnPhysicsStep() {
    if (_isTornOut) ShatterGlass();
}

void GlassShatter::NoteHit(Vec3 point, Vec3 velocity) {
    _hasCollided = true;
    _collisionPoint = point;
    _collisionVelocity = velocity;
    _collisionSpeed = Length(velocity);
}

void GlassShatter::OnContactBegin(const Contact& contact) {
    if (!contact.otherBody || contact.points.empty() || Time::SinceSceneLoad() <= 0.6 || _jointDelay > 0) return;
    NoteHit(contact.points[0].point, contact.relativeVelocity);
    if (_rigidbody && contact.otherBody->Owner().Layer() == Layers::Ground)
        _rigidbody->SetVelocity(_rigidbody->Velocity() + _collisionVelocity * 0.3f);
}

void GlassShatter::TakeDamage(Damage& damage) {
    NoteHit(damage.damagePoint, damage.damageVelocity);
    if (damage.damageType == DamageType::Bullet) {  // a small hole, and the rest falls down
        // These must be set before ShatterGlass, as Release reads them. At a speed of 20 the hit
        // now reaches 0.45 * 2.5 = 1.125 instead of 2.5.
        _shardsAffectDistM = 0.45f;
        _shardsSpinM = 0.17f;
        _randomForceM = 0.2f;
    } else if (_rigidbody) {
        _rigidbody->SetVelocity(Vec3(_collisionVelocity.x, 0, _collisionVelocity.z) * 0.1f);
    }
    ShatterGlass();
}

void GlassShatter::BreakRemote(Vec3 collisionVelocity) {
    constexpr float Fastest = 30;  // whatever the other device says
    NoteHit(_rigidbody ? _rigidbody->WorldCentreOfMass() : Owner().Position(),
            Normalized(collisionVelocity) * std::min(Length(collisionVelocity), Fastest));
    ShatterGlass();
}

void GlassShatter::ShatterGlass() {
    if (std::exchange(_hasShattered, true)) return;
    if (P2PMode::Active) P2PGame::OnPaneBroken(*this, _collisionVelocity);
    EffectSoundBankExtenstions::Play(_shatterSound, Owner().Position());
    Vec3 velocity = _rigidbody ? _rigidbody->Velocity() : Zero;
    // Above a speed of 1 only the direction is kept, so a fast pane does not add to the random
    // push.
    if (Length(velocity) > 1) velocity = Normalized(velocity);
    // Release divides by this speed, and a hit without velocity would leave it at zero. It also
    // gives the shards of a pane that nothing hit a little spin.
    if (_collisionSpeed <= 0) _collisionSpeed = 1;
    if (piecesObject)
        for (SceneObject* const shard : piecesObject->Children()) Release(*shard, velocity);
    if (BoxCollider* const box = GetComponent<BoxCollider>()) box->SetEnabled(false);
    if (_rigidbody) _rigidbody->SetKinematic(true);  // nothing holds it any more: it would fall for ever
    // Only the visible pane goes; the object itself stays, without its collider.
    Destroy(GetComponent<MeshRenderer>());
}

void GlassShatter::Release(SceneObject& shard, Vec3 velocity) const {
    shard.SetParent(Owner().Parent());
    shard.SetActive(true);
    RigidBody* const body = shard.GetComponent<RigidBody>();
    if (!body) return;
    body->SetKinematic(false);
    body->SetUseGravity(true);
    const float push = static_cast<float>(Random::Range(16, 21));
    body->AddForce(velocity * (_randomForceM * push), ForceMode::Force);
    body->SetAngularVelocity(Random::OnUnitSphere() * (_collisionSpeed * 8 * _shardsSpinM));
    // A pane that was torn out without any hit has no point to fly away from.
    if (!_hasCollided) return;
    const Vec3 away = shard.Position() - _collisionPoint;
    // At speed 10 and a factor of 1 the reach is 1.5: a shard 0.5 away gets the full share, one at
    // 1.2 gets 0.3, and from 1.5 on none.
    const float share = Clamp01(_shardsAffectDistM * (_collisionSpeed / 10 + 0.5f) - Length(away));
    body->AddForce((Normalized(away) + _collisionVelocity / _collisionSpeed) * (share * _collisionSpeed),
                   ForceMode::VelocityChange);
}

}  // namespace game
