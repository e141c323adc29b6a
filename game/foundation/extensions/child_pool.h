// Elements of a list on screen, used again when the list changes instead of being destroyed and made anew:
//
//   pool.BeginAdding();
//   for (const Hero& hero : heroes) pool.Add().Show(hero);
//   pool.EndAdding();
#pragma once

#include "game/foundation/containers/enumerator.h"
#include "game/foundation/containers/indices.h"
#include "game/foundation/extensions/game_object_extensions.h"

namespace game {

template <class T>
class ChildPool {
public:
    // One that stands in a scene is hidden from now on, and serves as the model only.
    ChildPool(engine::SceneObject* parentTransform, engine::SceneObject& elementPrefab, int initialPoolSize)
        : _parentTransform(parentTransform), _elementPrefab(elementPrefab) {
        if (!GameObjectExtensions::IsPrefabAsset(elementPrefab)) elementPrefab.SetActive(false);
        SetElementCount(initialPoolSize);
        SetElementCount(0);
    }
    ChildPool(T& prototype, int initialPoolSize)
        : ChildPool(prototype.Owner().Parent(), prototype.Owner(), initialPoolSize) {}

    int ElementCount() const { return _activeElementCount; }
    int PoolSize() const { return static_cast<int>(_elementPool.size()); }  // hidden ones included
    T& operator[](int index) const { return *_elementPool[CheckedIndex(_elementPool, index)]; }
    T& GetElement(int index) const { return (*this)[index]; }
    T* Peek() const { return _activeElementCount > 0 ? &(*this)[_activeElementCount - 1] : nullptr; }  // the last shown

    void SetElementCount(int numElements) {
        _activeElementCount = numElements;
        while (PoolSize() < numElements) GrowPool();
        ShowActiveElements();
    }
    void Clear() { SetElementCount(0); }

    // Between these two, nothing is shown or hidden.
    void BeginAdding() {
        if (_inAddMode)
            throw engine::Error(
                "ChildPool cannot enter add mode - Already in add mode! Ensure you always call EndAdding() after "
                "BeginAdding()");
        _inAddMode = true;
        _activeElementCount = 0;
    }
    void EndAdding() {
        if (!_inAddMode)
            throw engine::Error(
                "ChildPool cannot exit add mode - Not in add mode! Ensure you always call BeginAdding() before "
                "EndAdding()");
        _inAddMode = false;
        ShowActiveElements();
    }
    T& Add() {
        if (_activeElementCount == PoolSize()) GrowPool();
        T& element = (*this)[_activeElementCount++];
        if (!_inAddMode) element.Owner().SetActive(true);
        return element;
    }

    bool Remove(const T& item) {  // hides it, and keeps it behind all others
        const auto found = std::find(_elementPool.begin(), _elementPool.end(), &item);
        if (found == _elementPool.end()) return false;
        if (found - _elementPool.begin() < _activeElementCount) --_activeElementCount;
        std::rotate(found, found + 1, _elementPool.end());
        _elementPool.back()->Owner().SetActive(false);
        return true;
    }

    void GrowPool() {
        engine::SceneObject& copy = _elementPrefab->Copy();
        T& element = *engine::Ref<T>(copy.GetComponentInChildren<T>(/*includeInactive*/ true));
        element.Owner().SetParent(_parentTransform.Get(), /*keepWorldPlace*/ false);
        element.Owner().SetLocalScale(engine::One);
        _elementPool.push_back(element);
    }

    Enumerator<engine::Ref<T>> GetEnumerator() const {  // those that are shown
        for (int i = 0; i < _activeElementCount; ++i) co_yield _elementPool[static_cast<size_t>(i)];
    }
    auto begin() const { return GetEnumerator().begin(); }
    auto end() const { return std::default_sentinel; }

private:
    void ShowActiveElements() {
        for (int i = 0; i < PoolSize(); ++i) (*this)[i].Owner().SetActive(i < _activeElementCount);
    }

    std::vector<engine::Ref<T>> _elementPool;  // the shown ones first
    int _activeElementCount = 0;
    engine::Ref<engine::SceneObject> _parentTransform;
    engine::Ref<engine::SceneObject> _elementPrefab;
    bool _inAddMode = false;
};

}  // namespace game
