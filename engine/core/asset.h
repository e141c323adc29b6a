// Designer data that code shares and reads: found by name, alive for as long as the program.
#pragma once

#include <functional>
#include <utility>

#include "engine/core/designed.h"
#include "engine/core/scene_object.h"

namespace engine {

class Asset : public Object {
    DESIGNED(Asset)
public:
    std::string Name() const override { return _name; }
    const std::string& GetName() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }

    // Once all assets are loaded and linked; again whenever the program starts anew (each test does). What an asset
    // keeps between uses is put back to its beginnings here.
    virtual void OnLoad() {}

private:
    std::string _name;
};

// A scene object with all that belongs to it, kept to be copied. What data describes is made at its first use: there
// are far more templates than one run of the program needs.
class Template final : public Asset {
public:
    Template() = default;
    explicit Template(SceneObject& root) : _root(&root) { SetName(root.GetName()); }
    ~Template() override { delete static_cast<Object*>(_root); }  // only the engine may end a scene object

    SceneObject& Root() const {
        if (!_root) std::exchange(_build, nullptr)();
        return *_root;
    }
    SceneObject& Copy(SceneObject* parent = nullptr) const { return Root().Copy(parent); }
    SceneObject& Copy(const Placement& placement) const { return Root().Copy(placement); }

private:
    friend class AssetLoader;  // engine/assets
    friend class ObjectBuilder;
    SceneObject* _root = nullptr;
    mutable std::function<void()> _build;  // sets _root
};

}  // namespace engine
