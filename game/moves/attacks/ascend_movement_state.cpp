/*
 * Runs a move in which a character shoots up, hovers, calls workers and comes down again. Messages
 * from the clip drive PerformAction: the first launches him, later ones call staff. RunState
 * meanwhile steers the torso each frame, first holding a height and then, in the last two seconds,
 * sinking. Gravity is switched off at the launch and comes back in ExitState, so the move has to
 * end through there.
 */
#include "game/moves/attacks/ascend_movement_state.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/add_torque_for_time.h"
#include "game/character/forces/body_forces.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/extensions/text_of.h"
#include "game/moves/clips/animation_message_data.h"
#include "game/moves/clips/play_animation.h"

namespace game {

void AscendMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    Log::Debug("EnterState ascend");
    CharacterMovementState::EnterState(character, input, physics);
}

// The data's size is the number of workers to call. It is ignored on the launching message, and a
// later message without data does nothing.
void AscendMovementState::PerformAction(CharacterMovement& character, CharacterPhysics&, int,
                                        const AnimationMessageData* data) {
    Log::Debug(std::string("Perform action ascend ") + (_hasBlastedOff ? "True" : "False"));
    if (_hasBlastedOff) {
        if (data) CallStaff(character, static_cast<int>(data->size));
        return;
    }
    character.ApplyGravityToAllBodies(false);
    RigidBody& torso = *character.Torso();
    // Sideways speed drops to 40 percent, for example from 5 to 2, while the vertical speed is
    // replaced outright by blastOffSpeed.
    const Vec3 v = torso.Velocity() * 0.4f;
    torso.SetVelocity({v.x, blastOffSpeed, v.z});
    _hasBlastedOff = true;
}

// ---- his staff

float AscendMovementState::HeightOffGround(const CharacterMovement& character) {
    // The lowest of three readings counts, so the highest ground among them decides.
    return std::min(
        {character.GetHeightOffGround(0), character.GetHeightOffGround(10), character.GetHeightOffGround(-10)});
}

void AscendMovementState::CallStaff(CharacterMovement& character, int count) const {
    // Works out to 2 below the measured ground: with the torso at 12 and a height of 9, the
    // workers start at 1.
    const float y = character.Torso()->Owner().Position().y - (HeightOffGround(character) + 2);
    for (int i = 0; i < count; ++i) {
        // Spreads the workers evenly from -7 to 7: three of them stand at -7, 0 and 7. A single
        // one stands at 0, which also avoids dividing by zero.
        const float x = count > 1 ? 14 / static_cast<float>(count - 1) * static_cast<float>(i) - 7 : 0;
        Log::Debug(TextOf(static_cast<float>(Time::Now())) + " Spawn Enemy! " + TextOf(x));
        if (enemyPrefab && P2PMode::CanSpawnEnemies()) CallWorker({x, y, 7});
    }
}

// Sends one worker up out of the ground. The copy is reported to P2PGame before anything else,
// even if it turns out to have no CharacterMovement. The spin is drawn from -4 to 4 and the lift
// from 1 to 3, so that workers called together do not move alike.
void AscendMovementState::CallWorker(Vec3 position) const {
    SceneObject& copy = enemyPrefab->Copy({.position = position});
    P2PGame::OnEnemySpawned(copy, *enemyPrefab);
    auto* const worker = copy.GetComponent<CharacterMovement>();
    if (!worker) return;
    worker->ApplyGravityToAllBodies(false);
    worker->Owner().AddComponent<game::PlayAnimation>().Setup(humanProjectileState);
    SceneObject& torso = worker->Torso()->Owner();
    const float spin = Random::Unit();
    AddTorqueForTime::AddTorque(torso, SnapAxis::Z, 8 * spin - 4, 0.2f, 0.06f);
    const float lift = Random::Unit();
    AddForceForTime::AddForce(torso, Up * (2 * lift + 1), 0.5f, /*useVelocityChange*/ true).delay = 0.04f;
    if (worker->Health()) worker->Health()->SetCurrentHealth(6);
}

// ---- in the air

void AscendMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics& physics,
                                   float time) {
    RigidBody& torso = *character.Torso();
    if (time < 0.3f) torso.SetVelocity(torso.Velocity() * Braked(slowAmount, Time::Delta()));
    const bool isDead = character.Health() && !character.Health()->IsAlive();
    // A dead character leaves the move after 0.1 seconds instead of waiting for its full time. The
    // return matters: nothing below may steer the torso once the state has been left.
    if (time > ascendencyTime || (isDead && time > 0.1f)) {
        Log::Debug("Exit ascend state");
        character.ExitState();
        return;
    }
    // With an ascendencyTime of 10 he hovers until 8 and sinks from 8 to 10.
    if (time < ascendencyTime - 2) {
        Hover(character, physics, time);
    } else {
        ChaseVelocityUp(torso, -10, 4 * Time::Delta());
        physics.SetArmsJointForces(0.13f);
    }
    StayCentral(character);
    ChaseVelocityX(torso, 0, 5 * Time::Delta());
    FaceHero(character);
}

// Chooses a vertical speed to aim for and how hard to pull towards it. With an ascendHeight of 10:
// rising faster than 5 above 6.6 is braked to 0; otherwise below 7 he is driven up at 5, from 7 to
// 10 at 3 once a second has passed, and above 10.4 down at 5. In between, a weak pull towards 0
// holds him. The braking case must be tested first, as it overlaps the next two.
void AscendMovementState::Hover(CharacterMovement& character, CharacterPhysics& physics, float time) {
    RigidBody& torso = *character.Torso();
    const float height = HeightOffGround(character);
    float speed = 0, strength = 2;
    if (height > 0.66f * ascendHeight && torso.Velocity().y > 5) {
        strength = 9;
        // The joint forces are set just once, the first time he is braked near the top.
        if (!_hasRisen) {
            physics.SetSpineJointForces(1);
            physics.SetArmsJointForces(1);
            physics.SetLegJointForces(0.4f);
            _hasRisen = true;
        }
    } else if (height < ascendHeight - 3) {
        speed = 5, strength = 9;
    } else if (time > 1 && height < ascendHeight) {
        speed = 3, strength = 5;
    } else if (height > ascendHeight + 0.4f) {
        speed = -5, strength = 10;
    }
    ChaseVelocityUp(torso, speed, strength * Time::Delta());
}

// Leaves him alone within 3 of the middle. At x = 5, moving outwards faster than 2 is braked, and
// then he is drawn back at 0.6 of his run speed; at -5 the signs are reversed.
void AscendMovementState::StayCentral(CharacterMovement& character) {
    RigidBody& torso = *character.Torso();
    const float x = torso.WorldCentreOfMass().x;
    if (std::fabs(x) <= 3) return;
    const float side = static_cast<float>(SideOf(x));
    if (torso.Velocity().x * side > 2) torso.SetVelocity(torso.Velocity() * Braked(30, Time::Delta()));
    ChaseVelocityX(torso, -0.6f * character.RunSpeed() * side, 9 * Time::Delta());
}

void AscendMovementState::FaceHero(CharacterMovement& character) {
    const Unit* const hero = UnitManager::FindHero();
    if (!hero || !character.Unit() || character.Unit()->Faction() != FactionType::Enemy) return;
    const float way = hero->Position().x - character.Position().x;
    // Within a distance of 1 he keeps his direction, so he does not flip to and fro above the
    // hero.
    if (std::fabs(way) > 1) character.ForceFacingDirection(SideOf(way));
}

void AscendMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                    float time) {
    // Undoes what the launch switched off; without it his bodies would go on floating after the
    // move.
    character.ApplyGravityToAllBodies(true);
    character.SetStunTime(0.6f);
    CharacterMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
