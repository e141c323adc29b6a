/*
 * Swaps an element between its designed place and an upright one whenever the screen's shape
 * changes; a square screen counts as wide.
 */
#include "game/ui/hud/upright_place.h"

#include "engine/window/screen.h"

namespace game {

void UprightPlace::OnCreate() {
    _rect = GetComponent<RectTransform>();
    _position = _rect->AnchoredPosition();
    _size = _rect->SizeDelta();
    // Applied at once, so an upright start doesn't show the wide layout first.
    OnFrame();
}

void UprightPlace::OnFrame() {
    const Vec2Int screen = Screen::Size();
    const bool isUpright = screen.y > screen.x;
    if (isUpright == std::exchange(_isUpright, isUpright)) return;
    _rect->SetSizeDelta(isUpright && size != Vec2(0, 0) ? size : _size);
    _rect->SetAnchoredPosition(isUpright ? position : _position);
}

}  // namespace game
