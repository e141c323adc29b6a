// Builds the objects of templates and scenes from their records: first all objects and components, then the fields,
// which may refer to any of them. For this folder only.
#pragma once

#include <vector>

#include "engine/core/asset.h"
#include "engine/core/data.h"

namespace engine {

class AssetLoader;
class SceneAsset;

class ObjectBuilder final : public DataReader {
public:
    explicit ObjectBuilder(AssetLoader& loader) : _loader(loader) {}

    void Fill(Template& made, const DataNode& node);
    void Fill(SceneAsset& scene, const DataNode& node);

private:
    struct Unread {
        Component* component;
        const DataNode* node;
    };

    void Complain(const DataNode& about, const std::string& what) override;
    Asset* FindAsset(const DataNode& node, const Type& type) override;
    SceneObject* FindObject(std::string_view path) override;
    int FindLayer(std::string_view name) override;

    SceneObject& Build(const DataNode& node, const std::string& name);  // an empty name: its base's
    void Shape(SceneObject& object, const DataNode& node);
    bool IsToGo(const DataNode& node);  // "remove": true
    void ShapeComponents(SceneObject& object, const DataNode& components);
    void ShapeChildren(SceneObject& parent, const DataNode& children);
    void ReadFields();

    AssetLoader& _loader;
    std::vector<SceneObject*> _roots;
    const Component* _reading = nullptr;
    std::vector<Unread> _unread;
};

}  // namespace engine
