// The base of settings that exist as one asset, named after what they are about: those of WorldSettings are the asset
// "World Settings".
#pragma once

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "game/foundation/extensions/string_extensions.h"
#include "game/foundation/extensions/string_utils.h"

namespace game {

template <class T>
class ProjectSettingsObject : public engine::Asset {
public:
    static const std::string& CATEGORY_NAME() {
        static const std::string name = StringExtensions::Trim(
            StringExtensions::RemoveFromEnd(StringUtils::Titelize(engine::TypeOf<T>().Name()), "Settings"), ' ');
        return name;
    }
    static const std::string& ASSET_PATH() {
        static const std::string path = "Assets/Resources/" + CATEGORY_NAME() + " Settings.asset";
        return path;
    }

    // Without the asset, each call logs that and answers an empty reference.
    static const engine::Ref<T>& Instance() {
        if (!_instance) _instance = engine::Assets::Find<T>(CATEGORY_NAME() + " Settings");
        if (!_instance)
            engine::Log::Error("Settings asset for " + std::string(engine::TypeOf<T>().Name()) +
                               " not found at: " + ASSET_PATH());
        return _instance;
    }

    void OnLoad() override { _instance = nullptr; }  // it is looked for anew; a derived class calls this too

private:
    inline static engine::Ref<T> _instance;
};

}  // namespace game
