/*
 * Puts a world under random stress from components whose callbacks destroy, copy, move, switch and
 * create objects and start routines and tweens. Callbacks go through Act, which picks an object
 * from a shared list and hands it to Do, whose effects may set off further callbacks. The
 * components check the order of their own lives by the flags they keep, and after each frame the
 * whole tree is checked from its roots. Each round has its own seed.
 */
#include <gtest/gtest.h>

#include "engine/core/random.h"
#include "engine/core/routine.h"
#include "engine/core/tween.h"
#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace {

std::vector<Ref<SceneObject>> all;  // that were ever made
int deep = 0;                       // how many callbacks run inside one another
// Summed over all seeds; the total at the end shows that the test was not idle.
int deeds = 0;

// Does anything to anybody, by chance, in every one of its callbacks.
struct Rascal : Component {
    bool isCreated = false, isOn = false, isStarted = false, isGone = false;
    int frames = 0;

    void OnCreate() override {
        EXPECT_FALSE(isCreated);
        isCreated = true;
        Act(4);
    }
    void OnEnable() override {
        EXPECT_TRUE(isCreated && !isOn && !isGone);
        isOn = true;
        Act(6);
    }
    void OnStart() override {
        EXPECT_TRUE(isOn && !isStarted && !IsDying());
        isStarted = true;
        Act(6);
    }
    void OnPhysicsStep() override { Act(20); }
    void OnFrame() override {
        EXPECT_TRUE(isOn && isStarted && !IsDying());
        ++frames;
        Act(20);
    }
    void OnDisable() override {
        EXPECT_TRUE(isOn);
        isOn = false;
        Act(6);
    }
    void OnDestroy() override {
        EXPECT_TRUE(isCreated && !isOn && !isGone);
        isGone = true;
        Act(6);
    }

    // Goes ahead in one of so many calls: Act(2) half the time, Act(20) once in twenty. At most
    // four deeds nest, because deep is tested before it is raised. An object that is gone by now
    // leaves its Ref empty, and the turn passes without a deed.
    void Act(int seldom) {
        if (deep > 3 || all.empty() || Random::Range(0, seldom) > 0) return;
        ++deep;
        SceneObject* const other = all[static_cast<size_t>(Random::Range(0, static_cast<int>(all.size())))].Get();
        if (other) Do(*other), ++deeds;
        --deep;
    }
    void Do(SceneObject& other);
    // After the pause the component must still be alive, and after the second wait its object must
    // be active as well.
    Routine Wait(RoutineHandle another) {
        Act(2);
        co_await Seconds(Random::Unit() * 0.05f);
        EXPECT_FALSE(IsDying());
        Act(2);
        if (IsDying() || !Owner().IsActiveInHierarchy()) co_return;  // running code finishes
        co_await another;
        EXPECT_TRUE(!IsDying() && Owner().IsActiveInHierarchy());
        Act(2);
    }
    // Each new routine waits for the one before it, so they form chains.
    RoutineHandle last;
};
struct EarlyRascal : Rascal {
    static constexpr int CallOrder = -5;
};

void Rascal::Do(SceneObject& other) {
    // Counts the objects still alive; the limit of 60 keeps copying and creating from growing
    // without end.
    const int count = static_cast<int>(std::count_if(all.begin(), all.end(), [](const auto& o) { return bool(o); }));
    // Range leaves out its upper end, so 13 is what reaches the default.
    switch (Random::Range(0, 14)) {
        case 0:
            return Destroy(&other);
        case 1:
            return Destroy(other.GetComponent<Rascal>());
        case 2:
        case 3:
            return other.SetActive(!other.IsActive());
        case 4:
            // A parent that lies below its own child would close a ring.
            if (!Owner().IsBelow(other) && !IsDying()) other.SetParent(&Owner());
            return;
        case 5:
            return other.SetParent(nullptr);
        case 6:
            if (other.Components().size() < 4) other.AddComponent<EarlyRascal>();
            return;
        case 7:
            if (Rascal* const rascal = other.GetComponent<Rascal>()) rascal->SetEnabled(!rascal->IsEnabled());
            return;
        case 8:
            if (count < 60) all.emplace_back(other.Copy(Random::Range(0, 2) ? &Owner() : nullptr));
            return;
        case 9:
        case 10:
            if (count >= 60) return;
            all.emplace_back(SceneObject::Create("new", Random::Range(0, 2) ? &other : nullptr));
            all.back()->AddComponent<Rascal>();
            return;
        case 11:
            if (Owner().IsActiveInHierarchy()) last = StartRoutine(Wait(last));
            return;
        case 12:
            // The tween belongs to the other object and may outlast this component, so the Ref is
            // asked before anything of it is used.
            Tween::Position(other, Up, Random::Unit() * 0.05f).OnComplete([this, me = Ref<Rascal>(this)] {
                if (me) Act(2);
            });
            return;
        default:
            return DestroyAfter(&other, 0.02f);
    }
}

// Works out the activity from the flags on the way down and compares it with what the engine
// reports and what the callbacks last said. The cast holds because this test adds only Rascal and
// EarlyRascal.
void ExpectOrder(const SceneObject& object, bool isActiveAbove) {
    const bool isActive = isActiveAbove && object.IsActive();
    EXPECT_EQ(object.IsActiveInHierarchy(), isActive);
    for (const Component* const component : object.Components()) {
        EXPECT_EQ(component->IsActiveAndEnabled(), isActive && component->IsEnabled());
        EXPECT_EQ(static_cast<const Rascal*>(component)->isOn, isActive && component->IsEnabled());
    }
    for (const SceneObject* const child : object.Children()) {
        EXPECT_EQ(child->Parent(), &object);
        ExpectOrder(*child, isActive);
    }
}

// Whatever callbacks do to one another: each life keeps its order, and what is left is what its flags say.
TEST(World, StandsAnyUpheaval) {
    for (int seed = 1; seed <= 200 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Random::Seed(seed);
        all.clear();
        const auto fill = [] {
            for (int i = 0; i < 10; ++i) all.emplace_back(tests::Add<Rascal>().Owner());
        };
        Headless world({.systems = {MakeTweens}}, {{"Test", fill}});
        for (int frame = 0; frame < 60 && !HasFailure(); ++frame) {
            // Loads the scene anew at frames 19, 39 and 59, amid whatever is still going on.
            if (frame % 20 == 19) Scenes::Load(0);
            if (frame % 5 == 0) fill();
            world.Frame(0.015f);
            for (const SceneObject* const root : Scenes::Active()->Roots()) ExpectOrder(*root, true);
        }
        EXPECT_EQ(world.TakeErrors(), std::vector<std::string>());
    }
    all.clear();
    EXPECT_GT(deeds, 10000);
}

}  // namespace
