/*
 * Turns calls from the fight into short-lived things to see and hear. Loose particles are emitted
 * one by one from shared emitters; bursts are copied once in OnStart and moved to wherever they go
 * off; clouds, lines and bottles are new copies of a template, placed under the controller. Damage
 * numbers form a pool: a vanished label is handed out again, and a new one is made when none is
 * free. An effect whose template or emitter is not set simply does not appear. The explosion push
 * at the end uses none of this state and acts on the physics world directly.
 */
#include "game/combat/effects/effects_controller.h"

#include "engine/core/random.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/combat/effects/fade_after_time.h"
#include "game/combat/effects/shockwave_dust_puff.h"
#include "game/combat/health.h"
#include "game/combat/special/explosion.h"
#include "game/combat/special/mind_attack_ring.h"
#include "game/combat/weapons/projectile.h"
#include "game/tower/floors/floor_holder.h"
#include "game/ui/hud/attack_indicator.h"
#include "game/ui/hud/damage_number.h"
#include "game/ui/settings/disable_light_for_better_performance.h"

namespace game {

static float R() {
    return Random::Unit();
}

static Vec3 Spread() {
    Vec3 u = Random::OnUnitSphere();
    u.z = 0;
    return u;
}

// One particle per call. A missing emitter is skipped here, so the callers need no check of their
// own.
static void Emit(const Ref<ParticleEmitter>& system, Vec3 position, Vec3 velocity, Vec3 size) {
    if (!system) return;
    Emission one;
    one.position = position;
    one.velocity = velocity;
    one.size = size;
    system->Emit(one);
}

static const Quat towardsViewer = LookRotation(-Forward, Up);

void EffectsController::OnStart() {
    _hitImpact = Ready(_hitImpactParticle);
    _ring = Ready(_whiteRing, towardsViewer);
    _smallRing = Ready(_smallWhiteRing, towardsViewer);
    constexpr int NumbersAtOnce = 12;  // of a brawl; more are made when they are needed
    for (int i = 0; i < NumbersAtOnce; ++i) FreeNumber(Zero);
    // A second loop on purpose: if each label vanished as soon as it was made, the next FreeNumber
    // call would hand out the same one again and the pool would hold one label instead of twelve.
    for (const Ref<DamageNumber>& number : _numbers) number->Vanish();
    DisableLightForBetterPerformance::SwitchMotionBlur();
}

// ---- numbers

void EffectsController::MakeDamageNumber(int number, Vec3 position, Colour colour) {
    // The switch governs the heal sound as well, which is played further down.
    if (!_showDamageNumbers) return;
    if (DamageNumber* const label = FreeNumber(FreePlaceFor(position))) label->Setup(number, colour);
    if (number < 0) EffectSoundBankExtenstions::Play(_healSound, position);
}

// Above those that are still there, and rise as fast: two quick blows of 9 side by side would read like one of 99.
// Where many come, those that have been read make room. Only a hail of blows fills the places beside them, at other
// heights.
Vec3 EffectsController::FreePlaceFor(Vec3 number) const {
    // Measured from centre to centre. With a label at height 0 and a new blow at the same point, 0
    // is taken, but at 0.58 the distance is no longer below Height, so the new label goes there.
    constexpr float Width = 0.48f, Height = 0.58f;
    const auto numbersAt = [&](Vec3 place, float width) {
        std::vector<DamageNumber*> there;
        // Only labels still showing take up room, and depth does not count.
        for (const Ref<DamageNumber>& other : _numbers) {
            if (!other || !other->IsEnabled()) continue;
            const Vec3 away = other->Owner().Position() - place;
            if (std::fabs(away.x) < width && std::fabs(away.y) < Height) there.push_back(other.Get());
        }
        return there;
    };
    // The first round accepts only places with nobody near, since mayGo is false for every label
    // and all_of holds just for an empty list. The second also accepts places where each label has
    // been read.
    for (const bool makesRoom : {false, true})
        for (const float up : {0.0f, Height, 2 * Height}) {
            const Vec3 place = number + Up * up;
            const std::vector<DamageNumber*> there = numbersAt(place, 2.5f * Width);
            const auto mayGo = [&](const DamageNumber* one) { return makesRoom && one->HasBeenRead(); };
            if (!std::all_of(there.begin(), there.end(), mayGo)) continue;
            // Vanishing them also returns them to the pool, so the FreeNumber call that follows
            // can use one of them for the new number.
            for (DamageNumber* const one : there) one->Vanish();
            return place;
        }
    for (const float apart : {0.85f, Width})  // a large one with a gap beside it; at worst they touch
        for (const float up : {0.0f, Height, 2 * Height})
            for (const int aside : {1, -1, 2, -2}) {
                const float side = static_cast<float>(aside);
                // fmod keeps the sign, so odd steps are staggered. With apart at 0.85, aside 1
                // lies 0.85 to the right and 0.29 higher, -1 as far to the left and 0.29 lower,
                // and 2 and -2 lie 1.7 away at the unshifted height.
                const Vec3 place = number + Vec3(apart * side, up + 0.5f * Height * std::fmod(side, 2.0f), 0);
                // The neighbours need only be apart from this place, 0.85 or 0.48, not the 1.2
                // that the stacked places ask for.
                if (numbersAt(place, apart).empty()) return place;
            }
    // Every candidate is taken, so the label goes over those already there.
    return number;
}

// The pool grows and never shrinks. A reused label comes back moved but still vanished, so the
// caller has to set it up. The result is null when there is no template or its copy has no
// DamageNumber.
DamageNumber* EffectsController::FreeNumber(Vec3 position) {
    for (const Ref<DamageNumber>& number : _numbers) {
        if (!number || number->IsEnabled()) continue;
        number->Owner().SetPosition(position);
        return number.Get();
    }
    SceneObject* const made = Place(_damageNumber, position);
    DamageNumber* const number = made ? made->GetComponent<DamageNumber>() : nullptr;
    if (number) _numbers.emplace_back(number);
    return number;
}

// This label stays out of _numbers: it is not reused, FreePlaceFor does not keep clear of it, and
// the switch for damage numbers does not hide it.
void EffectsController::MakeOnePunchText(Vec3 position) {
    if (SceneObject* const made = Place(_damageNumber, position + Up * 0.6f))
        if (DamageNumber* const label = made->GetComponent<DamageNumber>()) label->SetupOnePunch();
}

// ---- particles

void EffectsController::MakeBlood(Vec3 hitPoint, Vec3 velocity, int count, FactionType faction) {
    // Whoever is neither neutral nor an enemy bleeds as a hero; for sparks the neutral emitter is
    // the fallback instead.
    const Emitter& system = faction == FactionType::Neutral ? _damageNeutralBlood
                            : faction == FactionType::Enemy ? _damageEnemyBlood
                                                            : _damageHeroBlood;
    const float speed = Length(velocity);
    // Two thirds are larger drops close to the line of the blow, the rest small ones that scatter
    // widely. Both loops round up: a count of 10 gives 7 and 4 drops. Squaring the random number
    // makes large drops rare.
    for (float k = 0; k < 0.66f * static_cast<float>(count); ++k) {
        const float size = 0.07f + 0.07f * R() * R();
        Emit(system, hitPoint, velocity * 2.0f + Spread() * (0.7f * speed), Vec3(size));
    }
    for (float k = 0; k < 0.33f * static_cast<float>(count); ++k) {
        const float size = 0.06f + 0.02f * R();
        Emit(system, hitPoint, velocity * 2.5f + Spread() * (2.2f * speed), Vec3(size));
    }
}

void EffectsController::MakeSparks(SceneObject& followed, Vec3 worldOffset, Vec3 velocity, int count, float sizeFactor,
                                   FactionType faction) {
    const Emitter& system = faction == FactionType::Enemy  ? _enemySparks
                            : faction == FactionType::Hero ? _heroSparks
                                                           : _neutralSparks;
    StartRoutine(Spark(followed, worldOffset, velocity, count, sizeFactor, system));
}

// The routine outlives the call that started it, so it takes its arguments by value, and the
// object as a Ref that can be tested after each wait.
Routine EffectsController::Spark(Ref<SceneObject> followed, Vec3 offset, Vec3 velocity, int count, float sizeFactor,
                                 Emitter system) {
    Vec3 from = followed->Position() + offset;
    for (int i = 0; static_cast<float>(i) < 0.66f * static_cast<float>(count); ++i) {
        const float size = sizeFactor * (0.06f + 0.03f * R() * R());
        Emit(system, from, velocity + Spread() * (0.6f * Length(velocity)), Vec3(size));
        // A pause follows each sixth spark. A count of 20 makes 14 of them, in bursts of 6, 6 and
        // 2.
        if (i % 6 != 5) continue;
        co_await Seconds(0.033f);
        // Once the object is gone, the remaining sparks leave from its last known place and no
        // longer slow down.
        if (!followed) continue;
        from = followed->Position() + offset;
        velocity *= 0.85f;
    }
}

void EffectsController::MakeYellowSparks(Vec3 centre, Vec3 velocity, float spreadSpeed, int count, float sizeFactor) {
    for (int i = 0; i < count; ++i) {
        const float size = sizeFactor * (0.06f + 0.03f * R() * R());
        Emit(_yellowSparks, centre, velocity + Spread() * spreadSpeed, Vec3(size));
    }
}

void EffectsController::MakeWhiteparks(Vec3 centre, float radius, Vec3 velocity, float spreadSpeed, int count,
                                       float sizeFactor) {
    for (int i = 0; i < count; ++i) {
        // Not flattened like a spread: the sparks start on a shell around the centre, stretched to
        // twice the radius above and below.
        Vec3 place = Random::OnUnitSphere();
        place.y *= 2;
        const float size = sizeFactor * (0.05f + 0.02f * R() * R());
        Emit(_whiteSparks, centre + place * radius, velocity + Spread() * spreadSpeed, Vec3(size));
    }
}

void EffectsController::MakeHitImpactPuff(Vec3 position, float size) {
    // The depth of the given position is dropped, so all puffs lie in one layer.
    _hitImpact.GoOff({position.x, position.y, -0.05f}, size);
}

// The point of the blow itself may lie beside him, at the end of the limb that reached him.
void EffectsController::MakeHitImpact(const Damage& damage, bool isLast) {
    // Without a body, or a collider on it or below it, the point of the blow has to do.
    const Collider* const part =
        damage.damagedRigidbody ? damage.damagedRigidbody->GetComponentInChildren<Collider>() : nullptr;
    MakeHitImpact(part ? part->ClosestPoint(damage.damagePoint) : damage.damagePoint, damage.damageAmount, isLast);
}
void EffectsController::MakeHitImpact(Vec3 skin, float amount, bool isLast) {
    // An amount of 1 gives 0.75, and from 4 upwards the size stays at 1.2, so the last blow at 1.4
    // is larger than any other.
    MakeHitImpactPuff(skin, isLast ? 1.4f : Clamp(0.6f + 0.15f * amount, 0.6f, 1.2f));
}

// Without a template the burst stays empty, and GoOff on it does nothing.
EffectsController::Burst EffectsController::Ready(const Ref<Template>& effect, Quat rotation) {
    Burst burst{Place(effect, Zero, rotation), {}};
    if (!burst.object) return burst;
    for (ParticleEmitter* const emitter : burst.object->GetComponentsInChildren<ParticleEmitter>()) {
        emitter->Clear();  // of what every copy begins with
        burst.emitters.emplace_back(emitter);
    }
    return burst;
}

void EffectsController::Burst::GoOff(Vec3 position, float size) const {
    // The object moves first, because the particles below are given no position of their own.
    if (object) object->SetPosition(position);
    for (const Emitter& emitter : emitters) {
        Emission one;
        // The size scales what the emitter was designed with, and the number of particles is the
        // emitter's own too.
        one.size = emitter->size * size;
        for (int i = 0; i < emitter->burst; ++i) emitter->Emit(one);
    }
}

void EffectsController::MakeWoodChips(Vec3 centre, Vec3 velocity, float force) {
    for (int i = 0; i < 29; ++i) {
        // One factor for all three sides makes chips smaller without changing their proportions.
        const float b = 0.3f + 0.7f * R();
        const float width = 0.1f + 0.15f * R();
        const float length = 0.4f + 0.6f * R();
        Emit(_woodChips, centre, velocity * 2.0f + Spread() * force, Vec3(width, length, 0.1f) * b);
    }
}

static void MakeChips(const Ref<ParticleEmitter>& system, int count, Vec3 centre, Vec3 velocity, float force) {
    for (int i = 0; i < count; ++i) {
        const float width = 0.04f + 0.03f * R();
        const float length = 0.05f + 0.05f * R();
        Emit(system, centre, velocity * 2.0f + Spread() * force, {width, length, 0.05f});
    }
}
void EffectsController::MakeWhiteChips(int count, Vec3 centre, Vec3 velocity, float force) {
    MakeChips(_whiteChips, count, centre, velocity, force);
}
void EffectsController::MakeGlassChips(int count, Vec3 centre, Vec3 velocity, float force) {
    MakeChips(_glassChips, count, centre, velocity, force);
}

void EffectsController::MakeBarfParticles(int count, Vec3 centre, Vec3 velocity, float force) {
    // Each particle is larger than the one before: the first is 0.06, the tenth 0.24.
    for (int i = 0; i < count; ++i)
        Emit(_barfParticles, centre, velocity * 2.0f + Spread() * force, Vec3(0.06f + 0.02f * static_cast<float>(i)));
}

void EffectsController::MakeFireSparkParticles(int count, Vec3 centre, Vec3 velocity, float force) {
    // Filled in by hand rather than through Emit, so that the size is left at the default of
    // Emission.
    for (int i = 0; i < count && _fireSparks; ++i) {
        Emission spark;
        spark.position = centre;
        spark.velocity = velocity + Spread() * force;
        _fireSparks->Emit(spark);
    }
}

void EffectsController::MakeStinkLines(Vec3 position, Vec3 direction, float count, float radius) {
    // The count may be a fraction and is rounded up: 2.5 makes three lines. The same random vector
    // shifts a line and pushes it, so lines drift outwards from the centre.
    for (float k = 0; k < count; ++k) {
        const Vec3 u = Spread();
        Emit(_stinkLines, position + u * radius, direction * 3.0f + u, Vec3(0.06f));
    }
}

void EffectsController::CreateSleepZ(Vec3 position) {
    if (!_sleepZs) return;
    Emission z;
    z.position = position;
    _sleepZs->Emit(z);
}

// ---- small things

SceneObject* EffectsController::Place(const Ref<Template>& effect, Vec3 position, Quat rotation) {
    return effect ? &effect->Copy({.parent = &Owner(), .position = position, .rotation = rotation}) : nullptr;
}

SceneObject* EffectsController::Throw(const Ref<Template>& body, Vec3 position, Quat rotation, Vec3 velocity,
                                      float spin) {
    SceneObject* const made = Place(body, position, rotation);
    // A copy without a rigid body is still returned; it just gets no velocity or spin.
    if (RigidBody* const loose = made ? made->GetComponent<RigidBody>() : nullptr) {
        loose->SetVelocity(velocity);
        loose->SetAngularVelocity({0, 0, spin});
    }
    return made;
}

static const Quat facingDown = LookRotation(-Up, -Forward);

void EffectsController::MakeMindAttackRing(Vec3 position, int floor) {
    SceneObject* const made = Place(_mindAttackRing, position);
    if (MindAttackRing* const ring = made ? made->GetComponent<MindAttackRing>() : nullptr)
        ring->Setup(position, floor);
}
void EffectsController::MakeFartCloud(Vec3 position, Vec3 velocity) {
    Throw(_fartCloud, position, facingDown, velocity, 80 * R() - 40);
}
void EffectsController::MakeDustCloud(Vec3 position, Vec3 velocity, const Ref<Template>& body) {
    Throw(body, position, facingDown, velocity, 40 * R() - 20);
}

void EffectsController::MakeDustCloud(Vec3 position, Vec3 direction, float speed, float sideSpeed) {
    constexpr struct {
        float least, more;
    } paces[] = {{0.2f, 0.4f}, {0.2f, 1}, {0.2f, 1.4f}, {0.3f, 1.4f}, {0.7f, 0.4f}};
    // Five clouds, each with its own range of speeds, spread along the way: the third flies at 0.2
    // to 1.6 times the speed, the last at 0.7 to 1.1.
    for (const auto& pace : paces) {
        const float along = speed * (pace.least + pace.more * R());
        const Vec3 w = Random::InsideUnitBall();
        const float length = LengthSquared(direction);
        // Takes out the part of w along the direction, so sideSpeed acts only across it. For
        // direction (2, 0, 0) and w (0.5, 0.3, 0.1) the product is 1 and the squared length 4,
        // which leaves (0, 0.3, 0.1). A zero direction would divide by zero, so w is then used
        // whole.
        const Vec3 across = length > 0 ? w - direction * (Dot(w, direction) / length) : w;
        MakeDustCloud(position, direction * along + across * sideSpeed, _dustCloudDot);
    }
}

void EffectsController::CreateEmptyBottle(Vec3 position, Vec3 velocity) {
    const Vec3 way = Normalized(velocity);
    // The bottle's up axis points the way it flies; without velocity there is no way to point.
    Throw(_emptyBottle, position, way == Zero ? facingDown : FromToRotation(Up, way), velocity, 40 * R() - 20);
}
void EffectsController::MakeSleepLine(Vec3 position, Vec3 velocity) {
    Throw(_sleepLine, position, Quat(1, 0, 0, 0), velocity);
}
void EffectsController::MakeShockWaveLine(Vec3 position, Vec3 velocity, float lifeFactor) {
    SceneObject* const line = Throw(_shockWaveLine, position, Quat(1, 0, 0, 0), velocity);
    if (!line) return;
    // Mirrored when it flies towards positive x; otherwise it keeps the scale of the template.
    if (velocity.x > 0) line->SetLocalScale(line->LocalScale() * Vec3(-1, 1, 1));
    if (FadeAfterTime* const fade = line->GetComponent<FadeAfterTime>()) fade->MultiplyLife(lifeFactor);
}

void EffectsController::CreateWhiteRing(Vec3 position) {
    _ring.GoOff(position);
}
void EffectsController::CreateSmallWhiteRing(Vec3 position) {
    _smallRing.GoOff(position);
}

AttackIndicator* EffectsController::GetAttackIndicator(CharacterMovement& character) {
    // Nothing here remembers the indicator: each call makes another copy.
    return _attackIndicator ? _attackIndicator->Copy(&character.Owner()).GetComponent<AttackIndicator>() : nullptr;
}

// ---- what goes off

void EffectsController::SpawnExplosion(const Ref<Template>& explosion, Vec3 position, CharacterMovement& character) {
    if (!explosion) return;
    if (Explosion* const made = explosion->Copy({.position = position}).GetComponent<Explosion>())
        made->Setup(character);
}

void EffectsController::MakePooProjectile(CharacterMovement& character, Vec3 position, Vec3 velocity) {
    if (!_pooProjectile) return;
    SceneObject& made =
        _pooProjectile->Copy({.position = position, .rotation = LookRotation(Normalized(velocity), Up)});
    Projectile* const projectile = made.GetComponent<Projectile>();
    if (!projectile) return;
    projectile->Setup(character);
    // Asked for in the same call, before the projectile has had a frame to leave the place where
    // it was made.
    projectile->CheckCurrentPositionForEnemies(0.2f);
}

// ---- the ground trembles

static float FloorBelow(float height) {
    // Rounds down, also below zero: if a storey were 4 high, 9.5 would give 8 and -1 would give
    // -4.
    return std::floor(height / FloorHolder::StoreyHeight) * FloorHolder::StoreyHeight;
}

void EffectsController::EarthQuakeEffects(const Unit& causingUnit) {
    const Vec3 at = causingUnit.Position();
    EffectSoundBankExtenstions::Play(_earthquakeSound, at);
    // The 0.1 keeps the point inside its storey when MakeEarthquakeEffects rounds it down again;
    // exactly on the floor, a rounding error could drop it to the storey below.
    MakeEarthquakeEffects({at.x, FloorBelow(at.y) + 0.1f, at.z}, 20);
}

void EffectsController::StampEffects(const Unit&, Vec3 position, float xRange) {
    MakeEarthquakeEffects(position, xRange);
}

void EffectsController::MakeEarthquakeEffects(Vec3 position, float xRange) {
    const float floor = FloorBelow(position.y);
    // One puff per unit of width, so a range of 20 makes 41 around x = 0. The test of the template
    // in the condition is what allows the result of Place to be used unchecked.
    for (float x = position.x - xRange; x <= position.x + xRange && _earthquakeDust; ++x) {
        ShockwaveDustPuff* const puff = Place(_earthquakeDust, {x, floor, -0.5f})->GetComponent<ShockwaveDustPuff>();
        if (!puff) continue;
        const float near = xRange > 0 ? 1 - std::fabs(position.x - x) / xRange : 1;  // 1 in the middle, 0 at the ends
        puff->speedM = 0.8f + 0.2f * near;
        // The inner third starts at once and the ends 0.1 later, so the dust runs outwards.
        // Halfway out, near is 0.5, the delay 0.025 and speedM 0.9.
        puff->delay = Clamp01(0.15f * (1 - near) - 0.05f);
    }
    for (float x = position.x - xRange; x <= position.x + xRange;) {
        const float z = 0.8f * R() - 0.4f;
        // From 3.3 up to 15.3; the square keeps the high ones rare.
        const float up = 3.3f + 12 * R() * R();
        Emit(_dustBits, {x, position.y + 0.15f, z}, Spread() + Up * up, Vec3(0.06f));
        // A random step keeps the bits from standing in a row, and as it is at least 0.2 the loop
        // comes to its end.
        x += 0.2f + 0.2f * R();
    }
}

void EffectsController::ShieldDeflectEffects(Vec3 point) {
    EffectSoundBankExtenstions::Play(_shieldSound, point);
}

void EffectsController::ApplyExplosionForce(Vec3 position, float range, float force, Unit* pullingUnit,
                                            FactionType pullingFaction, int floor) {
    // Only a hero's push looks for enemies; that of any other faction looks for the player's
    // layer.
    const LayerMask others = pullingFaction == FactionType::Hero ? LayerMasks::Enemy : LayerMasks::Player;
    const LayerMask layers = LayerMasks::Default | LayerMasks::Ground | others;
    std::vector<Health*> handled;
    for (Collider* const collider : Physics::OverlapBox(position, {0.5f * range, 2.2f, 2}, Quat(1, 0, 0, 0), layers)) {
        // Up to a mass of 1 the push grows with the mass, so light things all gain the same speed;
        // a mass of 5 gets the same push as a mass of 1 and gains a fifth of that speed. Faction
        // and floor play no part in it, only in what follows.
        if (RigidBody* const body = collider->Body())
            body->AddExplosionForce(std::min(body->Mass(), 1.0f) * force, position, 1.4f * range, -0.4f,
                                    ForceMode::Impulse);
        // Several colliders can lead to the same Health, so those already thrown are remembered
        // and each victim takes the push once.
        Health* const victim = collider->GetComponentInParents<Health>();
        if (!victim || !victim->Unit() || victim->Unit()->Faction() == pullingFaction ||
            victim->Unit()->Floor() != floor || std::find(handled.begin(), handled.end(), victim) != handled.end())
            continue;
        handled.push_back(victim);
        // The damage amount is 0: the blow is there to throw the victim, not to wound him.
        Damage push(pullingUnit, 0, DamageType::Force);
        push.damagedRigidbody = pullingUnit && pullingUnit->Movement() ? pullingUnit->Movement()->Torso() : nullptr;
        push.damagePoint = position;
        push.damageVelocity = Up * 0.4f;
        push.explosionForce = 3;
        victim->TakeDamage(push);
        if (CharacterMovement* const thrown = victim->Unit()->Movement()) thrown->HeadBecomeFragile();
    }
}

}  // namespace game
