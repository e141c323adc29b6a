// A mission's row: what is to be done, how far it is, and what it pays.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

struct MissionData;
struct MissionDataQues;

class MissionUI : public Component {
    DESIGNED(MissionUI, icon, iconReward, slideValue, textQues, textTitle, textPercent, textValueReward, textClaim,
             btClaim, claimFrame, spriteLocked, spriteClaim)
    OPERATIONS(MissionUI, Click)
public:
    int index = 0;  // of the profile's missions; the list says it

    const MissionData* data() const;          // none: there is no such mission
    const MissionDataQues* dataQues() const;  // the present step; none: all of them are done
    bool IsClaimable() const;
    std::string ProgressText() const;

    void SetUI();
    void SetUI(int i);  // the row with this number was just claimed: its bar grows anew
    void Click();       // takes the reward
    void ApplyClaimState(bool claimable);

    void OnCreate() override;

private:
    float Progress() const;  // 0 to 1

    Ref<ui::Image> icon, iconReward;
    Ref<ui::Image> slideValue;  // its width is the share that is done
    Ref<Label> textQues, textTitle, textPercent, textValueReward, textClaim;
    Ref<Button> btClaim;
    Ref<SceneObject> claimFrame;             // around a row that pays
    Ref<Picture> spriteLocked, spriteClaim;  // of the button; the second is its own when it is not set
};

}  // namespace game
