/*
 * Keeps registries of the enumeration values by class, by name and by GUID, built from the loaded
 * assets on the first question and shared by the lookups after it. The lookups call LoadAssets
 * first, which returns at once while the flag is set. Clearing the flag, on a load or at the end
 * of a value, only makes the next question rebuild; the old lists stay until then. A value stands
 * in the list of its own class and of each base below ScriptableEnum.
 */
#include "game/foundation/scriptable_enum.h"

#include <unordered_map>

#include "engine/assets/assets.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/random.h"

namespace game {

using engine::Type;

namespace {
// Plain pointers are safe here: the end of any value has everything gathered anew before the next answer.
using Values = std::vector<ScriptableEnum*>;
using ValuesByName = std::unordered_map<std::string, ScriptableEnum*>;

bool _assetsAreLoaded = false;
std::vector<const Type*> _assetTypes;
std::unordered_map<const Type*, Values> _assetLists;
std::unordered_map<const Type*, ValuesByName> _assetsByName;
ValuesByName _assetsByGUID;

bool IsProperBase(const Type& base, const Type& type) {
    return &base != &type && type.IsA(base);
}

void AddName(ValuesByName& names, ScriptableEnum& value) {
    // emplace keeps the first value of a name; a second is logged and stays reachable by index,
    // not by name.
    if (names.emplace(value.Name(), &value).second) return;
    engine::Log::Error(
        "Duplicate ScriptableEnum name: " + value.Name() + " (" + std::string(value.GetType().FullName()) + ")",
        &value);
}

const Values& ExistingValues(const Type& type, const char* complaint) {
    const auto found = _assetLists.find(&type);
    if (found == _assetLists.end()) throw engine::ArgumentError(complaint + std::string(type.FullName()), "type");
    return found->second;
}
}  // namespace

void ScriptableEnum::MarkAssetsForReload() {
    _assetsAreLoaded = false;
}

void ScriptableEnum::OnLoad() {
    MarkAssetsForReload();
    // The count makes Cached and CachedValues look again; MarkAssetsForReload alone leaves it as
    // it is.
    ++_loads;
}

void ScriptableEnum::LoadAssets() {
    if (_assetsAreLoaded) return;
    const std::vector<ScriptableEnum*> loaded = engine::Assets::All<ScriptableEnum>();
    _assetTypes.clear();
    _assetLists.clear();
    _assetsByName.clear();
    _assetsByGUID.clear();

    for (ScriptableEnum* const value : loaded) {
        value->_assetIndex = -1;
        const Type& type = value->GetType();
        Values& values = _assetLists[&type];
        if (values.empty()) _assetTypes.push_back(&type);
        values.push_back(value);
        // Two of one name have one that nobody gave them: the names below tell of it.
        if (!_assetsByGUID.emplace(value->GUID(), value).second && !value->_guid.empty())
            throw engine::ArgumentError("An item with the same key has already been added. Key: " + value->_guid);
    }

    // The loop below appends bases to _assetTypes, so its end is fixed here and it goes by index:
    // growing a vector can invalidate its iterators.
    const size_t ownTypes = _assetTypes.size();
    for (size_t i = 0; i < ownTypes; ++i)
        for (const Type* const base : _assetTypes[i]->Chain()) {
            if (base == &engine::TypeOf<ScriptableEnum>()) break;
            if (_assetLists.emplace(base, Values()).second) _assetTypes.push_back(base);
        }
    // After a class's own values, whose indices they must not move.
    for (ScriptableEnum* const value : loaded)
        for (const Type* const type : _assetTypes)
            if (IsProperBase(*type, value->GetType())) _assetLists[type].push_back(value);

    // Own values come first in each list, so on a shared name the class's own value wins over one
    // of a derived class.
    for (const Type* const type : _assetTypes)
        for (ScriptableEnum* const value : _assetLists[type]) AddName(_assetsByName[type], *value);
    // Set last: when a duplicate GUID throws above, the next question gathers from the start.
    _assetsAreLoaded = true;
}

std::vector<const Type*> ScriptableEnum::GetAllTypes() {
    LoadAssets();
    return _assetTypes;
}

std::vector<ScriptableEnum*> ScriptableEnum::GetValues(const Type& type) {
    LoadAssets();
    const auto found = _assetLists.find(&type);
    return found == _assetLists.end() ? Values() : found->second;
}

int ScriptableEnum::GetCount(const Type& type) {
    LoadAssets();
    const auto found = _assetLists.find(&type);
    return found == _assetLists.end() ? 0 : static_cast<int>(found->second.size());
}

ScriptableEnum& ScriptableEnum::GetRandomValue(const Type& type) {
    LoadAssets();
    // A class has a list only if it or a class derived from it has a value, so a list found here
    // is not empty.
    const Values& values = ExistingValues(type, "No ScriptableEnums of Type: ");
    return *values[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(values.size())))];
}

ScriptableEnum& ScriptableEnum::GetValue(const Type& type, int index) {
    LoadAssets();
    const Values& values = ExistingValues(type, "No ScriptableEnum values of type: ");
    if (index < 0 || static_cast<size_t>(index) >= values.size()) throw engine::ArgumentOutOfRangeError("index");
    return *values[static_cast<size_t>(index)];
}

ScriptableEnum& ScriptableEnum::GetValue(const Type& type, const std::string& name) {
    LoadAssets();
    // Called for its throw alone: it stops an unknown class before operator[] would make an empty
    // map for it.
    ExistingValues(type, "No ScriptableEnum values of type: ");
    const ValuesByName& names = _assetsByName[&type];
    const auto found = names.find(name);
    if (found == names.end()) throw engine::KeyNotFoundError("No ScriptableEnum value with name: " + name);
    return *found->second;
}

ScriptableEnum& ScriptableEnum::GetValueFromGUID(const std::string& guid) {
    LoadAssets();
    const auto found = _assetsByGUID.find(guid);
    if (found == _assetsByGUID.end()) throw engine::KeyNotFoundError("No ScriptableEnum value with GUID: " + guid);
    return *found->second;
}

std::string ScriptableEnum::GUID() const {
    return _guid.empty() ? std::string(GetType().Name()) + "/" + Name() : _guid;
}

int ScriptableEnum::Index() {
    // Kept until LoadAssets sets it back to -1; runtime values join at the end and move no earlier
    // index.
    if (_assetIndex < 0) _assetIndex = GetIndex(*this);
    return _assetIndex;
}

int ScriptableEnum::GetIndex(const ScriptableEnum& value) {
    const Type& type = value.GetType();
    // Counted in the exact class's list: with A and B in a base and C in a derived class, C is 0
    // here but 2 in the base's list.
    const Values values = GetValues(type);
    const auto found = std::find(values.begin(), values.end(), &value);
    if (found == values.end())
        throw engine::KeyNotFoundError("No ScriptableEnum value in asset list for type: " +
                                       std::string(type.FullName()) + ", with value: " + value.Name());
    return static_cast<int>(found - values.begin());
}

ScriptableEnum& ScriptableEnum::CreateRuntimeValue(const Type& type, const std::string& name) {
    // Gathering comes first, since doing it later would clear the lists and drop the new value.
    LoadAssets();
    ScriptableEnum& value = static_cast<ScriptableEnum&>(engine::Assets::New(type, name));
    _assetLists[&type].push_back(&value);
    for (const Type* const base : _assetTypes)
        if (IsProperBase(*base, type)) _assetLists[base].push_back(&value);
    AddName(_assetsByName[&type], value);
    return value;
}

}  // namespace game
