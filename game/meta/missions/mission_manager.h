// The list of missions in the menu, and the badge that says that one of them pays. It watches also while the list is
// closed, so it stands beside the window, not on it.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "game/foundation/known.h"
#include "game/names.h"

namespace game {

class MissionUI;

class MissionManager : public Component, public Known<MissionManager> {  // none outside the menu
    DESIGNED(MissionManager, popup, listUI, contentListUI, coin, hammer, pointNoti, scrollRect)
    OPERATIONS(MissionManager, Show)
public:
    static constexpr int CallOrder = -10;  // numbers the rows before they draw themselves

    Ref<Picture> coin, hammer;  // kinds of reward

    void Show(bool b);  // what can be claimed stands first

    void OnCreate() override;
    void OnFrame() override;

private:
    void SortRows();

    Ref<SceneObject> popup;
    std::vector<Ref<MissionUI>> listUI;  // a row for each of the profile's missions, in their order
    Ref<RectTransform> contentListUI;
    Ref<ui::Image> pointNoti;
    Ref<ScrollView> scrollRect;
};

}  // namespace game
