/*
 * Leads one device through hosting or joining, the connection, the game and the end of the link.
 * The player's calls and the transport's events both end in SetState, which tells analytics and
 * raises Changed. Listeners may call straight back into the session, so code after a SetState
 * looks at _transport again before using it. Leave and Fail both shut the transport and forget the
 * partner; Leave goes back to Idle, while Fail keeps the role and names for the screen. OnFrame
 * drives the transport, pings and watches for silence.
 */
#include "game/coop/link/p2p_session.h"

#include <limits>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/window/screen.h"
#include "game/coop/link/nearby_transport.h"
#include "game/coop/link/p2p_analytics.h"
#include "game/coop/link/p2p_android_permissions.h"
#include "game/coop/link/p2p_launcher.h"

namespace game {

P2PSession& P2PSession::Instance() {
    if (!_instance) {
        SceneObject& object = SceneObject::Create("P2PSession");
        object.SurviveSceneSwitch();
        object.AddComponent<P2PSession>();
    }
    // OnCreate fills in _instance while the component is added, so it is set by now.
    return *_instance;
}

void P2PSession::OnCreate() {
    // A second session removes itself. Its OnDestroy then finds another _instance and leaves the
    // first one's transport alone.
    if (_instance) return Destroy(&Owner());
    _instance = this;
    _localName = "Tallowen-" + std::to_string(Random::Range(1000, 10000));
}

void P2PSession::OnDestroy() {
    if (_instance != this) return;
    ShutTransport();
    _instance = nullptr;
}

void P2PSession::OnAppPause(bool paused) {
    if (!paused) _lastReceive = Time::UnscaledNow();  // nobody could be heard meanwhile
}

void P2PSession::OnAppQuit() {
    // The farewell has to be sent before the transport is shut, as there is no way to send it
    // afterwards.
    if (IsLinked()) SendEmpty(P2PProtocol::Leave);
    ShutTransport();
}

// ---- the way to a link

void P2PSession::BeginHost() {
    // Ends whatever went on before. It also sets the role to None, so the new role must be set
    // after it.
    Leave();
    _role = P2PRole::Host;
    // The rest runs only when the permissions are settled, perhaps at once, perhaps after the
    // player's answer.
    AcquireTransport([this] {
        SetState(P2PState::Hosting, "Waiting for a friend to join...\nRoom: " + _localName);
        if (_transport) _transport->StartHosting(_localName);
    });
}

void P2PSession::BeginJoin() {
    Leave();
    _role = P2PRole::Client;
    AcquireTransport([this] {
        SetState(P2PState::Discovering, "Searching for nearby games...");
        if (_transport) _transport->StartDiscovery(_localName);
    });
}

void P2PSession::ConnectTo(const std::string& endpointId) {
    // Only a searching client may choose. A second tap finds the state at Connecting and does
    // nothing.
    if (_role != P2PRole::Client || _state != P2PState::Discovering) return;
    const std::string id = endpointId;  // it may stand in our own list, which listeners change
    // Set before the request, so that a failure reported for this id is recognised by IsPartner.
    _partnerId = id;
    SetState(P2PState::Connecting, "Connecting...");
    if (_transport) _transport->RequestConnection(id);
}

void P2PSession::AcceptJoin() {
    if (_pendingJoinId.empty()) return;
    // Copied first, because ForgetAsker empties the member.
    const std::string id = _pendingJoinId;
    ForgetAsker();
    if (!_transport) return;  // the attempt has failed while the player was thinking
    _partnerId = id;
    SetState(P2PState::Connecting, "Connecting...");
    if (_transport) _transport->AcceptConnection(id);
}

void P2PSession::DeclineJoin() {
    if (_pendingJoinId.empty()) return;
    // The refusal needs the id, so it comes before the asker is forgotten.
    if (_transport) _transport->RejectConnection(_pendingJoinId);
    ForgetAsker();
    Changed.Raise();
}

void P2PSession::ForgetAsker() {
    _pendingJoinId.clear();
    _pendingJoinName.clear();
}

void P2PSession::HostStartGame() {
    if (_role != P2PRole::Host || _state != P2PState::Connected) return;
    _seed = Random::Range(1, std::numeric_limits<int>::max());
    // The other device gets the same seed that the host starts with. The message is flushed before
    // StartGame begins to load the scene.
    Begin(P2PProtocol::StartGame).WriteInt(_seed);
    End(/*urgent*/ true);
    Flush(/*force*/ true);
    SetState(P2PState::Starting, "Starting...");
    P2PLauncher::StartGame(/*isHost*/ true, _seed);
}

void P2PSession::MarkInGame() {
    if (IsLinked()) SetState(P2PState::InGame, "");
}

void P2PSession::AcquireTransport(std::function<void()> ready) {
    _locationOff = false;
    SetState(P2PState::RequestingPermissions, "Checking permissions...");
    _transport = std::make_shared<NearbyTransport>();
    if (!_transport->IsSupported()) return Fail("Google Nearby is not available on this device.");
    // Connected only after the support check, and before anything is started, so no event of the
    // attempt is missed.
    EachHandler([this](auto& event, auto handler) { event.Add(this, handler); });
    Screen::SetRunsInBackground(true);  // the other one plays on
    if (!_transport->NeedsRuntimePermissions()) return ready();

    // The player may have given up, or begun anew, before he answers: then the answer is for nobody.
    P2PAndroidPermissions::Request(
        [self = Ref<P2PSession>(this), asking = std::weak_ptr(_transport), ready](bool granted) {
            // The weak pointer doesn't keep a closed transport alive. Comparing it with the
            // current one also catches a player who left and began again: the old answer finds
            // another transport and is dropped.
            const std::shared_ptr<P2PTransport> transport = asking.lock();
            if (!self || !transport || self->_transport != transport) return;
            if (!granted)
                return self->Fail(
                    "Permission denied. Please allow Nearby devices and Location (choose Precise) for this game in "
                    "the phone settings, then try again.");
            // Granted permissions don't help while the location switch is off on systems that need
            // it; _locationOff lets the screen tell this case apart from others.
            if (P2PAndroidPermissions::LocationBlocking()) {
                self->_locationOff = true;
                return self->Fail(NearbyTransport::LocationOffMessage);
            }
            transport->OnPermissionsGranted();
            ready();
        });
}

void P2PSession::ShutTransport() {
    if (!_transport) return;
    // Handlers go first, so that a disconnection raised by StopAll doesn't come back here as a
    // lost connection. The member is emptied before StopAll runs, which makes a nested call return
    // at once.
    EachHandler([this](auto& event, auto handler) { event.Remove(this, handler); });
    std::exchange(_transport, nullptr)->StopAll();
    Screen::SetRunsInBackground(false);
}

// The one list of events and their handlers, used both to add and to remove them. A new event
// belongs here, so that the two can't drift apart.
template <class Change>
void P2PSession::EachHandler(Change&& change) {
    change(_transport->EndpointFound, &P2PSession::OnEndpointFound);
    change(_transport->EndpointLost, &P2PSession::OnEndpointLost);
    change(_transport->ConnectionInitiated, &P2PSession::OnConnectionInitiated);
    change(_transport->Connected, &P2PSession::OnTransportConnected);
    change(_transport->ConnectionFailed, &P2PSession::OnConnectionFailed);
    change(_transport->Disconnected, &P2PSession::OnTransportDisconnected);
    change(_transport->DataReceived, &P2PSession::OnData);
    change(_transport->Error, &P2PSession::OnTransportError);
}

// ---- its end

void P2PSession::Leave() {
    // Tells the other device while the link still stands; everything after this takes it down.
    if (IsLinked() && _transport) SendEmpty(P2PProtocol::Leave);
    ShutTransport();
    Forget();
    _role = P2PRole::None;
    _localBreak = false;
    _peerSkin = -1;
    _peerBreakUntil = 0;
    ForgetAsker();
    _peerName.clear();
    _hosts.clear();
    // Comes last, so that listeners of Changed see the cleared session.
    SetState(P2PState::Idle, "");
}

// Who it was and what he did stays known, for the screen that tells of it.
void P2PSession::Fail(const std::string& message) {
    // Kept because SetState overwrites it, and it decides below whether a game was cut off.
    const P2PState before = _state;
    ShutTransport();
    Forget();
    SetState(P2PState::Failed, message);
    // Raised after the state is Failed, so listeners already find the message in place. A failure
    // while still connecting only shows in the state.
    if (before == P2PState::Starting || before == P2PState::InGame) LinkLost.Raise(message);
}

void P2PSession::Forget() {
    _peerHello = _transportConnected = false;
    _partnerId.clear();
    // Bytes still waiting belong to the old link and must not go out to the next partner.
    _out.Clear();
    _frameStart = -1;
    _urgent = false;
}

void P2PSession::SetState(P2PState state, const std::string& status) {
    // Needs the old state, so it runs before the assignment. The same state with another text
    // changes only the text and isn't counted again.
    if (state != _state) P2PAnalytics::StateChanged(_state, state, _role, status);
    _state = state;
    _statusText = status;
    Changed.Raise();
}

// ---- what the transport tells

void P2PSession::OnEndpointFound(const std::string& id, const std::string& name) {
    // A host reported twice keeps one entry and takes the newer name.
    const auto known =
        std::find_if(_hosts.begin(), _hosts.end(), [&](const P2PHostEntry& host) { return host.Id == id; });
    if (known != _hosts.end())
        known->Name = name;
    else
        _hosts.push_back({id, name});
    Changed.Raise();
}

void P2PSession::OnEndpointLost(const std::string& id) {
    if (std::erase_if(_hosts, [&](const P2PHostEntry& host) { return host.Id == id; }) > 0) Changed.Raise();
}

void P2PSession::OnConnectionInitiated(const std::string& id, const std::string& name, bool incoming) {
    if (!incoming || _role != P2PRole::Host) return;
    // One asker at a time: while the player decides about the first, a second is turned away, and
    // so is anyone who comes once the room is no longer waiting.
    if (!_pendingJoinId.empty() || _state != P2PState::Hosting) return _transport->RejectConnection(id);
    _pendingJoinName = name;
    _pendingJoinId = id;
    Changed.Raise();
}

void P2PSession::OnTransportConnected(const std::string&) {
    _transportConnected = true;
    // Starts the silence clock afresh; a time left from an earlier link could otherwise exceed
    // LinkTimeout at once.
    _lastReceive = Time::UnscaledNow();
    _nextPing = _lastReceive + PingInterval;
    SendHello();
    CompleteConnection();
}

void P2PSession::OnConnectionFailed(const std::string& id, const std::string& reason) {
    if (IsPartner(id)) Fail("Connection failed: " + reason);
}

void P2PSession::OnTransportDisconnected(const std::string& id) {
    // IsPartner stands first because it also clears a waiting asker, whatever the state. An
    // attempt that has already failed keeps its first message.
    if (IsPartner(id) && _state != P2PState::Idle && _state != P2PState::Failed) Fail("Connection lost.");
}

// Whoever was turned down, or no longer wants to join, leaves the room open for others.
bool P2PSession::IsPartner(const std::string& id) {
    if (id == _partnerId) return true;
    if (!id.empty() && id == _pendingJoinId) {
        // The question to the player is withdrawn, yet the answer remains false, so the host's
        // state doesn't change.
        ForgetAsker();
        Changed.Raise();
    }
    return false;
}

void P2PSession::OnTransportError(const std::string& message) {
    Log::Warning("[P2P] " + message);
    // Noted before Fail raises Changed, so the screen can read it then.
    _locationOff = P2PAndroidPermissions::LocationBlocking();
    // Only an attempt under way is given up. Once connected, an error is merely logged, and a real
    // loss shows as a disconnection or as silence.
    if (_state == P2PState::Hosting || _state == P2PState::Discovering || _state == P2PState::Connecting) Fail(message);
}

// ---- every frame

void P2PSession::OnFrame() {
    // The local pointer keeps the transport alive during Tick, whose events may lead to Leave or
    // Fail. For the same reason the link is looked at again afterwards.
    if (const std::shared_ptr<P2PTransport> transport = _transport) transport->Tick();
    if (!IsLinked() || !_transport) return;
    const double now = Time::UnscaledNow();
    MeasureRates();
    if (now >= _nextPing) {
        // Counted from now and not from the missed time, so a long frame is followed by one ping
        // instead of several.
        _nextPing = now + PingInterval;
        Begin(P2PProtocol::Ping).WriteFloat(static_cast<float>(now));
        End(/*urgent*/ false);
    }
    // Silence is expected while either side is on a break, so it ends the link only outside of
    // one.
    if (now - _lastReceive > LinkTimeout && !_localBreak && !PeerOnBreak()) Fail("Lost contact with the other player.");
}

void P2PSession::MeasureRates() {
    const double now = Time::UnscaledNow();
    const double elapsed = now - _rateWindowStart;
    // Rates are taken over at least one second: 2048 bytes in 2 seconds give 1 KB/s. The exchange
    // empties the counters for the next window.
    if (elapsed < 1) return;
    const auto rate = [elapsed](int bytes) { return static_cast<float>(bytes / 1024.0 / elapsed); };
    _sendKBps = rate(std::exchange(_bytesSent, 0));
    _receiveKBps = rate(std::exchange(_bytesReceived, 0));
    _rateWindowStart = now;
}

// ---- breaks

bool P2PSession::PeerOnBreak() const {
    // A deadline instead of a flag: if the other device never reports its return, the break still
    // runs out by itself.
    return Time::UnscaledNow() < _peerBreakUntil;
}

void P2PSession::BeginLocalBreak(float maxSeconds) {
    // Set even without a link, and before sending, so that OnFrame already holds back its timeout.
    _localBreak = true;
    if (!IsLinked()) return;
    // At least one second is announced, and fractions are cut off: 0.2 becomes 1, and 2.9 becomes
    // 2 if LongestBreak allows it.
    SendBreak(/*on*/ true, static_cast<uint16_t>(Clamp(maxSeconds, 1.0f, LongestBreak)));
    Flush(/*force*/ true);
}

void P2PSession::EndLocalBreak() {
    // Without a break begun, or on a second call, nothing is sent.
    if (!std::exchange(_localBreak, false)) return;
    // The silence of the break must not count, or the next frame could take the link for lost.
    _lastReceive = Time::UnscaledNow();
    if (IsLinked()) SendBreak(/*on*/ false, 0);
}

}  // namespace game
