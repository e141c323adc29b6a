#include "game/progression/move_settings.h"

#include "engine/storage/settings.h"
#include "game/save/saved_keys.h"

namespace game {

void MoveSettings::OnStart() {
    _canPlaceMoves = Settings::GetInt(SavedKeys::canPlaceMoves) > 0;
    SetMoveSettings();
}

void MoveSettings::CanPlaceMoves() {
    _canPlaceMoves = !_canPlaceMoves;
    Settings::SetInt(SavedKeys::canPlaceMoves, _canPlaceMoves ? 1 : 0);
    Settings::Save();
    SetMoveSettings();
}

void MoveSettings::SetMoveSettings() {
    if (_buttonImage) _buttonImage->SetPicture(_canPlaceMoves ? _checkedIcon : _uncheckedIcon);
}

}  // namespace game
