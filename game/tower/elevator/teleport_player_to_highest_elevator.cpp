#include "game/tower/elevator/teleport_player_to_highest_elevator.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/combat/health.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/ui/story/victory_screen.h"

namespace game {

void TeleportPlayerToHighestElevator::ReleaseFromGrabs(const CharacterMovement&) {}

void TeleportPlayerToHighestElevator::OnStart() {
    _checkCounter = Random::Range(0.0f, 0.15f);
    _character = GetComponent<CharacterMovement>();
    _health = GetComponent<Health>();
}

bool TeleportPlayerToHighestElevator::IsLost() const {
    if (!CameraManager::HasInstance()) return false;
    const CameraManager& seen = *CameraManager::Instance();
    const Vec3 place = _character->Position();
    const bool isBelow = place.y < seen.MinY() - 2;
    const bool fallsOutside = !seen.IsOnScreen(place, 2, 2) && place.y < seen.MaxY() && _character->IsInAir(6);
    if (!isBelow && !fallsOutside) return false;
    // Beside the tower, but he stands on something or has only just begun to fall.
    const bool isCalm = _character->Torso()->Velocity().y >= -13 && !_character->IsInAir(4);
    return !(seen.IsOnScreen(place, 100, 2) && isCalm) && Elevator::HasUsedAnElevator();
}

void TeleportPlayerToHighestElevator::OnFrame() {
    _checkCounter += Time::Delta();
    if (_checkCounter < 0.1f) return;
    _checkCounter -= 0.15f;
    const bool hasWon = VictoryScreen::HasInstance() && VictoryScreen::Instance()->HasWon();
    if (!_health->IsAlive() || hasWon) return SetEnabled(false);
    if (!IsLost() || Elevator::HighestElevator()->Owner().Position().y <= _character->Position().y) return;
    ReleaseFromGrabs(*_character);
    Log::Info("Teleport back " + Owner().GetName());
    Elevator::TeleportToHighestElevator(_character.Get());
    _checkCounter -= 2;
}

}  // namespace game
