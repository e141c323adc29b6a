// The receiver of animation events: special moves that reach everybody near, not what a fist or a foot meets.
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/add_torque_for_time.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/unit_manager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/camera_shake.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/moves/clips/send_animation_messages.h"
#include "game/progression/passive_manager.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

// Carries out the animation events that act on a whole region around the character. An event
// measures a box or sphere from his body, collects the colliders in it, reduces them to healths or
// bodies, and pushes what is left. Victims are moved through PushVictim, which sends a damage of
// amount zero, while loose things get forces on their bodies directly. Effects that last, such as
// barfing, levitation and the shockwave's hits, run as routines that hold references and test them
// again after a wait, because a victim can vanish in between.
static constexpr LayerMask LooseThings = LayerMasks::Default | LayerMasks::Ground;

static PassiveManager* Passives() {
    return PassiveManager::Find();
}
static EffectsController* Effects() {
    return EffectsController::Find();
}

// ---- who is near

bool SendAnimationMessages::IsHero() const {
    return _movement->Unit() && _movement->Unit()->Faction() == FactionType::Hero;
}
LayerMask SendAnimationMessages::VictimLayer() const {
    // Without a unit there is no side to take foes from, so the search falls back to the player's
    // layer.
    return _movement->Unit() ? LayerMasks::FoesOf(*_movement->Unit()) : LayerMasks::Player;
}

static std::vector<Collider*> CollidersIn(Vec3 centre, Vec3 halfExtents, LayerMask layers) {
    const Found<Collider*> found = Physics::OverlapBox(centre, halfExtents, Quat(1, 0, 0, 0), layers);
    return {found.begin(), found.end()};
}

// Returns references, not bare pointers, because ShockwaveDamageHealths keeps the list over
// several waits. Without a unit or a unit manager the list is empty, and callers simply loop over
// nothing.
std::vector<Ref<Health>> SendAnimationMessages::HostileHealthsIn(Vec3 centre, Vec3 halfExtents) const {
    const UnitManager* const units = UnitManager::Find();
    if (!_movement->Unit() || !units) return {};
    const std::vector<Health*> found =
        units->GetAllEnemyHealthsInColliders(CollidersIn(centre, halfExtents, VictimLayer()), *_movement->Unit());
    return {found.begin(), found.end()};
}

// Each body once, whatever it is made of.
static std::vector<Ref<RigidBody>> BodiesOf(const std::vector<Collider*>& colliders) {
    // Several colliders can share one body, and a force given per collider would then count
    // several times. Colliders without a body drop out, and the order of first appearance is kept.
    std::vector<Ref<RigidBody>> bodies;
    for (const Collider* const collider : colliders)
        if (RigidBody* const body = collider->Body();
            body && std::find(bodies.begin(), bodies.end(), body) == bodies.end())
            bodies.emplace_back(body);
    return bodies;
}

void SendAnimationMessages::PushVictim(Health& victim, const Ref<RigidBody>& hitBody, Vec3 point, Vec3 velocity,
                                       float explosion, bool isOwned) const {
    // The amount is 0, so only the velocity and the explosion force matter here. With isOwned
    // false the damage names no attacker.
    Damage damage(isOwned ? _movement->Unit() : nullptr, 0, DamageType::Force, hitBody, point, velocity, nullptr,
                  explosion, nullptr);
    victim.TakeDamage(damage);
}

void SendAnimationMessages::CountForCombo(int player) const {
    const ComboManager* const combos = ComboManager::Find();
    if (!combos) return;
    if (ComboCounter* const combo = combos->Counter(player)) combo->IncreaseComboCount(1);
}

// ---- pushes and pulls

void SendAnimationMessages::ForcePush(Record data) {
    if (!data) return Log::Error("Force push, null data " + StateName());
    // The bonus needs a hero, a record marked as vocal and the passive itself. It lengthens the
    // range by 1.6 and the velocity by 1.3 but leaves the explosion force as it was: a range of 2
    // becomes 3.2.
    const bool isLoud =
        IsHero() && data->isVocalEffect && Passives() && Passives()->HasLoudMouth(_movement->PlayerNumber());
    PushAhead(data->range * (isLoud ? 1.6f : 1), data->force * (isLoud ? 1.3f : 1), data->speed);
}

void SendAnimationMessages::PushAhead(float range, Vec3 velocity, float explosionForce) {
    // Half the range serves both as the offset ahead and as the half extent, so the box begins at
    // the head and ends exactly one range before it. For a range of 2.9 the centre lies 1.45 ahead
    // and the box spans 0 to 2.9.
    const float half = range * 0.5f;
    const Vec3 centre = _movement->Head()->WorldCentreOfMass() + Fwd() * half;
    // An earlier push in this loop may have consequences for later victims, so each reference is
    // tested just before its use.
    for (const Ref<Health>& victim : HostileHealthsIn(centre, {half, 1, 2}))
        if (victim) PushVictim(*victim, _movement->Torso(), centre, Mirrored(velocity), explosionForce);
}

// Works on two levels: a pull on the body of each collider found, and one upward push for each
// health. The record's specialEffect lets members of his own faction be drawn in too.
void SendAnimationMessages::ForceSuction(Record data) {
    if (!data || !_movement->Unit()) return;
    const Unit& own = *_movement->Unit();
    const Vec3 centre = _movement->Torso()->WorldCentreOfMass();
    const LayerMask layers = IsHero() ? LayerMasks::Enemy : LayerMasks::Player | LayerMasks::Enemy;
    std::vector<const Health*> hit;
    for (const Collider* const collider : CollidersIn(centre, {data->range * 0.5f, 2.2f, 2}, layers)) {
        Health* const health = collider->GetComponentInParents<Health>();
        if (!health || !health->Unit() || health->Unit()->Floor() != own.Floor()) continue;
        if (health->Unit()->Faction() == own.Faction() && !data->specialEffect) continue;
        if (RigidBody* const body = collider->Body()) {
            // The minus sign turns the explosion into a pull. Up to a mass of 1 the impulse grows
            // with the mass, so light bodies gain the same speed; above that it is capped. With
            // force.x 4, before any falloff, a mass of 0.5 gets an impulse of 2 and a speed of 4,
            // a mass of 2 gets 4 and a speed of 2.
            body->AddExplosionForce(-data->force.x * std::min(body->Mass(), 1.0f),
                                    _movement->Head()->WorldCentreOfMass() + data->offset, data->range * data->size,
                                    data->forwardForce, ForceMode::Impulse);
            body->AddForce(data->instantForce, ForceMode::VelocityChange);
        }
        // A character is met once per collider. The limbs should all be pulled, but the push below
        // must reach his health only once, so this test stands after the pull.
        if (std::find(hit.begin(), hit.end(), health) != hit.end()) continue;
        hit.push_back(health);
        PushVictim(*health, _movement->Torso(), centre, Up * data->force.y, 3);
    }
}

void SendAnimationMessages::CauseThunderClap(float force) {
    if (!_movement->Unit()) return;
    const Unit& own = *_movement->Unit();
    // The clap happens midway between the two hand ends, and all distances below are measured from
    // there.
    const Vec3 point = (_movement->LeftHandEnd()->Position() + _movement->RightHandEnd()->Position()) * 0.5f;
    std::vector<const Health*> hit;
    for (const Collider* const collider : Physics::OverlapSphere(point, 4, VictimLayer())) {
        Health* const health = collider->GetComponentInParents<Health>();
        if (!health || !health->Unit() || health->Unit()->Faction() == own.Faction() ||
            health->Unit()->Floor() != own.Floor())
            continue;
        if (std::find(hit.begin(), hit.end(), health) == hit.end()) {
            hit.push_back(health);
            // Sent without an owner, so the damage carries no attacker although the torso and the
            // point are his.
            PushVictim(*health, _movement->Torso(), point, Up * 4.0f, 3, /*isOwned*/ false);
            if (health->Unit()->Movement()) health->Unit()->Movement()->HeadBecomeFragile();
        }
        // Outside the once-only block on purpose: the blast acts on each collider's body, while
        // the push and the fragile head come once per victim.
        if (RigidBody* const body = collider->Body()) body->AddExplosionForce(force, point, 3, 1, ForceMode::Impulse);
    }
    const Found<Collider*> things = Physics::OverlapSphere(point, 3.4f, LooseThings);
    for (const Ref<RigidBody>& body : BodiesOf({things.begin(), things.end()}))
        if (static_cast<int>(body->WorldCentreOfMass().y / FloorHolder::StoreyHeight) == own.Floor())
            body->AddExplosionForce(force, point, 6, 1, ForceMode::Impulse);
}

// ---- smells

void SendAnimationMessages::MakeFart(Record data) {
    if (!data) return;
    RigidBody& torso = *_movement->Torso();
    SceneObject& hips = torso.Owner();
    EffectSoundBankExtenstions::Play(data->sound, hips.Position());
    // Read before the velocities change below, because the boost may itself lift him off the
    // ground. The same answer later shapes the cloud.
    const bool isStanding = data->specialEffect && !_movement->IsInAir(1, 0);
    if (Length(data->instantForce) > 0.1f) {
        const Vec3 v = torso.Velocity();
        // A fall is stopped first, otherwise the downward speed would eat up part of the boost.
        // Upward speed is left alone.
        if (v.y < 0) torso.SetVelocity({v.x, 0, v.z});
        _movement->AddVelocityToAllBodies(Mirrored(data->instantForce) + (isStanding ? Up * 2.0f : Zero));
    }
    if (data->time > 0) {
        // Dividing by the time keeps the total independent of the duration: a force of 6 is passed
        // as 12 for half a second and as 3 for two seconds. The test above also guards this
        // division against zero.
        AddForceForTime::AddForce(hips, Mirrored(data->force) / data->time, data->time, /*useVelocityChange*/ true);
        if (data->forwardForce != 0)
            AddForceForTime::AddForce(hips, Forward * (data->forwardForce / data->time), Forward - Up * 0.2f,
                                      data->time, /*useVelocityChange*/ true)
                .SetLocalDirection();
    } else if (data->force != Zero) {
        Log::Warning("A push without a time is left out: " + data->Name());
    }
    // PushAhead takes its direction from the way he faces, so he is turned only for that call. The
    // saved value goes back at once, because the cloud further down needs his real direction.
    const int facing = _movement->FacingDirection();
    _movement->ForceFacingDirection(-facing);  // it is those behind him who suffer
    PushAhead(2.9f, Up * 0.4f, 3);
    _movement->ForceFacingDirection(facing);
    // Four twists of 0.15 seconds in alternating directions, at offsets 0, 0.15, 0.3 and 0.45,
    // make the hips wiggle and cancel out in sum.
    for (int i = 0; i < 4; ++i)
        AddTorqueForTime::AddTorque(hips, SnapAxis::Y, i % 2 == 0 ? -data->speed : data->speed, 0.15f,
                                    0.15f * static_cast<float>(i));
    MakeFartCloud(*data, isStanding);
    if (!data->specialEffect) return;
    if (CameraShake* const shake = CameraShake::Find()) shake->ShakeRumble(0.4f, 0.6f, 1.5f, 1.0f);
    StartRoutine(EggMayoFartRoutine(data));
}

void SendAnimationMessages::MakeFartCloud(const AnimationMessageData& data, bool isStanding) const {
    if (!Effects()) return;
    const Vec3 ahead = _movement->Torso()->Owner().ForwardAxis();
    Vec3 way = Mirrored(data.direction);
    // Standing on the ground, the cloud is sent upwards whatever height the record's direction
    // has.
    if (isStanding) way.y = 2;
    // The cloud starts 0.2 behind the torso and is driven backwards. Going through Vec2 drops the
    // depth, so the torso's strong share of 4 stays in the plane of the picture.
    Effects()->MakeFartCloud(_movement->Torso()->WorldCentreOfMass() - ahead * 0.2f,
                             way - Fwd() - Vec3(Vec2(ahead), 0) * 4.0f);
}

Routine SendAnimationMessages::EggMayoFartRoutine(Record data) {
    // Fixed once at the start, so turning round during the bursts does not swing the stream. The
    // torso's position, in contrast, is read anew for each projectile.
    const Vec3 way(-0.64f * Facing(), -0.64f, 0);
    // Seconds before each, and what comes: a cloud, a projectile or both.
    struct Burst {
        float after;
        bool cloud, poo;
    };
    // The waits add up to 0.48 seconds: projectiles at 0, 0.08, 0.16, 0.24 and 0.32, clouds at
    // 0.16, 0.32 and 0.48.
    for (const Burst& burst : {Burst{0, false, true}, Burst{0.08f, false, true}, Burst{0.08f, true, true},
                               Burst{0.08f, false, true}, Burst{0.08f, true, true}, Burst{0.16f, true, false}}) {
        if (burst.after > 0) co_await Seconds(burst.after);
        // The aimed part is 16 backwards and 16 down, from 0.64 times 25. A random vector of
        // length 8 scatters it without reversing it.
        if (burst.poo && Effects())
            Effects()->MakePooProjectile(*_movement, _movement->Torso()->WorldCentreOfMass(),
                                         way * 25.0f + Random::OnUnitSphere() * 8.0f);
        if (burst.cloud) MakeFartCloud(*data, /*isStanding*/ false);
    }
}

void SendAnimationMessages::Barf(Record data) {
    if (data) StartRoutine(BarfRoutine(data));
}

Routine SendAnimationMessages::BarfRoutine(Record data) {
    Log::Debug("Barf routine ");
    RigidBody& head = *_movement->Head();
    const auto ahead = [&head] { return head.Owner().ForwardAxis(); };
    Push(head, ahead() * (-data->speed * 2), Up * 0.2f, 0.2f);
    _movement->HeadBecomeFragile();
    // A head start of five steps makes the stream begin densely. If both clocks step alike, the
    // first five passes each emit, since each adds one step and takes two away; after that it is
    // about every second pass.
    float counter = Time::Step() * 5;
    // Death or a lost health ends the stream early, which is why both are asked again after each
    // wait.
    for (float time = data->time; time > 0 && _movement->Health() && _movement->Health()->IsAlive();) {
        const float step = TimeManager::StepOfTimedMoves();
        time -= step;
        counter += step;
        if (counter > Time::Step()) {
            counter -= 2 * Time::Step();
            // The stream thins out: of 2 seconds, 6 particles at a time while more than 1 is left,
            // 4 while more than 0.5 is left, then 2.
            const int count = time > data->time * 0.5f ? 6 : time > data->time * 0.25f ? 4 : 2;
            const Vec3 flat = Normalized(Vec3(Vec2(ahead()), ahead().z * 0.3f));
            if (Effects())
                Effects()->MakeBarfParticles(count, head.WorldCentreOfMass(),
                                             head.Velocity() * 0.4f + flat * (data->speed * 0.1f), data->speed * 0.04f);
        }
        // Scaled by the step, so the total change of speed depends on the elapsed time and not on
        // the number of passes.
        head.AddForceAtLocal((ahead() * -data->speed + Mirrored(data->force)) * step, data->offset,
                             ForceMode::VelocityChange);
        co_await NextPhysicsStep();
    }
}

// ---- levitation

void SendAnimationMessages::Lift(Unit& unit, const AnimationMessageData& data) const {
    if (!unit.Health()) return;
    const Vec3 centre = _movement->Torso()->WorldCentreOfMass();
    const float x = unit.Position().x;
    // Victims drift away from him, the faster the further off they are. Someone 2 to his right
    // gets 0.8 sideways, or 0.2 with specialEffect; someone to his left gets a negative value.
    const float apart = (x - centre.x) * (data.specialEffect ? 0.1f : 0.4f);
    PushVictim(*unit.Health(), nullptr, {x, centre.y - 0.6f, centre.z}, {apart, data.instantForce.y, 0}, 1);
    // Heroes are lifted but keep control, as the stun is for the other factions only.
    if (unit.Faction() != FactionType::Hero) unit.Movement()->SetStunTime(data.time);
    if (unit.AI()) unit.AI()->Panic();
}

std::vector<Ref<RigidBody>> SendAnimationMessages::LiftLooseThings(const AnimationMessageData& data) const {
    const float floor = static_cast<float>(_movement->Floor()) * FloorHolder::StoreyHeight;
    // The box does not follow the character: it is centred on x 0 of his storey, reaches 10 to
    // either side, and runs from 0.5 below the floor to 3.5 above it.
    const std::vector<Ref<RigidBody>> things = BodiesOf(CollidersIn({0, floor + 1.5f, 0}, {10, 2, 6}, LooseThings));
    for (const Ref<RigidBody>& body : things)
        body->AddForceAt(Up * (data.instantForce.y * (0.3f / body->Mass() + 0.5f)),
                         body->WorldCentreOfMass() + Random::OnUnitSphere() * 0.2f, ForceMode::VelocityChange);
    return things;
}

void SendAnimationMessages::LevitateEverything(Record data) {
    const UnitManager* const units = UnitManager::Find();
    if (!data || !_movement->Unit() || !units) return;
    if (CameraShake* const shake = CameraShake::Find()) shake->ShakeY(1, 2, 0.4f, /*reversed*/ true);
    Unit* const own = _movement->Unit().Get();
    std::vector<Ref<Unit>> targets;
    // With specialEffect his own side floats as well; otherwise only enemies do. The dead are
    // included either way.
    for (Unit* const unit : data->specialEffect
                                ? units->GetAllOtherUnitsOnFloor(own->Floor(), own, /*includeDead*/ true)
                                : units->GetAllEnemiesOnFloor(own, /*includeDead*/ true)) {
        targets.emplace_back(unit);
        Lift(*unit, *data);
    }
    std::vector<Ref<RigidBody>> things = LiftLooseThings(*data);
    EffectSoundBankExtenstions::Play(data->sound, _movement->Torso()->WorldCentreOfMass());
    if (Effects()) Effects()->LevitateEffects(*own);
    StartRoutine(LevitateRoutine(std::move(targets), std::move(things), data));
}

namespace {
// Who floats. They get their weight back however the levitation ends, also when the one who began it is gone.
struct Weightless {
    // Both lists may grow while the levitation runs. Whoever stands in them at the end gets his
    // weight back, so anyone made weightless later must be added here.
    std::vector<Ref<Unit>> units;
    std::vector<Ref<RigidBody>> things;

    Weightless(std::vector<Ref<Unit>> who, std::vector<Ref<RigidBody>> what)
        : units(std::move(who)), things(std::move(what)) {
        for (const Ref<RigidBody>& body : things)
            if (body && body->Owner().Layer() != Layers::Player) body->SetUseGravity(false);
        for (const Ref<Unit>& unit : units)
            if (unit && unit->Owner().Layer() != Layers::Player) unit->Movement()->ApplyGravityToAllBodies(false);
    }
    // A copy would hand back the weight when it died, while the original was still floating its
    // units.
    Weightless(const Weightless&) = delete;
    ~Weightless() {
        for (const Ref<RigidBody>& body : things)
            if (body) body->SetUseGravity(true);
        for (const Ref<Unit>& unit : units)
            if (unit) unit->Movement()->ApplyGravityToAllBodies(true);
    }
    // Called once a frame. The old speed is braked and a lift proportional to the frame's length
    // is added, so things settle into a steady rise instead of speeding up without end.
    void Raise(float seconds, float force) const {
        for (const Ref<RigidBody>& body : things)
            if (body)
                body->SetVelocity(body->Velocity() * Braked(3, seconds) +
                                  Up * (force * (0.3f / body->Mass() + 0.5f) * seconds));
        for (const Ref<Unit>& unit : units) {
            if (!unit) continue;
            const CharacterMovement& character = *unit->Movement();
            BrakeTrunk(character, Braked(3, seconds), Braked(3, seconds));
            character.Torso()->AddForce(Up * (force * seconds * 1.5f), ForceMode::VelocityChange);
            character.Spine1()->AddForce(Up * (force * seconds * 1.5f), ForceMode::VelocityChange);
            character.Spine2()->AddForce(Up * (force * seconds * 2), ForceMode::VelocityChange);
        }
    }
};
}  // namespace

Routine SendAnimationMessages::LevitateRoutine(std::vector<Ref<Unit>> targets, std::vector<Ref<RigidBody>> things,
                                               Record data) {
    Weightless floating(std::move(targets), std::move(things));
    float catchCounter = 0;
    for (float time = data->time; time > 0;) {
        // Waiting comes first, so the frame's length read next belongs to the frame about to be
        // handled.
        co_await EndOfFrame();
        const float seconds = Time::Delta();
        time -= seconds;
        // Stays at 0 without specialEffect, so the search for newcomers below never runs then.
        catchCounter += data->specialEffect ? seconds : 0;
        const UnitManager* const units = UnitManager::Find();
        if (catchCounter >= 0.3f && units) {
            // Subtracting keeps the remainder: at 0.32 the next interval starts with 0.02 already
            // counted.
            catchCounter -= 0.3f;
            const Unit& own = *_movement->Unit();
            for (Unit* const unit : units->GetAllOtherUnitsOnFloor(own.Floor(), &own, /*includeDead*/ true)) {
                const bool isCaught =
                    std::find(floating.units.begin(), floating.units.end(), unit) != floating.units.end();
                // Skips those already floating, who would otherwise be lifted again every 0.3
                // seconds, and units 0.2 or more away from depth 0.
                if (isCaught || std::fabs(unit->Position().z) >= 0.2f) continue;
                Lift(*unit, *data);
                unit->Movement()->ApplyGravityToAllBodies(false);
                floating.units.emplace_back(unit);
            }
        }
        // Full lift until the last third, then a straight fade to nothing. Of 3 seconds, 0.5 left
        // gives half the force. The clamp also catches the last frame, where the time falls below
        // zero.
        floating.Raise(seconds, data->force.y * Clamp01(time * 3 / data->time));
    }
    // Runs before the weight returns, because floating is destroyed only when the routine ends.
    // The heads are thus fragile by the time the units drop.
    for (const Ref<Unit>& unit : floating.units)
        if (unit && unit->Faction() != FactionType::Hero) unit->Movement()->HeadBecomeFragile();
}

// ---- along the floor

void SendAnimationMessages::ForwardShockwave(Record data) {
    if (!data || !_movement->Unit()) return;
    const Vec3 position = _movement->Position();
    EffectSoundBankExtenstions::Play(data->sound, position);
    const int bonus = Passives() ? Passives()->ExtraDamage(DamageSourceType::Arm, _movement->PlayerNumber()) : 0;
    // Without the arm bonus the wave covers a third of its length. A range of 6 then reaches 1.98
    // ahead instead of 6, and the drawn line is shortened by the same factor.
    const float length = bonus < 1 ? 0.33f : 1;
    const int facing = _movement->FacingDirection();
    const Vec3 push = data->damageData ? data->damageData->GetExtraForce(facing, facing, 0) : Fwd();
    if (Effects())
        Effects()->MakeShockWaveLine(_movement->Torso()->WorldCentreOfMass() + Up * 0.4f,
                                     {push.x * 5, data->instantForce.y, data->instantForce.z}, length);
    const float half = data->range * 0.5f * length;
    const Vec3 middle = position + Fwd() * half;
    // The special preset needs both the bonus and its own presence; otherwise the ordinary one is
    // used, which may be missing too.
    const Ref<DamageData> preset = bonus >= 1 && data->damageDataSpecial ? data->damageDataSpecial : data->damageData;
    if (preset)
        StartRoutine(ShockwaveDamageHealths(HostileHealthsIn(middle + Up * 0.45f, {half, 1.7f, 4}), push, bonus > 0,
                                            preset, data));
    else
        Log::Warning("A shockwave without an attack preset hurts nobody: " + data->Name());
    for (const Ref<RigidBody>& body : BodiesOf(CollidersIn(middle, {half, 1, 4}, LooseThings)))
        body->AddForceAt({push.x * 1.4f, data->force.y, data->force.z}, body->WorldCentreOfMass() + Up,
                         ForceMode::Impulse);
}

// One after the other, the nearest first.
Routine SendAnimationMessages::ShockwaveDamageHealths(std::vector<Ref<Health>> healths, Vec3 force, bool isFullRange,
                                                      Ref<DamageData> preset, Record data) {
    for (size_t attempts = healths.size() + 1; attempts > 0 && !healths.empty(); --attempts) {
        auto nearest = healths.end();
        float best = 100;
        // The nearest is sought again on each pass, because everybody may have moved during the
        // wait. Lost references are skipped but stay in the list, and anyone 100 or further away
        // is never chosen.
        for (auto health = healths.begin(); health != healths.end(); ++health) {
            if (!*health) continue;
            const float apart = std::fabs((*health)->Unit()->Position().x - _movement->Position().x);
            if (apart >= best) continue;
            best = apart;
            nearest = health;
        }
        // Only lost or far-off victims are left, so no later blow could find a target.
        if (nearest == healths.end()) co_return;
        // Copied before the erase, which invalidates the iterator and moves the later entries.
        const Ref<Health> victim = *nearest;
        healths.erase(nearest);
        CharacterMovement& character = *victim->Unit()->Movement();
        const float mass = character.Torso()->Mass();
        // Heavy victims need more force to fly visibly. At full range a mass of 3 gives 1.99,
        // while 1.5 or less stays at 1.
        const float m = isFullRange && mass > 1.5f ? mass * 0.33f + 1 : 1;
        const float amount =
            preset->BaseDamage(_movement->DamageBonus()) + static_cast<float>(preset->GetExtraComboDamage(0));
        Damage damage(_movement->Unit(), amount, preset->damageType, character.Torso(), _movement->Position(),
                      Vec3(force.x, data->force.y, data->force.z) * m, nullptr, preset->explosionForce, preset);
        victim->TakeDamage(damage);
        character.HeadBecomeFragile();
        _movement->HasDealtDamageTo(victim.Get());
        if (preset->isHeroDamage) CountForCombo(_movement->PlayerNumber());
        // The pause makes the wave seem to travel: the third victim is struck about 0.2 seconds
        // after the first.
        co_await Seconds(0.1f);
    }
}

}  // namespace game
