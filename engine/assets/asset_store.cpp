/*
 * Keeps assets in the order of adding, beside an index from each name to the places in that list.
 * Add appends to both, and Find walks the index backwards, so that a later asset hides an earlier
 * one of its name. Forget cuts the list back to an earlier count, which works because the places
 * under a name only rise. One store at a time is the current one for the whole process.
 */
#include "engine/assets/asset_store.h"

#include <deque>

namespace engine {

// Nothing here is ever destroyed: references to assets may outlive everything else.
AssetStore& AssetStore::Make() {
    // A deque, since adding another store at its end leaves references to the earlier ones valid.
    static std::deque<AssetStore>& stores = *new std::deque<AssetStore>;
    return stores.emplace_back();
}
static AssetStore*& CurrentStore() {
    static AssetStore* current = &AssetStore::Make();
    return current;
}
AssetStore& AssetStore::Current() {
    return *CurrentStore();
}
void AssetStore::SetCurrent(AssetStore& store) {
    CurrentStore() = &store;
}
void AssetStore::Keep(Asset& asset) {
    static std::vector<Asset*>& kept = *new std::vector<Asset*>;
    kept.push_back(&asset);
}

void AssetStore::Add(Asset& asset, std::string path) {
    // Taken before the push below, the size is the place that this asset is about to get. Its name
    // must not change while it is listed: Forget looks it up again by that name.
    _byName[asset.GetName()].push_back(_assets.size());
    _assets.push_back({&asset, std::move(path)});
}

bool AssetStore::IsMeant(std::string_view path, std::string_view name) {
    // The letter before the match must be a slash: "combat/punch_1" means "sounds/combat/punch_1",
    // but not "sounds/mycombat/punch_1".
    return path.ends_with(name) && (path.size() == name.size() || path[path.size() - name.size() - 1] == '/');
}

// Without a slash, rfind gives npos, and npos + 1 is 0: both keys are then the whole name.
size_t AssetStore::Find(const Type& type, std::string_view name, size_t end) const {
    // A name of its own may have a slash too; else what is before the last one are folders.
    for (const std::string_view key : {name, name.substr(name.rfind('/') + 1)}) {
        const auto found = _byName.find(key);
        if (found == _byName.end()) continue;
        for (auto index = found->second.rbegin(); index != found->second.rend(); ++index)
            if (*index < end && type.PartIn(At(*index)) && IsMeant(_assets[*index].path, name)) return *index;
    }
    return None;
}

std::vector<std::string> AssetStore::CallOnLoad(size_t from, size_t fromPart) const {
    std::vector<std::string> problems;
    const auto call = [&](Asset& asset) {
        try {
            asset.OnLoad();
        } catch (const std::exception& error) {
            problems.push_back(std::string(asset.GetType().Name()) + " \"" + asset.GetName() + "\": " + error.what());
        }
    };
    // The size is read anew at each step, so assets that an OnLoad adds to this store get their
    // call too.
    for (size_t i = from; i < _assets.size(); ++i) call(At(i));
    for (size_t i = fromPart; i < _parts.size(); ++i) call(*_parts[i]);
    return problems;
}

void AssetStore::Forget(size_t from) {
    for (; _assets.size() > from; _assets.pop_back()) {
        _byName[_assets.back().asset->GetName()].pop_back();
        Keep(*_assets.back().asset);
    }
}

}  // namespace engine
