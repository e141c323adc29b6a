/*
 * Checks when components, scene objects, scenes, routines and events come to life, run and end, in
 * a headless world whose frames the tests run by hand. Test components write their callbacks into
 * one shared list; Calls joins it into a line and empties it, so a comparison covers what happened
 * since the last one. Destroying only marks an object: it is removed later, between the physics
 * steps and the frame callbacks or after those, and until then references to it still work.
 */
#include <gtest/gtest.h>

#include <array>

#include "engine/core/errors.h"
#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;
using tests::Headless;

namespace {

// Outlives the tests, so a test that compares it must empty it first, through WithTypes or by
// hand.
std::vector<std::string> calls;
std::string Calls() {
    std::string line;
    for (const std::string& call : std::exchange(calls, {})) line += (line.empty() ? "" : " ") + call;
    return line;
}

class Teller : public Component {
    DESIGNED(Teller, number, other, both)
public:
    int number = 0;
    Ref<Teller> other;
    std::array<Ref<Teller>, 2> both;

    void Tell(const char* what) { calls.push_back(Name() + "." + what); }
    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnStart() override { Tell("start"); }
    void OnPhysicsStep() override { Tell("step"); }
    void OnFrame() override { Tell("frame"); }
    void OnAfterFrame() override { Tell("after"); }
    void OnDisable() override { Tell("disable"); }
    void OnDestroy() override { Tell("destroy"); }
};
class Early : public Teller {
public:
    static constexpr int CallOrder = -10;  // to see it called before older components
};
struct Thrower : Component {
    void OnFrame() override { throw Error("no good"); }
};
struct DestroysInStep : Component {
    int steps = 0;
    void OnPhysicsStep() override {
        ++steps;
        // Destroy only marks, so this stays valid and the rest of the callback still runs.
        Destroy(this);
        calls.push_back("still runs");
    }
};
// The second Destroy must not start the removal over. What OnDestroy makes is a root of its own
// and has to outlive the dying object.
struct DestroysOwner : Component {
    void OnFrame() override { Destroy(&Owner()); }
    void OnDisable() override { Destroy(&Owner()); }  // a second time, in the middle of the removal
    void OnDestroy() override { SceneObject::Create("made while dying"); }
};

Program WithTypes() {
    calls.clear();
    Program program;
    program.types.push_back([](Types& types) { types.Add<Teller, Early>(); });
    return program;
}

TEST(Component, CallbacksComeInOrder) {
    Headless world(WithTypes());
    SceneObject& object = Add<Teller>("a").Owner();
    // Create and enable come at once from adding; start waits for the next frame.
    EXPECT_EQ(Calls(), "a.create a.enable");
    world.Frame();
    EXPECT_EQ(Calls(), "a.start a.step a.frame a.after");
    Add<Early>("b");
    Calls();
    world.Frame();
    // Each phase goes through both components before the next begins, and b's call order of -10
    // puts it before the older a in each. Only b starts, as a has done so.
    EXPECT_EQ(Calls(), "b.start b.step a.step b.frame a.frame b.after a.after");
    object.SetActive(false);
    EXPECT_EQ(Calls(), "a.disable");
    object.SetActive(true);
    EXPECT_EQ(Calls(), "a.enable");
    Destroy(&object);
    EXPECT_EQ(Calls(), "");
    world.Frame();
    // The marked object gets no further step; it is removed after the steps, so b.frame comes
    // behind a.destroy.
    EXPECT_EQ(Calls(), "b.step a.disable a.destroy b.frame b.after");
}

TEST(Component, InactiveObjectsWaitForTheirFirstActivation) {
    Headless world(WithTypes());
    SceneObject& object = SceneObject::Create("a");
    object.SetActive(false);
    object.AddComponent<Teller>().SetEnabled(false);
    world.Frame();
    EXPECT_EQ(Calls(), "");
    object.SetActive(true);
    EXPECT_EQ(Calls(), "a.create");
    object.GetComponent<Teller>()->SetEnabled(true);
    EXPECT_EQ(Calls(), "a.enable");
    Destroy(&object);
    world.Frame();
    EXPECT_EQ(Calls(), "a.disable a.destroy") << "never started";
}

struct Rises : Component {
    // Wakes the object from within the SetActive(false) that is putting it to sleep.
    void OnDisable() override { Owner().SetActive(true); }
};

TEST(Component, WhoIsWokenWhileFallingAsleepIsAwake) {
    Headless world(WithTypes());
    SceneObject& object = SceneObject::Create("a");
    object.AddComponent<Rises>();
    object.AddComponent<Teller>();
    world.Frame();
    Calls();
    object.SetActive(false);
    world.Frame();
    // Rises was added first and wakes the object before Teller is told, so Teller gets neither
    // disable nor enable, and no second start.
    EXPECT_EQ(Calls(), "a.step a.frame a.after");
}

TEST(Component, AnErrorEndsOneCallOnly) {
    Headless world(WithTypes());
    Add<Thrower>("bad");
    Add<Teller>("good");
    Calls();
    world.Frame();
    EXPECT_EQ(Calls(), "good.start good.step good.frame good.after");
    EXPECT_EQ(world.TakeErrors(), std::vector<std::string>{"no good (bad)"});
}

TEST(Component, RemovesItselfWithinAStep) {
    calls.clear();
    Headless world;
    const Ref<DestroysInStep> one = Add<DestroysInStep>();
    world.Frame(0.05f);  // five steps
    // The first of the five steps destroys it, and the other four pass it over, so the text is
    // there once.
    EXPECT_EQ(Calls(), "still runs");
    EXPECT_FALSE(one);
}

TEST(Component, DestroysItsObjectFromItsOwnCallbacks) {
    Headless world;
    const Ref<SceneObject> object = Add<DestroysOwner>().Owner();
    world.Frame();
    EXPECT_FALSE(object);
    EXPECT_EQ(Scenes::Active()->Roots().size(), 1u);
    EXPECT_THROW(object->SetActive(true), NullReferenceError);
}

struct DestroysOther : Component {
    Ref<SceneObject> other;
    void OnStart() override { Destroy(other); }
};

TEST(Component, WhoIsDestroyedBeforeItsStartNeverStarts) {
    Headless world(WithTypes());
    DestroysOther& killer = Add<DestroysOther>();
    killer.other = Add<Teller>("a").Owner();
    Calls();
    world.Frame();
    world.Frame();
    // The killer starts before a has had its turn. Still a gets its disable and destroy, and the
    // second frame shows that no start comes late.
    EXPECT_EQ(Calls(), "a.disable a.destroy");
}

// Code that has destroyed its object runs on, and may still hang something on it: that ends with it.
TEST(Component, WhatIsPutBelowTheDyingGoesWithIt) {
    struct Case {
        const char* rule;
        void (*put)(SceneObject& dying, Teller& living);
        const char* calls;
    };
    // What hangs below the dying object still gets its step and ends with it before the frame
    // callbacks. The copy is created and enabled as a, because SetName runs only after Copy has
    // returned. The moved a has started already, so it takes its last step and goes.
    const Case cases[] = {
        {"made there", [](SceneObject& dying, Teller&) { Add<Teller>("new", &dying); },
         "new.create new.enable new.start a.step new.step new.disable new.destroy a.frame a.after"},
        {"copied there", [](SceneObject& dying, Teller& living) { living.Owner().Copy(&dying).SetName("copy"); },
         "a.create a.enable copy.start a.step copy.step copy.disable copy.destroy a.frame a.after"},
        {"moved there", [](SceneObject& dying, Teller& living) { living.Owner().SetParent(&dying); },
         "a.step a.disable a.destroy"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Headless world(WithTypes());
        Teller& living = Add<Teller>("a");
        SceneObject& dying = SceneObject::Create("dying");
        // Lets a start, so that its start and this frame's calls don't show up in the expected
        // lines.
        world.Frame(0.001f);  // too short for a step
        Calls();
        Destroy(&dying);
        c.put(dying, living);
        world.Frame();
        EXPECT_EQ(Calls(), c.calls);
        world.Frame();
        Calls();
    }
}

TEST(Component, WhatIsAddedToTheDyingWorksUntilTheEnd) {
    Headless world(WithTypes());
    SceneObject& object = SceneObject::Create("a");
    world.Frame();
    Destroy(&object);
    // The component is created and enabled at once although its object is marked; the next frame
    // then brings disable and destroy, with no start or step.
    Teller& teller = object.AddComponent<Teller>();
    EXPECT_EQ(object.GetComponent<Teller>(), &teller);
    const auto routine = []() -> Routine {
        calls.push_back("routine");
        // The routine ends at this wait with its object, so the last entry is never made.
        co_await NextFrame();
        calls.push_back("and on");
    };
    teller.StartRoutine(routine());
    EXPECT_EQ(Calls(), "a.create a.enable routine");
    world.Frame();
    EXPECT_EQ(Calls(), "a.disable a.destroy");
}

TEST(World, WhatBelongsToOneProgramIsNewInTheNext) {
    // The statics are made once, but each new world finds them at their first value: 3 + 2 + 1
    // gives 6 in the first, and the second sees 3 again.
    static PerProgram<int> count = 3;
    static PerProgram<std::vector<int>> list;
    {
        Headless world;
        count += 2;
        ++count;
        list.push_back(1);
        world.Frame();
        EXPECT_EQ(count, 6);
        EXPECT_EQ(list.size(), 1u);
    }
    Headless world;
    EXPECT_EQ(count, 3);
    EXPECT_TRUE(list.empty());
}

TEST(SceneObject, ALoopOverWhatBelongsToItMayChangeThat) {
    struct Case {
        const char* rule;
        void (*change)(SceneObject& parent, SceneObject& child);
        const char* visited;
    };
    // The loop visits a child once, in the old order, wherever it moves; one destroyed before its
    // turn is skipped, and one added at the end is still reached. When all four go during A's
    // visit, none is left to come.
    const Case cases[] = {
        {"all are destroyed", [](SceneObject&, SceneObject& child) { Destroy(&child); }, "A B C D"},
        {"all move away", [](SceneObject&, SceneObject& child) { child.SetParent(nullptr); }, "A B C D"},
        {"one goes with the one before",
         [](SceneObject& parent, SceneObject& child) {
             if (child.GetName() == "B") Destroy(parent.FindChild("A")), Destroy(&child);
         },
         "A B C D"},
        {"one goes with the one after",
         [](SceneObject& parent, SceneObject& child) {
             if (child.GetName() == "B") Destroy(parent.FindChild("C")), Destroy(&child);
         },
         "A B D"},
        {"an earlier one goes",
         [](SceneObject& parent, SceneObject& child) {
             // A plain index would fail here: at B it is 1, removing A shifts C to 1, and the next
             // index, 2, is D, so C would be missed.
             if (child.GetName() == "B") Destroy(parent.FindChild("A"));
         },
         "A B C D"},
        {"a later one goes",
         [](SceneObject& parent, SceneObject& child) {
             if (child.GetName() == "B") Destroy(parent.FindChild("C"));
         },
         "A B D"},
        {"all go at once",
         [](SceneObject& parent, SceneObject&) {
             while (parent.ChildCount() > 0) Destroy(&parent.Child(0));
         },
         "A"},
        {"each goes to the front", [](SceneObject&, SceneObject& child) { child.SetSiblingIndex(0); }, "A B C D"},
        {"one is added",
         [](SceneObject& parent, SceneObject& child) {
             if (child.GetName() == "D") SceneObject::Create("E", &parent);
         },
         "A B C D E"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Headless world;
        SceneObject& parent = SceneObject::Create("parent");
        for (const char* const name : {"A", "B", "C", "D"}) SceneObject::Create(name, &parent);
        calls.clear();
        for (SceneObject* const child : parent.Children()) {
            calls.push_back(child->GetName());
            c.change(parent, *child);
        }
        EXPECT_EQ(Calls(), c.visited);
    }
}

// The constructor throws halfway through, and whatever it had claimed must be given back, or the
// Headless after it could not be built.
TEST(World, OneThatFailsLeavesRoomForTheNext) {
    Program program;
    program.systems.push_back([]() -> std::unique_ptr<System> { throw Error("no graphics"); });
    EXPECT_THROW(World world(program), Error);
    EXPECT_NO_THROW(Headless world);
}

TEST(SceneObject, DyingThingsAreNotFoundButWork) {
    Headless world(WithTypes());
    SceneObject& parent = SceneObject::Create("parent");
    Teller& teller = Add<Teller>("child", &parent);
    const Ref<Teller> reference = teller;
    // From here the child is no longer counted or found, yet references and its link to the parent
    // hold until the frame removes it.
    Destroy(&teller.Owner());
    EXPECT_EQ(parent.ChildCount(), 0u);
    EXPECT_EQ(Scenes::Find<Teller>(), nullptr);
    EXPECT_TRUE(reference);
    EXPECT_EQ(reference->Owner().Parent(), &parent);
    world.Frame();
    EXPECT_FALSE(reference);
    Calls();
}

TEST(SceneObject, CopiesPointIntoTheCopy) {
    Headless world(WithTypes());
    Teller& outside = Add<Teller>("outside");
    SceneObject& original = SceneObject::Create("root");
    Teller& first = Add<Teller>("first", &original);
    Teller& second = Add<Teller>("second", &original);
    first.number = 7;
    first.other = second;
    second.other = outside;
    second.both = {first, outside};
    // References to things inside the copied tree are turned to their copies, others stay: both
    // was {first, outside} and becomes {copy of first, outside}. The original keeps its own.
    const SceneObject& copy = original.Copy({.position = Vec3(1, 2, 3)});
    const Teller* const firstCopy = copy.FindChild("first")->GetComponent<Teller>();
    EXPECT_EQ(copy.Position(), Vec3(1, 2, 3));
    EXPECT_EQ(firstCopy->number, 7);
    EXPECT_EQ(firstCopy->other, copy.FindChild("second")->GetComponent<Teller>());
    EXPECT_EQ(firstCopy->other->other, &outside);
    EXPECT_EQ(firstCopy->other->both[0], firstCopy);
    EXPECT_EQ(firstCopy->other->both[1], &outside);
    EXPECT_EQ(first.other, &second);
    Calls();
}

struct Knowing : Component {
    int made = 0, copied = 0, parentChanges = 0;
    void OnMade(const Component* original) override {
        ++made;
        if (original) ++copied;
    }
    // Tens count changes that kept the world place, ones those that did not, so 11 below means one
    // of each.
    void OnParentChange(bool keptWorldPlace) override { parentChanges += keptWorldPlace ? 10 : 1; }
};

TEST(SceneObject, InactiveOnesAreToldWhereTheyAre) {
    Headless world({.types = {[](Types& types) { types.Add<Knowing>(); }}});
    SceneObject& parent = SceneObject::Create("parent");
    parent.SetActive(false);
    Knowing& child = Add<Knowing>("child", &parent);
    EXPECT_EQ(child.made, 1);
    const SceneObject& copy = parent.Copy(&parent);  // below what it is a copy of
    const Knowing& twin = *copy.FindChild("child")->GetComponent<Knowing>();
    EXPECT_EQ(twin.made, 1);
    EXPECT_EQ(twin.copied, 1);
    EXPECT_EQ(child.copied, 0);
    child.Owner().SetParent(nullptr);
    child.Owner().SetParent(&parent, /*keepWorldPlace*/ false);
    EXPECT_EQ(child.parentChanges, 11);
}

TEST(SceneObject, TransformsFollowTheirParents) {
    Headless world;
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& child = SceneObject::Create("child", &parent);
    child.SetLocalPosition({1, 0, 0});
    EXPECT_EQ(child.Position(), Vec3(1, 0, 0));
    parent.SetPlace({0, 5, 0}, Euler(0, 90, 0));
    parent.SetLocalScale({2, 2, 2});
    // Scaling (1, 0, 0) by 2 gives (2, 0, 0), the turn makes it (0, 0, -2), and the parent's
    // position adds 5 to y.
    EXPECT_LT(Distance(child.Position(), Vec3(0, 5, -2)), 1e-5f) << "a quarter turn to the right takes +x to -z";
    child.SetPosition({3, 3, 3});
    EXPECT_LT(Distance(child.Position(), Vec3(3, 3, 3)), 1e-5f);
    child.SetParent(nullptr);
    EXPECT_LT(Distance(child.Position(), Vec3(3, 3, 3)), 1e-5f);
    EXPECT_LT(Distance(child.LossyScale(), Vec3(2, 2, 2)), 1e-5f);
}

TEST(SceneObject, NoPlaceIsLostInsideWhatIsScaledToNothing) {
    Headless world;
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& child = SceneObject::Create("child", &parent);
    child.SetLocalPosition({1, 0, 0});
    parent.SetLocalScale(Zero);
    // With scale 0 every local position falls onto the parent, so none would give (3, 3, 3); the
    // old (1, 0, 0) is kept and shows again once the scale is One.
    child.SetPosition({3, 3, 3});  // nowhere inside: it stays
    parent.SetLocalScale(One);
    EXPECT_EQ(child.Position(), Vec3(1, 0, 0));
}

TEST(Scenes, SwitchAtTheEndOfTheFrame) {
    std::vector<SceneSource> scenes = {{"One", [] { Add<Teller>("one"); }}, {"Two", [] { Add<Teller>("two"); }}};
    Headless world(WithTypes(), scenes);
    SceneObject& survivor = SceneObject::Create("survivor");
    survivor.SurviveSceneSwitch();
    Ref<Teller> old = Scenes::Find<Teller>();
    Scenes::ActiveChanged().Add({[&](Scene*, Scene* to) { calls.push_back("to " + to->Name()); }});
    Scenes::Loaded().Add({[&](Scene*) { calls.push_back("loaded"); }});
    world.Frame();
    Calls();
    // Only asks for the switch: the old scene runs its whole frame first, then is removed, the
    // change is announced, the new scene is built, and Loaded comes last.
    Scenes::Load("Two");
    EXPECT_TRUE(old);
    world.Frame();
    EXPECT_EQ(Calls(), "one.step one.frame one.after one.disable one.destroy to Two two.create two.enable loaded");
    EXPECT_FALSE(old);
    EXPECT_EQ(Scenes::Survivors().Roots().front(), &survivor);
    EXPECT_THROW(Scenes::Load("Three"), ArgumentError);
    world.Frame();
    EXPECT_EQ(Calls(), "two.start two.step two.frame two.after");
}

// ---- routines

struct Host : Component {
    // Shows how far a routine got: parts that should run add 1 or 10, those that must never be
    // reached add 100.
    int count = 0;
    RoutineHandle handle;

    Routine Frames() {
        ++count;
        co_await NextFrame();
        ++count;
        co_await NextFrame();
        ++count;
    }
    Routine GameTime(float seconds) {
        co_await Seconds(seconds);
        ++count;
    }
    Routine RealTime(float seconds) {
        co_await RealSeconds(seconds);
        ++count;
    }
    Routine Outer() {
        co_await GameTime(0.02f);
        count += 10;
    }
    Routine StopsItself() {
        // StartRoutine runs up to this wait before it returns, so only afterwards is handle set
        // and Stop usable.
        co_await NextFrame();
        ++count;
        handle.Stop();
        co_await NextFrame();
        count += 100;
    }
    Routine DestroysItsObject() {
        co_await NextFrame();
        Destroy(&Owner());
        ++count;
        co_await NextFrame();
        count += 100;
    }
    Routine Fails() {
        co_await NextFrame();
        throw Error("routine failed");
    }
    Routine Steps() {
        for (;;) {
            co_await NextPhysicsStep();
            ++count;
        }
    }
};

TEST(Routine, RunsToItsFirstWaitAtOnceThenAPartAFrame) {
    Headless world;
    Host& host = Add<Host>();
    const RoutineHandle handle = host.StartRoutine(host.Frames());
    EXPECT_EQ(host.count, 1);
    world.Frame();
    EXPECT_EQ(host.count, 2);
    host.SetEnabled(false);  // goes on all the same
    world.Frame();
    EXPECT_EQ(host.count, 3);
    EXPECT_FALSE(handle.IsRunning());
}

TEST(Routine, Clocks) {
    Headless world;
    Host& host = Add<Host>();
    Time::SetScale(0);
    host.StartRoutine(host.GameTime(0.05f));
    host.StartRoutine(host.RealTime(0.05f));
    world.Run(0.2f);
    EXPECT_EQ(host.count, 1) << "only the real one";
    // At half speed 0.08 s are 0.04 s of game time, short of the 0.05 awaited; another 0.04 s
    // bring it to 0.06.
    Time::SetScale(0.5f);
    world.Run(0.08f);
    EXPECT_EQ(host.count, 1);
    world.Run(0.04f);
    EXPECT_EQ(host.count, 2);
    host.count = 0;
    Time::SetScale(1);
    host.StartRoutine(host.Outer());
    world.Run(0.04f);
    EXPECT_EQ(host.count, 11);
    host.count = 0;
    host.StartRoutine(host.Steps());
    world.Frame(0.05f);
    EXPECT_EQ(host.count, 5);
}

TEST(Routine, EndsWithItsObject) {
    Headless world;
    Host& host = Add<Host>();
    host.handle = host.StartRoutine(host.StopsItself());
    world.Run(0.05f);
    EXPECT_EQ(host.count, 1);
    host.StartRoutine(host.Frames());
    // Frames has added 1 at its start, making 2; switching the object off ends it for good, or the
    // count would reach 4.
    host.Owner().SetActive(false);
    host.Owner().SetActive(true);
    world.Run(0.05f);
    EXPECT_EQ(host.count, 2) << "activation does not resume it";
    host.StartRoutine(host.Fails());
    world.Run(0.02f);
    EXPECT_EQ(world.TakeErrors().size(), 1u);
    host.StartRoutine(host.DestroysItsObject());
    const Ref<Host> reference = host;
    world.Run(0.03f);
    EXPECT_FALSE(reference);
}

// Both are on one object. It goes: so does who waits, whatever he waited for.
TEST(Routine, NobodyGoesOnWhenItsObjectIsGone) {
    for (const bool isDestroyed : {true, false}) {
        Headless world;
        SceneObject& object = SceneObject::Create("both");
        Host &first = object.AddComponent<Host>(), &second = object.AddComponent<Host>();
        const RoutineHandle awaited = first.StartRoutine(first.GameTime(5));
        // The host is passed as an argument because a routine keeps copies of its arguments, while
        // captures would stay in the lambda object.
        const auto wait = [](Host* host, RoutineHandle other) -> Routine {
            co_await other;
            // Once the object is gone this would write into a removed Host, so the awaited routine
            // being ended with its object must not count as its finish.
            host->count = 100;
            calls.push_back("went on");
        };
        second.StartRoutine(wait(&second, awaited));
        calls.clear();
        isDestroyed ? Destroy(&object) : object.SetActive(false);
        world.Frame();
        EXPECT_EQ(Calls(), "");
    }
}

// Whoever steps a routine himself keeps its waits, also those of another one inside it.
TEST(Routine, SteppedByHandWaitsForAnotherAsWell) {
    Headless world;
    Host& host = Add<Host>();
    Routine outer = host.Outer();  // waits for 0.02 s in another one
    int steps = 0;
    // MoveNext runs to the next wait, and frames pass until that wait is over. The limit of 100
    // keeps a routine that never ends from hanging the test.
    while (outer.MoveNext() && ++steps < 100) do
            world.Frame();
        while (outer.IsWaiting());
    EXPECT_EQ(host.count, 11);
    EXPECT_NEAR(Time::Now(), 0.02, 0.0101);

    const auto endless = [](Host* me) -> Routine { co_await me->Steps(); };
    Routine never = endless(&host);
    // Steps never finishes, so MoveNext has to return at a wait of the inner routine, too, instead
    // of only at the end.
    EXPECT_TRUE(never.MoveNext() && never.MoveNext()) << "it comes back";
}

TEST(Event, PassesOverTheDestroyed) {
    Headless world;
    Event<int> event;
    Host& host = Add<Host>();
    int plain = 0;
    // Tied to host, so the event can pass this one over; after the removal its captured reference
    // would point to nothing.
    event.Add(&host, [&host](int n) { host.count += n; });
    event.Add({[&](int n) {
        plain += n;
        event.Clear();  // those of this round are still called
    }});
    event.Add({[&](int n) { plain += n; }});
    Event<> own;
    own.Add(&host, [&host] { ++host.count; });
    Destroy(&host.Owner());
    own.Raise();
    EXPECT_EQ(host.count, 0) << "it is still there, but not called again";
    world.Frame();
    event.Raise(3);
    // Both plain listeners add 3 in the first round though the list was cleared between them; the
    // second round finds nobody, so 6 stays.
    EXPECT_EQ(plain, 6);
    event.Raise(3);
    EXPECT_EQ(plain, 6);
}

}  // namespace
