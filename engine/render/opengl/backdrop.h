// Sky and city behind the windows, and beside the tower.
#pragma once

#include <vector>

#include "engine/render/environment.h"
#include "engine/render/opengl/on_chip.h"
#include "engine/render/opengl/program.h"
#include "engine/render/opengl/stream.h"
#include "engine/render/sight.h"

namespace engine {

class Backdrop {
public:
    Backdrop();
    void Draw(const Atmosphere& air, const Sight& sight, Rect view);  // what is seen of the plane of the fight

private:
    struct Corner {
        Vec2 place;
        Vec3 colour;
        float near;
    };
    // A band of sky and houses, and where it is seen on the plane of the fight.
    struct Band {
        Vec4 shift, tint;
        bool withSun;
        Rect seen;
        uint32_t first, count;  // indices
    };
    void Build(const Atmosphere& air);
    static void FindOpenings(float foot, const Sight& sight, Rect view, std::vector<Rect>& openings);
    void Add(Band band);

    ShaderProgram _program{"backdrop.vert", "soft.frag"};
    int _shift = _program.Find("shift"), _tint = _program.Find("tint");
    OnChip _layout{OnChip::Kind::VertexArray}, _corners{OnChip::Kind::Buffer};
    Stream _indices{GL_ELEMENT_ARRAY_BUFFER};
    std::vector<Corner> _built;  // four for each field, around its edge
    std::vector<Band> _bands;
    std::vector<uint16_t> _seen;
    std::vector<float> _builtFrom, _wanted;
    size_t _sunCorners = 0;  // the last ones
};

}  // namespace engine
