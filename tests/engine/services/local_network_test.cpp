// Devices close by, over the real local network of this machine.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "engine/services/nearby.h"

using namespace engine;

namespace {

// A fixture with two links opened on one service name, host and guest. Its steps build on each
// other: Find fills hostId, Ask needs hostId and fills guestId, and Join goes through both and
// adds the host's yes.
class LocalNetworkTest : public testing::Test {
protected:
    using Link = Nearby::Link;

    // What a poll brings within a few seconds.
    template <class Poll>
    static auto Await(Poll&& poll) {
        // Polls up to 2501 times with 2 ms between, so it gives up after some five seconds. It
        // then returns the empty result instead of failing, and the caller's comparison reports
        // it. Strings and byte vectors both fit, as only empty() is asked of them.
        auto got = poll();
        for (int i = 0; i < 2500 && got.empty(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            got = poll();
        }
        return got;
    }
    static std::string Event(Link& link) {
        return Await([&] { return link.PollEvent(); });
    }
    static std::string Id(const std::string& line) {
        // Takes the second of the fields between tabs: "found\tab\tTheHost" gives "ab". Without a
        // second tab substr stops at the end of the line, so "connected\tab" gives "ab" too, and
        // an empty line gives an empty id.
        const size_t begin = line.find('\t') + 1;
        return line.substr(begin, line.find('\t', begin) - begin);
    }
    void Find() {
        host->StartAdvertising("The\tHost");
        guest->StartDiscovery();
        const std::string found = Event(*guest);
        hostId = Id(found);
        ASSERT_EQ(found, "found\t" + hostId + "\tTheHost") << "no name may look like two fields";
    }
    void Ask() {
        // The guest gives his own yes before the host's event is awaited, so that after Ask only
        // the host's answer is still open.
        guest->RequestConnection("Guest", hostId);
        EXPECT_EQ(Event(*guest), "initiated_out\t" + hostId + "\tTheHost");
        guest->AcceptConnection(hostId);
        const std::string asked = Event(*host);
        guestId = Id(asked);
        ASSERT_EQ(asked, "initiated_in\t" + guestId + "\tGuest");
    }
    void Join() {
        Find();
        Ask();
        // Polled once and not awaited: waiting for what must not come would cost the full five
        // seconds.
        EXPECT_EQ(guest->PollEvent(), "") << "nobody is connected without the host's yes";
        host->AcceptConnection(guestId);
        EXPECT_EQ(Event(*host), "connected\t" + guestId);
        EXPECT_EQ(Event(*guest), "connected\t" + hostId);
    }

    const std::string service = "test" + std::to_string(::getpid());  // other tests of this machine have their own
    // Declared before the links, so it is destroyed after them.
    std::unique_ptr<Nearby> nearby = Nearby::ForDesktop();
    std::unique_ptr<Link> host = nearby->Open(service), guest = nearby->Open(service);
    std::string hostId, guestId;
};

TEST_F(LocalNetworkTest, CarriesWhatIsSentInOnePiece) {
    Join();
    // More than 16 bits can count, so a short length field would show. As 7 is odd, the pattern
    // runs through all 256 byte values before it repeats, and a lost or shifted piece does not go
    // unnoticed easily.
    std::vector<uint8_t> large(73000);
    for (size_t i = 0; i < large.size(); ++i) large[i] = static_cast<uint8_t>(i * 7);
    const std::vector<uint8_t> small = {1, 2, 3};
    for (int i = 0; i < 20; ++i) {
        guest->Send(hostId, large);
        guest->Send(hostId, small);
        host->Send(guestId, small);
    }
    // Large and small alternate, so two payloads run together, or one handed out in pieces, would
    // fail at once. Each direction is checked for its own order.
    for (int i = 0; i < 20; ++i) {
        ASSERT_EQ(Await([&] { return host->PollPayload(); }), large);
        ASSERT_EQ(Await([&] { return host->PollPayload(); }), small);
        ASSERT_EQ(Await([&] { return guest->PollPayload(); }), small);
    }
    // The last words arrive, though much of what the other one said lies unread.
    for (int i = 0; i < 20; ++i) guest->Send(hostId, large);
    // By now the guest has sent 20 times 73000 bytes that the host has not polled. On Linux,
    // closing a TCP socket with unread input sends a reset, which can cost the other side the last
    // words sent to it.
    host->Send(guestId, small);
    host->StopAll();
    // Gives the end of the stream time to arrive. Only then does an empty poll mean that the event
    // is held back behind the payload, and not merely late.
    std::this_thread::sleep_for(std::chrono::milliseconds(150));
    EXPECT_EQ(guest->PollEvent(), "") << "that he is gone comes after his last words";
    EXPECT_EQ(Await([&] { return guest->PollPayload(); }), small);
    EXPECT_EQ(Event(*guest), "disconnected\t" + hostId);
}

TEST_F(LocalNetworkTest, NobodyIsLinkedWhoIsNotWanted) {
    Find();
    Ask();
    guest->Send(hostId, std::vector<uint8_t>{1});
    host->RejectConnection(guestId);
    EXPECT_EQ(Event(*guest), "failed\t" + hostId + "\tThe other player said no.");
    // Ask reads guestId anew, so the lines below speak of this second request, whatever id it
    // bears.
    Ask();  // he may ask again
    guest->StopAll();
    EXPECT_TRUE(Event(*host).starts_with("failed\t" + guestId)) << "nobody need answer him";
    host->AcceptConnection(guestId);
    EXPECT_TRUE(Event(*host).starts_with("failed\t" + guestId));
    // The byte the guest sent before the host had answered is not handed out, neither after the no
    // nor after the late yes.
    EXPECT_TRUE(host->PollPayload().empty());
}

TEST_F(LocalNetworkTest, NonsenseEndsItsOwnStreamOnly) {
    // What the host calls out tells the port.
    const int ear = ::socket(AF_INET, SOCK_DGRAM, 0), on = 1;
    // After ten seconds without a call recv returns -1 and the assertion below ends the test,
    // which would otherwise hang.
    const timeval patience = {.tv_sec = 10, .tv_usec = 0};
    ::setsockopt(ear, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    ::setsockopt(ear, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(47811);
    ASSERT_EQ(::bind(ear, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    Find();
    std::string call;
    // Others may call on the same port, so calls are read until one begins with the service name
    // of this process.
    while (!call.starts_with(service)) {
        char bytes[512];
        const ssize_t count = ::recv(ear, bytes, sizeof bytes, 0);
        ASSERT_GT(count, 0);
        call.assign(bytes, static_cast<size_t>(count));
    }
    // The call has the fields service, id, port and name. In "test12\tab\t5000\tHost" the id
    // begins at 7 and the port at 10; std::stoi later stops at the tab behind the number.
    const size_t id = call.find('\t') + 1, port = call.find('\t', id) + 1;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);

    // Builds a frame: four bytes of length, lowest first, then the kind 1, then the text. The
    // length counts the kind as well, so "hi" becomes 3, 0, 0, 0, 1, 'h', 'i'. Only the lowest
    // byte is filled, which suffices for texts up to 254 bytes.
    const auto greeting = [&](const std::string& text) {
        return std::string{static_cast<char>(text.size() + 1), 0, 0, 0, 1} + text;
    };
    // Where a zero byte stands within the literal its length is given, since the string would
    // otherwise end at the first zero.
    const std::string cases[] = {
        std::string(4, '\0'),               // an empty frame
        "\xFF\xFF\xFF\xFF",                 // an endless one
        std::string("\x01\0\0\0\x09", 5),   // an unknown kind
        std::string("\x01\0\0\0\x02", 5),   // yes, before a greeting
        std::string("\x02\0\0\0\x04x", 6),  // a payload from a stranger
        greeting("another game\tGuest"),    // not one of ours
        greeting(service),                  // without a name
        greeting(service + "\tA") + greeting(service + "\tB"),
        std::string(5000, 'x'),
    };
    for (const std::string& nonsense : cases) {
        SCOPED_TRACE(::testing::PrintToString(nonsense.substr(0, 20)));
        const int stranger = ::socket(AF_INET, SOCK_STREAM, 0);
        address.sin_port = htons(static_cast<uint16_t>(std::stoi(call.substr(port))));
        ASSERT_EQ(::connect(stranger, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        EXPECT_EQ(::send(stranger, nonsense.data(), nonsense.size(), MSG_NOSIGNAL), ssize_t(nonsense.size()));
        char byte;
        // 0 means an orderly end and -1 a reset, and either will do. The call blocks until the
        // host ends the stream.
        EXPECT_LE(::recv(stranger, &byte, 1, 0), 0);  // hung up
        ::close(stranger);
    }
    // Now the same port gets malformed calls: empty, only tabs, fields left out, an empty id, and
    // the ports 70000 and 0, which lie outside 1 to 65535.
    address.sin_port = htons(47811);
    for (const std::string& nonsense : {std::string(), std::string(500, '\t'), service, service + "\t\t5\tNobody",
                                        service + "\tx\t70000\tNobody", service + "\tx\t0\tNobody"})
        ::sendto(ear, nonsense.data(), nonsense.size(), 0, reinterpret_cast<sockaddr*>(&address), sizeof address);
    ::close(ear);
    while (host->PollEvent().starts_with("initiated_in")) continue;  // he who greeted twice
    // The next event of the guest must be his own request, so none of the false calls may have
    // been reported as found. That the host hears him shows that it still listens after all the
    // broken streams.
    Ask();
}

}  // namespace
