/*
 * Draws a single window from what WeeklyLeaderboard, PlayerAvatar and PlayerSignInReward say at
 * the moment, and keeps no copy of it. Their events and a tick each second only set _dirty;
 * OnFrame turns that into one Refresh, however many came since the last frame. Show makes the
 * window from its template and notes it in _popup, which Close and IsOpen go by.
 */
#include "game/online/leaderboard/player_profile_popup.h"

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/services/store_review.h"
#include "game/online/leaderboard/player_avatar.h"
#include "game/online/leaderboard/player_sign_in_reward.h"
#include "game/online/leaderboard/weekly_leaderboard.h"
#include "game/save/data_manager.h"
#include "game/ui/hud/hero_badge.h"
#include "game/ui/widgets/popup.h"
#include "game/ui/widgets/swelling_window.h"

namespace game {

void PlayerProfilePopup::Show() {
    const Template* const made = Assets::Find<Template>("Player Profile Popup");
    if (_popup || !made) return;
    _popup = made->Copy().GetComponent<PlayerProfilePopup>();
    WeeklyLeaderboard::PrepareSignIn();
    // Must come before the test below: it is Refresh, through ShowAction, that decides whether the
    // button can be pressed.
    _popup->Refresh();
    // Who only confirms once more must not be signed out by it.
    if (!WeeklyLeaderboard::IsSignedIn() && _popup->_actionButton->IsInteractable())
        _popup->GetComponent<Popup>()->SetMain(_popup->_actionButton);
    SwellingWindow::Open(*_popup->_dim, *_popup->_panel);
}

void PlayerProfilePopup::Close() {
    // _popup is emptied before the closing animation starts, so IsOpen is false at once, a second
    // Close does nothing, and Show may already make a new window.
    if (const Ref<PlayerProfilePopup> popup = std::exchange(_popup, nullptr))
        SwellingWindow::Close(popup->Owner(), *popup->_dim, *popup->_panel, 0.75f);
}

void PlayerProfilePopup::OnEnable() {
    WeeklyLeaderboard::Changed().Add({this, &PlayerProfilePopup::MarkDirty});
    PlayerAvatar::Arrived().Add({this, &PlayerProfilePopup::MarkDirty});
}
void PlayerProfilePopup::OnDisable() {
    // Takes back exactly the pairs of object and method that OnEnable added, so the events don't
    // call a window that is disabled or gone.
    WeeklyLeaderboard::Changed().Remove({this, &PlayerProfilePopup::MarkDirty});
    PlayerAvatar::Arrived().Remove({this, &PlayerProfilePopup::MarkDirty});
}

// Some things change without a word: signing in may come to nothing, the address of a face may come late, and a face
// that could not be had is tried again.
void PlayerProfilePopup::OnFrame() {
    if (Time::UnscaledNow() >= _nextTick) {
        _nextTick = Time::UnscaledNow() + 1;
        MarkDirty();
    }
    // The flag is cleared before drawing, so a change that is reported during Refresh is drawn in
    // the next frame and not lost.
    if (std::exchange(_dirty, false)) Refresh();
}

// ---- what it shows

void PlayerProfilePopup::Refresh() {
    const bool signedIn = WeeklyLeaderboard::IsSignedIn(), signingIn = WeeklyLeaderboard::IsSigningIn();
    _nameText->SetText(signedIn ? NameText() : "GUEST");
    _nameText->SetColour(signedIn ? Colour(1, 1, 1, 1) : Muted);
    _statusText->SetText(StatusText(signedIn, signingIn));
    _feedbackButton->Owner().SetActive(!DiscordUrl.empty());
    ShowAction(signedIn, signingIn);
    RefreshAvatar(signedIn);
}

std::string PlayerProfilePopup::NameText() {
    constexpr size_t longest = 40;  // as wide as the window
    const std::string name = WeeklyLeaderboard::PlayerName();
    // "PLAYER" stands in both for a missing name and for one of which nothing is left after
    // shortening and Harmless.
    const std::string shown =
        name.empty() ? "" : WeeklyLeaderboard::Harmless(WeeklyLeaderboard::ShortName(name, longest));
    return shown.empty() ? "PLAYER" : shown;
}

// The order of the tests matters: a new attempt after a failed one shows that it is waiting, not
// that the last one was cancelled.
std::string PlayerProfilePopup::StatusText(bool signedIn, bool signingIn) {
    const std::string service = WeeklyLeaderboard::ServiceName;
    if (signedIn) return "Signed in with " + service + ".";
    if (signingIn) return "Waiting for " + service + "...";
    if (WeeklyLeaderboard::LastSignInFailed()) return "Sign-in was cancelled.\nTap SIGN IN to try again.";
    return "Sign in to save your rank.\nFirst sign-in gives you " + std::to_string(PlayerSignInReward::HammerReward) +
           " free hammers!";
}

void PlayerProfilePopup::ShowAction(bool signedIn, bool signingIn) {
    _actionButton->GetComponent<ui::Image>()->SetColour(signedIn ? SignOutGrey : JoinGreen);
    _actionRim->SetColour(signedIn ? Clear : JoinRim);
    // Read before the button is switched off, since that may change what is selected. If it had
    // the keys when signing in began, they go to the close button, so that keys still have
    // something to act on.
    const bool hadKeys = EventSystem::Selected() == &_actionButton->Owner();
    _actionButton->SetInteractable(!signingIn);
    if (hadKeys && signingIn) _closeButton->Select();
    _actionText->SetText(signedIn ? "SIGN OUT" : signingIn ? "SIGNING IN..." : "SIGN IN");

    // The reward is offered only to a guest on a device where it has not been claimed. Without its
    // icon the text still shows.
    const bool isPaid = !signedIn && !PlayerSignInReward::Claimed();
    _claimText->SetText("CLAIM " + std::to_string(PlayerSignInReward::HammerReward));
    _claimText->Owner().SetActive(isPaid);
    _claimIcon->Owner().SetActive(isPaid && PlayerSignInReward::HammerIcon());
    // Keeps 190 units free beside the label for the claim, and gives them back when there is none.
    RectTransform::Of(_actionText->Owner()).Stretch({0, 0, isPaid ? 190 : 0, 0});
}

void PlayerProfilePopup::RefreshAvatar(bool signedIn) {
    // Find also starts the download and any later try, so it is the tick each second, through
    // Refresh, that keeps a failed face being asked for. For a guest nothing is fetched.
    const Ref<Picture> face = signedIn ? PlayerAvatar::Find(WeeklyLeaderboard::AvatarUrl()) : nullptr;
    _avatarImage->Owner().SetActive(static_cast<bool>(face));
    _heroImage->Owner().SetActive(!face);
    if (face)
        _avatarImage->SetPicture(face);
    else
        _heroImage->SetPicture(FallbackAvatar());
}

// Takes the current hero, else the icon of the first hero in the profile. Without a profile, or
// with an empty list, there is no picture.
Ref<Picture> PlayerProfilePopup::FallbackAvatar() {
    if (const Ref<Picture> hero = HeroBadge::Current()) return hero;
    const DataManager* const profile = DataManager::Find();
    return profile && !profile->listHeroData.empty() ? profile->listHeroData.front().icon : nullptr;
}

// ---- what it does

void PlayerProfilePopup::Punch() {
    // A punch that still runs is brought to its end first. The next line measures its strength
    // from the present scale, 0.04 at scale 1, and quick taps would otherwise build on a swollen
    // panel.
    Tween::Complete(*_panel);
    Tween::PunchScale(*_panel, _panel->LocalScale() * 0.04f, 0.3f, 6, 0.6f).Unscaled();
}

void PlayerProfilePopup::OnAction() {
    if (WeeklyLeaderboard::IsSignedIn())
        WeeklyLeaderboard::SignOutLocal();
    else
        WeeklyLeaderboard::SignIn();
    Punch();
    // Draws at once instead of waiting for an event, so the press itself already shows the new
    // text and state of the button.
    Refresh();
}

void PlayerProfilePopup::OpenDiscord() {
    Punch();
    try {
        // A page that can't be opened costs only a warning in the log; the window stays as it is.
        StoreReview::Get().OpenPage(DiscordUrl);
    } catch (const std::exception& error) {
        Log::Warning(std::string("[PlayerProfilePopup] Could not open the Discord link: ") + error.what());
    }
}

}  // namespace game
