/*
 * Keeps a lock on the menu button while P2PCoopAccess says that co-op is closed, and turns a press
 * into either a hint or the co-op panel. The lock is polled once a second by unscaled time, and
 * the same poll finds the moment for announcing that co-op is open. A flag in the saved
 * preferences keeps that announcement from coming again in a later run.
 */
#include "game/coop/ui/p2p_menu_button.h"

#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "game/coop/link/p2p_analytics.h"
#include "game/coop/link/p2p_coop_access.h"
#include "game/coop/ui/p2p_menu_panel.h"
#include "game/online/ads_toast.h"
#include "game/save/saved_keys.h"
#include "game/save/secure_prefs.h"
#include "game/ui/widgets/confetti.h"

namespace game {

void P2PMenuButton::OnCreate() {
    _button = GetComponent<Button>();
    if (_button) {
        _button->SetInteractable(true);  // also when locked: it says how to unlock it
        // Removed first, so that one press never calls the handler twice.
        _button->Clicked().Remove(this, &P2PMenuButton::OnClick);
        _button->Clicked().Add(this, &P2PMenuButton::OnClick);
    }
    _lockIcon = Owner().FindChild("Lock");
    RefreshLock();
    P2PCoopAccess::RefreshClock();
}

void P2PMenuButton::OnFrame() {
    if (Time::UnscaledNow() < _nextLockCheck) return;
    _nextLockCheck = Time::UnscaledNow() + 1;
    RefreshLock();
}

void P2PMenuButton::RefreshLock() {
    CheckAnnouncement();
    if (_lockIcon) _lockIcon->SetActive(!P2PCoopAccess::IsUnlocked());
}

// Once for as long as the game is installed.
void P2PMenuButton::CheckAnnouncement() {
    if (_announceChecked || !P2PCoopAccess::IsUnlocked()) return;
    _announceChecked = true;
    if (SecurePrefs::GetInt(SavedKeys::coopUnlockAnnounced) == 1) return;
    // Stored before the toast is shown: leaving the game during the 0.8 seconds can't bring it a
    // second time.
    SecurePrefs::SetInt(SavedKeys::coopUnlockAnnounced, 1);
    SecurePrefs::Save();
    StartRoutine(Announce());
}

Routine P2PMenuButton::Announce() {
    co_await RealSeconds(0.8f);
    Confetti::HappyTime();
    AdsToast::Show("Co-op mode unlocked! Play with friends now!");
}

void P2PMenuButton::OnClick() {
    // A second press must not lay another panel over the first.
    if (_panel) return;
    const bool isUnlocked = P2PCoopAccess::IsUnlocked();
    P2PAnalytics::ButtonClick(/*locked*/ !isUnlocked);
    if (!isUnlocked) {
        RefreshLock();
        return AdsToast::Show("Unlocks at level " + std::to_string(P2PCoopAccess::UnlockLevel()));
    }
    P2PCoopAccess::RefreshClock();
    P2PAnalytics::PanelOpen();
    const ui::Canvas* const canvas = GetComponentInParents<ui::Canvas>();
    _panel = P2PMenuPanel::Open(canvas ? canvas->Owner() : Owner().Root());
}

}  // namespace game
