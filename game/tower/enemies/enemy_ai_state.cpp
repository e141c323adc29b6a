/*
 * Steers one enemy through short-lived states, each with a clock or a direction of its own. Update
 * reads where the target is, sets direction or counters and may ask the AI for the next state;
 * GetInput turns what Update left behind into pressed buttons. Searcher and charger hand over to
 * the attack once in range, and the attack hands back through TransitionToAgressiveState when its
 * delay is over. The helpers on top are shared: SeekGap and LeaveLadder serve both the charger and
 * the one who flees.
 */
#include "game/tower/enemies/enemy_ai_state.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/unit_manager.h"
#include "game/tower/enemies/enemy_ai.h"

namespace game {

static Vec3 ToTarget(const EnemyAI& ai) {
    return ai.TargetUnit()->Position() - ai.Unit()->Position();
}
// The slack is a dead zone, so that he does not turn about while almost level: with 0.5, a dx of
// 0.4 gives 0 and one of -0.7 gives -1.
static float Towards(float dx, float slack) {
    return dx < -slack ? -1.0f : dx > slack ? 1.0f : 0.0f;
}
// Looks straight down, 2.5 deep, from a point ahead on the side he faces; turning about changes
// the answer.
static bool IsFloorAhead(const EnemyAI& ai, float ahead, LayerMask floors) {
    const Vec3 from = ai.Unit()->Position() + Right * (ahead * ai.Unit()->Movement()->FacingDirection());
    return static_cast<bool>(Physics::Raycast(from, -Up, 2.5f, floors));
}
// Down to somebody below: to the gap ahead, and into it.
static bool SeekGap(const EnemyAI& ai, Vec3 way, Vec3& direction) {
    if (way.y >= 0 || ai.Unit()->Movement()->Torso()->Owner().UpAxis().y <= 0.4f) return false;
    // Solid ground five ahead means no gap to seek, and the caller decides. One-way platforms do
    // not count here, but they do in the nearer look below.
    if (IsFloorAhead(ai, 5, LayerMask::Of(Layers::Ground))) return false;
    direction.x = Towards(way.x, 0.5f);
    // With neither ground nor platform just ahead, y = 1 makes GetInput press jump.
    if (!IsFloorAhead(ai, 0.7f, LayerMask::Of(Layers::Ground) | LayerMask::Of(Layers::OneWayPlatform))) direction.y = 1;
    return true;
}
// True means that this frame went into letting go, so the callers press nothing else.
static bool LeaveLadder(const EnemyAI& ai) {
    if (!ai.Unit()->Movement()->IsClimbingLadder()) return false;
    ai.Unit()->Movement()->ExitState();
    return true;
}

void EnemyIdleState::Update(EnemyAI& ai) {
    timer += Time::Delta();
    if (timer < 0.6f) return;
    if (ai.TargetUnit()) return ai.TransitionToAgressiveState();
    // Taking off a random amount spreads the looks: at 0.6 with a draw of 0.5 the timer falls to
    // 0, and the next look comes 0.6 seconds later.
    timer -= 0.1f + Random::Unit();
}

// ---- at the desk

void EnemyWorkingState::Type(const EnemyAI& ai) {
    const float r1 = Random::Unit(), r2 = Random::Unit();
    // The counter must climb over 1 again before the next press. With both draws at 0.5 and a work
    // speed of 1 it loses 0.25, a pause of about a quarter second; a higher speed shortens it.
    _workingCounter -= (0.1f + 0.6f * r1 * r2) / ai.WorkSpeedM();
    (_workCount % 2 ? _leftPressTime : _rightPressTime) = 0.06f + 0.25f * Random::Unit();
    // The parity picks the hand: even counts press right, odd ones left.
    ++_workCount;
    if (ai.Unit()->IsBusyWorking()) return;
    _leftPressTime *= 0.25f;
    _rightPressTime *= 0.25f;
    // Away from work the presses are a quarter as long and the pause grows by at least four
    // seconds at speed 1.
    _workingCounter -= (4 + Random::Unit()) / ai.WorkSpeedM();
}

// A target is judged by distance, whatever his faction. Without one only a neutral worker notices
// anything, and only a hero on his own floor.
bool EnemyWorkingState::Notices(const EnemyAI& ai) const {
    const Vec3 own = ai.Unit()->Position();
    if (ai.TargetUnit()) {
        // At his desk he hears nothing of a fight below; but who has gone past him is to be followed.
        if (ai.Unit()->IsBusyWorking() && ai.TargetUnit()->Floor() < ai.Unit()->Floor()) return false;
        return Distance(ai.TargetUnit()->Position(), own) < 28;
    }
    const Unit* const hero = UnitManager::FindHero();
    return ai.Unit()->Faction() == FactionType::Neutral && hero && hero->Floor() == ai.Unit()->Floor() &&
           Distance(UnitManager::Instance()->GetHeroCenter(), own) < 28;
}

void EnemyWorkingState::Update(EnemyAI& ai) {
    _workingCounter += Time::Delta();
    if (_workingCounter > 1 && _transitionDelay <= 0) Type(ai);
    timer += Time::Delta();
    // Holds only in the frame in which the delay runs out, so he gets up once. Until then he does
    // not type.
    if (_transitionDelay > 0 && (_transitionDelay -= Time::Delta()) <= 0) {
        ai.TryStopWorking();  // he may have heard no press
        if (ai.Unit()->Faction() == FactionType::Neutral)
            ai.TransitionToState(std::make_shared<EnemyIdleState>());  // a worker's way out of work
        else
            ai.TransitionToAgressiveState();
        return ai.LookForEnemy();
    }
    if (timer < 1 || !ai.WillGetUpFromWorking()) return;
    if (!Notices(ai)) {
        timer -= 0.1f + Random::Unit();
        return;
    }
    // One press of primary ends the work, and the longer delay gives it time to take effect. Who
    // is not busy needs no press.
    _primaryOneFrame = ai.Unit()->IsBusyWorking();
    _transitionDelay = _primaryOneFrame ? 0.4f : 0.1f;
    // Keeps the look above from coming round again before the delay is over; otherwise the delay
    // would be set anew in every frame and never run out.
    timer -= 2;
}

// The struct is const but holds references, so what is written here reaches the caller's flags.
// The press times run down only here.
void EnemyWorkingState::GetInput(EnemyAI&, const EnemyButtons& buttons) {
    if (std::exchange(_primaryOneFrame, false)) buttons.primary = true;
    if (_leftPressTime > 0) buttons.left = true, _leftPressTime -= Time::Delta();
    if (_rightPressTime > 0) buttons.right = true, _rightPressTime -= Time::Delta();
}

// ---- on the way to him

void EnemySearcherAIState::Start(EnemyAI& ai) {
    ai.StartUpdatingPath();
}
void EnemySearcherAIState::Exit(EnemyAI& ai) {
    ai.StopUpdatingPath();
}

// Up or down it, and off it where the way leads aside: it may go on past his floor, and he would swing about there.
static Vec3 AlongLadder(Vec3 way) {
    constexpr float drop = 0.7f;  // he may let go this far above where he stands
    // The caller has already added 0.3 to y. A way of (1.2, -0.4) leads off to the right, one of
    // (1.2, -0.9) still down.
    if (way.y <= 0 && way.y > -drop && std::fabs(way.x) > 0.5f) return way.x < 0 ? -Right : Right;
    return way.y < 0 ? -Up : Up;
}

// The way ends a little before or behind him. Who then walked it once more would turn about in every frame.
bool EnemySearcherAIState::GoesStraightAtHim(const EnemyAI& ai) {
    if (!ai.TargetUnit() || ai.Unit()->Movement()->IsClimbingLadder()) return false;
    const Vec3 way = ToTarget(ai);
    if (std::fabs(way.y) > 2.5f) return false;
    direction = Right * Towards(way.x, 0.6f);
    // Left over from the last point, it would make him jump on level ground.
    _isBeforeStep = false;
    return true;
}

void EnemySearcherAIState::Update(EnemyAI& ai) {
    if (!ai.path || ai.path->points.empty() || ai.currentWayPoint < 0) return;
    if (ai.IsTargetInAttackRange()) {
        ai.TransitionToState(std::make_shared<EnemyAttackState>());
        ai.currentWayPoint = 0;
    } else if (ai.currentWayPoint >= static_cast<int>(ai.path->points.size())) {
        if (GoesStraightAtHim(ai)) return;
        // Too far above or below, or on a ladder, he begins the way again at its first point.
        ai.currentWayPoint = 0;
    }
    const std::vector<Vec3>& points = ai.path->points;
    const size_t next = static_cast<size_t>(ai.currentWayPoint);
    // A rise of more than half a unit with a shift aside is a step to jump; straight up at the
    // same x is left to the ladder.
    _isBeforeStep = next > 0 && points[next].y > points[next - 1].y + 0.5f && points[next].x != points[next - 1].x;
    Vec3 way = points[next] - ai.Unit()->Position();
    way.y += 0.3f;
    way.z = 0;
    const float length = Length(way);
    // A way of no length cannot be divided by its length.
    direction = length > 0.00001f ? way / length : Zero;
    bool isThere = length < ai.nextWayPointDistance;
    // On a ladder only the full distance counts as arrival. On foot a point 2 above and a little
    // aside counts too, or he would linger beneath it.
    if (ai.Unit()->Movement()->IsClimbingLadder())
        direction = AlongLadder(way);
    else if (std::fabs(way.y) < 2.5f && std::fabs(way.x) < ai.nextWayPointDistance)
        isThere = true;
    if (isThere) ++ai.currentWayPoint;
}

void EnemySearcherAIState::GetInput(EnemyAI& ai, const EnemyButtons& buttons) {
    if (!ai.TargetUnit()) return;
    if (ai.Unit()->Movement()->IsClimbingLadder()) {
        buttons.down |= direction.y < -0.2f;
        buttons.up |= direction.y > 0.4f;
        // Up wins over sideways, so he does not leave the ladder while he still has to climb.
        if (direction.y > 0.4f) return;
        buttons.left |= direction.x < -0.4f;
        buttons.right |= direction.x > 0.4f;
        return;
    }
    ai.Walk(direction.x, buttons);
    // The direction has length 1 or 0, so 0.5 means a way steeper than 30 degrees.
    buttons.down |= direction.y < -0.5f;
    buttons.up |= direction.y > 0.5f;
    buttons.jump |= _isBeforeStep && ai.Unit()->Movement()->IsTouchingGround();
}

void EnemyChargerAIState::Update(EnemyAI& ai) {
    if (!ai.TargetUnit() || !ai.TargetUnit()->Movement() || !ai.TargetUnit()->Movement()->Torso())
        return ai.TransitionToIdleState();
    const Vec3 way = ToTarget(ai);
    direction = Zero;
    if (std::fabs(way.y) < 3) {
        direction.x = Towards(way.x, 0.5f);
        // Height is left out of this distance; the test above has already kept it under 3.
        if (std::hypot(way.x, way.z) < ai.AttackRange()) ai.TransitionToState(std::make_shared<EnemyAttackState>());
        return;
    }
    if (SeekGap(ai, way, direction)) return;
    const float side = Towards(way.x, 0.5f);
    // With no gap to take he only turns: a target to the right while he faces left gives 1, and
    // once he faces right he stands.
    if (side * static_cast<float>(ai.Unit()->Movement()->FacingDirection()) < 0) direction.x = side;
}

void EnemyChargerAIState::GetInput(EnemyAI& ai, const EnemyButtons& buttons) {
    if (!ai.TargetUnit() || LeaveLadder(ai)) return;
    ai.Walk(direction.x, buttons);
    buttons.jump |= direction.y > 0.3f;
}

// ---- away from him

void EnemyFleeingAIState::Update(EnemyAI& ai) {
    // The default of Infinity stays infinite however much is taken off, so such a flight never
    // ends by time.
    time -= Time::Delta();
    if (time <= 0) {
        ai.ClearEnemyTarget();
        ai.StopFleeingSound();
        ai.TransitionToIdleState();
    }
    if (!ai.TargetUnit()) return ai.AssignNewEnemyTarget(UnitManager::FindHero(), 20);
    const Vec3 way = ToTarget(ai);
    direction = Zero;
    if (std::fabs(way.y) < 3) {
        direction.x = -Towards(way.x, 0.2f);
        return;
    }
    if (SeekGap(ai, way, direction)) return;
    const float side = Towards(way.x, 0.5f);
    if (side * static_cast<float>(ai.Unit()->Movement()->FacingDirection()) < 0) direction.x = -side;
}

void EnemyFleeingAIState::GetInput(EnemyAI& ai, const EnemyButtons& buttons) {
    if (!ai.TargetUnit() || LeaveLadder(ai)) return;
    buttons.left |= direction.x < -0.1f;
    buttons.right |= direction.x > 0.1f;
    buttons.jump |= direction.y > 0.3f;
}

// ---- the blow

void EnemyAttackState::Start(EnemyAI& ai) {
    ai.StopUpdatingPath();
}
// The clock starts with the state, not with the blow, so time spent on turning counts towards the
// delay.
void EnemyAttackState::Update(EnemyAI& ai) {
    timer += Time::Delta();
    if (timer > ai.AttackDelay()) ai.TransitionToAgressiveState();
}
void EnemyAttackState::GetInput(EnemyAI& ai, const EnemyButtons& buttons) {
    if (hasPunched || !ai.TargetUnit()) return;
    const float way = ToTarget(ai).x;
    // Facing away, he first presses towards the target and strikes in a later frame. hasPunched
    // then allows no second blow in this state.
    if (ai.Unit()->Movement()->FacingDirection() != SideOf(way)) {
        (way > 0 ? buttons.right : buttons.left) = true;
        return;
    }
    buttons.primary = true;
    hasPunched = true;
}

}  // namespace game
