// What the fourteen days give. The days of the schedule take the place of the designers' own, and the game's service
// may change single ones; heroes stay on their days.
#pragma once

#include <array>
#include <string>

#include "engine/core/per_program.h"
#include "game/names.h"
#include "game/save/meta_records.h"

namespace game {

class DailyGiftConfig {
public:
    static constexpr const char* RewardsKey = "daily_gift_rewards";

    struct Reward {
        TypeReward type = TypeReward::Coin;
        int value = 0;  // 0: the designers' day stays
    };
    static const std::array<Reward, 14> Schedule;
    static constexpr bool CoopAvailable = true;  // without a game for two devices its tickets are worth nothing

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
