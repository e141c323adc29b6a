// Two whole games that play together, in one test: a process each, joined by a pair of sockets and in step, so that
// they run as fast as the machine can and come out the same every time.
//
//   tests::PlayTwoGames([](tests::PlayedTogether& host) { ... }, [](tests::PlayedTogether& guest) { ... });
//
// DRAWN=host or DRAWN=guest draws the one of them, for pictures.
//
// Each script runs in the tower, beside the other; with tests::PlayedBeside it begins in the menu. What the guest
// expects in vain fails the test, too.
#pragma once

#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <deque>

#include "engine/services/nearby.h"
#include "engine/storage/settings.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/link/p2p_session.h"
#include "game/coop/p2p_mode.h"
#include "game/save/data_manager.h"
#include "game/save/game_prefs.h"
#include "game/ui/load_scene.h"
#include "game/ui/menu/menu_control.h"
#include "tests/game/app/played.h"

namespace tests {

struct Air {  // between the two devices
    int delayFrames = 0;
    float lateShare = 0;  // of the messages, which take three times as long; those behind them wait, as in a stream
};

// What both devices hold in their hands. The first question in a frame waits for the other device's last one.
class PairedNearby final : public engine::Nearby {
public:
    PairedNearby(int socket, Air air) : _socket(socket), _air(air) {}
    std::unique_ptr<Link> Open(const std::string&) override {
        _events.clear();  // of an earlier link
        _payloads.clear();
        return std::make_unique<Wire>(*this);
    }

    size_t bytesSent = 0;

private:
    enum Kind : uint8_t { Event, Payload, Seeks, Accepted, Left, FrameEnds };
    struct Wire final : Link {
        explicit Wire(PairedNearby& t) : two(t) {}
        void StartAdvertising(const std::string& name) override {
            two._isHost = true;
            two._advertised = name;
            if (two._isSought) two.BeFound();
        }
        void StopAdvertising() override { two._advertised.clear(); }
        void StartDiscovery() override {
            two._isHost = false;
            two.Say(Seeks, "");
        }
        void StopDiscovery() override {}
        void RequestConnection(const std::string& name, const std::string&) override {
            two.Say(Event, "initiated_in\tguest\t" + name);
            two._events.push_back("initiated_out\thost\t");
        }
        void AcceptConnection(const std::string&) override {
            two._saidYes = true;
            two.Say(Accepted, "");
            two.LinkUp();
        }
        void RejectConnection(const std::string&) override { two.Say(Event, "failed\thost\tNo."); }
        void Send(const std::string&, std::span<const uint8_t> bytes) override {
            two.bytesSent += bytes.size();
            two.Say(Payload, std::string(bytes.begin(), bytes.end()));
        }
        void StopAll() override { two.Leave(); }
        std::string PollEvent() override {
            two.KeepStep();
            // As over the real network, what he said last comes before the news that he is gone.
            if (!two._isLinked && !two._payloads.empty()) return "";
            return TakeFirst(two._events);
        }
        std::vector<uint8_t> PollPayload() override {
            if (two._payloads.empty() || two._payloads.front().first > two._frame) return {};
            const std::string bytes = TakeFirst(two._payloads).second;
            return {bytes.begin(), bytes.end()};
        }
        PairedNearby& two;
    };

    void Say(Kind kind, const std::string& words) {
        if (_isOver) return;
        const uint32_t size = static_cast<uint32_t>(words.size());
        std::string bytes(5, '\0');
        bytes[0] = static_cast<char>(kind);
        std::memcpy(&bytes[1], &size, 4);
        bytes += words;
        for (size_t done = 0; done < bytes.size();) {
            const ssize_t sent = ::send(_socket, bytes.data() + done, bytes.size() - done, MSG_NOSIGNAL);
            if (sent <= 0) return End();
            done += static_cast<size_t>(sent);
        }
    }
    bool Read(void* into, size_t size) {
        for (size_t done = 0; done < size;) {
            pollfd waiting{.fd = _socket, .events = POLLIN, .revents = 0};
            if (::poll(&waiting, 1, /*milliseconds*/ 60000) <= 0) return false;
            const ssize_t read = ::recv(_socket, static_cast<char*>(into) + done, size - done, 0);
            if (read <= 0) return false;
            done += static_cast<size_t>(read);
        }
        return true;
    }
    void KeepStep() {
        if (std::exchange(_asked, engine::Time::Frame()) == engine::Time::Frame()) return;
        ++_frame;
        if (_isOver) return;
        Say(FrameEnds, "");
        for (;;) {
            char head[5];
            if (!Read(head, 5)) return End();
            uint32_t size;
            std::memcpy(&size, head + 1, 4);
            std::string words(size, '\0');
            if (!Read(words.data(), size)) return End();
            if (head[0] == FrameEnds) return;
            if (head[0] == Event) _events.push_back(words);
            if (head[0] == Payload) _payloads.emplace_back(Arrival(), words);
            if (head[0] == Left) LoseLink();
            if (head[0] == Seeks) {
                _isSought = true;
                if (!_advertised.empty()) BeFound();
            }
            if (head[0] == Accepted) {
                _heardYes = true;
                LinkUp();
            }
        }
    }
    int Arrival() {
        _chance = _chance * 1664525u + 1013904223u;
        const bool isLate = static_cast<float>(_chance >> 8) / (1 << 24) < _air.lateShare;
        _lastArrival = std::max(_lastArrival, _frame + _air.delayFrames * (isLate ? 3 : 1));
        return _lastArrival;
    }
    void LinkUp() {
        if (!_saidYes || !_heardYes) return;
        _isLinked = true;
        _events.push_back(_isHost ? "connected\tguest" : "connected\thost");
    }
    void BeFound() {
        _isSought = false;
        Say(Event, "found\thost\t" + _advertised);
    }
    void LoseLink() {
        _saidYes = _heardYes = false;
        if (std::exchange(_isLinked, false)) _events.push_back(_isHost ? "disconnected\tguest" : "disconnected\thost");
    }
    void End() {  // the other program
        _isOver = true;
        LoseLink();
    }
    void Leave() {  // what was said last is heard
        _advertised.clear();
        _saidYes = _heardYes = false;
        if (std::exchange(_isLinked, false)) Say(Left, "");
    }

    const int _socket;
    const Air _air;
    uint64_t _asked = 0;
    int _frame = 0, _lastArrival = 0;
    uint32_t _chance = 1;
    bool _isHost = false;  // of the link
    std::string _advertised;
    bool _isSought = false, _saidYes = false, _heardYes = false, _isLinked = false, _isOver = false;
    std::deque<std::string> _events;
    std::deque<std::pair<int, std::string>> _payloads;  // when each may be heard
};

// One of the two, in the menu.
class PlayedBeside : public Played {
public:
    static constexpr int SoloLevel = 7;

    PlayedBeside(int socket, bool isHost, Air air)
        : Played("Boot", OptionsOf(isHost), Asked("SEED", 5) + (isHost ? 0 : 1), [=, this] {
              engine::Settings::SetInt(game::LoadScene::HasLaunchedBeforeKey, 1);  // the menu comes first
              game::GamePrefs::SetInt(game::SavedKeys::keyGame, 0);
              game::GamePrefs::SetInt(game::SavedKeys::updateVersion, 1);
              game::GamePrefs::SetInt(game::SavedKeys::currentLevel[0], SoloLevel);  // he is in a run of his own
              auto nearby = std::make_unique<PairedNearby>(socket, air);
              _nearby = nearby.get();
              engine::Nearby::Use(std::move(nearby));
          }) {
        Until([] { return game::MenuControl::HasInstance() && !game::LoadScene::Instance()->IsLoading(); });
    }

    // False, and a failure of the test, when it does not come true in so many seconds of play.
    bool Until(const std::function<bool()>& isSo, float seconds = 30) {
        for (float t = 0; t < seconds && !isSo(); t += FrameTime) Frame();
        EXPECT_TRUE(isSo()) << "the link: " << static_cast<int>(game::P2PSession::Instance().State()) << " "
                            << game::P2PSession::Instance().StatusText();
        return isSo();
    }
    size_t BytesSent() const { return _nearby->bytesSent; }
    static bool IsDrawn(bool isHost) { return Asked("DRAWN") == (isHost ? "host" : "guest"); }

private:
    static engine::Options OptionsOf(bool isHost) {
        return IsDrawn(isHost) ? engine::Options{.screenshot = "hidden"} : engine::Options{.headless = true};
    }

    inline static PairedNearby* _nearby = nullptr;  // one a process; set while the base class starts
};

// From there into the tower.
class PlayedTogether : public PlayedBeside {
public:
    PlayedTogether(int socket, bool isHost, Air air) : PlayedBeside(socket, isHost, air) { Meet(isHost); }

    void Meet(bool isHost) {
        game::P2PSession& session = game::P2PSession::Instance();
        if (isHost) {
            session.BeginHost();
            Until([&] { return !session.PendingJoinId().empty(); });
            session.AcceptJoin();
            Until([&] { return session.State() == game::P2PState::Connected; });
            session.HostStartGame();
        } else {
            session.BeginJoin();
            Until([&] { return !session.Hosts().empty(); });
            if (!session.Hosts().empty()) session.ConnectTo(session.Hosts().at(0).Id);
        }
        Until([] { return game::P2PGame::Find() && game::P2PGame::Find()->PeerHero(); });
    }

    game::P2PGame& Game() { return *game::P2PGame::Instance(); }

    // As if both had come up to there.
    void StartAt(int chapter, int level) {
        const int old = game::P2PMode::ChapterIndex();
        const engine::Ref<game::P2PGame> before = game::P2PGame::Instance();
        game::DataManager::Instance()->SetCurrentLevel(game::DataManager::Instance()->CountFloor);
        Run(1);
        EXPECT_TRUE(game::P2PGame::TryFinishChapter());
        Until([&] { return game::P2PMode::ChapterIndex() > old; });
        game::DataManager::Instance()->SetCurrentChap(chapter);
        game::DataManager::Instance()->SetCurrentLevel(level);
        Until([&] { return !before; });
        Until([] { return game::P2PGame::Find() && game::P2PGame::Find()->PeerHero(); });
    }
};

template <class Device = PlayedTogether, class Host, class Guest>
void PlayTwoGames(Host&& playHost, Guest&& playGuest, Air air = {}) {
    int ends[2];
    ASSERT_EQ(::socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
    const pid_t guest = ::fork();
    if (guest == 0) {
        ::close(ends[0]);
        {
            Device game(ends[1], /*isHost*/ false, air);
            if (!testing::Test::HasFailure()) playGuest(game);
        }
        std::fflush(nullptr);
        ::_exit(testing::Test::HasFailure() ? 1 : 0);
    }
    ::close(ends[1]);
    {
        Device game(ends[0], /*isHost*/ true, air);
        if (!testing::Test::HasFailure()) playHost(game);
    }
    ::close(ends[0]);
    int result = -1;
    ::waitpid(guest, &result, 0);
    EXPECT_EQ(result, 0) << "the guest's game failed: see above";
}

}  // namespace tests
