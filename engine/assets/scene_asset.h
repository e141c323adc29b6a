// Scenes made of data alone: objects that are there when the scene opens.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/scenes.h"

namespace engine {

class SceneAsset final : public Asset {
    DESIGNED(SceneAsset)
public:
    void Fill() const;  // copies its objects into the active scene; all are there before the first comes to life

private:
    friend class AssetLoader;
    friend class ObjectBuilder;
    std::vector<SceneObject*> _objects;    // to be copied
    mutable std::function<void()> _build;  // makes them, at the first use
};

// Which scenes the program has. The place in the list is the build index.
class SceneList : public Asset {
    DESIGNED(SceneList, scenes)
public:
    std::vector<Ref<SceneAsset>> scenes;

    void OnLoad() override;
    std::vector<SceneSource> Sources() const;
};

}  // namespace engine
