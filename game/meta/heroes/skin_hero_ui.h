// A hero's card on the screen where heroes are chosen.
#pragma once

#include "engine/ui/image.h"
#include "game/names.h"

namespace game {

class SkinHeroUI : public Component {
    DESIGNED(SkinHeroUI, imageFrame, imageLock, imageIcon, imageTick)
    OPERATIONS(SkinHeroUI, OnClick)
public:
    int index = 0;  // of the hero

    void SetUI();
    void SetUI(int page);  // that the carousel shows
    void SetData();        // shows him on the stage
    void SetInfo();
    void RefreshTick();
    void OnClick();

    void OnCreate() override;

private:
    const struct HeroData* Hero() const;
    void SetBackground(bool isChosen);

    Ref<SceneObject> imageFrame, imageLock;  // over one who is not owned
    Ref<ui::Image> imageIcon;
    Ref<SceneObject> imageTick;
};

}  // namespace game
