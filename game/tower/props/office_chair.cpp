/*
 * Rolls a chair up to its table or out from it, by forces spread over several physics steps.
 * TryEnterTable and TryExitTable only start a timer, and each clears the other's, so one direction
 * is active at a time. OnPhysicsStep runs that timer down and pushes. Without a table nothing
 * rolls, and the chair can be sat on whichever way it faces.
 */
#include "game/tower/props/office_chair.h"

#include "engine/core/time.h"
#include "game/character/forces/body_forces.h"
#include "game/tower/props/office_table.h"

namespace game {

// True within a quarter turn to either side; callers must have checked that there is a table.
bool OfficeChair::LooksLikeAtTable() const {
    return Dot(Owner().ForwardAxis(), _table->ChairForward()) > 0;
}

bool OfficeChair::CanSitBeSatOn() const {
    return !_table || LooksLikeAtTable();
}

bool OfficeChair::MayRoll(bool forced) const {
    return _table && (forced || (LooksLikeAtTable() && Distance(Owner().Position(), _table->ChairPosition()) < 1.7f));
}

void OfficeChair::TryEnterTable(bool forced) {
    if (!MayRoll(forced)) return;
    _enterTableTime = 3.5f;
    _exitTableTime = 0;
}

void OfficeChair::TryExitTable(bool forced) {
    if (!MayRoll(forced)) return;
    _exitTableTime = 0.6f;
    _enterTableTime = 0;
}

void OfficeChair::Stop() {
    _enterTableTime = _exitTableTime = 0;
}

void OfficeChair::OnPhysicsStep() {
    RigidBody* const body = Body();
    if (!body || !_table || (_enterTableTime <= 0 && _exitTableTime <= 0)) return;
    const float step = Time::Delta();
    float& left = _enterTableTime > 0 ? _enterTableTime : _exitTableTime;
    left -= step;
    // The timer is told by its address, since its value may just have dropped to zero in the last
    // step.
    if (&left == &_enterTableTime)
        RollIn(*body, step);
    else
        RollOut(*body, step);
    body->SetVelocity(body->Velocity() * Braked(9, step) * (left <= 0 ? 0.5f : 1.0f));
}

// Equal and opposite pushes at opposite ends cancel as a shift, so the chair only turns.
static void Turn(RigidBody& body, Vec3 localLever, Vec3 push) {
    body.AddForceAtLocal(push, localLever, ForceMode::VelocityChange);
    body.AddForceAtLocal(-push, -localLever, ForceMode::VelocityChange);
}

void OfficeChair::RollIn(RigidBody& body, float step) {
    // With one second left the push is half as strong.
    const float push = Clamp01(_enterTableTime * 0.5f) * step * _slideForce;  // weaker in the last two seconds
    body.AddForce((_table->ChairPosition() - Owner().Position()) * (push * 3), ForceMode::VelocityChange);
    // The first pair turns the front the table's way, the second keeps the chair upright.
    Turn(body, Forward, _table->ChairForward() * push);
    Turn(body, Up, Up * push);
}

// Its front is drawn to a point one unit behind its place, out from under the desk.
void OfficeChair::RollOut(RigidBody& body, float step) const {
    const Vec3 ahead = _table->ChairForward();
    const float push = step * _slideForce;
    body.AddForceAtLocal((_table->ChairPosition() - ahead - Owner().Position()) * push, Forward,
                         ForceMode::VelocityChange);
    body.AddForceAtLocal(-ahead * push, -Forward, ForceMode::VelocityChange);
}

}  // namespace game
