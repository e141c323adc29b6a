// The event bus: menus tell each other that shared data changed, without knowing each other.
//
//   EventDispatcherExtension::RegisterListener(this, EventID::UpdateCoin, [this](const std::any&) { ShowCoins(); });
//   EventDispatcherExtension::PostEvent(this, EventID::UpdateCoin);
//
// The bus goes with its scene, and all listeners with it: whoever survives a scene switch registers again after it.
#pragma once

#include <any>
#include <map>

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "game/foundation/event_id.h"

namespace game {
inline namespace ObserverPattern {

class EventDispatcher : public engine::Component {
public:
    using Listener = engine::Callback<const std::any&>;

    // Made by the first use in a scene; empty only while the program ends.
    static const engine::Ref<EventDispatcher>& Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static EventDispatcher* Find() { return s_instance.Get(); }  // or none

    // One that is registered twice is called twice. One with an owner is passed over once that is destroyed.
    void RegisterListener(EventID eventID, Listener callback);
    void RemoveListener(EventID eventID, const Listener& callback);  // the last equal one

    // Calls those registered now, in order, before it returns. An error of one leaves it and skips the rest.
    void PostEvent(EventID eventID, const std::any& param = {});
    void ClearAllListener() { _listeners.clear(); }

    void OnCreate() override;
    void OnDestroy() override;

private:
    inline static engine::Ref<EventDispatcher> s_instance;
    std::map<EventID, engine::Event<const std::any&>> _listeners;
};

// The same from any component.
namespace EventDispatcherExtension {
void RegisterListener(engine::Component* listener, EventID eventID, std::function<void(const std::any&)> callback);
void PostEvent(engine::Component* sender, EventID eventID, const std::any& param = {});
}  // namespace EventDispatcherExtension

}  // namespace ObserverPattern
}  // namespace game
