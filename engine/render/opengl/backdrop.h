// Sky and city behind the windows, and beside the tower.
#pragma once

#include <vector>

#include "engine/render/environment.h"
#include "engine/render/opengl/on_chip.h"
#include "engine/render/opengl/program.h"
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
    void Build(const Atmosphere& air);
    static Rect OpeningsOf(float foot, const Sight& sight, Rect view);
    void DrawBand(Vec4 shift, Vec4 tint, Vec4 window, bool withSun) const;

    ShaderProgram _program{"backdrop.vert", "soft.frag"};
    int _shift = _program.Find("shift"), _tint = _program.Find("tint"), _window = _program.Find("window");
    OnChip _layout{OnChip::Kind::VertexArray}, _corners{OnChip::Kind::Buffer};
    std::vector<Corner> _built;
    std::vector<float> _builtFrom, _wanted;
    size_t _sunCorners = 0;  // the last ones
};

}  // namespace engine
