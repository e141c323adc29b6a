/*
 * Offers heroes in exchange for watched videos and counts the videos towards each. ShowPending
 * picks an offer and Show puts it on the popup; from there, or from the screen of heroes, WatchAd
 * leads through CountAd to Unlock, and the caller's onChanged then redraws whichever screen asked.
 * The shown flag and the count are kept in GamePrefs under a key for each hero, so progress
 * outlasts the program. In memory there are only `current`, the offer on the popup, and
 * `adRequested`, which lets one video be asked for at a time.
 */
#include "game/meta/heroes/free_hero_offer.h"

#include <algorithm>

#include "game/meta/heroes/skin_hero_manager.h"
#include "game/online/firebase_init.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_control.h"

namespace game {

static std::string ShownKey(int hero) {
    return SavedKeys::freeHeroShown + std::to_string(hero);
}
static std::string AdsKey(int hero) {
    return SavedKeys::freeHeroAds + std::to_string(hero);
}

// Null without a profile or for an index outside listHeroData; IsUnlocked then answers false and
// Unlock does nothing.
static const HeroData* FindHero(int index) {
    const DataManager* const profile = DataManager::Find();
    const bool isThere = profile && index >= 0 && index < std::ssize(profile->listHeroData);
    return isThere ? &profile->listHeroData[static_cast<size_t>(index)] : nullptr;
}

void FreeHeroOffer::OnCreate() {
    instance = this;
    if (popup) popup->SetActive(false);
    if (btClose) btClose->Clicked().Add(this, &FreeHeroOffer::Close);
    if (btWatch)
        btWatch->Clicked().Add(this, [this] {
            // WatchAd runs this callback only if the component still exists, so it can hold a bare
            // `this`.
            if (current) WatchAd(current->heroIndex, [this] { RefreshPopup(); });
        });
}

// ---- who is on offer

const FreeHeroOffer::Offer* FreeHeroOffer::GetOffer(int heroIndex) const {
    const auto found =
        std::find_if(offers.begin(), offers.end(), [=](const Offer& each) { return each.heroIndex == heroIndex; });
    // Points into `offers`, so it holds only as long as that list is left alone.
    return found == offers.end() ? nullptr : &*found;
}

const FreeHeroOffer::Offer* FreeHeroOffer::FindPendingOffer() const {
    // -1 stands for no profile, and the test for days >= 0 then turns every offer down.
    const int days = DataManager::Find() ? DataManager::Instance()->DaysSinceInstall() : -1;
    const auto found = std::find_if(offers.begin(), offers.end(), [days](const Offer& each) {
        // The first match wins, so the order of the list decides. With the offers from the header
        // and none shown yet, day 3 finds hero 6 first; once he is marked as shown, hero 4
        // follows.
        return days >= 0 && each.day <= days && !IsUnlocked(each.heroIndex) &&
               GamePrefs::GetInt(ShownKey(each.heroIndex)) == 0;
    });
    return found == offers.end() ? nullptr : &*found;
}

int FreeHeroOffer::AdsWatched(int heroIndex) {
    return GamePrefs::GetInt(AdsKey(heroIndex));
}

bool FreeHeroOffer::IsUnlocked(int heroIndex) {
    const HeroData* const hero = FindHero(heroIndex);
    return hero && hero->Status() == 1;
}

bool FreeHeroOffer::CanUnlockByAds(int heroIndex) const {
    // A hero gets his button only after the popup has introduced him, since Show is what sets the
    // flag.
    return GetOffer(heroIndex) && !IsUnlocked(heroIndex) && GamePrefs::GetInt(ShownKey(heroIndex)) != 0;
}

std::string FreeHeroOffer::UnlockText(int heroIndex) const {
    const Offer* const offer = GetOffer(heroIndex);
    return "UNLOCK " + std::to_string(AdsWatched(heroIndex)) + "/" + std::to_string(offer ? offer->adsRequired : 0);
}

// ---- his popup

void FreeHeroOffer::ShowPending() {
    if (const Offer* const offer = FindPendingOffer()) Show(*offer);
}

void FreeHeroOffer::Show(const Offer& offer) {
    current = offer;
    // Stored as he appears and not when the popup closes, so quitting in between does not bring
    // him up a second time.
    GamePrefs::SetInt(ShownKey(offer.heroIndex), 1);
    GamePrefs::Save();
    if (const HeroData* const hero = FindHero(offer.heroIndex); hero && imageHero) imageHero->SetPicture(hero->icon);
    if (textDesc)
        textDesc->SetText("Watch " + std::to_string(offer.adsRequired) + " video ads to unlock this hero for free!");
    RefreshPopup();
    if (popup) popup->SetActive(true);
    FirebaseInit::PostEventCustom("ShowFreeHero_" + std::to_string(offer.heroIndex));
}

void FreeHeroOffer::RefreshPopup() {
    if (!current) return;
    // The last video needed unlocks him, and the refresh after it closes the popup instead of
    // updating the count.
    if (IsUnlocked(current->heroIndex)) return Close();
    if (textWatch) textWatch->SetText(UnlockText(current->heroIndex));
}

void FreeHeroOffer::Close() {
    if (popup) popup->SetActive(false);
    // With no current offer, a video that ends after the popup was closed finds nothing to
    // refresh.
    current.reset();
}

// ---- videos towards him

void FreeHeroOffer::WatchAd(int heroIndex, std::function<void()> onChanged) {
    const Offer* const offer = GetOffer(heroIndex);
    if (!offer || IsUnlocked(heroIndex) || adRequested || !MaxManager::Find()) return;
    adRequested = true;  // the answer may come before the call returns
    // Both endings clear adRequested; otherwise no further video could be asked for. The offer
    // travels as a copy and CountAd is static because the reward has to count without this
    // component.
    MaxManager::Instance()->ShowRewardedVideo(
        [self = Ref(this), offer = *offer, onChanged = std::move(onChanged)] {
            if (self) self->adRequested = false;
            CountAd(offer);  // also when the menu is gone by the end of the video
            if (!self) return;
            if (onChanged) onChanged();
        },
        [self = Ref(this)] {
            if (self) self->adRequested = false;
        },
        "Free Hero " + std::to_string(heroIndex));
}

void FreeHeroOffer::CountAd(const Offer& offer) {
    const int watched = AdsWatched(offer.heroIndex) + 1;
    GamePrefs::SetInt(AdsKey(offer.heroIndex), watched);
    // With 2 required, the first video stores 1 and the second stores 2 and unlocks. A count
    // already beyond the requirement unlocks as well, which an exact match would miss.
    if (watched >= offer.adsRequired) Unlock(offer.heroIndex);
    GamePrefs::Save();
}

void FreeHeroOffer::Unlock(int heroIndex) {
    const HeroData* const hero = FindHero(heroIndex);
    if (!hero) return;
    hero->SetStatus(1);
    DataManager::Instance()->SetCurrentHero(heroIndex);
    // The reward can arrive after the menu is gone, so its parts are looked up before they are
    // told of the new hero.
    if (SkinHeroManager::Find() && SkinHeroManager::Instance()->heroMain)
        SkinHeroManager::Instance()->heroMain->SetHeroNew(heroIndex);
    if (MenuControl::Find()) MenuControl::Instance()->SetAvatarHero();
    FirebaseInit::PostEventCustom("UnlockFreeHero_" + std::to_string(heroIndex));
}

}  // namespace game
