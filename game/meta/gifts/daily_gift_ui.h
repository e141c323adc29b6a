// A day on the calendar of gifts.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

struct DailyData;

class DailyGiftUI : public Component {
    DESIGNED(DailyGiftUI, bt, imagePass, icon, textDay, textValue, videoFree)
    OPERATIONS(DailyGiftUI, Onclick)
public:
    int index = 0;       // 0: the first day
    bool bonus = false;  // offers the gift that was claimed last once more, for a video

    void Onclick();

    void OnCreate() override;
    void OnStart() override { SetUI(); }

private:
    void SetUI();
    void SetStatus();
    void SetType();
    void SetVideoCard(const std::string& label);
    void SetCard(Ref<Picture> picture, Colour colour, bool isInteractable);
    const DailyData* Gift() const;
    bool IsHeroDay() const { return index % 7 == 6; }

    Ref<Button> bt;  // the card itself
    Ref<SceneObject> imagePass;
    Ref<ui::Image> icon;
    Ref<Label> textDay, textValue;
    Ref<SceneObject> videoFree;
};

}  // namespace game
