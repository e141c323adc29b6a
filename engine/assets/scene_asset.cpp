#include "engine/assets/scene_asset.h"

namespace engine {

void SceneAsset::Fill() const {
    SceneObject::CopyTogether(std::vector<const SceneObject*>(_objects.begin(), _objects.end()));
}

std::vector<SceneSource> SceneList::Sources() const {
    std::vector<SceneSource> sources;
    for (const Ref<SceneAsset>& scene : scenes) sources.push_back({scene->GetName(), [scene] { scene->Fill(); }});
    return sources;
}

}  // namespace engine
