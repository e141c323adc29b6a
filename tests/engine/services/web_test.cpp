/*
 * Sends web requests to small servers on this machine and checks what comes back. A Server gives
 * its reply from a thread of its own, while WebTest::Ask turns the frames of a headless world
 * until the callback has come. A request that fails is answered too, with a text in failure; a
 * status such as 404 is no failure. When the world ends, open requests are given up and their
 * callbacks stay silent.
 */
#include "engine/services/web.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "tests/headless.h"

using namespace engine;

namespace {

// Gives every caller on this machine the same reply; with an empty one it keeps silent.
class Server {
public:
    explicit Server(std::string reply) : _reply(std::move(reply)), _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in place{.sin_family = AF_INET};
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        bind(_socket, reinterpret_cast<sockaddr*>(&place), size);
        listen(_socket, 8);
        // The port was left 0, so the system chose a free one; only now can the address be put
        // together.
        getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &size);
        address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/";
        // Started last, when the members declared after the socket exist as well, since Serve uses
        // them at once.
        _thread = std::thread([this] { Serve(); });
    }
    ~Server() {
        // Wakes the thread from accept, which then fails and ends the loop. The socket is closed
        // only after the join, or its number might be given to something else while the thread
        // still uses it.
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
    }
    std::string address;

private:
    void Serve() {
        for (int caller; (caller = accept(_socket, nullptr, nullptr)) >= 0;) {
            char request[4096];
            if (recv(caller, request, sizeof request, 0) > 0 && !_reply.empty())
                send(caller, _reply.data(), _reply.size(), MSG_NOSIGNAL);
            if (_reply.empty())
                _silent.push_back(caller);
            else
                close(caller);
        }
        for (const int caller : _silent) close(caller);
    }
    std::string _reply;
    int _socket;
    std::vector<int> _silent;
    std::thread _thread;
};

struct WebTest : testing::Test {
    // Keeps a proxy named in the environment out of requests to this machine.
    WebTest() { setenv("no_proxy", "127.0.0.1", 1); }
    std::unique_ptr<tests::Headless> world = std::make_unique<tests::Headless>(Program{.systems = {MakeServices}});

    WebAnswer Ask(WebRequest request) {
        std::vector<WebAnswer> answers;
        Web::Get().Send(std::move(request), [&](const WebAnswer& answer) { answers.push_back(answer); });
        // Up to 500 rounds of 10 ms, some five seconds. The callback comes during a frame, so
        // sleeping alone would bring nothing.
        for (int i = 0; i < 500 && answers.empty(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            world->Frame();
        }
        // One more frame gives a second answer the chance to show itself.
        world->Frame();
        EXPECT_EQ(answers.size(), 1u);
        return answers.empty() ? WebAnswer{} : answers[0];
    }
};

TEST_F(WebTest, HeadersAndBody) {
    // The date has spaces on both sides that must go, names are looked up in small letters, and a
    // header without a value is still there, as at() would throw otherwise.
    const Server server(
        "HTTP/1.1 404 Not Found\r\nDate:  Sun, 06 Nov 1994 08:49:37 GMT \r\nX:\r\nContent-Length: 4\r\n\r\ngone");
    const WebAnswer answer = Ask({.address = server.address});
    EXPECT_EQ(answer.failure, "");
    EXPECT_EQ(answer.status, 404);
    EXPECT_EQ(answer.headers.at("date"), "Sun, 06 Nov 1994 08:49:37 GMT");
    EXPECT_EQ(answer.headers.at("x"), "");
    EXPECT_EQ(answer.body, "gone");
    EXPECT_EQ(Ask({.address = server.address, .onlyHeaders = true}).body, "");
}

TEST_F(WebTest, FailuresAreAnswersToo) {
    const Server silent("");
    const Server chatty("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n" + std::string(100, '.'));
    std::string endless = "HTTP/1.1 200 OK\r\n";
    // Makes about 609,000 bytes of headers, which must end in a failure instead of being
    // collected.
    for (int i = 0; i < 20000; ++i) endless += "X-" + std::to_string(i) + ": " + std::string(20, 'x') + "\r\n";
    const Server boastful(endless + "\r\n");
    const std::pair<const char*, WebRequest> cases[] = {
        {"no reply in time", {.address = silent.address, .timeout = 0.2f}},
        {"no time for a reply", {.address = silent.address, .timeout = 0}},
        {"more headers than anybody needs", {.address = boastful.address}},
        {"a longer body than wanted", {.address = chatty.address, .largestBody = 50}},
        {"nobody there", {.address = "http://127.0.0.1:1/"}},
        {"a file of this machine", {.address = "file:///etc/hostname"}},
        {"no address", {.address = ""}},
    };
    for (const auto& [rule, request] : cases) {
        SCOPED_TRACE(rule);
        EXPECT_NE(Ask(request).failure, "");
    }
}

TEST_F(WebTest, TheEndDoesNotWait) {
    const Server silent("");
    bool answered = false;
    Web::Get().Send({.address = silent.address, .timeout = 30}, [&](const WebAnswer&) { answered = true; });
    // Lets the request get under way, so that the end has something to break off. The world must
    // be gone within two seconds although the request may take thirty.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    const auto began = std::chrono::steady_clock::now();
    world.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - began, std::chrono::seconds(2));
    // A leftover answer would be given in this frame.
    tests::Headless next;
    next.Frame();
    EXPECT_FALSE(answered);
}

}  // namespace
