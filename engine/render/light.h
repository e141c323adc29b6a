// A light in the scene: the sun, or a lamp.
#pragma once

#include "engine/core/component.h"
#include "engine/render/model.h"

namespace engine {

class Light final : public Component {
    DESIGNED(Light, kind, colour, intensity, range, glows)
public:
    enum class Kind { Sun, Point } kind = Kind::Point;
    Colour colour;            // amounts of light: two lights add up, and may exceed 1
    float intensity = 1;      // 0: off
    float range = 5;          // of a point light: nothing beyond
    std::vector<Glow> glows;  // what is seen of it in the air and on the floor; fades with its intensity

    // The sun of the scene shines along its object's forward axis. While there is none, the environment has one.
    static Light* Sun();

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Drawing;
    static std::vector<Light*>& Shining();
};
ENUM_NAMES(Light::Kind, Sun, Point)

}  // namespace engine
