/*
 * Draws one item of the office's shop and carries its purchase through. A SetupOffice event
 * redraws the card from the group that OfficeManager has as current, so the same card serves
 * different groups. A tap then goes one of three ways: an item already owned is put in place at
 * once, one that costs too much opens the shop, and one that can be paid for goes to a popup. The
 * popup's answer runs static code that works from the group and item numbers alone, not from this
 * card.
 */
#include "game/meta/office/office_ui.h"

#include "engine/assets/assets.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/building_ui.h"
#include "game/meta/office/objects_building.h"
#include "game/meta/office/office_bonus.h"
#include "game/meta/office/office_manager.h"
#include "game/meta/shop/shop_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/widgets/confirm_purchase_popup.h"

namespace game {

static const BuildingData& GroupAt(int group) {
    return DataManager::Instance()->listBuildingData.at(static_cast<size_t>(group));
}
// Looked up afresh at each call, so the result follows indexCurrent. Code that must stay with one
// group keeps the number instead.
const BuildingData& OfficeUI::Group() const {
    return GroupAt(OfficeManager::Instance()->indexCurrent);
}

void OfficeUI::OnCreate() {
    EventDispatcherExtension::RegisterListener(this, EventID::SetupOffice, [this](const std::any&) { SetupUI(); });
}

// ---- how it looks

static void ShowBadge(const Ref<Label>& text, bool isShown) {
    // The badge is the label's parent, so the plate vanishes along with its text. A label that is
    // not set is passed over, which lets textBonus come here before it is made.
    if (text) text->Owner().Parent()->SetActive(isShown);
}

void OfficeUI::SetupUI() {
    // A group may have fewer items than there are cards: with 4 items, the card with index 4 hides
    // itself. A negative index turns into a huge size_t and is hidden too.
    const bool isThere = static_cast<size_t>(index) < Group().buildings.size();
    Owner().SetActive(isThere);
    if (!isThere) return;
    const OfficeData& item = Group().buildings[static_cast<size_t>(index)];
    // The status also serves as the index of the background, hence the clamp to 0..2.
    const int state = Clamp(item.Status(), 0, 2);
    const bool isPlaced = state == OfficeData::Placed, isForSale = state == OfficeData::NotOwned;
    const std::vector<Ref<Picture>>& backgrounds = OfficeManager::Instance()->bgUI;
    if (static_cast<size_t>(state) < backgrounds.size()) bg->SetPicture(backgrounds[static_cast<size_t>(state)]);
    textName->SetText(item.name);
    icon->SetPicture(item.icon);
    icon->SetNativeSize();
    icon->Owner().SetLocalScale(Vec3(isPlaced ? 1.2f : 1));
    icon->Owner().SetLocalPosition({0, isPlaced ? -15 : 15, 0});
    textNoti->Owner().SetActive(isPlaced);
    ShowBadge(textCoin, isForSale);
    ShowBadge(textHammer, isForSale);
    ShowBadge(textStatus, !isPlaced);
    textCoin->SetText(std::to_string(item.priceCoin));
    textHammer->SetText(std::to_string(item.priceHammer));
    textStatus->SetText(isForSale ? "BUY" : "EQUIP");
    if (ui::Image* const badge = textStatus->Owner().Parent()->GetComponent<ui::Image>())
        badge->SetColour(isForSale ? Colour{0, 1, 0, 1} : Colour{1, 1, 1, 1});
    // Has to come last: for an item with a bonus it replaces the icon's scale and position set
    // above.
    RefreshBonusText(state);
}

// An item not yet owned shows no bonus here; its bonus is named in the purchase popup. With a
// bonus the icon shrinks, from 1.2 to 0.9 when placed and from 1 to 0.8 when owned, and moves up
// to leave room for the bar.
void OfficeUI::RefreshBonusText(int state) {
    const std::string bonus =
        state == OfficeData::NotOwned ? "" : OfficeBonus::ShortLabel(OfficeManager::Instance()->indexCurrent, index);
    if (bonus.empty()) return ShowBadge(textBonus, false);
    EnsureBonusText();
    ShowBadge(textBonus, true);
    textBonus->SetText(bonus);
    const bool isPlaced = state == OfficeData::Placed;
    icon->Owner().SetLocalScale(Vec3(isPlaced ? 0.9f : 0.8f));
    icon->Owner().SetLocalPosition({0, isPlaced ? 24 : 16, 0});
}

// Builds the bar once; later calls return at the first line. The label is a copy of the name's,
// put under the bar, so that the bar is its parent and ShowBadge can hide both.
void OfficeUI::EnsureBonusText() {
    if (textBonus) return;
    SceneObject& bar = SceneObject::Create("BonusBar", &Owner());
    auto& plate = bar.AddComponent<ui::Image>();
    plate.SetPicture(Assets::Find<Picture>("panel_white"));
    plate.SetColour({0.07f, 0.08f, 0.2f, 0.9f});  // the ink of all plates
    plate.takesTouches = false;
    plate.GetRect().SetSizeDelta({390, 46});
    plate.GetRect().SetAnchoredPosition({0, -66});
    SceneObject& copy = textName->Owner().Copy(&bar);
    copy.SetName("TextBonus");
    textBonus = copy.GetComponent<Label>();
    textBonus->takesTouches = false;
    textBonus->SetMarkup(true);
    textBonus->SetAlign(TextAlign::Centre);
    textBonus->SetWraps(false);
    textBonus->SetAutoSize(20, 32);
    textBonus->GetRect().Stretch({6, 0, 6, 0});
}

// ---- what a tap does

void OfficeUI::Onlick() {
    const int group = OfficeManager::Instance()->indexCurrent;
    const OfficeData& item = Group().buildings.at(static_cast<size_t>(index));
    if (item.Status() == OfficeData::Placed) return;
    if (item.Status() == OfficeData::Owned) {
        Group().SetOffice(index);
        OfficeManager::Instance()->Show(false);
        // The office itself may not be loaded. Show(index) hides the group's other objects first.
        if (ObjectsBuilding::Find())
            ObjectsBuilding::Instance()->listObjectNew.at(static_cast<size_t>(group)).Show(index);
        return;
    }
    const DataManager& profile = *DataManager::Instance();
    // Being short of either currency is enough to end here, and the shop opens on the coin page in
    // both cases.
    if (profile.Coin() < item.priceCoin || profile.NumHammer() < item.priceHammer) {
        if (ShopManager::Find()) ShopManager::Instance()->ClickBtShop(ShopManager::CoinPage);
        return;
    }
    // Group and index are copied into the callback: by the time the player answers, another group
    // may be current or this card may be gone.
    if (ConfirmPurchasePopup::Find())
        ConfirmPurchasePopup::Instance()->Show(
            item.icon, item.priceCoin, item.priceHammer, [group, which = index] { ConfirmBuy(group, which); },
            OfficeBonus::ConfirmLabel(group, index));
}

void OfficeUI::ConfirmBuy(int group, int item) {
    DataManager& profile = *DataManager::Instance();
    const OfficeData& bought = GroupAt(group).buildings.at(static_cast<size_t>(item));
    // Checked again, since status and balance may have changed while the popup was open. A second
    // confirmation finds the item owned and takes no payment.
    if (bought.Status() != OfficeData::NotOwned || profile.Coin() < bought.priceCoin ||
        profile.NumHammer() < bought.priceHammer)
        return;
    GroupAt(group).SetOffice(item);
    profile.SetCoin(profile.Coin() - bought.priceCoin);
    profile.SetNumHammer(profile.NumHammer() - bought.priceHammer);
    if (OfficeManager::Find()) OfficeManager::Instance()->Show(false);
    ShowBought(group, item);
}

void OfficeUI::ShowBought(int group, int item) {
    // Without a button for the group, the effect is played by the variant that needs none.
    if (BuildingUI* const button = BuildingManager::Find() ? BuildingManager::Instance()->ButtonOf(group) : nullptr)
        button->EffectBuilding(item, /*confetti*/ true);
    else
        BuildingUI::EffectBuildingNoUI(group, item, /*confetti*/ true);
}

}  // namespace game
