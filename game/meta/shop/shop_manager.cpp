/*
 * Keeps a strip of pages and a row of tabs in step, and shows what a purchase brought. Movement
 * goes both ways: scrolling the strip lights the tab of the nearest page, while opening the shop
 * or picking a tab moves the strip. Both meet in HighlightBtShop, which records the page that a
 * change of width returns to. The DataManager methods at the end raise the balance and then ask
 * the shop, if there is one, to show the amount.
 */
#include "game/meta/shop/shop_manager.h"

#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "game/save/data_manager.h"

namespace game {

void ShopManager::OnCreate() {
    instance = this;
}

void ShopManager::OnStart() {
    // Listens to the scroll view around the strip, so that dragging also changes the lit tab.
    if (ScrollView* const window = content ? content->GetComponentInParents<ScrollView>() : nullptr)
        window->Moved().Add(this, [this](Vec2) { MoveContent(); });
    GetReward();
    Show(false);
    MoveContent();
}

// ---- pages

bool ShopManager::IsPage(int index) const {
    // A page that is switched off counts as no page, so pages can be left out without renumbering
    // the rest.
    return content && index >= 0 && static_cast<size_t>(index) < content->Owner().ChildCount() &&
           content->Owner().Child(static_cast<size_t>(index)).IsActive();
}

float ShopManager::ViewportWidth(const RectTransform& content) {
    const RectTransform* const window = content.Parent();
    return window ? window->Size().x : 0;
}

// Gives the strip's x at which the page sits in the middle of the window, held so that no gap
// opens at either end. With a window of 1000 and a strip of 4000, a page at 1500 gives -1000; one
// at 3900 would give -3400 and is held at -3000. A strip narrower than the window stays at 0. For
// a missing page the strip's present x is returned.
float ShopManager::PageTargetX(const RectTransform& content, int index, float viewWidth) {
    const bool isPage = index >= 0 && static_cast<size_t>(index) < content.Owner().ChildCount();
    const RectTransform* const page =
        isPage ? content.Owner().Child(static_cast<size_t>(index)).GetComponent<RectTransform>() : nullptr;
    if (!page) return content.AnchoredPosition().x;
    return Clamp(viewWidth / 2 - page->AnchoredPosition().x, std::min(0.0f, viewWidth - content.Size().x), 0.0f);
}

// Compares the strip's x with the target of each active page that has a tab. On a tie the lower
// index wins, as happens when the clamp gives two pages the same target.
int ShopManager::ViewingPage() const {
    int nearest = -1;
    float least = Infinity;
    for (int i = 0; i < static_cast<int>(btShop.size()); ++i) {
        if (!IsPage(i)) continue;
        const float away = std::fabs(PageTargetX(*content, i, ViewportWidth(*content)) - content->AnchoredPosition().x);
        if (away >= least) continue;
        least = away;
        nearest = i;
    }
    return nearest;
}

int ShopManager::FirstVisiblePage() const {
    for (int i = 0; content && i < static_cast<int>(content->Owner().ChildCount()); ++i)
        if (IsPage(i)) return i;
    return -1;
}

void ShopManager::MoveToPage(int index) {
    if (!IsPage(index)) return;
    // The layout is rebuilt first because the target is worked out from the page's position and
    // the strip's width. The velocity is cleared so that an earlier swipe does not carry the strip
    // on.
    if (Layout* const layout = content->GetComponent<Layout>()) layout->Rebuild();
    if (ScrollView* const window = content->GetComponentInParents<ScrollView>()) window->SetVelocity({0, 0});
    content->SetAnchoredPosition(
        {PageTargetX(*content, index, ViewportWidth(*content)), content->AnchoredPosition().y});
    HighlightBtShop(index);
}

// When a phone is turned the page stays.
void ShopManager::OnAfterFrame() {
    if (!content) return;
    const Vec2 widths(ViewportWidth(*content), content->Size().x);
    // The new widths are stored and compared with the old in one step, so the strip is placed
    // again once for each change. While _page is -1, MoveToPage does nothing.
    if (std::exchange(_widths, widths) != widths) MoveToPage(_page);
}

void ShopManager::HighlightBtShop(int i) {
    _page = i;
    for (size_t tab = 0; tab < btShop.size(); ++tab)
        if (btShop[tab]) btShop[tab]->SetPicture(static_cast<int>(tab) == i ? btOn : btOff);
}

void ShopManager::MoveContent() {
    if (const int page = ViewingPage(); page >= 0) HighlightBtShop(page);
}

// ---- opening it

void ShopManager::ClickBtShop(int i) {
    if (popup) popup->SetActive(true);
    // If no page is active, i becomes -1: all tabs go dark and the strip stays where it is.
    if (!IsPage(i)) i = FirstVisiblePage();
    HighlightBtShop(i);
    MoveToPage(i);
}

void ShopManager::Show(bool b) {
    if (popup) popup->SetActive(b);
    // Closing leaves the strip alone, which is how the next opening finds the page that was left.
    if (!b || !content) return;
    if (Layout* const layout = content->GetComponent<Layout>()) layout->Rebuild();
    const int page = ViewingPage();
    MoveToPage(page >= 0 ? page : FirstVisiblePage());
}

// ---- what a player got

static void ShowAmount(const Ref<SceneObject>& popup, const Ref<Label>& text, int amount) {
    if (text) text->SetText("+ " + std::to_string(amount));
    if (popup) popup->SetActive(true);
}

void ShopManager::ShowPopupRewardCoin(int i) {
    ShowAmount(popupRewardCoin, textValueRewardCoin, i);
}
void ShopManager::ShowPopupRewardHammer(int i) {
    ShowAmount(popupRewardHammer, textValueRewardHammer, i);
}

void ShopManager::GetReward() {
    if (popupRewardCoin) popupRewardCoin->SetActive(false);
    if (popupRewardHammer) popupRewardHammer->SetActive(false);
}

void ShopManager::ShowPopupReturnNew() {
    if (DataManager::Find()) DataManager::Instance()->isUpgrade = false;
}

// The balance is raised whether or not a shop exists; only the popup depends on it. A card number
// outside the list makes at() throw.
void DataManager::BuyCoin(int card) {
    const int coins = listCoinShopData.at(static_cast<size_t>(card)).value;
    SetCoin(Sum(Coin(), coins));
    if (ShopManager::Find()) ShopManager::Instance()->ShowPopupRewardCoin(coins);
}

void DataManager::BuyHammer(int card) {
    const int hammers = listHammerShopData.at(static_cast<size_t>(card)).value;
    SetNumHammer(Sum(NumHammer(), hammers));
    if (ShopManager::Find()) ShopManager::Instance()->ShowPopupRewardHammer(hammers);
}

}  // namespace game
