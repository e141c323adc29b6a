#include "game/ui/hud/hero_badge.h"

#include "engine/ui/image.h"
#include "game/save/data_manager.h"

namespace game {

Ref<Picture> HeroBadge::Current() {
    const DataManager* const profile = DataManager::Find();
    const size_t hero = profile ? static_cast<size_t>(std::max(profile->CurrentHero(), 0)) : 0;
    return profile && hero < profile->listHeroData.size() ? profile->listHeroData[hero].icon : nullptr;
}

void HeroBadge::OnStart() {
    const Ref<Picture> face = Current();
    if (auto* const image = GetComponent<ui::Image>(); image && face) image->SetPicture(face);
}

}  // namespace game
