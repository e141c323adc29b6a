// The scenes that exist, the open ones, and the switch between them, which waits for the end of the frame.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/scene_object.h"

namespace engine {

// An open scene.
class Scene final : public Object {
public:
    std::string Name() const override { return _name; }
    int Index() const { return _index; }
    Members<SceneObject> Roots() const { return Members(_roots); }

private:
    friend class SceneObject;
    friend class Scenes;
    friend class World;
    Scene(std::string name, int index) : _name(std::move(name)), _index(index) {}

    std::string _name;
    int _index;
    std::vector<SceneObject*> _roots;
};

// A scene that can be opened: its name, and what fills it.
struct SceneSource {
    std::string name;
    std::function<void()> fill;  // makes the objects; they land in the new scene
};

// Tells of a load in the background. The old scene goes on until the new one may appear.
struct SceneLoad {
    bool mayAppear = true;
    bool isDone = false;
    float progress = 0;
};

class Scenes {
public:
    static void SetList(std::vector<SceneSource> scenes);  // by build index
    static const std::vector<SceneSource>& List();
    static int IndexOf(const std::string& name);  // -1 when there is none

    // All of these throw for a scene that does not exist. The last load asked for in a frame wins.
    static void Load(int index);
    static void Load(const std::string& name);
    static std::shared_ptr<SceneLoad> LoadInBackground(int index);
    static std::shared_ptr<SceneLoad> LoadBeside(int index);  // keeps the open ones

    static const std::vector<Scene*>& Open();
    static Scene* Active();
    static void SetActive(Scene& scene);  // new objects land in it
    static Scene* FindOpen(const std::string& name);
    static Scene& Survivors();  // the hidden home of what survives every switch; not among the open ones

    static Event<Scene*, Scene*>& ActiveChanged();  // from (none when it is gone), to
    static Event<Scene*>& Loaded();

    // The first or all of a type in the open scenes and among the survivors; active ones only, depth first.
    template <class T>
    static T* Find() {
        T* found = nullptr;
        EachRoot([&](const SceneObject& root) { return (found = root.GetComponentInChildren<T>()) != nullptr; });
        return found;
    }
    template <class T>
    static std::vector<T*> FindAll() {
        std::vector<T*> found;
        EachRoot([&](const SceneObject& root) { return root.CollectInChildren(found), false; });
        return found;
    }

private:
    friend class World;
    friend class SceneObject;
    template <class Call>
    static void EachRoot(Call&& call) {  // until it answers true
        for (const Scene* const scene : Open())
            for (const SceneObject* const root : scene->Roots())
                if (call(*root)) return;
        for (const SceneObject* const root : Survivors().Roots())
            if (call(*root)) return;
    }
    static Scene* ForNewObjects();  // the active one, or the survivors' while none is open
    static void Fill(int index, bool beside, SceneLoad& load);
    static void Empty(const std::vector<Scene*>& scenes);
    static void CloseOpen();
    static void CarryOut();
    static void Reset();
    static void CloseAll();
};

}  // namespace engine
