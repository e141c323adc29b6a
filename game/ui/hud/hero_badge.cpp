#include "game/ui/hud/hero_badge.h"

#include "engine/ui/image.h"
#include "game/coop/p2p_mode.h"
#include "game/save/data_manager.h"

namespace game {

Ref<Picture> HeroBadge::Current() {
    const DataManager* const profile = DataManager::Find();
    // A run of two devices knows only the first hero, who may be dressed as another one.
    const int worn = P2PMode::Active ? *P2PMode::LocalSkin : profile ? profile->CurrentHero() : 0;
    const size_t hero = static_cast<size_t>(std::max(worn, 0));
    return profile && hero < profile->listHeroData.size() ? profile->listHeroData[hero].icon : nullptr;
}

void HeroBadge::OnStart() {
    const Ref<Picture> face = Current();
    if (auto* const image = GetComponent<ui::Image>(); image && face) image->SetPicture(face);
}

}  // namespace game
