// A thing in the office's shop: to be bought, or to be put in the place of what stands there.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

struct BuildingData;
struct OfficeData;

class OfficeUI : public Component {
    DESIGNED(OfficeUI, index, bg, icon, textNoti, textName, textStatus, textCoin, textHammer, textBonus)
    OPERATIONS(OfficeUI, Onlick)
public:
    void Onlick();

    void OnCreate() override;

private:
    const BuildingData& Group() const;
    void SetupUI();
    void RefreshBonusText(int state);
    void EnsureBonusText();
    static void ConfirmBuy(int group, int item);
    static void ShowBought(int group, int item);

    int index = 0;  // of the group that is shown
    Ref<ui::Image> bg, icon;
    Ref<Label> textNoti;              // it stands in the office
    Ref<Label> textName, textStatus;  // the second stands on a badge
    Ref<Label> textCoin, textHammer;  // likewise
    Ref<Label> textBonus;             // what it brings; made when it is first needed
};

}  // namespace game
