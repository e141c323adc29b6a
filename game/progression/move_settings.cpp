#include "game/progression/move_settings.h"

#include "engine/storage/settings.h"

namespace game {

static const std::string Key = "Settings__canPlaceMoves";

void MoveSettings::OnStart() {
    _canPlaceMoves = Settings::GetInt(Key) > 0;
    SetMoveSettings();
}

void MoveSettings::CanPlaceMoves() {
    _canPlaceMoves = !_canPlaceMoves;
    Settings::SetInt(Key, _canPlaceMoves ? 1 : 0);
    Settings::Save();
    SetMoveSettings();
}

void MoveSettings::SetMoveSettings() {
    if (_buttonImage) _buttonImage->SetPicture(_canPlaceMoves ? _checkedIcon : _uncheckedIcon);
}

}  // namespace game
