/*
 * Links a hero to the sign of his player number and, each frame, shows that sign under him while
 * he is below the camera's lower limit. OnStart finds the pair; without a hero, sign or camera
 * manager OnFrame leaves everything as it is.
 */
#include "game/ui/hud/off_screen_indicators.h"

#include "game/character/character_movement.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/player_manager.h"
#include "game/ui/hud/player_indicators.h"

namespace game {

void OffScreenIndicators::OnStart() {
    // Without any signs in the scene only this component goes, not the hero.
    if (!PlayerIndicators::HasInstance()) return Destroy(this);
    _character = GetComponent<CharacterMovement>();
    const std::vector<Ref<RectTransform>>& all = PlayerIndicators::Instance()->indicators;
    const int player = _character ? _character->PlayerNumber() : -1;
    if (player >= 0 && player < static_cast<int>(all.size())) _playerIndicator = all[static_cast<size_t>(player)];
}

void OffScreenIndicators::OnFrame() {
    CameraManager* const cameras = CameraManager::Find();
    if (!_character || !_playerIndicator || !cameras) return;
    if (DataManager::Instance() && DataManager::Instance()->currentScence == CurrentScence::Menu) return;
    const Vec3 place = _character->Position();
    const PlayerManager* const players = PlayerManager::Find();
    // The margin of 0.5 keeps the sign away from a hero just at the limit; a player alone gets
    // none.
    const bool isLost =
        place.y < cameras->MinY() - 0.5f && players && players->players.size() > 1 && cameras->MainCamera();
    SceneObject& sign = _playerIndicator->Owner();
    sign.SetActive(isLost);
    // The sign's canvas covers the screen, where places are pixels.
    if (isLost) sign.SetPosition({cameras->MainCamera()->WorldToScreen(place).x, sign.Position().y, 0});
}

}  // namespace game
