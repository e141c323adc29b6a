// What the two devices say to each other: frames of a kind (a byte), a length (two) and what belongs to the kind. Whole
// frames travel together, back to back.
#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/coop/game/p2p_hero_visuals.h"
#include "game/coop/link/p2p_launcher.h"
#include "game/coop/link/p2p_session.h"

namespace game {

static constexpr int HeaderBytes = 3;
static constexpr int LargestPayload = 65535;

// ---- sending

P2PWriter& P2PSession::Begin(uint8_t type) {
    if (_frameStart >= 0) {
        Log::Error("[P2P] Begin() khi khung truoc chua End()");
        _out.Clear();
    }
    if (_out.Length() > MaxPacketBytes) Flush(/*force*/ true);
    _frameStart = _out.Length();
    _out.WriteByte(type);
    _out.WriteUShort(0);  // the length, known at the end
    return _out;
}

void P2PSession::End(bool urgent) {
    if (_frameStart < 0) return;
    const int length = _out.Length() - _frameStart - HeaderBytes;
    if (length > LargestPayload) {
        Log::Error("[P2P] Khung qua lon, bo qua");
        _out.Clear();
    } else {
        _out.PatchUShort(_frameStart + 1, static_cast<uint16_t>(length));
    }
    _frameStart = -1;
    _urgent |= urgent;
}

void P2PSession::Flush(bool force) {
    if (_out.Length() == 0 || !_transport || !_transportConnected) return;
    if (_frameStart >= 0) return;  // whoever writes it has failed halfway: the next one to begin clears it away
    const double now = Time::UnscaledNow();
    if (!force && !_urgent && now - _lastFlush < SendInterval) return;
    _transport->Send(_out.Buffer());
    _bytesSent += _out.Length();
    _out.Clear();
    _urgent = false;
    _lastFlush = now;
}

void P2PSession::FlushNow() {
    if (IsLinked() && _transport) Flush(/*force*/ true);
}

void P2PSession::SendEmpty(uint8_t type) {
    Begin(type);
    End(/*urgent*/ true);
    Flush(/*force*/ true);
}

void P2PSession::SendHello() {
    P2PWriter& writer = Begin(P2PProtocol::Hello);
    writer.WriteInt(P2PProtocol::Version);
    writer.WriteString(_localName);
    writer.WriteInt(P2PHeroVisuals::EquippedSkin());
    End(/*urgent*/ true);
    Flush(/*force*/ true);
}

void P2PSession::SendBreak(bool on, uint16_t seconds) {
    P2PWriter& writer = Begin(P2PProtocol::Break);
    writer.WriteBool(on);
    writer.WriteUShort(seconds);
    End(/*urgent*/ true);
}

// ---- receiving

void P2PSession::Register(uint8_t type, FrameHandler handler) {
    _handlers[type] = std::move(handler);
}

void P2PSession::OnData(std::span<const uint8_t> data) {
    _lastReceive = Time::UnscaledNow();
    constexpr size_t Longest = MaxPacketBytes + HeaderBytes + LargestPayload;  // that Begin and End let go
    if (data.size() > Longest) return;
    const int size = static_cast<int>(data.size());
    _bytesReceived += size;
    const P2PTransport* const link = _transport.get();
    for (int at = 0; size - at >= HeaderBytes && link == _transport.get();) {  // a frame may end the link
        const size_t header = static_cast<size_t>(at);
        const int length = data[header + 1] + 256 * data[header + 2];
        at += HeaderBytes;
        if (length > size - at) return;  // damaged: what was whole has been heard
        HandleFrame(data[header], data, at, length);
        at += length;
    }
}

void P2PSession::HandleFrame(uint8_t type, std::span<const uint8_t> data, int offset, int length) {
    _reader.Reset(data, offset, length);
    engine::Guarded(this, [&] {
        switch (type) {
            case P2PProtocol::Hello:
                return OnHello();
            case P2PProtocol::StartGame:
                return OnStartGame();
            case P2PProtocol::Ping:
                return OnPing();
            case P2PProtocol::Pong:
                return OnPong();
            case P2PProtocol::Leave:
                return Fail("The other player left the game.");
            case P2PProtocol::Break:
                return OnBreak();
            default:
                if (const FrameHandler handler = _handlers[type]) handler(_reader);  // a copy: it may unregister itself
        }
    });
}

void P2PSession::OnHello() {
    const int version = _reader.ReadInt();
    const std::string name = _reader.ReadString();
    if (version != P2PProtocol::Version)
        return Fail("The other player's game version is different. Please update both devices.");
    _peerName = name;
    _peerSkin = _reader.Remaining() >= 4 ? _reader.ReadInt() : 0;
    _peerHello = true;
    CompleteConnection();
}

// Our own connection and the other one's hello come in either order.
void P2PSession::CompleteConnection() {
    if (_peerHello && _transportConnected && _state == P2PState::Connecting)
        SetState(P2PState::Connected, "Connected to " + _peerName);
}

// Only once: a second one would throw the player out of the game that the first has started.
void P2PSession::OnStartGame() {
    if (_role != P2PRole::Client || _state != P2PState::Connected) return;
    _seed = _reader.ReadInt();
    SetState(P2PState::Starting, "Starting...");
    P2PLauncher::StartGame(/*isHost*/ false, _seed);
}

void P2PSession::OnPing() {
    const int sentAt = _reader.ReadInt();  // a time by the other one's clock, for him alone
    Begin(P2PProtocol::Pong).WriteInt(sentAt);
    End(/*urgent*/ true);
}

void P2PSession::OnPong() {
    const float sentAt = _reader.ReadFloat();
    _rttMs = std::max(0.0f, (static_cast<float>(Time::UnscaledNow()) - sentAt) * 1000);
}

void P2PSession::OnBreak() {
    const bool on = _reader.ReadBool();
    const float seconds = std::min<float>(_reader.ReadUShort(), LongestBreak);
    _peerBreakUntil = on ? Time::UnscaledNow() + seconds : 0;
}

}  // namespace game
