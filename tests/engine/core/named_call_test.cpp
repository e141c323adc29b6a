/*
 * Calls operations by name on an object's components: a call reaches each one that offers the
 * name, passes over the rest, and copes with components that destroy themselves while it goes
 * round.
 */
#include "engine/core/named_call.h"

#include <gtest/gtest.h>

#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace {

struct Glove : Component {
    OPERATIONS(Glove, Release, Push)
    int released = 0;
    float pushed = 0;
    void Release() {
        ++released;
        // Each glove goes at its second release, so the list of components changes during the
        // second OnAll.
        if (released == 2) Destroy(this);
    }
    void Push(float force) { pushed += force; }
};
struct Bare : Component {};

TEST(NamedCall, ReachesEveryComponentThatHasIt) {
    Headless world({.types = {[](Types& types) { types.Add<Glove, Bare>(); }}});
    SceneObject& object = SceneObject::Create();
    Glove& first = object.AddComponent<Glove>();
    object.AddComponent<Bare>();
    Glove &second = object.AddComponent<Glove>(), &third = object.AddComponent<Glove>();
    EXPECT_TRUE(NamedCall("Push", 2).OnAll(object)) << "a whole number serves as well";
    // Three gloves receive 2 each, which makes 6; Bare offers no operations.
    EXPECT_EQ(first.pushed + second.pushed + third.pushed, 6);
    EXPECT_FALSE(NamedCall("Grab").OnAll(object));
    const NamedCall release("Release");
    release.OnAll(object);
    release.OnAll(object);  // the first removes itself, and the next has its place
    EXPECT_EQ(first.released, 2);
    EXPECT_EQ(second.released, 2);
    EXPECT_EQ(third.released, 2);
}

}  // namespace
