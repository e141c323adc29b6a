// A set of the values of an asset enumeration, as designers choose it. "Everything" includes values that are added to
// the enumeration later.
//
//   using EnemyTypeMask = ScriptableEnumMask<EnemyType>;
#pragma once

#include "game/foundation/containers/indices.h"
#include "game/foundation/scriptable_enum.h"

namespace game {

template <class T = void>
class ScriptableEnumMask;

// A mask of any enumeration.
template <>
class ScriptableEnumMask<void> {
    DESIGNED(ScriptableEnumMask, _isEverything)
public:
    virtual ~ScriptableEnumMask() = default;

    bool IsEverything() const { return _isEverything; }
    virtual bool IsNothing() const = 0;
    virtual int Count() const = 0;
    virtual int GetBitMask() const = 0;
    virtual void SetFromBitMask(int mask) = 0;
    virtual std::vector<ScriptableEnum*> GetRawValues() const = 0;

protected:
    bool _isEverything = false;
};

template <class T>
class ScriptableEnumMask : public ScriptableEnumMask<void> {
    DESIGNED(ScriptableEnumMask, _values)
public:
    bool IsNothing() const override { return !_isEverything && _values.empty(); }
    int Count() const override {
        return _isEverything ? ScriptableEnum::GetCount<T>() : static_cast<int>(_values.size());
    }
    T& operator[](int index) const {
        return _isEverything ? ScriptableEnum::GetValue<T>(index) : *_values[CheckedIndex(_values, index)];
    }
    bool Contains(const T& value) const { return _isEverything || Find(value) != _values.end(); }

    // These leave a mask of everything one of everything.
    void Add(T& value) {
        if (Find(value) == _values.end()) _values.push_back(value);
    }
    void Remove(const T& value) {
        if (const auto found = Find(value); found != _values.end()) _values.erase(found);
    }
    void SetAsEverything() {
        _values.clear();
        _isEverything = true;
    }

    // The bit of a value is its place in the enumeration; the 33rd shares that of the first.
    int GetBitMask() const override {
        uint32_t bits = 0;
        const std::vector<T*> all = ScriptableEnum::GetValues<T>();
        for (size_t i = 0; i < all.size(); ++i)
            if (Contains(*all[i])) bits |= 1u << i % 32;
        return static_cast<int>(bits);
    }
    void SetFromBitMask(int mask) override {
        const std::vector<T*> all = ScriptableEnum::GetValues<T>();
        _values.clear();
        for (size_t i = 0; i < all.size(); ++i)
            if (static_cast<uint32_t>(mask) >> i % 32 & 1u) _values.push_back(all[i]);
        _isEverything = _values.size() == all.size();
        if (_isEverything) _values.clear();
    }

    std::vector<ScriptableEnum*> GetRawValues() const override {
        if (_isEverything) return ScriptableEnum::GetValues(engine::TypeOf<T>());
        std::vector<ScriptableEnum*> values;
        for (const engine::Ref<T>& value : _values) values.push_back(value.Get());
        return values;
    }

private:
    auto Find(const T& value) const { return std::find(_values.begin(), _values.end(), &value); }

    std::vector<engine::Ref<T>> _values;
};

}  // namespace game
