/*
 * Keeps a shared event bus and carries each posted event to the listeners registered under its id.
 * Instance makes the bus on demand, OnCreate settles which component holds the shared reference,
 * and OnDestroy gives it up so that a later call can make another. The extension functions go
 * through Instance and do nothing when it is empty.
 */
#include "game/foundation/event_dispatcher.h"

#include "engine/core/world.h"

namespace game {
inline namespace ObserverPattern {

const engine::Ref<EventDispatcher>& EventDispatcher::Instance() {
    if (!s_instance && !engine::World::IsQuitting()) {
        engine::SceneObject& object = engine::SceneObject::Create();
        s_instance = object.AddComponent<EventDispatcher>();
        object.SetName("Singleton - EventDispatcher");
    }
    return s_instance;
}

void EventDispatcher::RegisterListener(EventID eventID, Listener callback) {
    _listeners[eventID].Add(std::move(callback));
}

void EventDispatcher::RemoveListener(EventID eventID, const Listener& callback) {
    // Unlike the [] of RegisterListener, find adds no empty entry for an event without listeners.
    const auto found = _listeners.find(eventID);
    if (found != _listeners.end()) found->second.Remove(callback);
}

void EventDispatcher::PostEvent(EventID eventID, const std::any& param) {
    const auto found = _listeners.find(eventID);
    if (found == _listeners.end()) return;
    const engine::Event<const std::any&> listeners = found->second;  // a listener may clear the bus
    listeners.Raise(param);
}

void EventDispatcher::OnCreate() {
    if (!s_instance)
        s_instance = this;
    else if (s_instance != this)
        engine::Destroy(&Owner());
}

void EventDispatcher::OnDestroy() {
    // A surplus bus, which OnCreate sends to destruction, must not take the shared reference from
    // the one in use.
    if (s_instance != this) return;
    ClearAllListener();
    s_instance = nullptr;
}

void EventDispatcherExtension::RegisterListener(engine::Component* listener, EventID eventID,
                                                std::function<void(const std::any&)> callback) {
    if (const auto& bus = EventDispatcher::Instance()) bus->RegisterListener(eventID, {listener, std::move(callback)});
}

void EventDispatcherExtension::PostEvent(engine::Component*, EventID eventID, const std::any& param) {
    if (const auto& bus = EventDispatcher::Instance()) bus->PostEvent(eventID, param);
}

}  // namespace ObserverPattern
}  // namespace game
