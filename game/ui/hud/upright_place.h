// Where a piece of the interface goes on a screen that is higher than wide.
#pragma once

#include "engine/ui/rect_transform.h"
#include "game/names.h"

namespace game {

class UprightPlace : public Component {
    DESIGNED(UprightPlace, position, size)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    Vec2 position{0, 0};
    Vec2 size{0, 0};  // 0: as large as elsewhere

    Ref<RectTransform> _rect;
    Vec2 _position{0, 0}, _size{0, 0};  // elsewhere
    bool _isUpright = false;
};

}  // namespace game
