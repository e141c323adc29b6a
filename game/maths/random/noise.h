// Smooth noise (Ken Perlin's improved kind) and evenly spread random points.
//
// Along one line the noise is 0 at every multiple of 0.5: whatever shakes by it must not be read at whole numbers only.
#pragma once

#include <optional>
#include <vector>

#include "engine/core/maths.h"

namespace game::Noise {

using engine::Vec2;
using engine::Vec3;

// -1 to 1.
float GetPerlin(float x);
float GetPerlin(float x, float y);
float GetPerlin(float x, float y, float z);
inline float GetPerlin(Vec2 coord) {
    return GetPerlin(coord.x, coord.y);
}
inline float GetPerlin(Vec3 coord) {
    return GetPerlin(coord.x, coord.y, coord.z);
}

// 0 to 1; takes the same places.
template <class... Place>
float GetNormalizedPerlin(Place... place) {
    return (GetPerlin(place...) + 1) * 0.5f;
}

// Noise upon noise, each octave twice as fine and half as strong as the one before.
float GetFractalBrownianMotion(float x, int octave);
float GetFractalBrownianMotion(Vec2 coord, int octave);
float GetFractalBrownianMotion(Vec3 coord, int octave);
inline float GetFractalBrownianMotion(float x, float y, int octave) {
    return GetFractalBrownianMotion(Vec2(x, y), octave);
}
inline float GetFractalBrownianMotion(float x, float y, float z, int octave) {
    return GetFractalBrownianMotion(Vec3(x, y, z), octave);
}

// ---- points of which no two are nearer than a distance, spread without holes

inline constexpr int DEFAULT_POINTS_PER_POISSON_ITERATION = 30;

// The points by place: cells so small that each holds one at most.
struct PointGrid {
    int width = 0, height = 0;
    std::vector<std::optional<Vec2>> cells;  // row by row

    std::optional<Vec2>& At(int column, int row) { return cells.at(static_cast<size_t>(column + row * width)); }
};

// More tries a point fill the area better and take longer.
std::vector<Vec2> SampleUniformPoissonDiscInRectangle(Vec2 topLeft, Vec2 lowerRight, float minimumDistance,
                                                      int pointsPerIteration = DEFAULT_POINTS_PER_POISSON_ITERATION,
                                                      PointGrid* pointGrid = nullptr);
std::vector<Vec2> SampleUniformPoissonDiscInCircle(Vec2 center, float radius, float minimumDistance,
                                                   int pointsPerIteration = DEFAULT_POINTS_PER_POISSON_ITERATION,
                                                   PointGrid* pointGrid = nullptr);

}  // namespace game::Noise
