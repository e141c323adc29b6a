// What somebody presses who wants to get up the tower: blows at whoever is on his floor, then the way through an open
// golden door, up the ladder and into the elevator.
#pragma once

#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/elevator/promotion_door.h"
#include "game/tower/props/ladder.h"
#include "tests/game/app/played.h"

namespace tests {

struct Steering {
    int side = 0, up = 0;  // -1 to the left, and down
    bool jumps = false, strikes = false, uses = false;
};

class WayUp {
public:
    float idle = 0;  // seconds without an enemy

    Steering Next(const game::Unit& hero) {
        if (!hero.Movement()->IsClimbingLadder()) {
            const game::Unit* const enemy = game::UnitManager::Instance()->FindNearestEnemyUnit(hero, 0, hero.Floor());
            if (enemy) idle = 0;
            if (const game::Unit* const other = enemy ? enemy : NearestOther(hero)) return Strike(hero, *other);
        }
        idle += Played::FrameTime;
        return GoOn(hero);
    }

    static Steering Strike(const game::Unit& hero, const game::Unit& other) {
        const float way = other.X() - hero.X();
        const bool isNear = std::fabs(way) < 1.1f;
        const bool looksAway = hero.Movement()->FacingDirection() * way < 0;
        return {.side = isNear && !looksAway ? 0
                        : way < 0            ? -1
                                             : 1,
                .strikes = isNear && engine::Time::Frame() % 12 < 4};
    }

    static Steering WalkTo(const game::Unit& hero, float x) {
        const float way = x - hero.X();
        const bool isStuck = std::fabs(way) > 0.5f && std::fabs(hero.Movement()->Torso()->Velocity().x) < 0.3f;
        return {.side = std::fabs(way) < 0.15f ? 0
                        : way < 0              ? -1
                                               : 1,
                .jumps = isStuck && engine::Time::Frame() % 150 < 12,  // over what he cannot break
                .strikes = isStuck && engine::Time::Frame() % 30 < 4};
    }

private:
    // Bystanders who came to help him, or somebody who works on: they keep the elevator shut as well.
    static const game::Unit* NearestOther(const game::Unit& hero) {
        const auto distance = [&](const game::Unit& other) { return std::fabs(other.X() - hero.X()); };
        const game::Unit* nearest = nullptr;
        for (const game::Unit* const other :
             game::UnitManager::Instance()->GetAllOtherUnitsOnFloor(hero.Floor(), &hero, /*includeDead*/ false))
            if (other->Faction() != game::FactionType::Hero && (!nearest || distance(*other) < distance(*nearest)))
                nearest = other;
        return nearest;
    }

    Steering GoOn(const game::Unit& hero) const {
        const float feet = hero.Position().y - 0.8f;
        const auto isHere = [=](float floor) {  // not while he still climbs up to it: he would jump off the ladder
            return feet > floor - 0.5f && feet < floor + 2.2f;
        };
        const bool isWayShut = idle > 8 && HasLeftSomething(hero);  // then he goes back for it
        for (const game::PromotionDoor* const door : engine::Scenes::FindAll<game::PromotionDoor>())
            if (door->IsOpen() && isHere(door->Owner().Position().y))
                return WalkTo(hero, game::CameraManager::Instance()->InFrontOf(door->Owner().Position()).x);
        for (const game::ElevatorEnterTrigger* const car : engine::Scenes::FindAll<game::ElevatorEnterTrigger>())
            if (car->Owner().IsActiveInHierarchy() && isHere(car->Owner().Position().y - 0.9f)) {
                Steering in = WalkTo(hero, car->Owner().Position().x);
                in.uses = engine::Time::Frame() % 20 < 3;
                return in;
            }
        for (const game::Ladder* const ladder : engine::Scenes::FindAll<game::Ladder>()) {
            const engine::PathLadder way = ladder->GetPathLadder();
            const bool isClimbing = hero.Movement()->IsClimbingLadder();
            const bool isOnIt = isClimbing && std::fabs(way.x - hero.X()) < 0.5f;
            const float least = isWayShut && !isOnIt ? way.bottom + 0.5f : way.bottom - 0.5f;
            if (!ladder->Owner().IsActiveInHierarchy() || feet < least || feet > way.top + (isWayShut ? 1 : -0.5f))
                continue;
            if (isClimbing || std::fabs(way.x - hero.X()) < 0.25f) return {.up = isWayShut ? -1 : 1};
            return WalkTo(hero, way.x);
        }
        return {};
    }
    // Somebody or an open promotion, on the floors of this level below him: both keep the way up shut.
    static bool HasLeftSomething(const game::Unit& hero) {
        const int top = hero.Floor();
        for (const game::PromotionDoor* const door : engine::Scenes::FindAll<game::PromotionDoor>())
            if (door->IsOpen() && door->Owner().Position().y < hero.Position().y - 2) return true;
        return game::UnitManager::Instance()->NumberOfOthersOnFloor(top - top % 3, top % 3 + 1,
                                                                    game::FactionType::Hero) > 0;
    }
};

}  // namespace tests
