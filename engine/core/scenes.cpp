/*
 * Keeps the open scenes and carries out the loads asked for. Load, LoadInBackground and LoadBeside
 * only note a request in the file-wide state; CarryOut later closes what is open, where needed,
 * and lets Fill make the new scene, so the caller's scene still stands when the call returns. Fill
 * makes its scene the active one first, because ForNewObjects names the active scene as the home
 * of new objects. CloseAll has to come before Reset, which deletes scenes but not the objects in
 * them.
 */
#include "engine/core/scenes.h"

#include <algorithm>
#include <optional>

#include "engine/core/component.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/core/world.h"

namespace engine {

namespace {
struct Request {
    int index;
    // Shared with the caller, who may hold the scene back through mayAppear or drop the handle;
    // the request keeps it alive either way.
    std::shared_ptr<SceneLoad> load = std::make_shared<SceneLoad>();
};
struct State {
    std::vector<SceneSource> sources;
    std::vector<Scene*> open;
    Scene* active = nullptr;
    Scene* survivors = nullptr;
    std::optional<Request> next;  // replaces all open scenes
    std::vector<Request> beside;
    Event<Scene*, Scene*> activeChanged;
    Event<Scene*> loaded;
};
State state;

void Check(int index) {
    if (index < 0 || index >= static_cast<int>(state.sources.size()))
        throw ArgumentError("There is no scene with build index " + std::to_string(index), "index");
}
}  // namespace

void Scenes::SetList(std::vector<SceneSource> scenes) {
    state.sources = std::move(scenes);
}
const std::vector<SceneSource>& Scenes::List() {
    return state.sources;
}

int Scenes::IndexOf(const std::string& name) {
    for (size_t i = 0; i < state.sources.size(); ++i)
        if (state.sources[i].name == name) return static_cast<int>(i);
    return -1;
}

void Scenes::Load(int index) {
    Check(index);
    state.next = Request{index};
}

void Scenes::Load(const std::string& name) {
    const int index = IndexOf(name);
    if (index < 0) throw ArgumentError("There is no scene called \"" + name + "\"", "name");
    Load(index);
}

std::shared_ptr<SceneLoad> Scenes::LoadInBackground(int index) {
    Load(index);
    return state.next->load;
}

std::shared_ptr<SceneLoad> Scenes::LoadBeside(int index) {
    Check(index);
    state.beside.push_back({index});
    return state.beside.back().load;
}

const std::vector<Scene*>& Scenes::Open() {
    return state.open;
}
Scene* Scenes::Active() {
    return state.active;
}

void Scenes::SetActive(Scene& scene) {
    if (std::find(state.open.begin(), state.open.end(), &scene) == state.open.end())
        throw ArgumentError("The scene \"" + scene.Name() + "\" is not open", "scene");
    if (state.active == &scene) return;
    // Switched before the event, so that a listener asking for Active gets the new scene.
    Scene* const from = std::exchange(state.active, &scene);
    state.activeChanged.Raise(from, &scene);
}

Scene* Scenes::FindOpen(const std::string& name) {
    for (Scene* const scene : state.open)
        if (scene->_name == name) return scene;
    return nullptr;
}

Scene& Scenes::Survivors() {
    // Made at first use and kept out of the open list, so CloseOpen passes it by.
    if (!state.survivors) state.survivors = new Scene("Survivors", -1);
    return *state.survivors;
}

Event<Scene*, Scene*>& Scenes::ActiveChanged() {
    return state.activeChanged;
}
Event<Scene*>& Scenes::Loaded() {
    return state.loaded;
}

Scene* Scenes::ForNewObjects() {
    return state.active ? state.active : &Survivors();
}

// What a destruction callback still makes lands in the old scene and goes with it, if need be several times over.
void Scenes::Empty(const std::vector<Scene*>& scenes) {
    const auto isEmpty = [](const Scene* scene) { return scene->_roots.empty(); };
    for (int round = 0; round < 10 && !std::all_of(scenes.begin(), scenes.end(), isEmpty); ++round) {
        // A list of its own, since callbacks may add roots while it is walked.
        std::vector<SceneObject*> roots;
        for (const Scene* const scene : scenes) roots.insert(roots.end(), scene->_roots.begin(), scene->_roots.end());
        for (SceneObject* const root : roots) World::PutToSleep(*root);  // all, before the first is destroyed
        for (SceneObject* const root : roots) Destroy(root);
        World::RemoveDying();
    }
}

void Scenes::CloseOpen() {
    // Emptied while still open and active, so that what the callbacks make lands here and is
    // caught by the next round.
    Empty(state.open);
    state.active = nullptr;
    for (const Scene* const scene : std::exchange(state.open, {})) delete scene;
}

void Scenes::Fill(int index, bool beside, SceneLoad& load) {
    const SceneSource& source = state.sources[static_cast<size_t>(index)];
    Scene* const scene = new Scene(source.name, index);
    state.open.push_back(scene);
    // For a scene beside others this lasts only while it is filled, and no change is announced; if
    // none was active before, it stays.
    Scene* const before = std::exchange(state.active, scene);
    if (!beside) {
        Time::SceneLoaded();
        Guarded(nullptr, [&] { state.activeChanged.Raise(nullptr, scene); });
    }
    Guarded(nullptr, source.fill);
    if (beside && before) state.active = before;
    load.isDone = true;
    load.progress = 1;
    Guarded(nullptr, [&] { state.loaded.Raise(scene); });
}

void Scenes::CarryOut() {
    if (state.next && !state.next->load->mayAppear) {
        state.next->load->progress = 0.9f;
    } else if (state.next) {
        // Taken out first: a Load called from a destruction callback or from fill is a new request
        // and waits for the next CarryOut.
        const Request request = *std::exchange(state.next, std::nullopt);
        CloseOpen();
        Fill(request.index, /*beside*/ false, *request.load);
    }
    // The index moves on only past a held request, as erasing brings the next one into place. Of
    // held, A, B: A goes from place 1, B moves up to it and goes too. A LoadBeside made during
    // Fill joins the end and is met in this pass.
    for (size_t i = 0; i < state.beside.size();) {
        if (!state.beside[i].load->mayAppear) {
            state.beside[i++].load->progress = 0.9f;
            continue;
        }
        // Copied, as Fill may add to the list and move its elements.
        const Request request = state.beside[i];
        state.beside.erase(state.beside.begin() + static_cast<std::ptrdiff_t>(i));
        Fill(request.index, /*beside*/ true, *request.load);
    }
}

void Scenes::CloseAll() {
    CloseOpen();
    if (state.survivors) Empty({state.survivors});
}

void Scenes::Reset() {
    for (Scene* const scene : state.open) delete scene;
    delete state.survivors;
    state = State();
}

}  // namespace engine
