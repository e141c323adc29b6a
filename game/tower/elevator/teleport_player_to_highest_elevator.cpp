#include "game/tower/elevator/teleport_player_to_highest_elevator.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/combat/health.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/floor_holder.h"
#include "game/ui/story/victory_screen.h"

namespace game {

void TeleportPlayerToHighestElevator::ReleaseFromGrabs(const CharacterMovement& character) {
    const bool isHero = character.Unit() && character.Unit()->Faction() == FactionType::Hero;
    std::vector<CharacterMovement*> others;
    for (const Collider* const collider : Physics::OverlapSphere(character.Torso()->WorldCentreOfMass(), 1.6f,
                                                                 isHero ? LayerMasks::Enemy : LayerMasks::Player)) {
        CharacterMovement* const other = collider->GetComponentInParents<CharacterMovement>();
        if (other && std::find(others.begin(), others.end(), other) == others.end()) others.push_back(other);
    }
    for (CharacterMovement* const other : others) other->ReleaseGrab(/*forced*/ false);
}

void TeleportPlayerToHighestElevator::OnStart() {
    _checkCounter = Random::Range(0.0f, 0.15f);
    _character = GetComponent<CharacterMovement>();
    _health = GetComponent<Health>();
}

bool TeleportPlayerToHighestElevator::IsLost() const {
    CameraManager* const cameras = CameraManager::Find();
    if (!cameras) return false;
    const Vec3 place = _character->Position();
    const bool isBelow = place.y < cameras->MinY() - 2;
    const bool fallsOutside = !cameras->IsOnScreen(place, 2, 2) && place.y < cameras->MaxY() && _character->IsInAir(6);
    if (!isBelow && !fallsOutside) return false;
    // Beside the tower, but he stands on something or has only just begun to fall.
    const bool isCalm = _character->Torso()->Velocity().y >= -13 && !_character->IsInAir(4);
    return !(cameras->IsOnScreen(place, 100, 2) && isCalm) && Elevator::HasUsedAnElevator();
}

// On its storey he is at home: the other player may be far above, and he on his way to the ladder.
static bool IsAbove(const Elevator& elevator, const CharacterMovement& character) {
    const FloorHolder* const floor = elevator.FloorHolder();
    return (floor ? floor->Base() : elevator.Owner().Position().y) > character.Position().y;
}

// Through a window, and past the one below: he does not fall on, and no way leads back in.
static bool IsBesideTower(Vec3 place) {
    constexpr float wall = 8.3f;
    return std::fabs(place.x) > wall;
}

void TeleportPlayerToHighestElevator::OnFrame() {
    constexpr float patience = 2;  // he may be on his way through
    _secondsOutside = IsBesideTower(_character->Position()) ? _secondsOutside + Time::Delta() : 0;
    _checkCounter += Time::Delta();
    if (_checkCounter < 0.1f) return;
    _checkCounter -= 0.15f;
    if (VictoryScreen::IsRunWon()) return SetEnabled(false);
    if (!_health->IsAlive()) return;  // he may be revived, and be lost after that
    const bool isStranded = _secondsOutside > patience && Elevator::HasUsedAnElevator();
    if (!isStranded && (!IsLost() || !IsAbove(*Elevator::HighestElevator(), *_character))) return;
    ReleaseFromGrabs(*_character);
    Log::Info("Teleport back " + Owner().GetName());
    Elevator::TeleportToHighestElevator(_character.Get());
    _checkCounter -= 2;
}

}  // namespace game
