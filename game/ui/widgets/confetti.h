// Paper that rains over the whole screen, whatever scene is shown and however slow the game runs:
//
//   Confetti::HappyTime();
//   Confetti::Options options = Confetti::Options::Default();
//   options.particleCount = 90;
//   Confetti::Fire(options);
//
// All pieces are one graphic that draws itself. They move in steps of a sixtieth of a second, in pixels from the upper
// left corner.
#pragma once

#include <random>

#include "engine/core/routine.h"
#include "engine/ui/flat_graphic.h"
#include "game/names.h"

namespace game {

class Confetti : public FlatGraphic {
    DESIGNED(Confetti)
public:
    // One burst. Speeds and sizes are for a screen 720 high and grow with it.
    struct Options {
        int particleCount = 50;
        float angle = 90;          // degrees: 90 is up, 0 to the right
        float spread = 45;         // degrees across
        float startVelocity = 45;  // pixels a tick
        float decay = 0.9f;        // what a tick leaves of the speed
        float gravity = 1;
        float drift = 0;                       // sideways, pixels a tick
        int ticks = 200;                       // of life
        float originX = 0.5f, originY = 0.5f;  // shares of the screen from its upper left corner
        float scalar = 1;                      // size

        static Options Default() { return {}; }
    };

    static Confetti* Instance();  // made when it is first asked for; none while the program ends
    static void Fire(const Options& options);
    static void FireFrom(Vec3 world, Options options);  // from where the camera sees that place
    static void Burst(Vec2 pixel);                      // out of what was claimed there
    static void HappyTime();                            // for records, bosses and whatever was unlocked

    size_t Count() const { return _fettis.size(); }

    void OnFrame() override;

private:
    struct Fetti {
        float x, y, wobble, wobbleSpeed, velocity, angle2D, tiltAngle, drift, decay, gravity, scalar, random, tiltSin,
            tiltCos, wobbleX, wobbleY;
        int tick, totalTicks;
        bool circle;
        Colour color;
    };
    static constexpr float ReferenceHeight = 720;
    static constexpr double TickSeconds = 1.0 / 60;
    static constexpr size_t MaxParticles = 1200;
    static constexpr int CircleSegments = 8;

    void Spawn(const Options& options);
    void Tick();
    void Draw(FlatBatch& batch) override;
    Routine Celebrate();
    float Chance() { return std::uniform_real_distribution<float>(0, 1)(_chance); }

    std::vector<Fetti> _fettis;
    double _accumulator = 0;
    std::minstd_rand _chance;  // its own: two devices that play one run must not draw apart over their confetti
};

}  // namespace game
