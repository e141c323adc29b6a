/*
 * Keeps one canvas that outlives scene switches and throws bursts of paper on it. The static calls
 * fetch its graphic and hand it options; Spawn turns these into pieces with speeds and sizes
 * scaled to the screen, OnFrame moves them in fixed ticks, and Draw builds triangles from what the
 * last tick left. The bursts share one list of pieces, so its cap holds for them together.
 * Positions count downwards from the top until Draw turns them round.
 */
#include "game/ui/widgets/confetti.h"

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/window/screen.h"
#include "game/audio/effect_sound_bank_extenstions.h"

namespace game {

static Colour Dye(uint32_t rgb) {
    return {static_cast<float>(rgb >> 16) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255, 1};
}
static const std::array Palette = {Dye(0x26CCFF), Dye(0xA25AFD), Dye(0xFF5E7E), Dye(0x88FF5A),
                                   Dye(0xFCFF42), Dye(0xFFA62D), Dye(0xFF36FF)};

Confetti* Confetti::Instance() {
    static Ref<Confetti> instance;
    if (instance || World::IsQuitting()) return instance.Get();
    SceneObject& sheet = SceneObject::Create("Confetti Canvas");
    sheet.SurviveSceneSwitch();
    auto& canvas = sheet.AddComponent<ui::Canvas>();
    canvas.sortingOrder = 32000;
    canvas.Fit();
    instance = &SceneObject::Create("Confetti", &sheet).AddComponent<Confetti>();
    // The sheet covers the screen, so without this it could catch touches meant for what lies
    // below.
    instance->takesTouches = false;
    instance->GetRect().Stretch();
    return instance.Get();
}

void Confetti::Fire(const Options& options) {
    if (Confetti* const all = Instance()) all->Spawn(options);
}

void Confetti::FireFrom(Vec3 world, Options options) {
    if (const Camera* const camera = Camera::Main()) {
        const Vec3 pixel = camera->WorldToScreen(world);
        const Vec2 size(Screen::Size());
        // A place out of view fires from the nearest edge. The camera counts y from below, the
        // options from above: 540 of 720 gives 0.25. Without a camera the caller's origin stays.
        options.originX = Clamp01(pixel.x / size.x);
        options.originY = 1 - Clamp01(pixel.y / size.y);
    }
    Fire(options);
}

void Confetti::Burst(Vec2 pixel) {
    const Vec2 share = pixel / Vec2(Screen::Size());
    Fire({.particleCount = 70,
          .spread = 90,
          .startVelocity = 32,
          .ticks = 160,
          .originX = share.x,
          .originY = 1 - share.y});
}

void Confetti::HappyTime() {
    if (Confetti* const all = Instance()) all->StartRoutine(all->Celebrate());
}

Routine Confetti::Celebrate() {
    Options left{.particleCount = 140,
                 .angle = 60,
                 .spread = 55,
                 .startVelocity = 80,
                 .ticks = 260,
                 .originX = 0,
                 .originY = 1,
                 .scalar = 1.2f};
    Options right = left;
    right.angle = 120;
    right.originX = 1;
    Spawn(left);
    Spawn(right);
    co_await RealSeconds(0.18f);
    Spawn({.particleCount = 120, .spread = 160, .startVelocity = 42, .ticks = 240, .originY = 0.45f, .scalar = 1.1f});
    co_await RealSeconds(0.35f);
    left.particleCount = right.particleCount = 70;
    left.startVelocity = right.startVelocity = 65;
    Spawn(left);
    Spawn(right);
}

void Confetti::Spawn(const Options& options) {
    Vec2 size = GetRect().Size();
    // The rectangle may have no size yet when Instance has only just made it.
    if (size.x < 1 || size.y < 1) size = Vec2(Screen::Size());
    // A height of 1440 gives 2; below 360 it stays at 0.5, so that pieces don't shrink to dots.
    const float k = std::max(0.5f, size.y / ReferenceHeight);
    for (int i = 0; i < options.particleCount && _fettis.size() < MaxParticles; ++i) {
        Fetti one{};
        one.x = size.x * options.originX;
        one.y = size.y * options.originY;
        one.wobble = Chance() * 10;
        one.wobbleSpeed = std::min(0.11f, Chance() * 0.1f + 0.05f);
        one.velocity = k * options.startVelocity * (0.5f + Chance());
        // y grows downwards, so up is negative: 90 with a spread of 45 gives -112.5 to -67.5
        // degrees.
        one.angle2D = (-options.angle + options.spread * (0.5f - Chance())) * DegToRad;
        one.tiltAngle = (Chance() * 0.5f + 0.25f) * Pi;
        one.drift = k * options.drift;
        one.decay = options.decay;
        one.gravity = k * options.gravity * 3;
        one.scalar = k * options.scalar;
        one.random = Chance() + 2;
        one.totalTicks = options.ticks;
        one.circle = Chance() < 0.5f;
        // Rounding can make the draw come out as 1, which would index one past the last colour.
        one.color = Palette[std::min(static_cast<size_t>(Chance() * Palette.size()), Palette.size() - 1)];
        // Worked out here as well as in Tick, since a piece may be drawn before its first tick.
        one.wobbleX = one.x + 10 * one.scalar * std::cos(one.wobble);
        one.wobbleY = one.y + 10 * one.scalar * std::sin(one.wobble);
        one.tiltSin = std::sin(one.tiltAngle);
        one.tiltCos = std::cos(one.tiltAngle);
        _fettis.push_back(one);
    }
    EffectSoundBankExtenstions::Play(Assets::Find<EffectSoundBank>("Confetti"));
    Redraw();
}

void Confetti::OnFrame() {
    if (_fettis.empty()) return;
    // A long pause counts as 0.1 seconds, six ticks, so the pieces don't leap and the loop stays
    // short.
    _accumulator += std::min(Time::UnscaledDelta(), 0.1f);
    bool moved = false;
    // The tolerance lets a frame of a sixtieth that was rounded slightly short still have its
    // tick.
    for (; _accumulator >= TickSeconds - 1e-6; _accumulator -= TickSeconds) {
        Tick();
        moved = true;
    }
    if (moved) Redraw();
}

void Confetti::Tick() {
    for (Fetti& one : _fettis) {
        // The speed fades but the fall is steady. On a screen 720 high, 45 at a decay of 0.9
        // carries about 450 pixels in all, while gravity 1 adds 3 each tick, 600 over 200 ticks.
        one.x += std::cos(one.angle2D) * one.velocity + one.drift;
        one.y += std::sin(one.angle2D) * one.velocity + one.gravity;
        one.velocity *= one.decay;
        one.wobble += one.wobbleSpeed;
        one.wobbleX = one.x + 10 * one.scalar * std::cos(one.wobble);
        one.wobbleY = one.y + 10 * one.scalar * std::sin(one.wobble);
        one.tiltAngle += 0.1f;
        one.tiltSin = std::sin(one.tiltAngle);
        one.tiltCos = std::cos(one.tiltAngle);
        one.random = Chance() + 2;
        ++one.tick;
    }
    std::erase_if(_fettis, [](const Fetti& one) { return one.tick >= one.totalTicks; });
}

void Confetti::Draw(FlatBatch& batch) {
    const Rect all = GetRect().LocalRect();
    const auto corner = [&](float x, float y, Colour colour) {
        return AddCorner(batch, {all.x + x, all.YMax() - y}, colour);
    };
    for (const Fetti& one : _fettis) {
        Colour colour = one.color;
        colour.a = Clamp01(1 - static_cast<float>(one.tick) / static_cast<float>(one.totalTicks));
        if (!one.circle) {
            const float dx = one.random * one.scalar * one.tiltCos, dy = one.random * one.scalar * one.tiltSin;
            const uint32_t first = corner(one.x, one.y, colour);
            corner(one.wobbleX, one.y + dy, colour);
            corner(one.wobbleX + dx, one.wobbleY + dy, colour);
            corner(one.x + dx, one.wobbleY, colour);
            AddTriangle(batch, first, first + 1, first + 2);
            AddTriangle(batch, first, first + 2, first + 3);
            continue;
        }
        // Looks like a disc that tumbles: the wobble's cosine and sine set the two radii, so one
        // narrows as the other widens, up to 6 pixels at scalar 1.
        const float rx = std::fabs(one.wobbleX - one.x) * 0.6f, ry = std::fabs(one.wobbleY - one.y) * 0.6f;
        const float turn = Pi / 10 * one.wobble, c = std::cos(turn), s = std::sin(turn);
        const uint32_t middle = corner(one.x, one.y, colour);
        for (int i = 0; i < CircleSegments; ++i) {
            const float a = static_cast<float>(i) * 2 * Pi / CircleSegments;
            const float x = rx * std::cos(a), y = ry * std::sin(a);
            corner(one.x + x * c - y * s, one.y + x * s + y * c, colour);
        }
        // A fan around the middle. The remainder closes it: i = 8 gives 8 % 8 + 1 = 1, the first
        // corner of the rim.
        for (uint32_t i = 1; i <= CircleSegments; ++i)
            AddTriangle(batch, middle, middle + i, middle + i % CircleSegments + 1);
    }
}

}  // namespace game
