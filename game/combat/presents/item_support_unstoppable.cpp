/*
 * Runs the Unstoppable button from its unlocking to its use. Each frame OnFrame finds the item
 * unavailable and hides it, still locked and tries to place the gift, or unlocked and then counts
 * down the effect, reads the keys and redraws the button. The gift reports to OnGiftCollected,
 * which records the unlock and opens a popup that freezes time until it is confirmed. Clicks and
 * keys meet in OnClickItem, which spends a held item or starts a video, and both ways lead to
 * Activate. IsActive depends on _timeLeft alone.
 */
#include "game/combat/presents/item_support_unstoppable.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/input/input.h"
#include "game/character/character_movement.h"
#include "game/character/resize_physics_character.h"
#include "game/character/unit_manager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/health.h"
#include "game/combat/presents/item_support_gift.h"
#include "game/combat/time_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_generator.h"

namespace game {

bool ItemSupportUnstoppable::IsAvailable() {
    const DataManager* const profile = DataManager::Find();
    return profile && profile->currentScence == CurrentScence::GamePlay && !P2PMode::Active;
}

Unit* ItemSupportUnstoppable::GetHero() {
    return UnitManager::FindHero();
}

void ItemSupportUnstoppable::OnCreate() {
    _canvasGroup = GetComponent<FadeGroup>();
    // SetVisible uses the group without a test, so one must exist before the call at the end.
    if (!_canvasGroup) _canvasGroup = Owner().AddComponent<FadeGroup>();
    if (_button) {
        _button->Clicked().Add(this, &ItemSupportUnstoppable::OnClickItem);
        _icon = _button->GetGraphic();
    }
    if (_popupOkButton) _popupOkButton->Clicked().Add(this, &ItemSupportUnstoppable::OnClickPopupOk);
    if (_popup) _popup->SetActive(false);
    if (_attentionArrow) {
        // Taken before any tween moves the arrow; showing and hiding both work from this position.
        _attentionArrowPosition = _attentionArrow->AnchoredPosition();
        _attentionArrow->Owner().SetActive(false);
    }
    SetVisible(false);
}

void ItemSupportUnstoppable::OnFrame() {
    // Past this test a DataManager exists, which the other branches and the methods they call rely
    // on when they use Instance.
    if (!IsAvailable()) {
        SetVisible(false);
    } else if (!DataManager::Instance()->ItemUnstoppableUnlocked()) {
        SetVisible(false);
        TrySpawnGift();
    } else {
        SetVisible(!_popupOpen);
        // Stops at exactly zero, where IsActive turns false, and runs before RefreshButton so that
        // the button shows this frame's value.
        _timeLeft = std::max(0.0f, _timeLeft - Time::Delta());
        FollowKeys();
        RefreshButton();
        if (_attentionArrowHideTime > 0 && Time::RealNow() >= _attentionArrowHideTime) HideAttentionArrow();
    }
}

// The object itself stays active; only the opacity and input of its group change.
void ItemSupportUnstoppable::SetVisible(bool isVisible) {
    _canvasGroup->alpha = isVisible ? 1 : 0;
    _canvasGroup->acceptsInput = isVisible;
    _canvasGroup->blocksTouches = isVisible;
}

// ---- the gift

FloorHolder* ItemSupportUnstoppable::GiftFloor(const Unit& hero) const {
    // Needs a LevelGenerator, which TrySpawnGift has checked for.
    FloorHolder* const floor = LevelGenerator::Instance()->GetFloor(hero.Position().y);
    // Floor indices start one below the numbers compared here: with _unlockFloor at 14, index 12
    // is too low and index 13 will do. Beyond the first chapter no floor is too low.
    const bool isTooLow = floor && floor->indexFloor + 1 < _unlockFloor && DataManager::Instance()->CurrentChap() <= 0;
    return isTooLow ? nullptr : floor;
}

void ItemSupportUnstoppable::TrySpawnGift() {
    // One gift at a time, and none while the popup is open.
    if (_gift || _popupOpen || !_giftPrefab || !LevelGenerator::HasInstance()) return;
    const Unit* const hero = GetHero();
    if (!hero || !hero->IsAlive()) return;
    FloorHolder* const floor = GiftFloor(*hero);
    if (!floor) {
        // Starts the wait again, so the 0.3 seconds must be spent on suitable floors without a
        // break.
        _onUnlockFloorTime = 0;
        return;
    }
    _onUnlockFloorTime += Time::Delta();
    if (_onUnlockFloorTime < 0.3f) return;  // he may only pass by, in an elevator
    // Puts the gift on the side of the hero that faces the middle: with an offset of 2.5, a hero
    // at 4 gets it at 1.5, one at -4 at -1.5.
    const float x = hero->Position().x, towardsMiddle = x > 0 ? -_giftSpawnOffsetX : _giftSpawnOffsetX;
    SceneObject& made = _giftPrefab->Copy(Placement{.parent = &floor->Owner(),
                                                    .position = {x + towardsMiddle, floor->Base() + 1.6f, 0},
                                                    .rotation = Euler(0, 0, Random::Range(-20.0f, 20.0f))});
    _gift = made.GetComponent<ItemSupportGift>();
    // Without this link the gift would vanish when collected and unlock nothing.
    if (_gift) _gift->owner = this;
}

void ItemSupportUnstoppable::OnGiftCollected() {
    _gift = nullptr;
    DataManager* const profile = DataManager::Find();
    // The free uses are given with the first unlock only, added to whatever count there is, and
    // saved at once. The popup opens in either case.
    if (profile && !profile->ItemUnstoppableUnlocked()) {
        profile->SetItemUnstoppableUnlocked(1);
        profile->SetItemUnstoppableCount(profile->ItemUnstoppableCount() + _freeUsesOnUnlock);
        GamePrefs::Save();
    }
    ShowPopup();
}

void ItemSupportUnstoppable::ShowPopup() {
    // Must come before time is frozen: without a popup there would be no OK button to set it going
    // again.
    if (!_popup) return;
    if (_popupTitle) _popupTitle->SetText(_title);
    if (_popupDescription) {
        std::string text = _description;
        // Puts the rounded duration in place of the first {0}, three characters long, so 30 gives
        // "Get swole for 30 seconds!". A text without the mark is shown as it is.
        if (const size_t at = text.find("{0}"); at != std::string::npos)
            text.replace(at, 3, std::to_string(RoundToInt(_duration)));
        _popupDescription->SetText(text);
    }
    // While this is set the button is hidden, clicks are refused and no gift is placed.
    _popupOpen = true;
    _popup->SetActive(true);
    if (TimeManager* const clock = TimeManager::Find()) clock->FreezeTime();
}

void ItemSupportUnstoppable::OnClickPopupOk() {
    // Keeps each UnfreezeTime paired with one FreezeTime, even if the button reports twice.
    if (!_popupOpen) return;
    _popupOpen = false;
    _popup->SetActive(false);
    if (TimeManager* const clock = TimeManager::Find()) clock->UnfreezeTime();
    SetVisible(true);
    RefreshButton();
    // Finishes a punch that is still running, so that the next one starts from the full scale and
    // not from a value halfway.
    Tween::Complete(Owner());
    Tween::PunchScale(Owner(), Vec3(0.35f), 0.6f, /*vibrationsASecond*/ 5).Unscaled();
    ShowAttentionArrow();
}

void ItemSupportUnstoppable::ShowAttentionArrow() {
    if (!_attentionArrow) return;
    SceneObject& arrow = _attentionArrow->Owner();
    // Real time, like the unscaled tweens below, so a slowed or frozen game does not keep the
    // arrow up longer.
    _attentionArrowHideTime = Time::RealNow() + _attentionArrowDuration;
    // Tweens of an earlier showing swing for ever and would pull against the new ones.
    Tween::Stop(arrow);
    Tween::Stop(*_attentionArrow);
    arrow.SetActive(true);
    arrow.SetLocalScale(One);
    // Starts one bounce short of the resting position; the tween then swings between the two.
    _attentionArrow->SetAnchoredPosition(_attentionArrowPosition - Vec2(_attentionArrowBounce, 0));
    Tween::Value(*_attentionArrow, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                 _attentionArrowPosition, 0.4f)
        .Ease(EasingType::SineInOut)
        .Yoyo()
        .Unscaled();
    Tween::Scale(arrow, 1.15f, 0.4f).Ease(EasingType::SineInOut).Yoyo().Unscaled();
}

void ItemSupportUnstoppable::HideAttentionArrow() {
    _attentionArrowHideTime = 0;
    if (!_attentionArrow || !_attentionArrow->Owner().IsActive()) return;
    SceneObject& arrow = _attentionArrow->Owner();
    Tween::Stop(arrow);
    Tween::Stop(*_attentionArrow);
    // The tweens may have been stopped anywhere in their swing, so position and scale are put back
    // by hand.
    _attentionArrow->SetAnchoredPosition(_attentionArrowPosition);
    arrow.SetLocalScale(One);
    arrow.SetActive(false);
}

// ---- the button

// Who has none left keeps the key down for a moment: a slip of the finger in a fight must not begin a video.
void ItemSupportUnstoppable::FollowKeys() {
    constexpr float slip = 0.6f;
    constexpr ControllerButton button = ControllerButton::RightShoulder;
    const std::shared_ptr<const Controller> pad = Input::LastController();
    const bool isHeld = Input::IsHeld(Key::F) || (pad && pad->IsHeld(button));
    // Yields the time held up to the last frame while storing the new one; letting go sets it back
    // to zero.
    const float before = std::exchange(_keyTime, isHeld ? _keyTime + Time::UnscaledDelta() : 0);
    const bool isPressed = Input::WasPressed(Key::F) || Input::WasPressed(button);
    const bool hasAny = DataManager::Instance()->ItemUnstoppableCount() > 0;
    // With an item in hand the press itself counts. With none it fires only in the frame that
    // crosses the limit: from 0.59 to 0.61 it does, from 0.61 to 0.63 it does not, so holding on
    // asks for just one video.
    if (hasAny ? isPressed : before < slip && _keyTime >= slip) OnClickItem();
}

void ItemSupportUnstoppable::OnClickItem() {
    // Even a click that is refused below takes the arrow away.
    HideAttentionArrow();
    Unit* const hero = GetHero();
    DataManager* const profile = DataManager::Find();
    const TimeManager* const clock = TimeManager::Find();
    if (IsActive() || _waitingAd || _popupOpen || !hero || !hero->IsAlive() || !profile || (clock && clock->IsPaused()))
        return;
    const int held = profile->ItemUnstoppableCount();
    // The count goes down only after Activate has succeeded, so a failed start costs nothing.
    if (held <= 0)
        WatchVideo();
    else if (Activate(*hero))
        profile->SetItemUnstoppableCount(held - 1);
}

void ItemSupportUnstoppable::WatchVideo() {
    if (!MaxManager::Find()) return;
    // Set before the call, so that an answer arriving during it is not overwritten; until
    // OnVideoEnded clears it, clicks are refused.
    _waitingAd = true;
    MaxManager::Instance()->ShowRewardedVideo(*this, &ItemSupportUnstoppable::OnVideoEnded, "Item Unstoppable");
}

void ItemSupportUnstoppable::OnVideoEnded(bool isRewarded) {
    _waitingAd = false;
    if (!isRewarded) return;
    Unit* const hero = GetHero();
    // The reward is used at once without passing through the count. Only when that fails is one
    // item added for later.
    if (hero && Activate(*hero)) return;
    // He died while the video ran: what the player has paid for is kept.
    if (DataManager* const profile = DataManager::Find())
        profile->SetItemUnstoppableCount(profile->ItemUnstoppableCount() + 1);
}

// Fails before it changes anything, which lets the callers keep the item. Health, size and damage
// all receive the same _duration as the button's own countdown.
bool ItemSupportUnstoppable::Activate(Unit& hero) {
    if (IsActive() || !hero.IsAlive()) return false;
    _timeLeft = _duration;
    hero.Health()->SetUnstoppable(_duration);
    if (auto* const size = hero.GetComponentInChildren<ResizePhysicsCharacter>())
        size->ResizeForItem(_scaleBonus, _duration);
    const ComboManager* const combos = ComboManager::Find();
    ComboCounter* const combo = combos ? combos->Counter(hero.Movement()->PlayerNumber()) : nullptr;
    if (combo) combo->SetDoubleDamageForTime(_duration);
    // On a ladder only the move is left out; the effects above are already in force.
    if (_getSwoleState && !hero.Movement()->IsClimbingLadder())
        hero.Movement()->PlayMovementState(_getSwoleState, /*forceInterrupt*/ true);
    if (_button) {
        Tween::Complete(_button->Owner());
        Tween::PunchScale(_button->Owner(), Vec3(0.2f), 0.3f, /*vibrationsASecond*/ 6).Unscaled();
    }
    return true;
}

void ItemSupportUnstoppable::RefreshButton() {
    const DataManager* const profile = DataManager::Find();
    const int held = profile ? profile->ItemUnstoppableCount() : 0;
    const bool isActive = IsActive();
    if (_icon) _icon->SetColour(isActive ? _activeIconColor : Colour());
    if (_bgCountdown) {
        _bgCountdown->Owner().SetActive(isActive);
        // The share that is left: 7.5 of 30 seconds fill a quarter. A duration of zero must not be
        // divided by.
        _bgCountdown->SetAmount(_duration > 0 ? _timeLeft / _duration : 0);
    }
    if (_textCountdown) {
        _textCountdown->Owner().SetActive(isActive);
        // Rounded up, so 0.2 seconds still show as 1 and a running effect never reads 0.
        if (isActive) _textCountdown->SetText(std::to_string(static_cast<int>(std::ceil(_timeLeft))));
    }
    if (_imageNum) _imageNum->SetActive(held > 0);
    // At least two digits: 3 becomes 03, 12 stays 12.
    if (_textNum) _textNum->SetText((held < 10 ? "0" : "") + std::to_string(held));
    if (_adsIcon) _adsIcon->SetActive(!isActive && held <= 0);
}

}  // namespace game
