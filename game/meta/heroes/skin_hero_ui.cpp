/*
 * Draws a hero's card from the profile and puts its hero on the stage when the carousel comes to
 * its page. One event redraws the card as a whole; the other brings a page number, which the card
 * compares with its own index. On a match the look, the earnings and the selection go to
 * SkinHeroManager, in that order. A click changes nothing on the card itself, it only sends the
 * carousel to its page.
 */
#include "game/meta/heroes/skin_hero_ui.h"

#include <cstdio>

#include "game/foundation/event_dispatcher.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/widgets/scroll_snap_rect.h"

namespace game {

void SkinHeroUI::OnCreate() {
    EventDispatcherExtension::RegisterListener(this, EventID::SetUpSkinHero, [this](const std::any&) { SetUI(); });
    EventDispatcherExtension::RegisterListener(this, EventID::ClickBtNextPre,
                                               [this](const std::any& page) { SetUI(std::any_cast<int>(page)); });
}

const HeroData* SkinHeroUI::Hero() const {
    const DataManager* const profile = DataManager::Find();
    const bool isThere = profile && index >= 0 && index < std::ssize(profile->listHeroData);
    return isThere ? &profile->listHeroData[static_cast<size_t>(index)] : nullptr;
}

void SkinHeroUI::SetBackground(bool isChosen) {
    if (ui::Image* const card = GetComponent<ui::Image>(); card && SkinHeroManager::Find())
        card->SetPicture(isChosen ? SkinHeroManager::Instance()->bgChoose : SkinHeroManager::Instance()->bgNormal);
}

void SkinHeroUI::SetUI() {
    const HeroData* const hero = Hero();
    if (!hero) return;
    const bool isOwned = hero->Status() == 1;
    if (imageIcon) imageIcon->SetPicture(hero->icon);
    if (imageLock) imageLock->SetActive(!isOwned);
    if (imageFrame) imageFrame->SetActive(!isOwned);
    // At a full redraw the chosen background marks the equipped hero; once a page number comes in,
    // SetUI(page) gives it to the owned hero being looked at.
    SetBackground(isOwned && DataManager::Instance()->CurrentHero() == index);
    RefreshTick();
}

void SkinHeroUI::SetUI(int page) {
    const HeroData* const hero = Hero();
    if (!hero) return;
    SetBackground(page == index && hero->Status() == 1);
    if (page == index) SetData();
}

void SkinHeroUI::SetData() {
    if (!SkinHeroManager::Find()) return;
    SkinHeroManager& screen = *SkinHeroManager::Instance();
    // Only the look changes here, so paging through the cards equips nobody.
    if (screen.hero) screen.hero->SetHeroReward(index);
    SetInfo();
    screen.SetSelected(index);
}

// Seven digits: what a share times a hundred has beyond them is no part of it.
static std::string Text(float number) {
    char text[32];
    // A share of 0.15 times 100 is about 15.000001 as a float; seven digits make it 15.00000 and
    // %g drops the zeros, which leaves 15.
    std::snprintf(text, sizeof text, "%.7g", static_cast<double>(number));
    return text;
}

void SkinHeroUI::SetInfo() {
    if (const HeroData* const hero = Hero(); hero && SkinHeroManager::Find())
        SkinHeroManager::Instance()->SetInfo(std::to_string(hero->coin), Text(hero->hammer * 100) + "%",
                                             Text(hero->bonus * 100));
}

void SkinHeroUI::RefreshTick() {
    const HeroData* const hero = Hero();
    if (imageTick) imageTick->SetActive(hero && hero->Status() == 1 && DataManager::Instance()->CurrentHero() == index);
}

void SkinHeroUI::OnClick() {
    if (SkinHeroManager::Find() && SkinHeroManager::Instance()->scroll)
        SkinHeroManager::Instance()->scroll->LerpToPage(index);
}

}  // namespace game
