// What scene objects, components and assets have in common: an identity, a name, and references that know when it ends.
#pragma once

#include <cstdint>
#include <string>

#include "engine/core/ref.h"

namespace engine {

class Type;

class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    int64_t Id() const { return _id; }  // never given twice; later objects have larger ones
    virtual std::string Name() const = 0;

    // Destruction was asked for: it still works until the end of the step or frame, but is no longer found or called.
    bool IsDying() const { return _dying; }

    const Type& GetType() const;  // throws for a class that nobody listed or created through its type

private:
    friend LifeLine* LifeLineOf(const Object* object);
    friend class Type;
    friend class CopyMap;
    friend class SceneObject;
    friend class World;

    LifeLine* _life;
    int64_t _id;
    bool _dying = false;
    const Type* _type = nullptr;
    Object* _copy = nullptr;  // while a tree is being copied: this one's copy
};

// Takes effect at the end of the step or frame. Asking twice, or with nothing, does nothing.
void Destroy(Object* object);
template <class T>
void Destroy(const Ref<T>& thing) {
    Destroy(thing.Get());
}
void DestroyAfter(Object* object, float seconds);  // scaled time
template <class T>
void DestroyAfter(const Ref<T>& thing, float seconds) {
    DestroyAfter(thing.Get(), seconds);
}

}  // namespace engine
