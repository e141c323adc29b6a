// Saved values, for all game code. A co-op run and a game that a player made see them as usual, but what these change
// stays in memory and is forgotten with them. Only the switches for sound and music are real, and coins of a co-op run.
#pragma once

#include <string>
#include <string_view>

namespace game {

class GamePrefs {
public:
    enum class Coins { Real, Forgotten };

    static bool IsSandboxed();
    static void BeginSandbox(Coins coins = Coins::Real);
    static void EndSandbox();

    static bool HasKey(std::string_view key);
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetString(std::string_view key, const std::string& otherwise = "");
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, const std::string& value);
    static void DeleteKey(std::string_view key);
    static void DeleteAll();        // refused during a co-op run
    static void Save();             // likewise does nothing
    static void SavePassThrough();  // in any case: after coins have changed
};

}  // namespace game
