/*
 * Picks one of two pictures and texts each time it is enabled: iOS gets its own pair, other
 * platforms the Android one, and a missing image or label is passed over.
 */
#include "game/ui/settings/swap_version.h"

#include "engine/storage/application.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

namespace game {

void SwapVersion::OnEnable() {
    const bool isIos = Application::GetPlatform() == Platform::IOS;
    if (ui::Image* const image = GetComponent<ui::Image>()) image->SetPicture(isIos ? spriteIos : spriteAndroid);
    if (Label* const label = GetComponent<Label>()) label->SetText(isIos ? textIos : textAndroid);
}

}  // namespace game
