// All assets of the program: designer data (see docs/data.md) and the pictures, sounds and fonts beside it, found by
// name and type. They are shared and only read, and live as long as the process.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/asset.h"
#include "engine/core/world.h"

namespace engine {

// A step for a program's start: loads the folder and lists its scenes. All that is wrong with it is logged as one
// message, and the program ends. Only templates and scenes are not looked at before their first use.
Program::Step LoadAssets(std::string folder = "assets");
// Another one, for programs that people watch: builds those while the game runs, so that nobody waits for them later,
// and says what is wrong with them.
Program::Step BuildTemplatesMeanwhile();

class Assets {
public:
    // What lies below this folder becomes the program's assets. Returns everything that is wrong with them, each with
    // file and line. A folder is read once: for the next program of this process (a test, mostly) its assets only get
    // their OnLoad again.
    [[nodiscard]] static std::vector<std::string> Load(const std::string& folder);

    // T may be a base class or an interface. The name may have folders before it, to tell one from another of its name:
    // "combat/punch_1" finds assets/sounds/combat/punch_1.ogg.
    template <class T>
    static T* Find(std::string_view name) {  // none when there is none
        Asset* const found = Find(TypeOf<T>(), name);
        return found ? Type::Cast<T>(found) : nullptr;
    }
    template <class T>
    static T& Get(std::string_view name) {  // throws when there is none
        if (T* const found = Find<T>(name)) return *found;
        ThrowMissing(TypeOf<T>(), name);
    }
    static Asset* Find(const Type& type, std::string_view name);

    // In the order of loading, which is the same on every device: by path, within a file as written.
    template <class T>
    static std::vector<T*> All() {
        std::vector<T*> all;
        for (Asset* const asset : All())
            if (T* const found = Type::Cast<T>(asset)) all.push_back(found);
        return all;
    }
    static std::vector<Asset*> All();

    // An empty asset made while the program runs. Only who holds it knows it: it is not found by name.
    template <class T>
    static T& New(std::string name) {
        return static_cast<T&>(New(TypeOf<T>(), std::move(name)));
    }
    static Asset& New(const Type& type, std::string name);

    // Files that are assets themselves, named after the file. T is made with the file's path, for every such file, so
    // it opens the file only when somebody uses it. Call it where the type is listed:
    //     types.Add<AudioClip>();
    //     Assets::AddFileKind<AudioClip>({".ogg", ".wav"});
    // A designer file may set the fields of such an asset: its entry has the same type and name.
    template <class T>
    static void AddFileKind(std::initializer_list<std::string_view> endings) {
        for (const std::string_view ending : endings)
            AddFileKind(ending, TypeOf<T>(), [](const std::string& path) -> Asset* { return Type::Make<T>(path); });
    }

private:
    using MakeFromFile = Asset* (*)(const std::string& path);
    static void AddFileKind(std::string_view ending, const Type& type, MakeFromFile make);
    [[noreturn]] static void ThrowMissing(const Type& type, std::string_view name);
};

// Assets of a test's own, as they would stand in a file. While this exists they are found, before others of their name.
//     const AddedAssets assets(R"({ "family": "DamageData", "entries": { "Slap": { "baseDamage": 1 } } })");
class AddedAssets {
public:
    explicit AddedAssets(const std::string& text, const std::string& file = "test.json");  // throws for wrong data
    ~AddedAssets();
    AddedAssets(const AddedAssets&) = delete;
    AddedAssets& operator=(const AddedAssets&) = delete;

private:
    class AssetStore& _store;
    size_t _first;
};

}  // namespace engine
