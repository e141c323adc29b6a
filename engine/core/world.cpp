/*
 * Runs the life of scene objects and their components, from OnCreate to deletion, and the order of
 * a frame. BringToLife creates and turns on components; those not yet started wait in
 * awaitingStart until RunStarts puts them on the call lists that Frame walks. Destroy only marks
 * an object and takes it off those lists; RemoveDying makes the last callbacks and deletes at the
 * end of a step or frame. The lists are shared by the whole program, and only the posted calls
 * have a lock, so all else belongs to the main thread.
 */
#include "engine/core/world.h"

#include <algorithm>
#include <mutex>

#include "engine/core/component.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"

namespace engine {

namespace {

// Components that get one of the calls of every step or frame, in call order. It may change while it is walked: who
// leaves is skipped at once, who joins is called from the next walk on.
class CallList {
public:
    explicit CallList(ComponentCall callback) : _callback(callback) {}

    void Join(Component& component) {
        if (component.GetType().Overrides(_callback)) _joining.push_back(EntryFor(component));
    }
    // Leaves a gap instead of erasing, so the index of a running Walk stays right. The gap keeps
    // its order and id, so the binary search still works.
    void Leave(Component& component) {
        if (!component.GetType().Overrides(_callback)) return;
        const Entry entry = EntryFor(component);
        std::erase_if(_joining, [&](const Entry& other) { return other.component == &component; });
        const auto found = std::lower_bound(_entries.begin(), _entries.end(), entry);
        if (found == _entries.end() || found->component != &component) return;
        found->component = nullptr;
        _hasGaps = true;
    }
    template <class Call>
    void Walk(Call&& call) {
        // This moves entries, so a call made by Walk must not walk the same list again.
        Tidy();
        for (size_t i = 0; i < _entries.size(); ++i)  // nothing joins or moves while it is walked
            if (Component* const component = _entries[i].component) Guarded(component, [&] { call(*component); });
    }
    void Clear() {
        _entries.clear();
        _joining.clear();
        _hasGaps = false;
    }

private:
    struct Entry {
        int order;
        int64_t id;
        Component* component;
        // Lower order first, then lower id: order 0 with id 9 comes before order 5 with id 2.
        bool operator<(const Entry& o) const { return order != o.order ? order < o.order : id < o.id; }
    };
    static Entry EntryFor(Component& component) { return {component.GetType().Order(), component.Id(), &component}; }

    void Tidy() {
        // Gaps go before the merge: one who left and joined again has a gap with the same order
        // and id, and Leave would find that gap instead of the living entry.
        if (_hasGaps) std::erase_if(_entries, [](const Entry& entry) { return !entry.component; });
        _hasGaps = false;
        if (_joining.empty()) return;
        std::sort(_joining.begin(), _joining.end());
        // Where the sorted newcomers begin, as an index because the insert may move the storage.
        // Ids 2, 7 and a newcomer 4 of the same order merge to 2, 4, 7.
        const auto middle = static_cast<std::ptrdiff_t>(_entries.size());
        _entries.insert(_entries.end(), _joining.begin(), _joining.end());
        std::inplace_merge(_entries.begin(), _entries.begin() + middle, _entries.end());
        _joining.clear();
    }

    ComponentCall _callback;
    std::vector<Entry> _entries, _joining;
    bool _hasGaps = false;
};

CallList physicsSteps(ComponentCall::PhysicsStep), frames(ComponentCall::Frame), afterFrames(ComponentCall::AfterFrame),
    appPauses(ComponentCall::AppPause), appQuits(ComponentCall::AppQuit);
// Join and Leave go to all five; each list passes over classes that do not override its callback.
CallList* const callLists[] = {&physicsSteps, &frames, &afterFrames, &appPauses, &appQuits};

// Turned on but never started. One that is turned off meanwhile becomes null here.
std::vector<Component*> awaitingStart;
std::vector<Ref<Object>> dying;  // asked for since the last removal
struct DelayedEnd {
    double at;
    Ref<Object> object;
};
std::vector<DelayedEnd> delayedEnds;

std::mutex postedMutex;
std::vector<std::function<void()>> posted;

World* current = nullptr;
bool quitting = false;
// Like quitting, it stays true after the world has gone, until the next one is made.
bool takingDown = false;

// Says nothing about equal orders, so a stable sort keeps those as they were gathered, parents
// before children.
bool InCallOrder(const Component* a, const Component* b) {
    return a->GetType().Order() < b->GetType().Order();
}

// What is switched on and off a lot shall cost no memory: the list keeps its room for the next use. A callback may
// switch others while it is walked; those have a list of their own.
class SwitchedComponents : public std::vector<Component*> {
public:
    SwitchedComponents() {
        if (spare.empty()) return;
        swap(spare.back());
        spare.pop_back();
    }
    ~SwitchedComponents() {
        // Clearing keeps the room, which then moves to the spare lists. Callbacks nested two deep
        // leave two spares.
        clear();
        spare.push_back(std::move(*this));
    }
    SwitchedComponents(const SwitchedComponents&) = delete;
    SwitchedComponents& operator=(const SwitchedComponents&) = delete;

private:
    inline static std::vector<std::vector<Component*>> spare;
};

// Takes sleeping objects too, as their components may have been created and are still owed
// OnDestroy.
void Gather(const SceneObject& root, std::vector<Component*>& components) {
    components.insert(components.end(), root.Components().begin(), root.Components().end());
    for (const SceneObject* const child : root.Children()) Gather(*child, components);
}

}  // namespace

// Throws the current exception again to learn its kind, so it may only be called while one is
// being handled.
void LogFailure(const Object* context) {
    try {
        throw;
    } catch (const std::exception& error) {
        Log::Error(error.what(), context);
    } catch (...) {
        Log::Error("Something was thrown that is no exception", context);
    }
}

// May be called from any thread. The call runs once, in a later Frame, in the order of posting.
void PostToMainThread(std::function<void()> call) {
    const std::lock_guard lock(postedMutex);
    posted.push_back(std::move(call));
}

// ---- coming to life and going to sleep

void World::BringToLife(std::span<SceneObject* const> roots) {
    // Flags are set and components collected before any callback runs, since callbacks may change
    // the tree. The pointers hold meanwhile, because Destroy only marks. Every OnCreate comes
    // before the first OnEnable of the group.
    SwitchedComponents components;
    const auto wake = [&](const auto& self, SceneObject& object) -> void {
        // Goes from the top down, because a child reads its parent's new flag.
        object._activeInHierarchy = object._active && (!object._parent || object._parent->_activeInHierarchy);
        if (!object._activeInHierarchy) return;
        components.insert(components.end(), object._components.begin(), object._components.end());
        for (SceneObject* const child : object._children) self(self, *child);
    };
    for (SceneObject* const root : roots)
        if (!root->_isTemplate) wake(wake, *root);
    // stable_sort may allocate, so it is left out when the order is right already.
    if (!std::is_sorted(components.begin(), components.end(), InCallOrder))
        std::stable_sort(components.begin(), components.end(), InCallOrder);
    for (Component* const component : components) CreateOnce(*component);
    // CreateOnce passes over one that an earlier OnCreate destroyed or put to sleep; that one is
    // not turned on either.
    for (Component* const component : components)
        if (component->_created) TurnOn(*component);
}

void World::BringToLife(SceneObject& root) {
    SceneObject* const one = &root;
    BringToLife(std::span(&one, 1));
}

void World::BringToLife(Component& component) {
    CreateOnce(component);
    TurnOn(component);
}

void World::CreateOnce(Component& component) {
    if (component._created || component._dying || !component._owner->_activeInHierarchy) return;
    // Set before the call, so that an OnCreate that leads back here does not run twice.
    component._created = true;
    Guarded(&component, [&] { component.OnCreate(); });
}

void World::PutToSleep(SceneObject& root) {
    SwitchedComponents components;
    const auto sleep = [&](const auto& self, SceneObject& object) -> void {
        // Nothing below an inactive object is active, so the walk can stop here.
        if (!object._activeInHierarchy) return;
        object._activeInHierarchy = false;
        components.insert(components.end(), object._components.begin(), object._components.end());
        for (SceneObject* const child : object._children) self(self, *child);
    };
    sleep(sleep, root);
    for (Component* const component : components) {
        if (component->_owner->_activeInHierarchy) continue;  // an earlier callback has woken it again
        Routines::StopAll(*component);
        TurnOff(*component);
    }
}

// Does nothing unless the component is off, enabled, not dying and active in the hierarchy, so it
// may be called again at will.
void World::TurnOn(Component& component) {
    if (component._on || !component._enabled || component._dying || !component._owner->_activeInHierarchy) return;
    component._on = true;
    if (component._started) {
        for (CallList* const list : callLists) list->Join(component);
    } else {
        awaitingStart.push_back(&component);
    }
    Guarded(&component, [&] { component.OnEnable(); });
}

void World::TurnOff(Component& component) {
    if (!component._on) return;
    component._on = false;
    // Before the callback: if OnDisable turns the component on again, a later Strike would take it
    // off the lists it has just joined.
    Strike(component);
    Guarded(&component, [&] { component.OnDisable(); });
}

void World::Strike(Component& component) {
    if (component._started) {
        for (CallList* const list : callLists) list->Leave(component);
    } else {
        std::replace(awaitingStart.begin(), awaitingStart.end(), &component, static_cast<Component*>(nullptr));
    }
}

void World::RunStarts() {
    while (!awaitingStart.empty()) {  // a start may make more
        // Nulls go last, the others by order and then id.
        std::stable_sort(awaitingStart.begin(), awaitingStart.end(), [](const Component* a, const Component* b) {
            return a && b ? (a->GetType().Order() != b->GetType().Order() ? InCallOrder(a, b) : a->Id() < b->Id())
                          : a != nullptr && b == nullptr;
        });
        std::vector<Component*> starting;
        // What a start turns on goes to the emptied list and waits for the next round, even with a
        // lower order.
        starting.swap(awaitingStart);
        for (size_t i = 0; i < starting.size(); ++i) {
            Component* const component = starting[i];
            // One that an earlier start switched off or destroyed is not started now.
            if (!component || !component->_on || component->_started || component->_dying) continue;
            // Set and joined before OnStart, because a component that turns itself off there is
            // looked for by Strike in the call lists.
            component->_started = true;
            for (CallList* const list : callLists) list->Join(*component);
            Guarded(component, [&] { component->OnStart(); });
        }
    }
}

// ---- destruction

void Destroy(Object* object) {
    // Null and what is dying already are passed over, so each object is listed only once.
    if (object && !object->IsDying()) World::MarkDying(*object);
}

// With all that is below it.
void World::Condemn(SceneObject& object) {
    object._dying = true;
    for (Component* const component : object._components) Condemn(*component);
    for (SceneObject* const child : object._children) Condemn(*child);
}

// It still works, but nobody calls it any more.
void World::Condemn(Component& component) {
    // _on stays true here, which is how EndLives knows that OnDisable is still owed.
    if (component._on && !component._dying) Strike(component);
    component._dying = true;
}

void World::MarkDying(Object& object) {
    if (SceneObject* const root = dynamic_cast<SceneObject*>(&object)) {
        root->LeaveSiblings();
        Condemn(*root);
    } else if (Component* const component = dynamic_cast<Component*>(&object)) {
        Condemn(*component);
        std::erase(component->_owner->_components, component);  // no longer found
    } else {
        object._dying = true;
    }
    dying.push_back(&object);
}

void DestroyAfter(Object* object, float seconds) {
    if (object) delayedEnds.push_back({Time::Now() + seconds, object});
}

// Every OnDisable runs before the first OnDestroy.
void World::EndLives(const std::vector<Component*>& components) {
    for (Component* const component : components) {
        Routines::StopAll(*component);
        if (!component->_on) continue;
        component->_on = false;
        Guarded(component, [&] { component->OnDisable(); });
    }
    for (Component* const component : components) {
        // Cleared first, so that RemoveDying does not pick the component again in its next round.
        component->_created = false;
        Guarded(component, [&] { component->OnDestroy(); });
    }
}

void World::RemoveDying() {
    while (!dying.empty()) {  // a destruction may ask for more
        std::vector<Ref<Object>> ending;
        ending.swap(dying);
        std::vector<Component*> components;
        // Goes round until no created component is left, since a callback may put living ones
        // below a dying object.
        do {
            components.clear();
            for (const Ref<Object>& object : ending) {
                if (SceneObject* const root = dynamic_cast<SceneObject*>(object.Get())) {
                    Condemn(*root);  // again: something may have been put below it, also by the last round's callbacks
                    Gather(*root, components);
                } else if (Component* const component = dynamic_cast<Component*>(object.Get())) {
                    components.push_back(component);
                }
            }
            // One that was never created gets no OnDestroy; it is just deleted.
            std::erase_if(components, [](const Component* component) { return !component->_created; });
            EndLives(components);
        } while (!components.empty());
        // All callbacks have run; components go first, as their object may be on the list too.
        for (const Ref<Object>& object : ending)
            if (dynamic_cast<Component*>(object.Get())) delete object.Get();
        // Components deleted above are still listed; this relies on their Ref giving null by now,
        // which delete ignores.
        for (const Ref<Object>& object : ending) delete object.Get();
    }
}

// ---- the program's life

World::World(const Program& program) : _program(program) {
    if (current) throw InvalidOperationError("There is a world already");
    quitting = takingDown = false;
    Time::Reset();
    Scenes::Reset();
    Types types;
    types.Add<SceneObject>();
    for (void (*const list)(Types&) : program.types) list(types);
    for (const auto& make : program.systems) _systems.push_back(make());
    current = this;  // last: one that could not be made is none
}

// The order matters: OnAppQuit runs while the scenes still stand, and the systems are there until
// the last OnDestroy has run. They go in reverse order of their making.
World::~World() {
    takingDown = true;
    appQuits.Walk([](Component& component) { component.OnAppQuit(); });
    for (const auto& system : _systems) Guarded(nullptr, [&] { system->Quit(); });
    Scenes::CloseAll();
    RemoveDying();
    Routines::Reset();
    delayedEnds.clear();
    for (CallList* const list : callLists) list->Clear();
    awaitingStart.clear();
    while (!_systems.empty()) _systems.pop_back();
    {
        const std::lock_guard lock(postedMutex);  // last: until now threads of the systems may have brought answers
        posted.clear();
    }
    Scenes::Reset();
    ProgramEnd::CallAll();
    current = nullptr;
}

// The flag is read before each step, so one that calls Quit keeps the rest from running.
void World::RunSteps(Program::Step::When when) {
    for (const Program::Step& step : _program.start)
        if (step.when == when && !quitting) Guarded(nullptr, step.run);
}

void World::Start() {
    // Frame calls this every time, so only the first call does anything.
    if (_started) return;
    _started = true;
    RunSteps(Program::Step::BeforeAnyScene);
    RunSteps(Program::Step::BeforeFirstScene);
    if (quitting) return;
    Scenes::CarryOut();
    RunSteps(Program::Step::AfterFirstScene);
}

void World::Frame(float realSeconds) {
    Start();
    // One turn goes through all systems before the next begins.
    const auto each = [&](auto&& turn) {
        for (const auto& system : _systems) Guarded(nullptr, [&] { turn(*system); });
    };
    Time::BeginFrame(realSeconds);
    each([](System& system) { system.ReadDevices(); });
    {
        std::vector<std::function<void()>> calls;
        {
            const std::lock_guard lock(postedMutex);
            // Taken out under the lock but run without it, so a call may post another without
            // blocking itself; that one waits for the next frame.
            calls.swap(posted);
        }
        for (const auto& call : calls) Guarded(nullptr, call);
    }
    // May run no step or several in a frame. RunStarts comes before each walk, so OnStart precedes
    // a component's first OnPhysicsStep or OnFrame.
    while (Time::BeginStep()) {
        RunStarts();
        physicsSteps.Walk([](Component& component) { component.OnPhysicsStep(); });
        each([](System& system) { system.Step(Time::Step()); });
        Routines::Resume(detail::Wait::Step);
        RemoveDying();
    }
    Time::EndSteps();

    RunStarts();
    frames.Walk([](Component& component) { component.OnFrame(); });
    Routines::Resume(detail::Wait::Frame);
    // The index stays after an erase, as the next entry moves into the place. An object that has
    // gone meanwhile reads as null, which Destroy ignores.
    for (size_t i = 0; i < delayedEnds.size();) {
        if (delayedEnds[i].at > Time::Now()) {
            ++i;
            continue;
        }
        Destroy(delayedEnds[i].object);
        delayedEnds.erase(delayedEnds.begin() + static_cast<std::ptrdiff_t>(i));
    }
    each([](System& system) { system.Tick(); });
    each([](System& system) { system.Animate(); });
    // After the systems' Tick and Animate and before their Layout and Draw, so what OnAfterFrame
    // changes still counts in this frame.
    afterFrames.Walk([](Component& component) { component.OnAfterFrame(); });
    each([](System& system) { system.Layout(); });
    each([](System& system) { system.Sound(); });
    each([](System& system) { system.Draw(); });
    each([](System& system) { system.AfterDraw(); });
    Routines::Resume(detail::Wait::FrameEnd);
    // Before the scene changes, so they do not meet objects that are marked as dying.
    RemoveDying();
    Scenes::CarryOut();
}

void World::SetPaused(bool paused) {
    appPauses.Walk([paused](Component& component) { component.OnAppPause(paused); });
    if (!current) return;
    for (const auto& system : current->_systems) Guarded(nullptr, [&] { system->Pause(paused); });
}

// Only sets the flag; the frame that is running goes on to its end.
void World::Quit() {
    quitting = true;
}
bool World::IsQuitting() {
    // Also true while the world is taken down without Quit having been called.
    return quitting || takingDown;
}

}  // namespace engine
