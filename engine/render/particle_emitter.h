// Small things that fly and vanish: sparks, chips, dust, drops. Effects emit them one by one.
#pragma once

#include <optional>

#include "engine/core/curve.h"
#include "engine/render/batch.h"
#include "engine/render/picture.h"
#include "engine/render/renderer.h"

namespace engine {

// One particle. What is not set is the emitter's.
struct Emission {
    std::optional<Vec3> position;  // in the world; else the emitter's own
    std::optional<Vec3> velocity;
    std::optional<Vec3> size;
    std::optional<Vec3> rotation;  // degrees
    std::optional<Vec3> spin;      // degrees a second
    std::optional<Colour> colour;
    std::optional<float> life;
    bool shapeMovesPosition = true;  // the emitter's shape is added to the position

    void SetSize(float all) { size = Vec3(all, all, all); }
};

class ParticleEmitter final : public Renderer {
    DESIGNED(ParticleEmitter, form, rays, inner, picture, colours, endColour, glow, life, lifeSpread, size, sizeSpread,
             sizeOverLife, coverOverLife, velocity, velocitySpread, least, tilt, spin, shape, burst, rate, gravity,
             drag, flutter, stretch, bounce, maximum, sortingOrder, emitting)
public:
    // Chip, Ball: solid and lit. Paper: a chip with writing. Disc: soft. Spark: a streak along its way. Star, Flat:
    // flat, facing the viewer.
    enum class Form { Chip, Ball, Paper, Disc, Spark, Star, Flat } form = Form::Disc;
    int rays = 5;                     // of stars
    float inner = 0.46f;              // and where they meet, as a share of their length
    Ref<Picture> picture;             // on flat ones
    std::vector<Colour> colours{{}};  // each particle draws one of these
    Colour endColour{1, 1, 1, 0};     // towards this one at its end, as far as the alpha says
    float glow = 0;                   // solid ones: light of their own; others: 1 adds light in place of covering
    float life = 1, lifeSpread = 0;   // seconds; spread: up to such a share more or less
    Vec3 size{0.1f, 0.1f, 0.1f};
    float sizeSpread = 0;
    Curve sizeOverLife = Curve::Constant(1), coverOverLife = Curve::Constant(1);
    Vec3 velocity{0, 0, 0}, velocitySpread{0, 0, 0};  // in the emitter's own frame
    float least = 0;                                  // none starts slower than this
    Vec3 tilt{0, 0, 0};                               // at the start, up to so many degrees either way
    Vec3 spin{0, 0, 0};                               // up to so many degrees a second, either way
    Vec3 shape{0, 0, 0};                              // half the size of the ellipsoid in which particles begin
    int burst = 0;                                    // particles at once whenever it is switched on
    float rate = 0;                                   // particles a second without being asked
    Vec3 gravity{0, 0, 0};
    float drag = 0;         // share of its speed that it loses a second
    float flutter = 0;      // sways like falling paper, at so many units a second
    float stretch = 0.05f;  // of sparks: length for each unit of speed
    float bounce = -1;      // share of its speed kept on the floor of its storey; -1: falls through
    int maximum = 200;      // alive at once; beyond, the oldest gives way
    int sortingOrder = 0;
    bool emitting = true;  // what `rate` asks for; Emit works always

    void Emit(const Emission& one);
    void Emit(int count);
    void Clear() { _particles.clear(); }
    size_t Count() const { return _particles.size(); }

    Bounds WorldBounds() const override;
    void OnEnable() override;
    void OnFrame() override;

private:
    struct Particle {
        Vec3 position, velocity, size, rotation, spin;
        Colour colour;
        float age, life, floor, sway;
    };
    void AddTo(Sight& sight) override;
    void AddSolid(Sight& sight, const Particle& particle, float progress) const;
    void AddSoft(Sight& sight, const Particle& particle, float progress) const;
    void AddFlat(const Particle& particle, float progress);
    Colour ColourAt(const Particle& particle, float progress) const;

    std::vector<Particle> _particles;  // the oldest first
    float _due = 0;
    FlatBatch _flat;
};
ENUM_NAMES(ParticleEmitter::Form, Chip, Ball, Paper, Disc, Spark, Star, Flat)

}  // namespace engine
