/*
 * Fills the profile's list of daily gifts from the designed days and lays single remote changes
 * over them. Refresh keeps a copy of the designed list the first time and starts from that copy
 * ever after, so changes never pile up. Both the designed days and the remote ones pass through
 * Set, which guards hero days and limits. ApplyRemote may come before the profile exists, since
 * its text is kept for the next Refresh.
 */
#include "game/meta/gifts/daily_gift_config.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <optional>

#include "engine/assets/assets.h"
#include "engine/assets/json.h"
#include "engine/core/log.h"
#include "game/coop/link/p2p_coop_access.h"
#include "game/meta/gifts/daily_gift_icons.h"
#include "game/save/data_manager.h"

namespace game {

// The highest value Set accepts for a kind. Skin gives 0, so no day can be turned into a hero's.
int DailyGiftConfig::MaxValue(TypeReward type) {
    switch (type) {
        case TypeReward::Coin:
            return 100000;
        case TypeReward::Hammer:
            return 50;
        case TypeReward::Unstoppable:
            return 10;
        case TypeReward::CoopTicket:
            return 20;
        case TypeReward::Skin:
            break;
    }
    return 0;
}

std::string DailyGiftConfig::Label(TypeReward type, const std::string& value) {
    if (type == TypeReward::Skin) return value;
    return (type == TypeReward::CoopTicket ? "CO-OP +" : "+") + value;
}

void DailyGiftConfig::Grant(TypeReward type, int amount) {
    DataManager* const profile = DataManager::Find();
    if (amount <= 0 || !profile) return;
    switch (type) {
        case TypeReward::Coin:
            return profile->SetCoin(DataManager::Sum(profile->Coin(), amount));
        case TypeReward::Hammer:
            return profile->SetNumHammer(DataManager::Sum(profile->NumHammer(), amount));
        case TypeReward::Unstoppable:
            return profile->SetItemUnstoppableCount(DataManager::Sum(profile->ItemUnstoppableCount(), amount));
        case TypeReward::CoopTicket:
            return P2PCoopAccess::GrantHostTickets(amount);
        case TypeReward::Skin:
            return;
    }
}

// ---- the fourteen days, always made anew from the designers' own

std::vector<DailyGiftConfig::Reward> DailyGiftConfig::Schedule() {
    std::vector<Reward> days;
    // A hero's day becomes an empty Reward with value 0, which Set refuses, so the entry that
    // Refresh has copied back stays as it was.
    for (const DailyData& day : _original)
        days.push_back(day.type == TypeReward::Skin ? Reward() : Reward{day.type, std::atoi(day.value.c_str())});
    return days;
}

void DailyGiftConfig::Refresh() {
    DataManager* const profile = DataManager::Find();
    if (!profile || profile->listDailyData.empty()) return;
    std::vector<DailyData>& list = profile->listDailyData;
    // This has to happen before the list is first changed, or altered days would pass for designed
    // ones.
    if (_original.empty()) _original.assign(list.begin(), list.end());
    std::copy_n(_original.begin(), std::min(_original.size(), list.size()), list.begin());
    int day = 0;
    // Passing the designed days through Set gives them their pictures from IconFor. A day that Set
    // refuses keeps its copied entry.
    for (const Reward& reward : Schedule()) Set(list, day++, reward.type, reward.value);
    ApplyRemoteRewards(list);
}

bool DailyGiftConfig::Set(std::vector<DailyData>& list, int index, TypeReward type, int value) {
    if (index < 0 || index >= std::ssize(list) || index >= std::ssize(_original)) return false;
    const size_t day = static_cast<size_t>(index);
    // It is the designed kind that counts here, not what the list holds now. A refused change
    // leaves the day untouched.
    if (_original[day].type == TypeReward::Skin || value <= 0 || value > MaxValue(type)) return false;
    list[day] = {type, IconFor(type, value, day), std::to_string(value)};
    return true;
}

// Looks for a picture in the icon asset, then in the day's own design if the kind is the same,
// then in any designed day of that kind. The day's own picture is the last resort, even if it
// shows another kind.
Ref<Picture> DailyGiftConfig::IconFor(TypeReward type, int value, size_t index) {
    if (const DailyGiftIcons* const icons = Assets::Find<DailyGiftIcons>("DailyGiftIcons"))
        if (const Ref<Picture> icon = icons->For(type, value)) return icon;
    if (_original[index].type == type) return _original[index].icon;
    for (const DailyData& other : _original)
        if (other.type == type && other.icon) return other.icon;
    return _original[index].icon;
}

// ---- single days as the game's service has them

void DailyGiftConfig::ApplyRemote(const std::string& rewardsJson) {
    _remoteJson.assign(rewardsJson);
    Refresh();
}

static std::optional<TypeReward> KindOf(const std::string& name) {
    // The characters are taken as unsigned because std::tolower is undefined for negative values
    // other than EOF.
    const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    for (const EnumName<TypeReward>& kind : EnumNames<TypeReward>())
        if (std::equal(name.begin(), name.end(), kind.name.begin(), kind.name.end(), isSame)) return kind.value;
    return std::nullopt;
}

void DailyGiftConfig::ApplyRemoteRewards(std::vector<DailyData>& list) {
    if (_remoteJson.empty()) return;
    RewardPatch patch;
    try {
        FromJson(_remoteJson, patch);
    } catch (const std::exception& error) {
        // Refresh has already restored the designed days, so a text that cannot be read leaves
        // those in force.
        return Log::Warning(std::string("DailyGiftConfig: invalid daily_gift_rewards, ignored. ") + error.what());
    }
    if (patch.days.empty()) return;
    int applied = 0;
    // Days count from 1 here and from 0 in Set, so day 3 changes index 2. Set's true adds 1, and
    // unknown kinds or refused values show up in the log as the gap between the two numbers.
    for (const RewardDay& change : patch.days)
        if (const std::optional<TypeReward> type = KindOf(change.type); type && change.day > 0)
            applied += Set(list, change.day - 1, *type, change.value);
    Log::Info("DailyGiftConfig: applied " + std::to_string(applied) + "/" + std::to_string(patch.days.size()) +
              " daily reward override(s)");
}

}  // namespace game
