/*
 * Passes one component's engine callbacks on as events for code that is no component, and finds
 * folders for files. Initialize makes the object with that component, which raises the matching
 * shared event whenever the engine calls it. The folder getters all go through Make: PlaceOf names
 * the system's parent directory, the company, product and subdirectory names are appended, and the
 * result is created. Where that cannot be done, the app's own folder is the answer.
 */
#include "game/foundation/runtime.h"

#include <cstdlib>
#include <filesystem>
#include <system_error>

#include "engine/core/component.h"
#include "engine/render/camera.h"
#include "engine/storage/files.h"
#include "engine/window/screen.h"

namespace game {

using engine::Application;
using engine::Platform;

class Runtime::RuntimeUpdatePump : public engine::Component {
public:
    void OnCreate() override {
        AwakeCallback.Raise();
        // The pump has to outlive the scene it was made in, or the callbacks would end with that
        // scene.
        Owner().SurviveSceneSwitch();
        engine::Screen::FocusChanged().Add(this, [](bool hasFocus) { OnApplicationFocusCallback.Raise(hasFocus); });
        // The three camera events come from the cameras, not from the frame, and listeners are not
        // told which camera it was.
        engine::Camera::BeforeCull().Add(this, [](engine::Camera*) { OnPreCullCallback.Raise(); });
        engine::Camera::BeforeDraw().Add(this, [](engine::Camera*) { OnPreRenderCallback.Raise(); });
        engine::Camera::AfterDraw().Add(this, [](engine::Camera*) { OnPostRenderCallback.Raise(); });
    }
    void OnEnable() override { OnEnableCallback.Raise(); }
    void OnStart() override { StartCallback.Raise(); }
    void OnPhysicsStep() override { FixedUpdateCallback.Raise(); }
    void OnFrame() override { UpdateCallback.Raise(); }
    void OnAfterFrame() override { LateUpdateCallback.Raise(); }
    void OnDisable() override { OnDisableCallback.Raise(); }
    void OnAppPause(bool paused) override { OnApplicationPauseCallback.Raise(paused); }
    void OnAppQuit() override { OnApplicationQuitCallback.Raise(); }
};

void Runtime::Initialize() {
    // Kept between calls, so calling again makes no second pump, which would raise each event
    // twice.
    static engine::Ref<RuntimeUpdatePump> _updatePump;
    if (!_updatePump)
        _updatePump = engine::SceneObject::Create("Runtime Update Pump").AddComponent<RuntimeUpdatePump>();
}

bool Runtime::StartedInThisSceneFromEditor() {
    Initialize();
    return false;
}

// ---- folders

using Path = std::filesystem::path;

// Makes a name fit for one directory level by dropping forbidden characters: "A: B/C" becomes "A
// BC" on Windows and "A: BC" elsewhere. A name with nothing left adds no level.
static Path AppendDirectory(const Path& path, std::string dir) {
    const std::string forbidden = Runtime::IsWindows() ? "<>:\"/\\|?*" : "/";
    std::erase_if(dir, [&](char c) { return c == '\0' || forbidden.find(c) != std::string::npos; });
    return dir.empty() ? path : path / dir;
}

static Path AppendProductPath(const Path& path, bool includeCompanyName) {
    return AppendDirectory(includeCompanyName ? AppendDirectory(path, Application::CompanyName()) : path,
                           Application::ProductName());
}

// An unset variable and an empty one look the same to callers: both give an empty path.
static Path Variable(const char* name) {
    const char* const value = std::getenv(name);
    return value ? value : "";
}

// The order matters: PlaceOf uses the value as an index into its subdirectories.
enum class Folder { General, Save, Config, Log };
struct Place {
    Path parent;  // none: the system does not say, or has none for apps
    const char* subdirectory = "";
};

static Place PlaceOf(Folder folder) {
    const auto below = [](const char* variable, const char* folders) {
        // An empty path must stay empty. Appending to it would give a relative path, and the
        // folders would appear in the working directory.
        const Path path = Variable(variable);
        return path.empty() ? path : path / folders;
    };
    const auto orBelowHome = [&](const char* variable, const char* folders) {
        // The variable's own value is taken as it is; the folders are appended only when HOME has
        // to serve instead.
        const Path path = Variable(variable);
        return path.empty() ? below("HOME", folders) : path;
    };
    static const char* const subdirectories[] = {"", "Saves", "Config", "Logs"};
    const char* const own = subdirectories[static_cast<int>(folder)];
    switch (Application::GetPlatform()) {
        case Platform::Windows:
            return {below("USERPROFILE", "Documents/My Games"), own};
        case Platform::MacOS:
            // This parent is for logs already, so no "Logs" level is added below the product.
            if (folder == Folder::Log) return {below("HOME", "Library/Logs")};
            return {below("HOME", "Library/Application Support"), own};
        case Platform::Linux:
            if (folder == Folder::Log) return {"/var/log"};
            if (folder == Folder::Config) return {orBelowHome("XDG_CONFIG_HOME", ".config")};
            // General and Save share this folder on Linux, as neither gets a subdirectory.
            return {orBelowHome("XDG_DATA_HOME", ".local/share")};
        default:
            // The empty parent sends Make straight to the app's own folder.
            return {};
    }
}

static std::string Make(Folder folder, bool includeCompanyName) {
    const Place place = PlaceOf(folder);
    std::error_code failure;
    if (!place.parent.empty()) {
        // With USERPROFILE as C:\Users\me, company C and product P, Save gives
        // C:\Users\me\Documents\My Games\C\P\Saves; without the company name the C level is
        // missing.
        const Path path = AppendDirectory(AppendProductPath(place.parent, includeCompanyName), place.subdirectory);
        // Given an error code, this reports failure there instead of throwing, which lets the
        // fallback below take over. A directory that exists already is no failure.
        std::filesystem::create_directories(path, failure);
        if (!failure) return path.string();
    }
    // The app's own folder serves for everything. An ordinary player may not write below /var/log, for one.
    std::filesystem::create_directories(engine::Files::Folder(), failure);
    return engine::Files::Folder();
}

std::string Runtime::GetGeneralStorageDirectory(bool includeCompanyName) {
    return Make(Folder::General, includeCompanyName);
}
std::string Runtime::GetSaveDirectory(bool includeCompanyName) {
    return Make(Folder::Save, includeCompanyName);
}
std::string Runtime::GetConfigDirectory(bool includeCompanyName) {
    return Make(Folder::Config, includeCompanyName);
}
std::string Runtime::GetLogDirectory(bool includeCompanyName) {
    return Make(Folder::Log, includeCompanyName);
}

}  // namespace game
