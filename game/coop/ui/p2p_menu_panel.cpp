/*
 * Draws the state of the P2PSession as one of several screens and hands presses back to it.
 * Refresh picks the screen; it runs when the session reports a change, when the panel is enabled
 * and when the ready check moves on. Hosting and joining go through RunWhenReady, which parks the
 * action in _readyAction while the phone lacks something; OnFrame polls until nothing is missing
 * and then runs it. The session is fetched in OnEnable, and the methods behind the buttons rely on
 * it.
 */
#include "game/coop/ui/p2p_menu_panel.h"

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/ui/rect_transform.h"
#include "game/coop/link/p2p_coop_access.h"
#include "game/coop/link/p2p_session.h"
#include "game/foundation/readable.h"
#include "game/online/ads_toast.h"
#include "game/online/max_manager.h"

namespace game {

using ReadyItem = P2PAndroidPermissions::ReadyItem;

P2PMenuPanel* P2PMenuPanel::Open(SceneObject& canvasRoot) {
    return Assets::Get<Template>("P2P Panel").Copy(&canvasRoot).GetComponent<P2PMenuPanel>();
}

void P2PMenuPanel::OnCreate() {
    for (const Ref<SceneObject>& words : _forPhones) words->SetActive(!P2PSession::UseLanTransport);
    for (const Ref<SceneObject>& words : _forComputers) words->SetActive(P2PSession::UseLanTransport);
}

void P2PMenuPanel::OnEnable() {
    _session = P2PSession::Instance();
    // OnDisable takes this back, so a panel that is switched off hears nothing. The Refresh below
    // catches up with whatever changed before it listened.
    _session->Changed.Add(this, &P2PMenuPanel::Refresh);
    Refresh();
}

void P2PMenuPanel::OnDisable() {
    if (_session) _session->Changed.Remove(this, &P2PMenuPanel::Refresh);
}

void P2PMenuPanel::OnFrame() {
    PollReadyCheck();
    // The quota can change without an event of the session, so its version is compared here.
    // ShowHome and ShowReadyCheck both have to store the version, or this would refresh in every
    // frame.
    if (_session && _session->State() == P2PState::Idle && _quotaVersion != P2PCoopAccess::Version) Refresh();
}

void P2PMenuPanel::Close() {
    Owner().SetActive(false);  // first: it need not show how the link ends
    if (_session) _session->Leave();
    Destroy(&Owner());
}

// ---- what is shown

// What somebody else's device is called may be anything. The labels for it follow no markup.
static std::string ShownName(const std::string& name) {
    constexpr size_t longest = 32;
    return Readable(name, longest);
}

void P2PMenuPanel::Refresh() {
    switch (_session->State()) {
        case P2PState::Idle:
            // While the link is idle, a parked action means that the player has pressed host or
            // join and still has something to switch on.
            return _readyAction ? ShowReadyCheck() : ShowHome();
        case P2PState::RequestingPermissions:
            return ShowBusy("Checking permissions...\nPlease allow the permission dialogs.", /*canCancel*/ true);
        case P2PState::Hosting:
            _room->SetText(_session->LocalName());
            _asker->SetText(ShownName(_session->PendingJoinName()) + "\nwants to join your game");
            // Hosting has two screens: an empty id means that nobody is asking to join at the
            // moment.
            return Show(_session->PendingJoinId().empty() ? _hosting : _request);
        case P2PState::Discovering:
            return ShowNearbyGames();
        case P2PState::Connecting:
            return ShowBusy("Connecting...", /*canCancel*/ true);
        case P2PState::Connected:
            return ShowConnected();
        case P2PState::Starting:
        case P2PState::InGame:
            return ShowBusy("Starting the game...", /*canCancel*/ false);
        case P2PState::Failed:
            return ShowFailed();
    }
}

// The old one goes first: it gives keys and controllers back before the new one takes them.
void P2PMenuPanel::Show(const Ref<SceneObject>& screen) {
    // Every sibling is switched off, so all screens need the same parent, and nothing that should
    // stay visible may lie beside them.
    for (SceneObject* const other : screen->Parent()->Children())
        if (screen != other) other->SetActive(false);
    screen->SetActive(true);
}

void P2PMenuPanel::ShowHome() {
    _quotaVersion = P2PCoopAccess::Version;
    _quota->SetText(P2PCoopAccess::HostQuotaLabel(P2PCoopAccess::GetHostStatus()));
    Show(_home);
}

static const char* LabelOf(ReadyItem item) {
    switch (item) {
        case ReadyItem::PreciseLocation:
            return "Allow Location (choose Precise)";
        case ReadyItem::NearbyDevices:
            return "Allow Nearby devices";
        case ReadyItem::LocationSwitch:
            return "Location (GPS) is OFF";
        case ReadyItem::Wifi:
            return "Wi-Fi is OFF";
        default:
            return "Bluetooth is OFF";
    }
}

void P2PMenuPanel::ShowReadyCheck() {
    // This screen shows no quota, but the version is noted all the same to keep OnFrame quiet.
    _quotaVersion = P2PCoopAccess::Version;
    _readyShown = P2PAndroidPermissions::MissingItems();
    // The two lists run side by side: row i shows item i of _readyShown, and Fix takes the same
    // index. With two items missing, rows 0 and 1 are filled and the others hidden. _fixes needs
    // at least as many entries as _missing.
    for (size_t i = 0; i < _missing.size(); ++i) {
        const bool isMissing = i < _readyShown.size();
        _missing[i]->Owner().SetActive(isMissing);
        _fixes[i]->Owner().SetActive(isMissing);
        if (!isMissing) continue;
        // Depends on the order of ReadyItem: LocationSwitch, Wifi and Bluetooth have to stand
        // after NearbyDevices, or their buttons would say ALLOW.
        const bool isAllowed = _readyShown[i] > ReadyItem::NearbyDevices;  // and only switched off
        _missing[i]->SetText(LabelOf(_readyShown[i]));
        _fixes[i]->GetComponentInChildren<Label>(/*includeInactive*/ true)->SetText(isAllowed ? "TURN ON" : "ALLOW");
    }
    Show(_readyCheck);
}

void P2PMenuPanel::ShowBusy(const std::string& message, bool canCancel) {
    _busyMessage->SetText(message);
    _busyCancel->SetActive(canCancel);
    Show(_busy);
}

void P2PMenuPanel::ShowNearbyGames() {
    const std::vector<P2PHostEntry>& hosts = _session->Hosts();
    // Has to be read before the next line changes _searching. It is true when the search sign was
    // still up and games have now turned up; later refreshes leave the selection alone, so it
    // doesn't jump back to the first room.
    const bool isFirst = _searching->IsActive() && !hosts.empty();
    _searching->SetActive(hosts.empty());
    // The buttons in _rooms set the limit: games beyond their number are not listed.
    for (size_t i = 0; i < _rooms.size(); ++i) {
        _rooms[i]->Owner().SetActive(i < hosts.size());
        if (i < hosts.size())
            _rooms[i]
                ->GetComponentInChildren<Label>(/*includeInactive*/ true)
                ->SetText(ShownName(hosts[i].Name) + "   -   tap to join");
    }
    Show(_nearbyGames);
    if (isFirst && EventSystem::Selected()) _rooms[0]->Select();  // who plays with keys has waited for it
}

void P2PMenuPanel::ShowConnected() {
    const bool isHost = _session->IsHost();
    _friend->SetText("You are playing with  " + ShownName(_session->PeerName()));
    _colours->SetText(isHost ? "You are PLAYER 1 (blue).  Your friend is PLAYER 2 (purple)."
                             : "You are PLAYER 2 (purple).  Your friend is PLAYER 1 (blue).");
    _start->SetActive(isHost);
    _waiting->SetActive(!isHost);
    Show(_connected);
}

void P2PMenuPanel::ShowFailed() {
    const bool isLocationOff = _session->LocationOff();
    _reason->SetText(_session->StatusText());
    RectTransform& reason = *_reason->GetComponent<RectTransform>();
    // Makes room for the settings button: the text goes up from 50 to 80 and shrinks from 300 to
    // 240 in height, while the back button goes down from -190 to -205. Both layouts are set in
    // full, since one failure may follow another in the same panel.
    reason.SetAnchoredPosition({0, isLocationOff ? 80 : 50});
    reason.SetSizeDelta({960, isLocationOff ? 240 : 300});
    _openSettings->SetActive(isLocationOff);
    _backFromFailure->GetComponent<RectTransform>()->SetAnchoredPosition({0, isLocationOff ? -205 : -190});
    Show(_failed);
}

// ---- before one hosts or joins

void P2PMenuPanel::RunWhenReady(std::function<void()> action) {
    if (P2PSession::UseLanTransport || P2PAndroidPermissions::MissingItems().empty()) return action();
    _readyAction = std::move(action);
    // Zero makes the next frame poll at once instead of waiting out an earlier half second.
    _nextReadyCheck = 0;
    Refresh();
}

void P2PMenuPanel::PollReadyCheck() {
    if (!_readyAction || !_session || _session->State() != P2PState::Idle) return;
    if (Time::UnscaledNow() < _nextReadyCheck) return;
    _nextReadyCheck = Time::UnscaledNow() + 0.5;
    const std::vector<ReadyItem> missing = P2PAndroidPermissions::MissingItems();
    if (!missing.empty()) {
        // Refresh stores the new list in _readyShown, so each change is drawn once and not at
        // every poll.
        if (missing != _readyShown) Refresh();
        return;
    }
    // Taken out before it runs: Refresh then finds nothing parked and goes back to the home
    // screen, and the next poll can't run it again. The local copy keeps the function alive during
    // the call.
    const std::function<void()> action = std::exchange(_readyAction, nullptr);
    Refresh();
    action();
}

void P2PMenuPanel::OnAppPause(bool paused) {
    if (!paused) _nextReadyCheck = 0;  // he may come from the settings
}

void P2PMenuPanel::Fix(int item) {
    // Checked against the list that was last drawn, not a fresh one, so a press means the row that
    // the player saw.
    if (item < 0 || item >= std::ssize(_readyShown)) return;
    // The callback may come after the panel is gone, hence a Ref that is tested and not a bare
    // this.
    P2PAndroidPermissions::Fix(_readyShown[static_cast<size_t>(item)], [panel = Ref<P2PMenuPanel>(this)] {
        if (panel) panel->_nextReadyCheck = 0;
    });
}

void P2PMenuPanel::CancelReadyCheck() {
    _readyAction = nullptr;
    Refresh();
}

// ---- what players press

void P2PMenuPanel::Host() {
    RunWhenReady([this] { HostNow(); });
}

void P2PMenuPanel::HostNow() {
    if (P2PCoopAccess::CanHostWithoutAd()) return _session->BeginHost();
    if (!MaxManager::Find()) return AdsToast::ShowNoRewardVideo();
    const auto host = [panel = Ref<P2PMenuPanel>(this)] {
        P2PCoopAccess::GrantBonusHost();  // also when he has closed the window meanwhile
        // The video takes its time, and the session may have moved on; only an idle one may begin
        // to host.
        if (panel && panel->_session && panel->_session->State() == P2PState::Idle) panel->_session->BeginHost();
    };
    MaxManager::Instance()->ShowRewardedVideo(host, {}, "P2P Extra Host");
}

void P2PMenuPanel::Join() {
    RunWhenReady([this] { _session->BeginJoin(); });
}

void P2PMenuPanel::ConnectTo(int room) {
    const std::vector<P2PHostEntry>& hosts = _session->Hosts();
    // The id goes over as a copy, so it doesn't hang on the list of hosts, should connecting
    // change that.
    if (room >= 0 && room < std::ssize(hosts)) _session->ConnectTo(std::string(hosts[static_cast<size_t>(room)].Id));
}

void P2PMenuPanel::AcceptJoin() {
    _session->AcceptJoin();
}
void P2PMenuPanel::DeclineJoin() {
    _session->DeclineJoin();
}

// The state is tested before HostStartGame can change it. A press by a guest, or before anybody is
// connected, uses up no hosting.
void P2PMenuPanel::StartGame() {
    // It counts only now: many a friend never comes.
    if (_session->IsHost() && _session->State() == P2PState::Connected) P2PCoopAccess::ConsumeHost();
    _session->HostStartGame();
}

void P2PMenuPanel::Leave() {
    _session->Leave();
}

void P2PMenuPanel::OpenLocationSettings() {
    P2PAndroidPermissions::OpenLocationSettings();
}

}  // namespace game
