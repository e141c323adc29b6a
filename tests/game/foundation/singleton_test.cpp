/*
 * Exercises three ways to reach one shared object: a component that lives in a scene, a component
 * made on demand, and a plain value. The component tests build a Headless world from named scenes,
 * act on it, then call Frame so that pending destruction and scene loads take effect before the
 * next check. The instances are reached through static calls, so the order of the steps within a
 * test matters.
 */
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "game/foundation/auto_singleton_behaviour.h"
#include "game/foundation/singleton.h"
#include "game/foundation/singleton_behaviour.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;
using tests::Headless;

namespace game {

struct TestManager : SingletonBehaviour<TestManager> {
    int number = 0;
    void OnCreate() override {
        SingletonBehaviour::OnCreate();
        ++created;
    }
    // Shared by the instances of every scene, so a test must zero it before it counts.
    inline static int created = 0;
};
struct TestSoundPool : AutoSingletonBehaviour<TestSoundPool> {};
struct Ender : Component {
    // Runs while the world is torn down, after the pool has already gone. Elsewhere Instance()
    // would make a new pool; here it must give an empty Ref.
    void OnDestroy() override { EXPECT_FALSE(TestSoundPool::Instance()) << "the program ends: it must not come back"; }
};

TEST(SingletonBehaviour, TheFirstStaysAndGoesWithItsScene) {
    Headless world({}, {{"One", [] { Add<TestManager>("first"); }}, {"Two", [] { Add<TestManager>("next"); }}});
    const Ref<TestManager> first = TestManager::Instance();
    EXPECT_EQ(first->Name(), "first");
    // The first scene has already made one manager and raised the count.
    TestManager::created = 0;
    const Ref<TestManager> second = Add<TestManager>("second");
    EXPECT_EQ(TestManager::created, 1) << "a second one still runs in its only frame";
    EXPECT_EQ(TestManager::Instance(), first);
    world.Frame();
    EXPECT_FALSE(second);
    EXPECT_EQ(TestManager::Instance(), first) << "the end of the second leaves the first registered";
    Scenes::Load("Two");
    world.Frame();
    EXPECT_FALSE(first);
    EXPECT_EQ(TestManager::Instance()->Name(), "next");
    Destroy(&TestManager::Instance()->Owner());
    world.Frame();
    EXPECT_FALSE(TestManager::HasInstance());
    EXPECT_FALSE(TestManager::FindInstance());
    // Instance() gives an empty Ref here, and reaching through it throws.
    EXPECT_THROW(TestManager::Instance()->number = 1, NullReferenceError);
}

TEST(AutoSingletonBehaviour, FirstUseMakesOneUntilItsSceneGoes) {
    {
        // The inner block ends the world at its closing brace, so Ender's check runs before the
        // last one below.
        Headless world({}, {{"One", [] {}}, {"Two", [] {}}});
        EXPECT_FALSE(TestSoundPool::HasInstance());
        const Ref<TestSoundPool> pool = TestSoundPool::Instance();
        EXPECT_EQ(pool->Name(), "GameTest Sound Pool");
        EXPECT_EQ(TestSoundPool::Instance(), pool);
        EXPECT_EQ(Scenes::Active()->Roots().size(), 1u);
        Add<TestSoundPool>("second");
        world.Frame();
        EXPECT_EQ(Scenes::FindAll<TestSoundPool>().size(), 1u);
        Scenes::Load("Two");
        world.Frame();
        EXPECT_FALSE(TestSoundPool::HasInstance());
        // The first pool went with scene One, so this call makes a new one in Two.
        const Ref<SceneObject> object = TestSoundPool::Instance()->Owner();
        Destroy(TestSoundPool::Instance());
        world.Frame();
        EXPECT_FALSE(object) << "its object goes with it";
        Add<Ender>();
    }
    EXPECT_FALSE(TestSoundPool::HasInstance());
}

TEST(Singleton, IsMadeByItsFirstUse) {
    // Local to this test, so no other test can have made its instance.
    struct Plain : Singleton<Plain> {
        int number = 3;
    };
    EXPECT_FALSE(Plain::HasInstance());
    Plain::Instance().number = 4;
    EXPECT_TRUE(Plain::HasInstance());
    EXPECT_EQ(Plain::Instance().number, 4);
}

}  // namespace game
