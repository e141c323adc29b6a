/*
 * Carries out the buttons of the settings: the switches flip a choice, put it into effect at once,
 * redraw their own look and post an event. Sound and music are kept in DataManager as numbers, 1
 * for on, and the same number picks which look in a list is shown. The stored sound choice takes
 * effect when the object is made, while the looks are drawn when it is enabled.
 */
#include "game/ui/settings/setting_game.h"

#include "engine/assets/assets.h"
#include "engine/audio/audio_mixer.h"
#include "engine/audio/audio_source.h"
#include "game/audio/disable_sound.h"
#include "game/audio/effect_sound_bank.h"
#include "game/audio/music_manager.h"
#include "game/audio/runtime_sound_pool.h"
#include "game/foundation/device_platform.h"
#include "game/online/firebase_init.h"
#include "game/online/funnel_analytics.h"
#include "game/online/max_manager.h"
#include "game/online/record_banner.h"
#include "game/save/data_manager.h"
#include "game/ui/load_scene.h"
#include "game/ui/settings/graphics_quality.h"

namespace game {

// The number is an index, so empty slots are skipped but keep their place. One outside the list
// hides all looks.
static void ShowOne(const std::vector<Ref<SceneObject>>& looks, int which) {
    for (size_t i = 0; i < looks.size(); ++i)
        if (looks[i]) looks[i]->SetActive(static_cast<int>(i) == which);
}

static void PlayMusic(bool isOn) {
    // Only switching on touches the mixer; switching off just pauses the source further down.
    if (AudioMixer* const mixer = Assets::Find<AudioMixer>("Game Mixer"); mixer && isOn) DisableSound::Unmute(*mixer);
    const MusicManager* const manager = MusicManager::Find();
    AudioSource* const music = manager ? manager->GetComponent<AudioSource>() : nullptr;
    if (!music) return;
    if (isOn)
        music->Play();
    else
        music->Pause();
}

static void SwitchSound(bool isOn) {
    if (RuntimeSoundPool::Instance()) RuntimeSoundPool::Instance()->ClearSound(isOn);
    // Rain, cars and helicopters play without the pool.
    if (AudioMixer* const mixer = Assets::Find<AudioMixer>("Game Mixer"))
        mixer->SetParameter("SFXVolume", isOn ? 0 : AudioGroup::Silence);
}

// The panel sleeps until somebody opens it, but what was chosen holds from the start.
void SettingGame::OnMade(const Component*) {
    // Without a DataManager the mixer stays as it is. Music is not handled here.
    if (DataManager::Find()) SwitchSound(DataManager::Instance()->Sound() == 1);
}

// Drawn anew at each opening, so that a choice changed elsewhere in the meantime shows rightly.
void SettingGame::OnEnable() {
    ShowSwitches();
    RefreshDesktopButtons();
    RefreshGraphicsButton();
    RefreshPrivacyButton();
}

void SettingGame::ShowSwitches() {
    if (!DataManager::Find()) return;
    ShowOne(btSound, DataManager::Instance()->Sound());
    ShowOne(btMusic, DataManager::Instance()->Music());
}

void SettingGame::Sound() {
    if (!DataManager::Find()) return;
    // This is the state to come: a stored 0 gives true. It must be stored before ShowSwitches,
    // which reads it back from DataManager.
    const bool isOn = DataManager::Instance()->Sound() == 0;
    DataManager::Instance()->SetSound(isOn);
    SwitchSound(isOn);
    ShowSwitches();
    FirebaseInit::PostEventCustom("SoundClick");
}

void SettingGame::Music() {
    if (!DataManager::Find()) return;
    const bool isOn = DataManager::Instance()->Music() == 0;
    DataManager::Instance()->SetMusic(isOn);
    PlayMusic(isOn);
    ShowSwitches();
    FirebaseInit::PostEventCustom("MusicClick");
}

void SettingGame::Desktop() {
    DevicePlatform::SetIsDesktopMode(!DevicePlatform::IsDesktopMode());
    RefreshDesktopButtons();
    FirebaseInit::PostEventCustom("DesktopClick");
}

void SettingGame::Graphics() {
    // From Auto (-1) the presses lead to 0, 1, 2 and back to Auto. The call saves and applies the
    // level itself, so only the label is left to do.
    GraphicsQuality::CycleSetting();
    RefreshGraphicsButton();
    FirebaseInit::PostEventCustom("GraphicsClick");
}

void SettingGame::PrivacyOptions() {
    // The panel may be gone by the time the form calls back, so the callback tests its reference
    // before using it.
    if (MaxManager::Find())
        MaxManager::Instance()->ShowPrivacyOptionsForm([self = Ref(this)] {
            if (self) self->RefreshPrivacyButton();
        });
    FirebaseInit::PostEventCustom("PrivacyOptionsClick");
}

void SettingGame::PauseOn() {
    if (panelSetting) panelSetting->SetActive(true);
    RecordBanner::MakeWay();  // it comes from above all else
    // Needed besides OnEnable, which does not run again when this component was already enabled
    // before the panel opened.
    RefreshPrivacyButton();
    FirebaseInit::PostEventCustom("PauseGameClick");
}

void SettingGame::MainMenu() {
    FunnelAnalytics::LevelEnd(FunnelAnalytics::ResultQuit);
    LoadScene::Open(LoadScene::Menu);
    FirebaseInit::PostEventCustom("PauseGameHomeClick");
}

void SettingGame::RefreshDesktopButtons() {
    // With a single look, one of the two modes would show nothing, so a list that short is left
    // alone. Touch is false and picks 0, keys pick 1.
    if (btDesktop.size() >= 2) ShowOne(btDesktop, DevicePlatform::IsDesktopMode());
}

void SettingGame::RefreshGraphicsButton() {
    if (txtGraphics) txtGraphics->SetText(GraphicsQuality::Label());
}

void SettingGame::RefreshPrivacyButton() {
    // Without a MaxManager the button is hidden, not left as it was.
    if (btPrivacyOptions)
        btPrivacyOptions->SetActive(MaxManager::Find() && MaxManager::Instance()->IsPrivacyOptionsRequired());
}

}  // namespace game
