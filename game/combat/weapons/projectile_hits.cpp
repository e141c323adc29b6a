// What a projectile meets, and how it ends.
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/physics/joint.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/contact/consider_sticking_body_part.h"
#include "game/character/contact/ignore_collider_groups.h"
#include "game/character/follow/follow_transform.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/combat/combo_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/weapons/projectile.h"
#include "game/tower/props/i_damageable_prop.h"
#include "game/tower/scenery/auto_rotate.h"
#include "game/tower/scenery/destroy_with_other_object.h"

namespace game {

void Projectile::OnContactBegin(const Contact& contact) {
    Touch(contact);
}

// One that rolls or lies counts its bounces down. One that is on its way up again has counted this one already.
void Projectile::OnContactStay(const Contact& contact) {
    // Only for those that began with bounces. _groundBounces itself may be 0 by now, and the touch
    // that ends the flight still has to get through.
    if (_originalGroundBounces <= 0 || Time::Now() - _lastCollisionTime <= 0.1) return;
    constexpr float leaves = 0.5f;
    if (!_rb || contact.points.empty() || Dot(_rb->Velocity(), contact.points[0].normal) < leaves) Touch(contact);
}

// Sorts out one contact. A valid victim that was not hit yet is hurt, ground gets the sound of a
// wall, and both then go to Collide. Anything else gives sparks and perhaps damage to a prop, and
// the flight goes on.
void Projectile::Touch(const Contact& contact) {
    if (!IsEnabled() || _isOver || !contact.other || contact.points.empty()) return;
    // Keeps one blow from counting several times when it touches several colliders of a body in
    // quick succession.
    if (Time::Now() - _lastCollisionTime <= _collisionRate) return;
    // One that outlives its collisions is harmless once it is slow, such as a thrown thing that
    // has come to rest. The speed is that from before the contact, as the collision may have
    // changed the body's own.
    if (!_destroyOnCollision && Length(_lastVelocity) <= 6) return;
    // A flat floor has a normal with y = 1 and an upright wall one with y = 0, so walls are passed
    // over.
    if (_onlyCollideWithFloor && contact.points[0].normal.y <= 0.3f) return;
    if (EffectsController* const effects = EffectsController::Find())
        effects->MakeSparks(Owner(), Zero, _lastVelocity * -0.25f, 10, 0.5f, _faction);

    const Meeting meeting{contact.other, contact.otherBody, contact.points[0].point, &contact};
    Health* const health = contact.other->GetComponentInParents<Health>();
    if (IsValidVictim(health) && !HasAlreadyHit(*health)) {
        DealHit(*health, meeting);
        Collide(meeting, health);
    } else if (contact.other->Owner().Layer() == Layers::Ground) {
        EffectSoundBankExtenstions::Play(_wallImpactSound, Owner().Position());
        Collide(meeting, nullptr);
    }
    DamageProp(contact);
}

void Projectile::DamageProp(const Contact& contact) const {
    IDamageableProp* const prop = contact.other->GetComponentInParents<IDamageableProp>();
    // For a shot from the other device the damage to props is left out here, as that to fighters
    // is in DealHit.
    if (!prop || _isOnlySeen) return;
    Damage damage(_unit, 1, DamageType::Bullet, contact.otherBody, contact.points[0].point, _lastVelocity * 0.13f, _rb,
                  1, nullptr);
    prop->TakeDamage(damage);
}

// Does the work of Touch without a contact, by looking for colliders around the present position.
// The sparks, the speed and the floor are not asked about, and neither is the pause after a hit.
void Projectile::CheckCurrentPositionForEnemies(float range) {
    const Vec3 here = Owner().Position();
    for (Collider* const collider :
         Physics::OverlapSphere(here, range, LayerMasks::Default | LayerMasks::Player | LayerMasks::Enemy)) {
        // Asked again for each collider: the hit before may have switched the projectile off or
        // ended it, and then the rest go unhurt.
        if (!IsEnabled() || _isOver) return;
        Health* const health = collider->GetComponentInParents<Health>();
        if (!IsValidVictim(health)) continue;
        const Meeting meeting{collider, collider->Body(), collider->ClosestPoint(here), nullptr};
        DealHit(*health, meeting);
        Collide(meeting, health);
    }
}

// Enemies' shots hurt other enemies too, but never the one who fired. Who sides with the hero does not hurt him; a shot
// that nobody fired hurts anybody.
bool Projectile::IsValidVictim(const Health* health) const {
    if (!health || !health->Unit()) return false;
    const FactionType faction = health->Unit()->Faction();
    if (_unit && _faction == FactionType::Neutral && faction == FactionType::Hero) return false;
    // A hero's shot hits whoever is not a hero. An enemy's shot passes the first test for heroes
    // and neutrals, the second for enemies other than its own unit. After ReverseFaction an
    // enemy's shot counts as a hero's, so the first test lets it hit even the one who fired.
    return faction != _faction || (faction == FactionType::Enemy && health->Unit() != _unit);
}

bool Projectile::HasAlreadyHit(const Health& health) const {
    return std::any_of(_alreadyHitHealths.begin(), _alreadyHitHealths.end(),
                       [&](const Ref<Health>& hit) { return hit == &health; });
}

// ---- the hit

int Projectile::Player() const {
    // Reads _damage without a check, so it may only be called where there is one; DealHit sees to
    // that. Number 0 is the answer for enemies and for shots without a player behind them.
    const PlayerInput* const input = _unit ? _unit->GetComponentInParents<PlayerInput>() : nullptr;
    return _damage->isHeroDamage && input ? input->_playerNumber : 0;
}

// A gun that is held into somebody fires behind him: he is hit from the front all the same, or he would be pushed back
// at the one who fired.
Vec3 Projectile::PointOfHit(const Health& victim) const {
    constexpr float Before = 0.2f;
    const Vec3 here = Owner().Position(), ahead = Owner().ForwardAxis();
    // How far the shot is past the point 0.2 before the victim's middle. Flying right at x = 5.5
    // with him at 5 gives 0.7, and the hit is moved back to 4.8. At x = 4.5 it gives -0.3, and the
    // place stays as it is.
    const float beyond = Dot(here - victim.Unit()->Position(), ahead) + Before;
    return beyond > 0 ? here - ahead * beyond : here;
}

Damage Projectile::Hit(const Meeting& meeting, const Health& victim) const {
    const int player = Player();
    const float bonus = _unit && _unit->Movement() ? _unit->Movement()->DamageBonus() : 0;
    const float speed = _rb ? _rb->Velocity().x : 0;  // none yet at the muzzle
    // The side comes from the real movement where there is any, since a shot that bounced may fly
    // against its forward axis.
    const int side = SideOf(speed != 0 ? speed : Owner().ForwardAxis().x);
    return {_unit,
            _damage->GetDamage(bonus, player),
            _damage->damageType,
            meeting.contact ? meeting.body : nullptr,
            PointOfHit(victim),
            Owner().ForwardAxis() * (_speed * _damage->velocitySpeedM) + _damage->GetExtraForce(side, side, player),
            _rb,
            _damage->explosionForce,
            _damage};
}

// Carries out one hit in full: damage, combo, sound and the marks that stop a second one. What
// then becomes of the projectile is left to Collide, which callers run right after this.
void Projectile::DealHit(Health& health, const Meeting& meeting) {
    // Before any damage is dealt, so that HurtAround finds the first victim on the list and does
    // not hurt him twice.
    _alreadyHitHealths.emplace_back(health);
    // A shot that is only seen still makes its sound, marks its victim and ends here; the damage
    // comes from the device where its owner lives.
    if (_damage && !_isOnlySeen) {
        const ComboManager* const combos = ComboManager::Find();
        if (_damage->isHeroDamage && combos)
            if (ComboCounter* const counter = combos->Counter(Player())) counter->IncreaseComboCount(1);
        Damage damage = Hit(meeting, health);
        health.TakeDamage(damage);
        if (_damageInRadius)
            HurtAround(meeting.contact ? meeting.point : meeting.collider->Owner().Position(), meeting);
    }
    if (_unit && _unit->Movement()) _unit->Movement()->HasDealtDamageTo(&health);
    if (_disableOnCollision) {
        SetEnabled(false);
        // _life has been counted down in flight, so this is what remains of it: after 1 s of the
        // usual 2.5 it is gone in 1.5 s.
        DestroyAfter(&Owner(), _life);  // nothing else would count it down any more
    }
    // Set by hits on victims alone. Touch then rests for _collisionRate, while a touch of the
    // ground brings no such pause.
    _lastCollisionTime = Time::Now();
    EffectSoundBankExtenstions::Play(_bodyImpactSound, Owner().Position());
    if (_causeStickiness && !_isOnlySeen) CauseStickiness(meeting);
}

// Whoever stands close by, whichever side he is on.
void Projectile::HurtAround(Vec3 centre, const Meeting& meeting) {
    for (Collider* const collider : Physics::OverlapBox(centre, {1.8f, 1, 5}, Quat(1, 0, 0, 0), LayerMasks::Enemy)) {
        Health* const other = collider->GetComponentInParents<Health>();
        if (!other || HasAlreadyHit(*other)) continue;
        // Each one is marked at once, as a fighter has many colliders and the box may find several
        // of them.
        _alreadyHitHealths.emplace_back(other);
        Damage damage = Hit(meeting, *other);
        other->TakeDamage(damage);
    }
}

// Makes the body parts near the hit stick. Found without a contact, it is the part of the collider
// met; otherwise the part that was touched and those within 0.3 of the point.
void Projectile::CauseStickiness(const Meeting& meeting) const {
    Log::Debug("Cause stickiness ");
    const auto stick = [](ConsiderStickingBodyPart* part) {
        if (part) part->GuaranteeSticking();
    };
    if (!meeting.contact) return stick(meeting.collider->GetComponentInParents<ConsiderStickingBodyPart>());
    // The ground may have no body, but parts that lie close to the point still stick.
    if (meeting.body) stick(meeting.body->GetComponent<ConsiderStickingBodyPart>());
    for (const Collider* const near : Physics::OverlapSphere(meeting.point, 0.3f, LayerMasks::Enemy))
        stick(near->GetComponentInParents<ConsiderStickingBodyPart>());
}

// ---- what becomes of it

void Projectile::Collide(const Meeting& meeting, Health* health) {
    if (_destroyOnCollision) {
        // With 2 bounces the first two touches of the ground use them up, and the third ends it.
        // Victims have their own count: with _enemyHits at 1 it passes through the first and ends
        // at the second.
        if (!health && _groundBounces > 0) {
            --_groundBounces;
        } else if (health && _enemyHits > 0) {
            --_enemyHits;
            // Through him, not round him. Who can be hit again is touched again.
            if (!_canHitMultipleTimes) IgnoreColliderGroups::IgnoreColliders(Owner(), health->Owner(), true);
        } else {
            End();
        }
    } else if (_embedOnCollision) {
        Embed(meeting, health);
    }
}

SceneObject* Projectile::SpawnBeside(Ref<Template>& what, Vec3 position) const {
    // Emptying the field makes sure that each template is spawned once at the most. The copy goes
    // beside the projectile, not below it, or it would vanish along with it.
    const Ref<Template> once = std::exchange(what, nullptr);
    return once ? &once->Copy({.parent = Owner().Parent(), .position = position}) : nullptr;
}

void Projectile::End() {
    // Set first, so that further contacts and the search around the muzzle leave it alone from
    // here on.
    _isOver = true;
    const Vec3 here = Owner().Position();
    SpawnBeside(_spawnOnDestroy, here + Up * 0.25f);
    // Chooses between two blasts by a ray straight down. With the usual 1.5, a shot that ends 1
    // above the floor gets the one for the ground, and one that ends 3 above it gets the one for
    // the air.
    const bool isNearGround =
        static_cast<bool>(Physics::Raycast(here, -Up, _explosionAirHeight, LayerMasks::Ground | LayerMasks::Default));
    Ref<Template>& blast = isNearGround ? _spawnExplosionGroundOnDestroy : _spawnExplosionAirOnDestroy;
    EffectsController* const effects = EffectsController::Find();
    // An explosion is credited to the fighter who fired, so a shot that nobody fired makes none.
    // One that is only seen makes none here either.
    if (const Ref<Template> once = std::exchange(blast, nullptr); once && effects && _unit && !_isOnlySeen)
        effects->SpawnExplosion(once, here, *_unit->Movement());
    if (_deparentOnDestroy) {
        // Out from under the projectile before that is destroyed, so the trail can fade for its 2
        // s.
        _deparentOnDestroy->SetParent(Owner().Parent());
        DestroyAfter(_deparentOnDestroy, 2);
    }
    Destroy(&Owner());
}

// Leaves the projectile in what it hit, hung on a joint, for the rest of its life. The order
// matters: constraints off, the struck body pushed, the projectile turned, and only then the
// joint.
void Projectile::Embed(const Meeting& meeting, Health* health) {
    _isOver = true;
    if (_follower) _follower->SetEnabled(false);
    if (!_rb) return;
    // A rotation locked at the start would keep it from quivering on its joint.
    _rb->SetConstraints(Freeze::None);
    // Kept in a variable because the rotation changes below, while the last push must still follow
    // the line of flight.
    const Vec3 ahead = Owner().ForwardAxis();
    if (RigidBody* const body = meeting.body) {
        body->AddForceAt(ahead * 14.0f, meeting.point, ForceMode::Impulse);
        // Comes on top of the single impulse above: an _embeddedForce of 50 is handed over as 250,
        // for 0.2 s.
        AddForceForTime::AddForce(body->Owner(), ahead * (_embeddedForce * 5), 0.2f, /*useVelocityChange*/ true);
        Owner().SetRotation(LookRotation(body->WorldCentreOfMass() - Owner().Position(), Up));
        // Ties it to the struck body, so that it does not hang in the air once that is gone.
        Owner().AddComponent<DestroyWithOtherObject>().SetOtherObject(body->Owner());
    }
    SpawnBeside(_spawnOnEmbed, meeting.point);
    AddForceForTime::AddForce(Owner(), ahead * 10.0f, 0.3f, /*useVelocityChange*/ true);
    // A spinning star or axe has to stop turning once it sticks.
    if (AutoRotate* const spin = GetComponentInChildren<AutoRotate>()) {
        spin->Owner().SetLocalRotation(Quat(1, 0, 0, 0));
        Destroy(spin);
    }
    HoldOnTo(meeting);
    IgnoreWhatItIsStuckIn(meeting, health);
    SetEnabled(false);
    if (_follower) DestroyAfter(&_follower->Owner(), _life);
    // Switched off, it no longer counts its own time, so the rest of _life is handed over here.
    DestroyAfter(&Owner(), _life);
}

// Like a dart: its tip stays where it went in, the rest quivers.
void Projectile::HoldOnTo(const Meeting& meeting) {
    Joint& joint = Owner().AddComponent<Joint>();
    joint.SetConnectedBody(meeting.body);
    joint.SetConnectedAnchorAt(meeting.point);
    // The anchor lies ahead of the middle on the forward axis, so _embeddedDistance says which
    // spot of the projectile is held.
    joint.SetAnchor({0, 0, _embeddedDistance});
    JointDrive drive = joint.AngularDrive();
    drive.spring = 200;
    drive.damper = 2;
    joint.SetAngularDrive(drive);
    joint.SetXDrive(drive);
    joint.SetYDrive(drive);
    joint.SetZDrive(drive);
    // In a body the anchor may not shift at all. Without one, as in a wall, it may, and the three
    // drives above pull it back like springs.
    joint.SetLinearMotion(meeting.body ? JointMotion::Locked : JointMotion::Free);
}

// Without this the colliders that now overlap would push each other apart and strain the joint. It
// takes in as much as it can: the whole fighter, else the whole body, else single colliders.
void Projectile::IgnoreWhatItIsStuckIn(const Meeting& meeting, Health* health) const {
    if (health) {
        // The fighter is told what sticks in him.
        health->AddEmbeddedObject(Owner());
        return IgnoreColliderGroups::IgnoreColliders(Owner(), health->Owner(), true);
    }
    if (meeting.body) return IgnoreColliderGroups::IgnoreColliders(Owner(), meeting.body->Owner(), true);
    const std::vector<Collider*> own = GetComponentsInChildren<Collider>(/*includeInactive*/ true);
    std::vector<Collider*> others{meeting.collider};
    if (meeting.collider->Owner().Layer() == Layers::Ground) {
        const Found<Collider*> ground = Physics::OverlapSphere(meeting.point, 0.2f, LayerMasks::Ground);
        // Replaces the one collider that was met with all the ground within 0.2, as a projectile
        // at a seam touches its neighbours too.
        others.assign(ground.begin(), ground.end());
    }
    IgnoreColliderGroups::IgnoreColliders(own, others, true);
}

}  // namespace game
