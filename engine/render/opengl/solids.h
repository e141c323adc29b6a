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

    int Triangles() const { return _triangles; }
    int Calls() const { return _calls; }

private:
    enum Light { Scenery, Waking, Asleep, Fighters, Outline, lightCount };
    struct Look {
        std::unique_ptr<ShaderProgram> program;
        int wake = -1, part = -1;
    };
    Look& LookFor(Light light, const Sight& sight, bool picture = false);
    void DrawPass(Sight::Pass pass, bool forShadow = false);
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
    std::array<Look, lightCount * 8> _looks;
    ShaderProgram _shadow{"shadow.vert", "shadow.frag"};
    int _triangles = 0, _calls = 0;
};

}  // namespace engine
