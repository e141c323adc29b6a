/*
 * Resolves one picture level, 0 to 2, from the stored choice or, under Auto, from a level worked
 * out once from memory, processors and chip name, and hands it to the renderer. Both values are
 * cached in statics and written through to the settings. A watcher object that outlives scene
 * switches applies the level again after a load and once the chip name is known, and steps the
 * automatic level down when the gameplay scene runs too slowly. For a new scene LookAtScene has to
 * run before Apply, which passes on the light worked out there.
 */
#include "game/ui/settings/graphics_quality.h"

#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/light.h"
#include "engine/services/device.h"
#include "engine/storage/settings.h"

namespace game {

static constexpr char GameplayScene[] = "BuildingScene";

void GraphicsQuality::ResetCache() {
    // NotRead is -2 because -1 already means Auto; the next getters then go back to the settings.
    _setting = _autoLevel = NotRead;
}

void GraphicsQuality::Init() {
    SceneObject& object = SceneObject::Create("GraphicsQuality FpsWatcher");
    object.SurviveSceneSwitch();
    object.AddComponent<FpsWatcher>();
    LookAtScene();
    Apply();
}

int GraphicsQuality::Setting() {
    if (_setting == NotRead) _setting = Clamp(Settings::GetInt(SettingKey, Auto), Auto, 2);
    return _setting;
}

void GraphicsQuality::SetSetting(int value) {
    _setting = Clamp(value, Auto, 2);
    Settings::SetInt(SettingKey, _setting);
    Settings::SaveMeanwhile();
    Apply();
}

int GraphicsQuality::AutoLevel() {
    if (_autoLevel != NotRead) return Clamp(_autoLevel, 0, 2);
    const int stored = Settings::GetInt(AutoLevelKey, -1);
    if (stored >= 0) return Clamp(_autoLevel = stored, 0, 2);
    // What draws is only known with the first picture: until then nothing is decided for good.
    const std::string chip = Graphics::ChipName();
    if (chip.empty()) return 0;
    Device& device = Device::Get();
    // Without a chip the tier is 0, and that alone makes DetectLevel answer low, whatever the
    // memory.
    SetAutoLevel(
        DetectLevel(device.MemoryMegabytes(), device.ProcessorCount(), Graphics::HasChip() ? GpuTier(chip) : 0));
    Log::Info("[GraphicsQuality] " + DeviceSummary() + " -> " + Name(_autoLevel));
    return _autoLevel;
}

void GraphicsQuality::SetAutoLevel(int value) {
    _autoLevel = value;
    Settings::SetInt(AutoLevelKey, value);
    Settings::SaveMeanwhile();
}

std::string GraphicsQuality::Label() {
    return Setting() == Auto ? "AUTO: " + Name(AutoLevel()) : Name(Setting());
}

std::string GraphicsQuality::Name(int level) {
    return level == 0 ? "LOW" : level == 1 ? "MEDIUM" : "HIGH";
}

int GraphicsQuality::DetectLevel(int memory, int processors, int gpuTier) {
    // One weak value is enough for low, while high needs all three to be good. With 6000 MB and 8
    // processors, tier 2 gives 2 and tier 1 gives 1; with 6 processors tier 2 gives only 1.
    if (memory < 3500 || processors < 6 || gpuTier == 0) return 0;
    return gpuTier == 2 && processors >= 8 && memory >= 5500 ? 2 : 1;
}

static bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

// The number right behind a word, or behind it and whatever else stands before the first digit.
static std::optional<int> NumberAfter(const std::string& text, const std::string& word, bool isFarther = false) {
    // A place without digits behind it is passed over: in "apple a15 gpu" the first "a" is
    // followed by "p", the second gives 15.
    for (size_t at = text.find(word); at != std::string::npos; at = text.find(word, at + 1)) {
        size_t from = at + word.size();
        while (isFarther && from < text.size() && !IsDigit(text[from])) ++from;
        size_t to = from;
        while (to < text.size() && IsDigit(text[to])) ++to;
        // Six digits at most, so that stoi cannot overflow an int.
        if (to > from) return std::stoi(text.substr(from, std::min<size_t>(to - from, 6)));
    }
    return {};
}

int GraphicsQuality::GpuTier(const std::string& gpuName) {
    std::string name = gpuName;
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    const auto has = [&name](const char* part) { return name.find(part) != std::string::npos; };

    // a11 gives tier 1, a12 and later tier 2. A name without such a number, as "apple m1", counts
    // as 12 and so gives 2.
    if (has("apple")) return NumberAfter(name, "a").value_or(12) < 12 ? 1 : 2;
    if (has("immortalis") || has("xclipse")) return 2;
    if (has("powervr") || has("mali-t") || has("mali-4")) return 0;
    // Fewer digits belong to a name, such as X1.
    if (const auto adreno = NumberAfter(name, "adreno", /*isFarther*/ true); adreno && *adreno >= 100) {
        // 650 gives 2, 619 and 540 give 1, 506 gives 0. So does 605, which lies between the two
        // middle ranges.
        if (*adreno >= 640) return 2;
        return (*adreno >= 610 || (*adreno >= 530 && *adreno <= 599)) ? 1 : 0;
    }
    if (const auto mali = NumberAfter(name, "mali-g")) {
        // Numbers of two and three digits share this test: 57 and 76 end at 1, 78 at 2, 510 at 1
        // and 710 at 2.
        if (*mali == 31 || *mali == 51 || *mali == 52) return 0;
        return *mali == 77 || *mali == 78 || *mali >= 610 ? 2 : 1;
    }
    return 1;
}

std::string GraphicsQuality::DeviceSummary() {
    Device& device = Device::Get();
    return device.Model() + " | " + Graphics::ChipName() + " | " + std::to_string(device.MemoryMegabytes()) +
           " MB RAM | " + std::to_string(device.ProcessorCount()) + " cores | " + Graphics::ApiName();
}

void GraphicsQuality::Apply() {
    Graphics::SetLevel(static_cast<Level>(Current()));
    constexpr int samples[] = {0, 2, 4};  // they double the time where the processor draws
    Graphics::GetSwitches().samples = Graphics::HasChip() ? samples[Current()] : 0;
    if (Current() > 0) Graphics::GetSwitches().light = _richLight;
}

// Works channel by channel: 0.3 wanted over 0.6 of its own gives 0.5. A channel without light
// gives 1 instead of a division by zero.
static Colour Share(Colour wanted, Colour own) {
    const auto share = [](float a, float b) { return b > 0 ? a / b : 1; };
    return {share(wanted.r, own.r), share(wanted.g, own.g), share(wanted.b, own.b)};
}

// The low level shows each scene in its own light. The higher ones light all scenes alike: a stronger, warmer sun and
// less light from around, so that shapes stand out. That is kept as a share of what the scene begins with: a storm that
// dims the one dims the other.
void GraphicsQuality::LookAtScene() {
    // Cleared first, or a scene that returns early below would keep the shares of the one before.
    _richLight = {};
    const Camera* const eye = Camera::Main();
    if (!eye || !eye->GetComponent<FastMobileBloom>()) return;  // it looks the same at every level
    const Atmosphere& air = Environment::Current();
    const float ambient = air.ambientIntensity;
    // The scene's own colour goes in with its intensity: a sky red of 0.5 at intensity 1.2 is 0.6,
    // so the share is 0.5.
    _richLight.sky = Share({0.3f, 0.33f, 0.42f}, air.skyLight * ambient);
    _richLight.side = Share({0.2f, 0.2f, 0.23f}, air.SideLight() * ambient);
    _richLight.ground = Share({0.1f, 0.09f, 0.08f}, air.groundLight * ambient);
    const Light* const sun = Light::Sun();
    const float strength = sun ? sun->intensity : std::max({air.sunLight.r, air.sunLight.g, air.sunLight.b});
    // The quarter is added, not multiplied, so a dim sun gains more in proportion: 1 becomes 1.25,
    // 0.25 becomes 0.5.
    const Colour warm = Colour{1, 0.93f, 0.82f} * (strength + 0.25f);
    _richLight.sun = Share(warm, sun ? sun->colour * strength : air.sunLight);
}

void GraphicsQuality::FpsWatcher::OnCreate() {
    Scenes::Loaded().Add(this, [this](Scene* scene) {
        // A scene loaded beside the active one leaves the light shares alone, yet the measuring
        // starts over for both.
        if (scene == Scenes::Active()) LookAtScene();
        Apply();
        _sceneTime = 0;
        _badWindows = 0;
        ResetWindow();
    });
}

// Also called when the app pauses, so that a window broken by the pause is not judged. The count
// of bad windows stays.
void GraphicsQuality::FpsWatcher::ResetWindow() {
    _windowTime = 0;
    _windowFrames = 0;
}

void GraphicsQuality::FpsWatcher::OnFrame() {
    // Until the name is known AutoLevel may answer 0 without keeping it, so the level is applied
    // once more here, when a real one can be found.
    if (!_isChipKnown && !Graphics::ChipName().empty()) {
        _isChipKnown = true;
        Apply();
    }
    const Scene* const scene = Scenes::Active();
    // A fixed choice must not be overruled, and below level 0 there is nothing to step down to; in
    // these cases no counter moves.
    if (Setting() != Auto || AutoLevel() <= 0 || !scene || scene->Name() != GameplayScene) return;
    _sceneTime += Time::UnscaledDelta();
    if (_sceneTime < WarmupSeconds) return;
    ++_windowFrames;
    _windowTime += Time::UnscaledDelta();
    if (_windowTime < WindowSeconds) return;
    // Divided by the time that really passed, which runs a little over the window: 328 frames in
    // 8.2 s are 40, a bad window.
    const float fps = static_cast<float>(_windowFrames) / _windowTime;
    ResetWindow();
    if (fps >= MinFps) {
        _badWindows = 0;
        return;
    }
    if (++_badWindows < BadWindowsToDowngrade) return;
    // Starts over, so that a further step needs two more bad windows at the new level.
    _badWindows = 0;
    const int before = AutoLevel();
    // The check above leaves only 1 or 2 here, so the result is never below 0. It is stored too,
    // and holds for the next start of the game.
    SetAutoLevel(before - 1);
    Log::Info("[GraphicsQuality] fps " + std::to_string(RoundToInt(fps)) + " < 45 -> auto " +
              GraphicsQuality::Name(before) + " -> " + GraphicsQuality::Name(before - 1));
    Apply();
}

}  // namespace game
