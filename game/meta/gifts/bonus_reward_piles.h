// The hired hero's wages lie about in the office: a pile of coins for each hour, and one of hammers.
// An office that can be furnished has its own.
#pragma once

#include "game/foundation/known.h"
#include "game/names.h"

namespace game {

class BonusRewardPiles : public Component, public Known<BonusRewardPiles> {
    DESIGNED(BonusRewardPiles, listBonusReward)
public:
    static void Show(int count, bool hammer);
    static void Hide();
    void ShowPiles(int count, bool hammer);
    void HideAll();

    void OnCreate() override;
    void OnDestroy() override;

private:
    std::vector<Ref<SceneObject>> listBonusReward;  // the last is the hammers'
};

}  // namespace game
