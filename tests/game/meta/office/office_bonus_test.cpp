/*
 * Checks how much an office thing adds to the hero's wages, going by its price and its place in
 * the list, and that the totals count what the player owns. The first hero is set to earn 100
 * coins a day, which makes the percentages easy to follow.
 */
#include "game/meta/office/office_bonus.h"

#include "tests/game/save/saved.h"

using namespace game;

namespace {

class OfficeBonusTest : public tests::Saved {};

}  // namespace

TEST_F(OfficeBonusTest, PaysForItselfInAMonthOrInOneAndAHalf) {
    struct Case {
        const char* rule;
        int item, coins, hammers;
        int coinPercent;
        float hammerPercent;
        std::string label = "";
    };
    // Place 1 is repaid in 30 days and place 2 in 45: 600 / (100 x 30) is 20 percent, 600 / (100 x
    // 45) is 13. Hammers reckon with eight hours a day: 5 / (30 x 8) is 2.1 percent, and 25 / 240
    // would be 10.4 but is held at 10.
    const Case cases[] = {
        {"the room itself brings nothing", 0, 600, 5, 0, 0},
        {"neither does what costs nothing", 1, 0, 0, 0, 0},
        {"a month", 1, 600, 0, 20, 0, "<color=#7DFF6B>+20% Money</color>"},
        {"a month and a half for the dearer ones", 2, 600, 0, 13, 0, "<color=#7DFF6B>+13% Money</color>"},
        {"halves go up", 2, 2025, 0, 45, 0, "<color=#7DFF6B>+45% Money</color>"},
        {"something at least", 1, 1, 0, 1, 0, "<color=#7DFF6B>+1% Money</color>"},
        {"hammers, to a tenth", 1, 0, 5, 0, 2.1f, "<color=#7FE6FF>+2.1% Hammer</color>"},
        {"hammers of a dearer one", 2, 0, 12, 0, 3.3f, "<color=#7FE6FF>+3.3% Hammer</color>"},
        {"never more than a tenth", 1, 0, 25, 0, 10, "<color=#7FE6FF>+10% Hammer</color>"},
        {"both", 1, 600, 5, 20, 2.1f, "<color=#7DFF6B>+20% Money</color>   <color=#7FE6FF>+2.1% Hammer</color>"},
    };
    Start();
    Profile().listHeroData[0].coin = 10;
    Profile().listHeroData[0].bonus = 1;  // ten hours a day: 100 coins
    std::vector<OfficeData>& items = Profile().listBuildingData[1].buildings;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // Puts all three things back to no price, so that nothing is left from the case before.
        items.assign(3, {"thing", "Thing"});
        items[static_cast<size_t>(c.item)].priceCoin = c.coins;
        items[static_cast<size_t>(c.item)].priceHammer = c.hammers;
        EXPECT_EQ(OfficeBonus::CoinPercent(1, c.item), c.coinPercent);
        EXPECT_FLOAT_EQ(OfficeBonus::HammerPercent(1, c.item), c.hammerPercent);
        EXPECT_EQ(OfficeBonus::ShortLabel(1, c.item), c.label);
        EXPECT_EQ(OfficeBonus::ConfirmLabel(1, c.item).empty(), c.label.empty());
    }
    // This is still the state of the last case, the one with both prices; a case added after it
    // would change the text.
    EXPECT_EQ(OfficeBonus::ConfirmLabel(1, 1),
              "With this decoration, you gain an additional <color=#7DFF6B>+20% Money</color> and "
              "<color=#7FE6FF>+2.1% Hammer</color> drop chance when your character works.");
}

TEST_F(OfficeBonusTest, CountsWhatThePlayerOwnsWhereverItIs) {
    Start();
    Profile().listHeroData[0].coin = 10;
    Profile().listHeroData[0].bonus = 1;
    Profile().listBuildingData[0].buildings = {
        {"room 0", ""}, {"thing a", "", {}, 600, 5}, {"thing b", "", {}, 900, 0}};
    Profile().listBuildingData[2].buildings = {{"room 2", ""}, {"thing c", "", {}, 300, 0}};
    EXPECT_EQ(OfficeBonus::TotalCoinPercent(), 0);
    Profile().listBuildingData[0].SetOffice(1);
    Profile().listBuildingData[2].SetOffice(1);
    Profile().listBuildingData[2].SetOffice(0);  // it waits in the cellar now
    // Thing a gives 600 / 3000 = 20 percent and thing c 300 / 3000 = 10. Thing b was never taken,
    // and c counts although the room shows something else now.
    EXPECT_EQ(OfficeBonus::TotalCoinPercent(), 30);
    EXPECT_FLOAT_EQ(OfficeBonus::TotalHammerChance(), 0.021f);
}
