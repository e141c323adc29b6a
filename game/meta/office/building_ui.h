// The button that floats over the room that is being built: a hammer a tap. Only the present one can be seen.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

struct BuildingData;
struct OfficeObj;

class BuildingUI : public Component {
    DESIGNED(BuildingUI, bg, icon, line, text)
    OPERATIONS(BuildingUI, OnClick)
public:
    int index = 0;  // of the group; the building manager says it

    const BuildingData& data() const;
    const OfficeObj& obj() const;

    void OnClick();
    void EffectBt();  // shows the step that was taken, and the room when it was the last one
    void EffectBuilding(int i, bool confetti);
    static void EffectBuildingNoUI(int group, int i, bool confetti);  // of a group without a button
    static void FireItemConfetti(const SceneObject& item);

    void OnStart() override;

private:
    void SetupUI();
    void SetShown(bool isShown);
    void ShowProgress();
    static void ShowBuilt(int group, int i, bool confetti, Ref<BuildingUI> button);
    static void FlyReward(Vec3 from);
    Button* Tapped() const { return GetComponent<Button>(); }

    Ref<ui::Image> bg;  // on the same object
    Ref<ui::Image> icon;
    Ref<ui::Image> line;  // fills with the steps
    Ref<Label> text;

    bool _isHitByKeys = false;  // the last step
};

}  // namespace game
