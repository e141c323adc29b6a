/*
 * Runs the menu's screen of heroes: brings it in and out, shows the state of the selected hero,
 * and equips him, unequips him or unlocks him by video. Show moves the popup and the model out of
 * sight and does not switch them off. The buttons work on selectedHero, and RefreshState redraws
 * from it and from the profile, so it has to run after a change to either. Equipping changes only
 * the profile at first; heroMain and the avatar follow when Show closes the screen.
 */
#include "game/meta/heroes/skin_hero_manager.h"

#include "engine/assets/assets.h"
#include "engine/ui/fade_group.h"
#include "game/character/character_physics.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/heroes/free_hero_offer.h"
#include "game/meta/heroes/skin_hero_ui.h"
#include "game/meta/office/building_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/widgets/scroll_snap_rect.h"

namespace game {

static constexpr float WaitsAbove = 3000;  // where the screen is while it is closed

const std::vector<std::string>& SkinHeroManager::HeroNames() {
    static const std::vector<std::string> names = {"Me",        "Golden Cloak", "Spiky-haired ", "Blond Guy",
                                                   "Tough Guy", "Dog-person",   "Machine mask"};
    return names;
}

std::string SkinHeroManager::GetHeroName(int index) {
    if (index >= 0 && index < std::ssize(HeroNames())) return HeroNames()[static_cast<size_t>(index)];
    // An index without a name still gives a text: 7 becomes "Hero 8".
    return "Hero " + std::to_string(index + 1);
}

static bool IsOwned(int hero) {
    return FreeHeroOffer::IsUnlocked(hero);
}

void SkinHeroManager::OnCreate() {
    instance = this;
    // A card's place in the list is its hero's index. Empty slots are skipped but keep their
    // number, so the cards behind them still match.
    for (size_t i = 0; i < listUI.size(); ++i)
        if (listUI[i]) listUI[i]->index = static_cast<int>(i);
    if (btRewardWorking) btRewardWorking->Owner().SetActive(false);
    if (btEquip) btEquip->Clicked().Add(this, &SkinHeroManager::Equip);
    if (btUnequip) btUnequip->Clicked().Add(this, &SkinHeroManager::Unequip);
    if (btUnlockAd) btUnlockAd->Clicked().Add(this, &SkinHeroManager::UnlockByAd);
}

void SkinHeroManager::OnStart() {
    // Hero and popup may be switched off in the scene. They are switched on here, and Show(false)
    // at the end moves them out of sight.
    if (hero) hero->Owner().SetActive(true);
    if (popup) popup->SetActive(true);
    if (textWorking) {
        textWorking->SetActive(IsWorkingActive());
        if (DataManager::Find() && DataManager::Instance()->VisualChap()) textWorking->SetLocalPosition(besideHero);
    }
    Show(false);
}

// ---- in and out

void SkinHeroManager::Show(bool b) {
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    Camera* const eye = Camera::Main();
    float cameraOffset = -2.25f;
    if (b) {
        MoveHero(0, 2.4f, -25);
        EventDispatcherExtension::PostEvent(this, EventID::SetUpSkinHero);
        EventDispatcherExtension::PostEvent(this, EventID::ClickBtNextPre, profile->CurrentHero());
        if (popup) popup->SetLocalPosition(Zero);
        if (scroll) scroll->SetPage(profile->CurrentHero());
        // Narrower than 14, which is how closing recognises that the view still has to be widened.
        if (eye) eye->fieldOfView = 13.5f;
    } else {
        MoveHero(0, 2.4f, 1000);
        if (heroMain) heroMain->SetHeroNew(profile->CurrentHero());
        if (MenuControl::Find()) MenuControl::Instance()->SetAvatarHero();
        if (popup) popup->SetLocalPosition({0, WaitsAbove, 0});
        // With a scaleCamera of 1.2, 13.5 becomes 16.2. Closing again finds a value above 14 and
        // leaves it, so the factor is not applied twice.
        if (eye && eye->fieldOfView < 14) eye->fieldOfView *= profile->scaleCamera;
        if (profile->scaleCamera > 1) cameraOffset = -3.2f;
    }
    if (CameraFloorMovement* const movement = CameraFloorMovement::Find()) movement->_cameraOffset = cameraOffset;
    if (b) _before = EventSystem::Selected();  // before its button is hidden
    if (menu) menu->SetActive(!b);
    // Shrunk, not switched off: what is being built there goes on.
    if (BuildingManager::Find()) BuildingManager::Instance()->Owner().SetLocalScale(b ? Zero : One);
    if (bg) bg->SetActive(b);
    HandOverKeys(b);
}

void SkinHeroManager::HandOverKeys(bool isOpen) {
    // Up there they must not find it.
    if (FadeGroup* const group = popup ? popup->GetComponent<FadeGroup>() : nullptr) group->acceptsInput = isOpen;
    // Closing goes back to what was selected when the screen opened; opening replaces this with
    // the card of the hero being played.
    SceneObject* to = _before.Get();
    if (isOpen) {
        const size_t card = static_cast<size_t>(DataManager::Instance()->CurrentHero());
        // A negative hero index has become a huge size_t by now, so this one comparison turns away
        // both ends. Without a card nothing is selected.
        to = card < listUI.size() && listUI[card] ? &listUI[card]->Owner() : nullptr;
        EventSystem::SetFirst(to);
    } else if (MenuControl::Find()) {
        MenuControl::Instance()->TakeKeys();
    }
    // Done after TakeKeys, so that the remembered selection has the last word.
    if (EventSystem::ShowsSelection()) EventSystem::Select(to);
}

void SkinHeroManager::MoveHero(float x, float y, float z) {
    if (!hero) return;
    SceneObject& model = hero->Owner();
    const Vec3 place(x, y, z);
    // TeleportPosition is given an offset and not a place: the target is turned into world space
    // and the present position taken off. Without a parent, going from z 1000 to z -25 makes an
    // offset of -1025. A model without a physics body simply gets the local position.
    if (CharacterPhysics* const body = model.GetComponentInChildren<CharacterPhysics>())
        body->TeleportPosition((model.Parent() ? model.Parent()->ToWorld(place) : place) - model.Position(),
                               /*stopMotion*/ true);
    else
        model.SetLocalPosition(place);
}

// ---- the hero on the stage

void SkinHeroManager::SetSelected(int index) {
    selectedHero = index;
    RefreshState();
}

void SkinHeroManager::SetInfo(const std::string& coin, const std::string& hammer, const std::string& bonus) {
    if (textCoin) textCoin->SetText(coin);
    if (textHammer) textHammer->SetText(hammer);
    if (textBonus) textBonus->SetText(bonus);
}

std::string SkinHeroManager::GetLockedHint(int heroIndex) const {
    // Heroes 2 and 3 are the ones that the gift calendar names on its days 7 and 14, so these
    // texts have to change along with it. For an offered hero the day is raised by one, since the
    // offers count from 0: an offer for day 1 reads "Day 2".
    if (heroIndex == 2) return "To unlock this hero, log in daily until Day 7.";
    if (heroIndex == 3) return "To unlock this hero, log in daily until Day 14.";
    if (FreeHeroOffer::Find())
        if (const FreeHeroOffer::Offer* const offer = FreeHeroOffer::Instance()->GetOffer(heroIndex))
            return "To unlock this hero, play on Day " + std::to_string(offer->day + 1) + " and watch video ads.";
    return "You must unlock the character first. To unlock it, play the game or log in daily.";
}

static void Activate(const Ref<SceneObject>& object, bool isActive) {
    if (object) object->SetActive(isActive);
}
static void Activate(const Ref<Button>& button, bool isActive) {
    if (button) button->Owner().SetActive(isActive);
}

void SkinHeroManager::RefreshState() {
    UpdateHeroName();
    const bool isOwned = IsOwned(selectedHero);
    // Being equipped requires being owned, so exactly one of the three states below is active:
    // locked, equipped, or owned but not equipped.
    const bool isEquipped = isOwned && DataManager::Find() && DataManager::Instance()->CurrentHero() == selectedHero;
    if (textRequired) {
        // One label serves two purposes: how to unlock a locked hero, or what an owned one needs
        // before he can work. It disappears once he is owned and work is active.
        textRequired->Owner().SetActive(!isOwned || !IsWorkingActive());
        textRequired->SetColour(isOwned ? colorRequiredWork : colorRequiredLock);
        textRequired->SetText(isOwned ? "You need to build a desk and a computer. Your hero will get to work, and you "
                                        "will receive a reward after some time."
                                      : GetLockedHint(selectedHero));
    }
    Activate(lockState, !isOwned);
    Activate(equippedState, isEquipped);
    Activate(notEquippedState, isOwned && !isEquipped);
    Activate(btEquip, isOwned && !isEquipped);
    // Hero 0 is the one that Unequip falls back to, so he has nothing to take off.
    Activate(btUnequip, isEquipped && selectedHero != 0);

    FreeHeroOffer* const offers = FreeHeroOffer::Find();
    // CanUnlockByAds also wants the offer to have been shown once, so before that a locked hero
    // has only the hint.
    const bool isOnOffer = !isOwned && offers && offers->CanUnlockByAds(selectedHero);
    Activate(btUnlockAd, isOnOffer);
    if (isOnOffer && textUnlockAd) textUnlockAd->SetText(offers->UnlockText(selectedHero));
    for (const Ref<SkinHeroUI>& card : listUI)
        if (card) card->RefreshTick();
}

void SkinHeroManager::Equip() {
    if (IsOwned(selectedHero)) PlayAs(selectedHero);
}

void SkinHeroManager::Unequip() {
    if (selectedHero == 0 || !DataManager::Find() || DataManager::Instance()->CurrentHero() != selectedHero) return;
    PlayAs(0);
}

void SkinHeroManager::PlayAs(int index) {
    // Both callers have made sure of a profile: IsOwned is false without one, and Unequip looks
    // for it itself.
    DataManager::Instance()->SetCurrentHero(index);
    GamePrefs::Save();
    RefreshState();
}

void SkinHeroManager::UnlockByAd() {
    if (!FreeHeroOffer::Find()) return;
    // Another hero may be selected by the time the video ends, so the answer is matched to the one
    // it was asked for.
    const int asked = selectedHero;
    FreeHeroOffer::Instance()->WatchAd(asked, [self = Ref(this), asked] {
        if (!self) return;
        // The callback runs after each counted video, but the cards need setting up again only
        // when that video was the last one needed.
        if (IsOwned(asked)) EventDispatcherExtension::PostEvent(self.Get(), EventID::SetUpSkinHero);
        if (self->selectedHero == asked) self->RefreshState();
    });
}

// ---- his name, over his head

void SkinHeroManager::UpdateHeroName() {
    if (!hero) return;
    // Built on the first call; later calls change only the text. It takes the model's layer, so
    // that a camera that draws the hero by layer draws his name too.
    if (!textName) {
        SceneObject& object = SceneObject::Create("HeroNameText");
        object.SetLayer(hero->Owner().Layer());
        textName = object.AddComponent<TextInWorld>();
        textName->SetFont(Assets::Find<Font>("Fonts & Materials/Oswald Bold SDF"));
        textName->SetAlign(TextAlign::Centre);
        textName->SetWraps(false);
        textName->SetColour({1, 1, 1, 1});
        textName->SetOutline(0.25f, {0, 0, 0, 1});
        textName->SetFontSize(nameFontSize);
        textName->sortingOrder = 100;
    }
    textName->SetText(GetHeroName(selectedHero));
}

void SkinHeroManager::OnAfterFrame() {
    // Repeated each frame, so that the name follows the head and the camera as they move.
    PlaceHeroName();
}

void SkinHeroManager::PlaceHeroName() {
    if (!textName || !hero) return;
    const Camera* const eye = Camera::Main();
    const bool isSeen = eye && IsOpen();
    // The text is an object of its own and does not leave with the popup, so it is hidden here
    // while the screen is closed or there is no camera.
    textName->Owner().SetActive(isSeen);
    if (!isSeen) return;
    const MeshRenderer* const head = hero->partHero.head.meshRenderer.Get();
    // A look without a head mesh has no head to go by, so the name is then measured from the
    // model's own position.
    const SceneObject& below = head && head->model ? head->Owner() : hero->Owner();
    // Taking the camera's rotation keeps the text flat to the viewer however the hero is turned.
    textName->Owner().SetPlace(below.Position() + Up * nameHeight, eye->Owner().Rotation());
}

}  // namespace game
