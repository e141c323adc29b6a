/*
 * Picks victims in front, lifts them one after another, and then strangles, drops or throws them.
 * PerformAction lists the candidates and takes the first; RunState takes the others at intervals
 * and holds up everybody in _grip. Leaving the move either drops them in ExitState or leaves a
 * copy of _grip with a routine that keeps calling LevitateGrabbedCharacters, which is why the
 * holding functions are static and work on the Grip they are given. The time each one has hung
 * travels with the copy, so the routine carries on from there.
 */
#include "game/moves/attacks/force_choke_movement_state.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/body_forces.h"
#include "game/character/unit_manager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/foundation/coroutine_utils.h"
#include "game/foundation/extensions/text_of.h"

namespace game {

static void ShiftDepth(CharacterMovement& character, float z) {
    if (z != 0) character.Owner().SetPosition(character.Owner().Position() + Forward * z);
}

void ForceChokeMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                         CharacterPhysics& physics) {
    SlowMovementMovementState::EnterState(character, input, physics);
    ShiftDepth(character, shiftZPos);
    _grip.attacker = character;
    _grip.height = heightOffGround;
    _grip.preset = damageData;
}

// ---- taking hold

void ForceChokeMovementState::PerformAction(CharacterMovement& character, CharacterPhysics&, int,
                                            const AnimationMessageData*) {
    _potentialCharacters.clear();
    const UnitManager* const units = UnitManager::Find();
    if (!character.Unit() || !units) return;
    const float arm = character.RightHand()->WorldCentreOfMass().x;
    const auto distance = [arm](const Unit& unit) { return std::fabs(unit.Position().x - arm); };
    for (Unit* const unit : units->GetAllEnemiesOnFloorInDirection(*character.Unit(), character.FacingDirection()))
        if (distance(*unit) <= range && !unit->Movement()->IsImmuneToControlEffects())
            _potentialCharacters.emplace_back(*unit);
    // ChokeNext takes from the front, hence nearest first; those equally far keep the order of the
    // unit manager.
    std::stable_sort(_potentialCharacters.begin(), _potentialCharacters.end(),
                     [&](const Ref<Unit>& a, const Ref<Unit>& b) { return distance(*a) < distance(*b); });
    ChokeNext(character);
}

void ForceChokeMovementState::ChokeNext(CharacterMovement& character) {
    // Counted down before anything can fail, so a candidate who is gone or has become immune still
    // uses up a hold. With chokeCount 3, PerformAction takes one at once and RunState tries two
    // more.
    --chokeCount;
    if (_potentialCharacters.empty()) return;
    const Ref<Unit> next = _potentialCharacters.front();
    _potentialCharacters.erase(_potentialCharacters.begin());
    if (next) StartChoking(character, *next);
}

void ForceChokeMovementState::StartChoking(CharacterMovement& character, Unit& unit) {
    CharacterMovement& victim = *unit.Movement();
    // Asked again, because the list may have been made some steps ago and he may have become
    // immune since.
    if (victim.IsImmuneToControlEffects()) return;
    const Vec3 at = unit.Position();
    EffectSoundBankExtenstions::Play(grabSound, at);
    _grip.held.push_back({unit, at.x, 0});
    victim.ForceFacingDirection(SideOf(character.Position().x - at.x));
    victim.AddVelocityToAllBodies(Up * 0.4f);
    AddForceForTime::AddForce(victim.Spine2()->Owner(), Up * 3.0f, 0.3f, /*useVelocityChange*/ true);
    if (chokingMovementState) victim.PlayMovementState(chokingMovementState, /*forceInterrupt*/ true);
    if (strangleLoop && !_grip.loop) {
        _grip.loop = EffectSoundBankExtenstions::Play(strangleLoop, character.Position());
        _grip.loop->SetLooping(true);
    }
    character.HasDealtDamageTo(unit.Health());
}

// ---- while it plays

void ForceChokeMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                       float time) {
    SlowMovementMovementState::RunState(character, input, physics, time);
    // A move with full control ignores the player, except that one with humanProjectiles listens
    // to him after 0.2 seconds.
    if (!takeFullControl || (time > 0.2f && humanProjectiles)) {
        Control(character, input, time);
        // Control may have ended the move or started another, and then the hold is no longer this
        // step's to steer.
        if (character.CurrentMovementState() != this) return;
    }
    if (time > duration) return character.ExitState();
    if (useHand && !_grip.held.empty()) PullHandToNeck(character);
    LevitateGrabbedCharacters(_grip, dealDamageTwice, useHand ? 2 : 1);
    if (chokeCount <= 0 || _potentialCharacters.empty() || _hasLaunchedGrabbedCharacters) return;
    _grabCounter += Time::Delta();
    if (_grabCounter < 0.1f) return;
    // Taking off 0.1 instead of clearing keeps the rest: steps of 0.03 reach 0.12, leave 0.02, and
    // the next grab comes after three steps instead of four.
    _grabCounter -= 0.1f;
    ChokeNext(character);
}

void ForceChokeMovementState::Control(CharacterMovement& character, CharacterInput& input, float time) {
    if (_grip.held.empty() && time > 0.35f && (useHand || chokeCount < 2)) return character.ExitState();
    if (input.PressPrimaryFixedUpdate()) {
        if (humanProjectiles)
            Launch(character, input);
        else
            character.TryAttack(/*forcedInterrupt*/ true);
        return;
    }
    if (humanProjectiles && _potentialCharacters.empty() && _grip.held.empty()) return character.ExitState();
    const bool isSteered = input.HoldingLeft() || input.HoldingRight() || input.HoldingUp() || input.HoldingDown();
    if (input.PressJumpFixedUpdate() || (!humanProjectiles && !useHand && isSteered)) {
        // ExitState compares with duration, so this moves its limits: with 2, letting go at 1.85
        // is past 1.7 but not past 1.9, which drops them without damage.
        duration += 0.1f;  // so that whoever lets go at the last moment still drops them unhurt
        character.ExitState();
    } else if (humanProjectiles && (input.HoldingLeft() || input.HoldingRight())) {
        character.ForceFacingDirection(input.HoldingLeft() ? -1 : 1);
    }
}

void ForceChokeMovementState::PullHandToNeck(const CharacterMovement& character) {
    const Ref<Unit>& first = _grip.held.front().unit;
    const Vec3 hand = character.RightHandEnd()->Position();
    if (first) {
        const Vec3 neck = first->Movement()->Spine2()->Owner().ToWorld(Up * 0.5f);
        const Vec3 pull = Normalized(neck - hand) * Time::Delta();
        // The two pushes act on opposite sides of the hand: they leave a net pull towards the neck
        // and also turn the hand.
        character.RightHand()->AddForceAtLocal(pull * 20.0f, Up, ForceMode::Impulse);
        character.RightHand()->AddForceAtLocal(pull * -10.0f, -Up, ForceMode::Impulse);
    }
    for (Held& held : _grip.held) held.x = hand.x + static_cast<float>(character.FacingDirection()) * 0.12f;
}

// ---- holding them up

void ForceChokeMovementState::Levitate(CharacterMovement& victim, const Held& held, float height, float forceM) {
    const float step = TimeManager::StepOfTimedMoves();
    // Gives back the speed that gravity takes in one step, so that these two bodies do not sink
    // under their own weight.
    for (const Ref<RigidBody>& body : {victim.Torso(), victim.Spine1()})
        body->SetVelocity(body->Velocity() - Up * (Physics::Gravity().y * step));
    victim.Torso()->SetVelocity(victim.Torso()->Velocity() * Braked(4, step));
    victim.Spine1()->SetVelocity(victim.Spine1()->Velocity() * Braked(10, step));
    RigidBody& chest = *victim.Spine2();
    chest.SetVelocity(chest.Velocity() * Braked(30, step));
    const float rise = victim.ExtraHeight() + height - victim.GetHeightOffGround(0);
    // The wanted speed grows with the gap, 26 for each unit: 0.5 too far left asks for 13 to the
    // right, 0.1 too low for 2.6 upwards. The 0 stops drift in depth.
    const Vec3 wanted((held.x - chest.WorldCentreOfMass().x) * 26, std::fabs(rise) > 4 ? 104 : rise * 26, 0);
    ChaseVelocity(chest, wanted, step * 25 * forceM);
}

void ForceChokeMovementState::LevitateGrabbedCharacters(Grip& grip, bool dealsDamage, float forceM) {
    for (Held& held : grip.held) {
        if (!held.unit) continue;
        Levitate(*held.unit->Movement(), held, grip.height, forceM);
        // The time counts on even without damage. Only the step that crosses 0.4 hurts, say from
        // 0.39 to 0.41, so each hold does it at most once.
        const float before = held.time;
        held.time += Time::Step();
        if (dealsDamage && before < 0.4f && held.time >= 0.4f) DealChokingDamage(grip, *held.unit);
    }
}

void ForceChokeMovementState::DealChokingDamage(const Grip& grip, Unit& unit) {
    if (!grip.preset || !grip.attacker || !unit.Health()) return;
    CharacterMovement& attacker = *grip.attacker;
    const DamageData& preset = *grip.preset;
    const int player = preset.isHeroDamage ? attacker.PlayerNumber() : 0;
    const float amount = preset.GetDamage(attacker.DamageBonus(), player);
    Log::Debug("Damage " + TextOf(amount));
    const ComboManager* const combos = ComboManager::Find();
    // A hero's choke needs the combo manager, and without it there is no damage at all; others go
    // on without one.
    if (preset.isHeroDamage && !combos) return;
    const Ref<RigidBody>& chest = unit.Movement()->Spine2();
    Damage damage(attacker.Unit(), amount, preset.damageType, chest, chest->WorldCentreOfMass(), Zero,
                  attacker.RightHand(), 0, grip.preset);
    unit.Health()->TakeDamage(damage);
    attacker.HasDealtDamageTo(unit.Health());
    if (!preset.isHeroDamage) return;
    if (ComboCounter* const combo = combos->Counter(player)) combo->IncreaseComboCount(1);
}

// ---- letting go

void ForceChokeMovementState::Drop(const Grip& grip, bool isHurt) {
    grip.loop->StopAndDestroy();
    Log::Debug("Drop out of air");
    for (const Held& held : grip.held) {
        if (!held.unit) continue;
        if (isHurt)
            DealChokingDamage(grip, *held.unit);
        else
            held.unit->Movement()->HeadBecomeFragile();
        if (held.unit && held.unit->IsAlive()) held.unit->Movement()->TumbleOutOfAir();
    }
}

void ForceChokeMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                        float time) {
    ShiftDepth(character, -shiftZPos);
    SlowMovementMovementState::ExitState(character, input, physics, time);
    if (_hasLaunchedGrabbedCharacters && !useHand) return;
    // With duration 2 and no hand, leaving at 1 strangles them for 1 more second, at 1.7 drops
    // them without damage, and at 1.9 drops them with it. A move with the hand lets go at once.
    if (time > duration - 0.4f || useHand) {
        Drop(_grip, time > duration - 0.2f);
    } else {
        Log::Debug("strangle a while longer");
        CoroutineUtils::StartCoroutine(ContinueStranglingRoutine(_grip, duration - time));
    }
}

Routine ForceChokeMovementState::ContinueStranglingRoutine(Grip grip, float time) {
    // When the attacker goes, the loop ends early and Drop still lets them fall, but
    // DealChokingDamage returns without an attacker, so they take no damage from it.
    while (time > 0 && grip.attacker) {
        time -= TimeManager::StepOfTimedMoves();
        LevitateGrabbedCharacters(grip, /*dealsDamage*/ true, 1);
        co_await NextPhysicsStep();
    }
    Drop(grip, /*isHurt*/ true);
}

void ForceChokeMovementState::Launch(CharacterMovement& character, const CharacterInput& input) {
    // Throws get a lift of 0.33 unless they point almost straight up: right (1, 0) becomes (1,
    // 0.33), down (0, -1) becomes (0, -0.67). With nothing held he throws the way he faces.
    Vec3 direction = Normalized(Vec3(input.HeldDirection(), 0));
    if (direction == Zero)
        direction = {static_cast<float>(character.FacingDirection()), 0.33f, 0};
    else if (direction.y < 0.95f)
        direction.y += 0.33f;
    duration = 0;
    // Must be set before ExitState is called below: in a move without the hand it makes ExitState
    // leave the people to the routine that throws them.
    _hasLaunchedGrabbedCharacters = true;
    character.ForgetAttackPress();
    CoroutineUtils::StartCoroutine(LaunchGrabbedCharacters(_grip, projectileMovementState, direction, launchForce));
    character.ExitState();
}

// The last one taken goes first.
Routine ForceChokeMovementState::LaunchGrabbedCharacters(Grip grip, Ref<CharacterMovementState> flight, Vec3 direction,
                                                         float force) {
    // Starts full, so the first one flies on the first pass and the others follow 0.2 seconds
    // apart, held up meanwhile.
    float counter = 0.2f;
    while (!grip.held.empty() && grip.attacker) {
        counter += TimeManager::StepOfTimedMoves();
        LevitateGrabbedCharacters(grip, /*dealsDamage*/ true, 1);
        if (counter >= 0.2f) {
            counter -= 0.2f;
            if (const Ref<Unit> unit = grip.held.back().unit) {
                CharacterMovement& thrown = *unit->Movement();
                thrown.AddVelocityToAllBodies(direction * (force * 0.7f));
                AddForceForTime::AddForce(thrown.Head()->Owner(), direction * (force * 1.5f), 0.5f,
                                          /*useVelocityChange*/ true);
                if (flight) thrown.PlayMovementState(flight, /*forceInterrupt*/ true);
            }
            // Also removes one who is gone, or the loop would be stuck on him.
            grip.held.pop_back();
        }
        co_await NextPhysicsStep();
    }
    Drop(grip, /*isHurt*/ false);  // nobody is left, unless the attacker is gone
}

}  // namespace game
