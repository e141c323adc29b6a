// The base of a configuration that exists as one asset, named like its class.
#pragma once

#include "engine/assets/assets.h"
#include "engine/core/log.h"

namespace game {

template <class T>
class ScriptableObjectSingleton : public engine::Asset {
public:
    static bool HasInstance() { return static_cast<bool>(_instance); }

    // Another asset of the class serves when none is named like it. Without any, each call logs that and answers an
    // empty reference.
    static const engine::Ref<T>& Instance() {
        if (_instance) return _instance;
        const engine::Type& type = engine::TypeOf<T>();
        _instance = engine::Assets::Find<T>(type.Name());
        if (!_instance)
            if (const std::vector<T*> all = engine::Assets::All<T>(); !all.empty()) _instance = all.front();
        if (!_instance)
            engine::Log::Error("Could not load ScriptableObjectSingleton: " + std::string(type.FullName()) +
                               " - Make sure it exists in a Resources directory.");
        return _instance;
    }

    void OnLoad() override { _instance = nullptr; }  // it is looked for anew; a derived class calls this too

private:
    inline static engine::Ref<T> _instance;
};

}  // namespace game
