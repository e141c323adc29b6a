// The link to the one other device of a co-op game: finds it, asks and is asked, starts the game on both, and notices
// when the other one is gone. There is one for the whole program, whatever scenes come and go.
//
// Whoever has something to tell writes a frame; frames travel together, at most every SendInterval:
//
//   P2PWriter& writer = session.Begin(P2PProtocol::Revive);
//   writer.WriteByte(player);
//   session.End(/*urgent*/ true);  // leaves with this picture, not at the next turn
//
// Whoever wants to hear of a kind registers for it. What is heard comes from another machine: check it before use.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/per_program.h"
#include "game/coop/link/p2p_protocol.h"
#include "game/coop/link/p2p_reader.h"
#include "game/coop/link/p2p_transport.h"
#include "game/coop/link/p2p_writer.h"
#include "game/names.h"

namespace game {

enum class P2PState {
    Idle,
    RequestingPermissions,
    Hosting,
    Discovering,
    Connecting,
    Connected,
    Starting,
    InGame,
    Failed
};
ENUM_NAMES(P2PState, Idle, RequestingPermissions, Hosting, Discovering, Connecting, Connected, Starting, InGame, Failed)
enum class P2PRole { None, Host, Client };
ENUM_NAMES(P2PRole, None, Host, Client)

// Somebody who waits for a friend.
struct P2PHostEntry {
    std::string Id, Name;
};

class P2PSession : public Component {
    DESIGNED(P2PSession)
public:
    static constexpr float LinkTimeout = 12, PingInterval = 1, SendInterval = 0.05f;
    static constexpr float LongestBreak = 600;
    static constexpr int MaxPacketBytes = 8000;      // a batch that is longer leaves before the next frame
    inline static PerProgram<bool> UseLanTransport;  // it links computers, which have nothing to switch on for it

    static P2PSession& Instance();  // made when there is none
    static bool Exists() { return static_cast<bool>(_instance); }

    // ---- where the link stands
    P2PRole Role() const { return _role; }
    bool IsHost() const { return _role == P2PRole::Host; }
    P2PState State() const { return _state; }
    bool IsLinked() const { return _state >= P2PState::Connected && _state <= P2PState::InGame; }
    const std::string& StatusText() const { return _statusText; }
    bool LocationOff() const { return _locationOff; }  // which is why the last attempt failed
    const std::string& LocalName() const { return _localName; }
    const std::string& PeerName() const { return _peerName; }
    int PeerSkin() const { return _peerSkin; }                               // -1: nobody there
    const std::string& PendingJoinName() const { return _pendingJoinName; }  // who asks to join
    const std::string& PendingJoinId() const { return _pendingJoinId; }      // empty: nobody does
    const std::vector<P2PHostEntry>& Hosts() const { return _hosts; }
    int Seed() const { return _seed; }  // of the run
    bool PeerOnBreak() const;
    float RttMs() const { return _rttMs; }  // there and back
    float SendKBps() const { return _sendKBps; }
    float ReceiveKBps() const { return _receiveKBps; }
    P2PTransport* Transport() const { return _transport.get(); }

    Event<> Changed;
    Event<const std::string&> LinkLost;  // during a game; with words for the player

    // ---- what players do
    void BeginHost();
    void BeginJoin();
    void ConnectTo(const std::string& endpointId);  // one of Hosts
    void AcceptJoin();
    void DeclineJoin();
    void HostStartGame();
    void MarkInGame();  // the game's scene is there; a link that failed meanwhile stays failed
    void Leave();
    // While a player watches an advert his device is silent, and nobody minds.
    void BeginLocalBreak(float maxSeconds);
    void EndLocalBreak();

    // ---- frames
    using FrameHandler = std::function<void(P2PReader&)>;
    P2PWriter& Begin(uint8_t type);  // then write, then End, before anybody else begins
    void End(bool urgent);
    void Flush(bool force);
    void FlushNow();
    void Register(uint8_t type, FrameHandler handler);  // one for each kind
    void Unregister(uint8_t type) { Register(type, nullptr); }

    void OnCreate() override;
    void OnFrame() override;
    void OnAfterFrame() override { Flush(/*force*/ false); }
    void OnDestroy() override;
    void OnAppPause(bool paused) override;
    void OnAppQuit() override;

private:
    inline static Ref<P2PSession> _instance;

    void SetState(P2PState state, const std::string& status);
    void Fail(const std::string& message);
    void Forget();  // all that belongs to one link
    void ForgetAsker();
    bool IsPartner(const std::string& id);
    void AcquireTransport(std::function<void()> ready);
    void ShutTransport();
    template <class Change>
    void EachHandler(Change&& change);

    void OnEndpointFound(const std::string& id, const std::string& name);
    void OnEndpointLost(const std::string& id);
    void OnConnectionInitiated(const std::string& id, const std::string& name, bool incoming);
    void OnTransportConnected(const std::string& id);
    void OnConnectionFailed(const std::string& id, const std::string& reason);
    void OnTransportDisconnected(const std::string& id);
    void OnTransportError(const std::string& message);
    void OnData(std::span<const uint8_t> data);

    void HandleFrame(uint8_t type, std::span<const uint8_t> data, int offset, int length);
    void OnHello();
    void OnStartGame();
    void OnPing();
    void OnPong();
    void OnBreak();
    void SendHello();
    void SendEmpty(uint8_t type);
    void SendBreak(bool on, uint16_t seconds);
    void CompleteConnection();
    void MeasureRates();

    P2PRole _role = P2PRole::None;
    P2PState _state = P2PState::Idle;
    std::string _statusText, _localName, _peerName, _pendingJoinName, _pendingJoinId;
    std::string _partnerId;  // whom we have asked, or accepted
    bool _locationOff = false;
    int _seed = 0, _peerSkin = -1;
    float _rttMs = 0, _sendKBps = 0, _receiveKBps = 0;
    std::vector<P2PHostEntry> _hosts;
    std::shared_ptr<P2PTransport> _transport;  // shared with a tick that is under way: an event may end the link

    std::array<FrameHandler, 256> _handlers;
    P2PWriter _out{4096};
    P2PReader _reader;
    int _frameStart = -1;  // of the frame that is being written; -1: none is
    bool _urgent = false;
    int _bytesSent = 0, _bytesReceived = 0;  // since _rateWindowStart

    // Unscaled seconds.
    double _lastFlush = 0, _lastReceive = 0, _rateWindowStart = 0, _nextPing = 0, _peerBreakUntil = 0;
    bool _peerHello = false;           // the other one has told who he is
    bool _transportConnected = false;  // and we may tell him
    bool _localBreak = false;
};

}  // namespace game
