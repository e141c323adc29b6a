// Devices close by, over the local network: who waits calls out twice a second, who searches listens, and a stream of
// bytes joins them. All of it happens on a thread of the link's own.
//
// Whatever comes in was perhaps not sent by this program: every length is checked, every list has an end, and a stream
// that makes no sense is closed.
#include <arpa/inet.h>
#include <fcntl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cstring>
#include <deque>
#include <list>
#include <mutex>
#include <random>
#include <thread>

#include "engine/services/nearby.h"

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;
using namespace std::chrono_literals;

constexpr uint16_t CallPort = 47811;  // where those who search listen
constexpr auto CallEvery = 500ms;
constexpr auto LostAfter = 3s;        // of silence
constexpr auto StrangersTime = 5s;    // to be reached, or to say who they are
constexpr auto FarewellTime = 100ms;  // for the last words to arrive
constexpr size_t MostHosts = 32, MostStrangers = 8;
constexpr size_t LargestName = 64, LargestCall = 512;
constexpr size_t LargestGreeting = 512;     // a frame of somebody who is not linked yet
// The byte for the kind counts too, so a payload has at most 262143 bytes.
constexpr size_t LargestPayload = 1 << 18;  // a frame of who is
constexpr size_t MostWaiting = 8 << 20;     // bytes that nobody has taken yet, in either direction
// A payload of one byte counts as 65, so about 129,000 of them fill `MostWaiting`.
constexpr size_t PayloadCost = 64;          // of keeping one, beside its bytes: small ones must not pile up unseen

// Owns one handle, of a socket or of an end of a pipe, and closes it once. -1 stands for none.
class Socket {
public:
    explicit Socket(int handle = -1) : _handle(handle) {}
    Socket(Socket&& other) noexcept : _handle(std::exchange(other._handle, -1)) {}
    // The old handle goes to `other` and is closed when that one dies. Assigning `Socket()`
    // therefore closes at the end of the statement.
    Socket& operator=(Socket&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Socket() {
        if (_handle >= 0) ::close(_handle);
    }
    // Non-blocking, because one thread serves all sockets and a single slow device would hold up
    // the rest. Programs that this one starts don't inherit it.
    static Socket Open(int type) { return Socket(::socket(AF_INET, type | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)); }
    void Set(int level, int option) const {
        const int on = 1;
        ::setsockopt(_handle, level, option, &on, sizeof on);
    }
    // The address stays zero, which means all networks of the machine. Port 0 lets the system
    // choose a free one.
    bool Bind(uint16_t port) const {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        return ::bind(_handle, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
    }
    int Handle() const { return _handle; }
    explicit operator bool() const { return _handle >= 0; }

private:
    int _handle;
};

// What others call themselves is shown, and stands in our lines: no tabs or other signs that steer something.
std::string CleanName(std::string_view name) {
    // The cast in the test keeps the bytes from 128 on, with which UTF-8 writes letters beyond
    // ASCII: as signed chars they would be negative and fall out as steering signs.
    std::string clean;
    for (const char letter : name.substr(0, LargestName))
        if (static_cast<unsigned char>(letter) >= ' ' && letter != 127) clean += letter;
    return clean;
}

// Cuts at tabs and keeps empty fields, so that a count of fields can be relied on: a text that
// ends in a tab has an empty last field, and an empty text has one empty field.
std::vector<std::string> Fields(std::string_view text) {
    std::vector<std::string> fields;
    for (size_t begin = 0; begin <= text.size();) {
        // Without another tab, find gives npos, which the minimum turns into the end of the text.
        const size_t end = std::min(text.find('\t', begin), text.size());
        fields.emplace_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    return fields;
}

// Two sides meet here. The caller's methods put orders into a queue with `Do` and return at once;
// the worker carries them out, serves the sockets, and leaves events and payloads in two other
// queues, which the caller polls. Only the queues and the count of waiting bytes need the mutex,
// as the sockets, hosts and streams belong to the worker.
class LocalNetworkLink final : public Nearby::Link {
public:
    explicit LocalNetworkLink(std::string serviceId) : _serviceId(std::move(serviceId)) {
        std::random_device chance;
        // By this id a link passes over its own calls, and others know one host again whom they
        // hear over several networks.
        _ownId = std::to_string(chance()) + "-" + std::to_string(chance());
        int ends[2] = {-1, -1};
        if (::pipe2(ends, O_NONBLOCK | O_CLOEXEC) != 0) throw std::runtime_error("no pipe for the local network");
        _wakeUp = Socket(ends[0]);
        _wake = Socket(ends[1]);
        // Last, since the worker uses the pipe and the id from its first round on.
        _worker = std::thread([this] { Work(); });
    }
    ~LocalNetworkLink() override {
        // The flag is set on the worker itself and so needs no lock. Orders given before are still
        // carried out, and then `Work` says goodbye on its way out, for which the join waits.
        Do([this] { _stop = true; });
        _worker.join();
    }

    void StartAdvertising(const std::string& displayName) override {
        Do([this, name = CleanName(displayName)] { Advertise(name); });
    }
    void StopAdvertising() override {
        Do([this] { HideAgain(); });
    }
    void StartDiscovery() override {
        Do([this] { Listen(); });
    }
    void StopDiscovery() override {
        Do([this] { StopListening(); });
    }
    void RequestConnection(const std::string& displayName, const std::string& id) override {
        Do([this, name = CleanName(displayName), id] { Connect(name, id); });
    }
    void AcceptConnection(const std::string& id) override {
        Do([this, id] { Answer(id, Yes); });
    }
    void RejectConnection(const std::string& id) override {
        Do([this, id] { Answer(id, No); });
    }
    void Send(const std::string& id, std::span<const uint8_t> payload) override {
        // The bytes are copied, as the caller's may be gone when the worker gets to them.
        Do([this, id, bytes = std::vector<uint8_t>(payload.begin(), payload.end())] {
            // Without a link to that id the payload is dropped and no event tells of it.
            if (Stream* const stream = Find(id); stream && stream->IsLinked()) Write(*stream, Payload, bytes);
        });
    }
    void StopAll() override {
        Do([this] {
            HideAgain();
            StopListening();
            TakeLeave();
            // Taken only now, because the steps above may call `Tell`, which locks the same mutex.
            // The queues are cleared last, so that what those steps told goes too.
            const std::lock_guard lock(_mutex);
            _lines.clear();
            _payloads.clear();
            _waitingBytes = 0;
        });
    }

    // While any payload waits, a "disconnected" at the front holds back all lines behind it as
    // well. Callers have to go on taking payloads to see further events.
    std::string PollEvent() override {
        const std::lock_guard lock(_mutex);
        // What he said last comes before the news that he is gone.
        if (!_lines.empty() && _lines.front().starts_with("disconnected") && !_payloads.empty()) return "";
        return TakeFirst(_lines);
    }
    std::vector<uint8_t> PollPayload() override {
        const std::lock_guard lock(_mutex);
        std::vector<uint8_t> payload = TakeFirst(_payloads);
        // The same sum that `Understand` added. Empty payloads aren't queued, so an empty result
        // takes nothing off the count.
        if (!payload.empty()) _waitingBytes -= payload.size() + PayloadCost;
        return payload;
    }

private:
    // On the stream: a length of four bytes, low ones first, that counts what follows; the kind; the rest.
    enum Kind : uint8_t { Greeting = 1, Yes, No, Payload };
    static constexpr size_t LengthBytes = 4;
    static constexpr const char* Guest = "guest-";  // how the ids of those begin who ask us

    // A device that calls out. The address is where its first call came from, with the port which
    // that call named.
    struct Host {
        std::string id, name;
        sockaddr_in address;
        Clock::time_point heard;
    };
    // One connection, from the first attempt to its end. Who connects is first reached, and who is
    // connected to first gets a greeting; then both sides must accept before payloads may pass. An
    // ended stream is only marked, since callers up the stack still hold references to it, and
    // `Work` removes it in its next round.
    struct Stream {
        Socket socket;
        std::string id, name;  // the other device's
        bool isIncoming = false;
        bool isReached = false;   // the way there stands
        bool hasGreeted = false;  // he has said who he is
        bool weAccept = false, theyAccept = false;
        bool isOver = false;
        Clock::time_point since = Clock::now();
        std::vector<uint8_t> in, out;
        bool IsLinked() const { return weAccept && theyAccept; }
    };

    // Queues an order and wakes the worker with a byte in the pipe. The lock is let go before the
    // write, so the worker doesn't wake only to wait for it. The pipe doesn't block, so neither
    // does the caller.
    void Do(std::function<void()> order) {
        {
            const std::lock_guard lock(_mutex);
            _orders.push_back(std::move(order));
        }
        const char any = 0;
        (void)!::write(_wake.Handle(), &any, 1);  // a full pipe wakes as well
    }
    void Tell(std::string line) {
        const std::lock_guard lock(_mutex);
        _lines.push_back(std::move(line));
    }
    // The empty field stands where other lines have an id.
    void TellError(const std::string& what) { Tell("error\t\tThe local network can't be used: " + what); }

    // ---- all from here on runs on the worker

    void Work() {
        for (;;) {
            // Orders come first, so that a stop takes effect before anything new is sent. Ended
            // streams go before `Wait`, which would otherwise watch their sockets again.
            CarryOutOrders();
            if (_stop) break;
            if (_listener && Clock::now() >= _nextCall) CallOut();
            ForgetTheSilent();
            std::erase_if(_streams, [](const Stream& stream) { return stream.isOver; });
            Wait();
        }
        TakeLeave();
    }

    void CarryOutOrders() {
        std::vector<std::function<void()>> orders;
        {
            const std::lock_guard lock(_mutex);
            // The orders are taken out and run without the lock: many of them call `Tell`, which
            // would wait forever for a mutex that its own thread holds.
            orders.swap(_orders);
        }
        for (const std::function<void()>& order : orders) order();
    }

    void Wait() {
        bool isFull = false;
        {
            const std::lock_guard lock(_mutex);
            // With too much untaken, streams are no longer watched for input. What arrives then
            // stays with the system, and TCP slows the sender down.
            isFull = _waitingBytes > MostWaiting;
        }
        // A closed socket has the handle -1, which is passed over.
        std::vector<pollfd> watched = {
            {_wakeUp.Handle(), POLLIN, 0}, {_listener.Handle(), POLLIN, 0}, {_ear.Handle(), POLLIN, 0}};
        for (const Stream& stream : _streams) {
            const bool mustWrite = !stream.isReached || !stream.out.empty();
            const int events = (isFull ? 0 : POLLIN) | (mustWrite ? POLLOUT : 0);
            watched.push_back({stream.socket.Handle(), static_cast<short>(events), 0});
        }
        // With nothing open, only an order can bring work, and that wakes through the pipe, so the
        // wait has no end. Otherwise 100 ms keep the calls and the time limits going. When full it
        // is 10 ms, since `PollPayload` doesn't wake the worker when it makes room.
        const bool isWatchful = _listener || _ear || !_streams.empty();
        if (::poll(watched.data(), watched.size(), isWatchful ? (isFull ? 10 : 100) : -1) <= 0) return;

        // Empties the pipe, however many orders were given. A byte left in it would end every
        // later wait at once.
        char bytes[64];
        while (::read(_wakeUp.Handle(), bytes, sizeof bytes) > 0) continue;
        // The first three entries are the pipe, the listener and the ear; the streams follow in
        // their own order. Nothing adds or removes a stream between the poll and this loop.
        size_t next = 3;
        for (Stream& stream : _streams) {  // before new ones come
            const short events = watched[next++].revents;
            // An error or a hang-up goes here too, because for a stream that isn't reached yet
            // `Push` finds out how the attempt ended. It may end the stream, hence the second look
            // before reading.
            if (events & (POLLOUT | POLLERR | POLLHUP)) Push(stream);
            if (!stream.isOver && (events & (POLLIN | POLLERR | POLLHUP))) Read(stream);
        }
        if (watched[1].revents) Admit();
        if (watched[2].revents) Hear();
    }

    // ---- who waits, and who searches

    void Advertise(const std::string& name) {
        // Closes an earlier listener and ends the guests who still wait for an answer, so
        // advertising twice starts anew.
        HideAgain();
        _listener = Socket::Open(SOCK_STREAM);
        _voice = Socket::Open(SOCK_DGRAM);
        _voice.Set(SOL_SOCKET, SO_BROADCAST);
        sockaddr_in address{};
        socklen_t size = sizeof address;
        // The system picks the port, and getsockname tells which it was, for the call to name.
        if (!_listener.Bind(0) || ::listen(_listener.Handle(), MostStrangers) != 0 ||
            ::getsockname(_listener.Handle(), reinterpret_cast<sockaddr*>(&address), &size) != 0) {
            // Read before the sockets are closed, which may change errno.
            const std::string reason = std::strerror(errno);
            HideAgain();
            return TellError(reason);
        }
        // The four fields that `HearCall` takes apart. The name has been cleaned of tabs; with one
        // in it, listeners would count five fields and pass over the call.
        _call = _serviceId + "\t" + _ownId + "\t" + std::to_string(ntohs(address.sin_port)) + "\t" + name;
        _nextCall = Clock::now();
    }

    // Guests who are already accepted stay. The others end without an event, because the mark is
    // set here and not by `End`.
    void HideAgain() {
        _listener = Socket();
        _voice = Socket();
        for (Stream& stream : _streams)
            if (stream.isIncoming && !stream.weAccept) stream.isOver = true;
    }

    void CallOut() {
        // Counted from now and not from when the call was due, so a late round isn't followed by
        // several calls at once.
        _nextCall = Clock::now() + CallEvery;
        // Whether a call went out isn't looked at: the next one follows in half a second.
        const auto callTo = [this](in_addr where) {
            sockaddr_in address{};
            address.sin_family = AF_INET;
            address.sin_port = htons(CallPort);
            address.sin_addr = where;
            ::sendto(_voice.Handle(), _call.data(), _call.size(), MSG_NOSIGNAL, reinterpret_cast<sockaddr*>(&address),
                     sizeof address);
        };
        callTo(
            {.s_addr = htonl(0x7fffffff)});  // 127.255.255.255: other programs on this machine, also without a network
        ifaddrs* first = nullptr;
        if (::getifaddrs(&first) != 0) return;
        // The loopback network doesn't carry the broadcast flag, which is why this machine was
        // called separately above.
        for (const ifaddrs* one = first; one; one = one->ifa_next)
            if (one->ifa_addr && one->ifa_addr->sa_family == AF_INET && (one->ifa_flags & IFF_BROADCAST) &&
                one->ifa_broadaddr)
                callTo(reinterpret_cast<const sockaddr_in*>(one->ifa_broadaddr)->sin_addr);
        ::freeifaddrs(first);
    }

    void Listen() {
        StopListening();
        _ear = Socket::Open(SOCK_DGRAM);
        _ear.Set(SOL_SOCKET, SO_REUSEADDR);  // several programs of one machine may listen
        if (_ear.Bind(CallPort)) return;
        // Kept before the socket is closed, as in `Advertise`.
        const std::string reason = std::strerror(errno);
        _ear = Socket();
        TellError(reason);
    }

    // The hosts go without "lost" events. A connection asked for after this fails, since `Connect`
    // looks the address up among them.
    void StopListening() {
        _ear = Socket();
        _hosts.clear();
    }

    void Hear() {
        char bytes[LargestCall];
        sockaddr_in from{};
        socklen_t size = sizeof from;
        for (int i = 0; i < 64; ++i) {  // a flood must not keep the link from its work
            const ssize_t count =
                ::recvfrom(_ear.Handle(), bytes, sizeof bytes, 0, reinterpret_cast<sockaddr*>(&from), &size);
            // Nothing more is there. If the loop ends by its count instead, the rest stays in the
            // socket, and the next poll reports it again.
            if (count < 0) return;
            HearCall(Fields({bytes, static_cast<size_t>(count)}), from);
        }
    }

    void HearCall(const std::vector<std::string>& call, sockaddr_in from) {
        if (call.size() != 4 || call[0] != _serviceId || call[1] == _ownId) return;
        const std::string id = CleanName(call[1]), name = CleanName(call[3]);
        uint16_t port = 0;
        const char* const end = call[2].data() + call[2].size();
        // The whole field must be a number: "80x" stops before the end. 70000 doesn't fit, and
        // from_chars then leaves the port at 0, which is refused like an empty field.
        if (id.empty() || std::from_chars(call[2].data(), end, port).ptr != end || port == 0) return;
        const auto known = std::find_if(_hosts.begin(), _hosts.end(), [&](const Host& host) { return host.id == id; });
        if (known != _hosts.end()) {  // where he was heard first: one machine calls over several networks
            known->heard = Clock::now();
            return;
        }
        // Further hosts are passed over until one of these falls silent. As they keep calling,
        // they get in then.
        if (_hosts.size() == MostHosts) return;
        // The call came from the port of the other's voice; the stream has to go to the one that
        // the call names.
        from.sin_port = htons(port);
        _hosts.push_back({id, name, from, Clock::now()});
        Tell("found\t" + id + "\t" + name);
    }

    void ForgetTheSilent() {
        const Clock::time_point now = Clock::now();
        std::erase_if(_hosts, [&](const Host& host) {
            // That is about six calls in a row that didn't arrive.
            const bool isLost = now - host.heard > LostAfter;
            if (isLost) Tell("lost\t" + host.id);
            return isLost;
        });
        for (Stream& stream : _streams) {
            // Time runs from when the stream was made. Once a guest has greeted or a host is
            // reached, there is no limit: the players may think as long as they like before they
            // accept.
            const bool isStranger = stream.isIncoming ? !stream.hasGreeted : !stream.isReached;
            if (isStranger && now - stream.since > StrangersTime) End(stream, "No answer.");
        }
    }

    // ---- streams

    Stream* Find(const std::string& id) {
        // Ended streams are passed over, so an id can be connected anew before the old entry is
        // removed. The pointer stays good while other streams are added, as a list doesn't move
        // its elements.
        const auto found = std::find_if(_streams.begin(), _streams.end(),
                                        [&](const Stream& stream) { return stream.id == id && !stream.isOver; });
        return found != _streams.end() ? &*found : nullptr;
    }

    void Connect(const std::string& ownName, const std::string& id) {
        const auto host = std::find_if(_hosts.begin(), _hosts.end(), [&](const Host& each) { return each.id == id; });
        if (host == _hosts.end()) return Tell("failed\t" + id + "\tThis game is no longer there.");
        // Asking again while the first attempt or the link lasts does nothing.
        if (Find(id)) return;
        Stream& stream = _streams.emplace_back();
        stream.socket = Socket::Open(SOCK_STREAM);
        stream.id = id;
        stream.name = host->name;
        const std::string greeting = _serviceId + "\t" + ownName;
        // Nothing is sent yet: the stream isn't reached, so the greeting waits in `out` and goes
        // first once the connection stands.
        Write(stream, Greeting, {reinterpret_cast<const uint8_t*>(greeting.data()), greeting.size()});
        const int result =
            ::connect(stream.socket.Handle(), reinterpret_cast<const sockaddr*>(&host->address), sizeof host->address);
        // A socket that doesn't block usually answers that it is under way. The outcome shows
        // later as POLLOUT or an error, and `Push` reads it.
        if (result != 0 && errno != EINPROGRESS) End(stream, std::strerror(errno));
    }

    void Admit() {
        Socket socket(::accept4(_listener.Handle(), nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC));
        // The connection is accepted even when there is no room, as it would otherwise keep the
        // poll awake; leaving the function closes it. All streams count here, linked ones too.
        if (!socket || _streams.size() >= MostStrangers) return;
        // Small frames go out at once instead of waiting to be gathered into larger packets.
        socket.Set(IPPROTO_TCP, TCP_NODELAY);
        Stream& stream = _streams.emplace_back();
        stream.socket = std::move(socket);
        stream.id = Guest + std::to_string(++_guests);  // ours to give: nobody can pass for another
        stream.isIncoming = stream.isReached = true;
    }

    void Answer(const std::string& id, Kind answer) {
        Stream* const stream = Find(id);
        if (!stream) {
            if (answer == Yes && id.starts_with(Guest))  // of a host we have heard why
                Tell("failed\t" + id + "\tThe other player is gone.");
            return;
        }
        // The first yes holds: a second answer, whichever it is, changes nothing.
        if (stream->IsLinked() || stream->weAccept) return;
        Write(*stream, answer, {});
        // Marked as over without `End`, so whoever says no gets no event about it.
        if (answer == No) {
            Push(*stream);
            stream->isOver = true;
            return;
        }
        stream->weAccept = true;
        Greet(*stream);
    }

    // Called after either side's yes, and the later one completes the link. Each yes is taken
    // once, so "connected" isn't told twice for a stream.
    void Greet(const Stream& stream) {
        if (stream.IsLinked()) Tell("connected\t" + stream.id);
    }

    void Write(Stream& stream, Kind kind, std::span<const uint8_t> bytes) {
        // The kind counts, the length itself doesn't. A payload of 300 bytes gives 301, sent as 2D
        // 01 00 00, followed by the kind 4 and the bytes.
        const size_t length = 1 + bytes.size();
        // A device that stops reading lets `out` grow. At the limit the stream ends, rather than
        // taking ever more memory.
        if (length > LargestPayload || stream.out.size() + length > MostWaiting)
            return End(stream, "It takes nothing.");
        for (size_t i = 0; i < LengthBytes; ++i) stream.out.push_back(static_cast<uint8_t>(length >> (8 * i)));
        stream.out.push_back(kind);
        stream.out.insert(stream.out.end(), bytes.begin(), bytes.end());
        if (stream.isReached) Push(stream);
    }

    void Push(Stream& stream) {
        // The first time a connecting socket can be written to, or fails, SO_ERROR holds the
        // result of the attempt. Success is told before the greeting leaves, so "initiated_out"
        // comes ahead of any answer.
        if (!stream.isReached) {
            int error = 0;
            socklen_t size = sizeof error;
            ::getsockopt(stream.socket.Handle(), SOL_SOCKET, SO_ERROR, &error, &size);
            if (error != 0) return End(stream, std::strerror(error));
            stream.isReached = true;
            stream.socket.Set(IPPROTO_TCP, TCP_NODELAY);
            Tell("initiated_out\t" + stream.id + "\t" + stream.name);
        }
        while (!stream.out.empty()) {
            // MSG_NOSIGNAL matters: writing to a stream which the other side has closed would
            // otherwise raise SIGPIPE and by default end the program.
            const ssize_t count = ::send(stream.socket.Handle(), stream.out.data(), stream.out.size(), MSG_NOSIGNAL);
            if (count < 0) {
                // When the system takes no more for now, the rest stays in `out`, and `Wait`
                // watches for room.
                if (errno != EAGAIN && errno != EINTR) End(stream, std::strerror(errno));
                return;
            }
            // The system may take only a part.
            stream.out.erase(stream.out.begin(), stream.out.begin() + count);
        }
    }

    void Read(Stream& stream) {
        // One piece in each round, so a busy stream doesn't keep the others waiting. Frames
        // needn't match the pieces: one may be spread over several, and a piece may hold many.
        uint8_t bytes[16384];
        const ssize_t count = ::recv(stream.socket.Handle(), bytes, sizeof bytes, 0);
        if (count < 0 && (errno == EAGAIN || errno == EINTR)) return;
        // 0 means that the other side has closed its end in good order.
        if (count <= 0) return End(stream, "The other device has hung up.");
        stream.in.insert(stream.in.end(), bytes, bytes + count);
        size_t at = 0;
        // With 405 bytes there and a first length of 301, one frame is handled and `at` becomes
        // 305. The 100 bytes behind it stay until the rest of their frame arrives. A "no" ends the
        // stream inside the loop, and whatever follows is then ignored.
        while (!stream.isOver && stream.in.size() - at >= LengthBytes) {
            size_t length = 0;
            for (size_t i = 0; i < LengthBytes; ++i) length |= static_cast<size_t>(stream.in[at + i]) << (8 * i);
            // Checked before the frame is awaited, so a wild length can't make `in` grow. Zero is
            // refused because the byte for the kind is read without a further check.
            if (length == 0 || length > (stream.IsLinked() ? LargestPayload : LargestGreeting))
                return End(stream, "The other device makes no sense.");
            if (stream.in.size() - at - LengthBytes < length) break;
            // Points into `in`, so nothing may change that until the frame is understood. This is
            // also why it is shortened once, after the loop.
            const std::span<const uint8_t> frame(stream.in.data() + at + LengthBytes, length);
            if (!Understand(stream, static_cast<Kind>(frame[0]), frame.subspan(1)))
                return End(stream, "The other device makes no sense.");
            at += LengthBytes + length;
        }
        stream.in.erase(stream.in.begin(), stream.in.begin() + static_cast<std::ptrdiff_t>(at));
    }

    // False means that the frame doesn't fit the state of the stream, and `Read` then closes it.
    // Kinds that aren't known end up there too.
    bool Understand(Stream& stream, Kind kind, std::span<const uint8_t> bytes) {
        switch (kind) {
            case Greeting: {
                // Only the side that connected greets, and once. The service must match as well,
                // since a port may be reached without having heard a call.
                if (!stream.isIncoming || stream.hasGreeted) return false;
                const std::vector<std::string> words =
                    Fields({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
                if (words.size() != 2 || words[0] != _serviceId) return false;
                stream.hasGreeted = true;
                stream.name = CleanName(words[1]);
                Tell("initiated_in\t" + stream.id + "\t" + stream.name);
                return true;
            }
            case Yes:
                // A guest has to say who he is before he accepts; a host is known from his call.
                if (stream.theyAccept || (stream.isIncoming && !stream.hasGreeted)) return false;
                stream.theyAccept = true;
                Greet(stream);
                return true;
            case No:
                if (stream.isIncoming || stream.IsLinked()) return false;
                End(stream, "The other player said no.");
                return true;
            case Payload: {
                if (!stream.IsLinked()) return false;
                // Taken but not passed on: to whoever polls, an empty payload would look like none
                // at all.
                if (bytes.empty()) return true;
                const std::lock_guard lock(_mutex);
                _payloads.emplace_back(bytes.begin(), bytes.end());
                _waitingBytes += bytes.size() + PayloadCost;
                return true;
            }
        }
        return false;
    }

    // Those who never said who they are are nobody's loss.
    void End(Stream& stream, const std::string& reason) {
        // The first reason counts. Later ends of the same stream tell nothing, so each stream has
        // at most one closing event from here.
        if (std::exchange(stream.isOver, true)) return;
        if (stream.IsLinked())
            Tell("disconnected\t" + stream.id);
        else if (!stream.isIncoming || stream.hasGreeted)
            Tell("failed\t" + stream.id + "\t" + reason);
    }

    // Closing a stream on which something unread lies could swallow our last words: reads until the other one has hung
    // up too, for a moment.
    void TakeLeave() {
        // One deadline for all streams together, so leaving takes about 100 ms however many there
        // are.
        const Clock::time_point end = Clock::now() + FarewellTime;
        for (Stream& stream : _streams) {
            if (stream.isOver || !stream.IsLinked()) continue;
            // Sends what still waits, as far as the system takes it. Shutting down our direction
            // then tells the other side that no more comes, while we can still read.
            Push(stream);
            ::shutdown(stream.socket.Handle(), SHUT_WR);
            uint8_t bytes[4096];
            for (;;) {
                pollfd watched = {stream.socket.Handle(), POLLIN, 0};
                const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
                // Out of time, or the poll timed out or failed: the stream is closed as it is.
                if (left <= 0 || ::poll(&watched, 1, static_cast<int>(left)) <= 0) break;
                if (::recv(stream.socket.Handle(), bytes, sizeof bytes, 0) <= 0) break;
            }
        }
        // Destroys the sockets, which closes them, also those of strangers. No events are told.
        _streams.clear();
    }

    const std::string _serviceId;
    std::string _ownId;

    std::mutex _mutex;  // of the next four
    std::vector<std::function<void()>> _orders;
    std::deque<std::string> _lines;
    std::deque<std::vector<uint8_t>> _payloads;
    size_t _waitingBytes = 0;  // in them

    // The worker alone uses what follows once it runs, save for `_wake`, into which `Do` writes
    // from the caller's threads.
    Socket _wake, _wakeUp;     // the two ends of a pipe
    Socket _listener, _voice;  // of who waits
    Socket _ear;               // of who searches
    std::string _call;         // what who waits calls out
    Clock::time_point _nextCall;
    std::vector<Host> _hosts;
    std::list<Stream> _streams;
    uint64_t _guests = 0;
    bool _stop = false;
    std::thread _worker;
};

// Gives every caller a link of its own, with its own thread, sockets and id.
struct LocalNetwork final : Nearby {
    std::unique_ptr<Link> Open(const std::string& serviceId) override {
        return std::make_unique<LocalNetworkLink>(serviceId);
    }
};

}  // namespace

std::unique_ptr<Nearby> Nearby::ForDesktop() {
    return std::make_unique<LocalNetwork>();
}

}  // namespace engine
