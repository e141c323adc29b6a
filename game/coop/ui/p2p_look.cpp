/*
 * Dresses an object in the shared co-op style when it is created: font, panel picture and button
 * pictures come from P2PConfig. Whatever the object or the config lacks is passed over and keeps
 * its designed look.
 */
#include "game/coop/ui/p2p_look.h"

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/coop/game/p2p_config.h"

namespace game {

void P2PLook::OnCreate() {
    const P2PConfig* const config = P2PConfig::Find();
    if (!config) return;
    if (Label* const label = GetComponent<Label>(); label && config->font) label->SetFont(config->font);
    if (ui::Image* const panel = GetComponent<ui::Image>(); panel && config->panelSprite) {
        panel->SetPicture(config->panelSprite);
        panel->SetColour({});
    }
    const StatePictures& pictures = isPrimary ? config->primaryButtonSprite : config->secondaryButtonSprite;
    if (Button* const button = GetComponent<Button>(); button && pictures.normal) {
        // The colour is reset only together with new pictures, so a designed tint does not stain
        // them.
        button->SetPictures(pictures);
        button->GetGraphic()->SetColour({});
    }
}

}  // namespace game
