/*
 * Opens the popup three times with a callback that counts purchases, and answers No, Close and Yes
 * in turn.
 */
#include "game/ui/widgets/confirm_purchase_popup.h"

#include <gtest/gtest.h>

#include "tests/game/app/played.h"

using namespace engine;

TEST(ConfirmPurchasePopup, OnlyYesBuys) {
    tests::Played game("Try Purchase Dialog");
    game.Frame();
    game::ConfirmPurchasePopup& popup = *game::ConfirmPurchasePopup::Instance();
    const SceneObject& content = *popup.Owner().FindChild("Content");
    const auto press = [&](const char* button) { content.FindBelow(button)->GetComponent<Button>()->Click(); };
    int bought = 0;
    for (const char* const button : {"No", "Close", "Yes"}) {
        // Only the Yes round passes a status text, so the loop sees the Status object both hidden
        // and shown.
        popup.Show(
            nullptr, 200, 3, [&] { ++bought; }, button[0] == 'Y' ? "+5% coins" : "");
        EXPECT_TRUE(content.IsActive());
        EXPECT_EQ(content.FindBelow("Message")->GetComponent<Label>()->Text(),
                  "Do you want to spend 3 Hammer and 200 Money to buy this item?");
        EXPECT_EQ(content.FindBelow("Status")->IsActive(), button[0] == 'Y');
        // Yes has to come last in the list: the count is still 0 at each opening, and 1 after the
        // loop.
        EXPECT_EQ(bought, 0);
        game.Run(0.5f);
        press(button);
        EXPECT_FALSE(content.IsActive());
    }
    EXPECT_EQ(bought, 1);
    popup.OnYes();  // nothing is asked
    EXPECT_EQ(bought, 1);
}
