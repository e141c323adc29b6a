/*
 * Works out from the price of a decoration what it adds to a hero's work, as a percentage of coins
 * and a chance of hammers, and puts both into words. The percentages are chosen so that the price
 * comes back within PaybackDays, and the totals add up those of the things that are owned. Nothing
 * is kept between calls: the figures follow the profile, including the pay of its first hero.
 */
#include "game/meta/office/office_bonus.h"

#include "game/foundation/extensions/text_of.h"
#include "game/save/data_manager.h"

namespace game {

const OfficeData* OfficeBonus::Item(int group, int item) {
    const DataManager* const profile = DataManager::Find();
    if (!profile || group < 0 || static_cast<size_t>(group) >= profile->listBuildingData.size()) return nullptr;
    const std::vector<OfficeData>& items = profile->listBuildingData[static_cast<size_t>(group)].buildings;
    return item >= 0 && static_cast<size_t>(item) < items.size() ? &items[static_cast<size_t>(item)] : nullptr;
}

int OfficeBonus::Round(float x) {
    return static_cast<int>(std::floor(x + 0.5f));
}

// What the first hero earns in a day of one claim, in a bare office.
float OfficeBonus::BaseDailyCoin() {
    const DataManager* const profile = DataManager::Find();
    if (!profile || profile->listHeroData.empty()) return 1;
    const HeroData& hero = profile->listHeroData[0];
    // The cast drops the fraction: a bonus of 0.7 gives 1.4, so one hour more and nine in all.
    const int hours = HoursPerClaim + static_cast<int>(2 * hero.bonus);  // more of them for every four
    // At least 1, because CoinPercent divides by it.
    return static_cast<float>(std::max(1, hero.coin * hours));
}

int OfficeBonus::CoinPercent(int group, int item) {
    const OfficeData* const thing = Item(group, item);
    if (item == 0 || !thing || thing->priceCoin <= 0) return 0;  // 0 is the room itself
    // Item 1 at 3000 coins, with 1000 as the daily base, gives 3000 / (30 * 1000) * 100 = 10
    // percent. However cheap, a thing with a price brings at least 1.
    return std::max(1, Round(static_cast<float>(thing->priceCoin) / (PaybackDays(item) * BaseDailyCoin()) * 100));
}

float OfficeBonus::HammerPercent(int group, int item) {
    const OfficeData* const thing = Item(group, item);
    if (item == 0 || !thing || thing->priceHammer <= 0) return 0;
    const float hours = PaybackDays(item) * HoursPerClaim;
    // Counted in tenths of a percent: item 1 at 6 hammers gives 6 / (30 * 8) * 1000 = 25, which is
    // 2.5 percent. The clamp below keeps the result between 0.1 and 10.
    const int tenths = RoundToInt(static_cast<float>(thing->priceHammer) / hours * 1000);
    return static_cast<float>(Clamp(tenths, 1, 10 * MaxHammerPercentPerItem)) / 10;
}

bool OfficeBonus::IsOwned(int group, int item) {
    const OfficeData* const thing = Item(group, item);
    return thing && thing->Status() != OfficeData::NotOwned;
}

// Item gives null past the end of a group, and that ends the inner loop. It starts at 1 since the
// room itself brings nothing.
template <class Percent>
float OfficeBonus::Total(Percent percent) {
    float total = 0;
    const size_t groups = DataManager::Find() ? DataManager::Instance()->listBuildingData.size() : 0;
    for (int group = 0; group < static_cast<int>(groups); ++group)
        for (int item = 1; Item(group, item); ++item)
            if (IsOwned(group, item)) total += static_cast<float>(percent(group, item));
    return total;
}
int OfficeBonus::TotalCoinPercent() {
    return static_cast<int>(Total(CoinPercent));
}
float OfficeBonus::TotalHammerChance() {
    return Total(HammerPercent) / 100;
}

// ---- in words

static std::string CoinPart(int percent) {
    return percent > 0 ? "<color=#7DFF6B>+" + std::to_string(percent) + "% Money</color>" : "";
}
static std::string HammerPart(float percent) {
    return percent > 0 ? "<color=#7FE6FF>+" + TextOfNumber(percent) + "% Hammer</color>" : "";
}

std::string OfficeBonus::ShortLabel(int group, int item) {
    const std::string coins = CoinPart(CoinPercent(group, item)), hammers = HammerPart(HammerPercent(group, item));
    return coins + (coins.empty() || hammers.empty() ? "" : "   ") + hammers;
}

std::string OfficeBonus::ConfirmLabel(int group, int item) {
    const std::string coins = CoinPart(CoinPercent(group, item)), hammers = HammerPart(HammerPercent(group, item));
    if (coins.empty() && hammers.empty()) return "";
    return "With this decoration, you gain an additional " + coins + (coins.empty() || hammers.empty() ? "" : " and ") +
           hammers + (hammers.empty() ? "" : " drop chance") + " when your character works.";
}

}  // namespace game
