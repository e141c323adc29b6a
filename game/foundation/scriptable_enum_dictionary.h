// One value for each value of an asset enumeration. Its size is the enumeration's when it is made. Keys of different
// derived classes count by themselves, so that two of them may share a place.
#pragma once

#include "game/foundation/containers/elements.h"
#include "game/foundation/containers/indices.h"
#include "game/foundation/scriptable_enum.h"

namespace game {

template <class Key, class Value>
class ScriptableEnumDictionary {
public:
    Value& operator[](Key& key) { return (*this)[key.Index()]; }
    const Value& operator[](Key& key) const { return (*this)[key.Index()]; }
    Value& operator[](int index) { return _elements[CheckedIndex(_elements, index)]; }
    const Value& operator[](int index) const { return _elements[CheckedIndex(_elements, index)]; }

    int Count() const { return static_cast<int>(_elements.size()); }
    auto begin() const { return _elements.begin(); }
    auto end() const { return _elements.end(); }

private:
    Elements<Value> _elements = Elements<Value>(static_cast<size_t>(ScriptableEnum::GetCount<Key>()));
};

}  // namespace game
