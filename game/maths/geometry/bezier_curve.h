// A cubic Bezier curve, to be followed by its parameter or by the distance travelled.
#pragma once

#include <vector>

#include "game/maths/geometry/line.h"

namespace game {

class BezierCurve {
    using Vec3 = engine::Vec3;

public:
    Vec3 StartPoint, StartControlPoint, EndControlPoint, EndPoint;

    // Mind the order: the end comes before its control point.
    BezierCurve(Vec3 startPoint, Vec3 startControlPoint, Vec3 endPoint, Vec3 endControlPoint)
        : StartPoint(startPoint),
          StartControlPoint(startControlPoint),
          EndControlPoint(endControlPoint),
          EndPoint(endPoint) {}
    // Leaves to one side of the straight line and arrives from the other.
    BezierCurve(Vec3 startPoint, Vec3 endPoint, Vec3 normal, float perpendicularOffset, float parallelOffset);

    Vec3 GetPosition(float t) const;
    Vec3 GetFirstDerivative(float t) const;
    Vec3 GetSecondDerivative(float t) const;
    Vec3 GetDirection(float t) const { return engine::Normalized(GetFirstDerivative(engine::Clamp01(t))); }
    float GetArcLengthIntegrand(float t) const { return engine::Length(GetFirstDerivative(t)); }  // the speed

    // By Simpson's rule, or else by straight pieces.
    float EstimateLength(int numIntervals, bool highAccuracy) const {
        return EstimateLength(0, 1, numIntervals, highAccuracy);
    }
    float EstimateLength(float tStart, float tEnd, int numIntervals, bool highAccuracy) const;
    float GetTimeAtDistance(float distance) const { return GetTimeAtDistance(distance, EstimateLength(10, true)); }
    float GetTimeAtDistance(float distance, float totalLength) const;  // above 1 beyond the end
    std::vector<Line3> DivideCurveIntoEqualSegments(int numSegments) const;
};

}  // namespace game
