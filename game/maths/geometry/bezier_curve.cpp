/*
 * Evaluates a cubic curve from its four points and measures distances along it. Positions and
 * derivatives take the parameter t, which need not advance evenly with the distance travelled. So
 * EstimateLength adds up the speed or short chords, GetTimeAtDistance searches for the t that
 * gives a wanted length, and DivideCurveIntoEqualSegments repeats that search for each segment.
 */
#include "game/maths/geometry/bezier_curve.h"

namespace game {

BezierCurve::BezierCurve(Vec3 startPoint, Vec3 endPoint, Vec3 normal, float perpendicularOffset, float parallelOffset)
    : StartPoint(startPoint), EndPoint(endPoint) {
    const Vec3 direction = engine::Normalized(endPoint - startPoint);
    // From (0, 0, 0) to (10, 0, 0) with normal (0, 1, 0), perpendicular 2 and parallel 3, this is
    // (3, 0, 2): the control points become (3, 0, 2) and (7, 0, -2).
    const Vec3 offset = engine::Cross(direction, normal) * perpendicularOffset + direction * parallelOffset;
    StartControlPoint = startPoint + offset;
    EndControlPoint = endPoint - offset;
}

engine::Vec3 BezierCurve::GetPosition(float t) const {
    const Vec3 a = engine::Lerp(StartPoint, StartControlPoint, t);
    const Vec3 b = engine::Lerp(StartControlPoint, EndControlPoint, t);
    const Vec3 c = engine::Lerp(EndControlPoint, EndPoint, t);
    return engine::Lerp(engine::Lerp(a, b, t), engine::Lerp(b, c, t), t);
}
engine::Vec3 BezierCurve::GetFirstDerivative(float t) const {
    return 3.0f * (StartControlPoint - StartPoint) + 6 * t * (StartPoint - 2.0f * StartControlPoint + EndControlPoint) +
           3 * t * t * (EndPoint - 3.0f * EndControlPoint + 3.0f * StartControlPoint - StartPoint);
}
engine::Vec3 BezierCurve::GetSecondDerivative(float t) const {
    return 6 * (1 - t) * (StartPoint - 2.0f * StartControlPoint + EndControlPoint) +
           6 * t * (StartControlPoint - 2.0f * EndControlPoint + EndPoint);
}

float BezierCurve::EstimateLength(float tStart, float tEnd, int numIntervals, bool highAccuracy) const {
    if (numIntervals <= 0) return 0;
    const int count = highAccuracy ? numIntervals + numIntervals % 2 : numIntervals;  // Simpson's rule takes pairs
    // Negative when tEnd lies before tStart, which makes Simpson's sum negative too.
    // GetTimeAtDistance needs that sign when a guess falls below 0.
    const float step = (tEnd - tStart) / static_cast<float>(count);
    float sum = 0;
    for (int i = 0; i <= count; ++i) {
        const float t = tStart + step * static_cast<float>(i);
        if (highAccuracy)
            sum += GetArcLengthIntegrand(t) * (i == 0 || i == count ? 1.0f : i % 2 == 1 ? 4.0f : 2.0f);
        else if (i > 0)
            sum += engine::Distance(GetPosition(t - step), GetPosition(t));
    }
    return highAccuracy ? sum * step / 3 : sum;
}

float BezierCurve::GetTimeAtDistance(float distance, float totalLength) const {
    if (totalLength == 0) return 0;
    // The share of the length is only the first guess; it is exact where the speed is constant.
    float t = distance / totalLength;
    for (int i = 0; i <= 1000; ++i) {  // Newton's method
        const float speed = GetArcLengthIntegrand(t);
        if (speed == 0) return t;
        const float next = t - (EstimateLength(0, t, 10, true) - distance) / speed;
        if (std::fabs(next - t) < 0.001f) return t;
        t = next;
    }
    return t;
}

std::vector<Line3> BezierCurve::DivideCurveIntoEqualSegments(int numSegments) const {
    std::vector<Line3> segments;
    const float total = EstimateLength(10, true);
    const float length = total / static_cast<float>(numSegments);
    Vec3 start = StartPoint;
    float distance = 0;
    for (int i = 0; i < numSegments; ++i) {
        // Equal along the curve, not in a straight line: 4 segments of a curve 12 long end at 3,
        // 6, 9 and 12.
        distance += length;
        const Vec3 end = GetPosition(GetTimeAtDistance(distance, total));
        segments.emplace_back(start, end);
        start = end;
    }
    return segments;
}

}  // namespace game
