// The part of the pause screen that is about the picture.
#pragma once

#include "engine/ui/image.h"
#include "game/names.h"

namespace game {

class DisableLightForBetterPerformance : public Component {
    DESIGNED(DisableLightForBetterPerformance, _checkedIcon, _uncheckedIcon, _buttonImage, _buttonImageWeak,
             _buttonImageMotionBlur, _buttonsParent, _graphicSettingsPanel)
    OPERATIONS(DisableLightForBetterPerformance, ToggleMotionBlur, ToggleSettingsPanel, EnableLight)
public:
    inline static bool _disableMotionBlur = false;
    bool settingIsOpen = false;

    static void ReadSettings();      // a step of the program's start
    static void SwitchMotionBlur();  // of every camera, as the player wants it

    void ToggleMotionBlur();
    void ToggleSettingsPanel(bool toggleOn);
    void EnableLight();

    void OnEnable() override { ShowMotionBlur(); }  // there are two such switches

private:
    void ShowMotionBlur();

    Ref<Picture> _checkedIcon, _uncheckedIcon;
    Ref<ui::Image> _buttonImage, _buttonImageWeak, _buttonImageMotionBlur;
    Ref<SceneObject> _buttonsParent, _graphicSettingsPanel;
};

}  // namespace game
