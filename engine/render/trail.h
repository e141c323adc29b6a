// A ribbon behind something that moves, strongest at its end: swings of fists, thrown things.
#pragma once

#include "engine/core/curve.h"
#include "engine/render/renderer.h"

namespace engine {

class Trail final : public Renderer {
    DESIGNED(Trail, time, width, widthAlong, colour, endColour, minimumStep, sortingOrder, emitting)
public:
    float time = 0.2f;  // seconds until a point vanishes
    float width = 0.2f;
    Curve widthAlong{{0, 1}, {1, 0}};  // 0 at the thing, 1 at the oldest point
    Colour colour{1, 0.95f, 0.75f, 0.75f}, endColour{1, 0.95f, 0.75f, 0};
    float minimumStep = 0.03f;  // between two points
    int sortingOrder = 0;
    bool emitting = true;

    void Clear() { _points.clear(); }
    void AddPoint(Vec3 position);
    size_t PointCount() const { return _points.size(); }

    Bounds WorldBounds() const override;
    void OnEnable() override;
    void OnStart() override;
    void OnAfterFrame() override;

private:
    struct Point {
        Vec3 position;
        double born;
    };
    void AddTo(Sight& sight) override;
    std::vector<Point> _points;  // the oldest first
};

}  // namespace engine
