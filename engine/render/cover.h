// What walls, floors and furniture hide, worked out on a coarse picture: what lies behind them need not be drawn, and
// the sky only where they leave it open.
#pragma once

#include <vector>

#include "engine/render/sight.h"

namespace engine {

class Cover {
public:
    // `view`: what the camera sees of the plane of the fight, when it looks straight at it. Else nothing is hidden.
    void Find(const Sight& sight, Rect view);
    void LeaveOutHidden(Sight& sight) const;

    const std::vector<Rect>& Openings() const { return _openings; }  // on the plane of the fight

private:
    struct Box {
        Vec3 low, high;
    };
    static Box BoundsOf(const Instance& instance);
    template <class Use>
    bool EachField(const Box& box, float margin, Use use) const;
    bool IsHidden(const Box& box) const;
    void FindOpenings();

    Vec3 _eye = Zero;
    Rect _view;
    float _field = 1;  // how wide the fields of the picture are on the plane of the fight
    int _columns = 0, _rows = 0;
    std::vector<float> _depths;  // z of what closes each field
    std::vector<Rect> _openings;
};

}  // namespace engine
