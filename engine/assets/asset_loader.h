// Turns files into assets. All are made first, empty, and filled afterwards, so that they may refer to one another in
// any order. For this folder only.
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory_resource>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset_store.h"
#include "engine/core/data.h"

namespace engine {

struct FileKind {
    std::string ending;
    const Type* type;
    Asset* (*make)(const std::string& path);
};

class AssetLoader final : public DataReader {
public:
    explicit AssetLoader(AssetStore& store) : _store(store), _first(store.Count()) {}

    void AddFolder(const std::string& folder, const std::vector<FileKind>& kinds);
    // A designer file. Its path below the folder has no ending.
    void AddText(const std::string& file, const std::string& path, const std::string& text);
    // Makes and fills everything that was added; returns all that is wrong. Templates and scenes, of which one program
    // uses few, may wait until somebody does: then the loader must stay.
    enum class BuildObjects { Now, WhenUsed };
    std::vector<std::string> Finish(BuildObjects when);
    std::vector<std::string> BuildNext();  // one that nobody has used yet
    bool IsAllBuilt() const { return _built == _entries.size(); }

    void Complain(const DataNode& about, const std::string& what) override;
    Asset* FindAsset(const DataNode& node, const Type& type) override;
    int FindLayer(std::string_view name) override;
    // What an asset starts as a copy of, itself complete. None, with a complaint, when that leads back to the asset.
    Asset* FindBase(const DataNode& name, const Type& type);
    // Hands over other templates as they are written: the one that `with` names, or each of its list.
    void ReadOthers(const DataNode* with, const std::function<void(const DataNode&)>& read);

private:
    struct Document {
        Document(const std::string& file, size_t letters) : file(file), memory(letters) {}
        std::string file;
        std::pmr::monotonic_buffer_resource memory;  // of what is inside the root
        DataNode root;
        int unbuilt = 0;  // templates and scenes that are still to be made from it
    };
    struct Entry {
        std::string name, path;
        const Type* type;
        Document* document;    // where it is written
        const DataNode* node;  // none: a picture or sound to which no designer file adds anything
        Asset* asset = nullptr;
        enum { Waiting, Busy, Done } state = Waiting;
        bool isPostponed = false;
    };

    void CheckNames(const DataNode& node);
    const Type* ReadType(const DataNode& record, std::string_view member, const Type* otherwise);
    void Declare(std::string name, std::string path, const DataNode& node, const Type& type);
    void ReadLayerNames();
    void AdoptBaseType(Entry& entry);
    const Entry* FindWritten(std::string_view nameOfTemplate) const;
    void Keep(const Entry& entry, int more);
    bool IsAboutFile(const Entry& entry);
    void Make(Entry& entry);
    void Fill(Entry& entry);
    bool Postpone(Entry& entry);
    std::vector<std::string> Build(Entry& entry);
    void Fill(Asset& asset, const DataNode& node);

    AssetStore& _store;
    size_t _first;
    size_t _end = AssetStore::None;  // what others add later is not meant by our data
    size_t _built = 0;               // of the entries, by BuildNext
    std::deque<Document> _documents;
    std::deque<Entry> _entries;  // in the order of loading
    std::unordered_multimap<std::string_view, Entry*> _byName;
    std::unordered_map<const Asset*, Entry*> _byAsset;
    std::map<std::string, int, std::less<>> _layers;
    Document* _document = nullptr;  // that is being read
    std::vector<std::string> _problems;
};

}  // namespace engine
