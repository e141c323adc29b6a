// How much the picture may cost, what it cost, and pictures of the picture.
#pragma once

#include <memory>
#include <string>

#include "engine/core/system.h"
#include "engine/core/type.h"
#include "engine/render/picture.h"

namespace engine {

class Mesh;
class Material;
class Camera;

class Graphics {
public:
    enum class Level { Low, Medium, High };

    // How much of a place's own light is drawn, colour by colour; all 1: just that.
    struct Relight {
        Colour sky, side, ground, sun;
    };

    // What a level switches. Each may also be set by itself.
    struct Switches {
        bool shadows = true;      // a shadow map; without it only soft patches under the feet
        bool lampCones = true;    // light in the air below lamps
        bool grading = true;      // contrast and saturation (FastMobileBloom)
        bool finish = true;       // its bloom and vignette
        bool roundShapes = true;  // more segments in trunks and heads
        bool softShadows = true;
        int samples = 0;  // a pixel, against jagged edges: 0, 2 or 4. Doubles the time without a graphics chip
        Relight light;
    };
    static void Reset();  // all looks as a fresh program has them: belongs to the steps at a program's start
    static void SetLevel(Level level);
    static Level GetLevel();
    static Switches& GetSwitches();

    static std::string ChipName();  // empty before anything was drawn
    static std::string ApiName();
    static bool HasChip();  // else the processor draws

    // Of the last frame.
    struct Cost {
        int triangles = 0, calls = 0;
        int hidden = 0;                                                           // renderers that no camera saw
        float milliseconds = 0, shadowMilliseconds = 0, overlayMilliseconds = 0;  // 0 unless they are measured
    };
    static const Cost& LastCost();
    static void SetMeasured(bool on);  // waits for the chip after each stage: only for benchmarks

    static Image Capture();                            // the screen, drawn once more as it is now
    static void SaveCapture(const std::string& file);  // as a PNG

    // ---- for one frame
    static void DrawLine(Vec3 from, Vec3 to, Colour colour);  // a help while developing
    static void DrawMesh(const Mesh& mesh, const Mat4& place, const Material& material, int layer = 0,
                         const Camera* onlyFor = nullptr);  // the material's values count as they are now
};
ENUM_NAMES(Graphics::Level, Low, Medium, High)

void ListRenderTypes(Types& types);

// Draws every frame into the current OpenGL context; comes last among the systems, before the window shows the picture.
std::unique_ptr<System> MakeDrawing();

}  // namespace engine
