// Values that outlive the program, each under a key: the player's profile and choices. Changes are kept in memory until
// Save, which also happens on pause, at scene switches and at the end.
#pragma once

#include <memory>
#include <string>

#include "engine/core/event.h"
#include "engine/core/system.h"

namespace engine {

class Settings {
public:
    // The caller's default when the key has no value of that type.
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetString(const std::string& key, const std::string& otherwise = "");

    // A key has one value; one of another type takes its place.
    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetString(const std::string& key, const std::string& value);  // any bytes

    static bool HasKey(const std::string& key);
    static void DeleteKey(const std::string& key);
    static void DeleteAll();

    // 32 random bytes that belong to this installation, for sealing values with. They stand among the settings and in
    // two files beside them. When all are lost, so is what was sealed: the settings are set aside, and all begins anew.
    static const std::string& Secret();

    // False when it failed, and the log says why. The values are still there, and the next save tries again.
    static bool Save();
    // The same without holding up the game: what the values are now is written while it goes on.
    static void SaveMeanwhile();

    // Of what has changed since the last save nothing is kept: whoever would rather not play leaves all as it is.
    static void DropChanges();

    // The disk has filled up, say. Raised once, and again only when something could be saved in between.
    static Event<>& Failed();

    // Whether what is played from now on will be kept: to be asked at the start, before somebody plays in vain.
    enum class State {
        Kept,
        KeptAnew,  // all copies are damaged, or their secret is lost: the first save sets them aside
        HeldByAnotherProgram,
        Unreadable,
        Unwritable
    };
    static State GetState();
};

// Keeps the settings in this folder; without one they live in memory and end with the program.
std::unique_ptr<System> MakeSettings(const std::string& folder);

}  // namespace engine
