/*
 * Keeps a list of short-lived particles, moves them and hands them over for drawing. Emit fills in
 * a new one from the request, or else from the emitter's own values with random spread. OnFrame
 * first ages and moves what is there, drops what has outlived its life, and only then adds what
 * the rate asks for, so these new ones are first moved a frame later. AddTo turns age into
 * progress from 0 to 1 and draws by form: as solid instances, as flat quads in one batch, or as
 * blended shapes.
 */
#include "engine/render/particle_emitter.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/render/environment.h"
#include "engine/render/sight.h"

namespace engine {

// Looks draw from a generator of their own: what is seen must never change how the game goes on.
static float Chance() {
    // Must not be 0: shifts and exclusive ors would then yield 0 forever.
    static uint32_t state = 2463534242;
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    // The upper 24 bits, which a float holds exactly, divided by 2 to the 24th: from 0 to just
    // below 1.
    return static_cast<float>(state >> 8) / 16777216.0f;
}
static float EitherWay() {
    return Chance() * 2 - 1;
}
static Vec3 EitherWay(Vec3 most) {
    const float x = EitherWay() * most.x, y = EitherWay() * most.y, z = EitherWay() * most.z;
    return {x, y, z};
}

void ParticleEmitter::Emit(const Emission& one) {
    // Also guards the next line, which would otherwise erase from an empty list when the maximum
    // is 0.
    if (maximum <= 0) return;
    // New ones go to the back, so the front is the oldest. Erasing there moves all the others up
    // by one.
    if (_particles.size() >= static_cast<size_t>(maximum)) _particles.erase(_particles.begin());
    const SceneObject& owner = Owner();
    Particle particle{};
    particle.position = one.position.value_or(owner.Position());
    if (shape != Zero && (!one.position || one.shapeMovesPosition)) {
        // Points of a cube are drawn until one lies in the unit ball, about two tries on average.
        // That spreads them evenly; scaling by the shape then makes the ball an ellipsoid.
        Vec3 inside = EitherWay(One);
        while (LengthSquared(inside) > 1) inside = EitherWay(One);
        particle.position += owner.DirectionToWorld(inside * shape);
    }
    // A given velocity is taken as it is, in the world. The emitter's own gets its spread first
    // and is then turned with the owner.
    particle.velocity = one.velocity ? *one.velocity : owner.DirectionToWorld(velocity + EitherWay(velocitySpread));
    // A slow one keeps its direction: at speed 0.5 with a least of 2 it is multiplied by 4. One at
    // rest has no direction and stays at rest.
    if (const float speed = Length(particle.velocity); !one.velocity && speed > 0 && speed < least)
        particle.velocity *= least / speed;
    // One draw for all three axes keeps the proportions: a spread of 0.2 gives 0.8 to 1.2 times
    // the size.
    particle.size = one.size ? *one.size : size * (1 + sizeSpread * EitherWay());
    particle.rotation = one.rotation ? *one.rotation : EulerAngles(owner.Rotation()) + EitherWay(tilt);
    particle.spin = one.spin ? *one.spin : EitherWay(spin);
    const size_t drawn = std::min(static_cast<size_t>(Chance() * static_cast<float>(colours.size())),
                                  colours.empty() ? 0 : colours.size() - 1);
    particle.colour = one.colour ? *one.colour : colours.empty() ? Colour() : colours[drawn];
    // Never 0, even with a spread of 1 or more, because AddTo divides by it.
    particle.life = std::max(one.life ? *one.life : life * (1 + lifeSpread * EitherWay()), 0.001f);
    const float height = Storeys::Current().height;
    // The floor below the starting point, fixed for life: with storeys 3 high, a start at 7.5
    // gives 6.
    particle.floor = height > 0 ? std::floor(particle.position.y / height) * height : 0;
    // A phase of its own, so that particles born together do not flutter in step.
    particle.sway = Chance() * 2 * Pi;
    _particles.push_back(particle);
}

void ParticleEmitter::Emit(int count) {
    // More than the maximum would only push out others of the same burst.
    for (int i = 0; i < std::min(count, maximum); ++i) Emit(Emission{});
}

void ParticleEmitter::OnEnable() {
    Renderer::OnEnable();
    Emit(burst);
}

void ParticleEmitter::OnFrame() {
    const float seconds = Time::Delta();
    for (Particle& particle : _particles) {
        particle.age += seconds;
        particle.velocity += gravity * seconds;
        // Held at 0, since a long frame would otherwise turn the motion round: drag 12 over 0.1
        // seconds gives -0.2.
        particle.velocity *= std::max(1 - drag * seconds, 0.0f);
        particle.position += particle.velocity * seconds;
        // Shifts the place and leaves the velocity alone, so the swaying neither builds up nor is
        // slowed by drag.
        if (flutter > 0) particle.position.x += std::sin(particle.age * 5 + particle.sway) * flutter * seconds;
        particle.rotation += particle.spin * seconds;
        // The position is the centre, so it stops half its height above the floor.
        const float lowest = particle.floor + particle.size.y / 2;
        // One that already rises is left alone, or it would be turned down again while still below
        // the mark.
        if (bounce >= 0 && particle.position.y < lowest && particle.velocity.y < 0) {
            particle.position.y = lowest;
            // Falling at 4 with a bounce of 0.5 it rises at 2, and sideways keeps 0.6 of its
            // speed. Gravity pulls a resting one down again in the next frame, which leads back
            // here and to rest once more.
            particle.velocity *= Vec3(0.6f, -bounce, 0.6f);
            particle.spin *= 0.5f;
            if (particle.velocity.y < 0.3f) {  // comes to rest, flat
                particle.velocity = Zero;
                particle.spin = Zero;
                particle.rotation = Vec3(particle.rotation.x > 0 ? 90 : -90, particle.rotation.y, 0);
            }
        }
    }
    std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.life; });
    if (!emitting || rate <= 0) return;
    // The fraction is carried on: rate 30 over 0.05 seconds makes 1.5, so one is emitted and 0.5
    // waits. The cap keeps a long frame from emitting more than may live at once.
    _due = std::min(_due + rate * seconds, static_cast<float>(maximum));
    for (; _due >= 1; _due -= 1) Emit(Emission{});
}

Bounds ParticleEmitter::WorldBounds() const {
    if (_particles.empty()) return {Owner().Position(), {}};
    Bounds bounds{_particles.front().position, {}};
    float largest = 0;
    for (const Particle& particle : _particles) {
        bounds.Encapsulate(particle.position);
        largest = std::max({largest, particle.size.x, particle.size.y, Length(particle.velocity) * stretch});
    }
    // Only centres were enclosed so far. The margin is the largest width, height or streak length
    // found, on every side.
    bounds.extents += Vec3(largest);
    return bounds;
}

Colour ParticleEmitter::ColourAt(const Particle& particle, float progress) const {
    // The end colour's alpha is a share of the way, not a cover: at 0.5 a particle ends halfway
    // between both colours. Cover comes from its own alpha and the curve.
    const float far = progress * endColour.a;
    const Colour from = particle.colour;
    return {from.r + (endColour.r - from.r) * far, from.g + (endColour.g - from.g) * far,
            from.b + (endColour.b - from.b) * far, from.a * Clamp01(coverOverLife.Evaluate(progress))};
}

void ParticleEmitter::AddSolid(Sight& sight, const Particle& particle, float progress) const {
    const Vec3 half = particle.size * (sizeOverLife.Evaluate(progress) / 2);
    // glm stores columns, so the transposed matrix gives the rows that an instance wants, with the
    // position in their fourth places.
    const glm::mat3 rows = glm::transpose(glm::mat3(Euler(particle.rotation)));
    const Colour colour = ColourAt(particle, progress);
    const Vec3 light = AsLight(colour);
    const bool isBall = form == Form::Ball;
    const Instance instance{Vec4(rows[0], particle.position.x),
                            Vec4(rows[1], particle.position.y),
                            Vec4(rows[2], particle.position.z),
                            Vec4(half, isBall ? -1 : 0),
                            Vec4(light, 1),
                            Vec4(light * glow, 0)};
    const bool awake = sight.storeys.Awake(particle.position.y) > 0;
    const Sight::Pass pass = awake ? Sight::Pass::Scenery : Sight::Pass::Asleep;
    sight.Add(pass, isBall ? sight.BallFor(half.x * 2, particle.position) : engine::Form::Block, instance);
    if (form != Form::Paper || !sight.roundShapes) return;
    for (int line = 0; line < 3; ++line) {
        Instance ink = instance;
        const float place = static_cast<float>(line);
        // Each line is shifted left by as much as its half width shrinks, 0.14, so all three begin
        // at -0.71 of the half width. Transposing the rows gives back the rotation, so the writing
        // turns with the paper.
        const Vec3 at =
            particle.position + glm::transpose(rows) * (half * Vec3(-0.14f * place, 0.48f - 0.41f * place, 0));
        ink.rowX.w = at.x;
        ink.rowY.w = at.y;
        ink.rowZ.w = at.z;
        // Twice as thick as the paper, so the ink stands out on both faces.
        ink.shape = Vec4(half * Vec3(0.71f - 0.14f * place, 0.05f, 2), 0);
        ink.paint = Vec4(0.2f, 0.25f, 0.38f, 1);
        ink.shine = Vec4(0);
        sight.Add(pass, engine::Form::Block, ink);
    }
}

void ParticleEmitter::AddSoft(Sight& sight, const Particle& particle, float progress) const {
    const Colour colour = ColourAt(particle, progress);
    // Premultiplied. Glow takes away only the alpha: at 1 it is 0, so the light is added and
    // nothing behind is covered.
    const Vec4 paint = Vec4(colour.r, colour.g, colour.b, 1 - glow) * colour.a;
    const Vec3 half = particle.size * (sizeOverLife.Evaluate(progress) / 2);
    const Vec3 at = particle.position;
    if (form == Form::Disc) {
        sight.Halo(at, Right * half.x, Up * half.y, paint);
    } else if (form == Form::Star) {
        sight.Star(at, half.x, rays, inner, paint, particle.rotation.z * DegToRad);
    } else {  // a spark: thin at its tail, thickest near its head
        // Across both the flight and the view, so the streak shows its breadth to the viewer.
        const Vec3 way = Normalized(particle.velocity), side = Normalized(Cross(way, sight.forward)) * half.x;
        const Vec3 head = at + way * half.x, tail = at - way * (Length(particle.velocity) * stretch + half.x);
        sight.Triangle({tail, paint * 0.2f}, {at + side, paint}, {at - side, paint});
        sight.Triangle({head, paint}, {at + side, paint}, {at - side, paint});
    }
}

void ParticleEmitter::AddFlat(const Particle& particle, float progress) {
    const Colour colour = ColourAt(particle, progress);
    const Vec2 half = Vec2(particle.size) * (sizeOverLife.Evaluate(progress) / 2);
    const glm::mat3 turn(Euler(particle.rotation));
    const Rect part = picture ? picture->TexturePart() : Rect{0, 0, 1, 1};
    const uint32_t bytes = AsBytes(colour);
    // All particles share one list, so the indices of the second quad start at 4.
    const uint32_t first = static_cast<uint32_t>(_flat.vertices.size());
    for (const auto& [x, y] : {std::pair{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}) {
        const float right = static_cast<float>(x), up = static_cast<float>(y);
        _flat.vertices.push_back({particle.position + turn * Vec3(right * half.x, up * half.y, 0),
                                  Vec2(part.x + (right + 1) / 2 * part.width, part.y + (1 - up) / 2 * part.height),
                                  bytes});
    }
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) _flat.indices.push_back(first + corner);
}

void ParticleEmitter::AddTo(Sight& sight) {
    // The front particle is read below, which an empty list does not have.
    if (_particles.empty()) return;
    const bool isSolid = form == Form::Chip || form == Form::Ball || form == Form::Paper, isFlat = form == Form::Flat;
    _flat.picture = picture.Get();
    _flat.vertices.clear();
    _flat.indices.clear();
    // The whole cloud is placed in the blended order by its oldest particle, not one by one.
    if (!isSolid && !isFlat) sight.BeginBlended(sortingOrder, _particles.front().position);
    for (const Particle& particle : _particles) {
        const float progress = particle.age / particle.life;
        if (isSolid)
            AddSolid(sight, particle, progress);
        else if (isFlat)
            AddFlat(particle, progress);
        else
            AddSoft(sight, particle, progress);
    }
    if (!isSolid && !isFlat) sight.EndBlended();
    // No transform: the corners are already in the world.
    if (isFlat) sight.AddFlat(_flat, Mat4(1), {}, sortingOrder, /*isOnTop*/ false);
}

}  // namespace engine
