// A game as players make it: who comes on which floor, with which moves the heroes begin. A normal run is set up from
// such a record too, in memory.
#pragma once

#include <string>
#include <vector>

#include "engine/core/designed.h"

namespace game {

enum class CustomGamePromotionType { Experience, Floor };
ENUM_NAMES(CustomGamePromotionType, Experience, Floor)

enum class SpawnLocationType { Random, LeftWindow, RightWindow, AllWindows, Elevator, WaitingOnFloor };
ENUM_NAMES(SpawnLocationType, Random, LeftWindow, RightWindow, AllWindows, Elevator, WaitingOnFloor)

struct CustomWaveData {
    DESIGNED(CustomWaveData, enemyType, enemyCount, spawnLocationType)
    std::string enemyType;  // "Wait": a pause of so many seconds
    int enemyCount = 0;
    SpawnLocationType spawnLocationType = SpawnLocationType::Random;
};

struct CustomFloorData {
    DESIGNED(CustomFloorData, waves)
    std::vector<CustomWaveData> waves;
};

struct CustomGameData {
    DESIGNED(CustomGameData, difficultyLevel, promotionType, promotionsPerFloor, addWaterCoolers, victoryMessage,
             playerMoves, playerPassives, playerSpecial, excludedMoves, excludedPassives, floors)
    std::string saveName;  // of its file, so it does not stand in it
    int difficultyLevel = 0;
    CustomGamePromotionType promotionType = CustomGamePromotionType::Experience;
    float promotionsPerFloor = 1;
    bool addWaterCoolers = true;
    std::string victoryMessage;
    std::vector<std::string> playerMoves, playerPassives;  // names of assets
    std::string playerSpecial;
    std::vector<std::string> excludedMoves, excludedPassives;  // never offered
    std::vector<CustomFloorData> floors;                       // from the ground up
};

}  // namespace game
