// The menu's shop: a strip of pages below a row of tabs. Others open it on the page that has what a player is short of.
// It has coins and hammers only: furniture is bought in office/office_ui.cpp.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/known.h"
#include "game/names.h"

namespace game {

class ShopManager : public Component, public Known<ShopManager> {  // none outside the menu
    DESIGNED(ShopManager, popup, content, btShop, btOn, btOff, popupRewardCoin, popupRewardHammer, textValueRewardCoin,
             textValueRewardHammer)
    OPERATIONS(ShopManager, ClickBtShop, Show, MoveContent, GetReward)
public:
    static constexpr int CoinPage = 2, HammerPage = 3;

    void ClickBtShop(int i);  // opens it on that page
    void Show(bool b);        // on the page that was left
    void MoveToPage(int index);
    void HighlightBtShop(int i);
    void MoveContent();            // the strip was moved: its tab follows
    int ViewingPage() const;       // -1: there is none
    int FirstVisiblePage() const;  // likewise
    static float ViewportWidth(const RectTransform& content);
    static float PageTargetX(const RectTransform& content, int index, float viewWidth);  // where that page is centred

    void ShowPopupRewardCoin(int i);
    void ShowPopupRewardHammer(int i);
    void GetReward();                  // the player has seen it
    static void ShowPopupReturnNew();  // the career plan was closed: whoever waits for it may go on

    void OnCreate() override;
    void OnStart() override;
    void OnAfterFrame() override;

private:
    bool IsPage(int index) const;

    int _page = -1;      // whose tab is lit
    Vec2 _widths{0, 0};  // of the window and the strip
    Ref<SceneObject> popup;
    Ref<RectTransform> content;          // its children are the pages
    std::vector<Ref<ui::Image>> btShop;  // a tab for each
    Ref<Picture> btOn, btOff;
    Ref<SceneObject> popupRewardCoin, popupRewardHammer;
    Ref<Label> textValueRewardCoin, textValueRewardHammer;
};

}  // namespace game
