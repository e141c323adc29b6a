// Where something that moves may throw its shadow, worked out on a coarse shadow map. Scenery that rests is copied from
// a picture (opengl/still_scenery.h): only what lies in such shade is to be darkened in every frame.
#pragma once

#include <array>

#include "engine/render/sight.h"

namespace engine {

class ThrownShade {
public:
    // Adds to `now` what rests and lies in the shade of what moves.
    void AddShaded(const Sight& resting, Sight& now, const Mat4& shadowView);

private:
    static constexpr int columns = 128, rows = 64;
    struct Box {
        int left, right, low, high;  // fields, each from here to before there
        float nearest, farthest;     // from the sun
    };
    static Box BoxOf(const Instance& instance, const Mat4& shadowView);
    bool IsShaded(const Box& box) const;
    template <class Use>
    void EachShadedPiece(const Instance& whole, const Mat4& shadowView, const Use& use) const;

    std::array<std::array<float, columns>, rows> _nearest;  // how far from the sun something throws a shadow there
};

}  // namespace engine
