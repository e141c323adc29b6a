#include "game/coop/game/p2p_things.h"

#include <cmath>

#include "engine/core/time.h"
#include "engine/physics/joint.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/game/p2p_pose.h"
#include "game/coop/p2p_mode.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

static bool IsLoose(const RigidBody& body) {
    const SceneObject* const holder = body.Owner().Parent();  // a lid goes with its chest, pieces with what they were
    return !body.GetComponentInParents<Unit>() && !(holder && holder->GetComponentInParents<RigidBody>());
}

void P2PThings::Thing::GoTo(Vec3 there, Quat turned) {
    place = there;
    turn = turned;
    isOnItsWay = true;
    settled = 0;
}

void P2PThings::Register(const FloorHolder& floor, int floorListIndex) {
    constexpr int MostIds = 65536;  // that a message has room for
    std::erase_if(_things, [](const auto& one) { return !one.second.body; });
    int id = FirstId + floorListIndex * PerFloor;
    const int end = std::min(id + PerFloor, MostIds);
    for (RigidBody* const body : floor.GetComponentsInChildren<RigidBody>(/*includeInactive*/ true)) {
        if (!IsLoose(*body)) continue;
        if (id >= end) return;
        _things[id++] = {*body, body->Owner().Position(), body->Owner().Rotation(), P2PMode::IsHost,
                         body->GetComponent<Joint>() != nullptr};
    }
}

// Who stands nearest pushes it, and his device knows best where to.
static bool IsPushedHere(Vec3 place, bool before) {
    constexpr float Reach = 1.5f;
    const UnitManager* const units = UnitManager::Find();
    float nearest = Reach;
    bool isHere = before;  // it rolls on by itself
    for (size_t i = 0; units && i < units->allUnits.size(); ++i) {
        const Unit* const unit = units->allUnits[i].Get();
        if (!unit || !unit->Health() || Distance(unit->Position(), place) >= nearest) continue;
        nearest = Distance(unit->Position(), place);
        isHere = !unit->Health()->IsPuppetUnit();
    }
    return isHere;
}

// Or whether it turns back, as what hangs does again and again: that is told, too, but nobody else corrects it.
bool P2PThings::Thing::HasComeToRest() {
    constexpr float Far = 0.1f, Slow = 0.2f;
    constexpr float Swing = 0.25f;  // seconds: what hangs is never still for so long
    const Vec3 here = body->Owner().Position();
    const bool isFree = !body->IsKinematic(), isAway = Distance(here, place) >= Far;
    const bool isMoving = isFree && Length(body->Velocity()) > Slow;
    const bool hasStopped = still == 0 && !isMoving;
    still = isMoving ? 0 : still + P2PGame::PoseInterval;
    const bool hasCrept = isFree && isAway && !isOnItsWay && still > Swing;  // somebody leans on it
    if (isMoving || hasCrept) isOurs = IsPushedHere(here, isOurs);
    const bool hasTurned = std::fabs(glm::dot(body->Owner().Rotation(), turn)) <= 0.99f;
    return hasCrept || (hasStopped && (isAway ? isOurs : hasTurned));
}

void P2PThings::Tell(P2PSession& session) {
    for (auto& [id, thing] : _things) {
        if (!thing.body || !thing.body->Owner().IsActiveInHierarchy() || !thing.HasComeToRest()) continue;
        if (!thing.isOurs) {
            thing.GoTo(thing.place, thing.turn);  // over there it may not have moved at all
            continue;
        }
        thing.place = thing.body->Owner().Position();
        thing.turn = thing.body->Owner().Rotation();
        P2PWriter& writer = session.Begin(P2PProtocol::Poses);
        writer.WriteByte(1);  // of them
        P2PPose{.id = id, .isAlive = true, .place = thing.place, .bodies = {{Zero, thing.turn}}}.Write(writer);
        session.End(/*urgent*/ false);
    }
}

void P2PThings::Hear(const P2PPose& pose) {
    constexpr float Wall = 8;  // of a floor, from its middle; nothing stands deeper in it, either
    constexpr float Storey = FloorHolder::StoreyHeight;
    const Vec3 place = pose.place;
    const auto found = _things.find(pose.id);
    if (found == _things.end() || pose.bodies.size() != 1 || !found->second.body || !IsSound(place)) return;
    Thing& thing = found->second;
    const float climb = place.y - thing.body->Owner().Position().y;
    const bool isNear = climb < 0.5f * Storey && climb > -1.5f * Storey;  // it may have fallen through a hatch
    if (std::fabs(place.x) > Wall || std::fabs(place.z) > Wall || !isNear) return;
    thing.isOurs = false;
    thing.GoTo(place, pose.bodies.front().turn);
}

void P2PThings::Follow(Vec3 hero) {
    constexpr float Room = 1.2f;  // that he needs
    constexpr float Settles = 1;  // seconds: somebody may still push it here
    for (auto& [id, thing] : _things) {
        if (!thing.isOnItsWay || !thing.body) continue;
        SceneObject& object = thing.body->Owner();
        if (Distance(hero, thing.place) < Room || Distance(hero, object.Position()) < Room) continue;
        const float t = Clamp01(1 - std::exp(-10 * Time::UnscaledDelta()));
        object.SetPlace(Lerp(object.Position(), thing.place, t), Slerp(object.Rotation(), thing.turn, t));
        thing.body->SetVelocity(Zero);
        const float left = Distance(object.Position(), thing.place);
        thing.settled = left < 0.02f ? thing.settled + Time::UnscaledDelta() : 0;
        if (thing.hangs ? left < 0.1f : thing.settled > Settles) thing.isOnItsWay = false;
    }
}

}  // namespace game
