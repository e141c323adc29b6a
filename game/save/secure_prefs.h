// The store beneath all saved progress: each value encrypted and sealed, under a name that tells nothing. What was
// edited, copied to another key or damaged reads as absent; but its key still exists, so that nobody takes a damaged
// profile for a new one. Values that older versions wrote in the clear are taken over once.
//
// The keys are made from the secret of this installation: who has only the program can neither read nor forge a value.
#pragma once

#include <string>

namespace game {

class SecurePrefs {
public:
    static bool HasKey(const std::string& key);  // also for a value that cannot be read
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetString(const std::string& key, const std::string& otherwise = "");
    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetString(const std::string& key, const std::string& value);
    static void DeleteKey(const std::string& key);
    static void DeleteAll();  // everything in the settings, and nothing old is taken over any more
    static void Save();  // while the game goes on

    static void Reset();  // a step of the program's start: reads everything anew
    static std::string StorageKeyFor(const std::string& key);
};

}  // namespace game
