/*
 * Plays the whole life of a co-op link against a Friend: finding each other, saying hello,
 * starting the game, sending frames, and every way it ends. A test puts news or payloads into the
 * Friend's queues, runs a frame so that the session polls them, and then checks the session's
 * state and what the Friend was sent. LinkAsHost and LinkAsGuest do the opening steps for tests
 * that need a standing link. The session is one shared instance, so the fixture sets it up before
 * each test and quits after it.
 */
#include "game/coop/link/p2p_session.h"

#include "engine/services/device_access.h"
#include "game/coop/link/nearby_transport.h"
#include "game/coop/link/p2p_bootstrap.h"
#include "game/coop/link/p2p_launcher.h"
#include "game/coop/p2p_mode.h"
#include "game/coop/types.h"
#include "tests/game/coop/link/friend.h"
#include "tests/game/save/saved.h"

using namespace game;
using tests::Friend;

namespace {

class P2PSessionTest : public tests::Saved {
protected:
    P2PSessionTest() {
        types.push_back(ListCoopTypes);
        Start();
        Scenes::SetList({{"Boot", [] {}}, {"MenuSceneQuillmoor", [] {}}, {"BuildingScene", [] {}}});
        P2PBootstrap::Init();
        Nearby::Use(std::make_unique<tests::Radio>(&other));
        Session().LinkLost.Add(nullptr, [this](const std::string& words) { lost.push_back(words); });
    }
    // Quits while other and lost still exist, since the radio and the LinkLost handler refer to
    // them.
    ~P2PSessionTest() override { Quit(); }

    static P2PSession& Session() { return P2PSession::Instance(); }
    // Shorter than the time for which frames are gathered, so one Frame() alone needn't send them.
    void Frame() { World().Frame(0.01f); }

    // A link stands once the radio says connected and the friend's hello has come. Works after a
    // failed link too, which some tests rely on.
    void LinkAsHost() {
        Session().BeginHost();
        other.lines = {"initiated_in\tmate\tMate"};
        Frame();
        Session().AcceptJoin();
        other.lines = {"connected\tmate"};
        other.SayHello();
        Frame();
        ASSERT_EQ(Session().State(), P2PState::Connected);
        // Drops the session's own hello, so that a test finds only what is sent later.
        other.TakeFrames();
    }
    void LinkAsGuest() {
        Session().BeginJoin();
        other.lines = {"found\thost\tRoom"};
        Frame();
        Session().ConnectTo("host");
        // Both can come in one frame, as a guest accepts without asking the player.
        other.lines = {"initiated_out\thost\tRoom", "connected\thost"};
        other.SayHello();
        Frame();
        ASSERT_EQ(Session().State(), P2PState::Connected);
        other.TakeFrames();
    }

    Friend other;
    std::vector<std::string> lost;
};

TEST_F(P2PSessionTest, AHostTakesInWhomHeAccepts) {
    Session().BeginHost();
    EXPECT_EQ(Session().State(), P2PState::Hosting);
    EXPECT_EQ(Session().StatusText(), "Waiting for a friend to join...\nRoom: " + Session().LocalName());
    // Both ask within one frame: the first is kept for the player to answer, the second is turned
    // away at once.
    other.lines = {"initiated_in\tstranger\tStranger", "initiated_in\tmate\tMate"};
    Frame();
    EXPECT_EQ(Session().PendingJoinName(), "Stranger");
    EXPECT_EQ(other.calls.back(), "reject mate") << "one asks at a time";
    Session().DeclineJoin();
    EXPECT_EQ(other.calls.back(), "reject stranger");
    EXPECT_EQ(Session().PendingJoinId(), "");

    other.lines = {"initiated_in\tmate\tMate"};
    Frame();
    Session().AcceptJoin();
    EXPECT_EQ(other.calls.back(), "accept mate");
    Session().HostStartGame();
    EXPECT_EQ(Session().State(), P2PState::Connecting) << "nobody is there to play with yet";
    // The hello comes before the link stands and is sent only once, so it has to be kept: the skin
    // checked below comes from it.
    other.SayHello();  // in either order
    Frame();
    EXPECT_EQ(Session().State(), P2PState::Connecting);
    other.lines = {"connected\tmate"};
    Frame();
    EXPECT_EQ(Session().StatusText(), "Connected to Mate");
    EXPECT_EQ(Session().PeerSkin(), 3);
    EXPECT_EQ(other.TakeKinds(), "1");

    Session().HostStartGame();
    // Taken before another frame runs: the start is sent at once, not with the next batch.
    const std::vector<Friend::Frame> frames = other.TakeFrames();
    ASSERT_EQ(frames.size(), 1u);
    EXPECT_EQ(P2PReader(frames[0].payload, 0, 4).ReadInt(), Session().Seed());
    Frame();
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
    EXPECT_TRUE(P2PMode::Active);
    EXPECT_FALSE(P2PMode::IsClient());
}

TEST_F(P2PSessionTest, WhoeverGoesAwayUnansweredLeavesTheRoomOpen) {
    Session().BeginHost();
    // Either news must clear the waiting request within the same frame, or Mate, who asks right
    // after, would be turned away.
    for (const char* const news : {"failed\tstranger\tHung up.", "disconnected\tstranger"}) {
        SCOPED_TRACE(news);
        other.lines = {"initiated_in\tstranger\tStranger", news, "initiated_in\tmate\tMate"};
        Frame();
        EXPECT_EQ(Session().PendingJoinName(), "Mate");
        Session().DeclineJoin();
        // The radio also reports the end of a request that was declined; the room must not take it
        // for a lost link.
        other.lines = {"disconnected\tmate"};  // as he was told to
        Frame();
        EXPECT_EQ(Session().State(), P2PState::Hosting);
    }
}

TEST_F(P2PSessionTest, AGuestFollowsHisHostIntoTheGameOnce) {
    LinkAsGuest();
    EXPECT_EQ(std::count(other.calls.begin(), other.calls.end(), "accept host"), 1) << "who asks has said yes";
    const auto start = [&](int seed) { other.Say(P2PProtocol::StartGame, [=](P2PWriter& w) { w.WriteInt(seed); }); };
    start(77);
    Frame();
    EXPECT_EQ(Session().State(), P2PState::InGame);
    EXPECT_TRUE(P2PMode::IsClient());
    // A second start must not change the seed of a running game, or the two devices would no
    // longer share one.
    start(78);
    Frame();
    EXPECT_EQ(Session().State(), P2PState::InGame);
    EXPECT_EQ(P2PMode::Seed, 77);

    other.Say(P2PProtocol::Leave);
    start(79);  // what comes after the end is not heard
    Frame();
    EXPECT_EQ(Session().State(), P2PState::Failed);
    EXPECT_EQ(lost, std::vector<std::string>{"The other player left the game."});
    P2PLauncher::ExitToMenu();
    Frame();
    EXPECT_EQ(Session().State(), P2PState::Idle);
    EXPECT_EQ(Session().PeerSkin(), -1);
    EXPECT_FALSE(P2PMode::Active);
    EXPECT_FALSE(GamePrefs::IsSandboxed());
}

TEST_F(P2PSessionTest, TheMenuEndsARunByWhateverRoadOneComes) {
    LinkAsHost();
    Session().HostStartGame();
    Frame();
    // Loads the menu directly, without P2PLauncher, so the session has to notice the scene by
    // itself. 2 is the start of the game and 6 the farewell.
    Scenes::Load("MenuSceneQuillmoor");
    Frame();
    EXPECT_FALSE(P2PMode::Active);
    EXPECT_EQ(Session().State(), P2PState::Idle);
    EXPECT_EQ(other.TakeKinds(), "2 6") << "the friend is told";
}

TEST_F(P2PSessionTest, FramesTravelTogether) {
    LinkAsHost();
    const auto say = [&](bool urgent) {
        Session().Begin(P2PProtocol::Poses).WriteInt(1);
        Session().End(urgent);
    };
    Session().FlushNow();
    // Lets the waiting time pass since the last batch, so that the next frame goes out without
    // delay.
    World().Run(0.06f);
    say(false);
    Frame();
    EXPECT_EQ(other.TakeKinds(), "10");
    say(false), say(false), say(false);
    Frame();
    EXPECT_EQ(other.sent.size(), 0u) << "too early";
    World().Run(0.05f);
    // Three frames, but one Send.
    EXPECT_EQ(other.sent.size(), 1u);
    EXPECT_EQ(other.TakeKinds(), "10 10 10");
    say(false), say(true);
    Frame();
    EXPECT_EQ(other.TakeKinds(), "10 10") << "an urgent one takes the others along";

    // Long ones.
    const std::vector<uint8_t> bytes(65536);
    // With its header of three bytes this makes 8001.
    Session().Begin(P2PProtocol::Poses).WriteBytes({bytes.data(), 7998});
    Session().End(false);
    Session().Begin(P2PProtocol::Revive);
    EXPECT_EQ(other.TakeKinds(), "10") << "more than 8000 bytes don't wait for the next frame";
    Session().End(false);
    // 65536 is one more than the two bytes of a length can say. The Revive that was waiting in the
    // same batch is lost with it.
    Session().Begin(P2PProtocol::Poses).WriteBytes(bytes);
    Session().End(true);
    World().Run(0.1f);
    EXPECT_EQ(other.TakeKinds(), "") << "a frame that is too long takes its batch with it";
    // Never ended: the next frame has to drop it, so that what say() writes afterwards starts
    // cleanly and arrives alone.
    Session().Begin(P2PProtocol::Poses);
    Frame();  // whoever wrote it has failed
    say(true);
    Frame();
    EXPECT_EQ(other.TakeKinds(), "10");
    // One for the frame that was too long, one for the frame left open.
    EXPECT_EQ(World().TakeErrors().size(), 2u);
}

TEST_F(P2PSessionTest, DamagedDataLosesOnlyWhatIsDamaged) {
    LinkAsHost();
    int heard = 0;
    Session().Register(P2PProtocol::Revive, [&](P2PReader& reader) { heard += reader.ReadByte(); });
    Session().Register(P2PProtocol::Damage, [](P2PReader&) { throw std::runtime_error("nobody to hurt"); });
    struct Case {
        const char* what;
        std::vector<uint8_t> payload;
        int heard = 0;
    };
    std::vector<uint8_t> longest = {21, 1, 0, 5}, endless = longest;
    // A batch of up to 8000 bytes and one more frame of 3 + 65535. The zeros read as empty frames
    // of kind 0, which nobody handles, so only the 5 in front is heard. One byte more and the
    // whole payload is refused, even its good beginning.
    longest.resize(8000 + 65538);
    endless.resize(longest.size() + 1);
    // Each frame is kind, length, payload; 21 is Revive and 13 is Damage. In the frame without
    // payload the handler reads 0 and not the next frame's 21, so each handler sees only its own
    // bytes.
    const Case cases[] = {
        {"a frame", {21, 1, 0, 5}, 5},
        {"the longest that a device sends", longest, 5},
        {"more than that", endless},
        {"half a header", {21, 1}},
        {"a length beyond the end", {21, 1, 0, 5, 21, 10, 0, 1, 1, 1, 1}, 5},
        {"no payload where one is expected", {21, 0, 0, 21, 1, 0, 3}, 3},
        {"kinds that nobody knows", {0, 0, 0, 255, 2, 0, 1, 1, 21, 1, 0, 2}, 2},
        {"one whose handler fails", {13, 0, 0, 21, 1, 0, 2}, 2},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        heard = 0;
        other.payloads = {c.payload};
        Frame();
        EXPECT_EQ(heard, c.heard);
        EXPECT_EQ(Session().State(), P2PState::Connected);
    }
    // From the handler that throws; damaged bytes are no error.
    EXPECT_EQ(World().TakeErrors().size(), 1u);
}

TEST_F(P2PSessionTest, ItEndsWithWordsForThePlayer) {
    struct Case {
        const char* words;
        std::function<void()> happens;
    };
    const Case cases[] = {
        {"Connection lost.", [&] { other.lines = {"disconnected\tmate"}; }},
        {"Connection failed: No answer.", [&] { other.lines = {"failed\tmate\tNo answer."}; }},
        {"The other player's game version is different. Please update both devices.", [&] { other.SayHello(4); }},
        {"The other player left the game.", [&] { other.Say(P2PProtocol::Leave); }},
    };
    // Each round links again from the failed state that the round before left behind.
    for (const Case& c : cases) {
        LinkAsHost();
        c.happens();
        Frame();
        EXPECT_EQ(Session().State(), P2PState::Failed);
        EXPECT_EQ(Session().StatusText(), c.words);
        // The radio is shut down after every failure, so that nothing of the old link is heard
        // later.
        EXPECT_EQ(other.calls.back(), "stop");
    }
    EXPECT_TRUE(lost.empty()) << "no game had begun";
    LinkAsHost();
    other.lines = {"error\t\tsome trouble"};
    Frame();
    EXPECT_EQ(Session().State(), P2PState::Connected) << "a link that stands outlives such news";

    Session().HostStartGame();
    other.lines = {"disconnected\tmate"};
    Frame();
    // The scene was asked for before the link broke. Arriving in it must not turn a failed session
    // back into a running one.
    Session().MarkInGame();  // the scene comes all the same
    EXPECT_EQ(Session().State(), P2PState::Failed);
    EXPECT_EQ(lost, std::vector<std::string>{"Connection lost."});

    // Without a Friend, Open() returns null.
    Nearby::Use(std::make_unique<tests::Radio>(nullptr));
    Session().BeginJoin();
    EXPECT_EQ(Session().StatusText(), "Google Nearby is not available on this device.");
}

TEST_F(P2PSessionTest, SilenceEndsItUnlessSomebodyHasABreak) {
    const auto saysBreak = [&](bool on) {
        other.Say(P2PProtocol::Break, [=](P2PWriter& w) { w.WriteBool(on), w.WriteUShort(on ? 65535 : 0); });
    };
    LinkAsHost();
    saysBreak(true);
    // The friend claims 65535 seconds, but a break counts for 600 at most. After that the usual
    // limit for silence applies, which lies between 11 and 13 seconds, so 613 are too many.
    World().Run(599, 1);
    EXPECT_TRUE(Session().IsLinked());
    World().Run(14, 1);
    EXPECT_FALSE(Session().IsLinked()) << "no break lasts for ever";

    LinkAsHost();
    saysBreak(true);
    World().Run(13, 0.1f);
    EXPECT_TRUE(Session().PeerOnBreak());
    EXPECT_TRUE(Session().IsLinked());
    saysBreak(false);
    // The silence is counted anew from the end of the break: 11 seconds are still fine although 13
    // quiet ones came before.
    World().Run(11, 0.1f);
    EXPECT_TRUE(Session().IsLinked());
    other.TakeFrames();
    Session().BeginLocalBreak(1000);
    const std::vector<Friend::Frame> frames = other.TakeFrames();
    ASSERT_FALSE(frames.empty());
    // 1000 is cut to 600 before it is sent: 88 and 2, as 2 * 256 + 88 = 600.
    EXPECT_EQ(frames.back().payload, (std::vector<uint8_t>{1, 600 & 255, 600 >> 8}));
    // The session's own break holds the link as well, although the friend says nothing.
    World().Run(13, 0.1f);
    Session().EndLocalBreak();
    World().Run(11, 0.1f);
    EXPECT_TRUE(Session().IsLinked());
    World().Run(2, 0.1f);
    EXPECT_EQ(Session().StatusText(), "Lost contact with the other player.");
}

TEST_F(P2PSessionTest, PingsAreAnsweredAndMeasured) {
    LinkAsHost();
    World().Run(1.1f);
    const std::vector<Friend::Frame> frames = other.TakeFrames();
    ASSERT_EQ(frames.size(), 1u);
    ASSERT_EQ(frames[0].kind, P2PProtocol::Ping);
    World().Run(0.05f);
    // A pong carries the ping's payload back unchanged, and the time is measured from that.
    other.Say(P2PProtocol::Pong, [&](P2PWriter& w) { w.WriteBytes(frames[0].payload); });
    other.Say(P2PProtocol::Ping, [](P2PWriter& w) { w.WriteInt(12345); });
    Frame();
    // In milliseconds: the answer was held back for 0.05 seconds. The upper limit leaves room for
    // the length of the frames.
    EXPECT_GT(Session().RttMs(), 50);
    EXPECT_LT(Session().RttMs(), 200);
    const std::vector<Friend::Frame> answers = other.TakeFrames();
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].kind, P2PProtocol::Pong);
    EXPECT_EQ(P2PReader(answers[0].payload, 0, 4).ReadInt(), 12345);
}

TEST_F(P2PSessionTest, AnAnswerToAnEarlierAttemptIsForNobody) {
    // Keeps its answers until the test gives them, in whatever order. A granted permission counts
    // for all from then on.
    struct Slow final : DeviceAccess {
        explicit Slow(std::vector<std::function<void()>>& a) : answers(a) {}
        int SystemLevel() override { return 34; }
        bool IsGranted(const std::string&) override { return isGranted; }
        bool IsDeclared(const std::string&) override { return true; }
        void Ask(const std::vector<std::string>& permissions, std::function<void(Answer)> each) override {
            // Copies the list and the callback, because both are gone when the answer is given. It
            // also needs this phone to be still in use.
            answers.push_back([=, this] {
                isGranted = true;
                for (size_t i = 0; i < permissions.size(); ++i) each(Answer::Granted);
            });
        }
        bool IsOn(Switch) override { return true; }
        void OpenSettings(const std::string&) override {}
        void OpenAppSettings() override {}
        std::vector<std::function<void()>>& answers;
        bool isGranted = false;
    };
    std::vector<std::function<void()>> answers;
    DeviceAccess::Use(std::make_unique<Slow>(answers));
    Session().BeginHost();
    Session().Leave();
    Session().BeginJoin();
    ASSERT_EQ(answers.size(), 2u);
    // Everything is granted now, yet the second attempt must wait for its own answer. Otherwise a
    // host's answer could set a guest going.
    answers[0]();
    EXPECT_EQ(Session().State(), P2PState::RequestingPermissions);
    answers[1]();
    EXPECT_EQ(Session().State(), P2PState::Discovering);
    Session().Leave();
    // The same answer once more, after leaving: it must not start the search again.
    answers[1]();
    EXPECT_EQ(Session().State(), P2PState::Idle);
}

TEST_F(P2PSessionTest, ManyNewsAreHeardOverSeveralFrames) {
    Session().BeginJoin();
    for (int i = 0; i < 100; ++i) other.lines.push_back("found\t" + std::to_string(i));
    Frame();
    // At most 64 news are heard in a frame. The other 36 and the two added below fit into the next
    // one, and 100 found less one lost makes 99.
    EXPECT_EQ(Session().Hosts().size(), 64u);
    other.lines.push_back("lost\t5");
    other.lines.push_back("nonsense\t6");
    Frame();
    EXPECT_EQ(Session().Hosts().size(), 99u);
    // The line had no third field, so the name is empty; the host is listed all the same.
    EXPECT_EQ(Session().Hosts()[0].Name, "");
}

TEST_F(P2PSessionTest, WhoeverTalksWithoutEndDoesNotHoldUpAFrame) {
    LinkAsHost();
    int heard = 0;
    Session().Register(P2PProtocol::Revive, [&](P2PReader& reader) { heard += reader.Remaining(); });
    for (int i = 0; i < 100; ++i)
        other.Say(P2PProtocol::Revive, [](P2PWriter& writer) { writer.WriteBytes(std::vector<uint8_t>(10000)); });
    Frame();
    EXPECT_GT(heard, 0);
    // Fewer than ten of the hundred payloads in one frame.
    EXPECT_LT(heard, 100000);
    for (int i = 0; i < 50; ++i) Frame();
    // 100 times 10000: what had to wait is late but complete.
    EXPECT_EQ(heard, 1000000) << "the rest came later";
}

}  // namespace
