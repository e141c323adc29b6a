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
    void Upload(const Sight& sight, Vec3 sunWay);
    void DrawShadows();  // into a shadow map that is bound
    void Draw(const Sight& sight);
    void DrawShade(const Sight& sight);     // of what moves on what rests, blended over it
    void DrawOutlines(const Sight& sight);  // blended over all that is solid

    int Triangles() const { return _triangles; }
    int Calls() const { return _calls; }

private:
    enum Light { Scenery, Waking, Asleep, Fighters, Outline, Shade, RoundFighters, RoundOutline, lightCount };
    struct Look {
        std::unique_ptr<ShaderProgram> program;
        int wake = -1, part = -1, outline = -1, pixels = -1;
    };
    using Switches = std::array<bool, 6>;  // shadows, soft ones, lamps, a picture, many samples, grading
    Look& LookFor(Light light, const Sight& sight, bool picture = false);
    Look& LookWith(Light light, const Switches& on);
    void BuildNext(const Sight& sight);
    void DrawSpecials(const Sight& sight, Sight::Pass pass, Light light, float wake);
    void DrawMesh(const Mesh& mesh, size_t firstByte);

    struct Batch {
        size_t firstByte;
        int turned, whole;  // one after the other
    };
    using Batches = std::array<Batch, formCount>;
    void Add(Batches& batches, const Sight& sight, Sight::Pass pass, const Vec3* way);
    void DrawForm(const Batches& batches, Form form, Forms::Side side);
    void DrawForms(const Batches& batches, Forms::Side side);  // but for fields
    const Batches& BatchesOf(Sight::Pass pass) const { return _batches[static_cast<size_t>(pass)]; }

    Forms _forms;
    Stream _instances{GL_ARRAY_BUFFER};
    std::vector<Instance> _all;
    std::array<Batches, Sight::passCount> _batches{};
    std::array<Batches, 2> _shadows{};  // of fighters and props, turned to the sun
    size_t _firstSpecial = 0;
    size_t _nothing = 0;  // an instance that cannot be seen
    std::array<Look, lightCount * 64> _looks;
    bool _ready[lightCount][3][2] = {};  // see BuildNext
    ShaderProgram _shadow{"shadow.vert", "shadow.frag"};
    int _triangles = 0, _calls = 0;
};

}  // namespace engine
