/*
 * Loads folders of assets and answers searches in the store that is current. Each folder gets a
 * store and a loader of its own, which stay for the whole process once loading has succeeded,
 * because templates and scenes are built from the loader later. LoadFolder makes such a store
 * current, and the searches by name or type then look there. AddedAssets instead puts assets on
 * top of the current store and takes them off again.
 */
#include "engine/assets/assets.h"

#include <map>
#include <memory>

#include "engine/assets/asset_loader.h"
#include "engine/assets/layer_settings.h"
#include "engine/assets/scene_asset.h"
#include "engine/assets/text_asset.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"

namespace engine {

static std::vector<FileKind>& FileKinds() {
    static std::vector<FileKind> kinds;
    return kinds;
}

// Runs before every load. Repeating it adds no file kind twice, since AddFileKind passes over
// known endings.
static void ListOwnTypes() {
    Types().Add<LayerSettings, SceneAsset, SceneList, Template, TextAsset>();
    Assets::AddFileKind<TextAsset>({".txt"});
}

static std::string Joined(const std::vector<std::string>& problems) {
    std::string text;
    for (const std::string& problem : problems) text += "\n  " + problem;
    return text;
}

// A folder that was read, with all that is needed to build its templates and scenes.
struct LoadedFolder {
    // Must stand before the loader, which takes the store and its count when it is made. It is
    // only a reference: the store stays when a failed LoadedFolder is dropped.
    AssetStore& store = AssetStore::Make();
    AssetLoader loader{store};
};
static LoadedFolder* current = nullptr;

static std::vector<std::string> LoadFolder(const std::string& folder) {
    static std::map<std::string, std::unique_ptr<LoadedFolder>>& folders =
        *new std::map<std::string, std::unique_ptr<LoadedFolder>>;  // as long-lived as the assets
    // Stays null when loading fails, so the next call for this folder reads it again into a new
    // store.
    std::unique_ptr<LoadedFolder>& known = folders[folder];
    if (!known) {
        ListOwnTypes();
        auto loaded = std::make_unique<LoadedFolder>();
        loaded->loader.AddFolder(folder, FileKinds());
        std::vector<std::string> problems = loaded->loader.Finish(AssetLoader::BuildObjects::WhenUsed);
        if (!problems.empty()) return problems;
        known = std::move(loaded);
    }
    // Both are set before OnLoad is called, so that an OnLoad which searches through Assets looks
    // in this folder's store. For a folder that is known already, this switch and the OnLoad calls
    // are all that happens.
    current = known.get();
    AssetStore::SetCurrent(known->store);
    return known->store.CallOnLoad();
}

std::vector<std::string> Assets::Load(const std::string& folder) {
    std::vector<std::string> problems = LoadFolder(folder);
    if (!problems.empty()) return problems;
    // `current` is set here, because LoadFolder reports no problems only after setting it. Each
    // call may report several problems, and the loop goes on to collect those of the rest.
    while (!current->loader.IsAllBuilt())
        for (std::string& problem : current->loader.BuildNext()) problems.push_back(std::move(problem));
    return problems;
}

Program::Step LoadAssets(std::string folder) {
    return {Program::Step::BeforeAnyScene, [folder = std::move(folder)] {
                const std::vector<std::string> problems = LoadFolder(folder);
                if (problems.empty()) {
                    for (const SceneList* const list : Assets::All<SceneList>()) Scenes::SetList(list->Sources());
                } else {
                    Log::Error("The game's data cannot be used:" + Joined(problems));
                    World::Quit();
                }
            }};
}

Asset* Assets::Find(const Type& type, std::string_view name) {
    const AssetStore& store = AssetStore::Current();
    const size_t found = store.Find(type, name);
    return found == AssetStore::None ? nullptr : &store.At(found);
}

void Assets::ThrowMissing(const Type& type, std::string_view name) {
    throw KeyNotFoundError("There is no " + std::string(type.Name()) + " called \"" + std::string(name) + "\"");
}

std::vector<Asset*> Assets::All() {
    const AssetStore& store = AssetStore::Current();
    std::vector<Asset*> all;
    for (size_t i = 0; i < store.Count(); ++i) all.push_back(&store.At(i));
    return all;
}

Asset& Assets::New(const Type& type, std::string name) {
    // The cast is not checked: the type must be that of an asset.
    Asset& asset = static_cast<Asset&>(*type.New());
    asset.SetName(std::move(name));
    AssetStore::Keep(asset);
    return asset;
}

void Assets::AddFileKind(std::string_view ending, const Type& type, MakeFromFile make) {
    for (const FileKind& kind : FileKinds())
        if (kind.ending == ending) return;
    FileKinds().push_back({std::string(ending), &type, make});
}

AddedAssets::AddedAssets(const std::string& text, const std::string& file)
    : _store(AssetStore::Current()), _first(_store.Count()) {
    ListOwnTypes();
    AssetLoader loader(_store);
    loader.AddText(file, file.substr(0, file.rfind('.')), text);
    // Counted before Finish, so that OnLoad reaches the parts it adds but not those of earlier
    // assets.
    const size_t parts = _store.PartCount();
    std::vector<std::string> problems = loader.Finish(AssetLoader::BuildObjects::Now);
    if (problems.empty()) problems = _store.CallOnLoad(_first, parts);
    if (problems.empty()) return;
    // A constructor that throws gets no destructor call, so the assets are taken off here.
    _store.Forget(_first);
    throw FormatError("These assets cannot be used:" + Joined(problems));
}

AddedAssets::~AddedAssets() {
    // Cuts off everything from `_first` on, also what was added after these assets. Several
    // AddedAssets on one store must therefore end in the reverse order of their making.
    _store.Forget(_first);
}

}  // namespace engine
