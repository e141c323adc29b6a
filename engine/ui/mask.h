// Nothing below its object is seen, or touched, outside its rectangle.
#pragma once

#include "engine/core/component.h"
#include "engine/ui/rect_transform.h"

namespace engine {

class Mask final : public Component {
    DESIGNED(Mask, corners)
public:
    float corners = 0;  // their radius; the cut is hard, so lay a border over round ones

    void OnMade(const Component* original) override;
    std::vector<Vec2> Outline() const;  // in the units of its rectangle, clockwise
};

}  // namespace engine
