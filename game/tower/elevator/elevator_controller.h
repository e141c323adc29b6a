// Keeps the way up. It opens the next elevator when nobody is left on the floors below it, shuts it while a promotion
// waits, and calls the extra wave of a player who wants more enemies.
//
// IsWayUpFree says when it opens; EnemySpawner holds it back for a wave that it has just called. Once it is open, a
// hero may step in after the seconds that OpenWayUp hands to DataManager::DelayElevator.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class Elevator;
class FloorHolder;
class Unit;

class ElevatorController : public SingletonBehaviour<ElevatorController> {
    DESIGNED(ElevatorController)
public:
    static constexpr int CallOrder = 20;  // after the fighters and the doors have moved

    void DelayOpenElevatorUntil(double time) { _delayOpenElevatorUntil = time; }  // game time

    void OnFrame() override;

private:
    void FindFloors();
    void CloseDoorsOutOfReach();
    void ConsiderBonusWave();
    void ForgetOpenElevator(bool mayOpen);
    bool IsWayUpFree() const;
    void OpenWayUp();

    Ref<Unit> _hero;
    Ref<FloorHolder> _currentFloor;                // of the hero; never below the highest elevator reached
    Ref<FloorHolder> _highestFloorBeforeElevator;  // whose elevator is the way up
    Ref<Elevator> _currentlyOpenElevator;
    double _delayOpenElevatorUntil = 0;
};

}  // namespace game
