/*
 * Turns even draws from the engine's shared generator into weighted picks, texts, bell-curve
 * values, directions and points. Every draw moves that generator on, so adding, dropping or
 * reordering draws changes what later calls give under the same seed. The normal numbers come by
 * rejection, so one call may take more draws than another. The circle functions build on each
 * other: a direction in the plane, then a length, then the shift to the centre. Fresh seeds come
 * from a separate generator and use up no draw.
 */
#include "game/maths/random/random_utils.h"

#include <random>

#include "game/maths/date_time.h"
#include "game/maths/random/temporary_random.h"

namespace game {

namespace {

// Standard normal numbers by the ziggurat method of Marsaglia and Tsang: 128 layers of equal area under the curve.
// Nearly all numbers cost one look at a table.
class GaussianSampler {
public:
    GaussianSampler() {
        _x[0] = _x[1] = R;
        _y[0] = Density(R);
        _y[1] = _y[0] + Area / R;
        // Each layer's right edge is where the curve falls to the top of the layer below, so
        // layers must be filled from the bottom up.
        for (size_t i = 2; i < Layers; ++i) {
            _x[i] = std::sqrt(-2 * std::log(_y[i - 1]));
            _y[i] = _y[i - 1] + Area / _x[i];
        }
        _x[Layers] = 0;
        // The bottom layer is a rectangle out to R plus the tail; this is the rectangle's part of
        // their common area.
        _surelyInside[0] = ToUnsigned(R * _y[0] / Area);
        // Left of the next layer's edge a point lies under the curve at any height in its layer,
        // so no density is needed there.
        for (size_t i = 1; i < Layers - 1; ++i) _surelyInside[i] = ToUnsigned(_x[i + 1] / _x[i]);
        _surelyInside[Layers - 1] = 0;
    }

    float NextSample() const {
        for (;;) {
            const int bits = engine::Random::Range(0, 256);
            // One draw serves twice: the low seven bits pick the layer, the eighth the sign. 0x85
            // means layer 5, positive.
            const size_t layer = static_cast<size_t>(bits & 0x7F);
            const float sign = (bits & 0x80) != 0 ? 1.0f : -1.0f;
            const uint32_t u = ToUnsigned(engine::Random::Unit());
            const float share = static_cast<float>(u) * 2.3283064e-10f;
            const bool isInside = u < _surelyInside[layer];
            if (layer == 0) return sign * (isInside ? share * (Area / _y[0]) : SampleTail());
            const float x = share * _x[layer];
            if (isInside) return sign * x;
            // Between the two edges a random height within the layer decides; a point above the
            // curve is dropped and all is drawn again.
            const float height = _y[layer - 1] + (_y[layer] - _y[layer - 1]) * engine::Random::Unit();
            if (height < Density(x)) return sign * x;
        }
    }

private:
    static constexpr size_t Layers = 128;
    static constexpr float R = 3.4426198f;  // where the tail begins
    static constexpr float Area = 0.0099125635f;

    static float Density(float x) { return std::exp(-x * x / 2); }
    static uint32_t ToUnsigned(float share) {  // of 2^32
        // A share of exactly 1 would give 2^32, one more than 32 bits hold, hence the cap.
        return static_cast<uint32_t>(std::min(static_cast<double>(share) * 4294967296.0, 4294967295.0));
    }
    static float NonZeroRandom() {
        float unit;
        // The logarithm of 0 is infinite, so zeros are drawn again.
        do unit = engine::Random::Unit();
        while (unit == 0);
        return unit;
    }
    // Exponential steps beyond R, kept only if 2y reaches x squared: with x = 0.2, y must be at
    // least 0.02.
    static float SampleTail() {
        float x, y;
        do {
            x = -std::log(NonZeroRandom()) / R;
            y = -std::log(NonZeroRandom());
        } while (2 * y < x * x);
        return R + x;
    }

    std::array<float, Layers + 1> _x;
    std::array<float, Layers> _y;
    std::array<uint32_t, Layers> _surelyInside;
};

int FirstNumberOf(uint32_t seed) {  // of another generator, equal on all devices
    // The mask clears the top bit, so the seed is never negative.
    return static_cast<int>(std::mt19937(seed)() & 0x7FFFFFFF);
}

}  // namespace

// ---- RandomUtils

int RandomUtils::ChooseIndex(std::span<float> weights, int numChoices) {
    float sum = 0;
    for (int i = 0; i < numChoices; ++i) {
        float& weight = weights[CheckedIndex(weights, i)];
        if (weight < 0) weight = 0;
        sum += weight;
    }
    if (sum == 0) throw engine::Error("Error choosing value: All probability weights are zero.");
    // With weights 1, 0, 3 the sum is 4; a draw of 2 passes the first, skips the zero and lands on
    // index 2.
    const float drawn = sum * Random::Unit();
    float passed = 0;
    int last = 0;  // also the answer when rounding leads past the end
    for (int i = 0; i < numChoices; ++i) {
        const float weight = weights[static_cast<size_t>(i)];
        if (weight == 0) continue;
        last = i;
        if (drawn < passed + weight) break;
        passed += weight;
    }
    return last;
}

std::optional<std::string> RandomUtils::GetRandomCharacters(int numChars, bool allowNumbers, bool allowLowercaseLetters,
                                                            bool allowUppercaseLetters) {
    std::string alphabet;  // each e stands twice in it: what was drawn from it before must come out the same
    if (allowNumbers) alphabet += "0123456789";
    if (allowLowercaseLetters) alphabet += "abcedefghijklmnopqrstuvwxyz";
    if (allowUppercaseLetters) alphabet += "ABCEDEFGHIJKLMNOPQRSTUVWXYZ";
    // This comes before the check of the count: with no kind allowed, even a negative count gives
    // no text instead of throwing.
    if (alphabet.empty()) return std::nullopt;
    if (numChars < 0) throw engine::OverflowError("The number of characters is negative");
    std::string characters;
    for (int i = 0; i < numChars; ++i) characters += Choose(alphabet);
    return characters;
}

engine::Vec4 RandomUtils::GetRandomVector4() {
    Vec4 vector;
    // The loop fixes the order of the draws; as constructor arguments they could be evaluated in
    // any order.
    for (int i = 0; i < 4; ++i) vector[i] = Random::Unit();
    return vector;
}
engine::Vec3 RandomUtils::GetRandomVector3() {
    Vec3 vector;
    for (int i = 0; i < 3; ++i) vector[i] = Random::Unit();
    return vector;
}
engine::Vec2 RandomUtils::GetRandomVector2() {
    Vec2 vector;
    for (int i = 0; i < 2; ++i) vector[i] = Random::Unit();
    return vector;
}
engine::Quat RandomUtils::GetRandomYRotation() {
    return engine::Euler(0, Random::Unit() * 360, 0);
}

float RandomUtils::GetGassianValue(float mean, float standardDeviation) {
    // Built at the first call; filling the tables draws nothing.
    static const GaussianSampler sampler;
    return sampler.NextSample() * standardDeviation + mean;
}
float RandomUtils::GetGaussianRange(float min, float max, float mean, float standardDeviation) {
    // Written as a negation so that a NaN limit throws too.
    if (!(min <= max)) throw engine::ArgumentError("The least value is above the greatest", "min");
    if (std::isnan(mean)) throw engine::ArgumentError("The mean is no number", "mean");
    // Draws until a value fits, then gives up: mean 5 with deviation 0 in 0 to 1 fails 10000 times
    // and returns 1.
    for (int attempts = 0; attempts < 10000; ++attempts)
        if (const float value = GetGassianValue(mean, standardDeviation); value >= min && value <= max) return value;
    return engine::Clamp(mean, min, max);
}

engine::Vec3 RandomUtils::OnUnitCircleOnPlane(Vec3 normal) {
    // A cross product is perpendicular to the normal, so it lies in the plane.
    return engine::Normalized(engine::Cross(Random::InsideUnitBall(), normal));
}
engine::Vec3 RandomUtils::InsideUnitCircleOnPlane(Vec3 normal) {
    const Vec3 direction = OnUnitCircleOnPlane(normal);
    // Half the points fall within half the radius, a quarter of the area.
    return direction * Random::Unit();
}
engine::Vec3 RandomUtils::InsideCircle(Vec3 center, float radius, Vec3 normal) {
    return center + InsideUnitCircleOnPlane(normal) * radius;
}
engine::Vec3 RandomUtils::OnCircle(Vec3 center, float radius, Vec3 normal) {
    return center + OnUnitCircleOnPlane(normal) * radius;
}
engine::Vec3 RandomUtils::OnUnitSphereCap(Vec3 coneDirection, float coneAngle) {
    // A cone of 60 gives 0 to 30 degrees off the axis; a negative one gives the axis itself.
    const float angle = Random::Range(0.0f, engine::Clamp(coneAngle * 0.5f, 0.0f, 180.0f)) * engine::DegToRad;
    const Vec2 around = engine::Normalized(Random::InsideUnitDisc());
    // Built around +z, which the rotation then turns to the cone's direction.
    const Vec3 local(std::sin(angle) * around.x, std::sin(angle) * around.y, std::cos(angle));
    return engine::LookRotation(coneDirection) * local;
}
engine::Vec3 RandomUtils::InsideBounds(const Bounds& bounds) {
    Vec3 place;
    for (int i = 0; i < 3; ++i) place[i] = Random::Range(-1.0f, 1.0f);
    return bounds.centre + place * bounds.extents;
}

void RandomUtils::RandomizeSeed() {
    // The low 16 bits of the clock pick one of 65536 starts.
    Random::Seed(FirstNumberOf(static_cast<uint32_t>(DateTime::Now().ticks & 0xFFFF)));
}
engine::Random::State RandomUtils::GetNewRandomStateFromSeed(int seed) {
    const TemporaryRandomSeed scope(seed);
    // The state is copied out before the scope's destructor puts the old one back.
    return Random::GetState();
}

// ---- scopes

TemporaryRandomSeed::TemporaryRandomSeed() : TemporaryRandomSeed(FirstNumberOf(std::random_device()())) {}

}  // namespace game
