// Dresses the model that it is on as one of the heroes: in a run, in the menu, on the screen where they are chosen.
#pragma once

#include "engine/animation/animator.h"
#include "game/meta/heroes/part_item_manager.h"

namespace game {

class SwitchHeroControl : public Component {
    DESIGNED(SwitchHeroControl, partHero, reward, light, figure)
public:
    static constexpr int CallOrder = -1;  // before his colours look at what he wears

    PartHero partHero;
    PartHeroItem partHeroItem;  // the look that was put on last
    bool isTrial = false;       // it is not the equipped hero's

    void SetHero(int id, bool isTrial, bool isMain);  // equips him, unless it is a trial
    void SetHeroNew(int id);                          // equips him if he is owned
    void SetHeroReward(int id);                       // only the look
    void ReturnHero();                                // a trial is over

    void SetPartHeroItem(int id);
    void SetPartHero(int id);
    static void SetPartHero(const PartInfo& info, const PartInfoItem& item);
    static void SetSkillHero(bool b);  // his moves in the bar, anew

    void OnStart() override;

private:
    void Wear(int id);

    bool reward = false;     // shows the second hero as something to win
    Ref<SceneObject> light;  // switched on with him
    Ref<Animator> figure;    // of a model that only stands there, in the hero's pose
};

}  // namespace game
