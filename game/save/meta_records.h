// What designers say about the things between runs. Each record names the key under which its state is saved.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/random.h"
#include "engine/render/picture.h"
#include "game/save/custom_game_data.h"
#include "game/save/game_prefs.h"
#include "game/save/passive_cards.h"

namespace game {

enum class TypeReward { Coin, Hammer, Skin, Unstoppable, CoopTicket };
ENUM_NAMES(TypeReward, Coin, Hammer, Skin, Unstoppable, CoopTicket)

// What each mission counts, by its place in the designers' list.
enum class Mission : size_t {
    EnemiesBeaten,
    BossesBeaten,
    BestFloor,
    MinutesPlayed,
    Revivals,
    CoinsSpent,
    AdsRemoved,
    HammersSpent,
    ThingsBuilt,
    HeroesHired
};

struct MissionDataQues {  // a step of a mission
    DESIGNED(MissionDataQues, type, valueReward, title, condition)
    TypeReward type = TypeReward::Coin;  // coins; anything else pays hammers
    int valueReward = 0;
    std::string title;
    int condition = 1;  // of the mission's counter, which goes on from step to step
};

struct MissionData {
    DESIGNED(MissionData, value, index, icon, name, ques)
    std::string value, index;  // keys of its counter and of its current step
    engine::Ref<engine::Picture> icon;
    std::string name;
    std::vector<MissionDataQues> ques;

    int Value() const { return GamePrefs::GetInt(value); }
    void SetValue(int count) const { GamePrefs::SetInt(value, count); }
    int Index() const { return GamePrefs::GetInt(index); }
    void SetIndex(int step) const { GamePrefs::SetInt(index, step); }
};

struct DailyData {  // a day's gift
    DESIGNED(DailyData, type, icon, value)
    TypeReward type = TypeReward::Coin;
    engine::Ref<engine::Picture> icon;
    std::string value;  // how many, in digits; a hero's day doesn't show it
};

struct ShopData {
    DESIGNED(ShopData, value)
    int value = 0;  // coins or hammers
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
    void SetOffice(int item) const {  // one thing stands there at a time
        for (const OfficeData& other : buildings)
            if (other.Status() == OfficeData::Placed) other.SetStatus(OfficeData::Owned);
        buildings.at(static_cast<size_t>(item)).SetStatus(OfficeData::Placed);
    }
    int GetIndex() const {  // what stands there
        for (size_t i = 0; i < buildings.size(); ++i)
            if (buildings[i].Status() == OfficeData::Placed) return static_cast<int>(i);
        return max != 0 ? -1 : 0;
    }
    bool ShowRoom() const {  // false when it was shown before; by now something bought may stand in its place
        if (buildings.empty() || buildings[0].Status() != OfficeData::NotOwned) return false;
        buildings[0].SetStatus(OfficeData::Placed);
        return true;
    }
};

struct HeroData {
    DESIGNED(HeroData, status, icon, coin, hammer, bonus)
    std::string status;
    engine::Ref<engine::Picture> icon;
    int coin = 0;      // an hour of work
    float hammer = 0;  // chance of one in an hour
    float bonus = 0;   // more paid hours for every four

    int Status() const { return GamePrefs::GetInt(status); }  // 1: owned
    void SetStatus(int state) const;                          // counted by a mission
};

struct PassiveUnit {
    DESIGNED(PassiveUnit, card, status, indexFloorUnlock)
    std::vector<engine::Ref<PassiveCards>> card;  // one to three, of which the player buys one
    std::string status;
    int indexFloorUnlock = 0;  // the best floor from which on it is for sale

    int Status() const { return GamePrefs::GetInt(status); }  // the chosen card; -1: none
    void SetStatus(int card) const { GamePrefs::SetInt(status, card); }
};

// What the reel of one place in the move bar shows.
struct PlayMoveRandom {
    DESIGNED(PlayMoveRandom, move)
    std::vector<std::string> move;  // names of move assets, as in the slots

    const std::string& RandomMove() const {
        return move.at(static_cast<size_t>(engine::Random::Range(0, static_cast<int>(move.size()))));
    }
};

}  // namespace game
