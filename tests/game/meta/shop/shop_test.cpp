/*
 * Checks the menu's shop: which page a number opens, where the strip of pages comes to rest, and
 * what a video promises and pays. The keeper is asked for a page and the result is read back from
 * the tabs, the strip's position, the card texts and the profile. The strip's arithmetic is also
 * tried alone, on objects made for it with round sizes.
 */
#include "engine/ui/image.h"
#include "engine/window/screen.h"
#include "game/meta/shop/shop_manager.h"
#include "tests/game/meta/menu.h"

using namespace game;

namespace {

class Shop : public tests::Menu {
protected:
    static ShopManager& Keeper() { return *ShopManager::Instance(); }
    // The open tab is known only by its picture, so this returns the index of the child that wears
    // "paper_tab", or -1 if none does.
    static int ShownTab() {
        int shown = -1, tab = 0;
        for (const SceneObject* const each : Find("Tabs").Children()) {
            if (each->GetComponent<ui::Image>()->GetPicture()->Name() == "paper_tab") shown = tab;
            ++tab;
        }
        return shown;
    }
};

}  // namespace

TEST_F(Shop, OpensOnThePageThatIsAskedFor) {
    EXPECT_FALSE(Find("Shop").IsActive());
    struct Case {
        const char* rule;
        int asked, opens;
    };
    // Numbers outside the pages, above or below, open page 0 instead of failing.
    const Case cases[] = {
        {"hammers", ShopManager::HammerPage, 3},
        {"coins", ShopManager::CoinPage, 2},
        {"a page that there is not", 7, 0},
        {"nor this one", -1, 0},
        {"heroes", 1, 1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Keeper().ClickBtShop(c.asked);
        EXPECT_TRUE(Find("Shop").IsActive());
        EXPECT_EQ(Keeper().ViewingPage(), c.opens);
        EXPECT_EQ(ShownTab(), c.opens);
        // The strip moves in this time, and what it passes must not change the page.
        game.Run(0.2f);
        EXPECT_EQ(Keeper().ViewingPage(), c.opens) << "and stays there";
    }
    Keeper().Show(false);
    Keeper().Show(true);
    EXPECT_EQ(Keeper().ViewingPage(), 1) << "as it was left";
    Keeper().ClickBtShop(ShopManager::HammerPage);
    // Kept so that the second turn of the loop puts the old size back for whatever runs later.
    const Vec2Int before = engine::Screen::Size();
    for (const Vec2Int& size : {Vec2Int(1080, 2400), before}) {
        engine::Screen::SetSize(size);
        game.Run(0.1f);
        const RectTransform& pages = *Find("Pages").GetComponent<RectTransform>();
        // The target is worked out anew for each size, since the width of the window decides where
        // a page must stand.
        EXPECT_NEAR(pages.AnchoredPosition().x,
                    ShopManager::PageTargetX(pages, ShopManager::HammerPage, ShopManager::ViewportWidth(pages)), 1)
            << "a phone was turned";
    }
    Keeper().ClickBtShop(1);
    // With the first page hidden, asking for 0 must skip to the next one shown, 1.
    Find("Pages").Child(0).SetActive(false);
    Keeper().ClickBtShop(0);
    EXPECT_EQ(Keeper().ViewingPage(), 1) << "the first that is shown";
}

TEST_F(Shop, AStripThatFitsStaysWhereItIs) {
    SceneObject& window = SceneObject::Create("Window");
    window.AddComponent<RectTransform>().SetSizeDelta({1000, 100});
    auto& strip = SceneObject::Create("Strip", &window).AddComponent<RectTransform>();
    // 600 fits into the window's 1000, so the strip stays at 0 although its page lies at 900.
    strip.SetSizeDelta({600, 100});
    SceneObject::Create("Page", &strip.Owner()).AddComponent<RectTransform>().SetAnchoredPosition({900, 0});
    EXPECT_EQ(ShopManager::PageTargetX(strip, 0, ShopManager::ViewportWidth(strip)), 0);
    strip.SetSizeDelta({3000, 100});
    // Now the strip is wider than the window and moves: 1000 / 2 - 900 = -400 brings the page to
    // the middle.
    EXPECT_EQ(ShopManager::PageTargetX(strip, 0, ShopManager::ViewportWidth(strip)), -400);
}

TEST_F(Shop, SaysOnTheCardWhatAVideoPays) {
    Keeper().Show(true);
    // One frame after opening, so that the cards have their texts.
    game.Frame();
    const auto promised = [](const char* page) {
        return Text(*Find("Pages").FindChild(page)->FindBelow("Amount"), "Text");
    };
    EXPECT_EQ(promised("Coins/Video Card"), "+" + std::to_string(Profile().listCoinShopData[0].value));
    EXPECT_EQ(promised("Hammers/Video Card"), "+" + std::to_string(Profile().listHammerShopData[0].value));
}

TEST_F(Shop, PaysForEveryVideo) {
    const int coins = Profile().Coin(), pay = Profile().listCoinShopData[0].value;
    for (int video = 1; video <= 2; ++video) {
        Keeper().ClickBtShop(ShopManager::CoinPage);
        Find("Pages").FindChild("Coins/Video Card/Watch")->GetComponent<Button>()->Click();
        // Long enough for the whole video. The coins are in the profile before GetReward, which
        // here only has to close the panel.
        game.Run(18);
        // Counted from the start, so a second video that paid nothing, or twice, would show.
        EXPECT_EQ(Profile().Coin(), coins + pay * video);
        EXPECT_TRUE(Find("Reward Coins").IsActive());
        EXPECT_EQ(Text(Find("Reward Coins"), "Sheet/Value"), "+ " + std::to_string(pay));
        Keeper().GetReward();
        EXPECT_FALSE(Find("Reward Coins").IsActive());
    }
    EXPECT_EQ(game.problems, std::vector<std::string>());
}
