// Where the assets are kept while the process lives. For this folder only: others ask Assets.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/asset.h"

namespace engine {

class AssetStore {
public:
    static AssetStore& Make();
    static AssetStore& Current();
    static void SetCurrent(AssetStore& store);

    // Paths have no ending, and their last parts are enough to find one: "combat/punch_1".
    void Add(Asset& asset, std::string path);
    void AddPart(Asset& asset) { _parts.push_back(&asset); }  // of another asset: neither found nor listed

    size_t Count() const { return _assets.size(); }
    Asset& At(size_t index) const { return *_assets[index].asset; }
    size_t PartCount() const { return _parts.size(); }

    static bool IsMeant(std::string_view path, std::string_view name);  // by a name that may have folders before it
    static constexpr size_t None = static_cast<size_t>(-1);
    size_t Find(const Type& type, std::string_view name, size_t end = None) const;  // the last one before `end`

    std::vector<std::string> CallOnLoad(size_t from = 0, size_t fromPart = 0) const;  // what went wrong

    // The later added ones are no longer found. They live on for those who hold them.
    void Forget(size_t from);
    static void Keep(Asset& asset);

private:
    struct Kept {
        Asset* asset;
        std::string path;
    };
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    std::vector<Kept> _assets;
    std::vector<Asset*> _parts;
    std::unordered_map<std::string, std::vector<size_t>, Hash, std::equal_to<>> _byName;
};

}  // namespace engine
