// What Graphics keeps for the part that draws.
#pragma once

#include <vector>

#include "engine/render/graphics.h"
#include "engine/render/sight.h"

namespace engine {

// Holds, in static members, the settings and costs behind Graphics together with the lines and
// meshes queued for one frame. A queued mesh carries its values with it instead of a material.
struct GraphicsState {
    static Graphics::Level level;
    static Graphics::Switches switches;
    static Graphics::Cost cost;
    static bool isMeasured;
    static bool hasChip;

    // ---- for one frame
    struct Line {
        Vec3 from, to;
        Colour colour;
    };
    struct OneMesh {
        Ref<const Mesh> mesh;
        Mat4 place;
        // Values, not a material: a later change to the material cannot reach an entry that is
        // already queued.
        Vec4 paint, shine;
        Ref<const Picture> picture;
        int layer;
        const Camera* onlyFor;
    };
    static std::vector<Line> lines;
    static std::vector<OneMesh> meshes;
    static void AddForOneFrame(Sight& sight, const Camera& camera);
};

}  // namespace engine
