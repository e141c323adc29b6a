/*
 * Computes gradient noise in one to three dimensions, sums of it over octaves, and random points
 * that keep a minimum distance. For noise, each coordinate becomes a Cell, hashes of the cell
 * indices pick a gradient for each lattice corner, and Lerp blends the corners by the faded
 * offsets. The noise depends on its input alone, the points on engine::Random. The sampler serves
 * a single Sample call: its grid finds close neighbours, and its active list holds the points
 * around which more are tried.
 */
#include "game/maths/random/noise.h"

#include <algorithm>
#include <array>

#include "engine/core/errors.h"
#include "engine/core/random.h"

namespace game::Noise {

namespace {

// The permutation of the published reference, its first entry repeated for the neighbour of the last.
constexpr std::array<uint8_t, 257> perm = {
    151, 160, 137, 91,  90,  15,  131, 13,  201, 95,  96,  53,  194, 233, 7,   225, 140, 36,  103, 30,  69,  142,
    8,   99,  37,  240, 21,  10,  23,  190, 6,   148, 247, 120, 234, 75,  0,   26,  197, 62,  94,  252, 219, 203,
    117, 35,  11,  32,  57,  177, 33,  88,  237, 149, 56,  87,  174, 20,  125, 136, 171, 168, 68,  175, 74,  165,
    71,  134, 139, 48,  27,  166, 77,  146, 158, 231, 83,  111, 229, 122, 60,  211, 133, 230, 220, 105, 92,  41,
    55,  46,  245, 40,  244, 102, 143, 54,  65,  25,  63,  161, 1,   216, 80,  73,  209, 76,  132, 187, 208, 89,
    18,  169, 200, 196, 135, 130, 116, 188, 159, 86,  164, 100, 109, 198, 173, 186, 3,   64,  52,  217, 226, 250,
    124, 123, 5,   202, 38,  147, 118, 126, 255, 82,  85,  212, 207, 206, 59,  227, 47,  16,  58,  17,  182, 189,
    28,  42,  223, 183, 170, 213, 119, 248, 152, 2,   44,  154, 163, 70,  221, 153, 101, 155, 167, 43,  172, 9,
    129, 22,  39,  253, 19,  98,  108, 110, 79,  113, 224, 232, 178, 185, 112, 104, 218, 246, 97,  228, 251, 34,
    242, 193, 238, 210, 144, 12,  191, 179, 162, 241, 81,  51,  145, 235, 249, 14,  239, 107, 49,  192, 214, 31,
    181, 199, 106, 157, 184, 84,  204, 176, 115, 121, 50,  45,  127, 4,   150, 254, 138, 236, 205, 93,  222, 114,
    67,  29,  24,  72,  243, 141, 128, 195, 78,  66,  215, 61,  156, 180, 151};

// Maps 0..1 to -1..1: 0.75 becomes 0.5.
float NormalizeInput(float f) {
    return (f - 0.5f) * 2;
}
// Slope and curvature are 0 at both ends, so neighbouring cells join without a crease. 0.5 stays
// 0.5, 0.25 becomes about 0.10.
float Fade(float t) {
    return t * t * t * (t * (6 * t - 15) + 10);
}

// One coordinate on the lattice, whose points lie half a unit apart.
struct Cell {
    explicit Cell(float f) {
        const float place = NormalizeInput(f);
        // The mask wraps negative places as well: 0.4 gives place -0.2, index 255 and within 0.8.
        // The noise therefore repeats every 256 cells, which is 128 units of input.
        index = engine::FloorToInt(place) & 255;
        within = place - std::floor(place);
        faded = Fade(within);
    }
    int index;
    float within, faded;
};

int Hash(int index) {
    // The mask is needed because callers pass a hash plus an index, up to 510.
    return perm[static_cast<size_t>(index & 255)];
}
int HashOfNext(int index) {
    // Same as Hash(index + 1): adding after the mask lets 255 reach entry 256, the repeated first
    // one.
    return perm[static_cast<size_t>((index & 255) + 1)];
}
float Lerp(float t, float a, float b) {
    return a + t * (b - a);
}

// Each Grad is the dot product of the offset from a corner with a gradient whose signs come from
// the low bits of the hash.
float Grad(int hash, float x) {
    return (hash & 1) != 0 ? -x : x;
}
float Grad(int hash, float x, float y) {
    return ((hash & 1) != 0 ? -x : x) + ((hash & 2) != 0 ? -y : y);
}
float Grad(int hash, float x, float y, float z) {
    const int h = hash & 15;
    // Two of the three axes take part: h = 5 gives -x + z. Cases 12 to 15 repeat earlier
    // directions, so that 16 hashes share 12 gradients.
    return Grad(hash, h < 8 ? x : y, h < 4 ? y : h == 12 || h == 14 ? x : z);
}

template <class Place>
float Fractal(Place place, int octave) {
    // Three octaves weigh 0.5, 0.25 and 0.125, so the weights add up to less than 1. An octave
    // count of 0 or below gives 0.
    float sum = 0, amplitude = 0.5f;
    for (int i = 0; i < octave; ++i) {
        sum += amplitude * GetPerlin(place);
        place *= 2.0f;
        amplitude *= 0.5f;
    }
    return sum;
}

}  // namespace

float GetPerlin(float x) {
    const Cell cx(x);
    // The blend reaches at most 0.5, halfway between two points; doubling it stretches the range
    // to -1..1. On the points themselves the noise is 0.
    return Lerp(cx.faded, Grad(Hash(cx.index), cx.within), Grad(HashOfNext(cx.index), cx.within - 1)) * 2;
}

float GetPerlin(float x, float y) {
    const Cell cx(x), cy(y);
    // The hash of x shifts the y index: a stands for the left column and b for the right, and Hash
    // and HashOfNext of them give the lower and upper corners.
    const int a = Hash(cx.index) + cy.index, b = HashOfNext(cx.index) + cy.index;
    const float low = Lerp(cx.faded, Grad(Hash(a), cx.within, cy.within), Grad(Hash(b), cx.within - 1, cy.within));
    const float high = Lerp(cx.faded, Grad(HashOfNext(a), cx.within, cy.within - 1),
                            Grad(HashOfNext(b), cx.within - 1, cy.within - 1));
    return Lerp(cy.faded, low, high);
}

float GetPerlin(float x, float y, float z) {
    const Cell cx(x), cy(y), cz(z);
    const int a = Hash(cx.index) + cy.index, b = HashOfNext(cx.index) + cy.index;
    // Blends the four corners of one z face: row goes along x, layer along y, and the last Lerp
    // joins the faces along z. The function passed in picks the face, Hash the near one and
    // HashOfNext the next.
    const auto layer = [&](int (*hash)(int), float zWithin) {
        const auto row = [&](int left, int right, float yWithin) {
            return Lerp(cx.faded, Grad(hash(left + cz.index), cx.within, yWithin, zWithin),
                        Grad(hash(right + cz.index), cx.within - 1, yWithin, zWithin));
        };
        return Lerp(cy.faded, row(Hash(a), Hash(b), cy.within), row(HashOfNext(a), HashOfNext(b), cy.within - 1));
    };
    return Lerp(cz.faded, layer(Hash, cz.within), layer(HashOfNext, cz.within - 1));
}

float GetFractalBrownianMotion(float x, int octave) {
    return Fractal(x, octave);
}
float GetFractalBrownianMotion(Vec2 coord, int octave) {
    return Fractal(coord, octave);
}
float GetFractalBrownianMotion(Vec3 coord, int octave) {
    return Fractal(coord, octave);
}

// ---- points

namespace {

// Bridson's method: new points are tried around those that still have room.
class UniformPoissonDiskSampler {
public:
    // With a radius the area is a disc around the centre; without one the squared limit is
    // infinite and rejects nothing.
    UniformPoissonDiskSampler(Vec2 topLeft, Vec2 lowerRight, std::optional<float> radius, float minimumDistance)
        : _topLeft(topLeft),
          _lowerRight(lowerRight),
          _center((topLeft + lowerRight) * 0.5f),
          _rejectionSqDistance(radius ? *radius * *radius : engine::Infinity),
          _minimumDistance(minimumDistance) {
        const Vec2 dimensions = lowerRight - topLeft;
        // An area without size yields just its corner, as no try can pass the bounds test.
        // _cellSize stays 1 here, so CellOf has something to divide by.
        if (dimensions == Vec2(0, 0)) {
            _grid = {1, 1, {std::nullopt}};
            return;
        }
        // Written as a negation to refuse NaN too.
        if (!(minimumDistance > 0)) throw engine::ArgumentOutOfRangeError("minimumDistance");
        // The diagonal of a cell is then about minimumDistance, so one optional point per cell is
        // enough.
        _cellSize = minimumDistance / 1.4142135f;
        _grid.width = CellCount(dimensions.x);
        _grid.height = CellCount(dimensions.y);
        // Multiplied as size_t, since two sides that each passed CellCount can still overflow an
        // int together.
        const size_t count = static_cast<size_t>(_grid.width) * static_cast<size_t>(_grid.height);
        if (count > MostCells) throw engine::ArgumentOutOfRangeError("minimumDistance");
        _grid.cells.resize(count);
    }

    std::vector<Vec2> Sample(int pointsPerIteration, PointGrid* pointGrid) {
        AddFirst();
        while (!_active.empty()) {
            const size_t index = static_cast<size_t>(engine::Random::Range(0, static_cast<int>(_active.size())));
            const Vec2 point = _active[index];
            bool found = false;
            // The |= does not stop at the first success, so a point can gain several neighbours in
            // one round. A round without any retires it, which is how the loop comes to an end.
            for (int i = 0; i < pointsPerIteration; ++i) found |= TryNextTo(point);
            if (!found) _active.erase(_active.begin() + static_cast<std::ptrdiff_t>(index));
        }
        if (pointGrid) *pointGrid = std::move(_grid);
        return std::move(_points);
    }

private:
    static constexpr int MostCells = 1 << 24;  // memory

    int CellCount(float dimension) const {
        // The far edge needs a cell of its own: 9 units at cell size 3 make 4 cells.
        const float count = std::trunc(dimension / _cellSize) + 1;
        // Checked while still a float, because casting NaN or too large a value to int is
        // undefined.
        if (!(count >= 1 && count <= MostCells)) throw engine::ArgumentOutOfRangeError("minimumDistance");
        return static_cast<int>(count);
    }
    int CellOf(float offset) const {
        return static_cast<int>(static_cast<double>(offset) / static_cast<double>(_cellSize));
    }
    bool IsTooFarOut(Vec2 point) const { return engine::LengthSquared(point - _center) > _rejectionSqDistance; }

    void Accept(Vec2 point) {
        _grid.At(CellOf(point.x - _topLeft.x), CellOf(point.y - _topLeft.y)) = point;
        _active.push_back(point);
        _points.push_back(point);
    }
    void AddFirst() {
        Vec2 point;
        // Draws from the whole rectangle until a point lies within the disc.
        do {
            for (int i = 0; i < 2; ++i)
                point[i] = _topLeft[i] + engine::Random::Unit() * (_lowerRight[i] - _topLeft[i]);
        } while (IsTooFarOut(point));
        Accept(point);
    }
    bool TryNextTo(Vec2 point) {
        // Between one and two minimum distances away. Radius is drawn before angle; swapping them
        // would change the points that a given random sequence leads to.
        const float radius = _minimumDistance + engine::Random::Unit() * _minimumDistance;
        const float angle = engine::Random::Unit() * 6.2831855f;
        const Vec2 tried(point.x + radius * std::sin(angle), point.y + radius * std::cos(angle));
        // Only the upper edge counts as outside: the areas that were sampled before must come out the same.
        if (!(tried.x >= _topLeft.x && tried.x < _lowerRight.x && tried.y > _topLeft.y && tried.y < _lowerRight.y))
            return false;
        if (IsTooFarOut(tried)) return false;
        const int column = CellOf(tried.x - _topLeft.x), row = CellOf(tried.y - _topLeft.y);
        // Two cells to each side suffice: from three columns or rows away the gap is at least two
        // cells, about 1.41 times the minimum distance.
        for (int x = std::max(0, column - 2); x < std::min(_grid.width, column + 3); ++x)
            for (int y = std::max(0, row - 2); y < std::min(_grid.height, row + 3); ++y)
                if (const auto& other = _grid.At(x, y); other && engine::Distance(*other, tried) < _minimumDistance)
                    return false;
        Accept(tried);
        return true;
    }

    Vec2 _topLeft, _lowerRight, _center;
    float _rejectionSqDistance, _minimumDistance;
    float _cellSize = 1;
    PointGrid _grid;
    std::vector<Vec2> _active, _points;
};

}  // namespace

std::vector<Vec2> SampleUniformPoissonDiscInRectangle(Vec2 topLeft, Vec2 lowerRight, float minimumDistance,
                                                      int pointsPerIteration, PointGrid* pointGrid) {
    return UniformPoissonDiskSampler(topLeft, lowerRight, std::nullopt, minimumDistance)
        .Sample(pointsPerIteration, pointGrid);
}
std::vector<Vec2> SampleUniformPoissonDiscInCircle(Vec2 center, float radius, float minimumDistance,
                                                   int pointsPerIteration, PointGrid* pointGrid) {
    // The square around the disc: centre (5, 5) and radius 2 give (3, 3) to (7, 7).
    return UniformPoissonDiskSampler(center - radius, center + radius, radius, minimumDistance)
        .Sample(pointsPerIteration, pointGrid);
}

}  // namespace game::Noise
