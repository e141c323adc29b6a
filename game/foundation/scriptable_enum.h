// An enumeration whose values are designer assets: the class is the enumeration, an asset is a value, its name the
// value's name. A value of a class is also one of each base class.
//
//   class EnemyType : public ScriptableEnum {
//       DESIGNED(EnemyType, health)
//   public:
//       float health = 2;
//       static EnemyType& Boss() { return Cached<EnemyType, "Boss">(); }  // looked up once, then as fast as a variable
//       static const auto& All() { return CachedValues<EnemyType>(); }
//   };
//
// An abstract enumeration between has a DESIGNED line too, or it has no values.
#pragma once

#include <algorithm>

#include "engine/core/asset.h"

namespace game {

class ScriptableEnum : public engine::Asset {
    DESIGNED(ScriptableEnum, _guid)
public:
    int Index();               // among the values of its own class; found again after a reload
    std::string GUID() const;  // "DamageData/Punch Damage", unless the data gives another

    static void MarkAssetsForReload();  // the next question gathers all values anew

    static std::vector<const engine::Type*> GetAllTypes();
    static int GetCount(const engine::Type& type);
    static ScriptableEnum& GetRandomValue(const engine::Type& type);
    static std::vector<ScriptableEnum*> GetValues(const engine::Type& type);
    // These throw for what does not exist.
    static ScriptableEnum& GetValue(const engine::Type& type, int index);
    static ScriptableEnum& GetValue(const engine::Type& type, const std::string& name);
    static ScriptableEnum& GetValueFromGUID(const std::string& guid);

    template <class T>
    static int GetCount() {
        return GetCount(engine::TypeOf<T>());
    }
    template <class T>
    static T& GetRandomValue() {
        return static_cast<T&>(GetRandomValue(engine::TypeOf<T>()));
    }
    template <class T>
    static std::vector<T*> GetValues() {
        std::vector<T*> values;
        for (ScriptableEnum* const value : GetValues(engine::TypeOf<T>())) values.push_back(static_cast<T*>(value));
        return values;
    }
    template <class T>
    static T& GetValue(int index) {
        return static_cast<T&>(GetValue(engine::TypeOf<T>(), index));
    }
    template <class T>
    static T& GetValue(const std::string& name) {
        return static_cast<T&>(GetValue(engine::TypeOf<T>(), name));
    }

    // A value that no file holds. It is gone from all lists when the assets are gathered anew.
    template <class T>
    static T& CreateRuntimeValue(const std::string& name) {
        return static_cast<T&>(CreateRuntimeValue(engine::TypeOf<T>(), name));
    }

    void OnLoad() override;  // a derived class calls the base's too
    ~ScriptableEnum() override { MarkAssetsForReload(); }

protected:
    ScriptableEnum() = default;

    template <size_t N>
    struct Literal {
        consteval Literal(const char (&literal)[N]) { std::copy_n(literal, N, text); }
        char text[N];
    };
    // Both look once and keep what they found, until assets are loaded again (as each test does).
    template <class T, Literal name>
    static T& Cached() {
        static engine::Ref<T> value;
        static int found = 0;
        if (!value || found != _loads) {
            value = GetValue<T>(name.text);
            found = _loads;
        }
        return *value;
    }
    template <class T>
    static const std::vector<engine::Ref<T>>& CachedValues() {
        static std::vector<engine::Ref<T>> values;
        static int found = -1;
        if (found != _loads) {
            const std::vector<T*> all = GetValues<T>();
            values.assign(all.begin(), all.end());
            found = _loads;
        }
        return values;
    }

private:
    static ScriptableEnum& CreateRuntimeValue(const engine::Type& type, const std::string& name);
    static void LoadAssets();
    static int GetIndex(const ScriptableEnum& value);

    inline static int _loads = 0;

    int _assetIndex = -1;  // not known yet
    std::string _guid;     // not given: see GUID. Who renames an asset gives it the old one here
};

}  // namespace game
