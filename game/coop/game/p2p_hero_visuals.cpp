#include "game/coop/game/p2p_hero_visuals.h"

#include "game/save/data_manager.h"

namespace game {

int P2PHeroVisuals::EquippedSkin() {
    const DataManager* const profile = DataManager::Find();
    if (!profile) return 0;
    const int hero = profile->CurrentHero();
    const std::vector<HeroData>& heroes = profile->listHeroData;
    const bool isOwned =
        hero >= 0 && static_cast<size_t>(hero) < heroes.size() && heroes[static_cast<size_t>(hero)].Status() == 1;
    return isOwned ? hero : 0;
}

void P2PHeroVisuals::Apply(SceneObject&, int) {}
void P2PHeroVisuals::CopyLook(SceneObject&, SceneObject&) {}
void P2PHeroVisuals::ApplySkin(SceneObject&, SceneObject&, int) {}

}  // namespace game
