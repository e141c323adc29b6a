#include "game/progression/move_settings.h"

#include "engine/storage/settings.h"
#include "game/save/saved_keys.h"

namespace game {

// What was chosen once holds before anybody opens the settings.
void MoveSettings::OnMade(const Component*) {
    _canPlaceMoves = Settings::GetInt(SavedKeys::canPlaceMoves) > 0;
}

void MoveSettings::CanPlaceMoves() {
    _canPlaceMoves = !_canPlaceMoves;
    Settings::SetInt(SavedKeys::canPlaceMoves, _canPlaceMoves ? 1 : 0);
    Settings::SaveMeanwhile();
    SetMoveSettings();
}

void MoveSettings::SetMoveSettings() {
    if (_buttonImage) _buttonImage->SetPicture(_canPlaceMoves ? _checkedIcon : _uncheckedIcon);
}

}  // namespace game
