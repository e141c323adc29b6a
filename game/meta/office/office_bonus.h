// What the decorations of the office bring whoever works there. Each pays for itself in a month, or in a month and a
// half when it is one of the dearer ones.
#pragma once

#include <string>

namespace game {

struct OfficeData;

class OfficeBonus {
public:
    static constexpr int HoursPerClaim = 8;
    static constexpr int PaybackDaysTier1 = 30, PaybackDaysTier2 = 45;
    static constexpr int MaxHammerPercentPerItem = 10;

    static int CoinPercent(int group, int item);
    static float HammerPercent(int group, int item);  // with one decimal place
    static bool IsOwned(int group, int item);
    static int TotalCoinPercent();     // of all that the player owns
    static float TotalHammerChance();  // likewise, 0 to 1 and beyond

    static std::string ShortLabel(int group, int item);  // both with markup; empty when it brings nothing
    static std::string ConfirmLabel(int group, int item);

private:
    static float BaseDailyCoin();
    static int Round(float x);  // halves up
    static const OfficeData* Item(int group, int item);
    static float PaybackDays(int item) { return static_cast<float>(item == 1 ? PaybackDaysTier1 : PaybackDaysTier2); }
    template <class Percent>
    static float Total(Percent percent);
};

}  // namespace game
