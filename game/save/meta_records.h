// What designers say about the things between runs. Each record names the key under which its state is saved.
#pragma once

#include "engine/core/asset.h"
#include "engine/render/picture.h"
#include "game/save/game_prefs.h"

namespace game {

struct MissionData {
    DESIGNED(MissionData, value, index, icon, name)
    std::string value, index;  // keys of its counter and of its current step
    engine::Ref<engine::Picture> icon;
    std::string name;

    int Value() const { return GamePrefs::GetInt(value); }
    void SetValue(int count) const { GamePrefs::SetInt(value, count); }
};

struct OfficeData {
    DESIGNED(OfficeData, _status, name, icon, priceCoin, priceHammer)
    enum State { NotOwned, Owned, Placed };
    std::string _status, name;
    engine::Ref<engine::Picture> icon;
    int priceCoin = 0, priceHammer = 0;

    int Status() const { return GamePrefs::GetInt(_status); }
    void SetStatus(int status) const { GamePrefs::SetInt(_status, status); }
};

struct BuildingData {
    DESIGNED(BuildingData, _currentValue, max, rewardCoin, buildings)
    std::string _currentValue;
    int max = 0;  // steps to build it; 0 needs none
    int rewardCoin = 0;
    std::vector<OfficeData> buildings;  // the first is the room itself

    int Value() const { return GamePrefs::GetInt(_currentValue); }
    void SetValue(int steps) const { GamePrefs::SetInt(_currentValue, steps); }
};

struct HeroData {
    DESIGNED(HeroData, status, icon, coin, hammer, bonus)
    std::string status;
    engine::Ref<engine::Picture> icon;
    int coin = 0;      // an hour of work
    float hammer = 0;  // chance of one in an hour
    float bonus = 0;   // more paid hours for every four

    int Status() const { return GamePrefs::GetInt(status); }  // 1: owned
    void SetStatus(int state) const { GamePrefs::SetInt(status, state); }
};

struct PassiveUnit {
    DESIGNED(PassiveUnit, status, indexFloorUnlock)
    std::string status;
    int indexFloorUnlock = 0;

    int Status() const { return GamePrefs::GetInt(status); }  // the chosen card; -1: none
    void SetStatus(int card) const { GamePrefs::SetInt(status, card); }
};

// The set-up of a run: of a normal one from the profile, of a player-made one from its file.
struct CustomGameData {
    DESIGNED(CustomGameData, playerMoves)
    std::vector<std::string> playerMoves;  // names of move assets
};

// The permanent passives that the player owns, summed up at the start of a run so that the fight need not ask the tree.
struct PermanentPassives {
    bool magnetic = false, runLikeNinja = false, caffeineHigh = false, bigHead = false, ignoreAllDamageWhenIdle = false,
         ignoreFirstDamageOnFloor = false, toxicOdours = false, drunkenMaster = false, bodyOdour = false,
         moreEnemies = false, corpsesCanFart = false, screamingCorpses = false, loudMouth = false, scrounger = false,
         rockHard = false, enemiesStickToWalls = false, clumsyEnemies = false, reRollsHeal = false, pacifist = false;
    float luckyBullet = 0;
    int increaseKickDamage = 0, increaseHeadDamage = 0, increasePunchDamage = 0, creditTaker = 0, increaseMaxHealth = 0,
        reduceDamage = 0, increaseAmmoSupply = 0, increaseAmmoSupplyCount = 0, increaseMaxHealthPerMove = 0,
        damageOnePunch = 0;  // percent
    float stealHealthGroin = 0, groinPainTime = 0, patience = 0;
};

}  // namespace game
