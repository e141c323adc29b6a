// Nothing below its object is seen, or touched, outside its rectangle.
#pragma once

#include <memory>

#include "engine/core/component.h"
#include "engine/ui/rect_transform.h"

namespace engine {

class Cut;

class Mask final : public Component {
    DESIGNED(Mask, corners)
public:
    float corners = 0;  // their radius; the cut is hard, so lay a border over round ones

    void OnMade(const Component* original) override;
    // What it leaves to be seen of a sheet on which it has this place. Made anew only when something has changed: most
    // masks rest, and there are dozens to ask in every frame.
    std::shared_ptr<const Cut> GetCut(const Mat4& place) const;

private:
    std::vector<Vec2> Outline(const Rect& rect) const;  // clockwise

    struct Shape {
        Mat4 place{0};
        Rect rect;
        float corners = 0;
        bool operator==(const Shape&) const = default;
    };
    mutable Shape _cutFor;
    mutable std::shared_ptr<const Cut> _cut;
};

}  // namespace engine
