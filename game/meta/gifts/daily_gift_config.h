// What the fourteen days give: as designed in assets/profile/daily_gifts.json, but the game's service may change single
// ones. Heroes stay on their days.
#pragma once

#include <string>
#include <vector>

#include "engine/core/per_program.h"
#include "game/names.h"
#include "game/save/meta_records.h"

namespace game {

class DailyGiftConfig {
public:
    static constexpr const char* RewardsKey = "daily_gift_rewards";

    struct Reward {
        TypeReward type = TypeReward::Coin;
        int value = 0;  // 0: it is a hero's day
    };
    static std::vector<Reward> Schedule();

    static void Refresh();
    static void ApplyRemote(const std::string& rewardsJson);
    static void Grant(TypeReward type, int amount);  // the caller saves
    static std::string Label(TypeReward type, const std::string& value);
    static int MaxValue(TypeReward type);  // 0: none of these can be given

private:
    struct RewardDay {
        DESIGNED(RewardDay, day, type, value)
        int day = 0;  // from 1 on
        std::string type;
        int value = 0;
    };
    struct RewardPatch {
        DESIGNED(RewardPatch, days)
        std::vector<RewardDay> days;
    };
    static bool Set(std::vector<DailyData>& list, int index, TypeReward type, int value);
    static Ref<Picture> IconFor(TypeReward type, int value, size_t index);
    static void ApplyRemoteRewards(std::vector<DailyData>& list);

    inline static PerProgram<std::vector<DailyData>> _original;  // as designed
    inline static PerProgram<std::string> _remoteJson;
};

}  // namespace game
