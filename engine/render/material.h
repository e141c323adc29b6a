// What a surface looks like. Renderers share it; one that needs a change of its own takes a copy (see renderer.h).
#pragma once

#include <memory>
#include <string_view>

#include "engine/render/picture.h"

namespace engine {

class Material final : public Asset {
    DESIGNED(Material, colour, glow, emission, picture, channels, plain)
public:
    Colour colour;
    float glow = 0;               // light of its own, as a share of its colour
    Colour emission{0, 0, 0, 0};  // light besides; may exceed 1. Alpha: how far it takes the place of the colour
    Ref<Picture> picture;
    bool plain = false;            // shapes take just this colour, whatever theirs is blended towards
    std::vector<Colour> channels;  // up to three colours that "_ChannelFactor" mixes, in place of `colour`

    // What is drawn: `glow` and `emission` together.
    Colour Emission() const;
    void SetEmission(Colour light);  // all of it
    bool IsEmissionOn() const { return _emissionOn; }
    void SetEmissionOn(bool on) { _emissionOn = on; }

    // By the names that effects know: "_Color" or "_BaseColor" or "_Albedo", "_EmissionColor" or "_Emission",
    // "_MainTex", "_ChannelFactor" (only where there are channels). Reading or setting what it has not does nothing.
    bool HasProperty(std::string_view name) const;
    Colour GetColour(std::string_view name) const;
    void SetColour(std::string_view name, Colour colour);
    void SetVector(std::string_view name, Vec4 value);

    std::unique_ptr<Material> Copy() const;
    void Take(const Material& other);  // all its values

    Colour SurfaceColour() const;  // with the channels mixed

private:
    bool _emissionOn = true;
    Vec4 _channelFactor{1, 0, 0, 0};
};

// A colour as light: surfaces and lights multiply in this measure.
inline Vec3 AsLight(Colour c) {
    return {c.r * c.r, c.g * c.g, c.b * c.b};
}

}  // namespace engine
