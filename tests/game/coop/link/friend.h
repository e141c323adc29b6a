// The other device of a co-op link, played by a test: what it says is heard in the next frame, and what the session
// tells it is kept.
#pragma once

#include <deque>

#include "engine/services/nearby.h"
#include "game/coop/link/p2p_session.h"

namespace tests {

// Each direction has its own queues: lines and payloads wait until the session polls them, calls
// and sent grow as the session acts. A test fills the first two before a frame and looks at the
// others after it.
struct Friend {
    struct Frame {
        uint8_t kind;
        std::vector<uint8_t> payload;
    };

    std::string name = "Mate";
    std::deque<std::string> lines;  // of the radio
    std::deque<std::vector<uint8_t>> payloads;
    std::vector<std::string> calls;          // that the radio was given
    std::vector<std::vector<uint8_t>> sent;  // to the friend

    // The length stands before the payload, so the payload is written on its own first: Say(21)
    // with one byte 5 queues 21, 1, 0, 5. The length has 16 bits, so a payload may have 65535
    // bytes at most.
    void Say(
        uint8_t kind, const std::function<void(game::P2PWriter&)>& write = [](game::P2PWriter&) {}) {
        game::P2PWriter payload(64);
        write(payload);
        game::P2PWriter frame(64);
        frame.WriteByte(kind);
        frame.WriteUShort(static_cast<uint16_t>(payload.Length()));
        frame.WriteBytes(payload.Buffer());
        payloads.push_back(frame.ToArray());
    }
    void SayHello(int version = game::P2PProtocol::Version) {
        Say(game::P2PProtocol::Hello, [&](game::P2PWriter& w) {
            w.WriteInt(version);
            w.WriteString(name);
            // The session gives this back as PeerSkin().
            w.WriteInt(3);
        });
    }

    std::vector<Frame> TakeFrames() {  // of all that was sent, in order
        std::vector<Frame> frames;
        // The exchange empties sent, so the next call tells only what came since. One entry may
        // hold several frames, hence the inner loop.
        for (const std::vector<uint8_t>& bytes : std::exchange(sent, {}))
            for (game::P2PReader reader(bytes, 0, static_cast<int>(bytes.size())); reader.HasData();) {
                // Braces evaluate from left to right, so the kind is read before the length.
                Frame frame{reader.ReadByte(), std::vector<uint8_t>(reader.ReadUShort())};
                for (uint8_t& byte : frame.payload) byte = reader.ReadByte();
                frames.push_back(frame);
            }
        return frames;
    }
    std::string TakeKinds() {  // "1 4"
        std::string kinds;
        for (const Frame& frame : TakeFrames()) kinds += (kinds.empty() ? "" : " ") + std::to_string(frame.kind);
        return kinds;
    }
};

class Radio final : public engine::Nearby {
public:
    explicit Radio(Friend* other) : _other(other) {}  // none: this device has no radio

    // Each link is a new Wave, but they all write to the same Friend, so its records run on when a
    // test links again.
    std::unique_ptr<Link> Open(const std::string&) override {
        return _other ? std::make_unique<Wave>(*_other) : nullptr;
    }

private:
    struct Wave final : Link {
        explicit Wave(Friend& f) : other(f) {}
        void Call(const std::string& what) { other.calls.push_back(what); }
        void StartAdvertising(const std::string&) override { Call("advertise"); }
        void StopAdvertising() override { Call("hide"); }
        void StartDiscovery() override { Call("discover"); }
        void StopDiscovery() override { Call("stop discovering"); }
        void RequestConnection(const std::string&, const std::string& id) override { Call("request " + id); }
        void AcceptConnection(const std::string& id) override { Call("accept " + id); }
        void RejectConnection(const std::string& id) override { Call("reject " + id); }
        // Kept apart from calls, so calls.back() is the last command whatever was sent since. One
        // Send is one entry of sent, which lets a test count batches.
        void Send(const std::string&, std::span<const uint8_t> payload) override {
            other.sent.emplace_back(payload.begin(), payload.end());
        }
        void StopAll() override { Call("stop"); }
        std::string PollEvent() override { return TakeFirst(other.lines); }
        std::vector<uint8_t> PollPayload() override { return TakeFirst(other.payloads); }

        // Not owned: the Friend has to outlive the link.
        Friend& other;
    };
    Friend* _other;
};

}  // namespace tests
