// A scene by its name, as designers give it to doors, buttons and transitions.
#pragma once

#include "engine/core/designed.h"
#include "engine/core/scenes.h"

namespace game {

enum class SceneLoadMode { Single, Additive };  // in place of the open scenes, or beside them

class SceneReference {
    DESIGNED(SceneReference, _sceneName)
public:
    SceneReference() = default;
    explicit SceneReference(std::string sceneName) : _sceneName(std::move(sceneName)) {}

    bool IsValid() const { return !_sceneName.empty(); }
    const std::string& SceneName() const { return _sceneName; }

    // Whatever the mode, in place of the open scenes. For a name without a scene the first one, which knows what to do.
    void Load(SceneLoadMode mode = SceneLoadMode::Single) const;
    std::shared_ptr<engine::SceneLoad> LoadAsync(
        SceneLoadMode mode = SceneLoadMode::Single) const;  // opens the named one
    bool SetAsActiveScene() const;                          // false when it is not open
    bool IsLoaded() const;

private:
    std::string _sceneName;
};

}  // namespace game
