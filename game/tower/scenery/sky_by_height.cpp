/*
 * Shows the sky that belongs to the highest floor reached, and writes it only when it changes.
 */
#include "game/tower/scenery/sky_by_height.h"

#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"

namespace game {

// It changes with a ride, while the doors are shut.
void SkyByHeight::OnFrame() {
    if (skies.empty() || !DataManager::Find() || !Elevator::HasUsedAnElevator()) return;
    const int floors = 3 * std::max(1, DataManager::Instance()->CountFloor);
    const int floor = Clamp(Elevator::HighestFloor(), 0, floors - 1);
    // With 4 skies and 12 floors, floor 7 gives 28 / 12 = 2; the clamp above keeps the index below
    // the size.
    const size_t sky = skies.size() * static_cast<size_t>(floor) / static_cast<size_t>(floors);
    if (sky == _shown || !skies[sky]) return;
    _shown = sky;
    Environment::Current() = *skies[sky];
}

}  // namespace game
