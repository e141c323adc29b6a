// How much the picture may cost: the player's choice, or what suits his device. That is found out once, and lowered
// when a run does not keep up. How many pictures a second are drawn at most: save/data_manager.cpp.
#pragma once

#include <optional>

#include "engine/render/graphics.h"
#include "game/names.h"
#include "game/save/saved_keys.h"

namespace game {

class GraphicsQuality {
public:
    using Level = Graphics::Level;
    static constexpr int Auto = -1;

    static void ResetCache();  // steps of the program's start
    static void Init();

    static int Setting();  // -1 Auto, 0 to 2 a level
    static void SetSetting(int value);
    static int AutoLevel();
    static void SetAutoLevel(int value);
    static int Current() { return Setting() == Auto ? AutoLevel() : Setting(); }
    static void CycleSetting() { SetSetting(Setting() < 2 ? Setting() + 1 : Auto); }
    static std::string Label();
    static std::string Name(int level);

    static int DetectLevel(int memory, int processors, int gpuTier);
    static int GpuTier(const std::string& gpuName);
    static std::string DeviceSummary();
    static void Apply();

    class FpsWatcher;

private:
    static void LookAtScene();  // after each load

    static constexpr const char* SettingKey = SavedKeys::graphicsQuality;
    static constexpr const char* AutoLevelKey = SavedKeys::graphicsQualityAuto;
    static constexpr int NotRead = -2;

    inline static int _setting = NotRead, _autoLevel = NotRead;
    inline static Graphics::Relight _richLight;  // of the higher levels, for this scene
};

// Lowers the automatic level by one when a run stays below 45 pictures a second for two windows in a row.
class GraphicsQuality::FpsWatcher : public Component {
public:
    static constexpr float WarmupSeconds = 5, WindowSeconds = 8, MinFps = 45;
    static constexpr int BadWindowsToDowngrade = 2;

    void OnCreate() override;
    void OnFrame() override;
    void OnAppPause(bool) override { ResetWindow(); }

private:
    void ResetWindow();

    bool _isChipKnown = false;
    float _sceneTime = 0, _windowTime = 0;
    int _windowFrames = 0, _badWindows = 0;
};

}  // namespace game
