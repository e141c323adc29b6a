/*
 * Turns a folder of data and media files into assets. AddFolder and AddText only note entries;
 * Finish then settles their classes, makes all the assets and fills them, in this order, so that
 * data can name an asset from any file. Templates and scenes can be left unfilled until they are
 * needed or BuildNext gets to them; the documents they are read from stay in memory until then.
 * Problems are collected with file and line and handed to the caller, so that one run tells of
 * many. The current document, _document, has to match the node that is being read, as Complain
 * takes the file name from it.
 */
#include "engine/assets/asset_loader.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/assets/json_reader.h"
#include "engine/assets/layer_settings.h"
#include "engine/assets/object_builder.h"
#include "engine/assets/scene_asset.h"
#include "engine/core/log.h"

namespace engine {

namespace fs = std::filesystem;

// ---- from files to entries

void AssetLoader::AddFolder(const std::string& folder, const std::vector<FileKind>& kinds) {
    std::vector<fs::path> files;  // below the folder
    // Only a failure to walk the folder ends the loop; one about a single file just leaves that
    // file out.
    std::error_code error, ignored;
    for (fs::recursive_directory_iterator file(folder, error), end; !error && file != end; file.increment(error))
        if (file->is_regular_file(ignored)) files.push_back(file->path().lexically_relative(folder));
    // The files found before the failure are still read.
    if (error) _problems.push_back(folder + ": " + error.message());
    // The order must be the same on every device.
    std::sort(files.begin(), files.end(), [](const fs::path& a, const fs::path& b) { return a.native() < b.native(); });

    for (const fs::path& relative : files) {
        const std::string file = folder + "/" + relative.generic_string(), ending = relative.extension().string();
        // The path has no ending: "ui/button.png" and "ui/button.json" both become "ui/button".
        const std::string path = fs::path(relative).replace_extension().generic_string();
        if (ending == ".json") {
            // Opened at its end, so that the position is the size. When it cannot be opened, the
            // reading below fails and is told.
            std::ifstream stream(file, std::ios::binary | std::ios::ate);
            std::string text(stream ? static_cast<size_t>(stream.tellg()) : 0, '\0');
            if (stream.seekg(0).read(text.data(), static_cast<std::streamsize>(text.size())))
                AddText(file, path, text);
            else
                _problems.push_back(file + ": cannot be read");
        }
        // The asset of a media file is made here already; it has no node unless a record about it
        // turns up in Make.
        for (const FileKind& kind : kinds)
            if (kind.ending == ending)
                _entries.push_back({relative.stem().string(), path, kind.type, nullptr, nullptr, kind.make(file)});
    }
}

void AssetLoader::AddText(const std::string& file, const std::string& path, const std::string& text) {
    // Entries keep pointers to their document and its nodes, so documents must stay where they are
    // when more are added.
    _document = &_documents.emplace_back(file, text.size());
    try {
        _document->root = ParseJson(text, JsonComments::Allowed, _document->memory);
    } catch (const JsonFault& fault) {
        _problems.push_back(file + ":" + std::to_string(fault.line) + ": this is no JSON: " + fault.what());
        // Nothing is declared from a broken file, but the other files are still read.
        return;
    }
    const DataNode& root = _document->root;
    CheckNames(root);
    // Without a family the whole file is one asset, named after the file: "ui/button" gives
    // "button".
    if (!root.Find("family")) {
        if (const Type* const type = ReadType(root, "type", nullptr))
            Declare(path.substr(path.rfind('/') + 1), path, root, *type);
        return;
    }
    const Type* const family = ReadType(root, "family", nullptr);
    // In a family each member of "entries" is an asset: "Bow" in the file "weapons" gets the path
    // "weapons/Bow". Its class is the family's unless it names a derived one.
    const DataNode* const entries = root.Find("entries");
    Data(root, *this).ReadRecord({}, nullptr, {"family", "entries"});
    if (!entries || entries->kind != DataNode::Kind::Record)
        Complain(root, "a family has a record called \"entries\"");
    else if (family)
        for (const DataNode& entry : entries->Items())
            Declare(std::string(entry.name), path + "/" + std::string(entry.name), entry,
                    *ReadType(entry, "type", family));
}

// A record that says one thing twice is sooner or later changed in the wrong place.
void AssetLoader::CheckNames(const DataNode& node) {
    for (const DataNode& item : node.Items()) {
        // Looking up the name leads to one item only; one that is not found by its own name is a
        // double.
        if (node.kind == DataNode::Kind::Record && node.Find(item.name) != &item) Complain(item, "stands here twice");
        CheckNames(item);
    }
}

// The class that a record names: `otherwise` or one derived from it.
const Type* AssetLoader::ReadType(const DataNode& record, std::string_view member, const Type* otherwise) {
    const DataNode* const name = record.Find(member);
    if (!name) {
        if (!otherwise) Complain(record, "a file is a record with a \"type\" or a \"family\"");
        return otherwise;
    }
    const Type* const type = name->Text() == "Scene" ? &TypeOf<SceneAsset>() : Types::Find(name->Text());
    // It must be derived from the expected class, or be some asset when none is expected.
    if (type && type->IsA(otherwise ? *otherwise : TypeOf<Asset>())) return type;
    Complain(*name, "there is no " + std::string(otherwise ? otherwise->Name() : "kind of asset") + " called \"" +
                        std::string(name->Text()) + "\"");
    // After a complaint the caller goes on with the expected class, and gets null only when there
    // was none.
    return otherwise;
}

void AssetLoader::Declare(std::string name, std::string path, const DataNode& node, const Type& type) {
    // The asset itself is made later, since the class may still change with the base.
    _entries.push_back({std::move(name), std::move(path), &type, _document, &node});
}

// ---- from entries to assets

std::vector<std::string> AssetLoader::Finish(BuildObjects when) {
    // From here on there are pointers to the entries: none may be added any more. The names come
    // first, as the bases are sought by them. The classes must be settled before Make creates
    // objects of them, and everything must be made before the first Fill looks for others.
    for (Entry& entry : _entries) _byName.emplace(entry.name, &entry);
    for (Entry& entry : _entries) AdoptBaseType(entry);
    for (Entry& entry : _entries) Make(entry);
    ReadLayerNames();
    for (Entry& entry : _entries)
        if (when == BuildObjects::Now || !Postpone(entry)) Fill(entry);
    // What is built later searches only up to here, so assets added to the store afterwards do not
    // change what a name means.
    _end = _store.Count();
    // Nothing waits for these documents any more; the others are released by Keep.
    for (Document& document : _documents)
        if (document.unbuilt == 0) document.memory.release();
    return std::exchange(_problems, {});
}

bool AssetLoader::Postpone(Entry& entry) {
    // Holds this loader and the entry by reference: both have to stay in place until the asset is
    // built.
    const auto build = [this, &entry] {
        for (const std::string& problem : Build(entry)) Log::Error(problem);
    };
    // One without an asset or a node has nothing to build, and one that served as a base may be
    // filled already.
    if (!entry.asset || !entry.node || entry.state == Entry::Done) return false;
    if (entry.type == &TypeOf<Template>())
        static_cast<Template*>(entry.asset)->_build = build;
    else if (entry.type == &TypeOf<SceneAsset>())
        static_cast<SceneAsset*>(entry.asset)->_build = build;
    else
        return false;
    entry.isPostponed = true;
    // Taken back by Fill when the entry is done, so the counts come out even.
    Keep(entry, 1);
    return true;
}

static std::span<const DataNode> NamesIn(const DataNode* with) {
    if (!with) return {};
    // "with" may be a single name or a list of them; a single one is treated as a list of one.
    return with->kind == DataNode::Kind::List ? with->Items() : std::span(with, 1);
}

// The documents that it is made from, for as long as somebody still needs them. Its own goes last: the names stand
// there.
void AssetLoader::Keep(const Entry& entry, int more) {
    const auto keep = [more](Document& document) {
        // A file with three postponed templates counts 3 and is released after the third. Its
        // nodes are gone then and must not be read again.
        if ((document.unbuilt += more) == 0) document.memory.release();
    };
    for (const DataNode& name : NamesIn(entry.node->Find("with")))
        if (const Entry* const other = FindWritten(name.Text())) keep(*other->document);
    keep(*entry.document);
}

std::vector<std::string> AssetLoader::Build(Entry& entry) {
    const size_t parts = _store.PartCount();
    Fill(entry);
    std::vector<std::string> problems = std::exchange(_problems, {});
    // Starting at the end of the assets leaves all of them out: only the parts that this filling
    // added get their OnLoad.
    for (std::string& problem : _store.CallOnLoad(_store.Count(), parts)) problems.push_back(std::move(problem));
    return problems;
}

std::vector<std::string> AssetLoader::BuildNext() {
    // Builds one entry per call and passes over those that were built meanwhile because somebody
    // needed them. The result is empty both when all went well and when nothing was left.
    while (!IsAllBuilt())
        if (Entry& entry = _entries[_built++]; entry.state == Entry::Waiting) return Build(entry);
    return {};
}

// Everything may name a layer, the settings of layers too: they are filled once before the others, without a word.
void AssetLoader::ReadLayerNames() {
    // Complaints from this first filling are thrown away, since the second one makes them again.
    std::vector<std::string> problems = std::move(_problems);
    for (Entry& entry : _entries)
        if (entry.type == &TypeOf<LayerSettings>()) {
            Fill(entry);
            // Lets Finish fill it once more, now that the names of the layers are known.
            entry.state = Entry::Waiting;
        }
    _problems = std::move(problems);
    // Goes through the whole store, so layers from earlier loads count too; of two with one name
    // the later one wins.
    for (size_t i = 0; i < _store.Count(); ++i)
        if (const LayerSettings* const settings = Type::Cast<LayerSettings>(&_store.At(i)))
            for (const LayerSettings::Layer& layer : settings->layers) _layers[layer.name] = layer.layer;
}

// An entry that does not name its class is of its base's, which may be a derived one.
void AssetLoader::AdoptBaseType(Entry& entry) {
    const DataNode* const base = entry.node ? entry.node->Find("base") : nullptr;
    // Busy means that the bases lead round in a circle: the search stops here, and FindBase
    // complains later.
    if (!base || entry.node->Find("type") || entry.state == Entry::Busy) return;
    entry.state = Entry::Busy;
    const size_t loaded = _store.Find(*entry.type, base->Text());
    if (loaded != AssetStore::None) entry.type = &_store.At(loaded).GetType();
    for (auto [other, end] = _byName.equal_range(base->Text()); other != end; ++other) {
        // The base may take its class from its own base, so that one is settled first.
        AdoptBaseType(*other->second);
        // Only ever goes to a more derived class: an entry of class Weapon based on a Bow becomes
        // a Bow, one based on something unrelated stays a Weapon.
        if (other->second->type->IsA(*entry.type)) entry.type = other->second->type;
    }
    entry.state = Entry::Waiting;
}

// True when it only sets fields of a picture, sound or the like.
bool AssetLoader::IsAboutFile(const Entry& entry) {
    Entry* file = nullptr;
    // The name may have its folder before it, while the entries are listed without: "ui/button" is
    // sought as "button" and then compared with the path.
    const std::string_view name = std::string_view(entry.name).substr(entry.name.rfind('/') + 1);
    for (auto [other, end] = _byName.equal_range(name); other != end; ++other) {
        Entry& each = *other->second;
        if (each.node || each.type != entry.type || !AssetStore::IsMeant(each.path, entry.name)) continue;
        if (file) Complain(*entry.node, "several files are called that: put the folder before the name");
        file = &each;
    }
    if (!file) return false;
    // The file's own entry takes over the record and is filled from it later; no second asset is
    // made.
    file->node = entry.node;
    file->document = entry.document;
    return true;
}

void AssetLoader::Make(Entry& entry) {
    if (!entry.asset) {
        _document = entry.document;
        // The entry stays without an asset, and the later steps pass over it.
        if (entry.type->IsAbstract()) return Complain(*entry.node, "needs the \"type\" of a class that can be made");
        if (IsAboutFile(entry)) return;
        const size_t other = _store.Find(*entry.type, entry.name);
        // Only assets of this load with exactly the same class are doubles; one from before may be
        // replaced by a newer one of its name.
        if (other != AssetStore::None && other >= _first && &_store.At(other).GetType() == entry.type) {
            const Entry& first = *_byAsset[&_store.At(other)];
            if (first.document != entry.document)  // else this was told already
                Complain(*entry.node, "\"" + entry.name + "\" stands in " + first.path + " too");
        }
        entry.asset = static_cast<Asset*>(entry.type->New());
    }
    entry.asset->SetName(entry.name);
    _byAsset[entry.asset] = &entry;
    _store.Add(*entry.asset, entry.path);
}

void AssetLoader::Fill(Entry& entry) {
    // Each entry is filled once, by whoever needs it first: the loop in Finish, or another entry
    // that has it as its base.
    if (entry.state != Entry::Waiting) return;
    entry.state = Entry::Busy;
    if (entry.asset && entry.node) {
        // Fillings nest: a base from another file may be filled in the middle of this one, and
        // complaints must name the right file each time.
        Document* const before = std::exchange(_document, entry.document);
        Fill(*entry.asset, *entry.node);
        _document = before;
    }
    entry.state = Entry::Done;
    // Comes last, as it may release the memory in which the node stands.
    if (entry.isPostponed) Keep(entry, -1);
}

void AssetLoader::Fill(Asset& asset, const DataNode& node) {
    const Type& type = asset.GetType();
    if (&type == &TypeOf<Template>()) return ObjectBuilder(*this).Fill(static_cast<Template&>(asset), node);
    if (&type == &TypeOf<SceneAsset>()) return ObjectBuilder(*this).Fill(static_cast<SceneAsset&>(asset), node);

    // The base is copied before the own data is read, so that what the record says itself wins.
    if (const DataNode* const base = node.Find("base"))
        if (Asset* const from = FindBase(*base, type)) {
            // The common part of both classes: the asset's own when the base has all of it,
            // otherwise that of the base, which is then the more general one.
            const Type& shared = type.PartIn(*from) ? type : from->GetType();
            for (const Field& field : shared.GetFields())
                field.Copy(shared.PartIn(asset), shared.PartIn(*from), CopyMap());
        }
    Data(node, *this).ReadRecord(type.GetFields(), type.PartIn(asset), {"type", "base"});
}

// ---- what data refers to

void AssetLoader::Complain(const DataNode& about, const std::string& what) {
    // Gives for example "assets/units.json:12: speed: stands here twice".
    _problems.push_back(_document->file + ":" + std::to_string(about.line) + ": " +
                        (about.name.empty() ? "" : std::string(about.name) + ": ") + what);
}

// A text names an asset that exists; a record describes a new one that belongs to this place
// alone.
Asset* AssetLoader::FindAsset(const DataNode& node, const Type& type) {
    if (node.kind == DataNode::Kind::Text) {
        const size_t found = _store.Find(type, node.Text(), _end);
        if (found == AssetStore::None) {
            Complain(node, "there is no " + std::string(type.Name()) + " \"" + std::string(node.Text()) + "\"");
            return nullptr;
        }
        // One that only a test added goes before those that were there.
        const size_t other = _store.Find(type, node.Text(), found);
        // Two of one name are unclear only when both come from this load or both from before it.
        if (other != AssetStore::None && (other >= _first) == (found >= _first))
            Complain(node, "several are called \"" + std::string(node.Text()) + "\": put the folder before the name");
        return &_store.At(found);
    }
    if (node.kind != DataNode::Kind::Record) {
        Complain(node, "the name of a " + std::string(type.Name()) + " belongs here, or a record of its fields");
        return nullptr;
    }
    // Cannot be null, because a class to fall back on is given.
    const Type& own = *ReadType(node, "type", &type);
    if (own.IsAbstract()) {
        Complain(node, "needs the \"type\" of a class that can be made");
        return nullptr;
    }
    Asset* const asset = static_cast<Asset*>(own.New());
    asset->SetName(std::string(node.name));
    // Counted among the parts, which is how Build finds it for OnLoad.
    _store.AddPart(*asset);
    Fill(*asset, node);
    return asset;
}

Asset* AssetLoader::FindBase(const DataNode& name, const Type& type) {
    // Goes along the classes from which this one is derived, so the base may be of a more general
    // class.
    for (const Type* const each : type.Chain()) {
        if (each == &TypeOf<Asset>()) break;
        const size_t found = _store.Find(*each, name.Text(), _end);
        if (found == AssetStore::None) continue;
        Asset& base = _store.At(found);
        // One of a neighbouring class shares too little: the search goes on with the next class.
        if (!type.PartIn(base) && !type.IsA(base.GetType())) continue;
        const auto entry = _byAsset.find(&base);
        if (entry != _byAsset.end()) {
            // Being filled right now means that it waits for this very asset.
            if (entry->second->state == Entry::Busy) {
                Complain(name, "\"" + std::string(name.Text()) + "\" is itself made from this");
                return nullptr;
            }
            // Its fields are about to be copied, so they have to be complete. One that is not in
            // _byAsset did not come from this loader's entries.
            Fill(*entry->second);
        }
        return &base;
    }
    Complain(name, "there is no " + std::string(type.Name()) + " \"" + std::string(name.Text()) + "\"");
    return nullptr;
}

const AssetLoader::Entry* AssetLoader::FindWritten(std::string_view nameOfTemplate) const {
    // Only templates that have a node here can be read again; one from an earlier load is not
    // found.
    for (auto [found, end] = _byName.equal_range(nameOfTemplate); found != end; ++found)
        if (found->second->node && found->second->type == &TypeOf<Template>()) return found->second;
    return nullptr;
}

void AssetLoader::ReadOthers(const DataNode* with, const std::function<void(const DataNode&)>& read) {
    for (const DataNode& name : NamesIn(with)) {
        const Entry* const other = FindWritten(name.Text());
        if (!other) {
            Complain(name, "there is no such template among these files");
            // The other names of the list are still read.
            continue;
        }
        Document* const before = std::exchange(_document, other->document);  // what is wrong there is told of there
        read(*other->node);
        _document = before;
    }
}

int AssetLoader::FindLayer(std::string_view name) {
    // An unknown name gives -1 without a complaint, which is left to the caller.
    const auto found = _layers.find(name);
    return found == _layers.end() ? -1 : found->second;
}

}  // namespace engine
