/*
 * Tests how an Animator turns bones and calls the events of its clips. Model builds a small world
 * with one animated object; its Receiver adds a letter or number to the shared string heard for
 * most calls, so a test can compare the whole order of calls with one expected text. Play merely
 * asks for a clip, and a frame has to pass before it takes effect.
 */
#include "engine/animation/animator.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace {

std::string heard;  // what clips called

// An asset to hand to Take, either by its name or written out inside the event.
struct Sweet : Asset {
    DESIGNED(Sweet, weight)
    int weight = 1;
};

class Receiver : public Component {
    OPERATIONS(Receiver, Step, Push, Take, PlayOther, Leave, Fail)
public:
    // The clip Other calls this at time 0, so an "s" also shows that Other has started.
    void Step() { heard += "s"; }
    void Push(float force) { heard += std::to_string(static_cast<int>(force)); }
    void Take(Ref<Sweet> sweet) { heard += sweet ? "t" + std::to_string(sweet->weight) : "t-"; }
    void PlayOther() {
        heard += "p";
        GetComponent<Animator>()->Play("Other");
    }
    // Destroys the object whose animator is in the middle of calling events.
    void Leave() {
        heard += "l";
        Destroy(&Owner());
    }
    void Fail() { throw std::runtime_error("no good"); }
};

// A model with one bone, 90 degrees turned at rest.
class Model {
public:
    explicit Model(std::vector<ClipEvent> events = {}, bool loop = true)
        : _world({.types = {ListAnimationTypes, [](Types& types) { types.Add<Receiver, Sweet>(); }},
                  .systems = {MakeAnimation}}) {
        clip.SetName("Clip");
        clip.length = 1;
        clip.loop = loop;
        clip.events = std::move(events);
        // The bone turns from 0 to 60 degrees in the first half second. In a loop the second half
        // leads back to 0, so 0.75 gives 30; without a loop 60 is held.
        clip.bones = {{"Bone", {{0, Euler(0, 0, 0)}, {0.5f, Euler(60, 0, 0)}}}};
        clip.OnLoad();
        other.SetName("Other");
        // Other has an event but no bones, which the test for bones left out relies on.
        other.events = {{0, {"Step"}}};
        other.OnLoad();
        SceneObject& object = SceneObject::Create("model");
        bone = SceneObject::Create("Bone", &object);
        bone->SetLocalRotation(Euler(0, 90, 0));
        object.AddComponent<Receiver>();
        // The string outlives a Model, so it is emptied here for tests that build several.
        heard.clear();
        animator = object.AddComponent<Animator>();
        animator->clips = {clip, other};
    }
    void Run(float seconds, float frame) { _world.Run(seconds, frame); }
    void Frame(float seconds) { _world.Frame(seconds); }
    std::vector<std::string> TakeErrors() { return _world.TakeErrors(); }

private:
    // Declared before the clips and references, so it is built first and destroyed last.
    Headless _world;

public:
    AnimationClip clip, other;
    Ref<SceneObject> bone;
    Ref<Animator> animator;
};

TEST(Animator, TurnsBonesFromTheirRest) {
    struct Case {
        const char* rule;
        bool loop;
        float at, degrees;
    };
    const Case cases[] = {
        {"on a key", true, 0.5f, 60},
        {"between two keys", true, 0.25f, 30},
        {"after the last key on to the first one", true, 0.75f, 30},
        {"in a later loop", true, 3.25f, 30},
        {"after the last key held, when it does not loop", false, 0.75f, 60},
        {"after the end held", false, 7.1f, 60},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Model model({}, c.loop);
        // The clip is one second long, so a normalised time is also a time in seconds.
        model.animator->Play("Clip", c.at);
        EXPECT_EQ(model.animator->Clip(), nullptr) << "not before the animators' turn";
        model.Frame(0.01f);
        EXPECT_LT(Angle(model.bone->LocalRotation(), Euler(0, 90, 0) * Euler(c.degrees, 0, 0)), 0.1f);
        // The frame of 0.01 seconds that starts a clip does not advance it. The time of a clip
        // that does not loop runs on past 1 as well, as the case at 7.1 shows.
        EXPECT_FLOAT_EQ(model.animator->NormalisedTime(), c.at);
    }
}

TEST(Animator, AClipThatLeavesABoneOutPutsItToRest) {
    Model model;
    model.animator->Play("Clip", 0.5f);
    model.Frame(0.01f);
    model.animator->Play("Other");
    model.Frame(0.01f);
    // Without the return to rest, the 60 degrees of the first clip would stay on the bone.
    EXPECT_LT(Angle(model.bone->LocalRotation(), Euler(0, 90, 0)), 0.1f);
}

TEST(Animator, EventsComeOnceALoopAndInOrder) {
    // Deliberately out of order: sorted by time they push 1, 2, 3, 4 and 9. The two at 0.33 must
    // keep the order of the list, and the one at 1 falls on the seam between two loops.
    const std::vector<ClipEvent> events = {
        {1, {"Push", 9}}, {0, {"Push", 1}}, {0.33f, {"Push", 2}}, {0.33f, {"Push", 3}}, {0.8f, {"Push", 4.0f}}};
    for (const float frame : {0.001f, 0.01f, 1 / 60.0f, 0.07f, 0.25f, 0.333f}) {
        for (const float speed : {0.37f, 1.0f, 2.5f, 11.0f}) {
            SCOPED_TRACE(testing::Message() << frame << " at speed " << speed);
            Model model(events);
            model.animator->speed = speed;
            model.animator->Play("Clip");
            const std::string loop = "12349";
            std::string expected;
            // Fifty loops are more than enough. The largest step is 0.333 * 11, or about 3.7
            // loops, so a run that stops after passing 5 ends before 9.
            for (int i = 0; i < 50; ++i) expected += loop;
            while (model.animator->NormalisedTime() < 5) model.Frame(frame);
            // Five events for each finished loop: at a normalised time of 5.2 that makes 25, so
            // between 24 and 30 calls are accepted.
            const size_t whole = 5 * static_cast<size_t>(model.animator->NormalisedTime());
            EXPECT_GE(heard.size() + 1, whole) << "the last one may be due just now";
            EXPECT_LE(heard.size(), whole + 5);
            // Comparing with the start of the expected text finds an event that is missing,
            // doubled or out of order.
            EXPECT_EQ(heard, expected.substr(0, heard.size()));
        }
    }
}

TEST(Animator, WhatIsReplacedCallsNothingMore) {
    struct Case {
        const char* rule;
        std::vector<ClipEvent> events;
        const char* heard;
    };
    // In the first case "s" and "p" come from the clip, its last Step is dropped, and the final
    // "s" is the Step of Other.
    const Case cases[] = {
        {"an event that plays another clip is the last one",
         {{0.1f, {"Step"}}, {0.1f, {"PlayOther"}}, {0.1f, {"Step"}}},
         "sps"},
        {"an event that ends the object is the last one", {{0.1f, {"Leave"}}, {0.2f, {"Step"}}}, "l"},
        {"a failure ends only itself", {{0.1f, {"Fail"}}, {0.2f, {"Step"}}}, "s"},
        {"nobody knows it", {{0.1f, {"Dance"}}, {0.2f, {"Step"}}}, "s"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // Not looped, so that no event can come a second time.
        Model model(c.events, false);
        model.animator->Play("Clip");
        // Starts the clip at time 0, before the first of its events.
        model.Frame(0.01f);
        model.Frame(0.3f);  // passes all events at once
        model.Run(0.1f, 0.01f);
        EXPECT_EQ(heard, c.heard);
        model.TakeErrors();
    }
}

TEST(Animator, HandsOverWhatTheDataSays) {
    Model model;
    // The clip below names Toffee, so that is added first.
    const AddedAssets assets(R"({ "family": "Sweet", "entries": { "Toffee": { "weight": 7 } } })");
    const AddedAssets clips(R"({
        "family": "AnimationClip",
        "entries": { "Feast": {
            "bones": { "Bone": [[0, 90, 0, 0]] },
            "rootMoves": [[0, 0, 1, 0]],
            "events": [
                { "time": 0, "call": "Step" },
                { "time": 0, "call": ["Push", 4.5] },
                { "time": 0, "call": ["Take", "Toffee"] },
                { "time": 0, "call": ["Take", { "weight": 3 }] },
                { "time": 0, "call": "Take" }
            ]
        } }
    })");
    model.animator->clips = {Assets::Get<AnimationClip>("Feast")};
    model.animator->Play("Feast");
    model.Frame(0.01f);
    // Push cuts 4.5 down to 4. Toffee weighs 7, the sweet written out in place weighs 3, and a
    // Take without an argument gets an empty reference.
    EXPECT_EQ(heard, "s4t7t3t-");
    EXPECT_LT(Angle(model.bone->LocalRotation(), Euler(0, 90, 0) * Euler(90, 0, 0)), 0.1f);
    // The root move of (0, 1, 0) shows in the position of the bone.
    EXPECT_EQ(model.bone->LocalPosition(), Up);
    // Step takes no argument, so a clip that gives it one is refused on loading.
    EXPECT_THROW(
        AddedAssets(R"({ "family": "AnimationClip", "entries": { "X": { "events": [{ "call": ["Step", 1] }] } } })"),
        std::exception);
}

TEST(Animator, OnlyTheLastPlayOfAFrameCounts) {
    Model model({{0, {"Push", 1}}});
    EXPECT_FALSE(model.animator->IsPlaying());
    model.animator->Play("Clip");
    model.animator->Play("Other");
    EXPECT_TRUE(model.animator->IsPlaying()) << "it was asked for";
    model.Frame(0.01f);
    // Clip would have pushed a 1 at its time 0, so it was never started.
    EXPECT_EQ(heard, "s");
    EXPECT_TRUE(model.animator->IsPlaying("Other"));
    // A name that no clip has leaves the current one playing.
    model.animator->Play("Nonsense");
    model.Frame(0.01f);
    EXPECT_TRUE(model.animator->IsPlaying("Other"));
    model.Run(1.1f, 0.05f);
    EXPECT_FALSE(model.animator->IsPlaying("Other")) << "at its end";
    EXPECT_FALSE(model.animator->IsPlaying());
}

TEST(Animator, ACopyMadeInTheMiddleOfAClipRestsLikeItsOriginal) {
    Model model;
    model.animator->Play("Clip", 0.5f);
    model.Frame(0.01f);
    // The copy is made while the bone is turned by 60 degrees. If it took that pose for its rest,
    // it would end up 60 degrees off.
    const SceneObject& copy = model.animator->Owner().Copy();
    copy.GetComponent<Animator>()->Play("Other");
    model.Frame(0.01f);
    EXPECT_LT(Angle(copy.Child(0).LocalRotation(), Euler(0, 90, 0)), 0.1f);
}

}  // namespace
