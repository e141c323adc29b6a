/*
 * Gathers a trail of lines and a set of keys for crash reports. Until OnFirebaseReady is called
 * both wait in memory; that call hands them over, and later ones go straight to the reports. Scene
 * loads and app pauses are noted by themselves once Boot has run.
 */
#include "game/online/crash_context.h"

#include "engine/services/crash_reports.h"
#include "game/online/guarded.h"
#include "game/save/game_clock.h"

namespace game {

void CrashContext::Boot() {
    const Event<Scene*>::Listener listener(nullptr, OnSceneLoaded, "CrashContext");
    // Removing the listener first keeps a repeated Boot from noting each scene twice.
    Scenes::Loaded().Remove(listener);
    Scenes::Loaded().Add(listener);
    SceneObject& object = SceneObject::Create("Crash Context");
    object.SurviveSceneSwitch();
    object.AddComponent<CrashContext>();
}

void CrashContext::OnSceneLoaded(Scene* scene) {
    SetKey("scene", scene->Name());
    Log("scene " + scene->Name() + (scene == Scenes::Active() ? "" : " (additive)"));
}

void CrashContext::OnAppPause(bool isPaused) {
    SetKey("app_paused", isPaused ? "1" : "0");
    Log(isPaused ? "app pause" : "app resume");
}

void CrashContext::Log(const std::string& message) {
    char time[24];
    // The time is stamped now, so a line that waits still tells when it happened.
    std::snprintf(time, sizeof time, "[%.1fs] ", GameClock::RealtimeAsDouble());
    const std::string line = time + message;
    if (_ready) return Guarded("CrashContext: log failed", [&] { CrashReports::Get().AddLine(line); });
    // With 40 lines waiting, the oldest makes room for the newest.
    if (PendingLogs.size() == MaxPendingLogs) PendingLogs.pop_front();
    PendingLogs.push_back(line);
}

void CrashContext::SetKey(const std::string& key, const std::string& value) {
    if (_ready) return Guarded("CrashContext: key failed", [&] { CrashReports::Get().SetKey(key, value); });
    // A key set twice while waiting keeps only its last value.
    PendingKeys[key] = value;
}

void CrashContext::OnFirebaseReady() {
    // Turns the flag on and tells whether it was on before, so the flush happens once.
    if (std::exchange(*_ready, true)) return;
    Guarded("CrashContext: flush failed", [] {
        for (const auto& [key, value] : PendingKeys) CrashReports::Get().SetKey(key, value);
        for (const std::string& line : PendingLogs) CrashReports::Get().AddLine(line);
    });
    PendingKeys.clear();
    PendingLogs.clear();
}

}  // namespace game
