// Saved values, for all game code. A co-op run and a game that a player made see them as usual, but what these change
// stays in memory and is forgotten with them; only coins of a co-op run are real.
#pragma once

#include <string>

namespace game {

class GamePrefs {
public:
    enum class Coins { Real, Forgotten };

    static bool IsSandboxed();
    static void BeginSandbox(Coins coins = Coins::Real);
    static void EndSandbox();

    static bool HasKey(const std::string& key);
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetString(const std::string& key, const std::string& otherwise = "");
    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetString(const std::string& key, const std::string& value);
    static void DeleteKey(const std::string& key);
    static void DeleteAll();        // refused during a co-op run
    static void Save();             // likewise does nothing
    static void SavePassThrough();  // in any case: after coins have changed
};

}  // namespace game
