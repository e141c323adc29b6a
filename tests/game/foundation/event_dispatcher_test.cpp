/*
 * Checks the event bus: the order of calls, the removal of listeners, changes made during a post,
 * and the bus's life across scenes. The fixture's listeners append their name and the parameter to
 * one string, and Post clears that string, sends the event and returns what was heard.
 */
#include "game/foundation/event_dispatcher.h"

#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;
using tests::Headless;

namespace game {

struct Menu : Component {};
struct Leaver : Component {  // tells of his leaving when the bus is gone already
    void OnDestroy() override { EventDispatcherExtension::PostEvent(this, EventID::UpdateCoin); }
};

class Bus : public testing::Test {
protected:
    // The listener writes into the fixture's string; a post without a parameter is noted as "-".
    EventDispatcher::Listener Hears(const std::string& name) {
        return {[this, name](const std::any& param) {
            heard += name + (param.has_value() ? std::to_string(std::any_cast<int>(param)) : "-") + " ";
        }};
    }
    std::string Post(std::any param = {}) {
        heard.clear();
        EventDispatcherExtension::PostEvent(nullptr, EventID::UpdateCoin, param);
        return heard;
    }
    std::string heard;
};

TEST_F(Bus, CallsInOrderAndForgetsOneAtATime) {
    Headless world;
    EXPECT_FALSE(EventDispatcher::HasInstance());
    EXPECT_EQ(Post(), "");
    // The post above was enough to create the bus, though nobody was listening.
    EXPECT_EQ(Scenes::Active()->Roots().front()->GetName(), "Singleton - EventDispatcher");
    const auto& bus = EventDispatcher::Instance();
    const EventDispatcher::Listener a = Hears("a"), b = Hears("b");
    bus->RegisterListener(EventID::UpdateCoin, a);
    bus->RegisterListener(EventID::UpdateCoin, b);
    bus->RegisterListener(EventID::UpdateCoin, a);
    bus->RegisterListener(EventID::UpdateHammer, b);
    EXPECT_EQ(Post(7), "a7 b7 a7 ");
    // One registration goes for each call, the latest first: a, b, a becomes a, b and not b, a.
    bus->RemoveListener(EventID::UpdateCoin, a);
    EXPECT_EQ(Post(), "a- b- ");
    bus->RemoveListener(EventID::UpdateCoin, a);
    bus->RemoveListener(EventID::UpdateCoin, b);
    // Removing a listener that is no longer registered does nothing.
    bus->RemoveListener(EventID::UpdateCoin, b);
    EXPECT_EQ(Post(), "");
}

TEST_F(Bus, APostGoesOnWithTheListenersItFound) {
    Headless world;
    const auto& bus = EventDispatcher::Instance();
    // Clears the bus in the middle of a post. The running post still reaches "old", but neither
    // "old" nor "new" hears the next one.
    bus->RegisterListener(EventID::UpdateCoin, {[&](const std::any&) {
                              bus->RegisterListener(EventID::UpdateCoin, Hears("new"));
                              bus->ClearAllListener();
                          }});
    bus->RegisterListener(EventID::UpdateCoin, Hears("old"));
    EXPECT_EQ(Post(), "old- ");
    EXPECT_EQ(Post(), "");
    bus->RegisterListener(EventID::UpdateCoin, {[](const std::any&) { throw Error("no good"); }});
    bus->RegisterListener(EventID::UpdateCoin, Hears("skipped"));
    // An exception from a listener leaves the post and keeps the later listeners from being
    // called.
    EXPECT_THROW(Post(), Error);
    EXPECT_EQ(heard, "");
}

TEST_F(Bus, ListenersEndWithTheirComponentAndWithTheScene) {
    Headless world({}, {{"One", [] {}}, {"Two", [] {}}});
    Menu& menu = Add<Menu>();
    // Registered on behalf of the menu, so destroying the menu ends it; the free listener stays
    // until the scene goes.
    EventDispatcherExtension::RegisterListener(&menu, EventID::UpdateCoin, [&](const std::any&) { heard += "menu "; });
    EventDispatcher::Instance()->RegisterListener(EventID::UpdateCoin, Hears("free"));
    EXPECT_EQ(Post(), "menu free- ");
    Destroy(&menu);
    world.Frame();
    EXPECT_EQ(Post(), "free- ");
    // A second bus is removed, and the first keeps its listeners.
    const Ref<EventDispatcher> second = Add<EventDispatcher>();
    world.Frame();
    EXPECT_FALSE(second);
    EXPECT_EQ(Post(), "free- ");
    // Its post during the scene's end must not bring up a new bus, which would show as an instance
    // or a root object in scene Two.
    Add<Leaver>();
    Scenes::Load("Two");
    world.Frame();
    EXPECT_FALSE(EventDispatcher::HasInstance());
    EXPECT_TRUE(Scenes::Active()->Roots().empty());
    EXPECT_EQ(Post(), "");
}

}  // namespace game
