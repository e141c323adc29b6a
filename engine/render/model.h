// What things are built of: furniture, architecture and fighters are lists of simple rounded shapes in flat colours.
#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"

namespace engine {

// One shape; exactly one of its forms is set. Sizes are width, height, depth.
struct Shape {
    DESIGNED(Shape, box, ball, tube, rod, mesh, at, turn, of, blend, round, top)

    Vec3 box{0, 0, 0};
    Vec3 ball{0, 0, 0};
    Vec3 tube{0, 0, 0};  // upright
    Vec2 rod{0, 0};      // thickness and length; upright, with round ends
    Ref<Mesh> mesh;

    Vec3 at{0, 0, 0};  // its middle
    Quat turn{1, 0, 0, 0};
    Ref<Material> of;          // none: the renderer's own
    Colour blend{0, 0, 0, 0};  // towards this colour, as far as its alpha says: legs and heads are shades of the body
    float round = 0.02f;       // radius of the edges of boxes and tubes; below 0.004: none
    float top = 1;             // width of the upper end against the lower
};

// Soft light around a lamp, a screen or a fire; exactly one of its forms is set.
struct Glow {
    DESIGNED(Glow, halo, pool, cone, star, at, of, power, isLamp)

    Vec2 halo{0, 0};     // width and height, facing the viewer
    Vec2 pool{0, 0};     // width and depth, lying on the floor
    Vec3 cone{0, 0, 0};  // width at the top and at the foot, height; hangs down from `at`
    float star = 0;      // width of a flat star with five points, of full colour

    Vec3 at{0, 0, 0};
    Ref<Material> of;
    float power = 0.2f;
    bool isLamp = false;  // out where nobody fights; pools and cones always are
};

// Writing on a thing, facing the viewer, in the font called "Signs".
struct Sign {
    DESIGNED(Sign, text, tall, at, turn, of)

    std::string text;
    float tall = 0.1f;  // of a capital letter; never below 0.06
    Vec3 at{0, 0, 0};   // its middle
    Quat turn{1, 0, 0, 0};
    Ref<Material> of;
};

class Model final : public Asset {
    DESIGNED(Model, shapes, glows, signs, castsShadow)
public:
    std::vector<Shape> shapes;
    std::vector<Glow> glows;
    std::vector<Sign> signs;
    bool castsShadow = true;  // walls, ceilings and lamps do not
};

// The same model in other colours: a chapter's walls, floors and lamps.
struct Paint {
    DESIGNED(Paint, of, colour, glow)
    Ref<Material> of;
    Colour colour;
    float glow = 0;
};
class Palette final : public Asset {
    DESIGNED(Palette, paints)
public:
    std::vector<Paint> paints;
    void OnLoad() override;
    Material* Find(const Material& material) const;  // what takes its place; none when it stays

private:
    std::vector<std::unique_ptr<Material>> _materials;  // one a paint
};

// On an object: all models below it take their colours from the palette.
class Painted final : public Component {
    DESIGNED(Painted, palette)
public:
    Ref<Palette> palette;
};

}  // namespace engine
