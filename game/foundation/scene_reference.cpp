/*
 * Looks the stored name up anew when asked, so no index or scene pointer is kept here that could
 * go stale as scenes open and close.
 */
#include "game/foundation/scene_reference.h"

#include "engine/core/errors.h"

namespace game {

void SceneReference::Load(SceneLoadMode) const {
    // An index below 0, which LoadAsync takes as no such scene, is raised to 0: -1 opens scene 0.
    engine::Scenes::Load(std::max(0, engine::Scenes::IndexOf(_sceneName)));
}

std::shared_ptr<engine::SceneLoad> SceneReference::LoadAsync(SceneLoadMode mode) const {
    const int index = engine::Scenes::IndexOf(_sceneName);
    if (index < 0) throw engine::ArgumentError("There is no scene called \"" + _sceneName + "\"");
    return mode == SceneLoadMode::Single ? engine::Scenes::LoadInBackground(index) : engine::Scenes::LoadBeside(index);
}

bool SceneReference::SetAsActiveScene() const {
    engine::Scene* const scene = IsValid() ? engine::Scenes::FindOpen(_sceneName) : nullptr;
    if (scene) engine::Scenes::SetActive(*scene);
    return scene != nullptr;
}

bool SceneReference::IsLoaded() const {
    return engine::Scenes::FindOpen(_sceneName) != nullptr;
}

}  // namespace game
