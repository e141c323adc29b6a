/*
 * Prepares a scene's objects at first use, copies them together on every Fill, and turns the list
 * of scenes into named sources.
 */
#include "engine/assets/scene_asset.h"

#include <algorithm>

#include "engine/core/errors.h"

namespace engine {

void SceneAsset::Fill() const {
    // _build is emptied before it runs, so a later Fill only copies.
    if (_build) std::exchange(_build, nullptr)();
    SceneObject::CopyTogether(std::vector<const SceneObject*>(_objects.begin(), _objects.end()));
}

void SceneList::OnLoad() {
    // Sources uses every entry without asking for null.
    if (std::find(scenes.begin(), scenes.end(), nullptr) != scenes.end())
        throw FormatError("one of its scenes is null");
}

std::vector<SceneSource> SceneList::Sources() const {
    std::vector<SceneSource> sources;
    for (const Ref<SceneAsset>& scene : scenes) sources.push_back({scene->GetName(), [scene] { scene->Fill(); }});
    return sources;
}

}  // namespace engine
