/*
 * Turns the reward piles on and off: the static calls go to ObjectsBuilding where there is one,
 * and otherwise to the registered instance's own list.
 */
#include "game/meta/gifts/bonus_reward_piles.h"

#include "game/meta/office/objects_building.h"

namespace game {

void BonusRewardPiles::OnCreate() {
    instance = this;
    HideAll();
}

void BonusRewardPiles::OnDestroy() {
    // A successor may have registered already, and its entry must stay.
    if (instance == this) instance = nullptr;
}

void BonusRewardPiles::Show(int count, bool hammer) {
    if (ObjectsBuilding::Find())
        ObjectsBuilding::Instance()->ShowBonusReward(count, hammer);
    else if (instance)
        instance->ShowPiles(count, hammer);
}

void BonusRewardPiles::Hide() {
    if (ObjectsBuilding::Find())
        ObjectsBuilding::Instance()->HideBonusReward();
    else if (instance)
        instance->HideAll();
}

void BonusRewardPiles::ShowPiles(int count, bool hammer) {
    // A list of five has four coin piles, so a count of 8 lights four. An empty list gives -1, and
    // the loop does not run.
    const int coinPiles = static_cast<int>(listBonusReward.size()) - 1;
    for (int i = 0; i < std::min(count, coinPiles); ++i) listBonusReward[static_cast<size_t>(i)]->SetActive(true);
    if (hammer && !listBonusReward.empty()) listBonusReward.back()->SetActive(true);
}

void BonusRewardPiles::HideAll() {
    for (const Ref<SceneObject>& pile : listBonusReward)
        if (pile) pile->SetActive(false);
}

}  // namespace game
