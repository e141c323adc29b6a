// The settings of a run and of the menu: sound, music, keys or touch, picture; and the way out of a run.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class SettingGame : public Component {
    DESIGNED(SettingGame, btSound, btMusic, btDesktop, txtGraphics, panelSetting, btPrivacyOptions, _hoverOverSound)
    OPERATIONS(SettingGame, Sound, Music, Desktop, Graphics, PrivacyOptions, PauseOn, MainMenu)
public:
    void Sound();
    void Music();
    void Desktop();
    void Graphics();
    void PrivacyOptions();
    void PauseOn();
    void MainMenu();

    void RefreshDesktopButtons();
    void RefreshGraphicsButton();
    void RefreshPrivacyButton();

    void OnMade(const Component* original) override;
    void OnEnable() override;

private:
    void ShowSwitches();

    std::vector<Ref<SceneObject>> btSound, btMusic;  // how off looks, and how on looks
    std::vector<Ref<SceneObject>> btDesktop;         // touch, and keys
    Ref<Label> txtGraphics;
    Ref<SceneObject> panelSetting;
    Ref<SceneObject> btPrivacyOptions;
    Ref<EffectSoundBank> _hoverOverSound;
};

}  // namespace game
