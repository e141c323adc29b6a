// A machine that is in one state of an enumeration, and calls what its host does in each:
//
//   class Guard : public FSMBehaviour<GuardState> {
//       STATE_METHODS(Guard, IdleEnter, IdleUpdate, ChaseUpdate, ChaseExit)
//       void IdleUpdate();              // once a frame while the state is Idle
//       engine::Routine ChaseUpdate();  // or a routine, made anew at each entry
//   };
//
// A method belongs to a state by its name: the state's, then Enter, Exit or Update, with or without "_" between them.
#pragma once

#include <functional>
#include <map>

#include "engine/core/component.h"
#include "engine/core/designed.h"
#include "engine/core/routine.h"

#define GAME_STATE_METHOD(Host, name) methods.Add(#name, this, &Host::name);
#define STATE_METHODS(Host, ...)                                     \
public:                                                              \
    void ListStateMethods(game::StateMethodList& methods) override { \
        ENGINE_EACH(GAME_STATE_METHOD, Host, __VA_ARGS__)            \
    }

namespace game {

using StateCallback = std::function<void()>;
using StateUpdateRoutine = std::function<engine::Routine()>;

class StateMethodList {
public:
    template <class Host>
    void Add(std::string_view name, Host* host, void (Host::*method)()) {
        _callbacks.push_back({std::string(name), [host, method] { (host->*method)(); }});
    }
    template <class Host>
    void Add(std::string_view name, Host* host, engine::Routine (Host::*method)()) {
        _routines.push_back({std::string(name), [host, method] { return (host->*method)(); }});
    }
    // Of a state, the first in the order of the list; none when there is none.
    StateCallback FindCallback(const std::string& state, const std::string& kind) const {
        return Find(_callbacks, state, kind);
    }
    StateUpdateRoutine FindRoutine(const std::string& state) const { return Find(_routines, state, "Update"); }

private:
    template <class Call>
    using Named = std::vector<std::pair<std::string, Call>>;
    template <class Call>
    static Call Find(const Named<Call>& methods, const std::string& state, const std::string& kind) {
        for (const auto& [name, call] : methods)
            if (name == state + kind || name == state + "_" + kind) return call;
        return nullptr;
    }

    Named<StateCallback> _callbacks;
    Named<StateUpdateRoutine> _routines;
};

// A host whose methods can be found by name.
class StateMethodHost {
public:
    virtual void ListStateMethods(StateMethodList&) {}

protected:
    ~StateMethodHost() = default;
};

template <class T>
class FSM {
public:
    FSM(engine::Component& component, bool autoRegister, bool autoStart)
        : FSM(component, T(), autoRegister, autoStart) {}
    FSM(engine::Component& component, T initialState, bool autoRegister, bool autoStart)
        : _component(component), _currentState(initialState) {
        if (autoRegister) AutoRegister();
        if (autoStart) Start();
    }
    ~FSM() { Stop(); }
    FSM(const FSM&) = delete;
    FSM& operator=(const FSM&) = delete;

    T State() const { return _currentState; }
    void SetState(T state) { ChangeState(state); }
    T PreviousState() const { return _previousState; }
    bool IsStarted() const { return _started; }
    bool IsPaused() const { return _paused; }
    int NumRegisteredStates() const { return static_cast<int>(_states.size()); }

    // Calls the old state's exit and the new one's enter; both see the new state already. A change made while it is
    // paused still gives the old state one more update afterwards.
    void ChangeState(T newState) {
        if (newState == _currentState) return;
        _previousState = std::exchange(_currentState, newState);
        Call(_previousState, &StateMethods::onStateExit);
        Call(_currentState, &StateMethods::onStateEnter);
    }

    void Pause() { _paused = true; }
    void UnPause() { _paused = false; }
    // Each start enters the state anew; a stop does not leave it. When the host is switched off, its routines may have
    // ended already: stop the machine too, or it cannot be started again.
    void Start() {
        if (_started) return;
        _started = true;
        Call(_currentState, &StateMethods::onStateEnter);
        engine::RoutineHandle routine = _component->StartRoutine(UpdateRoutine());
        if (_started && !_updateRoutine.IsRunning())
            _updateRoutine = routine;
        else
            routine.Stop();  // the first update stopped the machine already, and may have started it anew
    }
    void Stop() {
        if (!_started) return;
        _started = false;
        std::exchange(_updateRoutine, {}).Stop();
    }

    // In place of what the state had: a method for each frame or a routine, or nullptr. What is served at the moment
    // goes on until the state changes.
    template <class Update>
    void RegisterState(T state, Update onUpdate, StateCallback onStateEnterMethod = nullptr,
                       StateCallback onStateExitMethod = nullptr) {
        StateMethods methods;
        if constexpr (std::is_convertible_v<Update, StateUpdateRoutine> && !std::is_null_pointer_v<Update>)
            methods.onStateUpdateRoutine = std::move(onUpdate);
        else
            methods.onStateUpdate = std::move(onUpdate);
        methods.onStateEnter = std::move(onStateEnterMethod);
        methods.onStateExit = std::move(onStateExitMethod);
        _states[state] = std::move(methods);
    }
    void DeregisterState(T state) { _states.erase(state); }
    bool IsStateRegistered(T state) const { return _states.contains(state); }

private:
    struct StateMethods {
        StateCallback onStateUpdate;
        StateUpdateRoutine onStateUpdateRoutine;
        StateCallback onStateEnter, onStateExit;
    };

    void Call(T state, StateCallback StateMethods::*callback) {
        const auto found = _states.find(state);
        if (found == _states.end()) return;
        if (const StateCallback call = found->second.*callback) call();  // a copy: it may register anew
    }

    void AutoRegister() {
        StateMethodList methods;
        if (StateMethodHost* const host = engine::Type::Cast<StateMethodHost>(&*_component))
            host->ListStateMethods(methods);
        for (const engine::EnumName<T>& known : engine::EnumNames<T>()) {
            const std::string name(known.name);
            const StateCallback enter = methods.FindCallback(name, "Enter"), exit = methods.FindCallback(name, "Exit");
            if (const StateUpdateRoutine routine = methods.FindRoutine(name))
                RegisterState(known.value, routine, enter, exit);
            else
                RegisterState(known.value, methods.FindCallback(name, "Update"), enter, exit);
        }
    }

    engine::Routine UpdateRoutine() {
        while (_started) {
            const T served = _currentState;
            const auto found = _states.find(served);
            const StateMethods methods = found == _states.end() ? StateMethods() : found->second;
            if (methods.onStateUpdateRoutine) {
                engine::Routine routine = methods.onStateUpdateRoutine();
                do {
                    while (_paused) co_await engine::NextFrame();
                    do co_await engine::NextFrame();
                    while (routine.IsWaiting());
                } while (routine.MoveNext() && _currentState == served);
            } else if (methods.onStateUpdate) {
                while (_currentState == served) {
                    while (_paused) co_await engine::NextFrame();
                    methods.onStateUpdate();
                    co_await engine::NextFrame();
                }
            } else {
                co_await engine::NextFrame();
            }
        }
    }

    std::map<T, StateMethods> _states;
    engine::Ref<engine::Component> _component;
    bool _started = false;
    bool _paused = false;
    T _currentState;
    T _previousState{};
    engine::RoutineHandle _updateRoutine;
};

// A component with a machine of its own, which runs while the component is enabled.
template <class T>
class FSMBehaviour : public engine::Component, public StateMethodHost {
public:
    T State() { return Machine().State(); }
    void SetState(T state) { Machine().ChangeState(state); }
    T PreviousState() { return Machine().PreviousState(); }
    void ChangeState(T newState) { Machine().ChangeState(newState); }

    void OnEnable() override { Machine().Start(); }
    void OnDisable() override { Machine().Stop(); }

private:
    FSM<T>& Machine() {
        if (!_fsm) _fsm = std::make_unique<FSM<T>>(*this, /*autoRegister*/ true, /*autoStart*/ false);
        return *_fsm;
    }
    std::unique_ptr<FSM<T>> _fsm;
};

}  // namespace game
