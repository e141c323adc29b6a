/*
 * Checks the state machine both as a base class that finds its host's methods by name and as a
 * free object with registered functions. The methods write to a shared text, so the text shows
 * which ran and in what order. World time moves in frames of 0.01 seconds, and the expected counts
 * depend on that. The text is global and is cleared before use.
 */
#include "game/maths/fsm.h"

#include <gtest/gtest.h>

#include "tests/headless.h"

using namespace game;

namespace {

enum class Mood { Idle, Chase, Rest };
ENUM_NAMES(Mood, Idle, Chase, Rest)

std::string heard;

class Guard : public FSMBehaviour<Mood> {
    // Names join a state and an event, with or without an underscore. Rest has none, so it is
    // entered and left silently.
    STATE_METHODS(Guard, IdleEnter, IdleUpdate, Idle_Exit, ChaseEnter, Chase_Update, ChaseUpdate)
public:
    void IdleEnter() { heard += "(idle "; }
    void IdleUpdate() { heard += "i"; }
    // By the time of the exit, State() already gives the new state; a "?" in the text would show
    // otherwise.
    void Idle_Exit() { heard += State() == Mood::Chase ? ")" : "?"; }
    void ChaseEnter() { heard += "(chase "; }
    engine::Routine Chase_Update() {
        heard += "1";
        co_await engine::Seconds(0.045f);
        heard += "2";
    }
    void ChaseUpdate() { heard += "never"; }  // the routine is preferred
};

TEST(FSM, RunsWhatTheHostNames) {
    heard.clear();
    tests::Headless world;
    Guard& guard = tests::Add<Guard>();
    EXPECT_EQ(heard, "(idle i");
    world.Run(0.02f);
    // Changing to the current state does nothing: neither exit nor enter is heard.
    guard.ChangeState(Mood::Idle);
    EXPECT_EQ(heard, "(idle iii");
    guard.ChangeState(Mood::Chase);
    EXPECT_EQ(guard.PreviousState(), Mood::Idle);
    world.Run(0.03f);
    EXPECT_EQ(heard, "(idle iii)(chase 1") << "a frame after it was entered";
    world.Run(0.06f);
    EXPECT_EQ(heard, "(idle iii)(chase 121") << "its wait was kept; after its end another one began";
    guard.ChangeState(Mood::Rest);
    world.Run(0.05f);
    heard.clear();
    guard.SetEnabled(false);
    guard.ChangeState(Mood::Idle);
    world.Run(0.05f);
    EXPECT_EQ(heard, "(idle ") << "a change works while it is switched off";
    guard.SetEnabled(true);
    EXPECT_EQ(heard, "(idle (idle i") << "each start enters anew";
}

TEST(FSM, PausesAndRegisters) {
    tests::Headless world;
    Guard& host = tests::Add<Guard>();
    // Keeps the host's own machine still. The separate one below runs even though its host is
    // switched off.
    host.SetEnabled(false);
    int updates = 0, exits = 0;
    FSM<Mood> fsm(host, Mood::Rest, /*autoRegister*/ false, /*autoStart*/ true);
    // Registered after the start, so counting begins with the first frame.
    fsm.RegisterState(
        Mood::Rest, [&] { ++updates; }, nullptr, [&] { ++exits; });
    world.Run(0.03f);
    EXPECT_EQ(updates, 3);
    fsm.Pause();
    world.Run(0.03f);
    // A pause holds back updates only; the change and its exit happen at once.
    fsm.ChangeState(Mood::Chase);
    EXPECT_EQ(exits, 1);
    fsm.UnPause();
    world.Run(0.03f);
    EXPECT_EQ(updates, 4) << "one more for the state that was served";
    EXPECT_EQ(fsm.NumRegisteredStates(), 1);
}

TEST(FSM, MayBeginAnewInItsFirstUpdate) {
    tests::Headless world;
    Guard& host = tests::Add<Guard>();
    host.SetEnabled(false);
    int updates = 0;
    bool isFirst = true;
    FSM<Mood> fsm(host, /*autoRegister*/ false, /*autoStart*/ false);
    fsm.RegisterState(Mood::Idle, [&] {
        ++updates;
        // Restarts once only, or each update would start the next without end.
        if (!std::exchange(isFirst, false)) return;
        fsm.Stop();
        fsm.Start();
    });
    fsm.Start();
    // Drops what the start itself counted. If the stopped loop were still alive beside the new
    // one, three frames would count 6.
    updates = 0;
    world.Run(0.03f);
    EXPECT_EQ(updates, 3) << "once a frame";
}

}  // namespace
