// The base of every component that shows something in the world.
#pragma once

#include <vector>

#include "engine/core/component.h"

namespace engine {

class Sight;

class Renderer : public Component {
    DESIGNED(Renderer)
public:
    virtual Bounds WorldBounds() const = 0;
    bool IsSeen() const;  // a camera drew it in this frame or the last one

    void OnEnable() override;  // a class that overrides these calls them too
    void OnDisable() override;

private:
    friend class Drawing;
    virtual Bounds SeenBounds() const { return WorldBounds(); }  // with the light that it spreads
    virtual void AddTo(Sight& sight) = 0;                        // all that is to be seen of it
    virtual bool RestsSince(uint64_t) const { return false; }    // a frame: it stayed as it is for a while before
    static std::vector<Renderer*>& Shown();                      // all that are switched on, in no order

    static constexpr size_t nowhere = static_cast<size_t>(-1);
    size_t _place = nowhere;  // in the list
    uint64_t _seenInFrame = 0;
};

}  // namespace engine
