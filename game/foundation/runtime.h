// The engine's callbacks for code that is no component, the platform it runs on, and where it may keep files.
//
//   Runtime::UpdateCallback.Add([] { ... });  // in every frame, whatever scene is open
#pragma once

#include <string>

#include "engine/core/per_program.h"
#include "engine/core/world.h"
#include "engine/storage/application.h"
#include "game/foundation/runtime_event.h"

namespace game {

class Runtime {
public:
    // Makes the object that passes the callbacks on. A step of the program's start, before the first scene.
    static void Initialize();

    template <class... A>
    using Callbacks = engine::PerProgram<RuntimeEvent<A...>>;
    inline static Callbacks<> AwakeCallback, StartCallback, OnEnableCallback, OnDisableCallback;
    inline static Callbacks<> UpdateCallback, LateUpdateCallback, FixedUpdateCallback;
    inline static Callbacks<bool> OnApplicationFocusCallback, OnApplicationPauseCallback;
    inline static Callbacks<> OnApplicationQuitCallback;
    inline static Callbacks<> OnPreCullCallback, OnPreRenderCallback, OnPostRenderCallback;
    inline static Callbacks<> OnDrawGizmosCallback, OnGUICallback;  // of an authoring tool: never raised here

    static bool IsShuttingDown() { return engine::World::IsQuitting(); }
    static bool StartedInThisSceneFromEditor();  // there is no editor

    // ---- platform

    static bool IsWindows() { return Is(engine::Platform::Windows); }
    static bool IsOSX() { return Is(engine::Platform::MacOS); }
    static bool IsLinux() { return Is(engine::Platform::Linux); }
    static bool IsAndroid() { return Is(engine::Platform::Android); }
    static bool IsIOS() { return Is(engine::Platform::IOS); }
    static bool IsWebGL() { return Is(engine::Platform::Web); }
    static bool IsEditor() { return false; }
    static bool IsStandalone() { return IsWindows() || IsOSX() || IsLinux(); }
    static bool IsMobile() { return engine::Application::IsMobile(); }
    static bool IsConsole() { return false; }
    static bool IsDebug() { return engine::Application::IsDebugBuild(); }
    static bool IsPlaying() { return true; }

    // ---- folders, made when they are missing

    static std::string GetGeneralStorageDirectory(bool includeCompanyName);
    static std::string GetSaveDirectory(bool includeCompanyName);
    static std::string GetConfigDirectory(bool includeCompanyName);
    static std::string GetLogDirectory(bool includeCompanyName);

private:
    class RuntimeUpdatePump;
    static bool Is(engine::Platform platform) { return engine::Application::GetPlatform() == platform; }
};

}  // namespace game
