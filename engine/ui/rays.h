// Faint rays behind a window, from the middle of its rectangle to the circle that fits into it. For large ones: a
// picture so wide takes half a frame where there is no graphics chip, and is blurred.
#pragma once

#include "engine/ui/flat_graphic.h"

namespace engine {

class Rays final : public FlatGraphic {
    DESIGNED(Rays, count)
public:
    int count = 20;

private:
    void Draw(FlatBatch& batch) override;
};

}  // namespace engine
