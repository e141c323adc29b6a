// Two programs on this machine, each with a session of its own, over the real network.
#include <sys/wait.h>
#include <unistd.h>

#include "engine/services/nearby.h"
#include "game/coop/link/p2p_session.h"
#include "game/coop/p2p_mode.h"
#include "game/coop/types.h"
#include "tests/game/save/saved.h"

using namespace game;

namespace {

// Other tests of this machine must not be found.
struct OwnRoom final : Nearby {
    explicit OwnRoom(std::string n) : name(std::move(n)) {}
    // Appends the room to the id the session asks for, so two programs can meet only if both were
    // given the same room.
    std::unique_ptr<Link> Open(const std::string& serviceId) override { return network->Open(serviceId + name); }
    const std::string name;
    const std::unique_ptr<Nearby> network = Nearby::ForDesktop();
};

class TwoProgramsTest : public tests::Saved {
protected:
    void Begin(const std::string& room) {
        types.push_back(ListCoopTypes);
        Start();
        Scenes::SetList({{"Boot", [] {}}, {"MenuSceneQuillmoor", [] {}}, {"BuildingScene", [] {}}});
        Nearby::Use(std::make_unique<OwnRoom>(room));
    }
    // Gives up after 2000 rounds with 5 ms of sleep in each, so after ten seconds at the least,
    // and then returns what the condition says. The sleep gives the other process real time to
    // answer.
    bool Until(const std::function<bool()>& isSo) {
        for (int i = 0; i < 2000 && !isSo(); ++i) {
            World().Frame(0.005f);
            ::usleep(5000);
        }
        return isSo();
    }
    bool Until(P2PState state) {
        return Until([=] { return P2PSession::Instance().State() == state; });
    }

    // Finds the host, follows him into the game, tells him something there and hears his farewell.
    int PlayGuest() {
        P2PSession& session = P2PSession::Instance();
        session.BeginJoin();
        if (!Until([&] { return !session.Hosts().empty(); })) return 1;
        session.ConnectTo(session.Hosts()[0].Id);
        if (!Until(P2PState::Starting)) return 2;
        session.MarkInGame();
        // Sends back the seed that the host's start brought here, so the host can compare it with
        // his own.
        session.Begin(P2PProtocol::SceneReady).WriteInt(P2PMode::Seed);
        session.End(/*urgent*/ true);
        if (!Until(P2PState::Failed)) return 3;
        return session.StatusText() == "The other player left the game." ? 0 : 4;
    }
};

TEST_F(TwoProgramsTest, PlayTogether) {
    const std::string room = std::to_string(::getpid());
    // The room is named before the fork, so both processes know it. Begin comes after, so each
    // builds its own world and session.
    const pid_t guest = ::fork();
    if (guest == 0) {
        Begin(room);
        ::_exit(PlayGuest());
    }
    Begin(room);
    P2PSession& session = P2PSession::Instance();
    int heard = 0;
    // Registered before hosting, so the message can't come too early. Zero means that nothing was
    // heard yet.
    session.Register(P2PProtocol::SceneReady, [&](P2PReader& reader) { heard = reader.ReadInt(); });
    session.BeginHost();
    EXPECT_TRUE(Until([&] { return !session.PendingJoinId().empty(); }));
    session.AcceptJoin();
    EXPECT_TRUE(Until(P2PState::Connected));
    session.HostStartGame();
    EXPECT_TRUE(Until([&] { return heard != 0; }));
    EXPECT_EQ(heard, session.Seed());
    // The guest waits for this farewell. Without it he would run out of time and exit with 3.
    session.Leave();
    int result = -1;
    ::waitpid(guest, &result, 0);
    EXPECT_EQ(result, 0) << "the guest got no further than step " << WEXITSTATUS(result);
}

}  // namespace
