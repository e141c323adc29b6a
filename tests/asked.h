// What a person asks of a test beyond its usual run: SEED=7 build/play/test_game_fight --gtest_filter=Climb.*
#pragma once

#include <cstdlib>
#include <string>

namespace tests {

inline bool IsAsked(const char* name) {
    return std::getenv(name);
}

inline std::string Asked(const char* name, const std::string& otherwise = "") {
    const char* const text = std::getenv(name);
    return text ? text : otherwise;
}

inline int Asked(const char* name, int otherwise) {
    const char* const text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

inline float Asked(const char* name, float otherwise) {
    const char* const text = std::getenv(name);
    return text ? std::strtof(text, nullptr) : otherwise;
}

}  // namespace tests
