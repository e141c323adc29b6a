// The store beneath all saved progress: each value encrypted and sealed, under a name that tells nothing. What was
// edited, copied to another key or damaged reads as absent; but its key still exists, so that nobody takes a damaged
// profile for a new one. Values that older versions wrote in the clear are taken over once.
//
// The keys are made from the secret of this installation: who has only the program can neither read nor forge a value.
#pragma once

#include <string>
#include <string_view>

namespace game {

class SecurePrefs {
public:
    static bool HasKey(std::string_view key);  // also for a value that cannot be read
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetString(std::string_view key, const std::string& otherwise = "");
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, const std::string& value);
    static void DeleteKey(std::string_view key);
    static void DeleteAll();  // everything in the settings, and nothing old is taken over any more
    static void Save();       // while the game goes on

    static void Reset();  // a step of the program's start: reads everything anew
    static std::string StorageKeyFor(std::string_view key);
};

}  // namespace game
