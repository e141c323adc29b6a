// Draws the solid part of what a camera sees: shadow map, fighters, the lit storey, the sleeping ones, outlines.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/opengl/forms.h"
#include "engine/render/opengl/program.h"
#include "engine/render/opengl/stream.h"
#include "engine/render/sight.h"

namespace engine {

class Solids {
public:
    void Upload(const Sight& sight);
    void DrawShadows();  // into a shadow map that is bound
    void Draw(const Sight& sight);
    void DrawOutlines(const Sight& sight);
    void SoftenOutlines(const Sight& sight);     // blended over all that is solid
    void DrawPlainOutlines(const Sight& sight);  // likewise, in place of both

    int Triangles() const { return _triangles; }
    int Calls() const { return _calls; }

private:
    enum Light { Scenery, Waking, Asleep, Fighters, Outline, lightCount };
    struct Look {
        std::unique_ptr<ShaderProgram> program;
        int wake = -1, part = -1, outline = -1, cover = -1;
    };
    using Switches = std::array<bool, 4>;  // shadows, soft ones, lamps, a picture
    Look& LookFor(Light light, const Sight& sight, bool picture = false);
    Look& LookWith(Light light, const Switches& on);
    void BuildNext(const Sight& sight);
    void DrawPass(Sight::Pass pass, bool forShadow = false);
    void DrawOutlines(const Sight& sight, float morePixels, float cover);
    void DrawSpecials(const Sight& sight, Sight::Pass pass, Light light, float wake);
    void DrawMesh(const Mesh& mesh, size_t firstByte);

    struct Batch {
        size_t firstByte;
        int count;
    };
    Forms _forms;
    Stream _instances{GL_ARRAY_BUFFER};
    std::vector<Instance> _all;
    std::array<std::array<Batch, formCount>, Sight::passCount> _batches{};
    size_t _firstSpecial = 0;
    size_t _nothing = 0;  // an instance that cannot be seen
    std::array<Look, lightCount * 16> _looks;
    bool _ready[lightCount][3][2] = {};  // see BuildNext
    ShaderProgram _shadow{"shadow.vert", "shadow.frag"};
    int _triangles = 0, _calls = 0;
};

}  // namespace engine
